#pragma once
#include "game/services/ads/networks/NetworkAds.h"
#include "game/services/ads/networks/NetworkApi.h"

namespace Quillmont::Game {

/// The first network. It starts once in the life of the program, as soon as there is a connection.
class AdMobApi final : public NetworkApi, public IAdApiBanner {
public:
    explicit AdMobApi(std::shared_ptr<IAdNetwork> network);

    void InitAdsApi(const AdService& service, const std::string& key, const std::string& userId) override;
    EAdMediator EName() const override { return EAdMediator::AdMob; }
    void Clear() override;

    bool IsBannerShowing() const override { return _isBannerShowing; }
    /// Only after the banner was asked for as an ad of its type.
    void ShowBanner(const std::string& source) override;
    void HideBanner() override;

private:
    void Prepare(const AdService& service) override;
    void PerformShow(BaseAd& ad, const std::string& source) override;
    void Start();
    void OnOnlineStatusChange(bool isOnline);
    void StopWaiting();

    IAdNetworkChecker* _networkChecker = nullptr;
    IAdLogHandler* _logHandler = nullptr;
    bool _isBannerShowing = false;
    bool _needShowBanner = false;
};

class AdMobRewardAd final : public RewardAd {
public:
    AdMobRewardAd(IAdApi& api, const AdService& service, IAdNetwork& network)
        : RewardAd(api, EAdType::Rewarded, service, network) {}

private:
    void PerformLoadAd() override;
    void PerformClear() override;
    bool TellsCodes() const override { return true; }
    /// The report of the reward may come a moment after that of the end.
    void OnClosed() override;
    Platform::Routine WaitForReward();
    void StopWaiting();

    Platform::RoutineHandle _waitingRewardCoroutine;
};

class AdMobInterstitialAd final : public FullScreenAd {
public:
    AdMobInterstitialAd(IAdApi& api, const AdService& service, IAdNetwork& network)
        : FullScreenAd(api, EAdType::Interstitial, service, network) {}

private:
    void PerformLoadAd() override;
};

/// Shown when the game comes to the front. The network takes it back four hours after it was loaded.
class AdMobAppOpenAd final : public FullScreenAd {
public:
    static constexpr double LIFE_HOURS = 4;

    AdMobAppOpenAd(IAdApi& api, const AdService& service, IAdNetwork& network)
        : FullScreenAd(api, EAdType::AppOpen, service, network) {}

private:
    void PerformLoadAd() override;
    bool IsAdAvailable() const override;
    void OnLoaded() override;
    void OnClosed() override;
    void OnFailedToShow(const AdFailure& failure) override;

    std::int64_t _loadTime = 0; ///< UTC milliseconds
};

class AdMobBannerAd final : public BannerAd {
public:
    AdMobBannerAd(IAdApi& api, const AdService& service, IAdNetwork& network)
        : BannerAd(api, EAdType::Banner, service, network) {}

private:
    void PerformLoadAd() override;
    void OnLoaded() override;
    std::string OfflineText() const override { return "AdsApi(AdMob) LoadBannerAd: break load, no internet available"; }
};

/// Tells the player's answer to each network that AdMob serves through.
class AdMobPrivacyOptions final : public IAdPrivacyOptions {
public:
    explicit AdMobPrivacyOptions(IAdNetwork& network) : _network(network) {}
    void SetUserConsent(bool isObtained) override;

private:
    IAdNetwork& _network;
};

} // namespace Quillmont::Game
