/*
 * Buys goods and packs with a real player and checks that payment, goods and reports come together
 * or not at all. The fixture loads a library with one boost and one bank pack, starts the player
 * and then sets a log that notes each report as a line of text and a clock that stands still. Buy
 * runs a purchase, counts its answers and keeps the flight of the last receipt. The tests compare
 * these answers with the money, the boosts and the noted lines.
 */
#include "base/Text.h"
#include "core/util/InternetChecker.h"
#include "game/player/PlayerFixture.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/IEconomyLog.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/economy/Purchase.h"
#include "game/player/library/BankLibraries.h"
#include "platform/net/Reachability.h"

using namespace Quillmont;
using namespace Quillmont::Game;

namespace {

// Turns each report into one line, so that a test can compare whole lists. A sale gives place,
// type, the change in currency 2 and the pack, or 0 without one: three boosts for 30 read "shelf
// boost_buy -30 0". The lists are mutable because the interface reports through const methods.
class Sales final : public IEconomyLog {
public:
    void Bought(const Sale& sale) const override {
        lines.push_back(Base::Format("{0} {1} {2} {3}", std::string(sale.place), std::string(sale.type),
                                     sale.change.GetMoneyDropByCurrencyId(2).value, sale.pack ? sale.pack->id : 0));
    }
    void Paid(const BankLibItem& pack, std::string_view place, std::string_view reason) const override {
        payments.push_back(Base::Format("{0} {1} {2}", pack.id, std::string(place), std::string(reason)));
    }
    mutable std::vector<std::string> lines, payments;
};

// The two times differ on purpose, so a stored time shows which of them was used.
class Clock final : public IGameClock {
public:
    std::int64_t Now() const override { return 5000; }
    std::int64_t ServerNow() const override { return 7000; }
};

} // namespace

class PurchaseTest : public PlayerTest {
protected:
    PurchaseTest() {
        Load(R"({"boost":[{"id":4}],"bank":[{"id":31,"type":35,"identificator":"gems.small","usdPrice":4.99,
            "priceTargeting":5,"drop":[{"id":1,"data":{"currency":[{"currencyID":2,"count":100}]}}]}]})");
        // The libraries must be loaded by now, because the player starts with them.
        StartPlayer();
        IEconomyLog::Set(sales);
        IGameClock::Set(std::make_shared<Clock>());
    }
    ~PurchaseTest() override {
        // Both are set for the whole program. This body runs before the base destructor, so they
        // are gone before the player is.
        IEconomyLog::Set(nullptr);
        IGameClock::Set(nullptr);
    }
    /// How many answers came, and how many of them say that it was paid.
    std::pair<int, int> Buy(const Purchase& purchase) {
        std::pair<int, int> answers;
        // The callback writes into a local of this method, so it fits purchases that answer before
        // Buy returns. A second answer would show up as 2 in the first number.
        purchase.Buy([&](const Purchase::Receipt& receipt) {
            ++answers.first;
            answers.second += receipt.isPaid;
            flight = receipt.flight;
        });
        return answers;
    }
    Purchase Hammers() const {
        Price price;
        price.moneyPriceItems = {PriceItem::Money(2, 30)};
        return {.cost = price, .goods = Drops(Drops::Items{DropItem::Boost(4, 3)}), .place = {"shelf", "boost_buy"}};
    }

    std::shared_ptr<Sales> sales = std::make_shared<Sales>();
    int flight = -1;
};

TEST_F(PurchaseTest, AllOfItHappensOrNothing) {
    // Without money there is still one answer, which says that nothing was paid. No boost is given
    // and no line is noted.
    EXPECT_FALSE(Hammers().CanPay());
    EXPECT_EQ(Buy(Hammers()), std::pair(1, 0));
    EXPECT_EQ(player->Boosts->GetBoostCount(4), 0);
    EXPECT_TRUE(sales->lines.empty());

    player->Money->ChangeMoneyDatas(2, 50);
    EXPECT_EQ(Buy(Hammers()), std::pair(1, 1));
    // 50 less the price of 30 leaves 20.
    EXPECT_EQ(player->Money->GetFakeHardCount(), 20);
    EXPECT_EQ(sales->lines, std::vector<std::string>{"shelf boost_buy -30 0"});
    Kill(); // nothing else is written any more
    StartPlayer();
    // No forced save came before Kill, so the purchase itself has stored both the money and the
    // boosts.
    EXPECT_EQ(player->Money->GetHardCount(), 20);
    EXPECT_EQ(player->Boosts->GetBoostCount(4), 3);
}

TEST_F(PurchaseTest, MoneyThatFliesIsPaidAndSavedBefore) {
    player->Money->ChangeMoneyDatas(2, 30);
    Purchase purchase = Hammers();
    purchase.moneyFlies = true;
    // Fails after the payment. The failure is noted as a fault, but the answer stays paid, since
    // the money has already been taken.
    purchase.give = [] { throw Base::Error("the shelf fell"); };
    EXPECT_EQ(Buy(purchase), std::pair(1, 1));
    EXPECT_EQ(TakeFaults(), std::vector<std::string>{"the shelf fell (Purchase)"});
    // The real balance falls to 0 at once, while the shown one keeps its 30 until the flying money
    // has arrived.
    EXPECT_EQ(player->Money->GetHardCount(), 0);
    EXPECT_EQ(player->Money->GetFakeHardCount(), 30);
    // The flight number from the receipt ties this part to its open transaction. Paying the full
    // 30 brings the shown balance to 0 and closes the transaction.
    player->Price->PayPricePart(PriceItem::Money(2, 30), flight);
    EXPECT_EQ(player->Money->GetFakeHardCount(), 0);
    EXPECT_TRUE(player->Price->OpenTransactions().empty());
}

TEST_F(PurchaseTest, RealMoneyNeedsAConnectionAndEachPaymentCounts) {
    const BankLibItem& pack = *BankLibrary::Get().GetItem(31);
    EXPECT_EQ(AppPurchasingUtil::GetStoreLocalizedPrice(pack), "$4.99");
    const Purchase purchase = Purchase::OfPack(pack, "bank");
    Core::InternetChecker::SetDebugInternetIsOn(false);
    // Without a connection the buyer is answered at once, unpaid, and is not left waiting.
    EXPECT_EQ(Buy(purchase), std::pair(1, 0));
    Core::InternetChecker::SetDebugInternetIsOn(true);
    EXPECT_EQ(Buy(purchase), std::pair(1, 1));
    EXPECT_EQ(Buy(purchase), std::pair(1, 1)); // in the same second
    const Save::BillingData& billing = player->GetData().billing;
    // Both payments count although the clock gives them the same time: 2 times 4.99 is 9.98, and 2
    // times 100 gems are 200. The time is the server's 7000 seconds, stored in milliseconds.
    EXPECT_EQ(billing.count, 2);
    EXPECT_EQ(billing.items[0].timestamp, 7'000'000);
    EXPECT_DOUBLE_EQ(billing.paid, 9.98);
    EXPECT_EQ(player->Money->GetHardCount(), 200);
    EXPECT_EQ(sales->lines.back(), "bank bank_buy 100 31");
    EXPECT_EQ(sales->payments, std::vector<std::string>(2, "31 main_location bank"));
}

/// A window that came by itself for the third time has no place to tell.
TEST_F(PurchaseTest, PacksAreReportedWhereverTheyAreSoldAndWhateverPaysForThem) {
    const BankLibItem& pack = *BankLibrary::Get().GetItem(31);
    Purchase purchase = Purchase::OfPack(pack, "");
    // The player receives 100 from the pack and these 50, together 150, while the noted line keeps
    // the 100 of the pack.
    purchase.goods.AddUpDropPart(DropItem::Money(2, 50)); // gathered in it
    Buy(purchase);
    EXPECT_EQ(player->Money->GetHardCount(), 150);
    // One film is the whole price here, so a single WatchAd is enough to pay for the purchase
    // below.
    auto films = player->AdsPrice->GetTransaction(AdsPriceController::GetId(pack), 1);
    films.WatchAd();
    purchase.cost = Purchase::Films{films, &pack};
    purchase.place.type = "bank_buy_ads";
    Buy(purchase);
    EXPECT_EQ(sales->lines, (std::vector<std::string>{" bank_buy 100 31", " bank_buy_ads 100 31"}));
    // The pack was sold twice but paid with money once, so there is one payment beside the two
    // sales.
    EXPECT_EQ(sales->payments, std::vector<std::string>{"31 main_location "});
    // With neither place nor type the purchase leaves the report to the seller, and the number of
    // lines stays at 2.
    purchase.place = {};
    Buy(purchase);
    EXPECT_EQ(sales->lines.size(), 2u) << "whoever sells reports it";
}
