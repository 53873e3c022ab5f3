#pragma once
#include "core/scheduler/Juggler.h"
#include "game/player/PlayerSubcontroller.h"
#include "game/player/economy/Drops.h"
#include "game/player/save/ServiceData.h"
#include "game/services/ads/AdsController.h"
#include "game/services/ads/AdsPlaces.h"
#include "game/services/ads/GameAdFactories.h"

namespace Quillmont::Game {

struct AdvTargetingLibItem;

/// Who may see an advertisement where, how often, and of which kind. Whoever shows one asks `CanShowAdsNow` first, and
/// gives the reward when the answer is `Watched`.
class GameAdsController final : public PlayerSubcontroller, public Core::IUpdateHandler {
public:
    using OnAdDone = Base::Action<const ShowAdResult&>;

    enum class AdsSwitcherStateType {
        None = 0,
        SkipAds = 1,       ///< every ad is skipped without being seen
        AlwaysSuccess = 2, ///< every ad counts as watched without being seen
        NoAds = 3          ///< none is ever loaded
    };
    struct AdCheckResult {
        EAdType AdType = EAdType::None;
        bool IsAvailable() const { return AdType != EAdType::None; }
    };

    /// `isUserConsentObtained`: the player agreed to personal ads.
    explicit GameAdsController(bool isUserConsentObtained = false) : _isUserConsentObtained(isUserConsentObtained) {}
    ~GameAdsController() override { Stop(); }

    void ReloadData(Save::PlayerData& data) override;
    void Clear() override;
    void Init() override;
    void Dispose() override;

    static bool AdsEnabled(); ///< for this player at all
    bool CanShowAdsEver(EAdsPlace place) const;
    /// `isLogged`: the log tells why there is none.
    AdCheckResult CanShowAdsNow(EAdsPlace place, bool isLogged = false) const {
        return {GetExactAdType(place, isLogged)};
    }
    EAdType GetExactAdType(EAdsPlace place, bool isLogged = false) const;
    bool IsAdAvailable(EAdsPlace place, EAdType type, bool isLogged = false) const;
    bool IsAdLoaded(EAdType type) const;
    bool IsCooldownPassed(EAdsPlace place) const;
    bool IsMaxShowsReached(EAdsPlace place) const { return GetShowsCount(place) >= GetMaxShows(place); }
    int GetShowsCount(EAdsPlace place) const; ///< today
    int GetMaxShows(EAdsPlace place) const;

    /// The rule of a place that holds for this player: the first of those with the highest order; null when none does.
    static const AdvTargetingLibItem* GetLibItem(EAdsPlace place);
    std::optional<Drops> GetDrops(EAdsPlace place) const; ///< what one ad there brings

    /// `onDone` hears `Started` when the ad opens, and then how it ended. Of `drops` and `logPlace` only reports tell.
    void ShowAd(EAdsPlace place, std::optional<Drops> drops, OnAdDone onDone, std::string logPlace = {});
    void HideBanner(EAdsPlace place) { _adsController.HideBanner(ToText(place)); }

    /// Offered for an ad when a level starts; 0 for none, -1 before there is a save.
    int StartLevelBoostId() const { return _adsData ? _adsData->startLevelBoostId : -1; }
    bool IsStartBoostAssigned() const { return StartLevelBoostId() > 0; }
    void SetStartLevelBoost(int boostId);

    void AddShowCount(EAdsPlace place, int count);
    void ReserveShowCount(EAdsPlace place) { AddShowCount(place, 1); }
    void UnReserveShowCount(EAdsPlace place) { AddShowCount(place, -1); }
    void ResetShowCount(EAdsPlace place);
    void ResetAllShowCounts();
    /// Plans the next reset for the coming midnight in UTC; again after the game's clock was moved.
    void DelayedResetShowCountCall();

    inline static EAdMediator CurrentMediator = EAdMediator::AdMob;
    AdsSwitcherStateType SwitcherState = AdsSwitcherStateType::None;
    Base::Event<> OnClosedAlertWindow; ///< the window that says that an ad could not be shown
    Base::Event<> OnShowCountsReset;

    /// For reports: how an ad ended, and what it earned. The drops may be missing.
    struct Report {
        const Drops* drops;
        std::string place;
    };
    Base::Event<const Report&, const ShowAdResult&> OnAdResult;
    Base::Event<const Report&, const PaidAdResult&> OnAdPaid;

private:
    struct Show {
        EAdsPlace place;
        EAdType type;
        std::optional<Drops> drops;
        OnAdDone onDone;
        std::string logPlace;
        Report MakeReport(bool withOverride = true) const;
    };
    bool IsFaked() const;
    std::string_view ReasonAgainst(EAdsPlace place, EAdType type) const; ///< empty when there is an ad
    void OnShowResult(const Show& show, const ShowAdResult& result);
    void OnPaid(const Show& show, const PaidAdResult& result);
    void SetLastShowTimestamp(EAdsPlace place);
    Save::AdsInfo* Find(EAdsPlace place) const;
    void FillPlaces();
    void ResetOnNewDay();
    void StartNetwork();
    void Update() override;
    void Stop();

    bool _isUserConsentObtained;
    Save::AdsData* _adsData = nullptr;
    bool _isStarted = false;
    std::int64_t _nextReset = 0; ///< seconds
    GameAdMediatorFactory _mediatorFactory;
    GameAdFactory _adFactory;
    GameAdCoroutineHandler _coroutineHandler;
    GameAdNetworkChecker _networkChecker;
    GameAdLogHandler _logHandler;
    AdsController _adsController; // last: its ads use all of these
};

} // namespace Quillmont::Game
