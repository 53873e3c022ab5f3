#pragma once
#include "core/library/BundleLibrary.h"
#include "game/player/economy/Drops.h"
#include "game/player/economy/Price.h"
#include "game/player/library/BankType.h"
#include "game/player/library/ResponseTargeting.h"

/// What is sold: packs and offers for money, and single things for what the player has earned.
namespace Quillmont::Game {

/// Orders of levels between which something is shown; -1 in either bound means all levels.
struct LevelShowRange {
    int min = 0, max = 0;
    void Fields(Base::JsonFields& f);
};

struct BankLibItem final : Core::BaseLibItem {
    std::string title;
    TargetingRules targeting;
    float price = 0;
    float priceFactor = 0; ///< above 1: a former price is shown, so many times as high
    float usdPrice = 0;
    float priceTargeting = 0; ///< against the player's highest payment
    int discount = 0;         ///< percent
    std::vector<DropData> drop;
    std::vector<DropData> dailyDrop; ///< of a subscription
    int countDays = 0;
    int limitShop = 0, limitShow = 0; ///< 0: no limit
    int duration = 0;                 ///< seconds
    int cdShop = 0;                   ///< seconds after a purchase
    int cdTimeout = 0;
    std::vector<std::string> textLocales;
    std::string firstColor, secondColor;
    int minCurrency = 0, maxCurrency = 0; ///< what the money box holds when it is shown, and at most
    int coef = 0;
    int sequence = 0; ///< among the packs of one offer
    BankType type = BankType::None;
    int bundle = 0;
    std::string identificator; ///< of the product in the store
    std::vector<LevelShowRange> showRanges;
    int linkBattlePass = 0, linkBattlePassSecond = 0;
    bool availablePB = false; ///< brings the paid line of the battle pass
    int adShowsPrice = 0;     ///< advertisements that pay for it

    Core::BundleLibItem* Bundle() const;
    static bool CompareBySequence(const BankLibItem* a, const BankLibItem* b) { return a->sequence < b->sequence; }
    static bool CompareByBundleId(const BankLibItem* a, const BankLibItem* b) { return a->bundle < b->bundle; }

    void Fields(Base::JsonFields& f);
};

/// Its id is a `BankType`.
struct BankTypeLibItem final : Core::BaseLibItem {
    int displayVariant = 0;
    std::vector<BankType> incompatibility; ///< kinds that do not run at the same time
    void Fields(Base::JsonFields& f);
};

struct BankTypeGroupLibItem final : Core::BaseLibItem {
    int count = 0; ///< how many of them run at the same time
    std::vector<BankType> bankTypeGroup;
    void Fields(Base::JsonFields& f);
};

struct MarketLibItem final : Core::BaseLibItem {
    std::vector<PriceData> price;
    std::vector<DropData> drop;
    int bundle = 0;
    int adShowsPrice = 0; ///< advertisements that pay for it

    const Game::Price& Price() const { return _price ? *_price : _price.emplace(price); }
    const Drops& Drop() const { return _drop ? *_drop : _drop.emplace(Drops::Known(drop)); }
    Core::BundleLibItem* Bundle() const;
    static bool CompareByBundleId(const MarketLibItem* a, const MarketLibItem* b) { return a->bundle < b->bundle; }

    void Fields(Base::JsonFields& f);

private:
    mutable std::optional<Game::Price> _price;
    mutable std::optional<Drops> _drop;
};

class BankLibrary final : public Core::BaseItemListLibrary<BankLibrary, BankLibItem> {
public:
    BankLibrary();
    std::vector<BankLibItem*> GetItemsByType(BankType type);

protected:
    bool SupportsValidation() const override { return true; }
    bool TestItemIsValid(BankLibItem& item) override;
};

class BankTypeLibrary final : public Core::BaseItemListLibrary<BankTypeLibrary, BankTypeLibItem> {
public:
    BankTypeLibrary();
    using BaseItemListLibrary::GetItem;
    BankTypeLibItem* GetItem(BankType type) { return GetItem(static_cast<int>(type)); }
};

class BankTypeGroupLibrary final : public Core::BaseItemListLibrary<BankTypeGroupLibrary, BankTypeGroupLibItem> {
public:
    BankTypeGroupLibrary();
};

class MarketLibrary final : public Core::BaseItemListLibrary<MarketLibrary, MarketLibItem> {
public:
    static constexpr int ID_SPINNER = 1, ID_BEES = 2, ID_FIREWORKS_AND_BOMB = 3, ID_HAMMER = 4, ID_MAUL = 5,
                         ID_GLOVE = 6, ID_EXTRA_MOVES = 7, ID_MOVES_AND_FIREWORKS_AND_BOMB = 8,
                         ID_MOVES_AND_FIREWORKS_AND_BOMB_AND_SPINNER = 9, ID_LIVES = 10;
    static constexpr int ID_MYSTERY_CASE_ADDITIONAL_TRY_1 = 11, ID_MYSTERY_CASE_ADDITIONAL_TRY_2 = 12,
                         ID_MYSTERY_CASE_ADDITIONAL_TRY_3 = 13, ID_MYSTERY_CASE_ADDITIONAL_TRY_4 = 14,
                         ID_MYSTERY_CASE_ADDITIONAL_TRY_5 = 15, ID_MYSTERY_CASE_RESTART = 16;
    static constexpr int ID_MEGA_BOOST_ADDITIONAL_TRY_1 = 17, ID_MEGA_BOOST_ADDITIONAL_TRY_2 = 18,
                         ID_MEGA_BOOST_ADDITIONAL_TRY_3 = 19, ID_GACHA = 21;

    MarketLibrary();
    MarketLibItem* GetItemWithBoostDrop(int boostId);
    /// Of a single one, rounded down; 0 when it is not sold.
    int GetBoostHardPrice(int boostId);
    // Only items whose bundle exists.
    MarketLibItem* GetItemByBundle(int bundleId);
    std::vector<MarketLibItem*> GetItemsByBundle(int bundleId);
};

} // namespace Quillmont::Game
