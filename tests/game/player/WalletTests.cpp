/*
 * Checks the player's economy: lives, boosts, money, rewards, prices, win streaks, level
 * statistics and watched ads. Time comes from a clock that only the tests move, so hours pass in
 * one call and a restart can fall between any two steps. For much of it there are two counts, the
 * real one, which changes at once, and the shown one, which follows as rewards arrive on the
 * screen. Several tests make sure that both end up equal and that nothing is paid twice.
 */
#include "base/Random.h"
#include "game/player/PlayerFixture.h"
#include "game/player/economy/AdsPriceController.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/DropController.h"
#include "game/player/economy/DropKinds.h"
#include "game/player/economy/IEconomyGame.h"
#include "game/player/economy/IEconomyLog.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/economy/UIDropData.h"
#include "game/player/economy/WinStreakController.h"
#include "platform/AllocationCount.h"

using namespace Quillmont;
using namespace Quillmont::Game;

namespace {

// Seconds until a life comes back. It must equal autoIncrementTime in the fixture's library.
constexpr int PERIOD = 1800;

// Both times are in seconds. A server time of 0 means that it is not known, and the device's
// clock, which the player can change, is all there is.
class Clock final : public IGameClock {
public:
    std::int64_t Now() const override { return device; }
    std::int64_t ServerNow() const override { return server; }
    std::int64_t device = 1'000'000, server = 1'000'000;
};

// Keeps each reported change as its place and number of lives. The interface's method is const,
// hence the mutable list.
class Log final : public IEconomyLog {
public:
    void DropChanged(const Change& change) const override {
        lines.push_back(std::string(change.place) + " " + std::to_string(change.life));
    }
    mutable std::vector<std::string> lines;
};

} // namespace

class WalletTest : public PlayerTest {
protected:
    WalletTest() {
        Load(R"({"control":{"client":{"lives":{"max":5,"autoIncrementTime":1800},
            "winStreak":{"enabled":true,"minLevel":2,"hasSoftFactor":true}}},
            "boost":[{"id":7,"properties":[{"value":5,"field":"turns"}]}]})");
        // Clock and log are set before the player starts. The two frames let the start settle, and
        // what it logged is thrown away, so a test sees only its own lines.
        IGameClock::Set(clock);
        IEconomyLog::Set(log);
        StartPlayer();
        Frames(2);
        log->lines.clear();
    }
    ~WalletTest() override {
        IGameClock::Set(nullptr);
        IEconomyLog::Set(nullptr);
    }
    void Pass(int seconds) {
        clock->device += seconds;
        // An unknown server time stays unknown instead of turning into a small number that looks
        // like a real one.
        if (clock->server) clock->server += seconds;
        Frames(1);
    }
    // The player is built anew, so references to its controllers or data taken before this call
    // must not be used after it. The clock goes on unchanged.
    void Restart() {
        player->Dispose();
        Kill();
        StartPlayer();
    }

    std::shared_ptr<Clock> clock = std::make_shared<Clock>();
    std::shared_ptr<Log> log = std::make_shared<Log>();
};

TEST_F(WalletTest, LivesComeBackOneByOne) {
    LiveController& lives = *player->Lives;
    EXPECT_EQ(lives.Count(), 5);
    lives.ChangeLiveDatas(-2, false);
    // Two of five lives are lost, and the count starts with a whole period. One second before its
    // end there are still 3, then 4. Later half a period passes with full lives, and the next loss
    // must again wait 1800 seconds, not 900.
    EXPECT_EQ(lives.GetTimeToAutoIncrement(false), PERIOD);
    Pass(PERIOD - 1);
    EXPECT_EQ(lives.Count(), 3);
    Pass(1);
    EXPECT_EQ(lives.Count(), 4);
    EXPECT_EQ(lives.FakeCount(), 4);
    EXPECT_EQ(log->lines, std::vector<std::string>{"lives_restore_online 1"});
    Pass(10 * PERIOD);
    EXPECT_TRUE(lives.IsFull());
    Pass(PERIOD / 2);
    lives.ChangeLiveDatas(-1, false);
    EXPECT_EQ(lives.GetTimeToAutoIncrement(false), PERIOD); // counted from when the life was lost
}

TEST_F(WalletTest, LivesAreTheSameHoweverOftenTheGameStarts) {
    Base::Random random(5);
    for (int round = 0; round < 10; ++round) {
        // Filling up and then losing all five starts a new count at zero, so the expected number
        // depends only on the time since then: 4000 seconds make 4000 / 1800 = 2 lives, however
        // that time was cut up and however often the game was restarted.
        player->Lives->FillLives();
        player->Lives->ChangeLiveDatas(-5, false);
        for (int passed = 0; passed < 6 * PERIOD;) {
            const int step = random.Range(1, PERIOD);
            passed += step;
            Pass(step);
            if (random.Range(0, 3) == 0) Restart();
            ASSERT_EQ(player->Lives->Count(), std::min(passed / PERIOD, 5));
            ASSERT_EQ(player->Lives->FakeCount(), player->Lives->Count());
        }
    }
}

TEST_F(WalletTest, InfiniteLivesEndAndTheNextLossTakesItsWholeTime) {
    LiveController& lives = *player->Lives;
    lives.ChangeLiveDatas(-3, false);
    // The two hours add up to 120 minutes. While they last the lives count as full, and reserving
    // one takes nothing.
    lives.AddInfiniteLives(3600);
    lives.AddInfiniteLives(3600);
    EXPECT_EQ(lives.GetInfinityLiveDurationInMinutes(), 120);
    EXPECT_TRUE(lives.IsFull());
    lives.ReserveLife();
    EXPECT_FALSE(lives.HasReservedLife());
    lives.UnreserveLife(true);
    EXPECT_EQ(lives.Count(), 5);
    // 8000 seconds pass, 800 more than the 7200 bought. Those 800 must not be credited to the life
    // lost next, which needs its whole period.
    for (int i = 0; i < 8; ++i) Pass(1000);
    EXPECT_FALSE(lives.IsInfinite());
    lives.ChangeLiveDatas(-1, false);
    Pass(PERIOD - 1);
    EXPECT_EQ(lives.Count(), 4);
    Pass(1);
    EXPECT_EQ(lives.Count(), 5);
}

TEST_F(WalletTest, AClockThatWasAheadHoldsNoLifeBack) {
    player->Lives->FillLives();
    // The lives are lost while the clock is ahead by 1,000,000 seconds, and then it is put right.
    // A return time kept from the wrong clock would lie that far in the future. After one period
    // there must be 3 + 1 = 4, with a server time to go by and, below, without one.
    clock->server = 0;
    clock->device += 1'000'000; // set by the player
    player->Lives->ChangeLiveDatas(-2, false);
    clock->device -= 1'000'000;
    clock->server = clock->device;
    Frames(1);
    Pass(PERIOD);
    EXPECT_EQ(player->Lives->Count(), 4);

    clock->server = 0; // nobody knows the time better
    clock->device += 1'000'000;
    player->Lives->FillLives();
    player->Lives->ChangeLiveDatas(-2, false);
    clock->device -= 1'000'000;
    Frames(1);
    Pass(PERIOD);
    EXPECT_EQ(player->Lives->Count(), 4);
}

TEST_F(WalletTest, MoreLivesAtMostTakeTheirTime) {
    // A long time at full lives is no credit. When the maximum rises to 8 the count stays at 5 and
    // grows by one after a whole period. Lowering it to 3 cuts the count at once.
    Pass(100 * PERIOD);
    player->Lives->ChangeLivesMaxCount(8);
    Frames(1);
    EXPECT_EQ(player->Lives->Count(), 5);
    Pass(PERIOD);
    EXPECT_EQ(player->Lives->Count(), 6);
    player->Lives->ChangeLivesMaxCount(3);
    EXPECT_EQ(player->Lives->Count(), 3);
}

TEST_F(WalletTest, UnlimitedBoostsEnd) {
    BoostsController& boosts = *player->Boosts;
    boosts.ChangeBoostData(3, 2, false);
    boosts.AddUnlimitedBoost(3, 600);
    boosts.AddUnlimitedBoost(1, 300);
    // Times add up: 300 + 600 seconds are 15 minutes. After 700 seconds boost 3 has ended and
    // boost 1 is still running.
    boosts.AddUnlimitedBoost(1, 600);
    EXPECT_EQ(boosts.GetUnlimitedBoostDurationInMinutes(1), 15);
    Pass(700);
    Frames(60);
    EXPECT_TRUE(boosts.IsUnlimited());
    EXPECT_FALSE(boosts.GetUnlimitedBoost(3)->unlimited);
    int ends = 0;
    boosts.OnUnlimitedDisable.Add([&] { ++ends; });
    Pass(200);
    Frames(60);
    EXPECT_EQ(ends, 1);
    // Boost 3 keeps its two counted pieces. Boost 1 had nothing but its time, and leaves no entry
    // in the save.
    EXPECT_EQ(player->GetData().boostData.boosts, (std::vector<Save::BoostItem>{{3, 2}}));
}

TEST_F(WalletTest, WhoHearsThatUnlimitedBoostsEndMayAskForThem) {
    BoostsController& boosts = *player->Boosts;
    boosts.ChangeBoostData(3, 2, false);
    boosts.AddUnlimitedBoost(3, 600);
    int count = 0;
    // The listener calls back into the controller while Clear is still at work, and must find the
    // two counted boosts there.
    boosts.OnUnlimitedDisable.Add([&] { count = boosts.GetBoostCount(3); });
    boosts.Clear();
    EXPECT_EQ(count, 2);
}

TEST_F(WalletTest, WhateverIsWonIsThePlayers) {
    struct Tokens final : IEconomyGame {
        void ChangeTokenMultipliers(const std::vector<DropItem>& items) const override { areMore |= !items.empty(); }
        mutable bool areMore = false;
    };
    Kill();
    // The loop below gives out id 4 for whatever kind comes, so the libraries need a decor skin
    // and an npc skin with that number.
    Load(R"({"control":{"client":{"lives":{"max":5}}},"decor":[{"id":1,"scenePath":"sofa"}],
        "decorSkins":[{"id":4,"decorId":1,"systemId":"Var_4"}],"npc":[{"id":1}],"npcSkins":[{"id":4,"npc":1}]})");
    StartPlayer();
    const auto tokens = std::make_shared<Tokens>();
    IEconomyGame::Set(tokens);
    player->Lives->ChangeLiveDatas(-1, false);
    // Goes through all registered kinds, so a new one is covered without a change here. Each must
    // leave a trace in the save or, for kinds that live elsewhere, in the token multipliers. Its
    // part must also be known to ApplyDropPart.
    for (const DropKind& kind : DropKind::All()) {
        const Save::PlayerData before = player->GetData();
        const DropItem item{kind.type, 4, 4};
        const int flight = player->Drop->ApplyAnimatedDrop(Drops(Drops::Items{item}));
        EXPECT_TRUE(player->GetData() != before || std::exchange(tokens->areMore, false)) << kind.part;
        EXPECT_NO_THROW(player->Drop->ApplyDropPart(item, flight)) << kind.part;
    }
    IEconomyGame::Set(nullptr);
}

TEST_F(WalletTest, WhatIsOwnedIsPaidOutOnceInRealAndInShownMoney) {
    Kill();
    Load(R"({"control":{"client":{"lives":{"max":5}}},"decor":[{"id":1,"scenePath":"sofa"}],
        "decorSkins":[{"id":4,"decorId":1,"systemId":"Var_4"},{"id":5,"decorId":1,"systemId":"Var_5",
            "paidSettings":{"isPaid":true,"paidData":{"paidMethod":{"type":"coins","data":{"count":90}}}}}],
        "npc":[{"id":1}],"npcSkins":[{"id":4,"npc":1,
            "paidSettings":{"isPaid":true,"paidData":{"paidMethod":{"type":"ads","data":{"count":3}}}}}]})");
    StartPlayer();
    // The number is what an owned thing is worth in hard currency: its price where that is in
    // coins, as the 90 of decor skin 5, and 40 for the one without a price and the one paid with
    // ads.
    const std::pair<DropItem, int> things[] = {
        {DropItem::DecorSkin(4), 40}, {DropItem::DecorSkin(5), 90}, {DropItem::WardrobeSkin(4), 40}};
    int has = 0;
    for (const auto& [thing, worth] : things) {
        const Drops reward(Drops::Items{thing, DropItem::Money(2, 5)});
        EXPECT_EQ(reward.WithoutOwned(), reward);
        // For the first thing, the first pass brings the skin and 5 coins. It is then owned, so
        // the second shows 5 + 40 = 45 coins in its place. The instant drop after the loop still
        // names the skin and must pay 45 as well, which makes 95.
        for (const int more : {5, 5 + worth}) { // the first time it is the thing that comes
            const Drops shown = reward.WithoutOwned();
            EXPECT_EQ(shown.GetMoneyDropByCurrencyId(2).value, more);
            const int flight = player->Drop->ApplyAnimatedDrop(more == 5 ? reward : shown);
            for (const DropItem& part : shown.GetAllDropItems()) player->Drop->ApplyDropPart(part, flight);
            // Closed by hand, because not every transaction ends when its parts have arrived.
            player->Drop->CloseTransaction(flight);
            EXPECT_EQ(player->Money->GetHardCount(), has += more);
        }
        player->Drop->ApplyInstantDrop(reward); // by somebody who shows the thing all the same
        EXPECT_EQ(player->Money->GetHardCount(), has += 5 + worth);
        EXPECT_EQ(player->Money->GetFakeHardCount(), has);
    }
}

TEST_F(WalletTest, TheScreenFollowsAsTheRewardArrives) {
    DropController& drop = *player->Drop;
    const int id = drop.ApplyAnimatedDrop(Drops(Drops::Items{DropItem::Money(1, 100)}));
    EXPECT_EQ(id, 0);
    // Rewards and prices number their transactions separately, so both begin with 0.
    EXPECT_EQ(player->Price->GetTransactionId({}), 0);
    EXPECT_EQ(player->Money->GetSoftCount(), 100);
    // The 100 coins are in the save at once, while the screen still shows 0, then 25, 50 and 75.
    // With the last part the transaction closes by itself.
    for (int shown = 0; shown < 100; shown += 25) {
        EXPECT_EQ(player->Money->GetFakeSoftCount(), shown);
        drop.ApplyDropPart(DropItem::Money(1, 25), id);
    }
    EXPECT_TRUE(drop.OpenTransactions().empty());
    EXPECT_EQ(player->Money->GetFakeSoftCount(), 100);

    const int endless = drop.ApplyAnimatedDrop(Drops(Drops::Items{DropItem::InfiniteLives(5), DropItem::Money(1, 1)}));
    drop.ApplyDropPart(DropItem::Money(1, 1), endless);
    drop.ApplyDropPart(DropItem::InfiniteLives(5), endless);
    // Unlimited lives keep their transaction open even after each part has arrived. It stays until
    // somebody closes it.
    EXPECT_EQ(drop.OpenTransactions().size(), 1u);
    EXPECT_THROW(drop.ApplyDropPart(DropItem{99, 1, 1}, endless), Base::Error);
}

TEST_F(WalletTest, MoreThanThereIsCannotBePaid) {
    player->Money->ChangeMoneyDatas(1, 20);
    Price price;
    price.moneyPriceItems = {PriceItem::Money(1, 30)};
    EXPECT_FALSE(player->Price->CheckCanPayPrice(price));
    // Paying does not check the price itself, so callers have to ask CheckCanPayPrice first. With
    // 20 coins and a price of 30 the real count stops at 0, while the shown one goes down to -10.
    player->Price->PayInstantPrice(price);
    EXPECT_EQ(player->Money->GetSoftCount(), 0);
    EXPECT_EQ(player->Money->GetFakeSoftCount(), -10);
}

TEST_F(WalletTest, AStreakDoublesTheRewardAndPaysItLater) {
    WinStreakController& streak = *player->WinStreak;
    for (int level = 1; level <= 7; ++level) { // the first does not count yet
        streak.LevelWin();
        player->Levels->FinishLevel(true);
    }
    EXPECT_EQ(streak.WinStreakLevel(), 5);
    EXPECT_TRUE(streak.NeedAddFactorDrop());
    // The extra 40 are paid at the next start, and the start after that must not pay them again.
    streak.SetLevelWinSoftDrop(40);
    Restart();
    EXPECT_EQ(player->Money->GetSoftCount(), 40);
    EXPECT_EQ(player->Money->GetFakeSoftCount(), 40);
    Restart();
    EXPECT_EQ(player->Money->GetSoftCount(), 40);
    // From here on the controllers are read through player, since the restarts have replaced the
    // one streak refers to. A level left before the first move doesn't cost the streak, but after
    // one turn the same loss sets it to 0.
    player->WinStreak->StartPlayLevel();
    player->WinStreak->LevelLose();
    EXPECT_EQ(player->WinStreak->WinStreakLevel(), 5); // no move was made
    player->WinStreak->OnTurnSpend();
    player->WinStreak->LevelLose();
    EXPECT_EQ(player->WinStreak->WinStreakLevel(), 0);
}

TEST_F(WalletTest, TilesOfTheBonusPhaseCountOnlyWhenItWasWatched) {
    LevelController& levels = *player->Levels;
    levels.AddGem(2, 3);
    levels.AddGem(6, 9);
    levels.OnMagicTimeStarted();
    // While logging is off, gems are held back. The 4 join the first 3 only with
    // LogTempStatistics, while the statistics without the bonus phase stay at 3. The nine gems of
    // kind 6 don't count as orange.
    levels.LoggingTilesIsAllowed = false;
    levels.AddGem(2, 4);
    EXPECT_EQ(levels.Statistics().purple_gem_collected, 3u);
    levels.LoggingTilesIsAllowed = true;
    levels.LogTempStatistics();
    EXPECT_EQ(levels.Statistics().purple_gem_collected, 7u);
    EXPECT_EQ(levels.StatisticsWithoutMagicTime().purple_gem_collected, 3u);
    EXPECT_EQ(levels.Statistics().orange_gem_collected, 0u);
}

TEST_F(WalletTest, WatchedAdsAreSavedUntilTheyHavePaid) {
    const auto& saved = player->GetData().adTransactions;
    auto item = player->AdsPrice->GetTransaction("bank_4", 3);
    auto sameItem = player->AdsPrice->GetTransaction("bank_4", 3);
    item.WatchAd();
    sameItem.WatchAd();
    // Both objects stand for one saved entry, so their ads add up to 2. Asking again with another
    // price keeps the saved 3.
    EXPECT_EQ(saved, (std::vector<Save::AdTransaction>{{"bank_4", 3, 2}}));
    EXPECT_EQ(player->AdsPrice->GetTransaction("bank_4", 9).Price(), 3);
    // A temporary transaction goes on from the saved count, so one more ad completes it at 3, but
    // it writes nothing back.
    auto temporary = player->AdsPrice->GetTransaction("bank_4", 3, false, true);
    temporary.WatchAd();
    EXPECT_TRUE(temporary.Complete());
    EXPECT_EQ(saved[0].watchedAds, 2);
    Restart();
    // Fetched anew, as the old object and the reference to the saved list belong to the player
    // from before the restart. The third ad completes it and clears the entry, and a fourth is not
    // counted.
    item = player->AdsPrice->GetTransaction("bank_4", 3);
    EXPECT_TRUE(item.AlmostComplete());
    item.WatchAd();
    item.WatchAd();
    EXPECT_EQ(item.WatchedAds(), 3);
    EXPECT_TRUE(player->GetData().adTransactions.empty());
    EXPECT_EQ(player->AdsPrice->GetTransaction("bank_4", 3).WatchedAds(), 0);
    EXPECT_EQ(AdsPriceController::GetId(12, -4), "bp_12_-4");
}

TEST_F(WalletTest, RewardsHaveLabels) {
    Drops drops = Drops::CreateMoneyDrop(20, 0, 20, 0, 0);
    drops.AddBoostDrop(DropItem::Boost(7, 1));
    std::string labels;
    for (const UIDropData& drop : ToUIDrops(drops)) labels += drop.label + " ";
    // The boost shows the 5 turns from its library entry, not the single piece won. Parts of the
    // money drop that are 0 get no label, so a drop of zeros gives an empty list.
    EXPECT_EQ(labels, "20 x20 x5 ");
    EXPECT_TRUE(ToUIDrops(Drops::CreateMoneyDrop(0, 0, 0, 0, 0)).empty());
}

TEST_F(WalletTest, AFrameWithoutAnEventAllocatesNothing) {
    player->Lives->ChangeLiveDatas(-2, false);
    player->Boosts->AddUnlimitedBoost(1, 6000);
    // Lives and a boost are both counting down, so the timers are part of what is measured. The
    // first hundred frames take up one-time allocations, and the clock stands still, so nothing
    // ends in the second hundred.
    Frames(100);
    const std::size_t before = AllocationCount();
    Frames(100);
    EXPECT_EQ(AllocationCount(), before);
}
