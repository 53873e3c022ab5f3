/*
 * Animates one item of the cycle: the tooltip fades in, then the arrow stretches out, and OnShow
 * tells the owner to go on. PrepareForAnimation sets the hidden state from which Show starts; Hide
 * fades everything out together and ends with OnHide. Show and Hide share one sequence, so
 * starting either stops the other.
 */
#include "game/ui/tutorials/GameCycleItemView.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Ui::DOFadeDbg;

void GameCycleItemView::Fields(RecordFields& f) {
    f("itemView", _itemView)("tooltip", _tooltip)("arrowTransform", _arrowTransform)("arrowImage", _arrowImage);
    f("btnAnim", _btnAnim);
}

void GameCycleItemView::SetButtonMoving(bool isMoving) {
    if (_btnAnim) _btnAnim->SetEnabled(isMoving);
}

void GameCycleItemView::PrepareForAnimation(float) {
    _itemView->alpha = 1;
    _tooltip->SetColor(_tooltip->GetColor().WithAlpha(0));
    _arrowImage->SetColor(_arrowImage->GetColor().WithAlpha(0));
    // The arrow has no length yet; Show stretches it along x only.
    _arrowTransform->SetLocalScale({0, 1, 1});
    SetButtonMoving(false);
}

void GameCycleItemView::Show() {
    // The arrow starts at 0.112 seconds and ends at 0.252, but OnShow comes at 0.224, so the next
    // item begins while this arrow still finishes.
    constexpr float ARROW = PartAnimDuration * 0.8f, SHOWN = PartAnimDuration * 1.6f;
    ClearAnimation();
    _sequence = Sequence::Create();
    _sequence.Insert(0, DOFadeDbg(*_tooltip, "MetaTutorialOverlay::Show(1)", 1, PartAnimDuration))
        .Insert(ARROW,
                DOFadeDbg(*_arrowImage, "MetaTutorialOverlay::Show(2)", 1, PartAnimDuration).SetEase(EEase::OutSine))
        .Insert(ARROW, Ui::DOScaleXDbg(*_arrowTransform, "MetaTutorialOverlay::Show(3)", 1, PartAnimDuration)
                           .SetEase(EEase::OutSine))
        .InsertCallback(SHOWN, [this] {
            OnShow();
            SetButtonMoving(true);
        });
}

void GameCycleItemView::Hide() {
    SetButtonMoving(false);
    // Also drops a pending OnShow, which would otherwise start the next item during the hiding.
    ClearAnimation();
    _sequence = Sequence::Create();
    _sequence.Insert(0, DOFadeDbg(*_itemView, "MetaTutorialOverlay::Hide(1)", 0, PartAnimDuration))
        .Insert(0, DOFadeDbg(*_tooltip, "MetaTutorialOverlay::Hide(2)", 0, PartAnimDuration))
        .Insert(0, DOFadeDbg(*_arrowImage, "MetaTutorialOverlay::Hide(3)", 0, PartAnimDuration))
        .OnComplete([this] { OnHide(); });
}

} // namespace Quillmont::Game
