/*
 * Runs one animator's state machine through time: it holds the current state, its time, the
 * parameter values and any cross-fade. Advance cuts a frame into moments, each ending at an event,
 * a transition or the end of the frame. NextMoment picks the nearest one, Show writes the pose for
 * it, and then Leave or an event handler may change the state. Each change of state goes through
 * Enter, which counts it in _commands so that Advance can tell when a handler has intervened.
 */
#include "platform/animation/AnimatorPlayback.h"
#include "base/Log.h"
#include "platform/animation/Animator.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Platform {

namespace {

/// Steps of single precision add up to a little less than the lengths they should fill.
constexpr double NOTHING = 1e-6;
/// More transitions than that, each within a moment that nobody sees, chase each other.
constexpr int MOST_TRANSITIONS = 16;
constexpr double MOMENT = 0.001;

} // namespace

AnimatorPlayback::AnimatorPlayback(std::shared_ptr<const AnimatorController> controller, const SceneObject& root)
    : _controller(std::move(controller)), _root(root), _poses(_controller->states.size()) {
    Reset();
}

// Parameters are copied in the controller's order, so one index serves both lists. Enter(0, 0, 0)
// starts the first state without a fade.
void AnimatorPlayback::Reset() {
    _timesSwitchedOff = _root.TimesSwitchedOff();
    _parameters.clear();
    for (const auto& parameter : _controller->parameters) _parameters.push_back(parameter.value);
    Enter(0, 0, 0);
}

void AnimatorPlayback::Enter(int state, double normalizedTime, double crossFade) {
    ++_commands;
    _leftState = LeftState();
    _state = state;
    // 1.25 becomes 0.25 and -0.25 becomes 0.75, but exactly 1 stays, so a state can be entered at
    // its end.
    if (normalizedTime < 0 || normalizedTime > 1) normalizedTime -= std::floor(normalizedTime);
    _time = normalizedTime * Length();
    _run = 0;
    _fade = 0;
    _fadeLength = crossFade > 0 && Now().clip ? crossFade : 0;
    // Reads the present pose for the nodes of the new clip, before that clip writes anything, as
    // the start of the fade.
    if (IsFading()) Pose().Read(_held);
    _nextEvent = 0;
    if (!Now().clip) return;
    // Events before the starting time are skipped; one exactly at it still fires.
    const auto& events = Now().clip->events;
    while (_nextEvent < events.size() && events[_nextEvent].time < _time - NOTHING) ++_nextEvent;
}

double AnimatorPlayback::NormalizedTime() const {
    const double length = Length();
    return length > 0 ? _time / length : _time > 0 ? 1 + _time : 0;
}

// At the end of a loop's run this gives the full length, not 0, so the last pose is shown: with
// length 2, time 3 gives 1 and time 4 gives 2. It needs a clip, which Show checks first.
double AnimatorPlayback::LocalTime() const {
    const double length = Length();
    if (!Now().clip->loops || length <= 0) return std::min(_time, length);
    const double local = std::fmod(_time, length);
    return local == 0 && _time > 0 ? length : local;
}

void AnimatorPlayback::FindNodes() {
    for (const std::unique_ptr<ClipPose>& pose : _poses)
        if (pose) pose->FindNodes(_root);
}

ClipPose& AnimatorPlayback::Pose() {
    std::unique_ptr<ClipPose>& pose = _poses[static_cast<std::size_t>(_state)];
    if (!pose) pose = std::make_unique<ClipPose>(Now().clip, _root);
    return *pose;
}

void AnimatorPlayback::Show() {
    if (!Now().clip) return;
    const float time = static_cast<float>(LocalTime());
    if (IsFading()) Pose().Write(time, &_held, static_cast<float>(_fade / _fadeLength));
    else Pose().Write(time);
}

// The caller must hold a share of this playback, as handlers may make the animator drop its own.
// The negated test also sends NaN to Show.
void AnimatorPlayback::Advance(Animator& animator, double seconds) {
    if (!(seconds > 0)) return Show();
    const Ref<Animator> self = animator;
    const bool wasLive = animator.IsActiveAndEnabled();
    double lasted = 0; // the present state, in this call
    for (int transitions = 0;;) {
        const double speed = Now().speed;
        const Moment next = NextMoment(_time + seconds * speed);
        // Converts clip time back to seconds of the frame: at speed 2, an event 1 ahead costs 0.5.
        // The fade counts these seconds, so its length does not depend on the state's speed.
        const double spent = next.IsLast() ? seconds : speed > 0 ? std::max(0.0, next.time - _time) / speed : 0;
        _time = std::max(_time, next.time);
        _fade += spent;
        lasted += spent;
        seconds = std::max(0.0, seconds - spent);
        SettleOnEnds();
        Show();
        if (next.IsLast()) return;
        if (next.leaving) {
            // A state that lasted longer than MOMENT sets the count back to 0; the seventeenth
            // short one in a row throws instead of looping forever.
            transitions = std::exchange(lasted, 0) > MOMENT ? 0 : transitions + 1;
            if (transitions > MOST_TRANSITIONS) throw Base::Error("transitions chase each other!");
            Leave(*next.leaving);
            continue;
        }
        const std::uint32_t commands = _commands;
        const float wantedSpeed = animator.Speed();
        TakeEvent().CallOn(animator.Owner());
        // What a handler chose begins with the next frame; one switched off keeps the pose of this moment.
        if (!self || animator._playback.get() != this || commands != _commands || IsOutdated() ||
            (wasLive && !animator.IsActiveAndEnabled()))
            return;
        if (wantedSpeed != animator.Speed()) seconds = 0; // what else is due at this moment still comes
    }
}

// Snaps a time that is a hair off the end of a run. With length 1, 3.0000001 becomes 3; otherwise
// LocalTime would show the start of the next run.
void AnimatorPlayback::SettleOnEnds() {
    const double length = Length();
    if (length <= 0) return;
    const double end = std::round(_time / length) * length;
    if (std::abs(_time - end) < NOTHING) _time = end;
}

AnimatorPlayback::Moment AnimatorPlayback::NextMoment(double until) const {
    Moment next{until};
    const auto consider = [&](const AnimatorTransition& transition, bool fromAnyState) {
        const double time = TimeOf(transition);
        // Of transitions due at the same time the first considered wins, so those from any state
        // come before the state's own.
        if (time > until + NOTHING || (next.leaving && time >= next.time) || !IsDue(transition, fromAnyState)) return;
        next.time = time;
        next.leaving = &transition;
    };
    for (const AnimatorTransition& transition : _controller->transitions) consider(transition, true);
    for (const AnimatorTransition& transition : Now().transitions) consider(transition, false);

    const Clip* clip = Now().clip.get();
    if (!clip || clip->events.empty() || Now().speed <= 0) return next;
    const bool runIsOver = _nextEvent == clip->events.size();
    if (runIsOver && !clip->loops) return next;
    // Once a run's events are used up, the next is the first event of the following run: with
    // length 2 and an event at 0.5, that is 2.5.
    const double time = runIsOver ? _run + clip->length + clip->events[0].time : _run + clip->events[_nextEvent].time;
    // An event wins over a transition at the same moment, so events at the end of a clip fire
    // before the state is left.
    return time > next.time + NOTHING ? next : Moment{time, nullptr, true};
}

// An exit time already passed means now for a clip that does not loop, and the next run for one
// that does. With length 2 and exit time 0.75, the point is 1.5; at time 3.8 it becomes 5.5.
double AnimatorPlayback::TimeOf(const AnimatorTransition& transition) const {
    const double length = Length(), time = transition.exitTime * length;
    if (transition.exitTime < 0) return _time;
    if (time >= _time - NOTHING || length <= 0) return time;
    if (!Now().clip->loops) return _time;
    return time + std::ceil((_time - time - NOTHING) / length) * length;
}

bool AnimatorPlayback::IsDue(const AnimatorTransition& transition, bool fromAnyState) const {
    using enum AnimatorTransition::Condition::ETest;
    bool hasTrigger = false;
    for (const auto& condition : transition.conditions) {
        const int index = _controller->FindParameter(condition.parameter);
        if (index < 0) return false;
        const auto place = static_cast<std::size_t>(index);
        const float value = _parameters[place];
        const bool holds = condition.test == Set      ? value != 0
                           : condition.test == NotSet ? value == 0
                           : condition.test == Above  ? value > condition.value
                                                      : value < condition.value;
        if (!holds) return false;
        hasTrigger |= _controller->parameters[place].isTrigger;
    }
    // What merely stays true does not start the same state again and again.
    return !fromAnyState || hasTrigger || _controller->FindState(transition.to) != _state;
}

// IsDue has already turned away unknown parameters, so the index is not negative here. Triggers
// are used up by this, other parameters keep their values.
void AnimatorPlayback::Leave(const AnimatorTransition& transition) {
    for (const auto& condition : transition.conditions) {
        const auto place = static_cast<std::size_t>(_controller->FindParameter(condition.parameter));
        if (_controller->parameters[place].isTrigger) _parameters[place] = 0;
    }
    const int state = _controller->FindState(transition.to);
    if (state < 0) throw Base::Error("no animator state " + transition.to);
    Enter(state, 0, transition.crossFade);
}

// Call it only after NextMoment has found an event. The index moves on before the handler runs, so
// the same event is not taken twice.
const ClipEvent& AnimatorPlayback::TakeEvent() {
    const Clip& clip = *Now().clip;
    if (_nextEvent == clip.events.size()) {
        _run += clip.length;
        _nextEvent = 0;
    }
    return clip.events[_nextEvent++];
}

} // namespace Quillmont::Platform
