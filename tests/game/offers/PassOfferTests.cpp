/*
 * Tests the five offers that sell battle passes or more time for them, running each test once per
 * entry of KINDS. The fixture installs a clock that stands still, the shipped bundles and access
 * to both passes, loads PASSES, waits until the long and the short pass run and then starts the
 * offers. A test opens its kind's window, taps it or ends its pass, and compares passes, payments
 * and `ends` with what the entry promises. The installed interfaces are global, so the destructor
 * closes the windows first and removes them afterwards.
 */
#include "game/player/economy/IGameClock.h"
#include "game/player/library/BankType.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/save/PlayerData.h"
#include "game/shell/IWindowGame.h"
#include "game/shell/windows/OfferWindows.h"
#include "game/ui/HudFixture.h"
#include "platform/device/Screen.h"
#include "platform/net/Reachability.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

/// A long pass and a short one, and whatever can be sold with them, once. Another edition follows each; what is sold
/// names the first.
constexpr const char* PASSES = R"({
    "bundle":[{"id":1,"title":"pass-ui"},{"id":2,"title":"pass-harvest"},{"id":3,"title":"pass-winter"},
        {"id":4,"title":"offer-pass-sale"},{"id":5,"title":"offer-pass-time"},{"id":6,"title":"offer-both-passes"}],
    "bankType":[{"id":30},{"id":31},{"id":34},{"id":47},{"id":48}],
    "bank":[{"id":1,"usdPrice":4.99,"identificator":"long"},{"id":2,"usdPrice":2.99,"identificator":"short"},
        {"id":10,"type":48,"bundle":4,"limitShow":1,"linkBattlePass":1,"targeting":[{"data":{"activeBattlePass":1}}]},
        {"id":11,"type":47,"bundle":4,"limitShow":1,"linkBattlePass":2},
        {"id":12,"type":31,"bundle":5,"limitShow":1,"linkBattlePass":1},{"id":13,"type":31,"bundle":5,"limitShow":1,"linkBattlePass":1,"availablePB":true},
        {"id":14,"type":30,"bundle":5,"limitShow":1,"linkBattlePass":2},{"id":15,"type":30,"bundle":5,"limitShow":1,"linkBattlePass":2,"availablePB":true},
        {"id":16,"type":34,"bundle":6,"limitShow":1,"linkBattlePass":1,"linkBattlePassSecond":2,"usdPrice":5.99,"identificator":"both"}],
    "battlepass":[
        {"id":101,"firstEdition":1,"uiBundle":1,"artBundle":2,"priceUnlock":1,
            "rewardsByStep":[{"price":10},{"price":10}],"battlepassData":{"type":"base","durationInDays":28}},
        {"id":102,"firstEdition":1,"uiBundle":1,"artBundle":2,"priceUnlock":1,
            "rewardsByStep":[{"price":10},{"price":10}],"battlepassData":{"type":"base","durationInDays":28,"order":1}},
        {"id":2,"uiBundle":1,"artBundle":3,"priceUnlock":2,"rewardsByStep":[{"price":10},{"price":10}],
            "battlepassData":{"type":"short","durationInDays":7,
                "begin":{"day":1,"month":1},"end":{"day":31,"month":12}}},
        {"id":202,"firstEdition":2,"uiBundle":1,"artBundle":3,"priceUnlock":2,"rewardsByStep":[{"price":10},{"price":10}],
            "battlepassData":{"type":"short","durationInDays":7,"order":1,
                "begin":{"day":1,"month":1},"end":{"day":31,"month":12}}}],
    "control":{"client":{"lives":{"max":5,"autoIncrementTime":1800},"maxSlotsOffer":9,"lastLevel":120,
        "battlePassExtensionTime":172800,"battlePassExtensionTicketsBonus":2}}})";

// Has to agree with lastLevel in PASSES: a player at 120 can still buy, one at 121 cannot.
constexpr int LAST_LEVEL = 120;

class ShippedBundles final : public IBundles {
    // Opens the file named after the title and answers within the call, so the titles in PASSES
    // have to match shipped files.
    void Open(const Core::BundleLibItem& item, Base::Action<BundleRef> onDone) const override {
        onDone(Bundle::Open(Files::ShippedFolder() + "/bundles/" + item.title + ".bundle"));
    }
};

class BothPasses final : public IWindowGame {
    // Asks the player at each call, so a new edition is found as soon as it has taken the place of
    // the old one.
    std::shared_ptr<BattlePass> RegularBattlePass() const override { return Player::Get().BattlePasses->Regular; }
    std::shared_ptr<BattlePass> ShortBattlePass() const override { return Player::Get().BattlePasses->Short; }
};

// Time moves only when a test changes `now`, so results do not depend on the day or on how long a
// test runs.
struct Clock final : IGameClock {
    std::int64_t now = 1'800'000'000;
    std::int64_t Now() const override { return now; }
};

struct Kind {
    const char* name;
    BankType type;
    // Takes the type as a parameter because one opener can serve two kinds, such as the sale of
    // the long pass and that of the short one.
    Ui::Window* (*open)(BankType, Base::Action<>);
    // What a purchase has to change. When both passes are sold, the tests let the regular one end
    // first.
    bool sellsRegular, sellsShort, givesTime;
};
Ui::Window* OpenSale(BankType type, Base::Action<> end) {
    return OpenBattlePassSaleSpecialOfferWindow(type, end, false);
}
Ui::Window* OpenTime(BankType type, Base::Action<> end) {
    return OpenBattlePassExtensionSpecialOfferWindow(type, end, false);
}
Ui::Window* OpenBoth(BankType type, Base::Action<> end) {
    return OpenDoubleBattleSpecialPassOfferWindow(type, end, false);
}
constexpr Kind KINDS[] = {
    {"RegularSale", BankType::RegularSaleBPOffer, OpenSale, true, false, false},
    {"ShortSale", BankType::ShorSaleBPOffer, OpenSale, false, true, false},
    {"RegularTime", BankType::RegularBPExtension, OpenTime, true, false, true},
    {"ShortTime", BankType::ShortBPExtension, OpenTime, false, true, true},
    {"Both", BankType::DoubleBPOffer, OpenBoth, true, true, false},
};

class PassOfferTest : public HudTest, public testing::WithParamInterface<Kind> {
protected:
    // The clock, bundles and window game have to be in place before the library and the data are
    // loaded. The packs are linked to passes, so the offers start after both passes run; that wait
    // gives up after 100 turns of 0.5.
    PassOfferTest() {
        Reachability::SetForced(EReachability::Local);
        IGameClock::Set(clock);
        IBundles::Set(std::make_shared<ShippedBundles>());
        IWindowGame::Set(std::make_shared<BothPasses>());
        Base::Json library = Base::Json::Parse(SMALL_STORY);
        const Base::Json more = Base::Json::Parse(PASSES);
        for (const auto& [name, part] : more.Members()) library.Set(name, part);
        libraries.Load(library.Write());
        player->SetData(player->GetData());
        for (int i = 0; i < 100 && !(IsRunning(Regular()) && IsRunning(Short())); ++i) Run(0.5f);
        player->SpecialOffers->DebugStart();
        Run(0.5f);
    }
    // Windows get a moment to close while the interfaces they may still call are in place.
    ~PassOfferTest() override {
        windows->CloseAllWindows(true);
        Run(0.1f);
        IWindowGame::Set(nullptr);
        IBundles::Set(nullptr);
        IGameClock::Set(nullptr);
        Reachability::SetForced(std::nullopt);
    }

    using PassRef = BattlePassController::PassRef;
    // An empty reference counts as not running, so this can be asked before a pass exists.
    static bool IsRunning(const PassRef& pass) { return pass && pass->IsActive(); }
    PassRef Regular() const { return player->BattlePasses->Regular; }
    PassRef Short() const { return player->BattlePasses->Short; }

    Ui::Window& Open() {
        return *GetParam().open(GetParam().type, Bind(this, [this] { ++ends; }));
    }
    /// The one that can be seen.
    static const SceneObject& Button(Ui::Window& window, const char* name) {
        // Several buttons may bear the same name, so inactive ones are passed over. Finding none
        // throws, which GoogleTest reports as a failure of the test.
        for (auto* button : window.Owner().FindAllInChildren<Ui::BaseButton>(false))
            if (button->Owner().Name() == name) return button->Owner();
        throw Base::Error(std::string("there is no ") + name);
    }

    // Shared with IGameClock, so a change of `now` in a test is seen by whoever reads the
    // installed clock. It is made before the constructor's body hands it over.
    const std::shared_ptr<Clock> clock = std::make_shared<Clock>();
    int ends = 0;
};

TEST_P(PassOfferTest, WhateverEndsItWhoeverOpenedItHearsOfItOnce) {
    // Holds on to the editions that run now, since Regular() and Short() return others once these
    // have ended.
    const PassRef regular = Regular(), brief = Short();
    Ui::Window& window = Open();
    Run(4);
    Tap(Button(window, "Close"));
    Run(2);
    EXPECT_EQ(ends, 1);

    Open();
    Run(4);
    // The window has to survive the turn of the screen and still notice the end of its pass.
    Screen::SetSize({1920, 1080});
    Run(0.5f);
    ++clock->now;
    (GetParam().sellsRegular ? regular : brief)->Finish();
    Run(3);
    EXPECT_EQ(ends, 2) << "its pass has ended";

    // Read anew, because `regular` and `brief` still point to the editions from before.
    const PassRef next = GetParam().sellsRegular ? Regular() : Short();
    ASSERT_TRUE(IsRunning(next) && next->ID() > 100) << "the next edition has begun";
    Open();
    Run(3);
    EXPECT_EQ(ends, 3) << "there is nothing to sell any more";
    EXPECT_FALSE(windows->HasOpenedWindows());
    EXPECT_FALSE(regular->IsPurchased() || brief->IsPurchased());
}

TEST_P(PassOfferTest, ItGivesOnceWhatItSells) {
    const PassRef regular = Regular(), brief = Short();
    // Taken before the purchase, since giving time moves the end of the same pass object.
    const std::int64_t ended[] = {regular->EndStamp(), brief->EndStamp()};
    const std::size_t payments = player->GetData().billing.items.size();
    Ui::Window& window = Open();
    Run(4);
    Reachability::SetForced(EReachability::None);
    const SceneObject& buy = Button(window, "Buy");
    Tap(buy);
    Run(1);
    EXPECT_FALSE(regular->IsPurchased() || brief->IsPurchased()) << "without a connection";
    // Closes the message about the connection. The offer's window stays, so `buy` can be tapped
    // again.
    windows->CloseCurrent(false);
    Run(1);
    Reachability::SetForced(EReachability::Local);
    // Two taps before any time has run must make one payment, as the count of billing items shows
    // below.
    Tap(buy);
    Tap(buy);
    Run(4);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(player->GetData().billing.items.size(), payments + 1);
    EXPECT_EQ(regular->IsPurchased(), GetParam().sellsRegular);
    EXPECT_EQ(brief->IsPurchased(), GetParam().sellsShort);
    // The same as battlePassExtensionTime in PASSES: 48 hours of 3,600 seconds.
    constexpr int MORE = 172800;
    // For RegularTime this end moves by 172,800 and the short one stays; for the sales and for
    // Both neither moves.
    EXPECT_EQ(regular->EndStamp(), ended[0] + (GetParam().givesTime && GetParam().sellsRegular ? MORE : 0));
    EXPECT_EQ(brief->EndStamp(), ended[1] + (GetParam().givesTime && GetParam().sellsShort ? MORE : 0));
    EXPECT_FALSE(windows->HasOpenedWindows());
}

TEST_P(PassOfferTest, WhoHasWonAllLevelsIsSoldNothing) {
    player->GetData().levels.currentLevelOrder = LAST_LEVEL;
    // Shows that the offer would sell at level 120, so the refusal below comes from the step to
    // 121 and from nothing else.
    ASSERT_TRUE(player->SpecialOffers->GetOffer(GetParam().type)->IsActive());
    ASSERT_TRUE(Regular()->IsForSale() && Short()->IsForSale());
    ++player->GetData().levels.currentLevelOrder;
    Open();
    Run(3);
    // The opener hears of the end although there was nothing to buy.
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(windows->HasOpenedWindows());
    EXPECT_FALSE(Regular()->IsForSale() || Short()->IsForSale());
}

// Makes 3 * 5 = 15 tests. The names become part of the test names, so they must be unique and hold
// only letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(Kinds, PassOfferTest, testing::ValuesIn(KINDS),
                         [](const auto& info) { return std::string(info.param.name); });

} // namespace
} // namespace Quillmont::Game
