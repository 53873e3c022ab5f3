#include "engine/core/M3Exception.h"
#include "base/Log.h"
#include "base/Text.h"
#include <atomic>

namespace Quillmont::Match3Core {
namespace {

constexpr std::size_t MAX_LINE = 240;

std::atomic<bool> firstErrorOccured = false;

/// Replay texts are plain ASCII, so a byte is a character.
void LogReplayWithSmartSplitting(std::string_view text) {
    for (; !text.empty(); text.remove_prefix(std::min(MAX_LINE, text.size())))
        Base::Log::Info(text.substr(0, MAX_LINE));
}

std::string EncodedReplay() {
    const auto& getEncodedReplay = M3Exception::CurrentContext().getEncodedReplay;
    if (!getEncodedReplay) return {};
    try {
        return getEncodedReplay();
    } catch (...) {
        return "failed to get replay!";
    }
}

} // namespace

M3Exception::Context& M3Exception::CurrentContext() {
    static Context context;
    return context;
}

void M3Exception::ResetFirstError() { firstErrorOccured = false; }

std::string M3Exception::GetFullMessage(const std::string& senderTitle, std::string_view message,
                                        std::string_view details) {
    if (firstErrorOccured.exchange(true)) throw Error("M3 Subsequent error!");
    if (const std::string& level = CurrentContext().currentLevelInfo; !level.empty())
        Base::Log::Info("!LEVEL: " + level);
    if (!details.empty()) Base::Log::Info("!DETAILS: " + std::string(details));
    if (const std::string replay = EncodedReplay(); !replay.empty()) LogReplayWithSmartSplitting("!REPLAY: " + replay);
    return Base::Format("M3 Error! [{0}] {1}", senderTitle, message);
}

} // namespace Quillmont::Match3Core
