#pragma once
#include "platform/animation/Clip.h"
#include "platform/scene/Component.h"

namespace Quillmont::Platform {

/// Moves to another state by itself when its conditions hold.
struct AnimatorTransition {
    std::string to;
    float crossFade = 0;     ///< seconds
    float exitTime = -1;     ///< normalised time that must have passed; below 0 at once
    struct Condition {
        std::string parameter;
        enum class ETest { Set, NotSet, Above, Below } test = ETest::Set;
        float value = 0;
    };
    std::vector<Condition> conditions;
};

struct AnimatorState {
    std::string name;
    std::shared_ptr<const Clip> clip;
    float speed = 1;
    std::vector<AnimatorTransition> transitions;
};

/// The states of an animator; the first is the default one.
class AnimatorController final : public Asset {
public:
    static constexpr EAssetKind KIND = EAssetKind::AnimatorController;
    using Asset::Asset;

    std::vector<AnimatorState> states;
    struct Parameter {
        std::string name;
        bool isTrigger = false;
        float value = 0;
    };
    std::vector<Parameter> parameters;

    int FindState(std::string_view name) const; ///< -1 when there is none
    static std::shared_ptr<AnimatorController> Parse(const std::string& name, const Base::Json& text, IAssetSource& assets);
};

/// Plays the states of a controller on its object and what lies below it.
/// Clip events fire once per run through the clip, those at time 0 and at the end too, however long the frame; a held
/// pose fires none. Disabled it keeps pose, time and parameters and goes on later; its object switched off and on
/// again, it starts from its first state.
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
    const std::string& CurrentState() const;
    bool HasState(std::string_view state) const;
    bool IsInTransition() const;

    void SetTrigger(std::string_view name);
    void ResetTrigger(std::string_view name);
    void SetBool(std::string_view name, bool value);
    void SetFloat(std::string_view name, float value);

    const std::shared_ptr<const AnimatorController>& Controller() const { return _controller; }
    void SetController(std::shared_ptr<const AnimatorController> controller);
    /// Looks the nodes of its clips up again, after children were added or renamed.
    void Rebind();

private:
    void OnAwake() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    friend class AnimatorEngine;
    struct Playback;
    std::shared_ptr<const AnimatorController> _controller;
    std::shared_ptr<Playback> _playback;
    float _speed = 1;
};

} // namespace Quillmont::Platform
