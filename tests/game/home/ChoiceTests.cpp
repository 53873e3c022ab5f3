/*
 * Plays the choosing of a decor skin through the real screens: a finger held on the picture opens
 * a panel, a tap tries a skin on, and keeping or leaving decides what lasts. Most checks compare
 * two sides, the variant that is active in the scene and the state in the player's record. These
 * may differ while a skin is being tried and must agree once the choice is over. Two tests use
 * seeded random choices to cover many combinations.
 */
#include "game/home/HomeFixture.h"
#include "game/meta/home/SkinsPanel.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/ui/GameUIController.h"
#include <map>
#include <random>

namespace Quillmont::Game {
namespace {

using namespace Platform;

constexpr const char* PICTURE = "Rooms/House_1/Decor/Picture";

class ChoiceTest : public HomeTest {
protected:
    /// Until all small pictures are there.
    bool Opens() {
        // The state comes first and then two more seconds pass, since the panel can be open before
        // its items are ready to be tapped.
        Hold(PICTURE);
        if (!ComesState("BuyDecor")) return false;
        const double until = driver.Now() + 2;
        return Comes([&] { return driver.Now() > until; }) &&
               GameUIController::Find<SkinsPanel>()->IsReadyForInteraction();
    }
    static SkinPanelItem& Item(std::size_t index) { return *GameUIController::Find<SkinsPanel>()->Items()[index]; }
    static const std::string& Saved() { return Player::Get().Decor->GetState(PICTURE); }
    static std::string Shown() {
        // A variant that exists but is switched off counts as nothing, so comparing this with the
        // saved name also fails when the right thing is there but hidden.
        const SceneObject* variant = Decor(PICTURE).GetVariantForHighlight();
        return variant && variant->IsActive() ? variant->Name() : "nothing";
    }
};

TEST_F(ChoiceTest, ARestingFingerOpensTheChoiceAndWhatIsKeptIsThereAfterARestart) {
    ASSERT_TRUE(IsHome());
    Own(PICTURE, "Var_1");
    ASSERT_TRUE(Opens());
    ASSERT_EQ(GameUIController::Find<SkinsPanel>()->Items().size(), 3u);
    // Item positions belong to the interface camera, so that camera has to turn them into the
    // screen point the tap needs. Index 2 is the third skin, Var_3.
    driver.Tap(AppContent::Get().Cameras().ui->WorldToScreen(Item(2).GetTransform().Position()).XY());
    driver.RunFor(1);
    EXPECT_EQ(Shown(), "Var_3");
    EXPECT_EQ(Saved(), "Var_1") << "it is only tried";
    driver.Tap("Keep");
    ASSERT_TRUE(ComesState("Idle"));
    EXPECT_EQ(Saved(), "Var_3");
    // The restart rebuilds the home from the record, so Var_3 can be shown afterwards because it
    // was saved, not because it was left in the scene.
    ScreenManager::Get().DoSoftRestart(false, false);
    driver.RunFor(0.1f);
    ASSERT_TRUE(IsHome());
    EXPECT_EQ(Shown(), "Var_3");
}

/// The camera takes its time, and the player may have gone on when it is there.
TEST_F(ChoiceTest, NobodyIsAskedToChooseWhoLooksAtSomethingElseByThen) {
    ASSERT_TRUE(IsHome());
    Own(PICTURE, "Var_1");
    LocationScreen::Get().GoAndEditDecor(Decor(PICTURE), nullptr);
    // The window opens while the camera is still on its way to the picture. When it arrives, the
    // choice must not open over the window, so the state is still Idle after four seconds.
    OpenInternetAlertWindow(nullptr, false);
    driver.RunFor(4);
    EXPECT_EQ(LocationScreen::Get().GetCurrentState(), "Idle");
    GameWindowManager::Get().CloseAllWindows(true);
    ASSERT_TRUE(IsHome());
    EXPECT_TRUE(Opens()) << "furniture can be touched again";
}

TEST_F(ChoiceTest, WhatWasOnlyTriedLeavesTheMemory) {
    ASSERT_TRUE(IsHome());
    Own(PICTURE, "Var_1");
    ASSERT_TRUE(Opens());
    driver.Tap(AppContent::Get().Cameras().ui->WorldToScreen(Item(2).GetTransform().Position()).XY());
    driver.RunFor(1);
    ASSERT_EQ(Shown(), "Var_3");
    const auto* picture = Decor(PICTURE).GetVariantForHighlight()->FindInChildren<SpriteRenderer>();
    // A weak pointer does not keep the texture alive, so it expires as soon as the last owner lets
    // go. A shared one would make the last check fail by itself.
    const std::weak_ptr<const Texture> tried = picture->GetSprite()->GetTexture();
    ASSERT_FALSE(tried.expired());
    LocationScreen::Get().SwitchToDefaultState();
    driver.RunFor(3);
    EXPECT_TRUE(tried.expired());
}

/// In both places.
TEST_F(ChoiceTest, WhateverIsChosenIsThereAgainAfterARestart) {
    std::mt19937 random(5);
    ASSERT_TRUE(IsHome());
    std::map<std::string, std::string> chosen;
    const auto furnish = [&] {
        for (const SceneDecor* decor : SceneDecorController::Get().CurrentDecors()) {
            // Decor without a library entry has no skins to choose from, so it is left out here
            // and in the comparison.
            if (!decor->GetDecorLibItem()) continue;
            // Three times out of four this picks Var_1 to Var_3, otherwise State_1, so things
            // nobody has chosen a skin for are covered too.
            const std::string state = random() % 4 ? "Var_" + std::to_string(random() % 3 + 1) : "State_1";
            Own(decor->ScenePath().c_str(), state);
            chosen[decor->ScenePath()] = state;
        }
    };
    const auto compare = [&] {
        for (const SceneDecor* decor : SceneDecorController::Get().CurrentDecors()) {
            if (!decor->GetDecorLibItem()) continue;
            const SceneObject* shown = decor->GetVariantForHighlight();
            ASSERT_TRUE(shown && shown->IsActive()) << decor->ScenePath();
            EXPECT_EQ(shown->Name(), chosen[decor->ScenePath()]) << decor->ScenePath();
        }
    };
    furnish();
    ASSERT_TRUE(GoTo(2));
    furnish();
    ScreenManager::Get().DoSoftRestart(false, false);
    driver.RunFor(0.1f);
    ASSERT_TRUE(IsHome());
    for (const int place : {2, 1}) {
        // GoTo is called just when the place is not already the current one, so it does not matter
        // where the restart leads.
        ASSERT_TRUE(LocationScreen::Get().CurrentLocationId() == place || GoTo(place));
        compare();
    }
}

TEST_F(ChoiceTest, HoweverAChoiceEndsWhatIsShownIsWhatIsSaved) {
    std::mt19937 random(7);
    ASSERT_TRUE(IsHome());
    Own(PICTURE, "Var_2");
    for (int round = 0; round < 12; ++round) {
        ASSERT_TRUE(Opens()) << "round " << round;
        // Between none and three skins are tried, with pauses from 0 to 0.45 seconds, so a tap can
        // come before the previous skin has settled.
        for (unsigned taps = random() % 4; taps > 0; --taps) {
            driver.Tap(
                AppContent::Get().Cameras().ui->WorldToScreen(Item(random() % 3).GetTransform().Position()).XY());
            driver.RunFor(static_cast<float>(random() % 10) / 20);
        }
        driver.RunFor(0.3f);
        // 0 and 1 keep the skin, 2 and 3 leave the choice, and 4 walks to the other place and
        // back, which ends in the place where the picture hangs.
        const unsigned end = random() % 5;
        if (end < 2) driver.Tap("Keep");
        if (end == 2 || end == 3) LocationScreen::Get().SwitchToDefaultState();
        ASSERT_TRUE(end < 4 || (GoTo(2) && GoTo(1))) << "round " << round; // away in the middle of it
        ASSERT_TRUE(ComesState("Idle")) << "round " << round;
        EXPECT_EQ(Shown(), Saved()) << "round " << round;
        driver.RunFor(1);
    }
}

} // namespace
} // namespace Quillmont::Game
