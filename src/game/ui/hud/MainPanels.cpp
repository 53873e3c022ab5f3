/*
 * Drives the one-button panels of the main screen, each adding its own steps to the show and hide
 * hooks and calling the base hook as well. The play button keeps its level name current through a
 * subscription held from show to hide. The quest button hides its extras before a show and
 * decides, once the show has ended, whether badge, pulse and sliding card are due. The map buttons
 * ask whether one configured quest is complete and leave it to each subclass to act on the answer.
 */
#include "game/ui/hud/MainPanels.h"
#include "core/scheduler/Juggler.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/LevelName.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/quests/QuestController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/ui/GameUIController.h"
#include "game/ui/friends/FriendsFeedPanel.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

DECLARE_COMPONENT(ButtonPanel, ReadyPanel) {
    type.Field("button", &ButtonPanel::_button).Field("tutorialMask", &ButtonPanel::_tutorialMask);
}
DECLARE_COMPONENT(SettingsPanel, ButtonPanel) {}

// --- Play

DECLARE_COMPONENT(LevelStartPanel, ButtonPanel) { type.Field("level", &LevelStartPanel::_level); }

void LevelStartPanel::PerformBeforeShow() {
    ButtonPanel::PerformBeforeShow();
    // Subscribing comes before the first fill, so no change can slip in between. The handler reads
    // the current level itself, which lets the same method serve both the event and the show.
    _changes = Player::Get().Levels->OnCurrentLevelChanged.Subscribe(Bind(this, &LevelStartPanel::UpdateContent));
    UpdateContent();
}

void LevelStartPanel::PerformBeforeHide() {
    _changes = {};
    ButtonPanel::PerformBeforeHide();
}

// Covers a panel that is disposed of without a hide before it; after a hide the subscription is
// already empty.
void LevelStartPanel::PerformDispose() {
    _changes = {};
    ButtonPanel::PerformDispose();
}

void LevelStartPanel::UpdateContent() { _level->SetText(LevelName(Player::Get().Levels->CurrentLevelOrder())); }

// --- Quests

DECLARE_COMPONENT(QuestPanel, ButtonPanel) {
    type.Field("reminder", &QuestPanel::_reminder)
        .Field("reminderCount", &QuestPanel::_reminderCount)
        .Field("questReminderText", &QuestPanel::_questReminderText)
        .Field("questItem", &QuestPanel::_questItem)
        .Field("questSprite", &QuestPanel::_questSprite);
}

// Goes through the platform button on the same object as the BaseButton instead of calling
// listeners directly.
void QuestPanel::ClickTM() { Button().Owner().Get<Platform::Button>().Click(); }

const QuestLibItem* QuestPanel::FindPayableQuest() {
    const Player* player = Player::TryGet();
    if (!player || !player->Quests || !player->Price) return nullptr;
    // The order of CurrentQuests decides, as the first match is returned. Ids unknown to the
    // library and quests that need no payment are passed over, so a null result does not mean that
    // no quest is open.
    for (const QuestController::QuestItem& open : player->Quests->CurrentQuests())
        if (const QuestLibItem* quest = QuestLibrary::Get().GetItem(open.id);
            quest && player->Quests->NeedPayForQuest(*quest) && player->Price->CheckCanPayPrice(quest->Price()))
            return quest;
    return nullptr;
}

void QuestPanel::PerformBeforeShow() {
    ButtonPanel::PerformBeforeShow();
    // Clears what an earlier show left behind; PerformAfterShow switches on again what is still
    // due.
    _reminder->Owner().SetActive(false);
    _questItem->Owner().SetActive(false);
}

void QuestPanel::PerformAfterShow() {
    ButtonPanel::PerformAfterShow();
    QuestController& quests = *Player::Get().Quests;
    const QuestLibItem* payable = FindPayableQuest();
    if (payable || quests.HasQuestsToRemind()) ShowBadge();
    if (payable) Beckon();
    const QuestLibItem* quest = quests.TryGetQuestToRemind();
    // The payable quest gets the card only while no quest has been completed. With one completed
    // and nothing to remind of, a payable quest still makes the badge pulse, but no card slides
    // out.
    if (!quest && quests.CompletedQuests().empty()) quest = payable; // new players learn what coins are for
    if (quest) {
        const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(quest);
        LoadBundlePicture(chapter ? chapter->AssetBundle() : nullptr, quest->SpriteName(),
                          Bind(this, &QuestPanel::SetQuestPicture));
        ShowCard();
    }
}

/// It may come late, and not at all.
void QuestPanel::SetQuestPicture(std::shared_ptr<const Sprite> picture) {
    if (picture && _questSprite) _questSprite->SetSprite(std::move(picture));
}

void QuestPanel::ShowBadge() {
    constexpr float SMALL = 0.6f, GROW_TIME = 0.55f, FADE_START = 0.26f, FADE_TIME = 0.1f;
    constexpr DebugInfo INFO = "QuestPanel::ShowBadge";
    // Counts all current quests, not just those that can be paid.
    _reminderCount->SetText(std::to_string(Player::Get().Quests->CurrentQuests().size()));
    Transform& badge = _reminder->GetTransform();
    badge.Owner().SetActive(true);
    badge.SetLocalScale({SMALL, SMALL, 1});
    _reminder->alpha = 0;
    _reminderTween = Sequence::Create();
    _reminderTween.Append(DOScaleDbg(badge, INFO, 1, GROW_TIME).SetEase(EEase::OutBack));
    // The fade runs from 0.26 to 0.36 seconds, inside the growth that lasts until 0.55.
    _reminderTween.Insert(FADE_START, DOFadeDbg(*_reminder, INFO, 1, FADE_TIME));
}

void QuestPanel::Beckon() {
    // The pause must outlast the growth in ShowBadge: 0.6 against 0.55 seconds. With a shorter one
    // two tweens would set the scale of the same badge at once. The loops have no end of their
    // own, so StopReminding has to kill them.
    constexpr float LARGE = 1.2f, TIME = 0.5f, PAUSE = 0.6f;
    _beckoning = DOScaleDbg(_reminder->GetTransform(), "QuestPanel::Beckon", LARGE, TIME)
                     .SetEase(EEase::InOutSine)
                     .SetDelay(PAUSE)
                     .SetLoops(-1, ELoopKind::BackAndForth);
}

void QuestPanel::ShowCard() {
    constexpr float HIDDEN_X = -300, BESIDE_FRIENDS_X = 280, STEP_TIME = 0.38f, READING_TIME = 1.6f;
    constexpr DebugInfo INFO = "QuestPanel::ShowCard";
    _questReminderText->SetText(LocaleLibrary::Text("panels.quest.reminder"));
    const auto* friends = GameUIController::Find<FriendsFeedPanel>();
    // Looked up once, as the card starts; an expanded feed makes it stop at 280 instead of 0.
    const bool isBesideFriends = friends && friends->CurrentDisplayState == FriendsFeedPanel::DisplayState::Expanded;
    const float y = _questItem->AnchoredPosition().y;
    _questItem->SetAnchoredPosition({HIDDEN_X, y});
    _questItem->Owner().SetActive(true);
    _cardTween = Sequence::Create();
    // In for 0.38 seconds, still for 1.6, out for 0.38: the card is switched off after 2.36
    // seconds.
    _cardTween
        .Append(DOAnchorPosXDbg(*_questItem, INFO, isBesideFriends ? BESIDE_FRIENDS_X : 0, STEP_TIME)
                    .SetEase(EEase::OutBack))
        .AppendInterval(READING_TIME)
        .Append(DOAnchorPosXDbg(*_questItem, INFO, HIDDEN_X, STEP_TIME).SetEase(EEase::InBack))
        .AppendCallback(Bind(this, [this] { _questItem->Owner().SetActive(false); }));
}

// Badge tweens may stop anywhere, since ShowBadge sets scale and alpha afresh. The card's sequence
// is completed instead, so that the card does not stay halfway across the screen.
void QuestPanel::StopReminding() {
    _beckoning.Kill();
    _reminderTween.Kill();
    _cardTween.Complete();
}

void QuestPanel::PerformAfterHide() {
    StopReminding();
    _reminder->Owner().SetActive(false);
    ButtonPanel::PerformAfterHide();
}

void QuestPanel::PerformDispose() {
    StopReminding();
    ButtonPanel::PerformDispose();
}

// --- Places

DECLARE_COMPONENT(BaseMapPanel, ButtonPanel) {}
DECLARE_COMPONENT(MapPanel, BaseMapPanel) {}
DECLARE_COMPONENT(MapPanelWithHome, BaseMapPanel) { type.Field("homeButton", &MapPanelWithHome::_homeButton); }

void BaseMapPanel::PerformInit() {
    ButtonPanel::PerformInit();
    AddClickListener(Bind(this, [](BaseButton&) { GameAnalyticsController::LogEvent(Records::TownMeta()); }));
}

/// The screen that is being entered is not the current one until the frame has ended.
void BaseMapPanel::OnStart() {
    Core::Juggler::InvokeAfterWaitFrame(*this,
                                        Bind(this,
                                             [this] {
                                                 // Until this is set, PerformBeforeShow leaves the
                                                 // state alone; afterwards each show judges it anew.
                                                 _canCheckPanelState = true;
                                                 UpdateState();
                                             }),
                                        1);
}

void BaseMapPanel::PerformBeforeShow() {
    ButtonPanel::PerformBeforeShow();
    if (_canCheckPanelState) UpdateState();
}

// Without a player or quests the button keeps the state it has.
void BaseMapPanel::UpdateState() {
    const Player* player = Player::TryGet();
    if (player && player->Quests)
        SetNavigationEnabled(player->Quests->IsQuestComplete(ControlLibrary::Client()->showMapQuestId));
}

void MapPanel::SetNavigationEnabled(bool isEnabled) {
    if (isEnabled) Button().Unlock();
    else Button().Lock();
}

// Switches the button's object, not the panel's, and judges the home button separately by where
// the player is.
void MapPanelWithHome::SetNavigationEnabled(bool isEnabled) {
    Button().Owner().SetActive(isEnabled);
    UpdateHomeBtn();
}

void MapPanelWithHome::UpdateHomeBtn() { _homeButton->Owner().SetActive(!IHudGame::Get().IsAtHome()); }

} // namespace Quillmont::Game
