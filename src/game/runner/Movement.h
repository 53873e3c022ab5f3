#pragma once
#include "game/runner/GameState.h"
#include "platform/draw/Camera.h"
#include "platform/input/Input.h"
#include <map>

namespace Quillmont::Runner {

/// Tells where fingers swipe, while somebody wants to know. A thumb may rest on the glass and swipe to and fro: what
/// counts is its way since it last rested, turned or swiped.
class MoveInput final : public Platform::Component {
    COMPONENT(MoveInput)
public:
    Base::Event<Platform::Vec2> MovementPerformed; ///< of length 1, or 0
    void Enable();
    void Disable();

private:
    struct Point {
        Platform::Vec2 position;
        double time = 0; ///< when the finger came there
    };
    void OnMoved();
    void Follow(std::vector<Point>& trail, Platform::Vec2 position);

    std::map<int, std::vector<Point>> _trails; ///< where each finger was of late
    Base::Subscription _listening;
};

/// Moves somebody forward, and towards one of two lanes.
class MoveComponent final : public Platform::Component {
    COMPONENT(MoveComponent)
public:
    float SpeedMultiplier = 1;

    void Run(float seconds);
    /// Sideways swipes choose the lane on that side; others change nothing.
    void SetDestinationTrack(Platform::Vec2 way);
    Platform::Transform& Target() const { return *_target; }

private:
    Platform::Ref<Platform::Transform> _target;
    float _forwardSpeed = 0;              ///< world units a second
    float _horizontalInputMultiplier = 3; ///< from the middle to a lane
    float _horizontalSpeed = 1;           ///< the part of the way to the lane that is covered in a second, at first
    int _currentTrack = -1;               ///< -1 is left, 1 is right
};

/// Lets the player run while the run lasts, in steps of one length: however long frames are, a run ends the same.
class PlayerMoveController final : public Platform::Component,
                                   public IStateListener,
                                   public IGameStarted,
                                   public IGamePaused,
                                   public IGameFinished {
    COMPONENT(PlayerMoveController)
public:
    static constexpr double STEP = 1.0 / 120;

    void Construct(GameState& gameState) { _gameState = &gameState; }
    void Tick();
    void OnGameStarted() override;
    void OnGamePaused() override { StopInput(); }
    void OnGameFinished() override { StopInput(); }

    void SetSpeedMultiplier(float multiplier) { _moveComponent->SpeedMultiplier = multiplier; }
    void ResetSpeedMultiplier() { SetSpeedMultiplier(1); }

    Base::Event<float> Stepped; ///< whatever decides about a run goes by this time

private:
    void StopInput();
    void OnMovementPerformed(Platform::Vec2 way);

    Platform::Ref<MoveInput> _moveInput;
    Platform::Ref<MoveComponent> _moveComponent;
    GameState* _gameState = nullptr;
    double _time = 0; ///< that no step has covered yet
};

/// Keeps a camera at a distance from somebody.
class CameraFollower final : public Platform::Component {
    COMPONENT(CameraFollower)
public:
    void Track();

private:
    /// How the lane lies on the screen, in its canvas units.
    struct View {
        float height = 1000; ///< from the runner's feet to the horizon
        float foot = 0.12f;  ///< of the screen's height, below the runner's feet
        void Fields(Platform::RecordFields& fields);
    };
    void OnEnabled() override;
    void Frame(); ///< after the screen was turned

    Platform::Ref<Platform::Camera> _sourceCamera;
    Platform::Ref<Platform::Transform> _target;
    Platform::Vec3 _offset;
    Platform::Vec3 _follows{1, 1, 1}; ///< by which part of the target's way, along each axis
    View _upright, _wide;
    Platform::Ref<Platform::Transform> _ground; ///< is drawn for the upright view
    Base::Subscription _listening;
};

class CameraController final : public Platform::Component, public IStateListener, public IGamePrepared {
    COMPONENT(CameraController)
public:
    void Construct(GameState& gameState) { _gameState = &gameState; }
    void LateTick();
    void OnGamePrepared() override { _cameraFollower->Track(); }

private:
    Platform::Ref<CameraFollower> _cameraFollower;
    GameState* _gameState = nullptr;
};

} // namespace Quillmont::Runner
