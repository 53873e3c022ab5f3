#pragma once
#include "core/library/Library.h"
#include "game/player/economy/DropData.h"
#include "game/player/economy/Price.h"
#include "game/player/library/ResponseTargeting.h"

namespace Quillmont::Game {

/// The settings that the makers of the game change from afar. A key that is missing is 0, false or empty. Some are read
/// by nobody; they stay, so that a document is written back as it was.
struct ControlClient {
    enum class EStateTransitionType : std::int32_t { AfterAnything = 0, AfterWin = 1, AfterLose = 2, AfterEvents = 3 };

    struct LivesControls {
        int max = 0;
        int autoIncrementTime = 0; ///< seconds for one life
        std::vector<PriceData> price;
        void Fields(Base::JsonFields& f);
    };
    struct HideableObjectConst {
        float fadeInTime = 0, fadeOutTime = 0;
        void Fields(Base::JsonFields& f);
    };
    struct CameraControls {
        float zoomMin = 0, zoomMax = 0;
        float zoomMaxScale = 0; ///< while a decor is looked at
        float zoomInit = 0, dampenFactor = 0;
        void Fields(Base::JsonFields& f);
    };
    struct BoostsMinLevel {
        int glove = 0, maul = 0, hammer = 0, bees = 0, fireworksAndBomb = 0, spinner = 0;
        void Fields(Base::JsonFields& f);
    };
    struct MagicTimeBoostCost {
        int bomb = 0;
        int bee = 0;    ///< jet tiles
        int rocket = 0; ///< line tiles
        int spinner = 0;
        void Fields(Base::JsonFields& f);
    };
    struct NotificationControls {
        int lineDuration = 0;
        std::vector<int> scheduleRange;
        void Fields(Base::JsonFields& f);
    };
    struct KeyValueControls {
        std::string key, value;
        void Fields(Base::JsonFields& f);
    };
    struct LivesForAds {
        int trigger = 0, limit = 0;
        void Fields(Base::JsonFields& f);
    };
    struct RateUsControls {
        bool revoteSupported = false; ///< asks again who rated this version
        int interval = 0;             ///< seconds between two times
        int sessionInterval = 0;      ///< visits between two times
        int showsLimit = 0;           ///< 0: never
        void Fields(Base::JsonFields& f);
    };
    struct TutorialControls {
        int timeout = 0;
        void Fields(Base::JsonFields& f);
    };
    struct FacebookControls {
        bool setAutoLogAppEventsEnabled = false;
        void Fields(Base::JsonFields& f);
    };
    struct EnableNotesPermission {
        int maxPermissionsCount = 0, newPermissionCoolDown = 0;
        void Fields(Base::JsonFields& f);
    };
    struct FriendsFeedPanel {
        TargetingRules hideOnLevels;
        void Fields(Base::JsonFields& f);
    };
    struct PostboxControls {
        int postboxLimit = 0; ///< letters that are kept; 0: all
        int showCountInSession = 0;
        TargetingRules postboxLvl;
        void Fields(Base::JsonFields& f);
    };
    struct AdConversion {
        bool platforms = false; ///< whether skins for advertisements are sold instead
        int decorSkinCoef = 0;
        int npcSkinCoef = 0; ///< their price in hard money
        void Fields(Base::JsonFields& f);
    };
    struct RandomSpecialOfferReminder {
        int showCountInSession = 0;
        int howOftenToShow = 0; ///< changes of screen between two times
        EStateTransitionType stateTransitionType = EStateTransitionType::AfterAnything;
        void Fields(Base::JsonFields& f);
    };
    struct IDFA {
        bool rewardEnabled = false;
        int showLevel = 0;
        bool noRewardWindowEnabled = false;
        void Fields(Base::JsonFields& f);
    };
    struct Ads {
        TargetingRules enabledTargeting;
        TargetingRules secondaryMediatorTargeting; ///< who gets the second network
        int loadAdFailedCooldown = 0;              ///< seconds; 60 unless positive
        void Fields(Base::JsonFields& f);
    };
    struct AdmobData {
        std::string adUnitIdRewarded, adUnitIdInterstitial, adUnitIdBanner;
        std::vector<std::string> testDevices;
        void Fields(Base::JsonFields& f);
    };
    struct ApplovinData {
        std::string adUnitIdRewarded, adUnitIdInterstitial, adUnitIdBanner;
        void Fields(Base::JsonFields& f);
    };
    struct YandexMobileData {
        std::string adUnitIdRewarded, adUnitIdInterstitial, adUnitIdBanner;
        std::vector<std::string> testDevices;
        void Fields(Base::JsonFields& f);
    };
    struct LevelWinAdvReward {
        float first = 0, second = 0, third = 0;
        void Fields(Base::JsonFields& f);
    };
    struct SyslogControls {
        int appLogsLimit = 0, requestsLogsLimit = 0;
        void Fields(Base::JsonFields& f);
    };
    struct WinStreakData {
        int minLevel = 0;           ///< order
        bool hasSoftFactor = false; ///< doubles soft money
        bool enabled = false;
        void Fields(Base::JsonFields& f);
    };
    struct BattlePass {
        int levelTicketsCount = 0;             ///< for a won level
        bool reduceTicketsOnLevelLose = false; ///< with each failed try
        void Fields(Base::JsonFields& f);
    };
    struct ArrayTargetings {
        TargetingRules targeting;
        void Fields(Base::JsonFields& f);
    };
    struct PiggyBank {
        int firstCheckPoint = 0, secondCheckPoint = 0;
        int lastCheckPoint = 0; ///< the most it holds
        void Fields(Base::JsonFields& f);
    };

    float beginCameraMovementThreshold = 0; ///< a longer drag of the camera lets go of the decor under the finger
    float decorDetectTime = 0;              ///< seconds a finger rests before it counts as pressing a decor
    float decorActivationTime = 0;          ///< seconds until the pressed decor can be edited
    float decorMoveThreshold = 0;           ///< times 1000, against the square of the way that the finger went
    float cutsceneRewindSpeed = 0;
    int magicTimeSkipLevel = 0;
    std::vector<DropData> initialDrops; ///< what new players begin with
    LivesControls lives;
    HideableObjectConst hideableObjectConst;
    CameraControls camera;
    int lastLevel = 0;   ///< order of the last level there is
    int lastChapter = 0; ///< how many main chapters there are
    BoostsMinLevel boostsMinLevel;
    std::vector<DropData> fbReward;             ///< for signing in
    MagicTimeBoostCost magicTimeBoostCostTurns; ///< turns that a boost tile is worth
    MagicTimeBoostCost magicTimeBoostCostCoins; ///< coins when it fires
    float netMarketRevenue = 0;
    std::string groupLink; ///< the players' group, without `groupFbId`
    std::string groupFbId;
    NotificationControls notification;
    std::vector<std::string> charAutoInteractionRange;
    std::vector<KeyValueControls> languages; ///< locale code and name
    int failsForHint = 0;
    std::vector<std::string> linksFromRateWindow, mobileAdsTestDevices;
    int chaptersInBuild = 0;
    bool privacyPolicyEnabled = false;
    int pauseLimit = 0; ///< seconds away after which coming back is reported
    bool buyTurnsWindowEnabled = false;
    int maxJsonItemCountForSend = 0; ///< records in one request of the analytics; 5 unless positive
    TargetingRules skinPanelTargeting;
    LivesForAds livesForAdsOnFail;
    int kibanaSyncTime = 0;                  ///< seconds
    int chaptersCountForReloading = 0;       ///< whose files are fetched ahead; -1: all, 0: none
    int chaptersCountBeforeEnd = 0;          ///< fetches more when so many prepared chapters are left
    int bundlesCacheExpiration = 0;          ///< days; never less than 30
    bool bundlesManualDeleteEnabled = false; ///< deletes what a new library no longer lists
    RateUsControls rateUs;
    TutorialControls tutorial;
    int seedVariations = 0; ///< seeds go from 1 to this; 0: all there are
    bool recommendedSeedsEnabled = false;
    FacebookControls facebook;
    int dailyBonusWindowBundle = 0;
    EnableNotesPermission enableNotesPermission;
    bool fbAuthorizeButtonsEnabled = false;
    int forceReloadLimit = 0; ///< seconds away after which the game starts afresh; 0: never
    int levelsInBuild = 0;
    int levelsCountForUpdate = 0; ///< coming levels whose files are fetched
    RandomSpecialOfferReminder randomSpecialOfferReminder;
    int delayOfCloseLevelAd = 0; ///< seconds
    FriendsFeedPanel friendsFeedPanel;
    PostboxControls postbox;
    int autoSyncTime = 0; ///< seconds; 30 unless positive
    int pingSyncTime = 0; ///< seconds; 30 unless positive
    bool popupsEnabled = false;
    float questReminderIcoScale = 0;
    int okPrepareAdCooldown = 0, afActivationLevelEvent = 0;
    IDFA idfa;
    bool m3BoardShakingEnabled = false, m3EnlargedTilesEnabled = false, firstLevelAutoStart = false;
    AdConversion adConversion;
    bool useAppQuit = false;
    TargetingRules mapPanelTargeting;
    int retryLevelImporterLimit = 0; ///< only on the web
    int m3SwapDuration = 0;          ///< milliseconds
    float m3GravityMaxVel = 0, m3GravityAcc = 0;
    int m3JetFlightDurCoef1 = 0, m3JetFlightDurCoef2 = 0, m3JetFlightMaxTotalDur1 = 0, m3JetFlightMaxTotalDur2 = 0;
    float m3JetFlightMinRadius = 0, m3JetFlightMaxRadius = 0;
    float maxTimeDelta = 0; ///< whole seconds that the server's time may leap in one step; at least 1
    int maxSlotsOffer = 0;  ///< special offers at one time
    Ads ads;
    AdmobData admob;
    ApplovinData applovin;
    YandexMobileData yandexmobile;
    bool starterVideoEnabled = false;
    float defaultDecorZoom = 0;
    int moneyBoxCrystallsForLevel = 0; ///< hard money
    bool battlePassPurchasedEffects = false;
    int battlePassPurchasedLifesCount = 0; ///< most lives with a bought pass
    int battlePassOutOfTurnsTurnsAdd = 0;
    bool locationsEnabled = false;
    int showMapQuestId = 0; ///< completing it opens the map
    LevelWinAdvReward levelWinAdvReward;
    bool showVirality = false;
    bool logCurrency = false; ///< tells testers how the store writes prices
    int battlePassExtensionTime = 0; ///< seconds
    int battlePassExtensionTicketsBonus = 0;
    bool autoPlayOnComplete = false;
    int antiAliasing = 0; ///< samples
    int bpDecorEventMultiplier = 0;
    TargetingRules offersForAdsTargeting;
    bool isMagicTimeDropsEnabled = false;
    SyslogControls syslog;
    bool privacyButtonEnabled = false, showOffersOnStart = false, skipVideoButtonEnabled = false,
         showFirstLocationOnStart = false;
    int fpsLogTimeInterval = 0; ///< seconds that reports of the frame rate tell of
    bool hubEnabled = false;
    TargetingRules decorPanelTargeting;
    float clusterZoom = 0; ///< from here on bubbles of decor are drawn together
    bool enableAudio = false;
    WinStreakData winStreak;
    BattlePass battlePass;
    TargetingRules enableRunnerMetagame;
    std::vector<KeyValueControls> runnerLevelTriggers; ///< trigger and scene
    int runnerCoinsPenalty = 0;                        ///< takes the place of the runner's own when positive
    int gachaTimeEndWindowShowTime = 0;                ///< seconds before the end
    std::vector<std::string> consentTestDevices;
    std::vector<int> appsflyerLogLevels;               ///< orders of levels that are reported
    std::vector<ArrayTargetings> turnsForAdsTargeting; ///< one that is filled in and matches is enough
    PiggyBank piggyBank;
    TargetingRules interstitialWinAltTargeting; ///< another kind of advertisement after a win

    void Fields(Base::JsonFields& f);
};

struct ControlLibData final : Core::BaseLibData {
    ControlClient client;
    void Fields(Base::JsonFields& f);
};

class ControlLibrary final : public Core::BaseSingleDataLibrary<ControlLibrary, ControlLibData> {
public:
    ControlLibrary();
    /// Null until a library is loaded.
    static const ControlClient* Client();
};

} // namespace Quillmont::Game
