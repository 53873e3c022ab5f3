/*
 * Draws effects where fingers touch and, separately, turns presses into timed clicks.
 * TapController subscribes to the gesture events at start; a trail lives in _swipeEffectObjs from
 * finger down to finger up, while tap effects return to _idleTaps after TAP_TIME and are used
 * again. ClickDragHandler measures from press to release.
 */
#include "ui/framework/overlays/TapController.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(TapController, Component) {
    type.Field("tapEffect", &TapController::_tapEffect).Field("swipeEffect", &TapController::_swipeEffect);
}

void TapController::OnStart() {
    _down = Gestures::WentDown().Subscribe(Bind(this, &TapController::OnFingerDown));
    _moved = Gestures::Moved().Subscribe(Bind(this, &TapController::OnFingersMoved));
    _up = Gestures::WentUp().Subscribe(Bind(this, &TapController::OnFingerUp));
    _tapped = Gestures::Tapped().Subscribe(Bind(this, &TapController::OnTap));
}

void TapController::OnDisabled() {
    // The map is emptied as well, so a finger lifted later finds no trail to destroy.
    for (const auto& [finger, trail] : std::exchange(_swipeEffectObjs, {}))
        if (trail) trail->Destroy();
}

Vec3 TapController::PointOf(Vec2 point) const {
    const Canvas* canvas = Canvas::RootOf(Owner());
    const Camera* camera = canvas ? canvas->GetCamera() : nullptr;
    if (!camera) return {};
    // The point carries no depth, so the controller's own screen depth is used, which puts the
    // effect at the controller's distance from the camera.
    return camera->ScreenToWorld({point, camera->WorldToScreen(GetTransform().Position()).z});
}

SceneObject& TapController::Place(const std::shared_ptr<Template>& effect, Vec2 point) {
    SceneObject& made = effect->Instantiate(&GetTransform());
    made.GetTransform().SetPosition(PointOf(point));
    made.SetActive(true);
    return made;
}

void TapController::OnFingerDown(const Finger& finger) {
    if (_isShown && IsActiveAndEnabled()) _swipeEffectObjs[finger.id] = Place(_swipeEffect, finger.position);
}

void TapController::OnFingersMoved(std::span<const Finger> fingers) {
    if (!_isShown) return;
    for (const Finger& finger : fingers)
        if (const auto trail = _swipeEffectObjs.find(finger.id); trail != _swipeEffectObjs.end() && trail->second)
            trail->second->GetTransform().SetPosition(PointOf(finger.position));
}

void TapController::OnFingerUp(const Finger& finger) {
    // Runs even when effects are off, so that a trail begun before SetShown(false) still goes with
    // its finger. An unknown finger gives an empty node.
    const auto trail = _swipeEffectObjs.extract(finger.id);
    if (!trail.empty() && trail.mapped()) trail.mapped()->Destroy();
}

/// Switching the effect on plays it.
void TapController::OnTap(const Finger& finger) {
    if (!_isShown || !IsActiveAndEnabled()) return;
    // Effects destroyed meanwhile are dropped, so that back() below is a live one.
    std::erase_if(_idleTaps, [](const Ref<SceneObject>& idle) { return !idle; });
    Ref<SceneObject> tap;
    // A new effect is made when all others are still playing: taps at 0 and 0.3 seconds need two,
    // and one at 0.6 takes the first again.
    if (_idleTaps.empty()) {
        tap = Place(_tapEffect, finger.position);
    } else {
        tap = _idleTaps.back();
        _idleTaps.pop_back();
        tap->GetTransform().SetPosition(PointOf(finger.position));
        tap->SetActive(true);
    }
    DOVirtualDbg::DelayedCall("TapController::OnTap", TAP_TIME, Bind(this, [this, tap] {
                                  if (!tap) return;
                                  tap->SetActive(false);
                                  _idleTaps.push_back(tap);
                              }));
}

DECLARE_COMPONENT(ClickDragHandler, Component) {}

void ClickDragHandler::OnPointerDown(const PointerEvent& event) {
    _clickStartStamp = Time::UtcMilliseconds();
    // Raised after the stamp is set, so a listener may call Clear to keep this press from becoming
    // a click.
    OnClickStart.Raise(event);
}

void ClickDragHandler::OnPointerUp(const PointerEvent& event) {
    const auto start = std::exchange(_clickStartStamp, std::nullopt);
    // No stamp means that the press was cleared or never began here.
    if (!start) return;
    // Subtracted as integers first, because a float is too coarse for UTC milliseconds; a
    // difference of 1500 gives 1.5 seconds.
    const float duration = static_cast<float>(Time::UtcMilliseconds() - *start) / 1000;
    OnClicked.Raise({duration, event.position - event.start, event.world});
}

} // namespace Quillmont::Ui
