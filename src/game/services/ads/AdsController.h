#pragma once
#include "game/services/ads/AdApi.h"
#include <map>

namespace Quillmont::Game {

/// Shows ads of the one network in use and tells each caller how its own ended. The network stays when a controller
/// goes, for the next one.
class AdsController : public Base::Trackable {
public:
    using ShowDelegate = Base::Action<const ShowAdResult&>;
    using PaidDelegate = Base::Action<const PaidAdResult&>;

    /// Names one show: two at the same place are different while their types are.
    static std::string CallbackId(const std::string& source, EAdType type);

    inline static AdGameData GameData; ///< set before InitAdsApi
    static Base::Event<EAdType> OnAdLoaded, OnAdFailedToLoad;
    Base::Event<> OnBannerShowed, OnBannerHided;

    ~AdsController();

    bool ApiExist() const { return _currentMediator != nullptr; }
    bool IsAdsInitialized() const;
    bool IsBannerShowing() const;
    bool IsAdLoaded(EAdType type) const;

    void InitAdsApi(const AdService& service, const std::string& key, const std::string& userId);
    void ReloadAdsApi(const AdService& service);

    /// `onResult` hears `Started` when the ad opens, then one last result. A refused show answers with `Failed` on the
    /// next frame.
    void ShowAd(const std::string& source, EAdType type, ShowDelegate onResult, PaidDelegate onPaid);
    void ShowBanner(const std::string& callbackId);
    void HideBanner(const std::string& source);
    /// As if the ad had just been closed, for who waits for one that never says so.
    void ForceInvokeOnAdClosed(const std::string& callbackId, const ShowAdResult& result);

    void Dispose();
    void Clear();

private:
    void Subscribe();
    void Refuse(EAdType type, ShowDelegate onResult);
    void Deliver(const std::string& id, const ShowAdResult& result, bool isLast);
    void HandleAdLoaded(EAdType type);
    void HandleAdFailedToLoad(EAdType type);
    void HandleAdOpening(const std::string& id, const ShowAdResult& result);
    void HandleAdFailedToShow(const std::string& id, const ShowAdResult& result);
    void HandleAdClosed(const std::string& id, const ShowAdResult& result);
    void HandlePaidEvent(const std::string& id, const PaidAdResult& result);

    inline static bool _isInitialized = false;
    inline static std::unique_ptr<IAdApi> _currentMediator;
    std::map<std::string, ShowDelegate> _showAdDelegates;
    std::map<std::string, PaidDelegate> _paidAdDelegates;
};

} // namespace Quillmont::Game
