/*
 * Tests nine kinds of offer through their windows, the items beside the home and purchases made
 * with no window at all. Shop writes a library whose packs hold different amounts of gems, so a
 * sum tells which pack was given. The fixture loads it, starts the offers, waits for their bundles
 * and then fills the money box and wins three levels. Tests open windows with a callback that
 * counts in `ends`, because each opening has to report its end exactly once. The last test mixes
 * these actions at random and checks that nothing is left open or locked.
 */
#include "base/Random.h"
#include "game/meta/home/FeatureBundles.h"
#include "game/offers/CascadeSpecialOfferWindow.h"
#include "game/offers/GroupOfferWindows.h"
#include "game/offers/NpcSkinConversionSpecialOfferWindow.h"
#include "game/offers/OfferGame.h"
#include "game/offers/OfferSideItems.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/NpcController.h"
#include "game/player/offers/GrowingOffers.h"
#include "game/player/offers/SinglePackOffers.h"
#include "game/player/save/PlayerData.h"
#include "game/services/ads/GameAdsController.h"
#include "game/shell/windows/OfferWindows.h"
#include "game/ui/HomeChain.h"
#include "game/ui/HudFixture.h"
#include "game/ui/rewards/DropPictures.h"
#include "game/ui/rewards/RewardOverlay.h"
#include "platform/net/Reachability.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

/// The small story with an offer of each kind. Two of them may cost films instead.
std::string Shop(bool hasFilms = false) {
    constexpr const char* MORE = R"({
        "npc":[{"id":1}],"npcSkins":[{"id":1,"npc":1,"bundle":10}],
        "advTargeting":[{"id":1,"type":24,"maxViewCount":99,"order":1},{"id":2,"type":33,"maxViewCount":99,"order":1}],
        "bundle":[{"id":1,"title":"offer-money-box"},{"id":2,"title":"offer-piggy-bank"},{"id":3,"title":"offer-cascade"},
                  {"id":4,"title":"offer-double"},{"id":5,"title":"offer-triple"},
                  {"id":6,"title":"offer-away"},{"id":7,"title":"offer-helpers"},{"id":8,"title":"offer-beginner-coins"},{"id":9,"title":"offer-sunday"},
                  {"id":10,"title":"decor-lamp-1"}],
        "bankType":[{"id":7},{"id":16},{"id":24},{"id":27},{"id":33},{"id":49},{"id":50},{"id":51},{"id":52}]})";
    Base::Json shop = Base::Json::Parse(SMALL_STORY);
    const Base::Json more = Base::Json::Parse(MORE);
    for (const auto& [name, library] : more.Members()) shop.Set(name, library);
    // FILMS marks a place in the text. The part put there brings its own trailing comma, so the
    // JSON is valid with it and without it.
    shop.Set("control",
             Base::Json::Parse(Base::Replace(
                 R"({"client":{"lives":{"max":5,"autoIncrementTime":1800},
        "maxSlotsOffer":9,"admob":{"adUnitIdRewarded":"r"},"yandexmobile":{"adUnitIdRewarded":"r"},FILMS
        "piggyBank":{"firstCheckPoint":1,"secondCheckPoint":2,"lastCheckPoint":3}}})",
                 "FILMS", hasFilms ? R"("offersForAdsTargeting":[{"data":{"level":{"min":0,"max":99}}}],)" : "")));
    const auto number = [](const char* name, int value) {
        return std::string("\"") + name + "\":" + std::to_string(value);
    };
    // Closes the pack as well as its drop, so it has to come last in a pack. `more` takes further
    // entries for the drop, each beginning with a comma.
    const auto drop = [&](int count, const char* more = "") {
        return R"("drop":[{"id":1,"data":{"currency":[{"currencyID":2,)" + number("count", count) + "}]}}" + more +
               "]}";
    };
    std::string packs, gifts;
    // The packs share some numbers that tests rely on: adShowsPrice 3 is the count of films that
    // pay for one, and maxCurrency 300 is what two lots of 150 coins fill.
    const auto add = [&](int id, int type, int bundle, int gems, const char* more = "") {
        packs +=
            (packs.empty() ? "[{" : ",{") + number("id", id) + "," + number("type", type) + "," +
            number("bundle", bundle) +
            R"(,"usdPrice":1,"duration":90000,"cdShop":90000,"adShowsPrice":3,"minCurrency":100,"maxCurrency":300,)" +
            drop(gems, more);
    };
    add(1, 7, 1, 5);
    add(2, 52, 2, 700);
    add(3, 24, 6, 30);
    add(4, 33, 7, 40);
    add(5, 49, 8, 50);
    // Two packs of clothes, ids 6 and 7, so one is left when the other has been bought.
    for (int i = 0; i < 2; ++i) add(6 + i, 16, 9, 60, R"(,{"id":6,"data":{"wardrobeSkin":[{"wardrobe":1}]}})");
    for (int i = 0; i < 2; ++i) add(20 + i, 27, 4, 10 + i);
    // The counts run from 100 to 103. One pack is expected to give 103, and all together 101 + 102
    // + 103 = 306, without the 100 of the first.
    for (int i = 0; i < 4; ++i) add(30 + i, 50, 5, 100 + i);
    // Five packs of 100 and the seven gifts of 1 below make the twelve steps of the cascade, 507
    // gems in all.
    for (int i = 0; i < 5; ++i) add(10 + i, 51, 3, 100);
    for (int i = 0; i < 7; ++i) gifts += (i ? ",{" : "[{") + number("id", 100 + i) + R"(,"bundle":3,)" + drop(1);
    shop.Set("bank", Base::Json::Parse(packs + "]"));
    shop.Set("market", Base::Json::Parse(gifts + "]"));
    return shop.Write();
}

} // namespace

class OfferWindowTest : public HudTest {
protected:
    struct Kind {
        BankType type;
        Ui::Window* (*open)(Base::Action<> onClose);
    };
    // Tests walk through this table, look up a kind by its type or draw one at random.
    // WaitForBundles goes by it too, so an offer that is not listed is not waited for.
    static constexpr Kind KINDS[] = {
        {BankType::MoneyBox, [](Base::Action<> end) { return OpenMoneyBoxWindow(end, false); }},
        {BankType::PiggyBank, [](Base::Action<> end) { return OpenUnicornPiggyBankWindow(end, false); }},
        {BankType::Cascade, [](Base::Action<> end) { return OpenCascadeSpecialWindow(end, false); }},
        {BankType::NpcSkinConversion,
         [](Base::Action<> end) {
             return OpenNpcSkinConversionSpecialOfferWindow(BankType::NpcSkinConversion, end, false, false);
         }},
        {BankType::AFK, [](Base::Action<> end) { return OpenAfkSpecialOfferWindow(end, false); }},
        {BankType::BoostsOffer, [](Base::Action<> end) { return OpenBoostsSpecialOfferWindow(end, false); }},
        {BankType::CoinsForBeginners,
         [](Base::Action<> end) { return OpenCoinsForBeginnersSpecialOfferWindow(end, false); }},
        {BankType::DoubleSpecialOffer, [](Base::Action<> end) { return OpenDoubleSpecialOfferWindow(end, false); }},
        {BankType::TripleSpecialOffer, [](Base::Action<> end) { return OpenTripleSpecialOfferWindow(end, false); }},
    };

    // The coins and wins are added once the offers have started and their bundles are there. The
    // money box then holds 150, between its bounds of 100 and 300, and the three wins match the
    // lastCheckPoint of 3.
    OfferWindowTest() {
        IBundles::Set(std::make_shared<FeatureBundles>());
        Reachability::SetForced(EReachability::Local);
        libraries.Load(Shop());
        player->SetData(player->GetData());
        player->SpecialOffers->DebugStart();
        WaitForBundles();
        Offer<MoneyBoxSpecialOfferController>(BankType::MoneyBox).AddCollectedCoinCount(150);
        for (int i = 0; i < 3; ++i) player->SpecialOffers->OnLevelWon();
    }
    ~OfferWindowTest() override {
        Reachability::SetForced(std::nullopt);
        IBundles::Set(nullptr);
    }

    void WaitForBundles() {
        const auto isReady = [this](BankType type) { return player->SpecialOffers->GetOffer(type)->IsReadyToShow(); };
        // Asks every offer again on each poll. A kind that is not ready in time is a failure that
        // does not stop the test.
        EXPECT_TRUE(WaitFor([&] { return std::ranges::all_of(KINDS, isReady, &Kind::type); }));
    }

    // T has to be the controller class that belongs to `type`, since the result is dereferenced at
    // once.
    template<class T>
    T& Offer(BankType type) {
        return *player->SpecialOffers->GetOffer<T>(type);
    }
    int Gems() const { return player->Money->GetHardCount(); }
    Base::Action<> CountEnd() {
        return Bind(this, [this] { ++ends; });
    }
    /// Shows what was bought until it has flown.
    void TapRewards() {
        // Time runs on even when the active overlay is no RewardOverlay, so others can finish by
        // themselves; 30 turns are the limit.
        for (int i = 0; i < 30 && hud->HasActiveOverlays(); ++i) {
            if (auto* overlay = layers[3]->Owner().FindInChildren<RewardOverlay>()) overlay->OnHideTriggered();
            Run(0.5f);
        }
    }
    Ui::BaseButton& Button(Ui::Window& window, const char* name) {
        return window.Owner().FindDescendant(name)->Get<Ui::BaseButton>();
    }

    // Checks the gems before the rewards are tapped away, because they count from the purchase and
    // not from the end of the flight. One purchase has to end both the offer and its window. It
    // compares `ends` with 1, so it can be used once in a test.
    void BuyOneOfThree(const char* button, int gems) {
        const int before = Gems();
        Ui::Window& window = *OpenTripleSpecialOfferWindow(CountEnd(), false);
        Run(2);
        Tap(*window.Owner().FindDescendant(button));
        Run(1);
        EXPECT_EQ(Gems(), before + gems);
        TapRewards();
        Run(2);
        EXPECT_EQ(ends, 1);
        EXPECT_FALSE(windows->HasOpenedWindows());
        EXPECT_TRUE(player->SpecialOffers->GetOffer(BankType::TripleSpecialOffer)->IsBought());
    }

    int ends = 0;
};

TEST_F(OfferWindowTest, WhoeverOpenedThemHearsOnceOfTheirEnd) {
    for (const auto& [type, open] : KINDS) {
        SCOPED_TRACE(static_cast<int>(type));
        ends = 0;
        // Closed before any time has run, so the callback has to come even for a window that has
        // had no time to appear.
        open(CountEnd())->Close();
        Run(2);
        EXPECT_EQ(ends, 1);
        // Nothing closes the window of the second opening: with its offer gone it has to end by
        // itself and still report.
        player->SpecialOffers->GetOffer(type)->ForceDeactivation();
        open(CountEnd());
        Run(3);
        EXPECT_EQ(ends, 2) << "it has nothing to sell any more";
        EXPECT_FALSE(windows->HasOpenedWindows());
    }
}

TEST_F(OfferWindowTest, ByThemselvesTheyComeWhenThereIsSomethingNewToSee) {
    IOfferGame::Set(std::make_shared<OfferGame>());
    HomeChain chain;
    // Tells whether a window came, then closes it, so that the next try starts with none open.
    const auto comesHome = [&] {
        chain.TryShowOffer(BankType::MoneyBox, false, CountEnd());
        Run(2);
        const bool isShown = windows->HasOpenedWindows();
        windows->CloseAllWindows(false);
        Run(2);
        return isShown;
    };
    EXPECT_TRUE(comesHome());
    EXPECT_FALSE(comesHome());
    // 150 + 150 reaches the maxCurrency of 300, which is something new to show.
    Offer<MoneyBoxSpecialOfferController>(BankType::MoneyBox).AddCollectedCoinCount(150);
    EXPECT_TRUE(comesHome()) << "it is full now";
    // Three tries with two windows: the callback comes even when nothing is shown, or whoever
    // waits for it could not go on.
    EXPECT_EQ(ends, 3);
    IOfferGame::Set(nullptr);
}

TEST_F(OfferWindowTest, TheMoneyBoxIsBoughtOnceWithAllThatIsInIt) {
    const int before = Gems();
    Ui::Window& window = *OpenMoneyBoxWindow(CountEnd(), false);
    Run(2);
    Ui::BaseButton& buy = Button(window, "Buy");
    // Both taps fall before any time has run, and still one purchase may count: 150 collected
    // coins and the 5 of the pack make 155.
    Tap(buy.Owner());
    Tap(buy.Owner());
    EXPECT_EQ(Gems(), before + 155) << "it is the player's before it flies";
    EXPECT_EQ(ends, 0);
    Run(1);
    TapRewards();
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(Gems(), before + 155);
    EXPECT_TRUE(Offer<MoneyBoxSpecialOfferController>(BankType::MoneyBox).IsBought());
}

/// A store may answer when the window is long gone.
TEST_F(OfferWindowTest, AnOfferKnowsWhatWasSoldWithoutItsWindow) {
    for (const auto& [type, gems] : {std::pair{BankType::MoneyBox, 155},
                                     {BankType::PiggyBank, 700},
                                     {BankType::AFK, 30},
                                     {BankType::TripleSpecialOffer, 101 + 102 + 103}}) {
        SCOPED_TRACE(static_cast<int>(type));
        const int before = Gems();
        const auto& offer = *player->SpecialOffers->GetOffer(type);
        // Gems and IsBought are checked without running any time, so both have to be settled
        // within Buy itself. For the triple offer the main pack brings what the other three hold,
        // 306.
        Purchase::OfPack(*offer.CurrentMainBankItem(), "").Buy();
        EXPECT_EQ(Gems(), before + gems);
        EXPECT_TRUE(offer.IsBought());
    }
}

TEST_F(OfferWindowTest, TheMoneyBoxBesideTheHomeTellsWhatIsInIt) {
    const Ref<MoneyBoxSpecialOfferPanel> item =
        Assets::Find<Template>("MoneyBoxSpecialOfferPanel")->Instantiate<MoneyBoxSpecialOfferPanel>(canvas);
    // Looks the label up again at each call. It shows the 150 collected coins, without the 5 that
    // the pack adds when it is bought.
    const auto plate = [&] { return item->Owner().FindDescendant("Time")->FindInChildren<Label>(true)->Text(); };
    item->ActivateAndUpdateVisibilityAtPanel();
    EXPECT_EQ(plate(), "150");
    Offer<MoneyBoxSpecialOfferController>(BankType::MoneyBox).ForceDeactivation();
    Run(0.1f);
    EXPECT_FALSE(item->IsVisibleAtPanel());
}

TEST_F(OfferWindowTest, AGameThatBeginsWithoutTheNetworkShowsWhatWasOnSale) {
    struct Unanswered final : IGameClock {
        std::int64_t ServerNow() const override { return 0; }
    };
    struct Pictures final : IBundlePictures {
        void LoadSprite(const Core::BundleLibItem&, const std::string&, OnSprite onDone) override {
            onDone(Assets::Get<Sprite>("icon-gift"));
        }
    } pictures;
    // The clock without an answer and the missing network have to be in place before the data is
    // set, so that the offers are set up under those conditions.
    IGameClock::Set(std::make_shared<Unanswered>());
    Reachability::SetForced(EReachability::None);
    Save::PlayerData saved = player->GetData();
    // Id 3 is the AFK pack of Shop, the one whose item is expected below.
    saved.specialOfferData.lastActiveOffersMainBankIds = {3};
    player->SetData(std::move(saved));
    const Ref<AfkSpecialOfferItem> item =
        Assets::Find<Template>("AfkSpecialOfferItem")->Instantiate<AfkSpecialOfferItem>(canvas);
    // The comma makes each poll refresh the item first and then return whether it can be seen.
    EXPECT_TRUE(WaitFor([&item] { return item->ActivateAndUpdateVisibilityAtPanel(), item->IsVisibleAtPanel(); }));
    // Taken back here because the fixture's destructor leaves the clock alone.
    IGameClock::Set(nullptr);
}

/// One who lacks the network keeps the window, and can buy when it is back.
TEST_F(OfferWindowTest, OnePackIsBoughtWithTheNetworkAlone) {
    for (const auto& [type, gems] : {std::pair{BankType::AFK, 30},
                                     {BankType::BoostsOffer, 40},
                                     {BankType::CoinsForBeginners, 50},
                                     {BankType::NpcSkinConversion, 60}}) {
        SCOPED_TRACE(static_cast<int>(type));
        ends = 0;
        const int before = Gems();
        Ui::Window& window = *std::ranges::find(KINDS, type, &Kind::type)->open(CountEnd());
        Run(3);
        // The network goes after the window has opened, so it is the purchase that fails and not
        // the opening.
        Reachability::SetForced(EReachability::None);
        Tap(*window.Owner().FindDescendant("Buy"));
        Run(1);
        windows->CloseCurrent(true); // why nothing is sold
        Run(1);
        EXPECT_EQ(Gems(), before);
        // The message lay on top, so closing the current window took that one away. The offer's
        // own window is still open, its callback has not been called, and `window` can be used
        // again.
        EXPECT_EQ(ends, 0);
        Reachability::SetForced(EReachability::Local);
        Tap(*window.Owner().FindDescendant("Buy"));
        Run(1);
        TapRewards();
        Run(1);
        EXPECT_EQ(Gems(), before + gems);
        EXPECT_EQ(ends, 1);
        EXPECT_TRUE(player->SpecialOffers->GetOffer(type)->IsBought());
    }
}

/// Only one thing of a set has to be missing for it to be on offer.
TEST_F(OfferWindowTest, ClothesThatOneHasAreSeenAsWhatTheyBring) {
    // The skin in the library has id 1 and belongs to npc 1. Once the player has it, the window
    // must not contain an NpcSkinOfferPanelItem.
    player->Npc->AddPaidSkin(1, 1);
    Ui::Window& window = *OpenNpcSkinConversionSpecialOfferWindow(BankType::NpcSkinConversion, {}, false, false);
    Run(3);
    EXPECT_EQ(window.Owner().FindDescendant("Count")->Get<Label>().Text(), "100");
    EXPECT_FALSE(window.Owner().FindInChildren<NpcSkinOfferPanelItem>());
}

/// Whoever goes away in between finds them counted, and those that were skipped not.
TEST_F(OfferWindowTest, ThreeFilmsPayForWhatOthersBuy) {
    using Film = GameAdsController::AdsSwitcherStateType;
    IOfferGame::Set(std::make_shared<OfferGame>());
    // The constructor has started the offers from a shop without films. The new library therefore
    // needs fresh player data, ads that are set up again, a new start and another wait for the
    // bundles.
    libraries.Load(Shop(true));
    player->SetData(Save::PlayerData());
    player->Ads->Dispose();
    player->Ads->Init();
    player->SpecialOffers->DebugStart();
    WaitForBundles();
    for (const auto& [type, gems] : {std::pair{BankType::AFK, 30}, {BankType::NpcSkinConversion, 60}}) {
        SCOPED_TRACE(static_cast<int>(type));
        const Kind& kind = *std::ranges::find(KINDS, type, &Kind::type);
        const int before = Gems();
        ends = 0;
        Ref<Ui::Window> window = kind.open(CountEnd());
        Run(3);
        // This lambda and the next hold `window` by reference, so after the reopening they work on
        // the new window.
        const auto left = [&] { return window->Owner().FindDescendant("Watch")->FindDescendant("Count"); };
        const auto watch = [&](Film film) {
            player->Ads->SwitcherState = film;
            Tap(*window->Owner().FindDescendant("Watch"));
            Run(1);
        };
        watch(Film::AlwaysSuccess);
        watch(Film::SkipAds);
        // Of the two films one was watched to its end and one skipped, so 3 - 1 = 2 are left.
        EXPECT_EQ(left()->Get<Label>().Text(), "x2");
        window->Close();
        Run(2);
        // Checks the end of the first opening and clears the counter in one step, so the 1
        // expected further down belongs to the second opening alone.
        EXPECT_EQ(std::exchange(ends, 0), 1);
        window = kind.open(CountEnd());
        Run(3);
        EXPECT_EQ(left()->Get<Label>().Text(), "x2");
        watch(Film::AlwaysSuccess);
        // Two of the three films are paid by now, and nothing is given in part; the third brings
        // the whole pack.
        EXPECT_EQ(Gems(), before);
        watch(Film::AlwaysSuccess);
        EXPECT_EQ(Gems(), before + gems);
        TapRewards();
        Run(1);
        EXPECT_EQ(ends, 1);
        EXPECT_TRUE(player->SpecialOffers->GetOffer(type)->IsBought());
    }
    IOfferGame::Set(nullptr);
}

TEST_F(OfferWindowTest, AnotherPackOfClothesComesWithItsOwnWindow) {
    OfferGame game;
    auto& offer = Offer<NpcSkinConversionSpecialOfferController>(BankType::NpcSkinConversion);
    // Finds the window while it is open but returns it after it was closed, so the result serves
    // to compare windows and not to use them.
    const auto open = [&]() -> Ui::Window* {
        game.OpenWindow(offer, true, CountEnd());
        Run(2);
        Ui::Window* window = layers[2]->Owner().FindInChildren<NpcSkinConversionSpecialOfferWindow>();
        windows->CloseAllWindows(false);
        Run(2);
        return window;
    };
    // Unlike a plain pointer, a Ref can tell later that its window is gone.
    const Ref<Ui::Window> first = open();
    ASSERT_TRUE(first);
    // Closing has not destroyed the window: the same pack brings the same object back.
    EXPECT_EQ(open(), first.TryGet());
    // With pack 7 bought, pack 6 of the same type is left. The window made before must not be used
    // again, so `first` is empty after the next opening.
    offer.OnBought(7);
    open();
    EXPECT_FALSE(first);
    EXPECT_EQ(ends, 3);
}

TEST_F(OfferWindowTest, EachOfTwoSetsCanBeBought) {
    const int before = Gems();
    Ui::Window& window = *OpenDoubleSpecialOfferWindow(CountEnd(), false);
    Run(2);
    const auto sets = window.Owner().FindAllInChildren<SpecialOfferBuyItem>();
    ASSERT_EQ(sets.size(), 2u);
    // The second set goes first, which shows that their order does not matter. The window stays
    // while a set is left: `ends` is 0 after index 1 and 1 after index 0.
    for (const std::size_t bought : {1u, 0u}) {
        SceneObject& buy = *sets[bought]->Owner().FindDescendant("Buy");
        Tap(buy);
        Run(1);
        TapRewards();
        Run(1);
        Tap(buy); // nothing is sold twice
        EXPECT_EQ(ends, bought == 0);
    }
    EXPECT_EQ(Gems(), before + 10 + 11);
    EXPECT_FALSE(windows->HasOpenedWindows());
    EXPECT_TRUE(Offer<DoubleSpecialOfferController>(BankType::DoubleSpecialOffer).IsBought());
}

// Buy leads to the pack with 103 gems, and this one purchase is enough to close the offer of the
// others as well.
TEST_F(OfferWindowTest, OneOfThreePacksEndsTheirOffer) { BuyOneOfThree("Buy", 103); }
TEST_F(OfferWindowTest, AllThreePacksTogetherHoldWhatEachOfThemHolds) { BuyOneOfThree("All", 101 + 102 + 103); }

TEST_F(OfferWindowTest, StepsAreTakenOneAfterAnother) {
    const int before = Gems();
    OpenCascadeSpecialWindow(CountEnd(), false);
    Run(2);
    for (int step = 0; step < 12; ++step) {
        SCOPED_TRACE(step);
        // The window and its items are looked up again at every step, so that nothing found before
        // a purchase is used after it.
        ASSERT_TRUE(CascadeSpecialOfferWindow::CurrentInstance());
        const auto items = CascadeSpecialOfferWindow::CurrentInstance()->Owner().FindAllInChildren<CascadeItem>(true);
        ASSERT_EQ(items.size(), 12u);
        Tap(items[static_cast<std::size_t>(step)]->Button().Owner());
        Run(1);
        TapRewards();
        Run(2);
    }
    // 5 * 100 from the packs and 7 * 1 from the gifts.
    EXPECT_EQ(Gems(), before + 507);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(Offer<CascadeSpecialOfferController>(BankType::Cascade).IsBought());
}

/// Somebody who opens and closes, buys and refuses, loses the network and turns the phone, in any order.
TEST_F(OfferWindowTest, WhateverHappensEachOpeningEndsOnceAndNothingStaysLocked) {
    // The seed fixes the whole course of a round, and the trace names it, so a failure can be
    // played again. Windows and player data pass from one seed to the next, which is why each
    // round tidies up before its checks.
    for (std::uint64_t seed = 1; seed <= 8; ++seed) {
        SCOPED_TRACE(seed);
        Base::Random random(seed);
        // The upper bound of Range is left out, as the index must stay below the size. The items
        // must not be empty.
        const auto any = [&](const auto& items) {
            return items[static_cast<std::size_t>(random.Range(0, static_cast<int>(std::size(items))))];
        };
        int openings = ends = 0;
        for (int step = 0; step < 120; ++step) {
            // Of the 20 values, 0 to 3 open a window, 4 to 11 tap a button, 12 to 16 stand for one
            // action each and 17 to 19 collect rewards: 20, 40, 25 and 15 percent.
            const int chance = random.Range(0, 20);
            if (chance < 4) {
                const Kind& kind = any(KINDS);
                const auto& offer = *player->SpecialOffers->GetOffer(kind.type);
                // An offer that is not active is opened all the same, since its window has to end
                // by itself. Skipping here also passes over the count and the run of time.
                if (offer.IsActive() && !offer.IsReadyToShow()) continue; // its bundle is on its way
                kind.open(CountEnd());
                ++openings;
            } else if (chance < 12) {
                const auto buttons = layers[2]->Owner().FindAllInChildren<Ui::BaseButton>();
                if (!buttons.empty()) Tap(any(buttons)->Owner());
            } else if (chance == 12) PressBack();
            else if (chance == 13)
                Reachability::SetForced(random.Range(0, 3) == 0 ? EReachability::None : EReachability::Local);
            else if (chance == 14) Screen::SetSize(Screen::IsPortrait() ? Vec2{1920, 1080} : Vec2{1080, 1920});
            else if (chance == 15) player->SpecialOffers->GetOffer(any(KINDS).type)->ForceDeactivation();
            else if (chance == 16) player->SpecialOffers->DebugStart();
            else TapRewards();
            // Three times in four just 0.1 passes, so the next action often meets a window that is
            // still moving.
            Run(random.Range(0, 4) == 0 ? 1.5f : 0.1f);
        }
        // From here on nothing new is opened by the test. Rewards go first and the current window
        // next, up to 60 times, because closing one may bring another to the front.
        Reachability::SetForced(EReachability::Local);
        for (int i = 0; i < 60 && (windows->HasOpenedWindows() || hud->HasActiveOverlays()); ++i) {
            TapRewards();
            windows->CloseCurrent(true);
            Run(1);
        }
        Run(2);
        EXPECT_FALSE(windows->HasOpenedWindows());
        EXPECT_EQ(windows->Hider().State(), Ui::WindowsHider::WindowsHiderState::Hide);
        // Holds for openings that sold something, were closed, or had nothing to sell: none may
        // stay silent and none may report twice.
        EXPECT_EQ(ends, openings);
        EXPECT_EQ(player->Money->GetFakeHardCount(), Gems()) << "what the counters show";
        // One fault is let through, the one about opening bankWindow several times; any other text
        // fails the test.
        for (const std::string& fault : TakeFaults())
            EXPECT_NE(fault.find("multi-opening of bankWindow"), fault.npos) << fault;
        // The next seed would start from whatever this one left, and its failures would say
        // little.
        if (HasFailure()) return;
    }
}

} // namespace Quillmont::Game
