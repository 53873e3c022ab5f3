#pragma once
#include "base/Instance.h"
#include "core/scheduler/Juggler.h"
#include "game/meta/home/CameraBounds.h"
#include "platform/input/Gestures.h"
#include "platform/input/HitArea.h"
#include "platform/tween/Tween.h"
#include <map>
#include <optional>

namespace Quillmont::Ui {
class BaseWindow;
}

namespace Quillmont::Game {

/// The camera of the places: one finger drags, two fingers or the wheel zoom, and what is let go glides on. Nothing
/// beyond the bounds of the place is ever shown. A zoom is the size of the camera, half the height of the view: a
/// larger one shows more.
///
/// To show the player something: `LookAt`, then `LookBack`. When something else has shown the place: `Rest`. Where a
/// scene goes on from what the main camera sees: the moves by themselves.
class CameraController final : public Base::Instance<CameraController>,
                               public Base::Trackable,
                               private Core::IUpdateHandler {
public:
    using Done = Base::Action<>;

    CameraController() = default;
    ~CameraController() { Dispose(); }
    void Dispose();

    Base::Event<float> OnCameraMoveBegin; ///< a finger went down; how fast the camera still glides
    Base::Event<> OnCameraMoveEnd;
    Base::Event<> OnCameraZoomBegin, OnCameraZoom, OnCameraZoomEnd;

    /// For a place; it stands at its bounds' object and hears no fingers yet.
    void Load(Platform::Camera& main, Platform::Camera& cutscene, CameraBounds& bounds);
    void Activate();
    void Deactivate();
    bool IsActive() const { return _isActive; }

    Platform::Camera* MainCamera() const { return _mainCamera.TryGet(); }
    Platform::Camera* CutsceneCamera() const { return _cutsceneCamera.TryGet(); }
    const CameraBounds* Bounds() const { return _cameraBounds.TryGet(); }
    float Zoom() const { return _currentZoom; }
    float MaxZoom() const { return _maxZoom; }
    void SetMaxZoom(float value) { _maxZoom = value; }
    void SetOrthographicSize(float size);

    // The player always has the hand: a finger ends each of these where it is.

    /// Glides there; whatever was seen before is remembered until the player looks around.
    void LookAt(Platform::Vec3 position, float size);
    /// Back to it, unless the player has moved the camera.
    void LookBack();
    /// To where the place looks best, around that point or the present one.
    void Rest(std::optional<float> x = {});
    /// There at once, with all of the place around that point.
    void RestAt(float x);

    // The moves by themselves: a scene or a step of the game waits for their end.

    /// On to the cutscene camera, at that many units a second, or at once when forced.
    Platform::Sequence ScrollMainToCutsceneCamera(Done onDone, float speed, bool forced, bool setSize);
    void ScrollMainCamera(Platform::Vec3 position, float size, float duration, Done onDone);
    static void ScrollCamera(Platform::Camera& camera, Platform::Vec3 position, float size, float duration,
                             Done onDone);
    /// Makes what the cutscene camera sees smaller until all of it lies in the bounds.
    void ZoomCutsceneCameraToAppropriateZoom(Done onDone);

    /// While anybody holds a lock, nothing zooms. They are counted for each owner.
    void AddInteractionLock(const void* owner);
    void RemoveInteractionLock(const void* owner);
    /// Whether what stands in the place can be touched.
    void LockPhysicsRaycaster() { SetEnablePhysicsRaycaster(false); }
    void UnLockPhysicsRaycaster() { SetEnablePhysicsRaycaster(true); }

    void DetachWindowManagerEventListeners();
    void SetCameraPosition(const Platform::Transform& place);
    void StopMovement();
    void StartMovingCameraToPoint(Platform::Vec3) { _remainingMoveDelta = {}; }

private:
    void Update() override;
    void OnFingerDown(const Platform::Finger&);
    void OnOpenWindow(Ui::BaseWindow&) { Deactivate(); }
    void OnCloseWindow(Ui::BaseWindow&) { Activate(); }
    void ProcessMoveCamera();
    void ProcessZoomCamera();
    void ZoomByFingers();
    void AddZoom(float delta);
    float Limited(float size) const;
    void ClampCamera();
    void SetEnablePhysicsRaycaster(bool isEnabled);
    void TakeSize();
    void EndTween();
    void OnScreenChanged();
    float RestSize() const;
    void Glide(Platform::Vec3 position, float size, float seconds, float delay = 0);
    void EndGlideUnderFinger();
    void StopGlide();

    Platform::Ref<Platform::Camera> _mainCamera, _cutsceneCamera;
    Platform::Ref<Platform::SceneTouches> _physicsRaycaster;
    Platform::Ref<CameraBounds> _cameraBounds;
    bool _isActive = false;

    Platform::Vec3 _remainingMoveDelta; ///< of the last frame of a drag; smaller in each frame after it
    bool _isMoving = false;
    int _stopCount = 0; ///< frames that the finger held still

    float _minZoom = 0, _maxZoom = 0;
    float _currentZoom = 0, _pendingZoom = 0; ///< as it is, and as the fingers want it
    bool _isZooming = false, _isZoomingByTween = false, _wasZoomingByTween = false;

    struct View {
        Platform::Vec3 position;
        float size;
    };
    std::optional<View> _before; ///< what the player saw before the camera showed something
    Platform::Sequence _glide;
    std::optional<int> _newFinger;     ///< went down since the last frame
    std::optional<int> _restingFinger; ///< was there before the camera went; until it is lifted it moves nothing

    std::map<const void*, int> _objectLocks;
    std::vector<Base::Subscription> _windows;
    Base::Subscription _fingers, _screenChanged;
};

} // namespace Quillmont::Game
