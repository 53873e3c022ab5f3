/*
 * Shows the collection event beside the home, explains it in an overlay, and plays back what
 * levels brought. In that last overlay the newly found things fly to the bar, and then ShowStep,
 * GiveReward and BringNext call each other in a ring, one round for each pending step, until the
 * steps run out and it hides. All waiting is done by callbacks, so the step's index travels with
 * them. When the event's time runs out, the bar shrinks away, but the remaining steps are still
 * played.
 */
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

// FlyIn and the fading count in AnimateShowChildren share these, so the number vanishes exactly
// during the flight, from 0.99 to 1.39 s.
constexpr float LEAVE = 0.99f, FLY = 0.4f; ///< when what is new goes to the bar, and for how long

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
    // Without a library item there is no event to fill the bar from, so it is left alone.
    if (Event().LibItem()) _progressBar->Load();
}

void CollectionPanel::PerformAfterShow() { ShownInstance = this; }

void CollectionPanel::PerformAfterHide() {
    // Another panel may have taken the place since; it must not be cleared by this one's hiding.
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
    // Loaded before the next line, which reads the reward from the bar.
    _progressBar->Load();
    _reward->SetData(_progressBar->Reward().DropData());
}

// --- What levels brought

DECLARE_COMPONENT(CollectionOverlay, Ui::Overlay) {
    type.Field("progressBar", &CollectionOverlay::_progressBar)
        .Field("content", &CollectionOverlay::_content)
        .Field("newStuffPosition", &CollectionOverlay::_newStuffPosition)
        .Field("newCollectibles", &CollectionOverlay::_newCollectibles)
        .Field("newReward", &CollectionOverlay::_newReward)
        .Field("newCollectiblesEffect", &CollectionOverlay::_newCollectiblesEffect)
        .Field("newRewardEffect", &CollectionOverlay::_newRewardEffect);
}

void CollectionOverlay::Load(Base::Action<> onClose) {
    CallWhenGone(std::move(onClose));
    // Starts from the old count, so that the steps can fill the bar before the player's eyes.
    _progressBar->Load(Event().OldCollected);
    // HideBar may have shrunk the bar to 0 in an earlier showing.
    _progressBar->GetTransform().SetLocalScale({1, 1, 1});
    _isOver = false;
    // Held until PerformHidden, so the timer can end the bar at any moment of the animation.
    _timerExpired = Event().OnTimerExpired.Subscribe(Bind(this, &CollectionOverlay::HideBar));
    _steps = Event().GetPendingRewards(true);
    _content->alpha = 1;
    _newReward->Owner().SetActive(false);
    _newCollectibles->Owner().SetActive(false);
}

void CollectionOverlay::AnimateShowChildren() {
    int found = 0;
    // Adds up the progress of all steps: one from 3 to 5 and one from 0 to 4 make 2 + 4 = 6 things
    // found.
    for (const CollectedStepInfo& step : _steps) found += step.NewProgress - step.OldProgress;
    _newCollectibles->SetData(UIDrop::Data::CreateCollectionData(found, CollectiblePicture(Event().Target())));
    FlyIn({*_newCollectibles, *_newCollectiblesEffect}, _progressBar->Collectible(),
          Bind(this, [this] { ShowStep(0); }));
    Label& count = *_newCollectibles->Label();
    // The tween below faded the count out the last time, so it is made visible again.
    count.SetColor(count.GetColor().WithAlpha(1));
    // Has to come after FlyIn, which kills the old sequence and creates the one this is inserted
    // into.
    _newCollectiblesTween.Insert(LEAVE, Ui::DOFadeDbg(count, "CollectionOverlay::AnimateShowChildren", 0, FLY));
}

/// It grows, waits a moment, and flies to its place; there is a flash when it appears and when it arrives.
void CollectionOverlay::FlyIn(Newcomer newcomer, Transform& end, Base::Action<> onDone) {
    constexpr Ui::DebugInfo INFO = "CollectionOverlay::FlyIn";
    // The thing reaches double size at 0.49 s, leaves at 0.99 and arrives at 0.99 + 0.4 = 1.39.
    // The effect is on from 0.14 to 0.99 and again from 1.39; at 1.74 the thing is hidden.
    constexpr float GROW = 0.49f, FLASH = 0.14f, ARRIVE = LEAVE + FLY, END = 1.74f, LARGE = 2;
    Transform& transform = newcomer.thing.GetTransform();
    const auto show = [this](SceneObject& object, bool isShown) {
        return Bind(this, [&object, isShown] { object.SetActive(isShown); });
    };
    transform.SetPosition(_newStuffPosition->Position());
    transform.SetLocalScale({0, 0, 1});
    newcomer.thing.Owner().SetActive(true);
    newcomer.effect.SetActive(false);
    // Worked out after the start position is set above, since the path begins where the thing
    // stands now.
    const auto path = GetFlyPath(transform.Position(), end.Position(), false);
    _newCollectiblesTween.Kill();
    _newCollectiblesTween = Sequence::Create();
    _newCollectiblesTween.Insert(0, Ui::DOScaleDbg(transform, INFO, LARGE, GROW).SetEase(EEase::OutBounce));
    _newCollectiblesTween.InsertCallback(FLASH, show(newcomer.effect, true));
    _newCollectiblesTween.InsertCallback(LEAVE, show(newcomer.effect, false));
    _newCollectiblesTween.Insert(LEAVE, Ui::DOPathDbg(transform, INFO, path, FLY, {.kind = EPathKind::CatmullRom}));
    _newCollectiblesTween.Insert(LEAVE, Ui::DOScaleDbg(transform, INFO, BarScale(), FLY));
    _newCollectiblesTween.InsertCallback(ARRIVE, show(newcomer.effect, true));
    _newCollectiblesTween.InsertCallback(END, show(newcomer.thing.Owner(), false));
    _newCollectiblesTween.OnComplete(std::move(onDone));
}

void CollectionOverlay::ShowStep(std::size_t index) {
    // The end of the ring, reached at once if there are no steps: showing is reported as done
    // before hiding begins.
    if (index >= _steps.size()) {
        OnAnimateShowDone();
        return Hide();
    }
    const CollectedStepInfo& step = _steps[index];
    _progressBar->AnimateProgressBar(step.OldProgress, step.NewProgress, step.MaxProgress,
                                     Bind(this, [this, index] { GiveReward(index); }));
}

/// It comes out of the bar. The player has it since the level was won.
void CollectionOverlay::GiveReward(std::size_t index) {
    const CollectedStepInfo& step = _steps[index];
    // A step without a reward goes straight on to the next, leaving the bar's reward visible.
    if (!step.Reward || step.Reward->IsEmpty()) return BringNext(index);
    constexpr float LARGE = 2;
    const UIDrop& shown = _progressBar->Reward();
    Reward reward{.drops = *step.Reward,
                  .onDone = Bind(this,
                                 [this, index] {
                                     if (!_newReward) return; // all of it is going
                                     // Back under the content, so that it fades with the overlay
                                     // and BringNext can fly it in again; the angles are
                                     // straightened for the same reason.
                                     _newReward->GetTransform().SetParent(&_content->GetTransform());
                                     _newReward->ImageRect().SetLocalAngles({});
                                     BringNext(index);
                                 }),
                  .dropManagement = Reward::DropManagement::Fake};
    // A single drop is laid exactly over the one in the bar, at its scale, and handed over as
    // existingDrop, so it seems to come out of the bar.
    if (step.Reward->GetAllDropItems().size() == 1) { // the bar shows only the first of several
        _newReward->SetData(shown.DropData());
        _newReward->GetTransform().SetPosition(shown.GetTransform().Position());
        _newReward->GetTransform().SetLocalScale({BarScale(), BarScale(), 1});
        _newReward->Owner().SetActive(true);
        _newRewardEffect->SetActive(false);
        reward.existingDrop = _newReward;
        reward.scale = LARGE;
    }
    // Hides the reward in the bar, which is now shown elsewhere; BringNext makes the group visible
    // when the next one has landed.
    _progressBar->RewardGroup().alpha = 0;
    GameUIController::Get().ShowReward(std::move(reward));
}

void CollectionOverlay::BringNext(std::size_t index) {
    const CollectedStepInfo& step = _steps[index];
    // With the time over or no further step to load, no new reward is flown in and the ring goes
    // on.
    if (_isOver || !step.CollectedForNextStepToLoad) return ShowStep(index + 1);
    // Moves the bar on to the next step first, because the reward shown below is read from it.
    _progressBar->SetProgress(*step.CollectedForNextStepToLoad);
    _newReward->SetData(_progressBar->Reward().DropData());
    FlyIn({*_newReward, *_newRewardEffect}, _progressBar->Reward().GetTransform(), Bind(this, [this, index] {
              _progressBar->RewardGroup().alpha = 1;
              ShowStep(index + 1);
          }));
}

/// What was won is still shown; there is nothing left to be filled.
void CollectionOverlay::HideBar() {
    constexpr float TIME = 0.4f;
    // The exchange keeps the shrinking to one run, and the flag stops BringNext from loading
    // another step.
    if (!std::exchange(_isOver, true))
        Ui::DOScaleDbg(_progressBar->GetTransform(), "CollectionOverlay::HideBar", 0, TIME);
}

void CollectionOverlay::PerformHidden() {
    // Drops the subscription, so a timer that ends later does not touch a hidden overlay.
    _timerExpired = {};
    _progressBar->Clear();
}

void CollectionOverlay::AnimateHideChildren() {
    // A flight still under way is stopped, and its end callback must not start another step during
    // the fade. Load sets the content's alpha back to 1.
    _newCollectiblesTween.Kill();
    _newCollectiblesTween = Sequence::Create();
    _newCollectiblesTween.Append(Ui::DOFadeDbg(*_content, "CollectionOverlay::AnimateHideChildren", 0, 0.3f));
    _newCollectiblesTween.OnComplete(Bind(this, [this] { OnAnimateHideDone(); }));
}

} // namespace Quillmont::Game
