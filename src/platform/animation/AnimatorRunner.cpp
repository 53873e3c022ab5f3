/*
 * Keeps one list of the animators that are switched on and evaluates them frame by frame. Add and
 * Remove only append to it or clear a slot. RunFrame closes the holes, advances what is left and
 * ends with ShowNewcomers, which evaluates by 0 seconds whatever came after the last turn.
 */
#include "platform/animation/AnimatorRunner.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Phases.h"
#include "platform/loop/Time.h"

namespace Quillmont::Platform {

namespace {

struct Running {
    std::vector<Animator*> animators; ///< with holes where one was switched off
    std::size_t shown = 0;            ///< those after it were switched on after the last frame's turn
};

Running& All() {
    static auto* all = new Running;
    return *all;
}

void Run(Animator& animator, float seconds) {
    Loop::Guard("animator", [&] { animator.Evaluate(seconds * std::max(0.f, animator.Speed())); });
}

} // namespace

void AnimatorRunner::Add(Animator& animator) {
    animator._place = All().animators.size();
    All().animators.push_back(&animator);
}

// Leaves a hole instead of erasing, since the others' _place would no longer fit; the next
// RunFrame closes it.
void AnimatorRunner::Remove(Animator& animator) { All().animators[animator._place] = nullptr; }

void AnimatorRunner::RunFrame(float seconds) {
    auto& animators = All().animators;
    std::size_t kept = 0;
    for (Animator* animator : animators) {
        if (!animator) continue;
        animator->_place = kept;
        animators[kept++] = animator;
    }
    animators.resize(kept);
    // Goes by index and tests again, since an evaluation may clear a later slot or append and so
    // move the storage.
    for (std::size_t i = 0; i < kept; ++i)
        if (animators[i]) Run(*animators[i], seconds);
    All().shown = kept;
    ShowNewcomers();
}

void AnimatorRunner::ShowNewcomers() {
    auto& [animators, shown] = All();
    while (shown < animators.size())
        if (Animator* animator = animators[shown++]) Run(*animator, 0);
}

namespace Phases {

void AdvanceAnimators() { AnimatorRunner::RunFrame(Time::Step()); }

} // namespace Phases

} // namespace Quillmont::Platform
