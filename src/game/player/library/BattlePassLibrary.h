#pragma once
#include "core/library/Library.h"
#include "game/player/economy/DropData.h"
#include "game/player/library/ResponseTargeting.h"

namespace Quillmont::Game {

struct BattlePassTimeData {
    struct Date {
        int day = 0, month = 0;
        void Fields(Base::JsonFields& f);
    };

    std::string type; ///< "base" or "short"
    Date begin, end;  ///< days on which a short pass may start; may go over the new year
    int duration = 0;
    int durationInDays = 0;
    int order = 0; ///< the lowest comes first

    void Fields(Base::JsonFields& f);
};

struct RewardByStep {
    int price = 0; ///< tickets from the step before
    std::vector<DropData> free, paid;
    std::vector<DropData> promo; ///< for an advertisement, in place of the free one
    void Fields(Base::JsonFields& f);
};

struct BattlePassBigPrizeData {
    int ticketPrices = 0;
    std::vector<DropData> drop;
    void Fields(Base::JsonFields& f);
};

struct BattlePassLibItem final : Core::BaseLibItem {
    int firstEdition = 0; ///< the pass that this one repeats; 0: none
    std::string title;
    TargetingRules targeting;
    BattlePassTimeData battlepassData;
    std::uint64_t beginDate = 0, endDate = 0;
    std::vector<RewardByStep> rewardsByStep;
    std::vector<BattlePassBigPrizeData> mainPrize; ///< in turn, and again from the first
    std::vector<int> priorityDecor;                ///< skins that the window for buying it shows
    int priceUnlock = 0;                           ///< the pack that opens the paid line
    std::vector<int> costBuyingStages;
    int uiBundle = 0, artBundle = 0;
    std::string firstColor, secondColor, thirdColor; ///< "#ff9c74" or a name
    int centralDecor = 0;
    int adsForPaidUnlock = 0; ///< advertisements for one paid reward; 0: it cannot be had so
    std::string headerText;

    void Fields(Base::JsonFields& f);
};

class BattlePassLibrary final : public Core::BaseItemListLibrary<BattlePassLibrary, BattlePassLibItem> {
public:
    BattlePassLibrary();
};

} // namespace Quillmont::Game
