/*
 * Holds the one state of the screen and tells listeners when it changes. SetSize works a state out
 * from a size and passes it to Set, which ignores an equal one. The orientation that the game
 * wants is kept apart and raises no event.
 */
#include "platform/device/Screen.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Platform {
namespace {

Screen::State state;
EScreenOrientation wanted = EScreenOrientation::AutoRotation;

} // namespace

Vec2 Screen::Size() { return state.size; }
Rect Screen::SafeArea() { return state.safeArea; }
EScreenOrientation Screen::Orientation() { return state.orientation; }
EScreenOrientation Screen::Wanted() { return wanted; }
void Screen::SetWanted(EScreenOrientation orientation) { wanted = orientation; }
bool Screen::IsAutoRotationOn() { return state.autoRotation; }
float Screen::RefreshRate() { return state.refreshRate; }
const Screen::State& Screen::Get() { return state; }

Base::Event<>& Screen::Changed() {
    // Never deleted, so that it can still be used while the program ends.
    static auto* changed = new Base::Event<>;
    return *changed;
}

void Screen::Set(const State& next) {
    if (next == state) return;
    // Stored before the event, so that listeners who ask for the size get the new one.
    state = next;
    Loop::Guard("change of the screen", [] { Changed().Raise(); });
}

void Screen::SetSize(Vec2 size, float notch) {
    // Starts from the present state, so that the refresh rate and the rotation setting stay.
    State next = state;
    const bool isUpright = size.x < size.y;
    next.size = size;
    // With y from below, an upright screen loses height at the top: 1920 with a notch of 100
    // leaves 1820. On its side, x begins at 100 instead.
    next.safeArea = isUpright ? Rect{0, 0, size.x, size.y - notch} : Rect{notch, 0, size.x - notch, size.y};
    next.orientation = isUpright ? EScreenOrientation::Portrait : EScreenOrientation::LandscapeLeft;
    Set(next);
}

} // namespace Quillmont::Platform
