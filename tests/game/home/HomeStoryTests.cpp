/*
 * Plays the story with a bot until no quest is open in it or next door, while random mishaps are
 * thrown in. Each round of the test runs the driver a little, grants what open quests cost,
 * perhaps plays one bubble next door and perhaps makes trouble. The bot is dropped before the game
 * is switched off or somebody goes next door, and a new one is made afterwards. The driver's clock
 * guards the loop: too long without a completed quest fails the test and tells what is waiting.
 */
#include "game/debug/GameBot.h"
#include "game/home/HomeFixture.h"
#include "game/meta/home/CameraController.h"
#include "game/meta/story/dialogues/GameDialogueManager.h"
#include "game/meta/story/quests/QuestsCutscenesController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/save/PlayerData.h"
#include "game/ui/GameUIController.h"
#include "game/ui/hud/MainPanels.h"
#include "platform/assets/Assets.h"
#include "platform/driver/ScreenView.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

/// The shipped story in its places: somebody goes on as soon as that is possible, and somebody else skips, turns the
/// screen, loses the network and switches the game off.
class HomeStoryTest : public HomeTest {
protected:
    HomeStoryTest() { driver.SetStep(0.05f); }

    // Null while there is no player, as can happen around a restart, so callers check it before
    // use.
    static QuestController* Story() { return Player::TryGet() ? Player::Get().Quests : nullptr; }
    static QuestController* SideStory() { return Player::TryGet() ? Player::Get().HubQuests : nullptr; }
    static int Completed() {
        return Story() && SideStory() ? Story()->CompletedQuestsCount() + SideStory()->CompletedQuestsCount() : 0;
    }
    static bool HasEnded() {
        // More than zero completed quests proves that both controllers exist, so they can be
        // dereferenced here. It also keeps a game that has not begun, with nothing open yet, from
        // passing for a finished one.
        return Completed() > 0 && Story()->CurrentQuests().empty() && SideStory()->CurrentQuests().empty();
    }
    static bool IsAtRest() {
        const auto* cutscenes = QuestsCutscenesController::TryGet();
        const auto* dialogues = GameDialogueManager::TryGet();
        return cutscenes && !cutscenes->IsCutsceneShowing() && dialogues && !dialogues->HasActiveDialogue();
    }

    /// So that no level has to be won.
    static void GiveWhatQuestsCost() {
        if (!Story() || !Player::Get().Money) return;
        for (const QuestController::QuestItem& open : Story()->CurrentQuests())
            for (const PriceItem& price : QuestLibrary::Get().GetItem(open.id)->Price().moneyPriceItems)
                if (!Player::Get().Money->HasEnough(price.id, price.value))
                    Player::Get().Money->ChangeMoneyDatas(price.id, price.value);
        constexpr int MOST = 5; ///< that a thing next door costs
        if (Player::Get().Money->GetCurrencyCount(CurrencyLibrary::HUB_ID) < MOST)
            Player::Get().Money->ChangeMoneyDatas(CurrencyLibrary::HUB_ID, MOST);
    }
    /// Now and then somebody goes next door, where bubbles hang over what there is to do. The bot chooses and pays.
    void HelpNextDoor() {
        // The upper bound of Range is exclusive, so this draws 0 or 1 and goes on in about half of
        // the cases. The draw comes last and is made only when there is something to do next door.
        if (!SideStory() || SideStory()->CurrentQuests().empty() || !IsHomeNow() || random.Range(0, 2) > 0) return;
        bot.reset(); // it would begin a level
        const int place = SideStory()->CurrentChapter()->location;
        // IsHome lets time pass and closes windows, so the state is tested again after it. GoTo is
        // needed only when the player is not there already.
        if (IsHome() && IsHomeNow() && (LocationScreen::Get().CurrentLocationId() == place || GoTo(place)))
            TouchBubble();
        bot = std::make_unique<GameBot>(random.Range(1, 1000));
    }
    static bool IsHomeNow() {
        return IsAtRest() && LocationScreen::TryGet() && LocationScreen::Get().GetCurrentState() == "Idle" &&
               ScreenManager::Get().MayLeave();
    }
    // Goes from the selection button to EditDecor, then from the bubble of the first quest in
    // state During to BuyDecor. It leaves quietly if EditDecor does not come or no such quest is
    // open. A failed ASSERT ends only this method, so the caller still makes its new bot.
    void TouchBubble() {
        const auto* change = dynamic_cast<ButtonPanel*>(GameUIController::Get().Panels().At(EHudPanel::Selection));
        driver.Tap(ScreenView::RectOf(change->Button().Owner()).Center());
        if (!ComesState("EditDecor")) return;
        const auto& quests = SideStory()->CurrentQuests();
        const auto open =
            std::ranges::find(quests, QuestController::QuestState::During, &QuestController::QuestItem::state);
        if (open == quests.end()) return;
        const int quest = open->id;
        const DecorBubble* bubble = SceneDecorController::Get().Bubbles().FindBubble(quest);
        ASSERT_TRUE(bubble && bubble->IsReadyForInteraction()) << "nobody sees quest " << quest;
        // The bubble has to be brought into view first, and its rectangle is read after the camera
        // has had time to move, or the tap would go to the old place.
        CameraController::Get().ScrollMainCamera(bubble->BubblePlace()->Position(), 6, 0.1f, nullptr);
        driver.RunFor(1);
        driver.Tap(ScreenView::RectOf(bubble->Owner()).Center());
        EXPECT_TRUE(ComesState("BuyDecor")) << "quest " << quest;
    }
    void Trouble() {
        // One draw from 0 to 239 decides. From 32 on nothing happens, which is 208 of 240 rounds.
        // A value below 12 without a Skip button falls through to the random tap, 25 turns the
        // screen upright and 24 lays it on its side.
        const int what = random.Range(0, 240);
        if (what < 12 && Driver::CanBeTouched("Skip")) driver.Tap("Skip");
        else if (what < 24) driver.Tap({random.Value() * Screen::Size().x, random.Value() * Screen::Size().y});
        else if (what < 28) driver.SetScreen(what % 2 ? Vec2{1080, 1920} : Vec2{1920, 1080});
        else if (what < 30) Reachability::SetForced(what % 2 ? EReachability::None : EReachability::Local);
        else if (what == 30) SwitchOff();
        else if (what == 31 && ScreenManager::TryGet()) ScreenManager::Get().DoSoftRestart(false, true);
    }
    void SwitchOff() {
        bot.reset();
        SwitchOffAndOn();
        bot = std::make_unique<GameBot>(random.Range(1, 1000));
    }
    std::string State() const {
        std::string text = "it waits:";
        if (!Story()) return text + " the game does not begin";
        for (const QuestController* story : Player::Get().QuestControllers())
            for (const auto& quest : story->CurrentQuests())
                text += Base::Format(" quest {0} in state {1}", quest.id, static_cast<int>(quest.state));
        return text + " in " + LocationScreen::Get().GetCurrentState();
    }

    // Fixed seeds, so the same choices are drawn in the same order in each run.
    Base::Random random{3};
    std::unique_ptr<GameBot> bot = std::make_unique<GameBot>(3);
};

TEST_F(HomeStoryTest, WhateverHappensTheStoryGoesOnToItsEnd) {
    double lastStep = 0;
    for (int completed = 0; !HasEnded();) {
        ASSERT_FALSE(Loop::IsQuitting()) << "the game has given up";
        Workers::Finish();
        driver.RunFor(random.Value());
        GiveWhatQuestsCost();
        HelpNextDoor();
        Trouble();
        const int now = Completed();
        if (now > completed) lastStep = driver.Now();
        // Completed gives 0 while no player exists. Going from 7 to 0 and back to 7 is no
        // progress, and without the maximum it would set the clock back and hide a story that is
        // stuck.
        completed = std::max(now, completed);
        ASSERT_LT(driver.Now() - lastStep, 1200) << State();
    }
    // Whatever the last quest set going gets time to end before the checks of what is left over.
    driver.RunFor(30);
    EXPECT_TRUE(IsAtRest());
    EXPECT_EQ(QuestsCutscenesController::Get().PlayerCount(), 0u);
    for (const Save::DecorItem& thing : Player::Get().GetData().decorData.decorItems)
        EXPECT_TRUE(thing.state.starts_with("Var_") || thing.skins.empty()) << thing.decorPath << " is " << thing.state;
    for (const char* shown : {"Carried_bucket", "CloseUp_clock", "CloseUp_spoons"})
        EXPECT_FALSE(Assets::Find<Template>(shown)) << shown << " is still in memory";
}

} // namespace
} // namespace Quillmont::Game
