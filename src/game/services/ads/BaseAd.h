#pragma once
#include "game/services/ads/AdApi.h"

namespace Quillmont::Game {

/// One kind of ad of one network: loaded ahead, shown, loaded again. All of it runs on the main thread.
class BaseAd : public Base::Trackable {
public:
    static constexpr float LOAD_AD_FAILED_COOLDOWN = 60; ///< seconds

    BaseAd(IAdApi& api, EAdType type, const AdService& service);
    virtual ~BaseAd() = default;

    EAdType AdType() const { return _type; }
    bool IsLoading() const { return _isLoading; }
    bool IsLoaded() const { return _isLoaded; }
    bool HasUnit() const;
    /// Seconds until it may be loaded; above 0 for a while after a failure.
    float LoadDelay() const;

    /// Once the answer is there, `onDone` hears whether it can be shown. Nothing happens while it is loading or loaded.
    void LoadAd(Base::Action<bool> onDone);
    virtual void ShowAd(const std::string& source);
    virtual void HideAd() {}
    /// Forgets listeners and whatever the network holds for it.
    void Clear();

    ShowAdResult ShowResult;
    PaidAdResult PaidResult;

    Base::Event<EAdType> OnAdLoaded, OnAdFailedToLoad;
    Base::Event<const std::string&, const ShowAdResult&> OnAdOpening, OnAdFailedToShow, OnAdClosed;
    Base::Event<const std::string&, const PaidAdResult&> OnPaidEvent;

protected:
    virtual void PerformLoadAd() = 0;
    virtual void PerformClear() {}

    std::string UnitId() const;
    /// What the network classes report.
    void NotifyCompleteAdLoading(bool isAdReady);
    void PerformOnAdOpening();
    void PerformOnAdFailedToShow();
    void PerformOnAdClosed(EAdStatus status);
    void PerformOnAdPaidEvent(AdRevenueData revenue);

    const AdService& Service() const { return _service; }

private:
    void RememberFailure();

    IAdApi& _api;
    EAdType _type;
    AdService _service;
    std::string _callbackId;
    Base::Action<bool> _onLoaded;
    bool _isLoading = false;
    bool _isLoaded = false;
    double _loadAgainAt = 0; ///< in game time
};

} // namespace Quillmont::Game
