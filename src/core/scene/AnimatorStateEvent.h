#pragma once
#include "base/Callback.h"
#include "platform/animation/Animator.h"
#include <map>

namespace Quillmont::Core {

/// Runs an action when its animator enters the state of that name, with or without what stands before its last dot.
class AnimatorStateEvent final : public Platform::Component {
    COMPONENT(AnimatorStateEvent)
public:
    Platform::Ref<Platform::Animator> animator;
    std::map<std::string, Base::Action<>> statesEnterActions; ///< the owner fills it

protected:
    void OnAwake() override { WantFrames(true); }
    void OnStart() override;
    void OnFrame() override;

private:
    std::string _lastState;
};

} // namespace Quillmont::Core
