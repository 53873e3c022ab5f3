/*
 * Keeps a stack of skip handlers and runs the newest on request. All access goes through
 * Handlers(), which first drops those whose owners are gone, so the last one left is always a live
 * one. The list and the isCorrupted flag are shared by the whole program.
 */
#include "game/shell/Skipper.h"
#include "core/config/Testers.h"
#include "core/logging/Debug.h"
#include "platform/input/Input.h"
#include <algorithm>
#include <vector>

namespace Quillmont::Game {

namespace {

struct Handler {
    Base::Action<> skip;
    Skipper::SkipHandlerTagType tag;
};

bool isCorrupted = false; ///< somebody forgets to take his handlers back

/// Of those who still exist: a place that was left takes its people along.
std::vector<Handler>& Handlers() {
    // Never destroyed, so the list can still be used while static objects are torn down at exit.
    static auto* handlers = new std::vector<Handler>;
    std::erase_if(*handlers, [](const Handler& handler) { return !handler.skip.IsAlive(); });
    return *handlers;
}

} // namespace

std::string Skipper::Tags() {
    // Indexed by the tag's number, so the order must follow the enum; the blank stands for
    // NotDefined. SkipBtn and TryWin together give "B T".
    constexpr std::string_view LETTERS = " BCTSW";
    std::string tags;
    for (const Handler& handler : Handlers())
        if (handler.tag != SkipHandlerTagType::NotDefined)
            tags += (tags.empty() ? "" : " ") + std::string(1, LETTERS[static_cast<std::size_t>(handler.tag)]);
    return tags;
}

void Skipper::AddSkipHandler(Base::Action<> handler, SkipHandlerTagType tag) {
    constexpr std::size_t MOST_HANDLERS = 10;
    if (isCorrupted) return;
    Handlers().push_back({std::move(handler), tag});
    if (Handlers().size() <= MOST_HANDLERS) return;
    // Set by the eleventh handler, which itself stays in the list. The flag is never cleared:
    // later handlers are ignored, though removal and skipping go on working.
    isCorrupted = true;
    Core::Debug::LogError("SkipperWidget::AddSkipperHandler failed! " + Tags());
}

void Skipper::RemoveSkipHandler(const Base::Action<>& handler, SkipHandlerTagType) {
    // Takes out the first equal handler whatever its tag, so one that was added twice must be
    // removed twice; an unknown one changes nothing.
    const auto found = std::ranges::find(Handlers(), handler, &Handler::skip);
    if (found != Handlers().end()) Handlers().erase(found);
}

void Skipper::Skip() {
    if (Handlers().empty()) return;
    // Copied, because the handler may take itself off the list while it runs.
    const Base::Action<> last = Handlers().back().skip;
    try {
        last();
    } catch (const std::exception& error) {
        Core::Debug::LogException(error);
        throw Base::Error("skipper fail!");
    }
}

DECLARE_COMPONENT(SkipperKey, Component) {}

void SkipperKey::OnFrame() {
    // The right to use the tools is asked for only in a frame in which the key goes down.
    if (Platform::Input::KeyWentDown(Platform::EKey::End) && Core::Testers::MayUseTools()) Skipper::Skip();
}

} // namespace Quillmont::Game
