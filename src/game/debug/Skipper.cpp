/*
 * Keeps a stack of handlers that can cut short what is going on, and runs the newest when the End
 * key goes down. Those who add a handler take it back themselves; Skip leaves it in place. Letters
 * kept beside the handlers serve the error message alone.
 */
#include "game/debug/Skipper.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "platform/input/Input.h"
#include <algorithm>
#include <vector>

namespace Quillmont::Game {

namespace {

struct State {
    std::vector<Base::Action<>> skipHandlers;
    std::string skipHandlersTags; ///< a letter for each that has one
    bool isCorrupted = false;     ///< somebody forgets to take his handlers back
};

State& Shared() {
    // Never deleted, so handlers can still be taken back while the program's statics are being
    // destroyed.
    static auto* state = new State;
    return *state;
}

std::string LetterOf(Skipper::SkipHandlerTagType tag) {
    // The blank at index 0 puts B at 1 and W at 5, so letters and enum values must keep the same
    // order.
    constexpr std::string_view LETTERS = " BCTSW";
    return tag == Skipper::SkipHandlerTagType::NotDefined ? std::string()
                                                          : std::string(1, LETTERS[static_cast<std::size_t>(tag)]);
}

} // namespace

void Skipper::AddSkipHandler(Base::Action<> handler, SkipHandlerTagType tag) {
    constexpr std::size_t MOST_HANDLERS = 10;
    State& state = Shared();
    if (state.isCorrupted) return;
    state.skipHandlers.push_back(std::move(handler));
    state.skipHandlersTags += LetterOf(tag);
    // Ten are fine. The eleventh is still added, but sets the flag, and later ones are ignored.
    if (state.skipHandlers.size() <= MOST_HANDLERS) return;
    state.isCorrupted = true;
    std::string letters;
    for (const char letter : state.skipHandlersTags) letters += (letters.empty() ? "" : " ") + std::string(1, letter);
    Core::Debug::LogError("SkipperWidget::AddSkipperHandler failed! " + letters);
}

void Skipper::RemoveSkipHandler(const Base::Action<>& handler, SkipHandlerTagType tag) {
    State& state = Shared();
    const auto found = std::ranges::find(state.skipHandlers, handler);
    if (found != state.skipHandlers.end()) state.skipHandlers.erase(found);
    const std::string letter = LetterOf(tag);
    const std::size_t place = letter.empty() ? std::string::npos : state.skipHandlersTags.find(letter);
    if (place != std::string::npos) state.skipHandlersTags.erase(place, 1);
}

void Skipper::Skip() {
    if (Shared().skipHandlers.empty()) return;
    // A copy, because the handler may remove itself from the list while it runs.
    const Base::Action<> last = Shared().skipHandlers.back();
    try {
        last();
    } catch (const std::exception& error) {
        Core::Debug::LogException(error);
        throw Base::Error("skipper fail!");
    }
}

DECLARE_COMPONENT(SkipperKey, Component) {}

void SkipperKey::OnFrame() {
    if (Platform::Input::KeyWentDown(Platform::EKey::End)) Skipper::Skip();
}

} // namespace Quillmont::Game
