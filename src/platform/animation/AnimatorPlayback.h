#pragma once
#include "platform/animation/AnimatorController.h"
#include "platform/animation/ClipPose.h"

namespace Quillmont::Platform {

class Animator;

/// Where an animator stands in its controller. Time goes from one moment at which an event or a transition is due to
/// the next, so that long frames do what short ones do.
class AnimatorPlayback {
public:
    AnimatorPlayback(std::shared_ptr<const AnimatorController> controller, const SceneObject& root);

    const AnimatorController& Controller() const { return *_controller; }
    /// Back to the first state, with the parameters of the controller.
    void Reset();
    bool IsOutdated() const { return _timesSwitchedOff != _root.TimesSwitchedOff(); }
    void FindNodes(); ///< once more

    void Enter(int state, double normalizedTime, double crossFade);
    void Advance(Animator& animator, double seconds);
    void Show();

    /// The one that runs; a cross-fade has left the other.
    int State() const { return _state; }
    int LeftState() const { return IsFading() ? _leftState : _state; }
    bool IsFading() const { return _fade < _fadeLength; }
    double NormalizedTime() const;
    float& Parameter(int index) { return _parameters[static_cast<std::size_t>(index)]; }

private:
    struct Moment {
        double time;
        const AnimatorTransition* leaving = nullptr;
        bool isEvent = false;

        bool IsLast() const { return !leaving && !isEvent; }
    };

    const AnimatorState& Now() const { return _controller->states[static_cast<std::size_t>(_state)]; }
    double Length() const { return Now().clip ? Now().clip->length : 0; }
    double LocalTime() const;
    ClipPose& Pose();
    /// What comes first up to that time.
    Moment NextMoment(double until) const;
    double TimeOf(const AnimatorTransition& transition) const;
    bool IsDue(const AnimatorTransition& transition, bool fromAnyState) const;
    void Leave(const AnimatorTransition& transition);
    const ClipEvent& TakeEvent();
    void SettleOnEnds();

    std::shared_ptr<const AnimatorController> _controller;
    const SceneObject& _root;
    std::uint32_t _timesSwitchedOff = 0;
    std::uint32_t _commands = 0; ///< counts whoever chose a state
    int _state = 0, _leftState = 0;
    double _time = 0; ///< of the state, in seconds; counts on past the clip's length
    double _run = 0;  ///< when the running loop of the clip began
    std::size_t _nextEvent = 0;
    double _fade = 0, _fadeLength = 0;
    std::vector<float> _held; ///< what a cross-fade began with
    std::vector<float> _parameters;
    std::vector<std::unique_ptr<ClipPose>> _poses; ///< by state, made when it is first shown
};

} // namespace Quillmont::Platform
