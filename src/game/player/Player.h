#pragma once
#include "base/Event.h"
#include "base/Instance.h"
#include "core/process/Process.h"
#include "core/scheduler/Juggler.h"
#include "game/player/save/PlayerStore.h"

namespace Quillmont::Match3 {
enum class EFinishReason : std::uint8_t;
}

namespace Quillmont::Game {

namespace Save {
struct BillingItem;
enum class EAvatarType : std::int32_t;
} // namespace Save

class AdsPriceController;
class BattlePassController;
class BoostsController;
class DailyBonusController;
class DecorController;
class DropController;
class FinishedLessons;
class EventsController;
class GameAdsController;
class LevelController;
class LiveController;
struct LevelLibItem;
class MoneyController;
class NeedsController;
class NpcController;
class PlayerSubcontroller;
class PriceController;
class QuestController;
class QuestLibItem;
class RateUsController;
class SettingsController;
class SpecialOffersController;
class Targeting;
class TargetingRules;
class WinStreakController;

/// Everything that the game knows of its player: the save, the device's settings, and a controller for each feature.
/// All changes of the save end in SaveData; it is written at most every 30th frame, and when the game pauses or ends.
class Player final : public Base::Instance<Player>,
                     public Base::Trackable,
                     public Core::ILateUpdateHandler,
                     public Core::IPauseHandler,
                     public Core::IQuitHandler {
public:
    static constexpr int SAVE_SKIP_FRAMES = 30;

    Player();
    ~Player();

    // Life. The same player may be finalized again; before a new one is made, the old one is disposed.

    /// Loads the records. Fails when there is a save that can't be read.
    std::shared_ptr<Core::Process> CreateInitProcess();
    /// Brings an old save up to date and sets the controllers up.
    std::shared_ptr<Core::Process> CreateFinalizationProcess();
    /// Calls back when that is done, at once if it is.
    static void HandleInitialize(Base::Action<> callback);
    /// Lets go of what must not run while the game restarts around this player.
    void HoldTillNextFinalization();
    void Dispose();

    // The controllers, null until they are set up. PlayerSetup.cpp knows them all.

    LiveController* Lives = nullptr;
    QuestController* Quests = nullptr;
    QuestController* HubQuests = nullptr; ///< only in games with a hub
    LevelController* Levels = nullptr;
    NeedsController* Needs = nullptr;
    MoneyController* Money = nullptr;
    PriceController* Price = nullptr;
    DropController* Drop = nullptr;
    DailyBonusController* DailyBonus = nullptr;
    DecorController* Decor = nullptr;
    NpcController* Npc = nullptr;
    AdsPriceController* AdsPrice = nullptr;
    BoostsController* Boosts = nullptr;
    SpecialOffersController* SpecialOffers = nullptr;
    GameAdsController* Ads = nullptr;
    FinishedLessons* Tutorial = nullptr;
    RateUsController* RateUs = nullptr;
    BattlePassController* BattlePasses = nullptr;
    EventsController* Events = nullptr;
    WinStreakController* WinStreak = nullptr;

    /// Nothing is on its way to the counters any more: they show what there is.
    void SyncControllersFakeDatas();

    std::unique_ptr<SettingsController> Settings; ///< none until they are loaded
    std::string AdvertisingId;
    Match3::EFinishReason RoundFinishReason{}; ///< of the last level played
    int CurrentLocationId = 0;

    // The save.

    Save::PlayerData& GetData() { return *_data; } ///< stays at its address
    /// Puts another save in its place; every controller takes its part anew.
    void SetData(Save::PlayerData data);
    /// Notes a change.
    void SaveData();
    /// Writes what has changed.
    void TryProcessSave();
    void ForcedSave();
    /// Notes that the server lacks something.
    void MarkUnsent();
    /// Counts those notes: another number means that the save has changed since.
    std::uint64_t ChangeCount() const { return _changeCount; }
    /// The save is about to be written: what was concluded from it may be old.
    Base::Event<> OnFlush;

    /// Nothing writes again what was removed; the game restarts after it.
    void RemovePlayerData();
    void RemoveAllData();

    Save::PlayerAppsFlyerHack& PlayerAppsFlyerHack() { return *_hack; }
    void SaveAppsfyerHack() { _store.SaveHack(*_hack); }

    // Account and attribution. Each of them saves.

    void SetPrivacyPolicyAccept();
    void SetFirebaseToken(const std::string& token);
    void SetIDFARequested();
    void SetAvatar(Save::EAvatarType type, int libItemId);
    void SetAvatarNickname(const std::string& nickname);
    void SetAfConversionData(const std::string& adset, const std::string& campaign, const std::string& attribution);
    void SetRef(const std::string& ref);
    void SaveStarterVideoWatchingState();
    void AddTimeHack(int seconds);
    void TrySetCheaterFlag(int code); ///< the first code stays
    void CheckForMoneyCheating();
    void AddBilling(const Save::BillingItem& item);

    /// Whether the player is among those that something is meant for.
    bool CheckTargeting(const TargetingRules& rules);
    bool IsAdmin() const;
    const std::string& PlayerId() const; ///< empty until the settings are loaded
    std::vector<QuestController*> QuestControllers() const;
    bool FailedLastLevelInSession() const;

    // Levels and quests.

    bool CanStartLevel() const;
    /// Takes the life that the level may cost.
    void StartLevel(const LevelLibItem& level);
    Base::Event<const LevelLibItem&> OnLevelStarted;
    void AbortLevel(); ///< counts as lost

    /// The counters show at once that the quest is paid; the rest waits for ExecuteLastQuestProcess. Answers the number
    /// under which the price flies, -1 when the player can't pay.
    int PayAndProcessQuest(const QuestLibItem& quest);
    /// Pays the last such quest and lets it go on. Does nothing when there is none.
    void ExecuteLastQuestProcess();
    void SetLevel(std::uint32_t order); ///< a jump, for developers

    // Which library the player gets.

    enum class LibraryMode : std::int32_t { Undefined = 0, Main = 1, Ab = 2, Hack = 3 };
    static constexpr const char* HACKED_LIBVER_PLAYER_PREFS_KEY = "hackedLibver";
    static constexpr const char* HACKED_INITLIBVER_PLAYER_PREFS_KEY = "hackedInitLibver";

    LibraryMode GetCurrentLibraryMode() const;
    std::string GetCurrentLibver() const;
    static std::string GetInitLibver();
    void SetLibraryMode(LibraryMode mode, const std::string& libver, int abId = 0, const std::string& abTrack = {},
                        const std::string& abName = {});
    void SetMainLibraryMode();
    void SetAbLibraryMode(int id, const std::string& libver, const std::string& track, const std::string& name);
    void SetHackLibraryMode(const std::string& libver);
    /// Also after every load of the save.
    static Base::Event<>& LibraryModeChangedEvent();

private:
    void InitSettings();
    void InitLocalData();
    void GenerateHash();

    template<class T, class... Args>
    void SetUp(T*& controller, const Args&... args);
    void SetupQuestController();
    void SetupHubQuestController();
    std::shared_ptr<Core::Process> CreateSubcontrollersSetupProcess();
    void RequestTrackingAuthorization(Base::Action<> onDone);
    void RequestConsentInformation(Base::Action<> onDone);
    void MigrateData();
    void ValidateData();
    void TryAbortLastPlayingLevel();
    void StartSaving();
    void StopSaving();
    void OnInitialized();

    void LateUpdate() override;
    void HandlePause(bool pauseStatus) override;
    void HandleQuit() override;

    static void LeaveHackMode();
    void HandleLibraryModeSet(bool changed);

    Save::PlayerStore _store;
    std::unique_ptr<Save::PlayerData> _data;
    std::unique_ptr<Save::PlayerGameSettings> _gameSettings;
    std::unique_ptr<Save::PlayerAppsFlyerHack> _hack;
    bool _isLoaded = false;              ///< what `_data` holds is the player's
    bool _isNewData = false;             ///< and was made by this start of the game
    bool _isUserConsentObtained = false; ///< to ads chosen for this user
    bool _needFlushSave = false;
    int _framesSkiped = 0;
    std::uint64_t _changeCount = 0;

    std::unique_ptr<Targeting> _targeting;
    Base::Action<> _lastQuestProcess;
    bool _lastQuestProcessRunning = false;

    std::vector<std::unique_ptr<PlayerSubcontroller>> _controllers; ///< in the order in which they were set up
};

} // namespace Quillmont::Game
