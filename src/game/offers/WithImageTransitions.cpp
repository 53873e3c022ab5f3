/*
 * Plays the animations of the cards, the head and the picture, and tells the caller when they are
 * done. A single transition starts an animator state and raises an event; the controller starts
 * the transitions and listens for their completion. Rotate waits for one card, while Final waits
 * for all the cards, then for the picture. The subscriptions are kept in members for as long as a
 * wait lasts.
 */
#include "game/offers/WithImageTransitions.h"
#include "platform/scene/FieldCodecs.h"
#include <ranges>

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

DECLARE_COMPONENT(WithImageItemTransition, Ui::UiTransition) {
    type.Operation("OnCompleteRotate", &WithImageItemTransition::OnCompleteRotate);
    type.Operation("OnCompleteFinal", &WithImageItemTransition::OnCompleteFinal);
}

void WithImageItemTransition::Play(std::string_view stateName) {
    Animator* animator = GetAnimator();
    // Without an animator nothing plays, yet Rotate and Final still raise their enter events.
    if (!animator) return;
    animator->SetSpeed(1);
    animator->Play(stateName, 0);
}

void WithImageItemTransition::Rotate(std::string_view stateName) {
    Play(stateName);
    OnEnterRotateState.Raise();
}

void WithImageItemTransition::Final(std::string_view stateName) {
    Play(stateName);
    OnEnterFinalState.Raise();
}

// --- All of them

DECLARE_COMPONENT(WithImageItemTransitionController, Component) {
    type.Field("headTransition", &WithImageItemTransitionController::_headTransition)
        .Field("offerPicTransition", &WithImageItemTransitionController::_offerPicTransition)
        .Field("itemTransitions", &WithImageItemTransitionController::_itemTransitions);
}

void WithImageItemTransitionController::Show() { StartRoutine(ShowAll(*this)); }
void WithImageItemTransitionController::Hide() { StartRoutine(HideAll(*this)); }

Routine WithImageItemTransitionController::ShowAll(WithImageItemTransitionController& parts) {
    constexpr float PAUSE = 0.2f;
    parts._headTransition->Show("on");
    for (const auto& part : parts._itemTransitions) {
        part->Show("on");
        // The cards start 0.2 seconds apart: three of them at 0, 0.2 and 0.4.
        co_await Wait{PAUSE};
    }
}

Routine WithImageItemTransitionController::HideAll(WithImageItemTransitionController& parts) {
    constexpr float PAUSE = 0.1f;
    parts._headTransition->Hide("off");
    parts.HideOfferPic();
    for (const auto& part : std::views::reverse(parts._itemTransitions)) {
        // Cards that OnPictureShown has switched off are passed over, though their pause is still
        // taken.
        if (part->Owner().IsActive()) part->Hide("off");
        co_await Wait{PAUSE};
    }
}

void WithImageItemTransitionController::HideOfferPic() {
    if (_offerPicTransition->Owner().IsActive()) _offerPicTransition->Hide("off");
}

void WithImageItemTransitionController::Rotate(std::size_t index, Action<> onDone) {
    WithImageItemTransition& part = *_itemTransitions.at(index);
    // Makes a slot for each card before one is indexed, and leaves the waits of other cards in
    // place.
    _rotations.resize(_itemTransitions.size());
    _rotations[index] = part.OnCompleteRotating.Subscribe(Bind(this, [this, index, onDone] {
        // Moved into a local, so the subscription lasts until onDone has returned and then ends:
        // each turn reports once.
        const Base::Subscription once = std::exchange(_rotations[index], {});
        onDone();
    }));
    part.Rotate("rotate");
}

void WithImageItemTransitionController::Final(Action<> onDone) {
    _onFinalDone = std::move(onDone);
    _itemsFinalCompleteCount = 0;
    _finals.clear();
    // All the cards are subscribed before the first one starts, so one that finishes at once is
    // counted too.
    for (const auto& part : _itemTransitions)
        _finals.push_back(
            part->OnCompleteFinalize.Subscribe(Bind(this, &WithImageItemTransitionController::OnPartFinal)));
    for (const auto& part : _itemTransitions) part->Final("final");
}

void WithImageItemTransitionController::OnPartFinal() {
    // With three cards, the first two calls return here and the third brings on the picture.
    if (++_itemsFinalCompleteCount != _itemTransitions.size()) return;
    _finals.clear();
    _offerPicTransition->Owner().SetActive(true);
    _finals.push_back(_offerPicTransition->OnCompleteShowing.Subscribe(
        Bind(this, &WithImageItemTransitionController::OnPictureShown)));
    _offerPicTransition->Show("on");
}

void WithImageItemTransitionController::OnPictureShown() {
    _finals.clear();
    // The cards go only when the picture is fully shown, so no gap is seen between them.
    for (const auto& part : _itemTransitions) part->Owner().SetActive(false);
    // Emptied before the call, so the callback may start another Final without its new handler
    // being wiped.
    std::exchange(_onFinalDone, nullptr)();
}

} // namespace Quillmont::Game
