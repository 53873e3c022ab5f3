/*
 * Passes the game's messages on to the base log by level, with the real time in seconds in front
 * of plain messages, warnings and errors; exceptions and styled lines go through without it.
 */
#include "core/logging/Debug.h"
#include "base/Log.h"
#include "platform/device/Device.h"
#include "platform/loop/Time.h"

namespace Quillmont::Core {
namespace {

std::string WithTime(std::string_view message) {
    return Base::Format("[{0:0.00}s] {1}", Platform::Time::RealNow(), message);
}

} // namespace

bool Debug::IsDebugBuild() { return Platform::Device::IsDevelopmentBuild(); }
void Debug::Break() { Platform::Device::BreakForDebugger(); }

void Debug::Log(std::string_view message) { Base::Log::Info(WithTime(message)); }
void Debug::LogWarning(std::string_view message) { Base::Log::Warning(WithTime(message)); }
void Debug::LogError(std::string_view message) { Base::Log::Error(WithTime(message)); }
void Debug::LogException(const std::exception& failure) { Base::Log::Exception(failure); }

void Debug::LogGlt(std::string_view message, const GltStyle& style) {
    constexpr std::string_view RULE = "- - - - - - - - - -";
    const std::string open = style.textColorCode.empty() ? "" : "<color=" + style.textColorCode + ">";
    const std::string close = style.textColorCode.empty() ? "" : "</color>";
    std::string line =
        open + (style.bold ? "<b>" : "") + "#GLT > " + std::string(message) + (style.bold ? "</b>" : "") + close;
    // The first line has closed its own colour tag, so the block below opens one again and closes
    // it behind the second rule; {1} is used twice, above and below the extra text.
    if (!style.extraText.empty()) line += Base::Format("\n{0}{1}\n{2}\n{1}{3}", open, RULE, style.extraText, close);
    Base::Log::Info(line);
}

} // namespace Quillmont::Core
