/*
 * Tests the bank in two parts: BankChoice as a plain function over made-up packs, and the whole
 * window inside HudTest with a small shop of four packs. The window tests open the bank, tap its
 * buttons and read the result from the player's gems and the ids on show. The connection is forced
 * to a chosen state rather than asked of the device, so that a purchase succeeds or fails as the
 * test needs.
 */
#include "game/offers/BankWindow.h"
#include "game/player/save/PlayerData.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/HudFixture.h"
#include "game/ui/rewards/RewardOverlay.h"
#include "platform/device/Screen.h"
#include "platform/driver/ScreenView.h"
#include "platform/net/Reachability.h"
#include <gtest/gtest.h>

namespace Quillmont::Game {
namespace {

using namespace Platform;

// Ids and targets rise while prices fall: for 7 packs, pack 1 has target 1 and price 1.75, and
// pack 7 has target 7 and price 0.25. A choice made by price instead of target would thus give
// other ids.
std::vector<BankLibItem> PacksUpTo(int last) {
    std::vector<BankLibItem> packs(static_cast<std::size_t>(last));
    for (int i = 0; i < last; ++i) {
        packs[static_cast<std::size_t>(i)].id = i + 1;
        packs[static_cast<std::size_t>(i)].priceTargeting = static_cast<float>(i + 1);
        packs[static_cast<std::size_t>(i)].price = static_cast<float>(last - i) / 4;
    }
    return packs;
}

std::vector<int> Ids(const BankChoice::Packs& packs) {
    std::vector<int> ids;
    for (const BankLibItem* pack : packs) ids.push_back(pack->id);
    return ids;
}

} // namespace

TEST(BankChoiceTest, WhatIsShownFirstFollowsWhatWasPaid) {
    // The packs are pointers into this vector, so it must neither change nor go while they are in
    // use.
    const std::vector<BankLibItem> items = PacksUpTo(7);
    BankChoice::Packs packs;
    for (const BankLibItem& item : items) packs.push_back(&item);
    struct Case {
        double paid;
        std::vector<int> sets, single;
    };
    // Below the lowest target the first three are shown, and at 5 or far beyond it the last three.
    // Having paid 3, exactly the target of pack 3, brings one pack below and two above without
    // pack 3 itself, while 3.5 brings 3, 4 and 5.
    const Case cases[] = {{0, {1, 2, 3}, {1, 2, 3}},   {0.5, {1, 2, 3}, {1, 2, 3}}, {3, {2, 4, 5}, {2, 4, 5}},
                          {3.5, {3, 4, 5}, {3, 4, 5}}, {5, {5, 6, 7}, {5, 6, 7}},   {99, {5, 6, 7}, {5, 6, 7}}};
    for (const Case& each : cases) {
        SCOPED_TRACE(each.paid);
        EXPECT_EQ(Ids(BankChoice::ChooseSets(packs, 3, each.paid)), each.sets);
        EXPECT_EQ(Ids(BankChoice::ChooseSingle(packs, 3, each.paid)), each.single);
    }
    EXPECT_EQ(Ids(BankChoice::ChooseSets(packs, 6, 1.5)), (std::vector{1, 2, 3, 4, 5, 6}));
}

TEST(BankChoiceTest, AnyNumberOfPacksWillDo) {
    for (int many = 0; many <= 7; ++many) {
        const std::vector<BankLibItem> items = PacksUpTo(many);
        BankChoice::Packs packs;
        for (const BankLibItem& item : items) packs.push_back(&item);
        // Goes up to 8, one more than there are ever packs, and includes 0 on both sides.
        for (std::size_t count = 0; count <= 8; ++count)
            for (double paid = 0; paid < 9; paid += 0.5) {
                const std::size_t most = std::min(count, packs.size());
                // ChooseSets has to fill every place it can: 2 packs for 8 places give 2, and 7
                // packs for 3 places give 3. ChooseSingle may return fewer, but not more.
                EXPECT_EQ(BankChoice::ChooseSets(packs, count, paid).size(), most) << many << ' ' << paid;
                EXPECT_LE(BankChoice::ChooseSingle(packs, count, paid).size(), most);
            }
    }
}

/// The small story with a shop that has fewer packs than its sheet has room for.
class BankWindowTest : public HudTest {
protected:
    BankWindowTest() {
        Reachability::SetForced(EReachability::Local);
        Base::Json shop = Base::Json::Parse(SMALL_STORY);
        shop.Set("bank", Base::Json::Parse(R"([
            {"id":1,"type":35,"usdPrice":1,"price":1,"priceTargeting":1,"drop":[{"id":1,"data":{"currency":[{"currencyID":2,"count":100}]}}]},
            {"id":2,"type":36,"usdPrice":3,"price":3,"priceTargeting":3,"drop":[{"id":1,"data":{"currency":[{"currencyID":2,"count":320}]}}]},
            {"id":3,"type":41,"usdPrice":2,"price":2,"drop":[{"id":1,"data":{"currency":[{"currencyID":2,"count":150}]}}]},
            {"id":4,"type":22,"usdPrice":1,"price":1,"drop":[{"id":1,"data":{"currency":[{"currencyID":2,"count":200}]}}]}])"));
        libraries.Load(shop.Write());
        // Set again after the library has changed, so that what the player derives from its items
        // comes from this shop.
        player->SetData(player->GetData());
    }
    // The forced state is global, so it is lifted here or later tests would run with it.
    ~BankWindowTest() override { Reachability::SetForced(std::nullopt); }

    BankWindow& Open() {
        auto* window = OpenBankWindow("", "", false, nullptr, false);
        Run(2);
        // A cast to a reference throws if another kind of window has opened, so the test stops
        // there.
        return dynamic_cast<BankWindow&>(*window);
    }
    // Ids come in the order of the sheet, and a pack that stands in two places is listed twice.
    static std::vector<int> Shown(const BankWindow& window) {
        std::vector<int> ids;
        for (const auto* item : window.Owner().FindInChildren<BankItemsContent>()->BuyableItems())
            ids.push_back(item->ItemId());
        return ids;
    }
    void TapRewards() {
        // At most 30 rounds of half a second. A round that finds no overlay yet only lets time
        // pass.
        for (int i = 0; i < 30 && hud->HasActiveOverlays(); ++i) {
            if (auto* overlay = layers[3]->Owner().FindInChildren<RewardOverlay>()) overlay->OnHideTriggered();
            Run(0.5f);
        }
    }
    int Gems() const { return player->Money->GetHardCount(); }
};

TEST_F(BankWindowTest, ThePackForNewcomersGoesWithTheFirstPurchase) {
    BankWindow& window = Open();
    // Pack 4, the one for newcomers, stands once at the front. The other three follow twice, in
    // the same order.
    EXPECT_EQ(Shown(window), (std::vector{4, 3, 1, 2, 3, 1, 2}));
    const int before = Gems();
    Ui::BaseButton& buy = window.Owner().FindDescendant("Welcome")->FindDescendant("Buy")->Get<Ui::BaseButton>();
    Tap(buy.Owner());
    // No frame is run between the taps, so the second arrives while the first purchase is still
    // being shown. It must not add another 200.
    Tap(buy.Owner());
    EXPECT_EQ(Gems(), before + 200) << "it is the player's before it flies, and once";
    EXPECT_EQ(player->GetData().billing.items.size(), 1u);
    Run(1);
    TapRewards();
    // The reward overlays only show what was already credited, so dismissing them leaves the count
    // as it was.
    EXPECT_EQ(Gems(), before + 200);
    EXPECT_EQ(Shown(window), (std::vector{3, 1, 2, 3, 1, 2}));
    EXPECT_TRUE(window.ClosedByTriggered());
    window.Close();
    Run(2);
    EXPECT_FALSE(windows->HasOpenedWindows());
}

TEST_F(BankWindowTest, ANotchMovesWhoSellsAsFarAsTheAwning) {
    Screen::SetSize({1080, 2340});
    const SceneObject& window = Open().Owner();
    // Measures the gap between the tops of the two objects rather than their places, so it stays
    // the same if both move down equally.
    const auto distance = [&window] {
        const Rect close = ScreenView::RectOf(*window.FindDescendant("Close"));
        return close.y - ScreenView::RectOf(*window.FindDescendant("Front")).y;
    };
    const float before = distance();
    // The same size with a notch of 165 at the top, so only the notch can change the gap.
    Screen::SetSize({1080, 2340}, 165);
    Run(1);
    EXPECT_NEAR(distance(), before, 1);
}

TEST_F(BankWindowTest, WithoutAConnectionNothingIsSoldAndNothingStaysLocked) {
    BankWindow& window = Open();
    const int before = Gems();
    // Cut only after the window is open, so that the purchase itself is what meets the missing
    // connection.
    Reachability::SetForced(EReachability::None);
    Tap(*window.Owner().FindDescendant("Welcome")->FindDescendant("Buy"));
    Run(2);
    EXPECT_EQ(Gems(), before);
    // The failed purchase also closes the window, without any reward.
    EXPECT_EQ(window.State(), Ui::BaseWindow::WindowState::Closed);
    Reachability::SetForced(EReachability::Local);
    windows->CloseAllWindows(false);
    Run(2);
    // The same pack is bought in a newly opened window, which shows that the failed attempt left
    // no lock behind. The gems are there without running another frame.
    Tap(*Open().Owner().FindDescendant("Welcome")->FindDescendant("Buy"));
    EXPECT_EQ(Gems(), before + 200);
}

} // namespace Quillmont::Game
