/*
 * Checks how rewards and prices are read from JSON entries, added up, drawn by weight, and written
 * back. Most tests build a Drops from text or from single items and compare it with the expected
 * items; the stored form is tested by a round trip through JSON. Prices and the settings of paid
 * items follow the same pattern, with the error messages as part of what is checked.
 */
#include "base/Random.h"
#include "game/player/economy/DropKinds.h"
#include "game/player/economy/PaidSettings.h"
#include "game/player/library/EconomyLibraries.h"
#include <gtest/gtest.h>

using namespace Quillmont;
using namespace Quillmont::Game;

namespace {

std::vector<DropData> Read(const char* text) { return Base::FromJson<std::vector<DropData>>(text); }

// Gives the message of the exception, or an empty string when the body ends normally, so comparing
// with a message also fails if nothing was thrown.
template<class Body>
std::string ErrorOf(Body body) {
    try {
        body();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}

} // namespace

// Money of one currency is summed, 100 + 50 = 150, and a skin named twice counts once, while two
// equal token multipliers stay apart. An entry without data and one with no lives add nothing. The
// count of 4 fits one for all the money, one for the skin and two for the multipliers.
TEST(Drops, EntriesOfOneThingAreAddedUp) {
    const Drops drops(Read(R"([{"id":1,"data":{"currency":[{"currencyID":1,"count":100}]}},
        {"id":1,"data":{"currency":[{"currencyID":1,"count":50},{"currencyID":2,"count":5}]}},
        {"id":5,"data":{"decorSkin":[{"decor":4},{"decor":4}]}},
        {"id":14,"data":{"bpTokenMultiplier":{"multiplier":2,"count":30}}},
        {"id":14,"data":{"bpTokenMultiplier":{"multiplier":2,"count":30}}},
        {"id":2,"data":{}}, {"id":3,"data":{"lives":0}}])"));
    EXPECT_EQ(drops.money, (Drops::Items{DropItem::Money(1, 150), DropItem::Money(2, 5)}));
    EXPECT_EQ(drops.decorSkins.size(), 1u);
    EXPECT_EQ(drops.bpTokenMultiplier.size(), 2u);
    EXPECT_EQ(drops.GetAllDropsCount(), 4);
    // A currency that is not among the drops gives an item with the amount 0, not an error.
    EXPECT_EQ(drops.GetMoneyDropByCurrencyId(6), DropItem::Money(6, 0));
}

// Emptiness goes by the amounts, but the counts go by the entries: five currencies of zero are
// still five items, and the money still counts as one drop.
TEST(Drops, AmountsOfZeroAreNoReward) {
    const Drops drops = Drops::CreateMoneyDrop(0, 0, 0, 0, 0);
    EXPECT_TRUE(drops.IsEmpty());
    EXPECT_EQ(drops.GetAllDropsCount(), 1);
    EXPECT_EQ(drops.GetAllDropItems().size(), 5u);
}

TEST(Drops, AnUnknownEntryStopsTheRestAndKeepsWhatCameBefore) {
    Drops drops;
    // The entry after the unknown one has no data at all, and it is never reached. The two lives
    // before it are already added, so a caller that catches the error holds a part of the list.
    EXPECT_EQ(ErrorOf([&] { drops.AddToDrops(Read(R"([{"id":3,"data":{"lives":2}},{"id":22},{"id":3}])")); }),
              "Unknown drop type! id = 22");
    EXPECT_EQ(drops.lives.value, 2);
}

TEST(Drops, OnlyWhatHasAWeightIsDrawn) {
    Drops drops(Read(R"([{"id":9,"data":{"boostsCategory":[{"weight":0,"boostID":1,"count":1},
        {"weight":3,"boostID":2,"count":4},{"weight":0,"boostID":3,"count":1}]}}])"));
    for (int i = 0; i < 50; ++i) drops.GetLootboxReward();
    // Weights 0, 3 and 0 leave one boost to draw. Each draw adds its 4 to the same drops, and 50
    // draws make 200, so drawing does not use the categories up.
    EXPECT_EQ(drops.boosts, Drops::Items{DropItem::Boost(2, 200)});
    EXPECT_TRUE(drops.Clone().lootboxDrop.empty());

    // With nothing to draw from, both ways throw and give no empty reward.
    EXPECT_EQ(ErrorOf([] { Drops().GetLootboxReward(); }), "Random value grater than all drops weight!");
    EXPECT_EQ(ErrorOf([] { CategoryDrop::GetReward({}); }), "Random value grater than all categories weight!");
}

TEST(Drops, ASequenceNeverDrawsACategoryTwice) {
    const auto categories = Read(R"([{"id":8,"data":{"currencyCategory":[{"weight":1,"currencyID":1,"count":1}]}},
        {"id":8,"data":{"currencyCategory":[{"weight":9,"currencyID":2,"count":1}]}},
        {"id":10,"data":{"infLivesCategory":[{"weight":5,"duration":3}]}}])");
    for (int length = 0; length <= 3; ++length) {
        // A copy for each length, since the call takes the drawn categories out of the list it is
        // given.
        auto list = categories;
        const auto rewards = CategoryDrop::GetSequenceOfRewards(list, length);
        ASSERT_EQ(rewards.size(), static_cast<std::size_t>(length));
        // Each category has a single entry and no two are alike, so equal rewards would mean that
        // a category was drawn twice.
        for (const Drops& reward : rewards) EXPECT_EQ(std::ranges::count(rewards, reward), 1);
        // Lengths 0, 1 and 2 leave 3, 2 and 1 categories. When all three are asked for, the list
        // stays whole.
        EXPECT_EQ(list.size(), length == 3 ? 3u : 3u - static_cast<std::size_t>(length));
    }
}

TEST(Drops, AnyRewardIsTheSameAfterItWasStored) {
    // A fixed seed, so that a failing round comes again in the next run.
    Base::Random random(7);
    for (int round = 0; round < 300; ++round) {
        Drops drops;
        for (int i = random.Range(0, 12); i > 0; --i) {
            // Few ids for up to a dozen pieces, so the same thing often comes twice and adding up
            // is tested too.
            const int id = random.Range(1, 8), value = random.Range(1, 100);
            switch (random.Range(0, 8)) {
            case 0:
                drops.AddToDrops(DropItem::Money(id, value).ConvertToDropData());
                break;
            case 1:
                drops.AddBoostDrop(DropItem::Boost(id, value));
                break;
            case 2:
                drops.AddUnlimitedBoostDrop(DropItem::UnlimitedBoost(id, value));
                break;
            case 3:
                drops.AddUpDropPart(DropItem::Lives(value));
                break;
            case 4:
                drops.AddInfiniteLivesDrop(value);
                break;
            case 5:
                drops.AddDecorSkin(id);
                break;
            case 6:
                drops.AddWardrobeSkin(id);
                break;
            default:
                drops.bpTokenMultiplier.push_back(DropItem::TokenMultiplier(id, value));
                break;
            }
        }
        const std::string stored = Base::ToJson(drops.GetAllDropDatas());
        // Equality must hold both by way of the stored text and by way of the plain items.
        ASSERT_EQ(Drops(Read(stored.c_str())), drops) << stored;
        ASSERT_EQ(Drops(drops.GetAllDropItems()), drops) << stored;
    }
}

TEST(Drops, WhatIsAddedUpLosesNothing) {
    // Goes through the table of kinds itself, so a kind that is added there is tested without a
    // change here.
    for (const DropKind& kind : DropKind::All()) {
        const DropItem item{kind.type, kind.sum ? kind.type : 4, 4};
        Drops some;
        some.AddUpDropPart(item);
        EXPECT_EQ(some.GetAllDropItems(), Drops::Items{item}) << kind.part;
        EXPECT_FALSE(some.IsEmpty()) << kind.part;
        const std::string stored = Base::ToJson(some.GetAllDropDatas());
        EXPECT_EQ(Drops(Read(stored.c_str())), some) << kind.part;
    }
}

// Money adds up, 60 + 40 = 100, but the later entry for lives replaces the earlier: 2, then 1,
// gives 1. Where the id is 0 the kind comes from _id, and an entry with 0 in both is passed over.
TEST(Price, IsReadFromEntriesAndPaidInParts) {
    Price price(Base::FromJson<std::vector<PriceData>>(R"([{"id":1,"data":{"currency":[{"currencyID":1,"count":60}]}},
        {"id":1,"data":{"currency":[{"currencyID":1,"count":40},{"currencyID":2,"count":5}]}},
        {"id":3,"data":{"lives":2}}, {"id":0,"_id":3,"data":{"lives":1}}, {"id":0,"_id":0,"data":{"lives":9}}])"));
    EXPECT_EQ(price.GetSoft(), 100);
    EXPECT_EQ(price.GetHard(), 5);
    EXPECT_EQ(price.lives.value, 1);
    for (const PriceItem& part :
         {PriceItem::Money(1, 60), PriceItem::Lives(1), PriceItem::Money(1, 40), PriceItem::Money(2, 5)}) {
        // Checked before each part, so the price may not count as paid until the last one, though
        // the 100 coins are paid as 60 and 40 with a life in between.
        EXPECT_FALSE(price.IsEmpty());
        price.SubstractPricePart(part);
    }
    EXPECT_TRUE(price.IsEmpty());
}

TEST(PaidSettings, AreMadeFromAPriceAndGiveItBack) {
    const auto cost = [](int currency) { return PriceData{PriceItem::CURRENCY, 0, {{{currency, 30}}, 0}}; };
    EXPECT_EQ(PaidSettings::CreateFromPrice(cost(2)).Price().GetHard(), 30);
    EXPECT_EQ(PaidSettings::CreateFromPrice(cost(6)).Price().GetHub(), 30);
    // The message says that a skin cannot be paid for with the currency of id 1; currencies 2 and
    // 6 are accepted above.
    EXPECT_EQ(ErrorOf([&] { PaidSettings::CreateFromPrice(cost(1)); }), "За скин нельзя платить валютой с id 1");
    EXPECT_EQ(ErrorOf([&] { PaidSettings().Price(); }), "Can't create price from an unpaid item or item for ads");
}

TEST(BoostLibItem, TellsItsTurnsAndPictures) {
    const auto boost = Base::FromJson<BoostLibItem>(
        R"({"id":37,"properties":[{"value":5,"field":"turns"},{"value":9,"field":"turns"}]})");
    // The first property named turns decides: 5, not 9 and not the sum. Without one there are 0
    // turns.
    EXPECT_EQ(boost.GetTurns(), 5);
    EXPECT_EQ(BoostLibItem().GetTurns(), 0);
    EXPECT_EQ(boost.ImagePath(), "boost_037.png");
}
