/*
 * Plays battle passes through days, restarts, changed libraries and wrong clocks, and checks that
 * nothing is lost and nothing is given twice. A SimulatedGame is started, settled, ended and moved
 * in time, while the library and the hooks for bundles, consent and films are set by the tests. A
 * restart may bring another Player, so passes are looked up again through Player::Get after it.
 * Hooks and libraries are shared by the whole process and are therefore cleared once the game is
 * gone.
 */
#include "game/debug/play/EmptyLibrary.h"
#include "game/debug/play/PassPlay.h"
#include "game/player/IPlayerGame.h"
#include "game/player/PlayerFixture.h"
#include "game/player/economy/Purchase.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/passes/BattlePassController.h"
#include "game/services/analytics/MetaRecords.h"

using namespace Quillmont;
using namespace Quillmont::Game;

using BattlePassTest = PlayerTest;

TEST_F(BattlePassTest, ReportsNameThePassesThatRun) {
    PassPlay play(1);
    const auto passes = [] { return Player::Get().BattlePasses->ActivePasses(); }; // the game restarts meanwhile
    // Stops on the first day with a running pass, so that the report below has something to name.
    for (int day = 0; day < 60 && passes().empty(); ++day) play.PlayDay();
    const Records::MetaData report = Records::TownMeta();
    ASSERT_FALSE(passes().empty());
    for (const auto& pass : passes()) {
        // Short passes fill the bpw fields and the others the battlepass fields, so the type
        // decides which pair is compared.
        const bool isShort = pass->Type == BattlePassType::Short;
        EXPECT_EQ(isShort ? report.bpw_id : report.battlepass_id, static_cast<std::uint32_t>(pass->ID()));
        EXPECT_EQ(isShort ? report.bpw_level : report.battlepass_level,
                  static_cast<std::uint32_t>(pass->CurrentStage()));
    }
    TakeFaults(); // some of its passes are odd
}

TEST_F(BattlePassTest, EachRewardComesOnceWhateverHappens) {
    for (std::uint64_t seed = 1; seed <= 6; ++seed) {
        // Whatever fails while the days are played is printed with the seed that leads to it.
        SCOPED_TRACE(seed);
        PassPlay play(seed);
        for (int day = 0; day < 40; ++day) play.PlayDay();
    }
    TakeFaults();
}

/// The system may ask the player about advertisements before anybody knows of them.
TEST_F(BattlePassTest, APassThatEndedWhileTheGameWasClosedOwesWhatItSaysWithFilms) {
    // Keeps the question open until the test calls the answer, so the game can be watched while it
    // waits. The field is mutable because the request is const.
    struct LateConsent : IPlayerGame {
        void RequestConsent(const std::vector<std::string>&, Base::Action<bool> onDone) const override {
            answer = std::move(onDone);
        }
        mutable Base::Action<bool> answer;
    };
    struct Films : IPassGame {
        bool AreStepAdsPossible() override { return Player::Get().Ads; }
    };
    const auto coins = [](int count) { return Drops::CreateMoneyDrop(count, 0, 0, 0, 0).GetAllDropDatas(); };
    const auto library = MakeEmptyLibrary({{"bundle", R"([{"id": 1}])"}, {"bank", R"([{"id": 1}])"}});
    BattlePassLibItem& item = library->battlepass->emplace_back();
    item.id = item.uiBundle = item.artBundle = item.priceUnlock = item.battlepassData.durationInDays = 1;
    item.battlepassData.type = "base";
    // The only step costs nothing, so it is reached at once. It holds 1 coin for free and 10 that
    // belong to a film.
    item.rewardsByStep = {{.price = 0, .free = coins(1), .paid = {}, .promo = coins(10)}};
    LibraryList::Instance().LoadData(*library);
    const auto consent = std::make_shared<LateConsent>();
    IPlayerGame::Set(consent);
    IPassGame::Set(std::make_shared<Films>());
    const auto owed = [] { return Player::Get().BattlePasses->GetPendingBattlePassDrops().size(); };
    {
        SimulatedGame game;
        game.Start();
        consent->answer(true);
        game.Settle();
        ASSERT_TRUE(Player::Get().BattlePasses->Regular);
        game.End();
        // The pass lasts one day and the game stays closed for two, so it ends with nobody there.
        game.Pass(2 * 86400);
        game.Start();
        game.Settle();
        // The pass is over but stays until the question about advertisements is answered, and
        // closes only then.
        EXPECT_TRUE(Player::Get().BattlePasses->Regular);
        consent->answer(true);
        game.Settle();
        EXPECT_FALSE(Player::Get().BattlePasses->Regular);
        EXPECT_EQ(owed(), 0u) << "nobody has watched the film";
    }
    // The game has already left its block here, so nothing still running loses its hooks or its
    // library.
    IPassGame::Set(nullptr);
    IPlayerGame::Set(nullptr);
    LibraryList::Instance().ClearData();
}

namespace {

constexpr int DAY = 86400;

/// Passes of four weeks with one present each, and the pack that opens their golden line.
class PassesOfFourWeeks : public BattlePassTest {
protected:
    PassesOfFourWeeks() {
        library = MakeEmptyLibrary({{"bundle", R"([{"id": 1}])"}, {"bank", R"([{"id": 1, "type": 18}])"}});
        for (int id = 1; id <= 3; ++id) {
            BattlePassLibItem& item = library->battlepass->emplace_back();
            item.id = item.battlepassData.order = id;
            item.uiBundle = item.artBundle = item.priceUnlock = 1;
            item.battlepassData.type = "base";
            item.battlepassData.durationInDays = 28;
            item.rewardsByStep = {
                {.price = 0, .free = Drops::CreateMoneyDrop(1, 0, 0, 0, 0).GetAllDropDatas(), .paid = {}, .promo = {}}};
        }
        LibraryList::Instance().LoadData(*library);
        // Library and bundles are in place before the game starts, since the start already chooses
        // a pass from them.
        bundles->areThere = true;
        IBundles::Set(bundles);
        game.emplace();
        game->Start();
        game->Settle();
    }
    ~PassesOfFourWeeks() override {
        // The game goes first, because it still uses the bundles and the library.
        game.reset();
        IBundles::Set(nullptr);
        LibraryList::Instance().ClearData();
    }
    // Negative seconds set the clock back, as when a player corrects it.
    void ComeBackAfter(std::int64_t seconds) {
        game->End();
        game->Pass(seconds);
        game->Start();
        game->Settle();
    }
    // Needs a running regular pass. Ask again after each restart instead of keeping the reference.
    static BattlePass& Pass() { return *Player::Get().BattlePasses->Regular; }

    std::shared_ptr<LibrariesData> library;
    std::shared_ptr<UnsteadyBundles> bundles = std::make_shared<UnsteadyBundles>();
    std::optional<SimulatedGame> game;
};

} // namespace

TEST_F(PassesOfFourWeeks, AClockThatWasAheadTakesNothingAndStopsNothing) {
    ComeBackAfter(365 * DAY);
    const int id = Pass().ID();
    Pass().OnBoughtFromOffer();
    Pass().IncreaseTicketCount(70);
    ComeBackAfter(-365 * DAY);
    EXPECT_EQ(Pass().ID(), id);
    EXPECT_TRUE(Pass().IsPurchased());
    EXPECT_EQ(Pass().TicketsCount(), 70);
    // The pass began a year ahead, yet on the corrected clock it has its full 28 days and no more.
    // After 1 + 27 days it is still there, after two more it has gone.
    EXPECT_NEAR(Pass().TimeLeft(), 28 * DAY, 100);
    ComeBackAfter(DAY); // by now nobody doubts the clock
    ComeBackAfter(27 * DAY);
    EXPECT_EQ(Pass().ID(), id);
    ComeBackAfter(2 * DAY);
    EXPECT_NE(Pass().ID(), id);
}

/// Offers for the last days of a pass ask as soon as its pictures are there.
TEST_F(PassesOfFourWeeks, OneThatWaitsForItsPicturesKnowsItsTime) {
    bundles->areThere = false;
    ComeBackAfter(DAY);
    ComeBackAfter(DAY);
    EXPECT_FALSE(Pass().IsActive());
    // Waiting for pictures does not stop the time: 28 days less the 2 that passed leave 26.
    EXPECT_NEAR(Pass().TimeLeft(), 26 * DAY, 100);
}

/// The save numbers what was taken by its stage.
TEST_F(PassesOfFourWeeks, WhatIsLeftCanStillBeWonWhenALaterLibraryHasOtherStages) {
    struct Stages {
        int count, price;
    };
    const Drops coin = Drops::CreateMoneyDrop(1, 0, 0, 0, 0);
    // Gives each pass the same new stages while the game is closed, so a running pass never sees
    // them shift. The line is bought only if needed, as the purchase outlives the second change.
    const auto lay = [&](const Stages& stages) {
        game->End();
        for (BattlePassLibItem& item : *library->battlepass) {
            item.rewardsByStep.assign(
                static_cast<std::size_t>(stages.count),
                {.price = stages.price, .free = coin.GetAllDropDatas(), .paid = coin.GetAllDropDatas(), .promo = {}});
            item.mainPrize = {{.ticketPrices = 60, .drop = coin.GetAllDropDatas()}};
        }
        game->Start();
        game->Settle();
        if (!Pass().IsPurchased()) Pass().OnBoughtFromOffer();
    };
    // Tries both lines of each stage and then the big prize until it refuses. Refusals add 0, so
    // the sum counts only what was really given.
    const auto takeAll = [] {
        int taken = 0;
        for (int stage = 0; stage <= Pass().LastStage(); ++stage)
            for (const bool isFree : {true, false}) taken += Pass().AddCollectedItem(stage, isFree, false);
        while (Pass().GiveBigPrize()) ++taken;
        return taken;
    };
    for (const auto& [before, after] : {std::pair{Stages{30, 10}, Stages{16, 50}}, {Stages{8, 10}, Stages{15, 50}}}) {
        SCOPED_TRACE(before.count);
        lay(before);
        Pass().IncreaseTicketCount(500 - Pass().TicketsCount());
        takeAll();
        lay(after);
        const int reached = Pass().CurrentStage();
        // Say stage 9 is reached, which makes 10 stages. After 30 earlier ones, 10 - 30 is cut to
        // 0, as all of them were taken before. After 8 earlier ones two stages are new, and both
        // lines give 4.
        EXPECT_EQ(takeAll(), 2 * std::max(reached + 1 - before.count, 0)) << "nothing comes twice";
        Pass().IncreaseTicketCount(Pass().MaxTicketsCount() - Pass().TicketsCount());
        // Full tickets open the stages after the reached one, two rewards each, and the 1 is the
        // big prize. From stage 9 to a last stage 14 that makes 2 * 5 + 1 = 11.
        EXPECT_EQ(takeAll(), 2 * (Pass().LastStage() - reached) + 1);
        game->End();
        game->Pass(60 * DAY); // another pass
        game->Start();
        game->Settle();
    }
}

TEST_F(PassesOfFourWeeks, APassThatOneLibraryLeavesOutGoesOnWithTheNext) {
    const int id = Pass().ID();
    Pass().OnBoughtFromOffer();
    Pass().IncreaseTicketCount(70);
    const auto comeBackWith = [this](LibrariesData& next, int days) {
        game->End();
        LibraryList::Instance().LoadData(next);
        game->Pass(days * DAY);
        game->Start();
        game->Settle();
    };
    // A copy by way of JSON, so that erasing the pass leaves it in the first library, which is
    // needed again.
    const auto without = LibrariesData::TryParse(Base::ToJson(*library));
    std::erase_if(*without->battlepass, [id](const auto& item) { return item.id == id; });
    comeBackWith(*without, 1);
    // Two other passes are in the library, but none of them takes the place while the missing one
    // still has time.
    EXPECT_FALSE(Player::Get().BattlePasses->Regular);
    comeBackWith(*library, 1);
    ASSERT_EQ(Pass().ID(), id);
    EXPECT_TRUE(Pass().IsPurchased());
    EXPECT_EQ(Pass().TicketsCount(), 70);
    comeBackWith(*without, 27);
    // The days without the pass count as well: 1 + 1 + 27 = 29, more than its 28.
    EXPECT_NE(Pass().ID(), id) << "its time is over";
}

TEST_F(PassesOfFourWeeks, APassOfAClockThatWasAheadIsNotWaitedForWhenALaterLibraryLeavesItOut) {
    ComeBackAfter(365 * DAY);
    std::erase_if(*library->battlepass, [id = Pass().ID()](const auto& item) { return item.id == id; });
    game->End();
    LibraryList::Instance().LoadData(*library);
    ComeBackAfter(-365 * DAY);
    // By the corrected clock the missing pass lies far ahead, and waiting for it would leave the
    // player without any pass.
    EXPECT_TRUE(Player::Get().BattlePasses->Regular);
}

TEST_F(PassesOfFourWeeks, APaymentThatIsFinishedAfterAnotherStartOpensTheGoldenLineOnce) {
    ComeBackAfter(DAY);
    const BankLibItem& pack = *BankLibrary::Get().GetItem(1);
    Purchase::OfPack(pack, "later").Buy();
    EXPECT_TRUE(Pass().IsPurchased());
    // The save must hold the purchase at once, before the game is ended.
    EXPECT_TRUE(Stored()->battlePass.regularBattlePass->isPurchased);
    Purchase::OfPack(pack, "later").Buy();
    EXPECT_EQ(TakeFaults().size(), 1u) << "nobody learns that this money is to be given back";
}

TEST_F(PassesOfFourWeeks, WhoeverWatchesHearsThatTheLastRewardHasEndedIt) {
    const auto pass = Player::Get().BattlePasses->Regular;
    // Starts at -1, so that a 0 can only have come from the update.
    int left = -1;
    const auto watching = pass->OnUpdate.Subscribe([&left](int seconds) { left = seconds; });
    ASSERT_TRUE(pass->AddCollectedItem(0, true, false));
    EXPECT_EQ(pass->State(), BattlePassState::Complete);
    EXPECT_EQ(left, 0);
    EXPECT_EQ(pass->TimeLeft(), 0);
}
