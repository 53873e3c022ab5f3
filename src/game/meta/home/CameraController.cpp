/*
 * Moves and zooms the main camera by fingers, wheel and tweens, keeps its view within the bounds,
 * and hands it over to and from the cutscene camera. Load has to come before Activate, which does
 * nothing without a main camera; from then on Update runs until Deactivate. Fingers change
 * _pendingZoom and _currentZoom follows it, while tweens write to the camera itself and the two
 * are read back from it. _isZoomingByTween tells which of the two ways is in charge, and _before
 * holds the view that LookBack returns to.
 */
#include "game/meta/home/CameraController.h"
#include "core/logging/Debug.h"
#include "game/meta/home/SceneDecorController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/shell/GameWindowManager.h"
#include "platform/device/Screen.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include "platform/ui/EventSystem.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using Core::Debug;

namespace {

constexpr float END_MOVEMENT_THRESHOLD = 0.01f, ZOOM_THRESHOLD = 0.01f;
constexpr float INERTION_SPEED = 0.13f, ZOOM_DAMPENING = 100, WHEEL_SENSITIVITY = 0.2f;
// Compared with a squared length, so it stands for a movement of about 0.00001 units.
constexpr float NO_MOVEMENT = 9.9999994e-11f;
constexpr float SAME_PLACE = 0.1f, SHORTEST_SCROLL = 0.5f, LONGEST_SCROLL = 3;

Tween SizeTween(Camera& camera, const char* name, float size, float seconds) {
    return Ui::Tracked(Tweens::Property<&Camera::Size, &Camera::SetSize>(camera, size, seconds), name, "DOOrthoSize");
}

} // namespace

// Tweens are killed while the cameras can still be reached, and the update handler is removed
// before the instance is released, so that nothing calls back into it. Either camera may be gone
// already, hence TryGet.
void CameraController::Dispose() {
    _glide.Kill();
    for (Camera* camera : {_mainCamera.TryGet(), _cutsceneCamera.TryGet()}) {
        if (!camera) continue;
        Tweens::KillTarget(*camera);
        Tweens::KillTarget(camera->GetTransform());
    }
    Deactivate();
    OnCameraMoveBegin.Clear();
    OnCameraMoveEnd.Clear();
    OnCameraZoomBegin.Clear();
    OnCameraZoomEnd.Clear();
    _before.reset();
    _screenChanged = {};
    _mainCamera = nullptr;
    _cameraBounds = nullptr;
    _physicsRaycaster = nullptr;
    DetachWindowManagerEventListeners();
    ReleaseInstance();
}

void CameraController::Load(Camera& main, Camera& cutscene, CameraBounds& bounds) {
    if (Loop::IsQuitting()) return Debug::Log("CameraController return on load");
    const ControlClient& control = *ControlLibrary::Client();
    // Has to be asked before _cameraBounds is overwritten below. Loading the same place again
    // keeps the zoom the player had chosen there.
    const bool isKnown = _pendingZoom > 0 && _cameraBounds.TryGet() == &bounds;
    main.settings.samples = cutscene.settings.samples = std::max(1, control.antiAliasing);
    _mainCamera = main;
    _cutsceneCamera = cutscene;
    _cameraBounds = bounds;
    _physicsRaycaster = main.Owner().GetOrAdd<SceneTouches>();
    UnLockPhysicsRaycaster(); // whoever held it before a restart of the game is gone
    Deactivate();
    _isMoving = _isZooming = false;
    main.GetTransform().SetPosition(bounds.GetTransform().Position());
    _minZoom = control.camera.zoomMin;
    _maxZoom = control.camera.zoomMax;
    _before.reset();
    // RestSize reads the camera, the bounds and both zoom limits, so all of them are set by now.
    if (!isKnown) SetOrthographicSize(RestSize()); // nobody has looked around here yet
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &CameraController::OnScreenChanged));
    // Loading twice would otherwise leave two subscriptions, and each window would be reported
    // twice.
    DetachWindowManagerEventListeners();
    if (auto* windows = GameWindowManager::TryGet()) {
        _windows.push_back(windows->OnOpenWindow.Subscribe(Bind(this, &CameraController::OnOpenWindow)));
        _windows.push_back(windows->OnWindowCloseEvent.Subscribe(Bind(this, &CameraController::OnCloseWindow)));
    }
}

void CameraController::DetachWindowManagerEventListeners() { _windows.clear(); }

void CameraController::Activate() {
    if (Loop::IsQuitting()) return Debug::Log("CameraController return on Activate");
    if (_isActive || !_mainCamera) return;
    _fingers = Gestures::WentDown().Subscribe(Bind(this, &CameraController::OnFingerDown));
    // Clamped before the cutscene camera copies place and size below, so that it starts from a
    // view within the bounds.
    ClampCamera();
    _isActive = true;
    _isZoomingByTween = false;
    if (_cutsceneCamera) {
        _cutsceneCamera->GetTransform().SetPosition(_mainCamera->GetTransform().Position());
        _cutsceneCamera->SetSize(_mainCamera->Size());
    }
    Core::Juggler::AddUpdateHandler(*this);
}

void CameraController::Deactivate() {
    // Load and Dispose call this whether or not the controller is active; the exchange makes a
    // further call do nothing.
    if (!std::exchange(_isActive, false)) return;
    _fingers = {};
    Core::Juggler::RemoveUpdateHandler(*this);
}

void CameraController::Update() {
    // Comes first, so that a finger which ends a glide can drag the place in the same update and
    // the zoom step already sees the tween as over.
    EndGlideUnderFinger();
    ProcessMoveCamera();
    ProcessZoomCamera();
    if (!_isZoomingByTween) ClampCamera(); // the screen may have turned
}

void CameraController::OnFingerDown(const Finger& finger) {
    _newFinger = finger.id;
    // Pressed anew, a finger that was held when a glide began may drag again.
    if (_restingFinger == finger.id) _restingFinger.reset();
    _isMoving = true;
    OnCameraMoveBegin.Raise(_remainingMoveDelta.Length());
}

// Moving.

void CameraController::ProcessMoveCamera() {
    if (!_mainCamera) return;
    Transform& camera = _mainCamera->GetTransform();
    const std::vector<Finger> fingers = Gestures::BesideUi(1);
    // A finger that was down when a glide began is ignored until it is pressed again; otherwise it
    // would drag against the glide.
    if (fingers.size() == 1 && fingers.front().id != _restingFinger) {
        const Vec3 delta = Gestures::WorldMovement(fingers, *_mainCamera, camera.Position().y);
        if (Dot(delta, delta) < NO_MOVEMENT) {
            // One still frame between two movements keeps the momentum; the second in a row drops
            // it, so that letting go after a pause does not fling the camera.
            if (++_stopCount > 1) _remainingMoveDelta = {};
            return;
        }
        _stopCount = 0;
        _before.reset();
        const Vec3 before = camera.LocalPosition();
        // Subtracted, so that the place follows the finger: a drag of 2 units to the right moves
        // the camera 2 to the left.
        camera.SetPosition(camera.Position() - delta);
        _remainingMoveDelta = camera.LocalPosition() - before;
    } else {
        if (!_isMoving) return;
        if (_remainingMoveDelta.Length() < END_MOVEMENT_THRESHOLD) return StopMovement();
        camera.SetLocalPosition(camera.LocalPosition() + _remainingMoveDelta);
        // Each frame keeps 87% of the push: 1 unit becomes 0.87, then 0.757, and falls below
        // END_MOVEMENT_THRESHOLD after 34 frames. The loss is counted by frames, not by seconds.
        _remainingMoveDelta = _remainingMoveDelta * (1 - INERTION_SPEED);
    }
    ClampCamera();
}

void CameraController::StopMovement() {
    _isMoving = false;
    _remainingMoveDelta = {};
    OnCameraMoveEnd.Raise();
}

void CameraController::SetCameraPosition(const Transform& place) {
    if (_mainCamera) _mainCamera->GetTransform().SetPosition(place.Position());
}

void CameraController::ClampCamera() {
    if (!_mainCamera) return Debug::LogWarning("MainCamera = null");
    if (!_cameraBounds) return Debug::LogWarning("_cameraBounds = null");
    // The size is cut before the place is corrected, since Clamp only moves the camera.
    // _currentZoom is lowered with it, or the next zoom step would start from a size the camera no
    // longer has.
    const float largest = _cameraBounds->LargestSize(*_mainCamera);
    if (_mainCamera->Size() > largest) {
        _mainCamera->SetSize(largest);
        _currentZoom = std::min(_currentZoom, largest);
    }
    _cameraBounds->Clamp(*_mainCamera);
}

// Zooming.

/// What is shown never becomes larger than the place, however wide the screen is.
float CameraController::Limited(float size) const {
    const float fitting = _cameraBounds && _mainCamera ? _cameraBounds->LargestSize(*_mainCamera) : size;
    // The bounds have the last word, even below _minZoom: with limits 5 and 12, a size of 3
    // becomes 5, but only 4 if no more than 4 fits.
    return std::min(fitting, std::max(_minZoom, std::min(size, _maxZoom)));
}

/// Fingers and wheels say how large all shall be; the camera gets there a moment later.
void CameraController::ZoomByFingers() {
    const bool isWheelForLists = Input::Wheel() != 0 && EventSystem::IsOverUi();
    const float pinch = Gestures::Pinch(Gestures::BesideUi(2), isWheelForLists ? 0 : WHEEL_SENSITIVITY);
    // Whoever zooms by hand has chosen a new view, so a later LookBack does not undo it.
    if (pinch != 1) _before.reset();
    _pendingZoom = Limited(_pendingZoom * pinch);
    // Begin and end are raised only when the gap crosses the threshold, once for each zoom. As the
    // approach slows down towards its goal, the last bit is closed by setting the two values
    // equal.
    const float gap = std::abs(_pendingZoom - _currentZoom);
    if (!_isZooming && gap >= ZOOM_THRESHOLD) {
        _isZooming = true;
        OnCameraZoomBegin.Raise();
    } else if (_isZooming && gap < ZOOM_THRESHOLD) {
        _isZooming = false;
        _currentZoom = _pendingZoom;
        OnCameraZoom.Raise();
        OnCameraZoomEnd.Raise();
    }
    if (_isZooming && !_isZoomingByTween) {
        // The exponent makes the approach independent of the frame rate: a step of 0.01 s leaves
        // about 37% of the gap, two of them 13.5%, just as one step of 0.02 s does.
        const float share = std::clamp(1 - std::exp(-ZOOM_DAMPENING * Time::Step()), 0.f, 1.f);
        AddZoom((_pendingZoom - _currentZoom) * share);
    }
}

void CameraController::ProcessZoomCamera() {
    if (!_mainCamera) return;
    // A lock stops zooming by fingers and wheel only; moving and tweens go on.
    if (_objectLocks.empty()) ZoomByFingers();
    // Overrides what the fingers have just asked for, so that no gap is left over when the tween
    // ends.
    if (_isZoomingByTween) TakeSize();
    if (_isZooming || _isZoomingByTween) OnCameraZoom.Raise();
    // Start and end of a tween are found by comparing with the update before, so one that starts
    // and ends between two updates raises neither. At the end OnCameraZoom comes once more, for
    // the final size.
    if (_isZoomingByTween && !_wasZoomingByTween) OnCameraZoomBegin.Raise();
    if (!_isZoomingByTween && _wasZoomingByTween) {
        OnCameraZoom.Raise();
        OnCameraZoomEnd.Raise();
    }
    _wasZoomingByTween = _isZoomingByTween;
}

void CameraController::AddZoom(float delta) {
    _currentZoom += delta;
    if (_mainCamera->settings.fieldOfView > 0) _mainCamera->settings.fieldOfView = _currentZoom;
    else _mainCamera->SetSize(_currentZoom);
}

// With both values equal there is no gap, so ZoomByFingers does not pull the camera away from its
// present size.
void CameraController::TakeSize() { _currentZoom = _pendingZoom = _mainCamera->Size(); }

void CameraController::SetOrthographicSize(float size) {
    if (_mainCamera) _mainCamera->SetSize(size);
    // _currentZoom stays as it was; RestAt calls TakeSize afterwards to bring the two together.
    _pendingZoom = size;
}

void CameraController::AddInteractionLock(const void* owner) {
    if (!owner) throw Base::Error("CameraController AddInteractionLock: obj is null");
    // Locks are counted for each owner: one who locks twice has to unlock twice.
    ++_objectLocks[owner];
}

void CameraController::RemoveInteractionLock(const void* owner) {
    if (!owner) throw Base::Error("CameraController RemoveInteractionLock: obj is null");
    const auto found = _objectLocks.find(owner);
    if (found == _objectLocks.end())
        throw Base::Error("CameraController RemoveInteractionLock: there is no such object");
    // The entry has to go at zero, because zooming asks whether the map is empty.
    if (--found->second == 0) _objectLocks.erase(found);
}

void CameraController::SetEnablePhysicsRaycaster(bool isEnabled) {
    if (_physicsRaycaster) _physicsRaycaster->SetEnabled(isEnabled);
}

// Showing something, and giving the hand back.

/// On any screen what players choose fits from side to side, and a wide one shows no more than one garden; a very long
/// one a little more, or people's shoes would be hidden.
float CameraController::RestSize() const {
    constexpr float CHOSEN_WIDTH = 12, GARDEN_WIDTH = 26.66f, WIDEST = 28, WITH_SHOES = 7;
    // A view is 2 * size * aspect wide, so a width divided by `twice` gives a size. With a
    // zoomInit of 8, an aspect of 0.5 gives min(8, 26.66) = 8, raised to 12 / 1 = 12; an aspect of
    // 2.5 gives min(8, 5.6) = 5.6. Limited may cut either further.
    const float size = ControlLibrary::Client()->camera.zoomInit, twice = 2 * _mainCamera->Aspect();
    const float garden = std::max(GARDEN_WIDTH / twice, std::min(WIDEST / twice, WITH_SHOES));
    return Limited(std::max(CHOSEN_WIDTH / twice, std::min(size, garden)));
}

/// Turned, or unfolded: what fitted does not fit any more, or could be larger.
void CameraController::OnScreenChanged() {
    if (!_mainCamera || !_cameraBounds || _isZoomingByTween) return;
    // The remembered view was measured for the former shape of the screen.
    _before.reset();
    RestAt(_mainCamera->GetTransform().Position().x);
}

void CameraController::RestAt(float x) {
    if (!_mainCamera || !_cameraBounds) return;
    // A glide still running would go on writing place and size over those set here.
    StopGlide();
    _mainCamera->GetTransform().SetPosition(_cameraBounds->Rest(x));
    SetOrthographicSize(RestSize());
    TakeSize();
    ClampCamera();
}

void CameraController::Rest(std::optional<float> x) {
    constexpr float SECONDS = 0.9f;
    if (!_mainCamera || !_cameraBounds) return;
    // Settling at a rest gives up the view kept by LookAt, so a LookBack after it does nothing.
    _before.reset();
    Glide(_cameraBounds->Rest(x.value_or(_mainCamera->GetTransform().Position().x)), RestSize(), SECONDS);
}

void CameraController::LookAt(Vec3 position, float size) {
    constexpr float SECONDS = 0.5f;
    if (!_mainCamera || !_cameraBounds) return;
    // Only the first look is remembered: after several in a row LookBack returns to where the
    // player was before them all.
    if (!_before) _before = View{_mainCamera->GetTransform().Position(), _mainCamera->Size()};
    Glide(position, size, SECONDS);
}

void CameraController::LookBack() {
    constexpr float SECONDS = 0.45f, PAUSE = 0.35f; // one more look
    // Glide does not test camera or bounds itself. _before is set only where both exist, and Load
    // and Dispose clear it.
    if (const auto before = std::exchange(_before, std::nullopt)) Glide(before->position, before->size, SECONDS, PAUSE);
}

void CameraController::Glide(Vec3 position, float size, float seconds, float delay) {
    constexpr const char* TAG = "CameraController::Glide";
    StopGlide();
    Transform& camera = _mainCamera->GetTransform();
    // The size is settled first, because how near to a side the camera may stand depends on it.
    size = Limited(size);
    position = _cameraBounds->Inside(position, size, _mainCamera->Aspect());
    position.z = camera.Position().z;
    // Less than 0.1 away in both place and size is not worth a tween; a glide that was running has
    // been stopped all the same.
    if ((position - camera.Position()).Length() < SAME_PLACE && std::abs(size - _mainCamera->Size()) < SAME_PLACE)
        return;
    _remainingMoveDelta = {};
    if (!Input::Fingers().empty()) _restingFinger = Input::Fingers().front().id;
    // Set at once and not after the delay, so clamping and finger zoom keep off during the pause,
    // too.
    _isZoomingByTween = true;
    _glide = Sequence::Create();
    _glide.Insert(delay, SizeTween(*_mainCamera, TAG, size, seconds).SetEase(EEase::InOutSine));
    _glide.Insert(delay, Ui::DOMoveDbg(camera, TAG, position, seconds).SetEase(EEase::InOutSine));
    _glide.OnComplete(Bind(this, &CameraController::EndTween));
}

/// Whoever touches a button does not reach for the place.
void CameraController::EndGlideUnderFinger() {
    // The id is taken out whatever the answer, so a touch is judged in one update only.
    const auto isNew = [id = std::exchange(_newFinger, std::nullopt)](const Finger& finger) {
        return finger.id == id && !finger.beganOverUi;
    };
    if (std::ranges::any_of(Input::Fingers(), isNew)) StopGlide();
}

void CameraController::StopGlide() {
    if (!_glide.IsActive()) return;
    // The camera stays where the glide had brought it. EndTween is called by hand to clear the
    // flag. Scrolls are not kept in _glide, so this does not stop them.
    _glide.Kill();
    EndTween();
}

// Moves by themselves.

void CameraController::EndTween() {
    _isZoomingByTween = false;
    if (_mainCamera) TakeSize();
}

Sequence CameraController::ScrollMainToCutsceneCamera(Done onDone, float speed, bool forced, bool setSize) {
    const auto setInAction = [](bool isInAction) {
        if (auto* decors = SceneDecorController::TryGet()) decors->SetCameraInAction(isInAction);
    };
    Sequence sequence = Sequence::Create();
    if (!_mainCamera || !_cutsceneCamera) {
        Debug::LogError(_mainCamera ? "_cutsceneCamera is equal to null" : "MainCamera is equal to null");
        if (onDone) onDone(); // whoever waits must not wait for ever
        return sequence;
    }
    Camera& main = *_mainCamera;
    const Vec3 end = _cutsceneCamera->GetTransform().Position();
    const float distance = (end - main.GetTransform().Position()).Length(), size = _cutsceneCamera->Size();
    const bool isThere = distance < SAME_PLACE && std::abs(size - main.Size()) < SAME_PLACE;
    // In these cases the camera jumps, onDone runs before the return, and the caller gets an empty
    // sequence.
    if (forced || isThere || !main.Owner().IsActiveInHierarchy()) {
        if (setSize) main.SetSize(size);
        main.GetTransform().SetPosition(end);
        setInAction(false);
        TakeSize();
        if (onDone) onDone();
        return sequence;
    }
    StopGlide();
    setInAction(true);
    // At a speed of 4, 10 units take 2.5 s, while 40 units would take 10 s and are cut to 3.
    const float duration = std::clamp(distance / speed, SHORTEST_SCROLL, LONGEST_SCROLL);
    if (setSize) {
        _isZoomingByTween = true;
        sequence.Insert(0, SizeTween(main, "CameraController::ScrollMainToCutsceneCamera", size, duration));
    }
    sequence.Insert(0,
                    Ui::DOMoveDbg(main.GetTransform(), "CameraController::ScrollMainToCutsceneCamera(2)", end, duration)
                        .SetEase(EEase::OutSine));
    sequence.OnComplete(Bind(this, [this, setInAction, onDone] {
        // All is settled before onDone: if it starts another tween, a later EndTween would clear
        // the flag of that one.
        setInAction(false);
        EndTween();
        if (onDone) onDone();
    }));
    return sequence;
}

void CameraController::ScrollCamera(Camera& camera, Vec3 position, float size, float duration, Done onDone) {
    // Size and place take equally long, so onDone hangs on the movement alone. Nothing is limited
    // here; that is left to the caller.
    SizeTween(camera, "CameraController::ScrollCamera", size, duration);
    Ui::DOMoveDbg(camera.GetTransform(), "CameraController::ScrollCamera(2)", position, duration)
        .SetEase(EEase::OutSine)
        .OnComplete(std::move(onDone));
}

void CameraController::ScrollMainCamera(Vec3 position, float size, float duration, Done onDone) {
    if (!_mainCamera) {
        if (onDone) onDone();
        return;
    }
    StopGlide();
    _isZoomingByTween = true;
    position.z = _mainCamera->GetTransform().Position().z;
    ScrollCamera(*_mainCamera, position, Limited(size), duration, Bind(this, [this, onDone] {
        EndTween();
        // Only the size was limited beforehand, and Update does not clamp during a tween, so the
        // place is corrected now, before onDone sees it.
        ClampCamera();
        if (onDone) onDone();
    }));
}

void CameraController::ZoomCutsceneCameraToAppropriateZoom(Done onDone) {
    constexpr float STEP = 0.1f, SECONDS = 1;
    if (!_cutsceneCamera || !_cameraBounds) return onDone();
    Camera& camera = *_cutsceneCamera;
    const float before = camera.Size();
    float size = std::clamp(before, _minZoom, std::max(_minZoom, _maxZoom));
    const auto showsTooMuch = [&] {
        // Each size is tried on the camera itself, from where it stands. If 7.75 is the largest
        // that fits, 8 goes down by 0.1 to about 7.7; at _minZoom the search ends whether it fits
        // or not.
        camera.SetSize(size);
        const Vec2 by = _cameraBounds->Correction(camera);
        return by.x != 0 || by.y != 0;
    };
    while (size > _minZoom && showsTooMuch()) size = std::max(_minZoom, size - STEP);
    // The trials have changed the camera, so its size is put back for the tween to start from.
    camera.SetSize(before);
    if (std::abs(size - before) <= ZOOM_THRESHOLD) return onDone();
    _isZoomingByTween = true;
    SizeTween(camera, "CameraController::ZoomCutsceneCameraToAppropriateZoom", size, SECONDS)
        .SetEase(EEase::OutSine)
        .OnComplete(Bind(this, [this, onDone] {
            _isZoomingByTween = false;
            onDone();
        }));
}

} // namespace Quillmont::Game
