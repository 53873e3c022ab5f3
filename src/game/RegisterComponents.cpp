/*
 * Hands the game's component types to the platform's type registry, so that one call covers them
 * all. Most are written out in one table, and a loop passes each entry to
 * Platform::ComponentTypes::Add. The story tracks, offers, events, passes and the runner follow
 * through functions of their own, called once the table is through. Nothing is kept here between
 * calls: what outlasts the function lies in the registry and in whatever the called functions
 * touch. A new class for the table needs both its header among the includes and a row.
 */
#include "game/RegisterComponents.h"
#include "game/app/assets/BundlesDownloadWindow.h"
#include "game/app/assets/LanguageWindow.h"
#include "game/app/loading/IntroVideo.h"
#include "game/app/loading/LoadingScreenUi.h"
#include "game/app/loading/PrivacyPolicyWindow.h"
#include "game/debug/hud/DragComponent.h"
#include "game/debug/widgets/ConsoleWidget.h"
#include "game/events/EventComponents.h"
#include "game/meta/dressing/BodyPartsPanel.h"
#include "game/meta/dressing/DressingScreen.h"
#include "game/meta/home/BuyDecorPanel.h"
#include "game/meta/home/ChangingPanels.h"
#include "game/meta/home/DecorBubble.h"
#include "game/meta/home/DecorBuyPanels.h"
#include "game/meta/home/DecorRewardOverlay.h"
#include "game/meta/home/DogHouseAnimController.h"
#include "game/meta/home/LocationArtScene.h"
#include "game/meta/home/PlaceSound.h"
#include "game/meta/home/QuestPopupPanel.h"
#include "game/meta/home/SkinsPanel.h"
#include "game/meta/home/WaitingPlace.h"
#include "game/meta/story/CurtainController.h"
#include "game/meta/story/SplitModeController.h"
#include "game/meta/story/StoryMusic.h"
#include "game/meta/story/StoryTracks.h"
#include "game/meta/story/dialogues/BubbleDialogueController.h"
#include "game/meta/story/dialogues/DialogSmsController.h"
#include "game/meta/story/dialogues/GameDialogueController.h"
#include "game/offers/OfferComponents.h"
#include "game/passes/PassComponents.h"
#include "game/people/Habits.h"
#include "game/people/SceneCharacter.h"
#include "game/people/StandingOrder.h"
#include "game/runner/RunnerCloseWindow.h"
#include "game/runner/RunnerComponents.h"
#include "game/runner/StartRunnerWindow.h"
#include "game/services/ads/AdCard.h"
#include "game/shell/BaseScreenWithScene.h"
#include "game/tutorial/TutorialBubble.h"
#include "game/tutorial/TutorialPointers.h"
#include "game/ui/account/SettingsWindows.h"
#include "game/ui/account/SignInWindows.h"
#include "game/ui/account/TrackingWindows.h"
#include "game/ui/account/VersionWindows.h"
#include "game/ui/board/BoostItemTransition.h"
#include "game/ui/board/LevelBoostPanel.h"
#include "game/ui/board/LevelConditionPanel.h"
#include "game/ui/board/LevelHider.h"
#include "game/ui/board/LevelPopupText.h"
#include "game/ui/board/MegaBoostPanel.h"
#include "game/ui/ending/LevelEndTransitions.h"
#include "game/ui/ending/LevelEndWindow.h"
#include "game/ui/ending/LevelWinOverlay.h"
#include "game/ui/ending/MoneyBoxOverlays.h"
#include "game/ui/ending/WinStreakOverlay.h"
#include "game/ui/flights/FlyAnimationHelper.h"
#include "game/ui/flights/FlyingPart.h"
#include "game/ui/friends/FriendsFeedPanel.h"
#include "game/ui/friends/MailWindow.h"
#include "game/ui/hud/CounterPanels.h"
#include "game/ui/hud/MainPanels.h"
#include "game/ui/hud/MenuPanel.h"
#include "game/ui/hud/Reminders.h"
#include "game/ui/hud/SideItems.h"
#include "game/ui/hud/SidePanels.h"
#include "game/ui/level/BoostWindows.h"
#include "game/ui/level/LastLevelWindow.h"
#include "game/ui/level/LevelAdvice.h"
#include "game/ui/level/LevelSettingsWindow.h"
#include "game/ui/level/LivesWindows.h"
#include "game/ui/level/MegaBoostReminder.h"
#include "game/ui/level/MegaBoostWindow.h"
#include "game/ui/level/RestartLevelWindow.h"
#include "game/ui/level/StartLevelWindow.h"
#include "game/ui/navigation/NavigationWindow.h"
#include "game/ui/quests/QuestWindow.h"
#include "game/ui/rating/RateUsOtherWindows.h"
#include "game/ui/rewards/ChestRewardOverlay.h"
#include "game/ui/rewards/DropBubble.h"
#include "game/ui/rewards/DropGroup.h"
#include "game/ui/rewards/PresentOverlays.h"
#include "game/ui/rewards/PrizeBubble.h"
#include "game/ui/rewards/RewardOverlay.h"
#include "game/ui/tutorials/TutorialOverlays.h"
#include "game/ui/windows/AlertWindows.h"
#include "game/ui/windows/BackgroundContent.h"
#include "game/ui/windows/NoAdsWindow.h"
#include "game/ui/windows/WebWindows.h"

namespace Quillmont::Game {

// Takes no arguments, reports nothing back and keeps no note of having run, so a second call would
// walk the whole table and make the five calls again. No step is tested for success either. Should
// Add throw, the rest of the table and the calls below it are skipped, and the types added up to
// then stay handed over, since nothing here takes them back. Whoever calls this has to see to it
// that it runs once and that the registry can be used by then.
void RegisterComponents() {
    // The braces form an initializer list that is built in full before the first pass of the loop.
    // So StaticType runs for every row, from AdCard down to StartRunnerWindow, and only then does
    // Add get AdCard. A StaticType that counted on an earlier row having been added already would
    // therefore not find it. Rows are added from top to bottom, and no row is compared with
    // another: a class written twice would reach Add twice. Each row must yield the same pointer
    // type, or the list has no element type to deduce and the build stops. As the rows name their
    // classes directly, one that is renamed or deleted shows up here as a build error, not as a
    // type lacking at run time. Rows with M3:: need that prefix because their classes lie in a
    // nested namespace.
    for (const Platform::ComponentType* type : {
             &AdCard::StaticType(),
             &DragComponent::StaticType(),
             &HUDPanel::StaticType(),
             &ConsoleItemView::StaticType(),
             &BaseScreenScene::StaticType(),
             &LoadingScreenFrontUiVideoHelper::StaticType(),
             &LoadingScreenProgressBar::StaticType(),
             &LoadingScreenUiObject::StaticType(),
             &AlertWindow::StaticType(),
             &BackgroundContent::StaticType(),
             &BundlesDownloadWindow::StaticType(),
             &ConfirmWindow::StaticType(),
             &InternetAlertWindow::StaticType(),
             &PrivacyPolicyWindow::StaticType(),
             &MainSettingsWindow::StaticType(),
             &AdvancedSettingsWindow::StaticType(),
             &DeleteAccountWindow::StaticType(),
             &EnableNotificationsWindow::StaticType(),
             &ReferalWindow::StaticType(),
             &AvatarNicknameWindow::StaticType(),
             &LanguageButton::StaticType(),
             &LanguageSettingsWindow::StaticType(),
             &SocialLoginWindow::StaticType(),
             &SocialLoginErrorWindow::StaticType(),
             &SocialLoginRewardWindow::StaticType(),
             &VersionControlItem::StaticType(),
             &VersionControlWindow::StaticType(),
             &VersionAlertWindow::StaticType(),
             &ToSupportWindow::StaticType(),
             &AskIDFANoRewardWindow::StaticType(),
             &AskIDFAWindow::StaticType(),
             &SceneCurtain::StaticType(),
             &SplitModeController::StaticType(),
             &SkipCutsceneReceiver::StaticType(),
             &BodyPartButton::StaticType(),
             &BodyPartPanelElement::StaticType(),
             &BodyPartsPanel::StaticType(),
             &DressingScreenScene::StaticType(),
             &RotatePanel::StaticType(),
             &CameraBounds::StaticType(),
             &WaitingPlace::StaticType(),
             &StoryMusic::StaticType(),
             &Habits::StaticType(),
             &BoundedCamera::StaticType(),
             &DecorBubble::StaticType(),
             &DogHouseAnimController::StaticType(),
             &LocationArtScene::StaticType(),
             &PlaceSound::StaticType(),
             &QuestPopupPanel::StaticType(),
             &HubTutorialOverlay::StaticType(),
             &MetaTutorialOverlay::StaticType(),
             &TutorialArrow::StaticType(),
             &TutorialBubble::StaticType(),
             &SceneDecor::StaticType(),
             &SelectionPanel::StaticType(),
             &SelectionEndPanel::StaticType(),
             &ConfirmPanel::StaticType(),
             &BuyDecorPanel::StaticType(),
             &DecorPreviewBackPanel::StaticType(),
             &DecorPreviewTitlePanel::StaticType(),
             &SkinsPanel::StaticType(),
             &SkinPanelItem::StaticType(),
             &DialogCharacter::StaticType(),
             &DialogueSkipPanel::StaticType(),
             &DialoguePhrasePanel::StaticType(),
             &BubbleDialoguePhrasePanel::StaticType(),
             &DialogueMessage::StaticType(),
             &DialogueOption::StaticType(),
             &GameDialogueController::StaticType(),
             &BubbleDialogueController::StaticType(),
             &DialogSmsController::StaticType(),
             &Figure::StaticType(),
             &FigurePart::StaticType(),
             &Cloth::StaticType(),
             &ClothCollider::StaticType(),
             &BonePhysicsRemapper::StaticType(),
             &HairColorRenderer::StaticType(),
             &MaterialSimplifier::StaticType(),
             &ShoesHeightLocator::StaticType(),
             &StandingOrder::StaticType(),
             &SceneCharacter::StaticType(),
             &HudCounter::StaticType(),
             &LivesPanel::StaticType(),
             &SoftCurrencyPanel::StaticType(),
             &HardCurrencyPanel::StaticType(),
             &HubCurrencyPanel::StaticType(),
             &GachaCurrencyPanel::StaticType(),
             &SettingsPanel::StaticType(),
             &LevelStartPanel::StaticType(),
             &QuestPanel::StaticType(),
             &MapPanel::StaticType(),
             &MapPanelWithHome::StaticType(),
             &MenuPanel::StaticType(),
             &MenuPanelElement::StaticType(),
             &MainLeftSidePanel::StaticType(),
             &MainRightSidePanel::StaticType(),
             &LevelGoalItem::StaticType(),
             &LevelGoalsPanel::StaticType(),
             &ChooseBoostButton::StaticType(),
             &ChooseBoostPanel::StaticType(),
             &LevelMultipliers::StaticType(),
             &WindowCounters::StaticType(),
             &WinStreakBag::StaticType(),
             &WinStreakProgressbar::StaticType(),
             &WinStreakPanel::StaticType(),
             &StartLevelWindow::StaticType(),
             &RestartLevelWindow::StaticType(),
             &MegaBoostWindow::StaticType(),
             &LevelEndCharacter::StaticType(),
             &LevelEndWindow::StaticType(),
             &AdvRoulette::StaticType(),
             &LevelWinTransition::StaticType(),
             &LevelWinOverlay::StaticType(),
             &LevelEndTransition::StaticType(),
             &LevelDoneAdTransition::StaticType(),
             &DoggyBankLevelOverlay::StaticType(),
             &MoneyBoxLevelOverlay::StaticType(),
             &WinStreakOverlay::StaticType(),
             &MegaBoostInfoOverlay::StaticType(),
             &BPDecorSkinPanel::StaticType(),
             &BPDecorEventClosePanel::StaticType(),
             &BattlePassChestRewardOverlay::StaticType(),
             &LivesBuyWindow::StaticType(),
             &LivesUnlimitedWindow::StaticType(),
             &LivesBuyDoneAnim::StaticType(),
             &BoostBuyWindow::StaticType(),
             &BuyTurnsWindow::StaticType(),
             &NewBoostWindow::StaticType(),
             &NoAdsWindow::StaticType(),
             &BoostUseWindow::StaticType(),
             &NotEnoughKeysWindow::StaticType(),
             &BoostLockOverlay::StaticType(),
             &MegaBoostLevelWindowReminder::StaticType(),
             &LevelSettingsWindow::StaticType(),
             &M3::SafeScreen::StaticType(),
             &M3::LevelPopupText::StaticType(),
             &M3::LevelConditionPanel::StaticType(),
             &M3::ChooseLevelBoostButton::StaticType(),
             &M3::LevelBoostPanel::StaticType(),
             &BoostItemTransition::StaticType(),
             &M3::LevelHiderPanel::StaticType(),
             &M3::ComplexHiderPanel::StaticType(),
             &M3::MageBoostAnimController::StaticType(),
             &M3::MegaBoostPanel::StaticType(),
             &LastLevelWindow::StaticType(),
             &QuestItem::StaticType(),
             &QuestSteps::StaticType(),
             &RangeItem::StaticType(),
             &NavigationCharacter::StaticType(),
             &NavigationWindow::StaticType(),
             &QuestAdsWindowItem::StaticType(),
             &QuestWindow::StaticType(),
             &DownloadBundlesItem::StaticType(),
             &MailPanelItem::StaticType(),
             &FacebookItem::StaticType(),
             &AskIDFAItem::StaticType(),
             &QuestReminder::StaticType(),
             &DecorReminder::StaticType(),
             &FactReminder::StaticType(),
             &UserAvatar::StaticType(),
             &SettingsAvatarItem::StaticType(),
             &AvatarItem::StaticType(),
             &MailInboxItem::StaticType(),
             &MailWindow::StaticType(),
             &FriendItem::StaticType(),
             &FriendsFeedPanel::StaticType(),
             &WebGLAlertWindow::StaticType(),
             &WebGLWaitForResponseWindow::StaticType(),
             &WebInternetAlertWindow::StaticType(),
             &WebLevelAlertWindow::StaticType(),
             &RateUsWindow1::StaticType(),
             &RateUsWindow2::StaticType(),
             &RateUsWindow3::StaticType(),
             &RateUsWindow4::StaticType(),
             &RateUsWindow5::StaticType(),
             &RateUsWindow6::StaticType(),
             &RateUsRewardWindow::StaticType(),
             &RateUsWindowTHX::StaticType(),
             &RateUsWindowInGameReview::StaticType(),
             &HudDrop::StaticType(),
             &HudPrice::StaticType(),
             &FlyAnimationHelper::StaticType(),
             &UIDrop::StaticType(),
             &DropInstantiator::StaticType(),
             &DropGroup::StaticType(),
             &PrizeBubble::StaticType(),
             &TopRewarOverlayPanel::StaticType(),
             &BottomRewarOverlayPanel::StaticType(),
             &RewardOverlayPanel::StaticType(),
             &RewardOverlayPresent::StaticType(),
             &RewardTransition::StaticType(),
             &QuestRewardTransition::StaticType(),
             &BoostDropOverlay::StaticType(),
             &DecorRewardItem::StaticType(),
             &DecorRewardOverlay::StaticType(),
             &DropBubble::StaticType(),
             &ReturnRewardOverlay::StaticType(),
             &ChapterCompleteTransition::StaticType(),
             &DecorRewardTransition::StaticType(),
             &ReturnRewardTransition::StaticType(),
             &RewardOverlay::StaticType(),
             &RunnerCloseWindow::StaticType(),
             &StartRunnerWindow::StaticType(),
         })
        Platform::ComponentTypes::Add(*type);
    // Runs when the table has been added completely, so the types listed there, StoryMusic and
    // SplitModeController among them, have already gone to the registry. Moved above the loop, it
    // would run before any of them had. It stands apart from the rows because it is a function to
    // call and not a type whose address the table could hold.
    AddStoryTracks();
    // From here on whole groups are registered by a function each, so a class that such a function
    // adds needs no row in the table. Before giving a class a row, look whether one of these
    // functions adds it already, since nothing here would keep it from being added by both.
    RegisterOfferComponents();
    // No value passes from one of these calls to the next, so the order written here is the only
    // thing that ties them together: offers come before events, and events before passes. If one
    // group comes to need something that another sets up, it has to be called after it, and this
    // sequence is the place to arrange that.
    RegisterEventComponents();
    // Not everything about passes comes through this call. BattlePassChestRewardOverlay, for one,
    // has its own row in the table and has been added long before this point. When looking for
    // where such a class is registered, search both the table and this function.
    RegisterPassComponents();
    // The Runner:: prefix is essential. Without it the name would be looked up from inside this
    // function's own namespace and find this very function, which would then call itself without
    // end, going through the table anew each time. The runner is also split between two places:
    // RunnerCloseWindow and StartRunnerWindow are rows of the table, so they are added before this
    // call, which comes last of all.
    Runner::RegisterComponents();
}

} // namespace Quillmont::Game
