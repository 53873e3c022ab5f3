#pragma once
#include "platform/animation/Animator.h"
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game {

/// One of the three things that players do over and over, with what it is called and an arrow to the next. Whoever
/// shows them hears of each when the next may begin.
class GameCycleItemView {
public:
    static constexpr float PartAnimDuration = 0.14f;

    Base::Action<> OnShow, OnHide;

    void SetTooltip(std::string_view text) { _tooltip->SetText(text); }
    void PrepareForAnimation(float delay = 0);
    void Show();
    void Hide();
    void ClearAnimation() { _sequence.Kill(); }

    void Fields(Platform::RecordFields& f);

private:
    void SetButtonMoving(bool isMoving);

    Platform::Ref<Platform::CanvasGroup> _itemView;
    Platform::Ref<Platform::Label> _tooltip;
    Platform::Ref<Platform::Transform> _arrowTransform;
    Platform::Ref<Platform::Image> _arrowImage;
    Platform::Ref<Platform::Animator> _btnAnim; ///< may be missing
    Platform::Sequence _sequence;
};

} // namespace Quillmont::Game
