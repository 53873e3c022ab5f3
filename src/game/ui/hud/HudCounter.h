#pragma once
#include "platform/animation/Animator.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game {

/// A number that players watch. It rolls to its new value, and the picture beside it bounces when there is more.
class HudCounter final : public Platform::Component {
    COMPONENT(HudCounter)
public:
    void Set(int count); ///< at once
    void RollTo(int count);

private:
    static constexpr float ROLL_TIME = 0.25f;

    void Roll(float count);
    float Rolled() const { return _rolled; }

    Platform::Ref<Platform::Label> _label;
    Platform::Ref<Platform::Animator> _picture; ///< with the trigger `hit`
    int _count = 0, _written = 0;
    float _rolled = 0;
    Platform::Tween _rolling;
};

} // namespace Quillmont::Game
