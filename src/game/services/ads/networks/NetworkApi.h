/*
 * Declares the common base of the network APIs, which forwards requests and listeners to one owned
 * set of ads. A derived class supplies the log prefix, the ad types and the network, and calls
 * SetInitialized when that network is ready. Prepare has to run before listeners are added.
 */
#pragma once
#include "game/services/ads/Ads.h"
#include "game/services/ads/networks/AdNetwork.h"
#include <optional>

namespace Quillmont::Game {

/// What the APIs of all networks share: they pass everything on to their ads.
class NetworkApi : public IAdApi, public Base::Trackable {
public:
    // This and the other listener methods use `_ads` without a check, so they may be called only
    // between Prepare and Clear.
    void AddOnAdLoadedListener(TypeHandler handler) override { _ads->AddOnAdLoadedListener(handler); }
    void AddOnAdFailedToLoadListener(TypeHandler handler) override { _ads->AddOnAdFailedToLoadListener(handler); }
    void AddOnAdOpeningListener(ShowHandler handler) override { _ads->AddOnAdOpeningListener(handler); }
    void AddOnAdFailedToShowListener(ShowHandler handler) override { _ads->AddOnAdFailedToShowListener(handler); }
    void AddOnAdClosedListener(ShowHandler handler) override { _ads->AddOnAdClosedListener(handler); }
    void AddOnAdPaidEventListener(PaidHandler handler) override { _ads->AddOnAdPaidEventListener(handler); }
    bool IsAnyAdTypeSupportedByApi() const override;
    bool IsAdsInitialized() const override { return _isAdsInitialized; }
    Base::Event<>& OnAdsInitialized() override { return _onAdsInitialized; }
    void ShowAd(const std::string& source, EAdType type) override;
    bool IsAdLoaded(EAdType type) const override;
    // Rebuilds the ads for the new service but does not start the network again by itself.
    void ReloadAdsApi(const AdService& service) override { Prepare(service); }
    void LoadAds() override;
    void AddToLoad(EAdType type) override;
    BaseAd* GetAd(EAdType type) const override { return _ads ? _ads->GetAd(type) : nullptr; }
    void Clear() override;

protected:
    /// `logPrefix` names it in the log, `types` are in the order of their first loads.
    NetworkApi(std::string logPrefix, std::vector<EAdType> types, std::shared_ptr<IAdNetwork> network)
        : _network(std::move(network)), _logPrefix(std::move(logPrefix)), _types(std::move(types)) {}

    // An override has to call this one, which creates `_ads`.
    virtual void Prepare(const AdService& service);
    void SetInitialized();
    // The hook for types that need more than a plain show, as the banner does in AdMobApi.
    virtual void PerformShow(BaseAd& ad, const std::string& source) { ad.ShowAd(source); }

    std::shared_ptr<IAdNetwork> _network;

private:
    std::string _logPrefix;
    std::vector<EAdType> _types;
    Base::Event<> _onAdsInitialized;
    // Clear leaves it set, because the network stays initialized when its ads are dropped.
    bool _isAdsInitialized = false;
    // Empty until the first Prepare.
    std::optional<AdService> _adService;
    // Declared last and so destroyed first, while the network and the other members that the ads
    // may refer to still exist.
    std::unique_ptr<Ads> _ads;
};

} // namespace Quillmont::Game
