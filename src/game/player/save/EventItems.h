#pragma once
#include "game/player/economy/DropData.h"

/// What the save keeps of each kind of timed event. Times are server times in seconds.
namespace Quillmont::Game::Save {

struct EventItem {
    bool isActiveState = false;
    int lastWindowShowTime = 0;
    int beginEventDate = 0;              ///< when it first began
    int beginEventDateLastIteration = 0; ///< when its present or last round began
    int stateEndServerTime = 0;
    int bankId = 0; ///< the library's event that this belongs to; 0 for none
    bool showedWindow = false;

    void Fields(Base::JsonFields& f);
    bool operator==(const EventItem&) const = default;
};

struct MysteryCaseEventItem : EventItem {
    bool isFinished = false;
    bool showedBillsOnceBefore = false;
    bool freeAttemptIsAvailable = false;
    int lastFreeAttemptTimestamp = 0;
    bool isRunOwed = false;                             ///< paid for, and no case was opened yet
    std::optional<std::vector<DropData>> unclaimedDrop; ///< won and not yet handed out; none before the first run

    void Fields(Base::JsonFields& f);
    bool operator==(const MysteryCaseEventItem&) const = default;
};

struct CollectionEventItem : EventItem {
    bool isFinished = false;
    int collected = 0;

    void Fields(Base::JsonFields& f);
    bool operator==(const CollectionEventItem&) const = default;
};

struct StickerAlbumEventItem : EventItem {
    int hardLevelAttempts = 0;
    int lastFreeStickerTime = 0;        ///< the game's clock; 0: never
    std::vector<int> collectedStickers; ///< in the album
    std::vector<int> unclaimedStickers;

    void Fields(Base::JsonFields& f);
    bool operator==(const StickerAlbumEventItem&) const = default;
};

struct BattlePassDecorEventItem : EventItem {
    struct BuyItemStamp {
        int bankId = 0;
        int endCooldownStamp = 0;

        void Fields(Base::JsonFields& f);
        bool operator==(const BuyItemStamp&) const = default;
    };

    std::vector<int> finishedEvents;
    int collectedDecorsCount = 0;
    int gettedChestsCount = 0;
    bool isFinished = false;
    int x2MultipliersEndStamp = 0, x3MultipliersEndStamp = 0;
    bool dialogShowed = false;
    std::vector<BuyItemStamp> buyBankItems;

    void Fields(Base::JsonFields& f);
    bool operator==(const BattlePassDecorEventItem&) const = default;
};

struct MegaBoostEventItem : EventItem {
    bool usedFreeAttempt = false;

    void Fields(Base::JsonFields& f);
    bool operator==(const MegaBoostEventItem&) const = default;
};

/// An event that remembers which of its kind have ended. The cascade event has no more than this.
struct CascadeEventItem : EventItem {
    std::vector<int> finishedEvents;
    bool isFinished = false;
    int lastEventFinishTime = 0;

    void Fields(Base::JsonFields& f);
    bool operator==(const CascadeEventItem&) const = default;
};

struct GachaEventItem : CascadeEventItem {
    std::vector<int> collectedDrop; ///< places of the prizes taken

    void Fields(Base::JsonFields& f);
    bool operator==(const GachaEventItem&) const = default;
};

} // namespace Quillmont::Game::Save
