/*
 * Plays the home from the outside, mostly in its second place, the garden: bubbles, the back key,
 * quests, paid decor and walking between places. The tests tap, wait for a state of the location
 * screen and then check the player's record or the scene. The last two really draw, and hold the
 * full places to limits on draw calls and texture memory, so new pictures or a changed packing may
 * break them.
 */
#include "game/home/HomeFixture.h"
#include "game/meta/home/CameraController.h"
#include "game/meta/home/LocationStates.h"
#include "game/people/NpcsStorage.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/NpcController.h"
#include "game/player/library/CharacterLibraries.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/quests/QuestController.h"
#include "game/player/ILessons.h"
#include "game/ui/GameUIController.h"
#include "platform/draw/GraphicsDevice.h"
#include "platform/draw/TextureStore.h"
#include <set>

namespace Quillmont::Game {
namespace {

using namespace Platform;

constexpr const char* BENCH = "Rooms/Garden_1/Decor/Bench";

class GardenTest : public HomeTest {};

TEST_F(GardenTest, ABubbleOverTheBenchOpensItsChoiceAndLeadsBack) {
    ASSERT_TRUE(IsHome());
    ASSERT_TRUE(GoTo(2));
    Own(BENCH, "Var_1");
    // Bubbles are ready for a tap in this state and no longer after the return to the default one,
    // as the last line checks.
    LocationScreen::Get().SwitchToEditDecorState();
    const DecorBubble* bubble = SceneDecorController::Get().Bubbles().FindBubble(BENCH);
    ASSERT_TRUE(bubble && bubble->IsReadyForInteraction());
    CameraController::Get().ScrollMainCamera(Decor(BENCH).Bubble().Position(), 6, 0.1f, nullptr); // wherever it looked
    driver.RunFor(1);
    // The tap lands 40 pixels above the bubble's own position on the screen.
    driver.Tap(AppContent::Get().Cameras().ui->WorldToScreen(bubble->GetTransform().Position()).XY() + Vec2{0, 40});
    ASSERT_TRUE(ComesState("BuyDecor"));
    ASSERT_TRUE(Comes([] { return GameUIController::Find<SkinsPanel>()->IsReadyForInteraction(); }));
    driver.RunFor(0.5f);
    driver.Tap("Keep");
    // The choice was opened from EditDecor, so keeping leads back there and not to Idle, as it
    // does when a held finger opens it.
    ASSERT_TRUE(ComesState("EditDecor"));
    LocationScreen::Get().SwitchToDefaultState();
    EXPECT_FALSE(bubble->IsReadyForInteraction());
}

TEST_F(GardenTest, TheBackKeyLeavesAChoiceAndNotTheGame) {
    ASSERT_TRUE(IsHome());
    ASSERT_TRUE(GoTo(2));
    ILessons::Set(nullptr); // a lesson keeps the key to itself
    LocationScreen::Get().SwitchToEditDecorState();
    driver.RunFor(2);
    driver.PressKey(EKey::Back);
    EXPECT_TRUE(ComesState("Idle"));
    // The key must be used up by leaving the state. If it went further, a window would be open
    // now.
    EXPECT_FALSE(GameWindowManager::Get().HasOpenedWindows());
}

TEST_F(GardenTest, ItLiesInTheShadeUntilTheStoryOpensIt) {
    ASSERT_TRUE(IsHome());
    ASSERT_TRUE(GoTo(2));
    auto& picture = *Decor(BENCH).Owner().FindInChildren<Renderer>();
    // The alpha is changed first so that the test can tell whether lighting the place up touches
    // the colour alone. Green goes from 0.5 to 1 while alpha stays at 0.25.
    picture.SetColor(picture.GetColor().WithAlpha(0.25f));
    EXPECT_FLOAT_EQ(picture.GetColor().g, 0.5f);
    Player& player = Player::Get();
    player.GetData().quests.completedQuests.push_back(
        {RoomLibrary::Get().GetItem(RoomLibrary::GARDEN_1_ROOM_ID)->quest, QuestController::QuestState::After, {}});
    // The quest was put straight into the saved data, which tells nobody, so the change has to be
    // announced by hand.
    player.Quests->OnInternalDataChanged.Raise();
    EXPECT_FLOAT_EQ(picture.GetColor().g, 1);
    EXPECT_FLOAT_EQ(picture.GetColor().a, 0.25f) << "it may be fading";
}

TEST_F(GardenTest, AQuestOverThePlaceIsAnsweredOnceAndThePlayerLooksAroundAgain) {
    ASSERT_TRUE(IsHome());
    LocationScreen::Get().ShowQuestPopupPanel(QuestLibrary::Get().EnumerateItems().front().id);
    ASSERT_EQ(LocationScreen::Get().GetCurrentState(), "QuestPopup");
    driver.RunFor(2);
    driver.Tap(Vec2{540, 150});
    // The second tap follows at once and must neither answer the quest again nor reach something
    // behind the panel, so the player ends up at home.
    driver.Tap(Vec2{540, 160});
    EXPECT_TRUE(ComesState("Idle"));
    EXPECT_TRUE(IsHome());
    LocationScreen::Get().ShowQuestPopupPanel(-1);
    EXPECT_TRUE(ComesState("Idle")) << "there is no such quest";
}

TEST_F(GardenTest, AThingForABattlePassIsPaidOnceAndLeadsBack) {
    ASSERT_TRUE(IsHome());
    const DecorSkinLibItem& skin =
        *DecorSkinLibrary::Get().GetItem(DecorLibrary::Get().GetItemByScenePath(BENCH)->id, "Var_2");
    Price price;
    price.moneyPriceItems.push_back(PriceItem::Money(CurrencyLibrary::HARD_ID, 10));
    const auto offer = std::make_shared<const BPEventDecor>(BPEventDecor{&skin, price});
    ScreenManager::Get().SwitchToLocationScreenForBPEventDecorBuy(2, offer);
    ASSERT_TRUE(Comes([] { return LocationScreen::Get().CurrentLocationId() == 2; }));
    ASSERT_TRUE(IsHome()) << "without the event's panels the way leads back";
    const int before = Player::Get().Money->GetHardCount();
    // The state is used by itself, without the location screen, so that two clicks can follow each
    // other directly. Prepare has to come first, as it brings the offer. The second click must not
    // take another 10.
    BPEventBuyDecorState state;
    state.Prepare(offer);
    state.OnBuyDecorClick();
    state.OnBuyDecorClick();
    EXPECT_EQ(before - Player::Get().Money->GetHardCount(), 10);
    EXPECT_TRUE(Player::Get().Decor->HasAnySkin(BENCH));
    EXPECT_EQ(Player::Get().Decor->GetState(BENCH), "Var_2");
    EXPECT_TRUE(IsHome());
}

TEST_F(GardenTest, WalkingToAndFroLeavesNothingBehind) {
    ASSERT_TRUE(IsHome());
    std::optional<Leftovers> first;
    for (int visit = 0; visit < 8; ++visit) {
        ASSERT_TRUE(GoTo(visit % 2 == 0 ? 2 : 1)) << "visit " << visit;
        EXPECT_EQ(LocationScreen::Get().GetCurrentState(), "Idle");
        EXPECT_FALSE(SceneDecorController::Get().CameraInAction());
        driver.RunFor(3);
        // Even visits lead to place 2 and odd ones to place 1. Visit 3 and the last one, 7, both
        // end in place 1, so the counts compare like with like, and both places have been loaded
        // twice before the first count.
        if (visit == 3) first = Leftovers::Count();
    }
    const Leftovers last = Leftovers::Count();
    EXPECT_EQ(last.objects, first->objects);
    EXPECT_EQ(last.listeners, first->listeners);
}

/// The last scene of a chapter leads away, and the clock must run when the player comes back.
TEST_F(GardenTest, WhatAChaptersLastSceneHasChangedIsSaved) {
    constexpr const char* CLOCK = "Rooms/House_1/Decor/Clock";
    ASSERT_TRUE(IsHome());
    bool isThere = false;
    Decor(CLOCK).LoadDecorVariant("State_2", false, false, [&isThere] { isThere = true; });
    ASSERT_TRUE(Comes([&isThere] { return isThere; }));
    // The variant is switched on directly, past the decor's own methods, as a scene may do. The
    // record has to pick it up when the player leaves the place.
    Decor(CLOCK).HideAllVariants();
    Decor(CLOCK).Owner().FindChild("State_2")->SetActive(true);
    ASSERT_TRUE(GoTo(2));
    EXPECT_EQ(Player::Get().Decor->GetState(CLOCK), "State_2");
}

class DrawnHomeTest : public HomeTest {
protected:
    // Hurry is the normal setting here and is switched off around the frames that are measured.
    DrawnHomeTest() : HomeTest({.draws = true, .size = {270, 480}}) { driver.SetHurry(true); }
};

/// Pictures that are seen together lie together, so that a phone is not kept busy, and the others take none of its
/// memory.
TEST_F(DrawnHomeTest, FullPlacesAreDrawnInFewCallsWhereverOneLooks) {
    constexpr int MOST = 60;
    ASSERT_TRUE(IsHome());
    for (const int place : {1, 2}) {
        ASSERT_TRUE(LocationScreen::Get().CurrentLocationId() == place || GoTo(place));
        for (const SceneDecor* decor : SceneDecorController::Get().CurrentDecors())
            if (decor->GetDecorLibItem()) Own(decor->ScenePath().c_str(), "Var_1");
        for (const Vec2 screen : {Vec2{270, 480}, Vec2{480, 270}}) {
            driver.SetScreen(screen);
            driver.SetHurry(false);
            for (const float to : {0.1f, 0.9f}) {
                // The swipe starts in the middle and ends at a tenth or nine tenths of the width,
                // on a 270 wide screen at 27 or 243, so the view is checked towards both sides
                // while it moves.
                driver.Swipe(screen * 0.5f, {screen.x * to, screen.y * 0.5f}, 0.4f);
                for (int frame = 0; frame < 30; ++frame) {
                    driver.Frame();
                    ASSERT_LE(GraphicsDevice::LastFrame().drawCalls, MOST) << "place " << place;
                }
            }
            driver.SetHurry(true);
        }
    }
    // The store is read after both places were visited, so textures of the dressing room would
    // show up if anything had loaded them early.
    for (const TextureStore::Held& held : TextureStore::List())
        EXPECT_FALSE(held.name.starts_with("dressing")) << "nobody has been there";
}

/// With one thing to wear for each part of her body, and on a tablet, where people are seen largest.
TEST_F(DrawnHomeTest, AFinishedPlaceWithItsPeopleNeedsLittleMemory) {
    // 100 << 20 is 104857600 bytes, or 100 MiB.
    constexpr std::size_t MOST = 100 << 20;
    constexpr int HAZEL = NpcLibrary::MAIN_NPC_ID;
    ASSERT_TRUE(IsHome());
    std::set<int> dressed;
    // The insert comes last in the condition, so a body part is marked as dressed by a skin that
    // is really put on. Its second value is true for the first skin of a part and false for later
    // ones, which are skipped.
    for (const NpcSkinLibItem& skin : NpcSkinLibrary::Get().EnumerateItems())
        if ((skin.npc == HAZEL || skin.npc == 0) && !skin.defaultSkin && dressed.insert(skin.npcBodyPart).second)
            Player::Get().Npc->SetSkin(HAZEL, skin.id);
    // SetSkin changes the player's record, and this call brings the person in the scene in line
    // with it.
    NpcsStorage::Get().UpdateSkins(HAZEL);
    // Place 1 comes twice, so it is also measured after the garden has been loaded and left.
    for (const int place : {1, 2, 1}) {
        driver.SetScreen({270, 480});
        ASSERT_TRUE(LocationScreen::Get().CurrentLocationId() == place || GoTo(place));
        driver.SetHurry(false);
        driver.Frame(); // whatever is worn out has been seen
        driver.SetHurry(true);
        for (const SceneDecor* decor : SceneDecorController::Get().CurrentDecors())
            if (decor->GetDecorLibItem()) Own(decor->ScenePath().c_str(), "Var_1");
        LocationScreen::Get().SetIdleState(true, false, true, nullptr);
        driver.RunFor(2);
        // The large screen is set after the place has been furnished, and the small one returns at
        // the start of the next round.
        driver.SetScreen({1536, 2048});
        driver.SetHurry(false);
        for (int frame = 0; frame < 3; ++frame) {
            driver.Frame();
            Workers::Finish();
        }
        driver.SetHurry(true);
        std::size_t all = 0;
        for (const TextureStore::Held& held : TextureStore::List()) {
            // Pictures of windows and letters do not belong to a place, so they are left out of
            // its sum.
            const bool isOfWindows = held.name.starts_with("MainUi") || held.name == "Letters";
            if (!isOfWindows) all += held.bytes;
            // In place 1 no garden texture may be held, and in place 2 none of the sitting room.
            EXPECT_FALSE(held.name.starts_with(place == 1 ? "garden" : "sitting-room")) << "it was left";
        }
        EXPECT_LE(all, MOST) << "place " << place;
        // The lower limit of 25 MiB guards the test itself: if the pictures had not been loaded at
        // all, the upper limit would be met without meaning anything.
        EXPECT_GE(all, MOST / 4) << "place " << place;
    }
}

} // namespace
} // namespace Quillmont::Game
