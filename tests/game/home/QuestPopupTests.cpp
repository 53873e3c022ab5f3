/*
 * Tests the panel in which quests are paid, once step by step through a whole range and once under
 * random touches. The first test strips the chapter's quests of what would be played, pays them in
 * order and compares counter, ticks and coins after each. The second lets a bot go on with the
 * story while Meddle disturbs it, and adds up each fall of the coins to compare it with the prices
 * of the quests that were paid. Both give the player plenty of coins first, so that lack of money
 * never decides the result.
 */
#include "game/debug/GameBot.h"
#include "game/home/HomeFixture.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/quests/QuestController.h"
#include "game/ui/GameUIController.h"
#include "platform/ui/Label.h"
#include <random>

namespace Quillmont::Game {
namespace {

using namespace Platform;
using QuestState = Save::QuestData::QuestState;

class QuestPopupTest : public HomeTest {
protected:
    static QuestController& Quests() { return *Player::Get().Quests; }
    static int Coins() { return Player::Get().Money->GetSoftCount(); }
    static void GiveCoins() { Player::Get().Money->ChangeMoneyDatas(CurrencyLibrary::SOFT_ID, 100'000); }
    // Gives "nothing" when the panel or the label is absent, so a wait can ask before the panel is
    // there and just goes on waiting.
    static std::string Text(const char* path) {
        const SceneObject* panel = Scenes::FindObject("QuestPopupPanel");
        const SceneObject* label = panel ? panel->FindChild(std::string("Place/Card/Content/") + path) : nullptr;
        return label ? label->Get<Label>().Text() : "nothing";
    }
    static std::string Steps() { return Text("Plate/Steps/Count"); }
    static std::string Title() { return Text("Ribbon/Title"); }
    // A tick counts once it has grown beyond half its size, since the mark is told by its scale
    // and not by whether it exists.
    static int Ticks() {
        int ticks = 0;
        const SceneObject* boxes = Scenes::FindObject("Boxes");
        for (const Transform* box : boxes->GetTransform().Children())
            ticks += box->Owner().FindChild("Done")->GetTransform().LocalScale().x > 0.5f;
        return ticks;
    }
    /// Players open it, touch it anywhere, turn the screen and are led away.
    void Meddle() {
        // Draws 0 to 23, and a case whose condition fails falls through to the next. A 4 opens the
        // panel at home, taps anywhere if the panel is open, and otherwise pays where Pay can be
        // touched. From 18 on nothing happens.
        const unsigned what = random() % 24;
        const auto& open = Quests().CurrentQuests();
        ScreenManager& screens = ScreenManager::Get();
        const bool isFree = Driver::CanBeTouched("PlayButton") && screens.CurrentScreen() == &LocationScreen::Get();
        if (what < 18 && isFree && !open.empty())
            LocationScreen::Get().ShowQuestPopupPanel(open[random() % open.size()].id);
        else if (what < 6 && IsPopupOpen())
            driver.Tap({Screen::Size().x * static_cast<float>(random() % 100) / 100,
                        Screen::Size().y * static_cast<float>(random() % 100) / 100});
        else if (what < 12 && Driver::CanBeTouched("Pay")) driver.Tap("Pay");
        else if (what == 12 && IsPopupOpen()) driver.PressKey(EKey::Back);
        else if (what == 13) driver.SetScreen(random() % 2 ? Vec2{1080, 1920} : Vec2{1920, 1080});
        else if (what == 14 && IsPopupOpen() && screens.MayLeave()) {
            auto params = std::make_shared<LocationScreenParamsForLoad>();
            // Swaps places 1 and 2: 3 - 1 = 2 and 3 - 2 = 1.
            params->locationId = 3 - LocationScreen::Get().CurrentLocationId();
            screens.SwitchToLocationScreen(std::move(params), true);
        }
    }
    static bool IsPopupOpen() { return LocationScreen::Get().GetCurrentState() == "QuestPopup"; }

    std::mt19937 random{20};
};

/// Quests that nobody plays are done at once, and the panel goes on with what comes next.
TEST_F(QuestPopupTest, StepsAreTickedOneAfterTheOtherAndThenTheNextRangeComes) {
    ASSERT_TRUE(IsHome());
    GiveCoins();
    // Kept as a reference, because its address is compared at the end to prove that another range
    // has come.
    const QuestRangeLibItem& range = *Quests().CurrentRange();
    for (QuestLibItem* quest : Quests().CurrentChapter()->GetQuests()) {
        quest->bundle = quest->decor = 0;
        quest->makeup.clear();
        quest->before.clear();
        quest->after.clear();
    }
    LocationScreen::Get().ShowQuestPopupPanel(range.quests.front().questId);
    const int all = static_cast<int>(range.quests.size());
    for (int done = 0; done < all; ++done) {
        // With three quests the counter has to show 0/3, 1/3 and 2/3 in turn, each time with Pay
        // within reach.
        ASSERT_TRUE(Comes([&] { return Steps() == Base::Format("{0}/{1}", done, all) && Driver::CanBeTouched("Pay"); }))
            << done << ": " << Steps();
        driver.RunFor(0.5f);
        EXPECT_EQ(Ticks(), done);
        const int before = Coins(), price = QuestLibrary::Get().GetItem(range.quests[done].questId)->Price().GetSoft();
        for (int taps = 0; taps < 3; ++taps) driver.Tap("Pay"); // an eager finger
        ASSERT_TRUE(Comes([&] { return Coins() < before; }));
        // Time for the other two taps to take effect. If one of them were charged too, the
        // difference would be twice the price.
        driver.RunFor(4);
        EXPECT_EQ(before - Coins(), price);
    }
    ASSERT_TRUE(Comes([&] {
        // The condition also acts: it taps the overlay away each time it is asked, and holds only
        // when none is left.
        if (GameUIController::Get().HasActiveOverlays()) driver.Tap(Screen::Size() * 0.5f); // the prize of the range
        return !GameUIController::Get().HasActiveOverlays() && Steps().starts_with("0/");
    })) << Steps();
    EXPECT_EQ(Title(), QuestLibrary::Get().GetItem(Quests().CurrentRange()->quests.front().questId)->title);
    EXPECT_NE(Quests().CurrentRange(), &range);
}

/// In the panel and in the window, while the story goes on.
TEST_F(QuestPopupTest, WhateverIsTouchedEachQuestIsPaidOnce) {
    constexpr std::size_t ENOUGH = 5; // the fifth is played in the wardrobe
    ASSERT_TRUE(IsHome());
    GiveCoins();
    int paid = 0, coins = Coins();
    // Called by RunUntil as an observer. It returns false so that the run lasts its full time.
    // Only falls are added: 100, 70, 90, 60 gives 30 + 30 = 60, and the gain in between merely
    // lifts the mark.
    const auto watch = [&] {
        paid += std::max(0, coins - Coins());
        coins = Coins();
        return false;
    };
    GameBot bot(20); // goes on with the story, and pays in the window and in the panel
    for (int step = 0; step < 4000 && Quests().CompletedQuests().size() < ENOUGH; ++step) {
        Workers::Finish();
        Meddle();
        driver.RunUntil(watch, static_cast<float>(random() % 20) / 20);
    }
    EXPECT_GE(Quests().CompletedQuests().size(), ENOUGH) << LocationScreen::Get().GetCurrentState();
    // A payment that is just under way is still seen before the sum is drawn.
    driver.RunUntil(watch, 3);
    int owed = 0;
    for (const auto* quests : {&Quests().CurrentQuests(), &Quests().CompletedQuests()})
        for (const auto& quest : *quests)
            if (quest.state > QuestState::During) owed += QuestLibrary::Get().GetItem(quest.id)->Price().GetSoft();
    EXPECT_EQ(paid, owed);
    EXPECT_EQ(Player::Get().Money->GetFakeSoftCount(), Coins());
}

} // namespace
} // namespace Quillmont::Game
