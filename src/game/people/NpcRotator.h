#pragma once
#include "core/scheduler/Juggler.h"
#include "platform/tween/Tween.h"
#include "ui/framework/overlays/TapController.h"

namespace Quillmont::Game {

/// Turns a person in the wardrobe as a finger drags across, and back to how it stood.
class NpcRotator final : public Core::IUpdateHandler {
public:
    /// `rotateSpeed` is in degrees for each pixel of the drag.
    NpcRotator(Platform::Transform& character, Platform::Vec3 defaultRotation, Ui::ClickDragHandler& dragHandler,
               float rotateSpeed);
    ~NpcRotator() { Dispose(); }

    void SetEnabled(bool enabled);
    void RestoreDefaultRotation();
    void SetAdditionalRotation(float degrees) { _additionalRotation = degrees; } ///< each frame
    void Dispose();

private:
    void Update() override { Turn(_additionalRotation); }
    void Turn(float degrees);

    Platform::Ref<Platform::Transform> _characterTransform;
    Platform::Vec3 _defaultRotation;
    Platform::Ref<Ui::ClickDragHandler> _dragHandler;
    float _rotateSpeed, _additionalRotation = 0;
    bool _enabled = false;
    Base::Subscription _drags;
    Platform::Tween _characterRotationTween;
};

} // namespace Quillmont::Game
