#pragma once
#include "core/library/Library.h"
#include "game/player/economy/DropData.h"
#include "game/player/economy/Price.h"
#include "game/player/library/ResponseTargeting.h"

/// Events that last a while. Their levels stand with the others.
namespace Quillmont::Game {

struct EventLibItem final : Core::BaseLibItem {
    struct Drop {
        std::vector<DropData> drop;
        void Fields(Base::JsonFields& f);
    };
    /// What levels give in the event of mysterious boxes.
    struct MysteryCaseRangeRewards {
        int firstLevel = 0, finalLevel = 0, guaranteedRewardLevel = 0;
        float chanceWinning = 0;
        std::vector<DropData> reward; ///< one of them is drawn
        void Fields(Base::JsonFields& f);
    };
    struct BattlePassDecors {
        int decorSkins = 0;
        std::vector<PriceData> price;
        void Fields(Base::JsonFields& f);
    };
    struct GachaReward {
        float weight = 0;
        std::vector<DropData> drop;
        bool rare = false;
        void Fields(Base::JsonFields& f);
    };
    struct EventData {
        static constexpr int NoIteration = -1, SecondsPerDay = 86400;
        enum class CollectionTarget : std::int32_t {
            Red = 1,
            Blue = 2,
            Green = 3,
            Yellow = 4,
            Purple = 5,
            Bee = 6,
            Rocket = 7,
            Bomb = 8,
            Spinner = 9,
        };
        struct StickerAlbumPage {
            std::vector<int> stickers;
            std::vector<Drop> pageDrop;
            void Fields(Base::JsonFields& f);
        };

        std::string type;                 ///< the kind: "mysteryCase", "gacha" ...
        std::uint64_t begin = 0, end = 0; ///< milliseconds since 1970; 0: none
        int duration = 0;                 ///< seconds; 0: from the dates, else the days
        int durationInDays = 0;
        int iteration = NoIteration; ///< seconds between two times; -1: from the days
        int iterationInDays = NoIteration;
        int startOnLevel = 0; ///< order

        // Mysterious boxes
        int lifeRecoveryTime = 0; ///< seconds until the next free try
        std::vector<MysteryCaseRangeRewards> levelRewards;
        std::vector<DropData> finalReward;
        // Collecting
        CollectionTarget collectItem{};
        // Stickers
        int timeToNewSticker = 0; ///< minutes
        std::vector<StickerAlbumPage> pages;
        // Decor of the battle pass
        int battlePassType = 0; ///< the short pass it belongs to
        std::vector<BattlePassDecors> decors;
        std::string mainColor, bannerColor, borderColor;
        int dialog = 0;
        // Mega boost
        int scoreToLaunch = 0, beeScoreMatch = 0, BeeScoreSpinner = 0;
        bool activeForHard = false; ///< also in hard levels
        // Gacha
        std::vector<GachaReward> rewards;
        int cooldown = 0;
        int rateCurrency = 0; ///< hard money for one of its own

        void Fields(Base::JsonFields& f);
    };

    std::string title, startDescription;
    TargetingRules targeting;
    EventData event;
    std::vector<int> incompatibility; ///< events that do not run at the same time
    int uiBundle = 0, artBundle = 0;
    std::vector<Drop> arrayDrop;
    std::vector<int> dropConditions; ///< how much each step of collecting takes
    int centralDecor = 0;

    void Fields(Base::JsonFields& f);
};

struct StickerLibItem final : Core::BaseLibItem {
    std::string name; ///< also of its sprite
    int weight = 0;
    void Fields(Base::JsonFields& f);
};

class EventLibrary final : public Core::BaseItemListLibrary<EventLibrary, EventLibItem> {
public:
    EventLibrary();
};

class StickerLibrary final : public Core::BaseItemListLibrary<StickerLibrary, StickerLibItem> {
public:
    StickerLibrary();
};

} // namespace Quillmont::Game
