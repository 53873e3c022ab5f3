/*
 * Checks when seasons of the gacha event begin, end and give way to each other, with a server's
 * time and with the device's clock alone. A test fills the library with seasons placed relative to
 * the simulated now, starts the game, lets time pass or restarts it with a moved clock or a
 * changed library, and then reads the saved event. Whether a season went on or began anew shows in
 * the prizes and currency that the player had in it.
 */
#include "game/debug/play/EmptyLibrary.h"
#include "game/debug/play/EventPlay.h"
#include "game/events/EventTime.h"
#include "game/player/PlayerFixture.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/GachaEventController.h"
#include "game/player/library/EconomyLibraries.h"

using namespace Quillmont;
using namespace Quillmont::Game;

namespace {

constexpr int DAY = 86400;

class EventTimesTest : public PlayerTest {
protected:
    explicit EventTimesTest(bool isServed = true) : game(isServed) {}
    ~EventTimesTest() override { LibraryList::Instance().ClearData(); }

    // Begin and end are seconds from the simulated now and may be negative; the library holds
    // milliseconds, hence the factor of 1000.
    EventLibItem& AddDip(int id, int begin, int end) {
        EventLibItem& item = library->event->emplace_back();
        item.id = id;
        item.event.type = "gacha";
        item.event.begin = static_cast<std::uint64_t>(game.Now() + begin) * 1000;
        item.event.end = static_cast<std::uint64_t>(game.Now() + end) * 1000;
        return item;
    }
    /// Every day, from the first look on.
    EventLibItem& AddDailyDip(int pause) {
        EventLibItem& item = library->event->emplace_back();
        item.id = 1;
        item.event.type = "gacha";
        // Duration and pause together make one day: a pause of half a day gives half a day on and
        // half off, and a pause of 0 lets one time follow the other at once.
        item.event.duration = DAY - pause;
        item.event.iteration = pause;
        return item;
    }
    // Loads the library again too, so a test can end the game, change the library and call this to
    // play on with the new one.
    void Start() {
        LibraryList::Instance().LoadData(*library);
        game.Start();
        game.Settle();
    }
    void Pass(int seconds) {
        game.Pass(seconds);
        game.Settle();
    }
    /// The game is not running meanwhile.
    void StartWithClockAt(int shift) {
        game.End();
        // The argument is the distance from the true time, while the game shifts from where its
        // clock stands. After -2 days, a call with 0 therefore shifts by +2 days.
        game.ShiftDeviceClock(shift - _shift);
        _shift = shift;
        game.Start();
        game.Settle();
    }
    static BaseEventController& Dip() { return Player::Get().Events->GachaEvent(); }
    static const Save::EventItem& Saved() { return *Dip().EventSaveItem(); }

    std::shared_ptr<LibrariesData> library = MakeEmptyLibrary();
    SimulatedGame game;

private:
    int _shift = 0;
};

/// The device's clock decides.
class EventTimesWithoutServerTest : public EventTimesTest {
protected:
    EventTimesWithoutServerTest() : EventTimesTest(false) {}

    // Leaves marks that belong to the running season. If it is replaced or begun anew with a clean
    // state, HasAll no longer finds them.
    static void Play() {
        Player::Get().GetData().gachaEventItem.collectedDrop = {3, 5};
        Player::Get().Money->ChangeMoneyDatas(CurrencyLibrary::GACHA, 13);
    }
    static bool HasAll() {
        return Saved().isActiveState && Player::Get().Money->GetGachaCount() == 13 &&
               Player::Get().GetData().gachaEventItem.collectedDrop == std::vector{3, 5};
    }
};

} // namespace

TEST_F(EventTimesTest, EventsKeepTheirTimesAndGiveEachPrizeOnce) {
    for (std::uint64_t seed = 1; seed <= 6; ++seed) {
        SCOPED_TRACE(seed);
        EventPlay play(seed);
        for (int day = 0; day < 40; ++day) play.PlayDay();
    }
    TakeFaults();
}

/// The library grows: what it named first may be far away.
TEST_F(EventTimesTest, ASeasonThatIsStillToComeKeepsNoOtherAway) {
    AddDip(2, 30 * DAY, 33 * DAY);
    Start();
    game.End();
    AddDip(1, DAY, 3 * DAY);
    Start();
    // Day 2 lies in the season of days 1 to 3, though the save had first met the one of day 30.
    // The 29 days after it lead to day 31, inside that later season.
    Pass(2 * DAY);
    EXPECT_TRUE(Saved().isActiveState);
    EXPECT_EQ(Saved().bankId, 1);
    Pass(29 * DAY);
    EXPECT_TRUE(Saved().isActiveState);
    EXPECT_EQ(Saved().bankId, 2);
}

TEST_F(EventTimesTest, ANewTimeAsksAgainWhomItIsFor) {
    AddDailyDip(DAY / 2).targeting = Base::FromJson<TargetingRules>(R"([{"data": {"level": {"min": 0, "max": 5}}}])");
    Start();
    ASSERT_TRUE(Saved().isActiveState);
    Player::Get().SetLevel(10);
    Pass(DAY / 2); // it pauses
    // The new time begins here with level 10, above the limit of 5, so it is not given. Level 4
    // lets the player in within a minute, without waiting for the next time.
    Pass(DAY / 2);
    EXPECT_FALSE(Saved().isActiveState);
    Player::Get().SetLevel(4);
    Pass(60);
    EXPECT_TRUE(Saved().isActiveState);
    EXPECT_NE(Saved().bankId, 0);
}

/// So a window of the album that is over does not turn into one of the next.
TEST_F(EventTimesTest, WhoLooksAtOneTimeSeesItsEndAlsoWhenTheNextFollowsAtOnce) {
    AddDailyDip(0);
    Start();
    // The function is tied to the time that runs now. A day later the event itself has time left
    // again, but this one must stay at 0.
    const auto left = LeftOfThisTime(Dip());
    EXPECT_GT(left(), 0);
    Pass(DAY);
    EXPECT_GT(Dip().GetLeftTime(), 0);
    EXPECT_EQ(left(), 0);
}

TEST_F(EventTimesTest, TheDeviceTellsHowMuchIsLeftUntilTheServerDoes) {
    AddDip(1, -DAY, 2 * DAY);
    Start();
    game.End();
    game.SetServer(false);
    Start();
    EXPECT_TRUE(Saved().isActiveState);
    EXPECT_NEAR(Dip().GetLeftTime(), 2 * DAY, 60);
}

TEST_F(EventTimesWithoutServerTest, AClockThatWasSetBackTakesNothing) {
    AddDip(1, -32 * DAY, -28 * DAY);
    AddDip(2, -DAY, 5 * DAY);
    Start();
    Play();
    for (const int wrong : {-2 * DAY, -30 * DAY}) { // between the seasons, and in the last one
        SCOPED_TRACE(wrong);
        StartWithClockAt(wrong);
        EXPECT_TRUE(HasAll());
        // Five days were left, so subtraction would give 7 or 35 days with the clock set back; the
        // season lasts 6 in all.
        EXPECT_LE(Dip().GetLeftTime(), 6 * DAY);
        StartWithClockAt(0);
        EXPECT_TRUE(HasAll());
        EXPECT_EQ(Saved().bankId, 2);
    }
}

TEST_F(EventTimesWithoutServerTest, ABeginThatALaterLibraryMovesByHoursTakesNothing) {
    constexpr std::uint64_t HOUR = 3'600'000;
    EventLibItem& dip = AddDip(1, -DAY, 5 * DAY);
    Start();
    Play();
    // Both begins are computed before the loop changes the library, so they lie five hours after
    // and before the first one.
    for (const std::uint64_t begin : {dip.event.begin + 5 * HOUR, dip.event.begin - 5 * HOUR}) {
        game.End();
        library->event->front().event.begin = begin;
        Start();
        EXPECT_TRUE(HasAll());
        EXPECT_NEAR(Dip().GetLeftTime(), 5 * DAY, 600);
    }
    game.End();
    // The last turn left the begin 5 hours early, so it is now 43 hours after the first one, which
    // was a day ago: about 19 hours ahead. Such a move makes it another season, and the old marks
    // are gone once it begins.
    library->event->front().event.begin += 48 * HOUR;
    Start();
    EXPECT_FALSE(Saved().isActiveState) << "it is still to come";
    Pass(2 * DAY);
    EXPECT_TRUE(Saved().isActiveState);
    EXPECT_FALSE(HasAll());
}

TEST_F(EventTimesWithoutServerTest, AClockThatWasAheadKeepsNoSeasonAwayForLong) {
    AddDip(1, 0, 20 * DAY);
    AddDip(2, 360 * DAY, 370 * DAY);
    Start();
    StartWithClockAt(365 * DAY);
    EXPECT_EQ(Saved().bankId, 2);
    StartWithClockAt(0);
    // The season of day 360 was saved while the clock was ahead. It may hold its place for about a
    // day after the return, then the one that really runs takes over.
    Pass(DAY + 60);
    Pass(60);
    EXPECT_TRUE(Saved().isActiveState);
    EXPECT_EQ(Saved().bankId, 1);
}

TEST_F(EventTimesWithoutServerTest, WhatBeganWhileTheClockWasAheadGoesOnAsIfItHadBegunNow) {
    AddDailyDip(DAY / 2);
    // StartWithClockAt loads no library, and the first look has to happen with the clock already
    // ahead.
    LibraryList::Instance().LoadData(*library);
    StartWithClockAt(365 * DAY);
    Play();
    StartWithClockAt(0);
    Pass(DAY + 60);
    EXPECT_TRUE(HasAll());
    // After a day with the right clock the full half day is left, so the time was begun again near
    // now, with its marks kept.
    EXPECT_NEAR(Dip().GetLeftTime(), DAY / 2, 60);
    Pass(DAY / 2);
    EXPECT_FALSE(Saved().isActiveState);
}
