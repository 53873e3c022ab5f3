#pragma once
#include "platform/animation/AnimatorController.h"
#include "platform/scene/Component.h"

namespace Quillmont::Platform {

class AnimatorPlayback;

/// Plays the states of a controller on its object and what lies below it. A clip writes only what it names; what
/// another clip left behind stays.
///
/// Clip events fire once per run through the clip, those at time 0 and at the end too, in order and each with the pose
/// of its moment, however long the frame; a held pose fires none. Disabled it keeps pose, time and parameters and goes
/// on later; its object switched off, it is back in its first state with the parameters of the controller.
class Animator final : public Component {
    COMPONENT(Animator)
public:
    /// Without a time a state that runs already goes on; times outside 0..1 wrap. Names ignore no case. An unknown
    /// state is logged and changes nothing.
    void Play(std::string_view state);
    void Play(std::string_view state, float normalizedTime);
    void CrossFade(std::string_view state, float seconds, float normalizedTime = 0);
    float Speed() const { return _speed; }
    void SetSpeed(float speed) { _speed = speed; } ///< 0 holds the pose
    /// Advances by this time at once, also when disabled; 0 shows the present pose now.
    void Evaluate(float seconds);

    /// Of the current state, or of the next during a cross-fade; counts on past 1.
    float NormalizedTime() const;
    /// The one that a cross-fade leaves, until it is done; empty without a controller.
    const std::string& CurrentState() const;
    std::string_view CurrentShortName() const; ///< what follows the last dot
    bool HasState(std::string_view state) const;
    bool IsInTransition() const;

    /// Parameters that the controller does not know are logged. Transitions that wait for one begin when time passes.
    void SetTrigger(std::string_view name);
    void ResetTriggers();
    void SetBool(std::string_view name, bool value);
    void SetFloat(std::string_view name, float value);

    const std::shared_ptr<const AnimatorController>& Controller() const { return _controller; }
    /// Starts in its first state; none leaves everything as it is.
    void SetController(std::shared_ptr<const AnimatorController> controller);
    /// Looks the nodes of its clips up again, after children were added or renamed.
    void Rebind();

private:
    void OnEnabled() override;
    void OnDisabled() override;

    friend class AnimatorRunner;
    friend class AnimatorPlayback;
    /// Null without a controller.
    AnimatorPlayback* Current() const;
    void Enter(std::string_view state, std::optional<float> normalizedTime, float crossFade);
    void SetParameter(std::string_view name, float value);

    std::shared_ptr<const AnimatorController> _controller;
    mutable std::shared_ptr<AnimatorPlayback> _playback;
    float _speed = 1;
    std::size_t _place = 0; ///< among the running ones
};

} // namespace Quillmont::Platform
