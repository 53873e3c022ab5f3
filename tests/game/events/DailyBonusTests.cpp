/*
 * Takes daily presents through the window and through the controller, while the test holds the
 * clock, the ads and the library. The days are worth 1, 10 and 100 gems, so the gain tells which
 * of them was given. Time passes by changing clock->now and then running some frames, in which the
 * game can notice it. The callback given to each window adds to ends, so a window that reports its
 * end twice or not at all is found.
 */
#include "game/events/DailyBonusItems.h"
#include "game/player/economy/DailyBonusController.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/save/PlayerData.h"
#include "game/services/ads/GameAdsController.h"
#include "game/shell/windows/EventWindows.h"
#include "game/ui/HudFixture.h"
#include "game/ui/rewards/RewardOverlay.h"
#include "platform/net/Reachability.h"

namespace Quillmont::Game {
namespace {

using Ads = GameAdsController::AdsSwitcherStateType;

constexpr int DAY = 24 * 3600;

/// The small story with three days of 1, 10 and 100 gems, or only the first of them.
std::string Presents(int id = 1, bool hasOneDay = false) {
    const auto day = [](int gems) {
        return R"({"dayDrop":[{"id":1,"data":{"currency":[{"currencyID":2,"count":)" + std::to_string(gems) + "}]}}]}";
    };
    Base::Json story = Base::Json::Parse(SMALL_STORY);
    story.Set("control", Base::Json::Parse(R"({"client":{"dailyBonusWindowBundle":1,
        "admob":{"adUnitIdRewarded":"r"},"yandexmobile":{"adUnitIdRewarded":"r"}}})"));
    story.Set("bundle", Base::Json::Parse(R"([{"id":1,"title":"daily-bonus"}])"));
    story.Set("advTargeting", Base::Json::Parse(R"([{"id":1,"type":4,"maxViewCount":99,"order":1}])"));
    // With hasOneDay the run keeps its id but has no second and third day; with another id it is a
    // different run. Both are ways for a later library to lack the day a player has reached.
    story.Set("daily", Base::Json::Parse(R"([{"id":)" + std::to_string(id) +
                                         R"(,"priority":1,"durationInDays":10,"repeat":true,"days":[)" + day(1) +
                                         (hasOneDay ? "" : "," + day(10) + "," + day(100)) + "]}]"));
    return story.Write();
}

class Clock final : public IGameClock {
    std::int64_t Now() const override { return now; }

public:
    // Stands still until a test adds to it, so no new day begins by itself in the middle of a
    // test.
    std::int64_t now = 1'767'225'600;
};

} // namespace

class DailyBonusTest : public HudTest {
protected:
    DailyBonusTest() {
        // Static, so the bundle is opened for the first test and held for the later ones.
        static const auto bundle =
            Platform::Bundle::Open(Platform::Files::ShippedFolder() + "/bundles/daily-bonus.bundle");
        Platform::Reachability::SetForced(Platform::EReachability::Local);
        // The clock exists already, since member initialisers run before the constructor's body.
        // It is set before Init, so the bonus starts with the test's time.
        IGameClock::Set(clock);
        libraries.Load(Presents());
        player->SetData(player->GetData());
        player->DailyBonus->Init();
        player->Ads->Dispose();
        player->Ads->Init();
        player->Ads->SwitcherState = Ads::SkipAds;
        EXPECT_TRUE(WaitFor([this] { return player->Ads->CanShowAdsNow(EAdsPlace::Daily).IsAvailable(); }));
        Run(0.2f);
    }
    ~DailyBonusTest() override {
        IGameClock::Set(nullptr);
        Platform::Reachability::SetForced(std::nullopt);
    }

    int Gems() const { return player->Money->GetHardCount(); }
    Ui::Window& Open() {
        Ui::Window& window = *OpenDailyBonusWindow("manual", Bind(this, [this] { ++ends; }), false);
        Run(4);
        return window;
    }
    void TapOn(Ui::Window& window, const char* name) { Tap(*window.Owner().FindDescendant(name)); }
    /// How many days are decorated with it.
    static int Days(Ui::Window& window, const char* decoration) {
        return static_cast<int>(
            std::ranges::count_if(window.Owner().FindAllInChildren<DailyBonusBaseItem>(), [&](const auto& day) {
                return day->Owner().FindDescendant(decoration)->IsActive();
            }));
    }
    /// Until what was won has flown.
    void TapRewards() {
        // The loop below stops as soon as no overlay is active, so the first one gets time to come
        // up.
        Run(2);
        for (int i = 0; i < 30 && hud->HasActiveOverlays(); ++i) {
            if (auto* overlay = layers[3]->Owner().FindInChildren<RewardOverlay>()) overlay->OnHideTriggered();
            Run(0.5f);
        }
        Run(2);
    }

    std::shared_ptr<Clock> clock = std::make_shared<Clock>();
    int ends = 0;
};

TEST_F(DailyBonusTest, EachDayIsTakenOnceAndTheLastOneEndsTheRun) {
    const int before = Gems();
    int won = 0;
    for (const int gems : {1, 10, 100}) {
        SCOPED_TRACE(gems);
        ends = 0;
        Ui::Window& window = Open();
        EXPECT_EQ(Days(window, "Stars"), 1);
        TapOn(window, "Take");
        // The second tap comes before the first has played out and must give nothing more.
        TapOn(window, "Take");
        EXPECT_EQ(Days(window, "StarsClick"), 1);
        // The sum grows inside the comparison: 1, 11, 111 over the three passes, while before
        // stays as it was at the start.
        EXPECT_EQ(Gems(), before + (won += gems)) << "it is the player's before it is seen";
        TapRewards();
        // With the last day the run is over and the window closes by itself; on the other days it
        // stays open.
        EXPECT_EQ(windows->HasOpenedWindows(), gems != 100);
        if (windows->HasOpenedWindows()) {
            EXPECT_EQ(Days(window, "Stars") + Days(window, "StarsClick") + Days(window, "Tap"), 0);
            TapOn(window, "Take"); // not before tomorrow
            window.Close();
        }
        Run(2);
        EXPECT_EQ(Gems(), before + won);
        EXPECT_EQ(ends, 1);
        // Two days on, one day has been missed, and the run must still go on with 10 and then 100.
        clock->now += 2 * DAY;
        Run(0.2f);
    }
}

TEST_F(DailyBonusTest, AClockThatWasAheadKeepsNoPresentBack) {
    const std::int64_t today = clock->now;
    const auto take = [this] {
        Run(0.2f);
        if (!player->DailyBonus->IsAvailableTakeBonus()) return false;
        player->DailyBonus->PickupBonus(false);
        return true;
    };
    // One present is taken a year ahead, then the clock goes back. If a present had to be later
    // than the last one, the player would wait a year; instead the second take works, and the
    // third, at the same time, does not. Two taken days make CurrentDay 3.
    clock->now += 365 * DAY;
    ASSERT_TRUE(take());
    clock->now = today;
    EXPECT_TRUE(take());
    EXPECT_FALSE(take()) << "one a day";
    EXPECT_EQ(player->DailyBonus->CurrentDay(), 3) << "the run goes on";
}

TEST_F(DailyBonusTest, ARunWhoseDayALaterLibraryLacksGivesWayToTheNext) {
    // The player has taken day one and stands at day two. The first library has the same run
    // without that day, the second has no run of that id, and either way the first day of the next
    // run, 1 gem, must follow.
    for (const auto& later : {Presents(1, true), Presents(2)}) {
        libraries.Load(Presents());
        player->SetData({});
        Run(0.2f);
        player->DailyBonus->PickupBonus(false);
        clock->now += 2 * DAY;
        Run(0.2f);
        Open(); // it must outlive that
        libraries.Load(later);
        player->SetData(player->GetData());
        Run(2);
        EXPECT_FALSE(windows->HasOpenedWindows());
        const int before = Gems();
        Ui::Window& window = Open();
        TapOn(window, "Take");
        TapRewards();
        EXPECT_EQ(Gems(), before + 1);
        // A run of one day closes its window when it ends and a run of three leaves it open; this
        // serves both.
        windows->CloseAllWindows(false);
        Run(2);
    }
}

TEST_F(DailyBonusTest, AFilmDoublesTheDayAndAFailedOneLeavesItThere) {
    const int before = Gems();
    Ui::Window& window = Open();
    // SkipAds gives no reward for the film, so the day must stay untaken for the second try, which
    // gives 2 * 1.
    TapOn(window, "Twice");
    Run(1);
    EXPECT_EQ(Gems(), before);
    player->Ads->SwitcherState = Ads::AlwaysSuccess;
    TapOn(window, "Twice");
    TapRewards();
    EXPECT_EQ(Gems(), before + 2);
    window.Close();
    Run(2);
    EXPECT_EQ(ends, 1) << "nothing is locked any more";
}

TEST_F(DailyBonusTest, ADayThatCouldBeTakenIsNotLostWhenTheRunEnds) {
    // None means that no film is started and the run is ended directly under the open window. In
    // the other two passes it ends while the film's result is being reported. A failed film still
    // leaves the plain day, 1 gem, and a good one gives 2.
    for (const auto& [film, gems] : {std::pair{Ads::None, 1}, {Ads::SkipAds, 1}, {Ads::AlwaysSuccess, 2}}) {
        SCOPED_TRACE(static_cast<int>(film));
        const int before = Gems();
        ends = 0;
        player->Ads->SwitcherState = film == Ads::None ? Ads::SkipAds : film;
        Ui::Window& window = Open();
        const auto ending = player->Ads->OnAdResult.Subscribe(
            [this](const GameAdsController::Report&, const ShowAdResult&) { player->DailyBonus->DebugComplete(); });
        if (film == Ads::None) player->DailyBonus->DebugComplete();
        else TapOn(window, "Twice");
        TapRewards();
        EXPECT_EQ(Gems(), before + gems);
        EXPECT_EQ(ends, 1);
        EXPECT_FALSE(windows->HasOpenedWindows());
        EXPECT_EQ(player->DailyBonus->CurrentDay(), 1) << "the next run begins with its first day";
        clock->now += 2 * DAY;
        Run(0.2f);
    }
}

} // namespace Quillmont::Game
