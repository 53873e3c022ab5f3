/*
 * Finger events become swipe directions here, a direction picks a lane, and steps of fixed length
 * carry the target forward and towards that lane. MoveInput raises MovementPerformed;
 * PlayerMoveController hears it between OnGameStarted and StopInput and hands it to MoveComponent
 * while the status is Playing. Tick then runs MoveComponent and raises Stepped after each step.
 * The camera is placed from the target's position and an offset whose height is worked out anew
 * when the screen changes.
 */
#include "game/runner/Movement.h"
#include "platform/device/Screen.h"
#include "platform/input/Gestures.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"
#include <cmath>
#include <numbers>

namespace Quillmont::Runner {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(MoveInput, Component) {}

void MoveInput::Enable() {
    _listening = Gestures::Moved().Subscribe(Bind(this, [this](std::span<const Finger>) { OnMoved(); }));
}

void MoveInput::Disable() {
    _listening.Reset();
    // A finger that is still down starts afresh after Enable, so its way from before can't count
    // as a swipe.
    _trails.clear();
}

/// Each event by itself: a finger may go to and fro within a long frame.
void MoveInput::OnMoved() {
    using enum InputEvent::EKind;
    for (const InputEvent& event : Input::Events()) {
        // This relies on the order of EKind: kinds declared after Cancel are passed over.
        if (event.touch < 0 || event.button != 0 || event.kind > Cancel) continue;
        if (event.kind == Down) _trails.erase(event.finger);
        if (event.kind != Cancel) Follow(_trails[event.finger], event.position);
        // An Up has been followed by now, so its last stretch can still make a swipe; a Cancel
        // only drops the trail.
        if (event.kind == Up || event.kind == Cancel) _trails.erase(event.finger);
    }
}

void MoveInput::Follow(std::vector<Point>& trail, Vec2 position) {
    constexpr double LONGEST = 0.3;
    constexpr float LEAST = 0.06f; // of the screen's shorter side
    const double now = Time::UnscaledNow();
    // It was at each point until it came to the next one.
    while (trail.size() > 1 && now - trail[1].time > LONGEST) trail.erase(trail.begin());
    // The way is measured from the farthest point left in the trail, so turning back counts from
    // the turn. On a shorter side of 1000 a swipe needs more than 60: x going 500, 550, 489 is
    // only 11 from the start, but 61 from the turn, a swipe to the left.
    Vec2 way;
    for (const Point& point : trail)
        if ((position - point.position).Length() > way.Length()) way = position - point.position;
    const bool isSwipe = way.Length() > LEAST * std::min(Screen::Size().x, Screen::Size().y);
    if (isSwipe) trail.clear();
    trail.push_back({position, now});
    // Raised last, since a listener may call Disable, which destroys the trail referred to here.
    // The length can't be 0 after a swipe was found.
    if (isSwipe) MovementPerformed(way / way.Length());
}

DECLARE_COMPONENT(MoveComponent, Component) {
    type.Field("target", &MoveComponent::_target)
        .Field("forwardSpeed", &MoveComponent::_forwardSpeed)
        .Field("horizontalInputMultiplier", &MoveComponent::_horizontalInputMultiplier)
        .Field("horizontalSpeed", &MoveComponent::_horizontalSpeed)
        .Field("currentTrack", &MoveComponent::_currentTrack);
}

void MoveComponent::SetDestinationTrack(Vec2 way) {
    // For a way of length 1, x rounds to 0 up to one half, so a swipe must lie less than 60
    // degrees from the horizontal to choose a lane.
    const float side = std::nearbyint(way.x); // a half goes to the even neighbour
    if (side != 0) _currentTrack = side < 0 ? -1 : 1;
}

void MoveComponent::Run(float seconds) {
    const Vec3 way = _target->Forward() * (_forwardSpeed * SpeedMultiplier * seconds);
    Vec3 place = _target->Position() + way;
    const float lane = _horizontalInputMultiplier * static_cast<float>(_currentTrack);
    // Covers a share of what is left, so the runner slows down near the lane; the clamp keeps a
    // long step from overshooting. With the lane at 3, x at -3, a speed of 1 and a step of 1/120,
    // x moves by 6/120 to -2.95.
    place.x += (lane - place.x) * std::clamp(_horizontalSpeed * seconds, 0.f, 1.f);
    _target->SetPosition(place);
}

DECLARE_COMPONENT(PlayerMoveController, Component) {
    type.Field("moveInput", &PlayerMoveController::_moveInput)
        .Field("moveComponent", &PlayerMoveController::_moveComponent);
}

void PlayerMoveController::OnGameStarted() {
    _moveInput->MovementPerformed.Add(Bind(this, &PlayerMoveController::OnMovementPerformed));
    _moveInput->Enable();
}

void PlayerMoveController::StopInput() {
    _moveInput->MovementPerformed.Remove(Bind(this, &PlayerMoveController::OnMovementPerformed));
    _moveInput->Disable();
}

void PlayerMoveController::OnMovementPerformed(Vec2 way) {
    if (_gameState->Value() == EStatus::Playing) _moveComponent->SetDestinationTrack(way);
}

void PlayerMoveController::Tick() {
    constexpr double ROUNDING = 1e-6; // frames are measured in single precision
    if (_gameState->Value() != EStatus::Playing) return;
    // A frame of 0.02 s gives two steps and leaves about 0.0033 for the next. The status is asked
    // before each step because a listener of Stepped may end the run.
    for (_time += Time::Step(); _time + ROUNDING >= STEP && _gameState->Value() == EStatus::Playing; _time -= STEP) {
        _moveComponent->Run(static_cast<float>(STEP));
        Stepped(static_cast<float>(STEP));
    }
}

void CameraFollower::View::Fields(RecordFields& fields) { fields("height", height)("foot", foot); }

DECLARE_COMPONENT(CameraFollower, Component) {
    type.Field("sourceCamera", &CameraFollower::_sourceCamera)
        .Field("target", &CameraFollower::_target)
        .Field("offset", &CameraFollower::_offset)
        .Field("follows", &CameraFollower::_follows)
        .Field("upright", &CameraFollower::_upright)
        .Field("wide", &CameraFollower::_wide)
        .Field("ground", &CameraFollower::_ground);
}

void CameraFollower::OnEnabled() {
    _listening = Screen::Changed().Subscribe(Bind(this, &CameraFollower::Frame));
    Frame();
}

void CameraFollower::Track() {
    const Vec3 at = _target->Position();
    // A factor of 0 in _follows holds the camera still along that axis, at the offset.
    _sourceCamera->GetTransform().SetPosition(Vec3{at.x * _follows.x, at.y * _follows.y, at.z * _follows.z} + _offset);
}

/// The horizon is the middle of what the camera sees, so its view begins at the lower edge and ends above the screen.
void CameraFollower::Frame() {
    constexpr float UNITS = 100; // of a canvas, in one of the world
    const Vec2 screen = Screen::Size();
    const View& view = Screen::IsPortrait() ? _upright : _wide;
    const Vec2 canvas = Screen::IsPortrait() ? Vec2{1080, 1920} : Vec2{1920, 1080};
    const float pixel = std::min(screen.x / canvas.x, screen.y / canvas.y);
    // On a portrait screen of 1080 x 1920 with the default view, pixel is 1 and horizon is 0.12 *
    // 1920 + 1000 = 1230.4. The viewport is then 2460.8 / 1920, about 1.28 screens high, and half
    // is 12.304 world units.
    const float horizon = view.foot * screen.y + view.height * pixel;
    const float distance = -_offset.z, half = horizon / pixel / UNITS;
    Camera::Settings& settings = _sourceCamera->settings;
    settings.viewport = {0, 0, 1, 2 * horizon / screen.y};
    // The angle shows half above and below the middle at the target's distance, which needs a
    // negative _offset.z.
    settings.fieldOfView = 2 * std::atan(half / distance) * 180 / std::numbers::pi_v<float>;
    const float before = std::exchange(_offset.y, view.height / UNITS);
    Transform& camera = _sourceCamera->GetTransform();
    // Moves by the difference alone, as Track may not run for a while, for instance during a
    // pause.
    camera.SetPosition(camera.Position() + Vec3{0, _offset.y - before, 0});
    // The ground is stretched with the horizon: 1 for the upright view, whose height must not be
    // 0.
    _ground->SetLocalScale({1, view.height / _upright.height, 1});
}

DECLARE_COMPONENT(CameraController, Component) { type.Field("cameraFollower", &CameraController::_cameraFollower); }

void CameraController::LateTick() {
    if (_gameState->Value() == EStatus::Playing) _cameraFollower->Track();
}

} // namespace Quillmont::Runner
