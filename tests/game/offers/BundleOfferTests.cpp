/*
 * Tests six kinds of special offer by opening their windows, tapping their buttons and checking
 * what the player holds afterwards. Shop builds a library in memory, the fixture loads it and
 * starts the offers, and a test opens a window with a callback that counts in `ends`. A purchase
 * runs from a tapped card through the reward overlays back to the window, with game time moved on
 * by Run in between. The forced network state and the source of bundles are global, so the
 * constructor sets them before the library is loaded and the destructor takes them back.
 */
#include "game/meta/home/FeatureBundles.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/player/save/PlayerData.h"
#include "game/services/ads/GameAdsController.h"
#include "game/shell/windows/OfferWindows.h"
#include "game/ui/HudFixture.h"
#include "game/ui/rewards/RewardOverlay.h"
#include "platform/loop/Time.h"
#include "platform/net/Reachability.h"
#include "platform/scene/SceneRunner.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

/// The small story with packs of all kinds that rest. The bundle of the second kind has none of their parts.
std::string Shop() {
    constexpr const char* MORE = R"({
        "bundle":[{"id":1,"title":"offer-at-rest"},{"id":2,"title":"offer-double"},{"id":3,"title":"decor-sofa-5"}],
        "location":[{"id":1}],"room":[{"id":1,"location":1}],
        "decor":[{"id":3,"scenePath":"Rooms/House_1/Decor/Sofa","room":1}],
        "decorSkins":[{"id":35,"decorId":3,"systemId":"Var_5","bundleId":3}],
        "bankType":[{"id":6},{"id":9},{"id":10},{"id":11},{"id":17},{"id":20},{"id":21}]})";
    Base::Json shop = Base::Json::Parse(SMALL_STORY);
    const Base::Json more = Base::Json::Parse(MORE);
    for (const auto& [name, library] : more.Members()) shop.Set(name, library);
    std::string packs;
    // The first pack opens the array and later ones begin with a comma; the closing bracket is
    // added where the text is parsed. The currency entry leaves the drop array open, so that the
    // decor entry can follow it in the same pack.
    const auto add = [&](int id, BankType type, int bundle, bool withDecor) {
        packs += (packs.empty() ? "[" : ",") + std::string("{\"id\":") + std::to_string(id) +
                 ",\"type\":" + std::to_string(static_cast<int>(type)) + ",\"bundle\":" + std::to_string(bundle) +
                 R"(,"identificator":"x","usdPrice":1,"duration":90000,"cdShop":90000,"price":)" + std::to_string(id) +
                 R"(,"countDays":)" + (type == BankType::SubscriptionDisposable ? "4" : "0") +
                 R"(,"dailyDrop":[{"id":1,"data":{"currency":[{"currencyID":2,"count":7}]}}])" +
                 R"(,"drop":[{"id":1,"data":{"currency":[{"currencyID":2,"count":100}]}})" +
                 (withDecor ? R"(,{"id":5,"data":{"decorSkin":[{"decor":35}]}})" : "") + "]}";
    };
    add(1, BankType::Conversion, 1, true);
    add(2, BankType::ConversionEvent, 2, true);
    // SimpleOffer and WithImage get two packs each, and in each pair just one carries the sofa
    // skin 35.
    add(3, BankType::SimpleOffer, 1, true);
    add(4, BankType::SimpleOffer, 1, false);
    add(7, BankType::WithImage, 1, true);
    add(8, BankType::WithImage, 1, false);
    add(9, BankType::DecorPlusNpcSkin, 1, true);
    add(10, BankType::SubscriptionDisposable, 1, false);
    shop.Set("bank", Base::Json::Parse(packs + "]"));
    shop.Set("market", Base::Json::Parse(
                           R"([{"id":20,"bundle":1,"price":[{"id":1,"data":{"currency":[{"currencyID":2,"count":30}]}}],
                           "drop":[{"id":2,"data":{"boost":[{"boostID":3,"count":3}]}}]}])"));
    return shop.Write();
}

/// Everything looks like a present.
class Presents final : public IBundlePictures {
    // Answers within the call, so no test has to wait for a picture.
    void LoadSprite(const Core::BundleLibItem&, const std::string&, OnSprite onDone) override {
        onDone(Assets::Find<Sprite>("icon-gift"));
    }
};

} // namespace

// GoogleTest builds a new fixture for each test, and the constructor sets fresh player data before
// it starts the offers, so no purchase is carried over from one test to the next.
class BundleOfferTest : public HudTest {
protected:
    BundleOfferTest() {
        IBundles::Set(std::make_shared<FeatureBundles>());
        Reachability::SetForced(EReachability::Local);
        libraries.Load(Shop());
        player->SetData(Save::PlayerData());
        for (const auto& kind : kinds) Start(kind.type);
    }
    // Runs before the base class is torn down. Without it the forced network and the bundles would
    // still be set when the next test begins.
    ~BundleOfferTest() override {
        Reachability::SetForced(std::nullopt);
        IBundles::Set(nullptr);
    }

    // Gives openers with different parameters one signature. The lambdas must capture nothing, or
    // they could not become plain function pointers.
    struct Kind {
        BankType type;
        Ui::Window* (*open)(Base::Action<>);
    };
    static constexpr Kind kinds[] = {
        {BankType::Conversion,
         [](Base::Action<> end) { return OpenSpecialOfferWindow(BankType::Conversion, end, false); }},
        {BankType::ConversionEvent,
         [](Base::Action<> end) { return OpenSpecialOfferWindow(BankType::ConversionEvent, end, false); }},
        {BankType::DecorPlusNpcSkin,
         [](Base::Action<> end) {
             return OpenDecorPlusNpcSkinSpecialOfferWindow(BankType::DecorPlusNpcSkin, end, false);
         }},
        {BankType::SubscriptionDisposable, [](Base::Action<> end) { return OpenSubscriptionOfferWindow(end, false); }},
        {BankType::SimpleOffer, [](Base::Action<> end) { return OpenSimpleSpecialOfferWindow(end, false); }},
        {BankType::WithImage,
         [](Base::Action<> end) { return OpenWithImageSpecialOfferWindow(BankType::WithImage, end, nullptr, false); }},
    };

    void Start(BankType type) {
        player->SpecialOffers->DebugStartResting(type);
        const auto* offer = player->SpecialOffers->GetOffer(type);
        // A fatal failure leaves only Start, so the constructor goes on to the next kind, but
        // GoogleTest then skips the body of the test.
        ASSERT_TRUE(WaitFor([offer] { return offer->IsActive() && offer->Factory(); }));
    }
    // All these callbacks add to the same counter, so a test with several openings has to reset
    // `ends` or expect the sum.
    Base::Action<> CountEnd() {
        return Bind(this, [this] { ++ends; });
    }
    // Sees one purchase through to its end. A tap that sells nothing is no failure here: the wait
    // runs out after 20 turns of 0.2, TapRewards finds nothing to do, and the caller judges by the
    // player's data.
    void Buy(Ui::Window& window, const char* card) {
        Tap(*window.Owner().FindDescendant("Cards")->FindChild(card)->FindDescendant("Buy"));
        for (int i = 0; i < 20 && !hud->HasActiveOverlays(); ++i) Run(0.2f); // its price may have to fly first
        TapRewards();
        Run(2);
    }
    void TapRewards() {
        // Rewards may come one after another, so this goes on until no overlay is active; the cap
        // of 30 turns keeps one that stays from hanging the test.
        for (int i = 0; i < 30 && hud->HasActiveOverlays(); ++i) {
            if (auto* overlay = layers[3]->Owner().FindInChildren<RewardOverlay>()) overlay->OnHideTriggered();
            Run(0.5f);
        }
    }

    Presents pictures;
    int ends = 0;
};

TEST_F(BundleOfferTest, HoweverOftenTheyOpenNothingIsLeftBehind) {
    constexpr int TIMES = 50;
    for (const Kind& kind : kinds) {
        SCOPED_TRACE(static_cast<int>(kind.type));
        std::pair<int, int> first;
        for (int i = 0; i < TIMES; ++i) {
            ends = 0;
            Ui::Window& window = *kind.open(CountEnd());
            // Openings 0, 5, 10 and so on run for 3 and the others for 0.6, so that windows are
            // closed both long after they came and soon after.
            Run(i % 5 == 0 ? 3 : 0.6f);
            window.Close();
            Run(1.5f);
            ASSERT_EQ(ends, 1);
            const std::pair left{SceneRunner::ObjectCount(), Tweens::ActiveCount()};
            // The measure is taken after the first window has closed, so what is loaded once and
            // then kept counts as normal. The 49 openings that follow must come back to the same
            // numbers of objects and tweens.
            if (i == 0) first = left;
            ASSERT_EQ(left, first) << "after " << i + 1 << " openings";
        }
    }
}

TEST_F(BundleOfferTest, WhoHasAllThreePartsSeesThePictureAsLongAsTheyLike) {
    Ui::Window& window = *OpenWithImageSpecialOfferWindow(BankType::WithImage, CountEnd(), nullptr, false);
    Run(3);
    const std::size_t payments = player->GetData().billing.items.size();
    // Four taps make two payments, one for First and one for Second. The repeated First and the
    // Helper add none to the billing data.
    for (const char* card : {"First", "First", "Second", "Helper"}) Buy(window, card);
    Run(5);
    EXPECT_EQ(player->GetData().billing.items.size(), payments + 2) << "nothing is sold twice";
    EXPECT_TRUE(player->SpecialOffers->GetOffer(BankType::WithImage)->IsBought());
    // The offer is already bought, but its window stays until Continue is tapped; a window that
    // closed by itself would have done so in the time run above.
    EXPECT_EQ(ends, 0);
    Tap(*window.Owner().FindDescendant("Continue"));
    Run(5);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(windows->HasOpenedWindows());
}

TEST_F(BundleOfferTest, AHelperIsHadForOneFilm) {
    Base::Json shop = Base::Json::Parse(Shop());
    shop.Set("advTargeting", Base::Json::Parse(R"([{"id":1,"type":9,"maxViewCount":99,"order":1,
        "drop":[{"id":2,"data":{"boost":[{"boostID":3,"count":2}]}}]}])"));
    shop.Set("control", Base::Json::Parse(R"({"client":{"lives":{"max":5,"autoIncrementTime":1800},"maxSlotsOffer":9,
        "admob":{"adUnitIdRewarded":"r"},"yandexmobile":{"adUnitIdRewarded":"r"}}})"));
    // The constructor has already started everything with the plain shop. After the new library
    // come fresh player data, ads that are set up again and a new start of the offer.
    libraries.Load(shop.Write());
    player->SetData(Save::PlayerData());
    player->Ads->Dispose();
    player->Ads->Init();
    player->Ads->SwitcherState = GameAdsController::AdsSwitcherStateType::AlwaysSuccess;
    Start(BankType::WithImage);
    const int before = player->Boosts->GetBoostCount(3);
    Ui::Window& window = *OpenWithImageSpecialOfferWindow(BankType::WithImage, CountEnd(), nullptr, false);
    Run(3);
    for (int i = 0; i < 2; ++i) {
        Tap(*window.Owner().FindDescendant("Watch"));
        Run(2);
        TapRewards();
        Run(2);
    }
    // Two tries bring 2 of boost 3, which is the drop of one film. Two films would have made it 4,
    // and the market's entry holds 3.
    EXPECT_EQ(player->Boosts->GetBoostCount(3), before + 2);
}

/// Four days: the first one begins with the purchase. Whoever comes late finds all that waits, and no more.
TEST_F(BundleOfferTest, EachDayOfASubscriptionBringsOnePresent) {
    const int before = player->Money->GetHardCount();
    // One whole visit: open, tap, collect, close. Each visit has a window of its own opening, so
    // nothing depends on one that stayed open while the days went by.
    const auto take = [this](const char* button) {
        Ui::Window& window = *OpenSubscriptionOfferWindow(CountEnd(), false);
        Run(2);
        Tap(*window.Owner().FindDescendant(button));
        Run(1);
        TapRewards();
        windows->CloseAllWindows(false);
        Run(1);
    };
    // One day is 24 * 3,600,000 = 86,400,000 milliseconds. Waits add up, since each starts from
    // the time the last one set.
    const auto wait = [](int days) { Time::SetUtcMilliseconds(Time::UtcMilliseconds() + days * 24 * 3'600'000LL); };
    take("Buy");
    EXPECT_EQ(player->Money->GetHardCount(), before + 100);
    take("Take");
    EXPECT_EQ(player->Money->GetHardCount(), before + 100) << "not on the same day";
    wait(1);
    take("Take");
    take("Take");
    EXPECT_EQ(player->Money->GetHardCount(), before + 107);
    wait(9);
    take("Take");
    // Ten days after the purchase just the two presents still owed arrive: 107 + 2 * 7 = 121. With
    // countDays at 4 the purchase stands for the first day, and three presents of 7 follow it.
    EXPECT_EQ(player->Money->GetHardCount(), before + 121);
    EXPECT_FALSE(player->SpecialOffers->GetOffer(BankType::SubscriptionDisposable)->IsBought()) << "on sale again";
    // Gives the real time back, as the fixture's destructor does not touch it.
    Time::SetUtcMilliseconds(std::nullopt);
    TakeFaults(); // the library knows no films, which begin anew each day
}

TEST_F(BundleOfferTest, WhatIsForTheRoomComesWithTheLastPack) {
    const DecorSkinLibItem& sofa = *DecorSkinLibrary::Get().GetItem(35);
    const int before = player->Money->GetHardCount();
    Ui::Window& window = *OpenSimpleSpecialOfferWindow(CountEnd(), false);
    Run(2);
    Buy(window, "First");
    // One of the two packs holds the skin, yet the first purchase must not hand it over; it comes
    // when both are bought.
    EXPECT_FALSE(sofa.IsOwned());
    EXPECT_EQ(ends, 0);
    Buy(window, "Second");
    EXPECT_TRUE(sofa.IsOwned());
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(player->Money->GetHardCount(), before + 200);
}

} // namespace Quillmont::Game
