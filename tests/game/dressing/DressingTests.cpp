/*
 * Plays the wardrobe as a player would: in from home, on to the coats, trying on, confirming with
 * gems or films, and out again. Three things are held against each other throughout: the look the
 * character wears, the look that is saved, and the gems. Trying on changes the first alone;
 * confirming has to bring all three together. The helpers build on one another: films have to be
 * made available before the wardrobe is entered, because that restarts the game, and the coats
 * must be open before a skin is tapped. Random walks use fixed seeds, so a failure can be
 * repeated.
 */
#include "core/util/ScreenWatcher.h"
#include "game/home/HomeFixture.h"
#include "game/meta/dressing/BodyPartsPanel.h"
#include "game/meta/dressing/DressingScreen.h"
#include "game/meta/home/ChangingPanels.h"
#include "game/meta/story/NpcsManager.h"
#include "game/meta/story/dialogues/GameDialogueManager.h"
#include "game/player/economy/AdsPriceController.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/NpcController.h"
#include "game/player/library/DialogLibrary.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/quests/QuestController.h"
#include "game/services/ads/GameAdsController.h"
#include "game/shell/AppContent.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/GameUIController.h"
#include "game/ui/hud/MainPanels.h"
#include <random>
#include <thread>

namespace Quillmont::Game {
namespace {

using namespace Platform;
using UIState = GameUIController::UIState;

// Whose look is changed, and the one body part that these tests change.
constexpr int HAZEL = NpcLibrary::MAIN_NPC_ID, COAT = NpcBodyPartLibrary::COAT;
constexpr int FREE_COAT = 111, DEAR_COAT = 402, FILM_COAT = 403, NO_COAT = 915; // of the library
// Repeated here as plain numbers and not read from the library, so a change to the library's
// prices shows up as a failure.
constexpr int DEAR_PRICE = 60, FILMS = 3;

// Helpers that can fail by waiting too long mostly return false, so that the test itself can
// assert and name the round or visit.
class DressingTest : public HomeTest {
protected:
    bool EntersWardrobe() {
        if (!IsHome()) return false;
        Player::Get().Npc->AddSkin(HAZEL, FREE_COAT);
        // Adds the difference to 1000, so a balance of 940 gets 60. This happens on entering, so a
        // test with several visits must read the gems after it, not before.
        Player::Get().Money->ChangeMoneyDatas(CurrencyLibrary::HARD_ID, 1000 - Gems());
        if (!Comes([] { return Driver::CanBeTouched("Wardrobe"); })) return false; // the menu may still be on its way
        driver.Tap("Wardrobe");
        return Comes([] { return DressingScreen::Current() && DressingScreen::Current()->IsWorking(); }) && IsHome();
    }
    /// As a tap on the button that begins it.
    bool OpensCoats() {
        // After a round that was left open the choice is still there, and the panel that begins it
        // must not be tapped again. The comma lets the tap, which gives no result, stand in the
        // chain: it comes once the body parts are ready, and the wait for a filled list comes
        // after it.
        if (State() == UIState::Main) TapPanel(EHudPanel::Selection);
        return Comes([] { return BodyPartsPanel::Get().IsReadyForInteraction(); }) && (driver.Tap("coat"), true) &&
               Comes([] { return Skins().IsReadyForInteraction() && !Skins().Items().empty(); });
    }
    // A panel on its way in is waited for, since a click before that might be lost. A failed
    // ASSERT leaves this helper only; the calling test goes on.
    void TapPanel(EHudPanel panel) {
        ASSERT_TRUE(Comes([panel] { return PanelOf(panel).State() == Ui::BasePanel::PanelState::Shown; }));
        PanelOf(panel).Button().Owner().Get<Platform::Button>().Click();
    }
    // The cast is to a reference, so a panel of another kind throws std::bad_cast instead of
    // giving null.
    static ButtonPanel& PanelOf(EHudPanel panel) {
        return dynamic_cast<ButtonPanel&>(*GameUIController::Get().Panels().At(panel));
    }
    static UIState State() { return GameUIController::Get().State(); }
    static SkinsPanel& Skins() { return *GameUIController::Find<SkinsPanel>(); }
    // Does nothing but let time pass if the skin is not listed or its button is locked, so callers
    // have to check what came of it. The tap gets frames to take effect, background work is then
    // finished, and further frames let its result arrive.
    void TapSkin(int id) {
        SkinPanelItem* item = Skins().GetItemById(id);
        if (item && item->Owner().Get<Platform::Button>().IsInteractable())
            item->Owner().Get<Platform::Button>().Click();
        driver.RunFor(0.3f);
        Workers::Finish();
        driver.RunFor(0.3f);
    }
    /// Others may still be loading.
    bool Chooses(int id) {
        // Taps until the item is selected, at most 50 times, which is about 30 seconds of game
        // time. The item is looked up anew in each round and must be in the list.
        for (int i = 0; i < 50 && !Skins().GetItemById(id)->IsSelected(); ++i) TapSkin(id);
        return Skins().GetItemById(id)->IsSelected();
    }
    /// Beginners see none.
    bool HasFilms() {
        // Wins levels until the player has reached the tenth, then restarts the game softly so
        // that it begins again with that progress. It ends at home, so it belongs before the visit
        // to the wardrobe.
        Reachability::SetForced(EReachability::Local);
        if (!IsHome()) return false;
        while (Player::Get().Levels->CurrentLevelOrder() < 10) {
            Player::Get().Levels->SetPlayingLevel(Save::LevelType::Usual);
            Player::Get().Levels->FinishLevel(true);
        }
        ScreenManager::Get().DoSoftRestart(false, false);
        driver.RunFor(0.1f);
        return IsHome();
    }
    // How the film will end is set before it is started. The ad networks run in real time, not in
    // the driver's, so the loop really sleeps: up to 60,000 times a millisecond, at least a minute
    // before it gives up. The film coat must be listed, with its "Watch" button.
    void WatchFilm(GameAdsController::AdsSwitcherStateType film) {
        Player::Get().Ads->SwitcherState = film;
        for (int i = 0; i < 60'000 && !SkinsPanel::CanShowAds(true); ++i) { // networks begin when they like
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            driver.RunFor(0.02f);
        }
        Skins().GetItemById(FILM_COAT)->Owner().FindDescendant("Watch")->Get<Platform::Button>().Click();
        driver.RunFor(0.5f);
    }
    // What the character wears at this moment, tried on or kept; 0 means no coat. It needs a
    // current dressing screen with its character present.
    static int Shown() { return DressingScreen::Current()->Character()->WornSkin(COAT); }
    // What the player's data holds, which trying on must leave alone.
    static int Saved() { return Player::Get().Npc->GetSkinByPart(HAZEL, COAT); }
    static int Gems() { return Player::Get().Money->GetHardCount(); }
    static bool Owns(int skin) { return Player::Get().Npc->HasSkin(HAZEL, skin, true); }
};

TEST_F(DressingTest, WhatIsNotKeptIsTakenOffAgain) {
    ASSERT_TRUE(EntersWardrobe());
    ASSERT_TRUE(OpensCoats());
    // A tap puts the coat on without a confirmation. Ending the choice then has to take it off
    // again, with nothing saved and no gem spent.
    TapSkin(DEAR_COAT);
    ASSERT_TRUE(Comes([] { return Shown() == DEAR_COAT; }));
    TapPanel(EHudPanel::SelectionEnd);
    driver.RunFor(1);
    EXPECT_EQ(Shown(), 0);
    EXPECT_EQ(Saved(), 0);
    EXPECT_EQ(Gems(), 1000);
}

TEST_F(DressingTest, ADearCoatIsPaidOnceHoweverOftenItsButtonIsTapped) {
    ASSERT_TRUE(EntersWardrobe());
    ASSERT_TRUE(OpensCoats());
    TapSkin(DEAR_COAT);
    SkinPanelItem& item = *Skins().GetItemById(DEAR_COAT);
    SkinPanelItem& other = *Skins().GetItemById(FREE_COAT);
    // No frame runs between these calls, so they reach the items before the panel can go away. The
    // first pays and ends the choice; the other two must not pay again, and the free coat's
    // confirmation must not replace the one just bought. 1000 gems become 940.
    for (int tap = 0; tap < 3; ++tap) item.Confirm();
    other.Confirm();
    ASSERT_TRUE(Comes([] { return Shown() == DEAR_COAT; }));
    driver.RunFor(1);
    EXPECT_EQ(Gems(), 1000 - DEAR_PRICE);
    EXPECT_TRUE(Owns(DEAR_COAT));
    EXPECT_EQ(Saved(), DEAR_COAT);
    EXPECT_EQ(Shown(), DEAR_COAT);
}

TEST_F(DressingTest, OnlyFilmsThatWereSeenCountAndTheThirdBringsTheCoat) {
    using enum GameAdsController::AdsSwitcherStateType;
    ASSERT_TRUE(HasFilms());
    ASSERT_TRUE(EntersWardrobe());
    ASSERT_TRUE(OpensCoats());
    TapSkin(FILM_COAT);
    int seen = 0;
    // The count after each film is 1, 1, 2, 3: the skipped one adds nothing. The third seen film
    // brings the coat, so the loop stops there and the running count is compared only while the
    // price is still open.
    for (const auto film : {AlwaysSuccess, SkipAds, AlwaysSuccess, AlwaysSuccess}) {
        ASSERT_FALSE(Owns(FILM_COAT));
        WatchFilm(film);
        seen += film == AlwaysSuccess;
        if (seen == FILMS) break;
        const NpcSkinLibItem& skin = *NpcSkinLibrary::Get().GetItem(FILM_COAT);
        EXPECT_EQ(Player::Get().AdsPrice->GetTransaction(AdsPriceController::GetId(skin), FILMS).WatchedAds(), seen);
    }
    EXPECT_TRUE(Owns(FILM_COAT));
    EXPECT_EQ(Saved(), FILM_COAT);
    EXPECT_TRUE(Comes([] { return Shown() == FILM_COAT; }));
}

TEST_F(DressingTest, WhoIsAtHomeTogetherLooksAtEachOther) {
    constexpr int ROWAN = 2; // a guest until the first quest is done
    ASSERT_TRUE(IsHome());
    const auto placeOf = [](int npc) -> const Transform& {
        return NpcsManager::Get().FindNpc(npc)->GO()->GetTransform();
    };
    // Hazel has to stand on the left for the angles below to mean anything. Unturned she looks to
    // the right, and Rowan, turned by 180 degrees, looks back at her.
    ASSERT_LT(placeOf(HAZEL).Position().x, placeOf(ROWAN).Position().x);
    EXPECT_EQ(placeOf(HAZEL).LocalAngles().y, 0);
    EXPECT_EQ(placeOf(ROWAN).LocalAngles().y, 180);
}

TEST_F(DressingTest, HomeIsAsItWasAfterAVisitToTheWardrobe) {
    ASSERT_TRUE(IsHome());
    const auto placeOfHazel = [] { return NpcsManager::Get().FindNpc(HAZEL)->AnimatedPosition(); };
    const Vec3 before = placeOfHazel();
    ASSERT_TRUE(EntersWardrobe());
    // The palette is part of the wardrobe's surface. It is first seen to be shown, so that finding
    // it hidden at home proves that leaving put it away.
    const Ui::BasePanel& palette = PanelOf(EHudPanel::Selection);
    ASSERT_TRUE(Comes([&palette] { return palette.State() == Ui::BasePanel::PanelState::Shown; }));
    driver.Tap("Home");
    ASSERT_TRUE(Comes([] { return LocationScreen::Get().IsWorking(); }) && IsHome());
    driver.RunFor(2);
    EXPECT_LT((placeOfHazel() - before).Length(), 0.1f) << "she breathes";
    EXPECT_EQ(palette.State(), Ui::BasePanel::PanelState::Hided);
}

/// With a finger still on the button, which goes before that is lifted.
TEST_F(DressingTest, NobodyGoesOnTurningWhenTheChoiceIsOver) {
    ASSERT_TRUE(EntersWardrobe());
    TapPanel(EHudPanel::Selection);
    auto& rotate = *GameUIController::Find<RotatePanel>();
    ASSERT_TRUE(Comes([&] { return rotate.State() == Ui::BasePanel::PanelState::Shown; }));
    const Transform& hazel = DressingScreen::Current()->Character()->GetTransform();
    const Vec3 button = rotate.LeftRotateBtn().GetTransform().Position();
    // The button lies in the world of the UI camera, and the driver wants screen pixels. The swipe
    // begins and ends at the same point, so it is a press that is held.
    const Vec2 finger = AppContent::Get().Cameras().ui->WorldToScreen(button).XY();
    const float before = hazel.LocalAngles().y;
    driver.Swipe(finger, finger, 3, 1);
    driver.RunFor(0.3f);
    EXPECT_NE(hazel.LocalAngles().y, before);
    TapPanel(EHudPanel::SelectionEnd);
    // Time for the turning to run out. Two angles read half a second apart must then be exactly
    // equal, as even a slow drift would show.
    driver.RunFor(4);
    const float after = hazel.LocalAngles().y;
    driver.RunFor(0.5f);
    EXPECT_EQ(hazel.LocalAngles().y, after);
}

TEST_F(DressingTest, BehindWindowsTheRoomStandsStill) {
    ASSERT_TRUE(EntersWardrobe());
    // Taken before the window opens, so that both checks look at the same camera: switched off
    // while the window covers the room, and on again once all windows are closed.
    const Camera& eye = *Core::ScreenWatcher::Instance()->MainCamera();
    OpenInternetAlertWindow(nullptr, true);
    EXPECT_TRUE(Comes([&] { return !eye.IsEnabled(); }));
    GameWindowManager::Get().CloseAllWindows(true);
    EXPECT_TRUE(Comes([&] { return eye.IsEnabled(); }));
}

/// With films, and with players who leave the room in the middle.
TEST_F(DressingTest, WhoLeavesWithoutKeepingComesBackInTheSavedLookAndPaysNothingTwice) {
    using enum GameAdsController::AdsSwitcherStateType;
    // The draws stand behind conditions that are checked first, so a change to one of them shifts
    // all later draws and gives a different walk.
    std::mt19937 random(3);
    ASSERT_TRUE(HasFilms());
    int seen = 0;
    for (int visit = 0; visit < 7; ++visit) {
        ASSERT_TRUE(EntersWardrobe()) << "visit " << visit;
        ASSERT_TRUE(Comes([] { return DressingScreen::Current()->Character() != nullptr; }));
        // The visit before may have ended with a coat tried on and not kept. The character has to
        // come back in what is saved.
        EXPECT_TRUE(Comes([] { return Shown() == Saved(); })) << "visit " << visit;
        ASSERT_TRUE(OpensCoats()) << "visit " << visit;
        const int before = Gems();
        // Noted before anything is tapped: a coat that is already owned must cost 0 this time, and
        // films are no longer watched for one that has been earned.
        const bool ownedDear = Owns(DEAR_COAT), ownedFilm = Owns(FILM_COAT);
        for (const int coat : {FREE_COAT, DEAR_COAT, FILM_COAT})
            if (random() % 2 && State() == UIState::SelectSkin) TapSkin(coat);
        if (!ownedFilm && random() % 3 && State() == UIState::SelectSkin) {
            ASSERT_TRUE(Chooses(FILM_COAT)) << "visit " << visit;
            // Three films in four are watched to the end. Once the count reaches FILMS the coat is
            // owned and this branch is closed, so the count cannot pass 3.
            const bool isWatched = random() % 4 > 0;
            WatchFilm(isWatched ? AlwaysSuccess : SkipAds);
            seen += isWatched;
            EXPECT_EQ(Owns(FILM_COAT), seen == FILMS) << "visit " << visit;
        } else if (random() % 2 && State() == UIState::SelectSkin) {
            ASSERT_TRUE(Chooses(DEAR_COAT)) << "visit " << visit;
            // Two confirmations in a row, of which at most the first may cost 60 gems. The item is
            // looked up each time because the list may have changed after the first.
            for (int tap = 0; tap < 2; ++tap)
                if (SkinPanelItem* item = Skins().GetItemById(DEAR_COAT)) item->Confirm();
            EXPECT_EQ(before - Gems(), ownedDear ? 0 : DEAR_PRICE) << "visit " << visit;
        }
        // Leaves without ending the choice, so whatever was tried on is still worn at that moment.
        ASSERT_TRUE(GoTo(1)) << "visit " << visit;
        GameUIController::Get().SetSelectedSceneType(MainScreenType::Location); // as the list of places does
    }
}

/// It would point at what lies below the dialogue.
TEST_F(DressingTest, ALessonWaitsUntilADialogueIsOver) {
    constexpr int ABOUT_TOKENS = 200;
    ASSERT_TRUE(EntersWardrobe());
    // A controller of the test's own, which has to be initialised before it can take a trigger.
    // The dialogue is shown before the trigger comes, so that the lesson finds it open.
    TutorialController lessons(AppContent::Get().UiCanvas().Owner().GetRect());
    lessons.Init();
    GameDialogueManager::Get().ShowDialogue(
        DialogLibrary::Get().GetItem(ABOUT_TOKENS), true, [] {}, true);
    lessons.ActivateTrigger(TutorialTrigger::MysteryCaseBadBoxWindowOpen);
    driver.RunFor(3);
    // After three seconds the lesson has begun but does not yet ask anything of the player.
    EXPECT_TRUE(lessons.IsPlaying());
    EXPECT_FALSE(lessons.AwaitsPlayer());
    // The condition also acts: whenever it is asked and "Next" can be touched, it taps, and so it
    // leads the dialogue to its end while waiting for the lesson.
    EXPECT_TRUE(Comes([&] {
        if (Driver::CanBeTouched("Next")) driver.Tap("Next");
        return lessons.AwaitsPlayer();
    }));
    EXPECT_FALSE(GameDialogueManager::Get().HasActiveDialogue());
}

/// On the way there she is brought home first, the last of all since she wears so much. Scenes would hide whom the home
/// still counts among its people.
TEST_F(DressingTest, AGameThatBeginsAtTheMirrorLeavesNobodyAtHome) {
    constexpr int HAIR_QUEST = 307;
    ASSERT_TRUE(IsHome());
    // Puts on all of Hazel's skins that are not default ones, one after another, so that she takes
    // long to load.
    for (const NpcSkinLibItem& skin : NpcSkinLibrary::Get().EnumerateItems())
        if (!skin.defaultSkin && NpcController::OwnerOf(skin) == HAZEL) Player::Get().Npc->SetSkin(HAZEL, skin.id);
    Player::Get().Quests->SetQuest(HAIR_QUEST);
    // The game is switched off next and comes back with what was saved, so the quest and the skins
    // have to be written first.
    Player::Get().ForcedSave();
    SwitchOffAndOn();
    // Right after the start there are no game screens yet, so that is asked before the dressing
    // screen.
    ASSERT_TRUE(Comes([] { return IGameScreens::TryGet() && DressingScreen::Current(); }));
    EXPECT_FALSE(NpcsManager::Get().FindNpc(HAZEL));
}

/// Taps, confirmations and leaving, in any order.
TEST_F(DressingTest, HoweverPlayersChooseEachSkinIsPaidOnceAndTheShownLookIsTheSavedOne) {
    std::mt19937 random(11);
    ASSERT_TRUE(EntersWardrobe());
    int paid = 0;
    for (int round = 0; round < 25; ++round) {
        ASSERT_TRUE(OpensCoats()) << "round " << round;
        // One to five steps, fewer if a confirmation ends the choice before that.
        for (unsigned step = random() % 5 + 1; step > 0 && State() == UIState::SelectSkin; --step) {
            constexpr int COATS[] = {NO_COAT, FREE_COAT, DEAR_COAT, 401, FILM_COAT};
            const int coat = COATS[random() % 5];
            TapSkin(coat);
            SkinPanelItem* item = Skins().GetItemById(coat);
            // One listed skin in three is merely tried on, which must cost nothing and must not be
            // saved.
            if (!item || random() % 3 == 0) continue;
            const NpcSkinLibItem& skin = *item->SkinLibItem();
            if (skin.IsAvailableAds()) continue; // its button asks for a film instead
            // The price is read before confirming, as the purchase changes whether the skin is
            // still for sale: the dear coat costs 60 the first time and 0 from then on. One to
            // three confirmations must take exactly that much.
            const int before = Gems(), price = skin.IsAvailablePaidNotAds() ? skin.paidSettings.Count() : 0;
            for (unsigned taps = random() % 3 + 1; taps > 0; --taps) item->Confirm();
            EXPECT_EQ(before - Gems(), price) << "round " << round;
            paid += price;
            // Between 0 and 0.35 seconds, so the next tap meets the panels at different moments of
            // their closing.
            driver.RunFor(static_cast<float>(random() % 8) / 20);
        }
        driver.RunFor(0.5f);
        if (State() == UIState::SelectSkin) TapPanel(EHudPanel::SelectionEnd);
        driver.RunFor(1);
        EXPECT_TRUE(Comes([] { return Shown() == Saved(); })) << "round " << round;
        driver.RunFor(0.3f);
        // Asked a second time because the two looks may agree for a moment while a change is still
        // on its way; they must stay equal.
        EXPECT_EQ(Shown(), Saved()) << "round " << round;
    }
    // The wardrobe was entered once, so the balance was set to 1000 once and the sum of all prices
    // has to explain the rest.
    EXPECT_EQ(Gems(), 1000 - paid);
}

} // namespace
} // namespace Quillmont::Game
