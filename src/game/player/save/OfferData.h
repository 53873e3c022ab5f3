#pragma once
#include "base/Json.h"

namespace Quillmont::Game {

enum class BankType : std::int32_t;

namespace Save {

struct SpecialOfferItem {
    /// How often an item of a shop was bought and shown.
    struct ItemState {
        int itemId = 0;
        int buyCount = 0, showCount = 0;
        int fullBuyCount = 0; ///< settled; more in `buyCount` was bought during the present show

        void Fields(Base::JsonFields& f);
        bool operator==(const ItemState&) const = default;
    };

    BankType type{};
    int bankId = 0; ///< the main item on sale; 0 for none
    std::vector<int> bankIds, marketIds;
    int marketId = 0;
    int beginShowTime = 0; ///< seconds; 0: never shown
    int beginBuyTime = 0;
    bool windowShowedInCurrentCondition = false;
    int crystalsInMoneyBox = 0, prevCrystalsInMoneyBox = 0;
    int prevLevelCount = 0, currentLevelCount = 0;
    std::int64_t lastDailyRewardTimestamp = 0; ///< seconds
    int dailyRewardCounter = 0;
    bool windowShowed = false;
    bool wasMissed = false;
    int lastWindowShowTimeStemp = 0;
    std::vector<ItemState> boughtBankItems, boughtMarketItems;

    void Fields(Base::JsonFields& f);
    bool operator==(const SpecialOfferItem&) const = default;
};

struct SpecialOfferData {
    std::vector<SpecialOfferItem> offers; ///< one for each type
    std::vector<int> lastActiveOffersMainBankIds;

    void Fields(Base::JsonFields& f);
    bool operator==(const SpecialOfferData&) const = default;
};

/// How often an offer was shown while the player was within a range of levels.
struct LevelRangeShowItem {
    int bankId = 0;
    int currentNumOfShows = 0;
    int currentMin = 0, currentMax = 0; ///< -1: open

    void Fields(Base::JsonFields& f);
    bool operator==(const LevelRangeShowItem&) const = default;
};

struct LevelRangeShowsData {
    std::vector<LevelRangeShowItem> levelRangeShowItems;

    void Fields(Base::JsonFields& f);
    bool operator==(const LevelRangeShowsData&) const = default;
};

} // namespace Save
} // namespace Quillmont::Game
