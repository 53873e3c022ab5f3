/*
 * Plays a seven-day battle pass and its furniture event through shifts of the device's clock and
 * checks what the player keeps, loses and is owed. The fixture loads the libraries, sets the
 * bundles, starts a simulated game and plays two days, so a test begins with about five days left,
 * 300 tokens and one collected piece. Time then goes on either in the running game or by a shift
 * of the clock between an end and a new start.
 */
#include "game/debug/play/EmptyLibrary.h"
#include "game/debug/play/SimulatedGame.h"
#include "game/debug/play/UnsteadyBundles.h"
#include "game/player/PlayerFixture.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/events/BattlePassDecorEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/passes/BattlePassController.h"

using namespace Quillmont;
using namespace Quillmont::Game;

namespace {

constexpr int DAY = 86400, TOKENS = 300, OF_PASS = 1, OF_CHEST = 10;

/// A short pass of a week with one present, and three pieces of furniture for tokens, each with a chest. No server.
class DecorEventTimesTest : public PlayerTest {
protected:
    DecorEventTimesTest() {
        library = MakeEmptyLibrary({{"bundle", R"([{"id": 1}])"},
                                    {"bank", R"([{"id": 1}])"},
                                    {"decor", R"([{"id": 1, "scenePath": "sofa"}])"}});
        BattlePassLibItem& pass = library->battlepass->emplace_back();
        pass.id = pass.uiBundle = pass.artBundle = pass.priceUnlock = 1;
        pass.battlepassData.type = "short";
        // Day and month, here the whole year, so that the seven days below are what ends the pass.
        pass.battlepassData.begin = {1, 1};
        pass.battlepassData.end = {31, 12};
        pass.battlepassData.durationInDays = 7;
        pass.rewardsByStep = {{.price = 0, .free = Coins(OF_PASS), .paid = {}, .promo = {}}};
        EventLibItem& event = library->event->emplace_back();
        event.id = event.uiBundle = event.artBundle = event.event.battlePassType = 1;
        event.event.type = "battlePassDecorEvent";
        for (int id = 1; id <= 3; ++id) {
            DecorSkinLibItem& skin = library->decorSkins->emplace_back();
            skin.id = id;
            skin.decorId = 1;
            skin.systemId = std::to_string(id);
            // A piece and its chest are added in the same turn, so both lists have the same order
            // and length.
            event.event.decors.push_back({id, {}});
            event.arrayDrop.push_back({Coins(OF_CHEST)});
        }
        LibraryList::Instance().LoadData(*library);
        const auto bundles = std::make_shared<UnsteadyBundles>();
        bundles->areThere = true;
        IBundles::Set(bundles);
        game.emplace(false);
        game->Start();
        Wait(2 * DAY);
        Player::Get().Money->ChangeMoneyDatas(CurrencyLibrary::BP_TOKEN_ID, TOKENS);
        Drops(Drops::Items{DropItem::DecorSkin(1)}).ApplyDrops(true);
        Event().OnDecorCollect(); // the first chest is due
    }
    // The game goes first, while the bundles and libraries it was started with are still set.
    ~DecorEventTimesTest() override {
        game.reset();
        IBundles::Set(nullptr);
        LibraryList::Instance().ClearData();
    }

    static std::vector<DropData> Coins(int count) {
        return Drops::CreateMoneyDrop(count, 0, 0, 0, 0).GetAllDropDatas();
    }
    static BattlePassDecorEventController& Event() { return Player::Get().Events->BattlePassDecorEvent(); }
    static int CountTokens() { return Player::Get().Money->GetCurrencyCount(CurrencyLibrary::BP_TOKEN_ID); }
    // The pass gives 1 coin and a chest 10, so the sum tells what is missing: 1 means no chest, 10
    // no pass reward, 11 both.
    static int CountOwed() {
        int sum = 0;
        for (const DropData& drop : Player::Get().BattlePasses->GetPendingBattlePassDrops())
            sum += drop.GetCurrencyCount(CurrencyLibrary::SOFT_ID);
        return sum;
    }
    void Wait(int seconds) {
        game->Pass(seconds);
        for (int i = 0; i < 3; ++i) game->Settle();
    }
    // The shift is relative to the clock as it stands: a call with -4 days is undone by one with
    // +4 days. The minute afterwards lets the new run notice the time.
    void StartWithClockShiftedBy(int seconds) {
        game->End();
        game->ShiftDeviceClock(seconds);
        game->Start();
        Wait(60);
    }

    std::shared_ptr<LibrariesData> library;
    std::optional<SimulatedGame> game;
};

} // namespace

TEST_F(DecorEventTimesTest, AClockThatWasSetBackTakesNeitherThePassNorItsFurniture) {
    for (const int wrong : {-4 * DAY, -40 * DAY}) {
        SCOPED_TRACE(wrong);
        StartWithClockShiftedBy(wrong);
        EXPECT_TRUE(Event().IsReadyToShow());
        // Five days were left, so plain subtraction would give 9 or 45 days with the clock set
        // back. The time left must not exceed the length of the pass.
        EXPECT_LE(Event().GetLeftTime(), 7 * DAY);
        StartWithClockShiftedBy(-wrong);
        EXPECT_TRUE(Event().IsReadyToShow());
        EXPECT_NEAR(Event().GetLeftTime(), 5 * DAY, 600);
        EXPECT_EQ(CountTokens(), TOKENS);
        EXPECT_TRUE(Event().CanGetChest());
    }
}

/// The pass and its furniture begin anew together.
TEST_F(DecorEventTimesTest, AClockThatWasAheadKeepsNeitherForLong) {
    StartWithClockShiftedBy(-40 * DAY);
    Wait(DAY);
    EXPECT_TRUE(Event().IsReadyToShow());
    // A day has already gone by since the start, yet seven are left: the new begin lies near the
    // end of that day, and the tokens live through it.
    EXPECT_NEAR(Event().GetLeftTime(), 7 * DAY, 600);
    EXPECT_EQ(CountTokens(), TOKENS);
    Wait(7 * DAY);
    EXPECT_FALSE(Event().IsReadyToShow());
    EXPECT_EQ(CountTokens(), 0);
}

TEST_F(DecorEventTimesTest, AChestThatIsDueWhenThePassEndsComesWithWhatThePassOwes) {
    // Six days more make eight of seven, so the pass ends in the running game. The second turn
    // goes on from there and only restarts: the debt must be neither lost nor doubled.
    for (const bool isRunning : {true, false}) {
        SCOPED_TRACE(isRunning);
        if (isRunning) Wait(6 * DAY);
        else StartWithClockShiftedBy(0);
        EXPECT_EQ(CountOwed(), OF_PASS + OF_CHEST);
    }
}

TEST_F(DecorEventTimesTest, AChestComesAlsoWhenThePassEndsWhileTheGameIsClosed) {
    StartWithClockShiftedBy(6 * DAY);
    EXPECT_EQ(CountOwed(), OF_PASS + OF_CHEST);
}
