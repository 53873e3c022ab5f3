/*
 * Works out an angle and a length for each bone from the passing of time. Begin or GoTo names the
 * poses to reach, Advance moves two clocks on, and Pose computes the bones from them. One clock
 * runs on across GoTo and drives breath and sway; the other starts again there and drives the
 * blend and the walk. Begin has to come first, since the rest reads the list it points to.
 */
#include "game/people/FigureMotion.h"
#include <algorithm>
#include <cmath>
#include <numbers>

namespace Quillmont::Game {

namespace {

constexpr float STEP = 0.12f;      ///< seconds of one step of a walk
constexpr float ARMS_LATE = 0.06f; ///< behind the body
constexpr float BREATH = 3.2f, SWAY = 5.5f;

float Wave(float time, float period) { return std::sin(time / period * 2 * std::numbers::pi_v<float>); }

bool IsArm(EBone bone) { return bone >= EBone::ArmL && bone <= EBone::HandR; }

BoneTurn Mix(BoneTurn from, BoneTurn to, float part) {
    return {std::lerp(from.angle, to.angle, part), std::lerp(from.length, to.length, part)};
}

float SwayOf(EBone bone, float time) {
    switch (bone) {
    case EBone::Hips:
        return 0.8f * Wave(time, SWAY);
    case EBone::Body:
        return -Wave(time, SWAY);
    case EBone::Head:
        return 1.2f * Wave(time, SWAY);
    case EBone::ArmL:
    case EBone::ArmR:
        return 1.5f * Wave(time - 0.2f, SWAY);
    default:
        return 0;
    }
}

} // namespace

void FigureMotion::Begin(const std::vector<FigurePose>& steps, float phase) {
    _steps = _before = &steps;
    _time = phase;
    Hurry();
}

void FigureMotion::GoTo(const std::vector<FigurePose>& steps) {
    if (&steps == _steps) return;
    // When a blend is left before its middle, the older list stays the one shown, so hands and
    // layers don't flicker through a pose barely begun.
    _before = _since >= BLEND / 2 ? _steps : _before;
    _steps = &steps;
    // Sway comes off the start angles because Pose adds it again.
    for (std::size_t i = 0; i < BONE_COUNT; ++i) {
        const EBone bone = static_cast<EBone>(i);
        _from[i] = {_bones[i].angle - SwayOf(bone, _time), _bones[i].length};
    }
    _since = 0;
}

void FigureMotion::Hurry() {
    // The arms need the extra 0.06 s to arrive; the larger value is kept so that a walk doesn't
    // fall back.
    _since = std::max(_since, BLEND + ARMS_LATE);
    Pose();
}

void FigureMotion::Advance(float seconds) {
    _time += seconds;
    _since += seconds;
    Pose();
}

const FigurePose& FigureMotion::Shown() const { return (_since >= BLEND / 2 ? _steps : _before)->front(); }

/// A walk goes on for ever, smoothly from step to step.
BoneTurn FigureMotion::Wanted(EBone bone) const {
    if (_steps->size() == 1) return _steps->front().bones[bone];
    // With four steps, 0.42 s gives 3.5: halfway from the last step to the first.
    const float at = _since / STEP, whole = std::floor(at);
    const std::size_t step = static_cast<std::size_t>(whole) % _steps->size();
    return Mix((*_steps)[step].bones[bone], (*_steps)[(step + 1) % _steps->size()].bones[bone], at - whole);
}

void FigureMotion::Pose() {
    for (std::size_t i = 0; i < BONE_COUNT; ++i) {
        const EBone bone = static_cast<EBone>(i);
        // After 0.15 s the body is at 0.5, but the arms are at 0.3, which the smooth curve makes
        // 0.216.
        const float way = std::clamp((_since - (IsArm(bone) ? ARMS_LATE : 0)) / BLEND, 0.f, 1.f);
        _bones[i] = way < 1 ? Mix(_from[i], Wanted(bone), way * way * (3 - 2 * way)) : Wanted(bone);
        _bones[i].angle += SwayOf(bone, _time);
    }
    // Feet stay where they are while the hips sway.
    for (const EBone foot : {EBone::FootL, EBone::FootR}) _bones[foot].angle -= SwayOf(EBone::Hips, _time);
    // A braid hangs down however the head is held, and swings after the body.
    float leaning = 0;
    // This needs the four angles with their sway, so it follows the loop: a lean of 10 degrees
    // turns the braid by -8.5, before its own swing.
    for (const EBone bone : {EBone::Hips, EBone::Body, EBone::Neck, EBone::Head}) leaning += _bones[bone].angle;
    _bones[EBone::Tail].angle = -0.85f * leaning + 2.5f * Wave(_time - 0.6f, SWAY);
    const float breath = 0.5f + 0.5f * Wave(_time, BREATH);
    _bones[EBone::Body].length += 0.012f * breath;
    _lift = 2 * (0.5f + 0.5f * Wave(_time - 0.1f, BREATH));
}

} // namespace Quillmont::Game
