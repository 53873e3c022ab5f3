#pragma once
#include "game/player/save/BattlePassSaveData.h"
#include "game/player/save/BillingData.h"
#include "game/player/save/EventItems.h"
#include "game/player/save/HomeData.h"
#include "game/player/save/OfferData.h"
#include "game/player/save/ProgressData.h"
#include "game/player/save/ServiceData.h"
#include "game/player/save/WalletData.h"

namespace Quillmont::Game::Save {

/// The test of libraries that the player takes part in.
struct ABTestData {
    int id = 0; ///< 0: none, the main library
    std::string libver, track, name;

    /// These answer whether anything is another now.
    bool SetData(int newId, const std::string& newLibver, const std::string& newTrack, const std::string& newName);
    bool SetMainMode() { return SetData(0, "null", {}, {}); }

    void Fields(Base::JsonFields& f);
    bool operator==(const ABTestData&) const = default;
};

/// Everything that one player has. It is stored on the device and on the server; what is written there outlives every
/// version of the game, so a key is never renamed.
struct PlayerData {
    bool gotInitialData = true; ///< the first rewards
    int timeHack = 0;           ///< seconds that testers have moved the clock
    bool fbRewardReceived = false;
    std::int64_t stamp = -1; ///< milliseconds of the last change
    std::int64_t registerStamp = 0;
    std::int64_t lastTimeSeen = 0;
    int daysGone = 0;
    int sessionId = 1; ///< counts the starts of the game
    int cheater = 0;   ///< 0, or the test that was not passed
    bool privacyAccept = false;
    QuestData quests, hubQuests;
    LivesData lives;
    LevelData levels;
    DailyBonusData dailyBonus;
    MoneyData moneyData;
    DecorData decorData;
    std::vector<AdTransaction> adTransactions;
    NpcData npcData;
    BoostData boostData;
    TutorialData tutorialData;
    AvatarData avatarData;
    BillingData billing;
    SpecialOfferData specialOfferData;
    std::vector<int> rewards; ///< those that are granted once, by id
    bool appRated = false;
    std::string type; ///< "user", "admin" or "system"
    ABTestData adTestData;
    AdsData adsData;
    RateUsData rateUsData;
    std::string firebaseNotificationToken;
    std::int64_t lastEnableNotesPermissionTime = 0;
    int notesPermissionCount = 0;
    LevelRangeShowsData levelRangeShowsData;
    FakeMailData fakeMail;
    OkGiftData okGiftData;
    std::string afAdset, afCampaign, afAttribution; ///< where the installation came from
    std::string ref;
    bool idfaRequested = false;
    bool isStarterVideoWatched = false;
    BattlePassSaveData battlePass;
    MysteryCaseEventItem mysteryCaseEventItem;
    CollectionEventItem collectionEventItem;
    StickerAlbumEventItem stickerAlbumEventItem;
    BattlePassDecorEventItem battlePassDecorEventItem;
    MegaBoostEventItem megaBoostEventItem;
    GachaEventItem gachaEventItem;
    CascadeEventItem cascadeEventItem;
    int lastBattlePassId = 0;
    WinStreakData winStreakData;
    std::vector<std::uint32_t> passedRunnerLevels; ///< orders of the levels whose run was offered

    /// Makes a fresh record that of a new player, who is yet to get the first rewards.
    void LoadInitialState(int session);
    /// Takes over everything but what belongs to this device and its session.
    void CopyFrom(const PlayerData& source);

    void Fields(Base::JsonFields& f);
    bool operator==(const PlayerData&) const = default;
};

} // namespace Quillmont::Game::Save
