#include "game/people/NpcRotator.h"
#include "platform/ui/PointerEvents.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;

NpcRotator::NpcRotator(Transform& character, Vec3 defaultRotation, Ui::ClickDragHandler& dragHandler, float rotateSpeed)
    : _characterTransform(&character),
      _defaultRotation(defaultRotation),
      _dragHandler(&dragHandler),
      _rotateSpeed(rotateSpeed) {
    SetEnabled(true);
}

void NpcRotator::SetEnabled(bool enabled) {
    if (enabled == _enabled) return;
    _enabled = enabled;
    _drags.Reset();
    if (!enabled) return Core::Juggler::RemoveUpdateHandler(*this);
    Core::Juggler::AddUpdateHandler(*this);
    if (_dragHandler)
        _drags = _dragHandler->OnDragged.Subscribe(
            [this](const PointerEvent& event) { Turn(-event.movement.x * _rotateSpeed); });
}

void NpcRotator::Turn(float degrees) {
    if (degrees == 0 || !_characterTransform) return;
    _characterRotationTween.Kill();
    Vec3 angles = _characterTransform->LocalAngles();
    angles.y += degrees;
    _characterTransform->SetLocalAngles(angles);
}

void NpcRotator::RestoreDefaultRotation() {
    if (!_characterTransform) return;
    _characterRotationTween.Kill();
    _characterRotationTween = Ui::DORotateDbg(
        *_characterTransform, "BaseDressingSceneController::RestoreDefaultRotation", _defaultRotation, 0.5f);
}

void NpcRotator::Dispose() {
    _characterRotationTween.Kill();
    SetEnabled(false);
}

} // namespace Quillmont::Game
