#include "game/events/CollectionHud.h"
#include "game/player/Player.h"
#include "game/player/events/EventsController.h"
#include "game/ui/GameUIController.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

CollectionEventController& Event() { return Player::Get().Events->CollectionEvent(); }

} // namespace

// --- Beside the home

DECLARE_COMPONENT(CollectionPanel, Ui::Panel) {
    type.Field("progressBar", &CollectionPanel::_progressBar).Field("button", &CollectionPanel::_button);
}

void CollectionPanel::PerformInit() {
    Panel::PerformInit();
    _button->AddClickListener(
        [](Ui::BaseButton&) { GameUIController::Get().Chain().TryShowEvent(EventType::Collection, true, [] {}); });
}

void CollectionPanel::PerformBeforeShow() {
    if (Event().LibItem()) _progressBar->Load();
}

void CollectionPanel::PerformAfterShow() { ShownInstance = this; }

void CollectionPanel::PerformAfterHide() {
    if (ShownInstance == this) ShownInstance = nullptr;
    _progressBar->Clear();
}

// --- What it is about

DECLARE_COMPONENT(CollectionInfoOverlay, StepsOverlay) {
    type.Field("progressBar", &CollectionInfoOverlay::_progressBar)
        .Field("title", &CollectionInfoOverlay::_title)
        .Field("collect", &CollectionInfoOverlay::_collect)
        .Field("reward", &CollectionInfoOverlay::_reward);
}

void CollectionInfoOverlay::Load(Base::Action<> onDone) {
    PrepareSteps(std::move(onDone));
    _title->SetText(Event().LibItem()->title);
    _collect->SetText(Event().LibItem()->startDescription);
    _progressBar->Load();
    _reward->SetData(_progressBar->Reward().DropData());
}

// --- What levels brought

DECLARE_COMPONENT(CollectionOverlay, Ui::Overlay) {
    type.Field("progressBar", &CollectionOverlay::_progressBar)
        .Field("content", &CollectionOverlay::_content)
        .Field("newStuffPosition", &CollectionOverlay::_newStuffPosition)
        .Field("newCollectibles", &CollectionOverlay::_newCollectibles)
        .Field("newReward", &CollectionOverlay::_newReward);
}

void CollectionOverlay::Load(Base::Action<> onClose) {
    CallWhenGone(std::move(onClose));
    _progressBar->Load(Event().OldCollected);
    _steps = Event().GetPendingRewards(true);
    _content->alpha = 1;
    _newReward->Owner().SetActive(false);
    _newCollectibles->Owner().SetActive(false);
}

void CollectionOverlay::AnimateShowChildren() {
    int found = 0;
    for (const CollectedStepInfo& step : _steps) found += step.NewProgress - step.OldProgress;
    _newCollectibles->SetData(UIDrop::Data::CreateCollectionData(found, CollectiblePicture(Event().Target())));
    FlyIn(*_newCollectibles, _progressBar->Collectible(), Bind(this, [this] { ShowStep(0); }));
}

/// It grows, waits a moment, and flies to its place.
void CollectionOverlay::FlyIn(UIDrop& thing, Transform& end, Base::Action<> onDone) {
    constexpr Ui::DebugInfo INFO = "CollectionOverlay::FlyIn";
    constexpr float GROW = 0.49f, LEAVE = 0.99f, FLY = 0.4f, LARGE = 2;
    Transform& transform = thing.GetTransform();
    transform.SetPosition(_newStuffPosition->Position());
    transform.SetLocalScale({0, 0, 1});
    thing.Owner().SetActive(true);
    _newCollectiblesTween.Kill();
    _newCollectiblesTween = Sequence::Create();
    _newCollectiblesTween.Insert(0, Ui::DOScaleDbg(transform, INFO, LARGE, GROW).SetEase(EEase::OutBounce));
    _newCollectiblesTween.Insert(LEAVE, Ui::DOMoveDbg(transform, INFO, end.Position(), FLY).SetEase(EEase::InQuad));
    _newCollectiblesTween.Insert(LEAVE, Ui::DOScaleDbg(transform, INFO, 1, FLY));
    _newCollectiblesTween.OnComplete(Bind(this, [&thing, onDone] {
        thing.Owner().SetActive(false);
        onDone();
    }));
}

void CollectionOverlay::ShowStep(std::size_t index) {
    if (index >= _steps.size()) {
        OnAnimateShowDone();
        return Hide();
    }
    const CollectedStepInfo& step = _steps[index];
    _progressBar->AnimateProgressBar(step.OldProgress, step.NewProgress, step.MaxProgress,
                                     Bind(this, [this, index] { GiveReward(index); }));
}

/// The player has it since the level was won.
void CollectionOverlay::GiveReward(std::size_t index) {
    const CollectedStepInfo& step = _steps[index];
    if (!step.Reward || step.Reward->IsEmpty()) return BringNext(index);
    _progressBar->RewardGroup().alpha = 0;
    GameUIController::Get().ShowReward({.drops = *step.Reward,
                                        .onDone = Bind(this, [this, index] { BringNext(index); }),
                                        .dropManagement = Reward::DropManagement::Fake});
}

void CollectionOverlay::BringNext(std::size_t index) {
    const CollectedStepInfo& step = _steps[index];
    if (!step.CollectedForNextStepToLoad) return ShowStep(index + 1);
    _progressBar->SetProgress(*step.CollectedForNextStepToLoad);
    _newReward->SetData(_progressBar->Reward().DropData());
    FlyIn(*_newReward, _progressBar->Reward().GetTransform(), Bind(this, [this, index] {
        _progressBar->RewardGroup().alpha = 1;
        ShowStep(index + 1);
    }));
}

void CollectionOverlay::AnimateHideChildren() {
    _newCollectiblesTween.Kill();
    _newCollectiblesTween = Sequence::Create();
    _newCollectiblesTween.Append(Ui::DOFadeDbg(*_content, "CollectionOverlay::AnimateHideChildren", 0, 0.3f));
    _newCollectiblesTween.OnComplete(Bind(this, [this] { OnAnimateHideDone(); }));
}

} // namespace Quillmont::Game
