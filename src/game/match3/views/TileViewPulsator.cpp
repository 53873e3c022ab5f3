/*
 * Swings the position and the scale of a tile's content on four independent axes, each a chain of
 * shrinking throws about 0. An impulse sets up an axis and joins the juggler; UpdateM3 then
 * advances the axes that move, writes the transform, and leaves the juggler once all four rest.
 */
#include "game/match3/views/TileViewPulsator.h"
#include "platform/loop/Time.h"

namespace Quillmont::Game::M3 {

namespace {

/// When something at `pos` that flies with `vel` against `acc` is back at 0.
float TimeOfReturn(float pos, float vel, float acc) {
    // Solves pos + vel * t + acc * t * t / 2 = 0 and takes the later root. acc must not be 0.
    const float root = std::sqrt(std::max(vel * vel - 2 * acc * pos, 0.0f));
    return std::max((-vel + root) / acc, (-vel - root) / acc);
}

} // namespace

void TileViewPulsator::AxisData::Reset() { *this = {}; }

void TileViewPulsator::AxisData::AddImpulse(float impulse) {
    if (std::abs(impulse) < 0.001f) return;
    // vel is the speed with which the current swing began. An opposite push is added to it, so 1
    // and -0.4 give 0.6; one the same way replaces it, so pushes do not pile up.
    const float newVel = vel * impulse < 0 ? vel + impulse : impulse;
    if (newVel == 0) return;
    vel = newVel;
    startPos = pos;
    time = 0;
    const bool pullsDown = pos > 0 || (pos == 0 && vel > 0);
    acc = PulsatorSettings::ACC * std::abs(vel) * (pullsDown ? -1.0f : 1.0f);
    endTime = TimeOfReturn(startPos, vel, acc);
    needUpdates = true;
}

void TileViewPulsator::AxisData::Advance(float step) {
    time += step;
    // From rest an impulse of 1 gets acc -7 and is back after 2/7 s. The next swings start at
    // speeds 0.4, 0.16 and 0.064 and last 0.114, 0.046 and 0.018 s; a fifth would last 0.007 s, so
    // the axis resets.
    while (time >= endTime) { // a long frame holds several swings
        vel = (vel + endTime * acc) * PulsatorSettings::SLOWDOWN_COEF;
        acc = -acc;
        time -= endTime;
        startPos = 0;
        endTime = TimeOfReturn(0, vel, acc);
        if (endTime < 0.01f) return Reset();
    }
    pos = startPos + vel * time + acc * time * time / 2;
}

void TileViewPulsator::AddImpulse(float velX, float velY, Vec3 offset) {
    _positionOffset = offset;
    _x.AddImpulse(velX);
    _y.AddImpulse(velY);
    Join();
}

void TileViewPulsator::AddScaleImpulse(float velX, float velY) {
    _xScale.AddImpulse(velX);
    _yScale.AddImpulse(velY);
    Join();
}

void TileViewPulsator::Reset() {
    for (AxisData* axis : {&_x, &_y, &_xScale, &_yScale}) axis->Reset();
    if (IsInJuggler()) M3Juggler::Get().Remove(*this);
}

void TileViewPulsator::Join() {
    if (!IsInJuggler()) M3Juggler::Get().Add(*this);
}

void TileViewPulsator::UpdateM3() {
    const float step = Time::Step();
    if (_x.needUpdates || _y.needUpdates) {
        if (_x.needUpdates) _x.Advance(step);
        if (_y.needUpdates) _y.Advance(step);
        _target->SetLocalPosition(_positionOffset + Vec3(_x.pos, _y.pos));
    }
    if (_xScale.needUpdates || _yScale.needUpdates) {
        if (_xScale.needUpdates) _xScale.Advance(step);
        if (_yScale.needUpdates) _yScale.Advance(step);
        _target->SetLocalScale({1 + _xScale.pos, 1 + _yScale.pos, 1});
    }
    if (!_x.needUpdates && !_y.needUpdates && !_xScale.needUpdates && !_yScale.needUpdates)
        M3Juggler::Get().Remove(*this);
}

} // namespace Quillmont::Game::M3
