#pragma once
#include "platform/animation/Animator.h"

namespace Quillmont::Platform {

/// Advances all animators that run, in the order in which they were switched on.
class AnimatorRunner {
public:
    static void Add(Animator& animator);
    static void Remove(Animator& animator);
    static void RunFrame(float seconds);
    /// What was switched on since shows its first pose before it is drawn.
    static void ShowNewcomers();
};

} // namespace Quillmont::Platform
