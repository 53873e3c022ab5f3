/*
 * Plays the mystery case event from its start window to the last reward, by taps on the windows
 * and with the luck of each case forced through debug switches. The helpers build on each other:
 * BeginRun waits for the event and starts a run, OpenCase decides and opens one case, and TapOn
 * answers whichever window is asking. The tests then compare the gems with what was paid, found
 * and reported.
 */
#include "game/events/EventsFixture.h"
#include "game/events/MysteryCaseWindow.h"

namespace Quillmont::Game {

// Drives the windows by object names. Shown looks a window up in layer 2 and TapOn goes through
// Shown, so a tap on a window that is not visible fails the test. OpenCase and BeginRun let enough
// frames run for the next step to follow at once.
class MysteryCaseTest : public EventsTest {
protected:
    static constexpr const char* BAD = "MysteryCaseBadBoxWindow";

    MysteryCaseEventController& Event() { return player->Events->MysteryCaseEvent(); }
    void Open() {
        OpenMysteryCaseWindow(EMysteryCaseState::StartWindow, Bind(this, [this] { ++ends; }), false);
        Run(1);
    }
    MysteryCaseWindow& Window() { return *MysteryCaseWindow::CurrentInstance(); }
    /// Null while that window is not on the screen.
    Platform::SceneObject* Shown(const char* window) {
        Platform::SceneObject* found = layers[2]->Owner().FindDescendant(window);
        return found && found->IsActiveInHierarchy() ? found : nullptr;
    }
    void TapOn(const char* name, const char* window = "MysteryCaseWindow") {
        // A failed ASSERT leaves just this helper, and the calling test goes on with its next
        // line, so later failures may be mere consequences of this one.
        ASSERT_TRUE(Shown(window)) << window;
        Platform::SceneObject* found = Shown(window)->FindDescendant(name);
        ASSERT_TRUE(found && found->IsActiveInHierarchy()) << name;
        Tap(*found);
    }
    void OpenCase(int index, bool wins) {
        Event().DebugLevelWin = wins;
        // Both switches are written each time, since the choice of the case before would otherwise
        // stay in force. They must be set before TryLuck, which makes the draw.
        Event().DebugLevelLose = !wins;
        Event().TryLuck();
        Tap(Window().Boxes()[static_cast<std::size_t>(index)]->Owner());
        Run(4);
    }
    void BeginRun() {
        for (int i = 0; i < 100 && !Event().IsReadyToShow(); ++i) {
            // Moves on an hour at a time, for 100 hours at most, until the event can be shown
            // again. That makes it possible to start several runs in one test.
            clock->now += 3600;
            Run(3);
        }
        // Counts from zero for each run, so a test with several runs can expect 1 after every one
        // of them.
        ends = 0;
        Open();
        TapOn(Event().FreeAttemptIsAvailable() ? "Play" : "Pay");
        Run(3);
    }

    int ends = 0;
};

TEST_F(MysteryCaseTest, WhoComesToTheTopTakesAllThatWasFoundAndTheBigPrize) {
    BeginRun();
    for (int level = 1; level <= 3; ++level) {
        EXPECT_EQ(Event().CurrentLevel(), level);
        // Levels 1 to 3 open the boxes with index 1 to 3, a different place each time.
        OpenCase(level, true);
    }
    TapRewards();
    EXPECT_GE(Gems(), start + 500);
    // Ties the gain to the rewards that were reported, so nothing may be paid silently or twice.
    EXPECT_EQ(Gems(), start + reported);
    EXPECT_EQ(Window().CurrentWindowState(), EMysteryCaseState::StartWindow);
    EXPECT_FALSE(Event().FreeAttemptIsAvailable());
    PressBack();
    Run(1);
    EXPECT_EQ(ends, 1);
}

/// The player is read from the save as it was when the first run had begun.
TEST_F(MysteryCaseTest, ARunThatBreaksOffBeforeTheFirstCaseCostsNothingAgain) {
    player->Money->ChangeMoneyDatas(2, 100);
    // The flag serves the trace alone. The first run is free because the free attempt is unused,
    // the second is paid because the first was played to its end.
    for (const bool isFree : {true, false}) {
        SCOPED_TRACE(isFree);
        BeginRun();
        // Read after the start, so the price of the second run is already taken off.
        const int paid = Gems();
        player->ForcedSave();
        windows->CloseAllWindows(true);
        Run(2);
        // Puts the player back to the saved state, as after a restart. The run has to go on from
        // there under "Play", even where "Pay" started it.
        player->SetData(*Save::PlayerStore().LoadData());
        ASSERT_TRUE(WaitFor([this] { return Event().IsReadyToShow(); }));
        Open();
        TapOn("Play");
        Run(3);
        EXPECT_EQ(Gems(), paid);
        OpenCase(0, true);
        TapOn("Take");
        Run(1);
        TapOn("Leave", "MysteryCaseQuitWindow");
        TapRewards();
        EXPECT_FALSE(Event().FreeAttemptIsAvailable()) << "it was played";
        PressBack();
        Run(2);
    }
}

/// Exactly one of the cases is the bad one, and all that was drawn lies in the others.
TEST_F(MysteryCaseTest, TheCasesHoldWhatWasDrawnWhicheverIsChosen) {
    player->Money->ChangeMoneyDatas(2, 100);
    BeginRun();
    for (const bool wins : {true, false})
        for (int index = 0; index < 4; ++index) {
            SCOPED_TRACE(Base::Format("case {0}, {1}", index, wins));
            // Reset and LevelUp bring the event to a fresh level for each of the eight
            // combinations, without going through the start window.
            Event().ResetEventData(false);
            Event().LevelUp();
            Event().DebugLevelWin = wins;
            Event().DebugLevelLose = !wins;
            Event().TryLuck();
            std::vector<int> drawn, seen;
            // Read between the draw and the tap: the contents are settled before a box is chosen.
            // On a win the reward of the chosen box is kept apart from the rest and is added
            // below.
            for (const DropItem& item : Event().CurrentLevelRestRewards()) drawn.push_back(item.value);
            if (wins) drawn.push_back(Event().CurrentLevelReward().value);
            Tap(Window().Boxes()[static_cast<std::size_t>(index)]->Owner());
            Run(0.2f);
            for (std::size_t i = 0; i < 4; ++i) {
                const MysteryCaseBoxItem& box = *Window().Boxes()[i];
                // On a loss the bad box must be the tapped one, on a win it must be one of the
                // others.
                if (box.HasBills()) EXPECT_EQ(std::cmp_equal(i, index), !wins);
                else seen.push_back(box.Drop().value);
            }
            std::ranges::sort(drawn);
            std::ranges::sort(seen);
            // Sorted on both sides, because which reward lies in which box is left open.
            EXPECT_EQ(seen, drawn);
            Run(4);
            if (!wins) {
                PressBack(); // that is no answer
                Run(1);
                // TapOn also proves that the window outlived the press of Back, for it fails if
                // the window is gone.
                TapOn("Close", BAD);
                Run(2);
                TapOn("Pay");
                Run(3);
            }
        }
}

/// The window that asks is used again, and there is more in it then.
TEST_F(MysteryCaseTest, WhatWasFoundCanBePushedAsSoonAsItIsTooLong) {
    BeginRun();
    const auto ask = [this] {
        TapOn("Take");
        Run(1);
        // "Right" shows whether the list of rewards can be pushed. "Go" then returns to the run,
        // so the question can be put again.
        const bool isLong = Shown("MysteryCaseQuitWindow")->FindDescendant("Right")->IsActive();
        TapOn("Go", "MysteryCaseQuitWindow");
        Run(1);
        return isLong;
    };
    Event().UpdateGainedRewards(DropItem::Money(2, 7));
    EXPECT_FALSE(ask());
    Event().UpdateGainedRewards(DropItem::Money(1, 7));
    Event().UpdateGainedRewards(DropItem::Lives(1));
    Event().UpdateGainedRewards(DropItem::InfiniteLives(15));
    // With these three, seven different rewards have been found, against one at the first
    // question.
    for (const int boost : {1, 2, 3}) Event().UpdateGainedRewards(DropItem::UnlimitedBoost(boost, 15));
    EXPECT_TRUE(ask());
}

/// The first case had something in it, the second one is empty.
TEST_F(MysteryCaseTest, WhatIsAtStakeIsKeptByThoseWhoPayOrWatchAndPaidWhenTimeRunsOut) {
    struct Case {
        // What is tapped in the window of the bad box; null stands for no answer at all.
        const char* button;
        Ads film;
        bool timeRunsOut, keepsIt;
        int paid;
    };
    for (const Case& c : {Case{"Close", Ads::SkipAds, false, false, 0}, Case{"Buy", Ads::SkipAds, false, true, 11},
                          Case{"Film", Ads::AlwaysSuccess, false, true, 0}, Case{"Film", Ads::SkipAds, true, false, 0},
                          Case{"Buy", Ads::SkipAds, true, true, 11}, Case{nullptr, Ads::SkipAds, true, false, 0}}) {
        SCOPED_TRACE(
            Base::Format("{0}, {1}", c.button ? c.button : "nothing", c.timeRunsOut ? "and time runs out" : ""));
        player->Money->ChangeMoneyDatas(2, 100);
        player->Ads->SwitcherState = c.film;
        BeginRun();
        Event().UpdateGainedRewards(DropItem::Money(2, 7));
        OpenCase(0, true);
        // The first case adds a reward of its own to the 7 gems, so the stake is read from the
        // event and not taken to be 7.
        const int before = Gems(), found = Event().GainedRewardsDrops().GetMoneyDropByCurrencyId(2).value;
        OpenCase(1, false);
        ASSERT_TRUE(Shown(BAD));
        const bool pays = c.paid > 0; // without a connection too
        // The connection is cut just for the answer that pays and restored afterwards, so the
        // later steps do not depend on it.
        if (pays) Platform::Reachability::SetForced(Platform::EReachability::None);
        if (c.button) TapOn(c.button, BAD);
        Run(2);
        Platform::Reachability::SetForced(Platform::EReachability::Local);
        EXPECT_EQ(Gems(), before - c.paid);
        EXPECT_EQ(Window().CurrentWindowState() == EMysteryCaseState::AfterFail, c.keepsIt);
        if (c.timeRunsOut) clock->now += 5 * DAY;
        Run(4);
        EXPECT_EQ(Shown(BAD), nullptr);
        // A kept stake must be taken by hand while there is time. Once the time has run out there
        // is nobody to ask, and it is paid without these taps.
        if (c.keepsIt && !c.timeRunsOut) {
            TapOn("Take");
            Run(1);
            TapOn("Leave", "MysteryCaseQuitWindow");
        }
        Run(2);
        TapRewards();
        // With "Buy" the balance is before - 11 + found, with "Close" it is just before.
        EXPECT_EQ(Gems(), before - c.paid + (c.keepsIt ? found : 0));
        PressBack();
        Run(2);
        EXPECT_EQ(ends, 1);
        EXPECT_FALSE(windows->HasOpenedWindows());
    }
}

} // namespace Quillmont::Game
