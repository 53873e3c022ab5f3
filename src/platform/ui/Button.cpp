/*
 * Turns presses into a sinking face and clicks into a raised event. A press sets a flag and asks
 * for frames; OnFrame then eases the face toward its goal and stops asking once it is back at
 * rest.
 */
#include "platform/ui/Button.h"
#include "platform/loop/Time.h"

namespace Quillmont::Platform {

DECLARE_COMPONENT(Button, Control) {
    type.Field("target", &Button::_target)
        .Field("face", &Button::_face)
        .Field("travel", &Button::_travel)
        .Field("openLook", &Button::_openLook)
        .Field("lockedLook", &Button::_lockedLook)
        .Field("calls", &Button::_calls);
    type.Operation("Click", &Button::Click);
}

void Button::OnAwake() {
    for (const BoundCall& call : _calls) clicked.Add(call);
    SetTarget(Target());
    ShowLock();
}

void Button::OnDisabled() {
    _isHeld = false;
    Sink(0);
    WantFrames(false);
}

void Button::ShowLock() {
    if (_openLook) _openLook->SetActive(IsInteractable());
    if (_lockedLook) _lockedLook->SetActive(!IsInteractable());
}

void Button::SetTarget(Graphic* target) {
    _target = target;
    if (target) target->SetCatchesTouches(true);
}

void Button::OnPointerDown(const PointerEvent&) {
    _isHeld = IsTouchable();
    if (_isHeld) WantFrames(true);
}

void Button::OnPointerUp(const PointerEvent&) { _isHeld = false; }

void Button::OnPointerClick(const PointerEvent&) {
    if (IsInteractable()) Click();
}

/// Goes down within a few frames and comes back a little slower.
void Button::OnFrame() {
    constexpr float DOWN = 45, UP = 18, SETTLED = 0.05f;
    const float goal = _isHeld ? _travel : 0;
    // What is left of the way shrinks exponentially, so the pace does not hang on the frame rate:
    // from 0 toward 8 in 1/60 s, 8 * exp(-0.75) leaves 3.78 and the depth becomes 4.22.
    const float left = (goal - _depth) * std::exp(-Time::UnscaledStep() * (_isHeld ? DOWN : UP));
    Sink(std::abs(left) < SETTLED ? goal : goal - left);
    if (!_isHeld && _depth == 0) WantFrames(false);
}

void Button::Sink(float depth) {
    // Shifts by the difference alone, so a position the face was given elsewhere is kept.
    if (_face) _face->SetAnchoredPosition(_face->AnchoredPosition() + Vec2{0, _depth - depth});
    _depth = depth;
}

} // namespace Quillmont::Platform
