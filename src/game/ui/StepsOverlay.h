#pragma once
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"
#include "ui/framework/overlays/Overlay.h"

namespace Quillmont::Game {

/// Explains something in a few steps, which pop up one after another. A tap closes it.
class StepsOverlay : public Ui::Overlay {
    COMPONENT(StepsOverlay)
protected:
    StepsOverlay() = default;
    /// Before each show. The first `count` steps are shown; without a count, all of them.
    void PrepareSteps(Base::Action<> onDone, std::size_t count = SIZE_MAX);

    void AnimateShowChildren() override;
    void AnimateHideChildren() override;
    void ClearAnimation() override { _sequence.Kill(); }

private:
    static constexpr float FADE_TIME = 0.3f;

    Platform::Ref<Platform::CanvasGroup> _content;
    std::vector<Platform::Ref<Platform::CanvasGroup>> _steps;
    std::size_t _count = 0;
    Platform::Sequence _sequence;
};

} // namespace Quillmont::Game
