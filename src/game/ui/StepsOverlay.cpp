/*
 * Drives an overlay whose steps fade in, grow and bounce in turn. PrepareSteps sets the count and
 * hides everything, then the show animation plays that many steps, and the hide animation fades
 * the content as a whole. Both animations share one sequence, so each kills what still runs before
 * it builds its own.
 */
#include "game/ui/StepsOverlay.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(StepsOverlay, Ui::Overlay) {
    type.Field("content", &StepsOverlay::_content).Field("steps", &StepsOverlay::_steps);
}

void StepsOverlay::PrepareSteps(Base::Action<> onDone, std::size_t count) {
    constexpr float DARK = 0.907f;
    Hider().ChangeTargetColor(Ui::WindowsHider::Shade(DARK));
    CallWhenGone(std::move(onDone));
    // The default count is far beyond the list; the cut keeps the show loop inside it.
    _count = std::min(count, _steps.size());
    _content->alpha = 0;
    // Steps beyond the count are hidden too, and stay so.
    for (const auto& step : _steps) {
        step->alpha = 0;
        step->GetTransform().SetLocalScale({0, 0, 1});
    }
}

void StepsOverlay::AnimateShowChildren() {
    constexpr Ui::DebugInfo INFO = "StepsOverlay::AnimateShowChildren";
    constexpr float FIRST_STEP = 0.2f, BETWEEN_STEPS = 0.25f, STEP_FADE_TIME = 0.1875f, GROW_TIME = 0.125f;
    constexpr Vec3 PUNCH{0.05f, 0.05f, 0};
    _sequence.Kill();
    _sequence = Sequence::Create();
    _sequence.Insert(0, Ui::DOFadeDbg(*_content, INFO, 1, FADE_TIME));
    // The show counts as done once the content has faded in, at 0.3 s, while steps may still be
    // popping up.
    _sequence.InsertCallback(FADE_TIME, Bind(this, [this] { OnAnimateShowDone(); }));
    float time = FIRST_STEP;
    for (std::size_t i = 0; i < _count; ++i) {
        CanvasGroup& step = *_steps[i];
        _sequence.Insert(time, Ui::DOFadeDbg(step, INFO, 1, STEP_FADE_TIME));
        _sequence.Insert(time, Ui::DOScaleDbg(step.GetTransform(), INFO, 1, GROW_TIME));
        // Growing and bouncing take 0.125 s each, so the first step rests at 0.45 s, just when the
        // second begins.
        _sequence.Insert(time + GROW_TIME, Ui::DOPunchScaleDbg(step.GetTransform(), INFO, PUNCH, GROW_TIME, 1));
        time += BETWEEN_STEPS;
    }
}

void StepsOverlay::AnimateHideChildren() {
    _sequence.Kill();
    _sequence = Sequence::Create();
    _sequence.Append(Ui::DOFadeDbg(*_content, "StepsOverlay::AnimateHideChildren", 0, FADE_TIME));
    _sequence.OnComplete(Bind(this, [this] { OnAnimateHideDone(); }));
}

} // namespace Quillmont::Game
