/*
 * Runs two tutorial overlays that lead the player to a level or to the quests. In the first, Load
 * fills the texts and links the items, the main item pops up, and then the items follow in a
 * chain, where the OnShow of one starts the next. Hiding lets all of them go at once, and the last
 * one reports the end. The second overlay just fills its texts and waits for its button. Both
 * reach the level through GoToLevel.
 */
#include "game/ui/tutorials/TutorialOverlays.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"
#include "game/player/library/LevelName.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/quests/QuestController.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/windows/HomeWindows.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/ui/GameUIController.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

/// Windows make way: whoever lacked coins there now earns some.
void GoToLevel(const std::string& from) {
    // Closing comes first; done afterwards, it would take the level start window away as well.
    // There may be no window manager, and then there is nothing to close.
    if (auto* windows = GameWindowManager::TryGet()) windows->CloseAllWindows(false);
    GameUIController::Get().TryShowLevelStartWindow(from, true, nullptr);
}

} // namespace

DECLARE_COMPONENT(MetaTutorialOverlay, Overlay) {
    type.Field("beatLevels", &MetaTutorialOverlay::_beatLevels)
        .Field("completeTasks", &MetaTutorialOverlay::_completeTasks)
        .Field("makeupDressupRenovate", &MetaTutorialOverlay::_makeupDressupRenovate)
        .Field("mainItem", &MetaTutorialOverlay::_mainItem)
        .Field("levelBtn", &MetaTutorialOverlay::_levelBtn)
        .Field("questBtn", &MetaTutorialOverlay::_questBtn)
        .Field("levelNumber", &MetaTutorialOverlay::_levelNumber);
}

void MetaTutorialOverlay::Load(bool fromQuest) {
    _isActive = true;
    _fromQuest = fromQuest;
    _beatLevels.SetTooltip(LocaleLibrary::Text("overlays.metaTutorial.beatLevels"));
    _completeTasks.SetTooltip(LocaleLibrary::Text("overlays.metaTutorial.completeTasks"));
    _makeupDressupRenovate.SetTooltip(LocaleLibrary::Text("overlays.metaTutorial.makeupDressupRenovate"));
    // This link keeps the chain going, so Load has to run before the children are shown.
    for (GameCycleItemView* item : Items()) item->OnShow = Base::Bind(this, &MetaTutorialOverlay::ShowNextItem);
    // Read once here; a level finished later shows up only after another Load.
    _levelNumber->SetText(LevelName(Player::Get().Levels->CurrentLevelOrder()));
}

void MetaTutorialOverlay::PrepareForAnimation(float delay) {
    for (GameCycleItemView* item : Items()) item->PrepareForAnimation(delay);
    _mainItem->alpha = 0;
}

// The subscriptions add up in a list, so attaching twice without DetachListeners in between would
// handle one press twice.
void MetaTutorialOverlay::AttachListeners() {
    _clicks.push_back(_levelBtn->clicked.Subscribe(Base::Bind(this, &MetaTutorialOverlay::OnLevelBtnClick)));
    _clicks.push_back(_questBtn->clicked.Subscribe(Base::Bind(this, &MetaTutorialOverlay::OnQuestBtnClick)));
}

void MetaTutorialOverlay::DetachListeners() { _clicks.clear(); }

void MetaTutorialOverlay::AnimateShowChildren() {
    AnimateMainItem(Base::Bind(this, [this] {
        // ShowNextItem counts up before it looks, so -1 makes it begin with item 0.
        _currentItemIndex = -1;
        ShowNextItem();
    }));
}

void MetaTutorialOverlay::AnimateMainItem(Base::Action<> onDone) {
    const auto scale = [this](float to, float time, EEase ease) {
        return Ui::DOScaleDbg(_mainItem->GetTransform(), "MetaTutorialOverlay::AnimateMainItem", to, time)
            .SetEase(ease);
    };
    _mainItem->alpha = 0;
    _mainItem->GetTransform().SetLocalScale({0.5f, 0.5f, 1});
    _appearingSeq.Kill();
    _appearingSeq = Sequence::Create();
    _appearingSeq.Insert(0, Ui::DOFadeDbg(*_mainItem, "MetaTutorialOverlay::AnimateMainItem", 1, 0.2f))
        .Insert(0, scale(1.1f, 0.2f, EEase::OutSine))
        .Insert(0.2f, scale(0.95f, 0.15f, EEase::InOutSine))
        .Insert(0.35f, scale(1, 0.15f, EEase::InSine))
        .InsertCallback(MainItemShowTime * 0.8f, std::move(onDone));
}

// Called once to start and then by the OnShow of each item. When the index reaches the number of
// items, the overlay counts as shown.
void MetaTutorialOverlay::ShowNextItem() {
    if (++_currentItemIndex < std::ssize(Items())) Items()[_currentItemIndex]->Show();
    else OnAnimateShowDone();
}

void MetaTutorialOverlay::AnimateHideChildren() {
    // Otherwise its callback could still start the chain of items while they are being hidden.
    _appearingSeq.Kill();
    // All items fade for the same time, so the last one can speak for the rest. It is bound before
    // Hide starts the fading.
    Items().back()->OnHide = Base::Bind(this, [this] { OnAnimateHideDone(); });
    for (GameCycleItemView* item : Items()) item->Hide();
    Ui::DOFadeDbg(*_mainItem, "MetaTutorialOverlay::Hide", 0, GameCycleItemView::PartAnimDuration);
}

void MetaTutorialOverlay::ClearAnimation() {
    _appearingSeq.Kill();
    for (GameCycleItemView* item : Items()) item->ClearAnimation();
}

void MetaTutorialOverlay::OnLevelBtnClick() {
    Core::Debug::Log("MetaTutorialOverlay: OnLevelBtnClick");
    Hide();
    GoToLevel("MetaTutorialOverlay : OnLevelBtnClick");
}

// Without an active chapter the alert opens, wherever the player came from. With one, the quest
// window opens unless the overlay was loaded with fromQuest; then hiding is all that happens.
void MetaTutorialOverlay::OnQuestBtnClick() {
    Hide();
    if (!Player::Get().Quests->HasActiveQuestChapter()) OpenChaptersEndAlert(nullptr, true);
    else if (!_fromQuest) OpenQuestWindow(nullptr, true);
}

DECLARE_COMPONENT(HubTutorialOverlay, Overlay) {
    type.Field("title", &HubTutorialOverlay::_title)
        .Field("subtitle", &HubTutorialOverlay::_subtitle)
        .Field("completeLevels", &HubTutorialOverlay::_completeLevels)
        .Field("getRewards", &HubTutorialOverlay::_getRewards)
        .Field("purchase", &HubTutorialOverlay::_purchase)
        .Field("clickToPlay", &HubTutorialOverlay::_clickToPlay)
        .Field("levelNumber", &HubTutorialOverlay::_levelNumber)
        .Field("levelBtn", &HubTutorialOverlay::_levelBtn);
}

void HubTutorialOverlay::Load() {
    _title->SetText(LocaleLibrary::Text("overlays.hubTutorial.title"));
    _subtitle->SetText(LocaleLibrary::Text("overlays.hubTutorial.subtitle"));
    _completeLevels->SetText(LocaleLibrary::Text("overlays.hubTutorial.completeLevels"));
    _getRewards->SetText(LocaleLibrary::Text("overlays.hubTutorial.getRewards"));
    _purchase->SetText(LocaleLibrary::Text("overlays.hubTutorial.purchase"));
    _clickToPlay->SetText(LocaleLibrary::Text("overlays.hubTutorial.clickToPlay"));
    _levelNumber->SetText(LevelName(Player::Get().Levels->CurrentLevelOrder()));
}

void HubTutorialOverlay::AttachListeners() {
    _click = _levelBtn->clicked.Subscribe(Base::Bind(this, &HubTutorialOverlay::OnLevelBtnClick));
}

void HubTutorialOverlay::OnLevelBtnClick() {
    // Set before Hide, so that it is in place however soon the overlay is gone. Unlike in
    // MetaTutorialOverlay, the level start waits until then.
    CallWhenGone([] { GoToLevel("HubTutorialOverlay : OnLevelBtnClick"); });
    Hide();
}

} // namespace Quillmont::Game
