/*
 * Gives the ad service its view of one network: the api object, the ads and the switch for
 * consent. Each kind of ad hands the raw text of an impression to `YandexMobileILRDData::Read`, so
 * revenue is worked out in one place. The ads themselves differ in their base class, in whether
 * they claim a loader, and in what the banner does when it is shown. Consent goes straight to the
 * network object.
 */
#pragma once
#include "base/Json.h"
#include "game/services/ads/networks/NetworkAds.h"
#include "game/services/ads/networks/NetworkApi.h"

namespace Quillmont::Game {

/// The second network. It needs no start and shows no banners.
class YandexMobileApi final : public NetworkApi {
public:
    // The list tells the base which kinds of ads this network serves; banners are not among them.
    explicit YandexMobileApi(std::shared_ptr<IAdNetwork> network)
        : NetworkApi("AdsApi(YandexMobile)", {EAdType::Rewarded, EAdType::Interstitial}, std::move(network)) {}

    void InitAdsApi(const AdService& service, const std::string& key, const std::string& userId) override;
    EAdMediator EName() const override { return EAdMediator::YandexMobile; }
};

/// What the network tells about an impression; all of it as texts.
struct YandexMobileILRDData {
    struct YandexMobileNetworkData {
        std::string name, adapter, ad_unit_id;
        void Fields(Base::JsonFields& f);
    };
    // Kept as texts even where they hold numbers; `Read` converts the one it needs.
    std::string currency, revenueUSD, precision, revenue, requestId, blockId, adType, ad_unit_id;
    YandexMobileNetworkData network;

    void Fields(Base::JsonFields& f);
    /// Worth nothing when the text says nothing that can be read.
    static AdRevenueData Read(const std::string& rawData);
};

class YandexMobileRewardAd final : public RewardAd {
public:
    YandexMobileRewardAd(IAdApi& api, const AdService& service, IAdNetwork& network)
        : RewardAd(api, EAdType::Rewarded, service, network) {}

private:
    bool HasLoader() const override { return true; }
    AdRevenueData RevenueOf(const AdImpression& i) const override { return YandexMobileILRDData::Read(i.rawData); }
};

class YandexMobileInterstitialAd final : public FullScreenAd {
public:
    YandexMobileInterstitialAd(IAdApi& api, const AdService& service, IAdNetwork& network)
        : FullScreenAd(api, EAdType::Interstitial, service, network) {}

private:
    bool HasLoader() const override { return true; }
    AdRevenueData RevenueOf(const AdImpression& i) const override { return YandexMobileILRDData::Read(i.rawData); }
};

class YandexMobileBannerAd final : public BannerAd {
public:
    YandexMobileBannerAd(IAdApi& api, const AdService& service, IAdNetwork& network)
        : BannerAd(api, EAdType::Banner, service, network) {}

private:
    AdRevenueData RevenueOf(const AdImpression& i) const override { return YandexMobileILRDData::Read(i.rawData); }
    void OnShown() override;
    std::string OfflineText() const override { return "Ad Banner LoadBannerAd: break load, no internet available"; }
};

class YandexMobilePrivacyOptions final : public IAdPrivacyOptions {
public:
    explicit YandexMobilePrivacyOptions(IAdNetwork& network) : _network(network) {}
    // The choice travels as the text "true" or "false", not as a flag.
    void SetUserConsent(bool isObtained) override { _network.SetConsent("", isObtained ? "true" : "false"); }

private:
    // Borrowed, not owned: the network has to outlive this object.
    IAdNetwork& _network;
};

} // namespace Quillmont::Game
