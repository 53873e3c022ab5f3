#pragma once
#include "base/Event.h"
#include "game/services/ads/AdTypes.h"
#include "platform/loop/Routine.h"
#include <memory>
#include <string>
#include <vector>

namespace Quillmont::Game {

class BaseAd;
struct AdService;

/// An advertising network as the rest of the game sees it. Callback ids are those of `AdsController::CallbackId`.
class IAdApi {
public:
    using TypeHandler = Base::Action<EAdType>;
    using ShowHandler = Base::Action<const std::string&, const ShowAdResult&>;
    using PaidHandler = Base::Action<const std::string&, const PaidAdResult&>;

    virtual ~IAdApi() = default;
    virtual void AddOnAdLoadedListener(TypeHandler handler) = 0;
    virtual void AddOnAdFailedToLoadListener(TypeHandler handler) = 0;
    virtual void AddOnAdOpeningListener(ShowHandler handler) = 0;
    virtual void AddOnAdFailedToShowListener(ShowHandler handler) = 0;
    virtual void AddOnAdClosedListener(ShowHandler handler) = 0;
    virtual void AddOnAdPaidEventListener(PaidHandler handler) = 0;
    virtual bool IsAnyAdTypeSupportedByApi() const = 0;
    virtual bool IsAdsInitialized() const = 0;
    virtual Base::Event<>& OnAdsInitialized() = 0;
    virtual void ShowAd(const std::string& source, EAdType type) = 0;
    virtual bool IsAdLoaded(EAdType type) const = 0;
    virtual void InitAdsApi(const AdService& service, const std::string& key, const std::string& userId) = 0;
    /// Makes new ad objects and loads them.
    virtual void ReloadAdsApi(const AdService& service) = 0;
    virtual void LoadAds() = 0;
    virtual void AddToLoad(EAdType type) = 0;
    virtual BaseAd* GetAd(EAdType type) const = 0;
    virtual void Clear() = 0;
    virtual EAdMediator EName() const = 0;
};

/// What networks with banners can do besides.
class IAdApiBanner {
public:
    virtual bool IsBannerShowing() const = 0;
    virtual void ShowBanner(const std::string& source) = 0;
    virtual void HideBanner() = 0;

protected:
    ~IAdApiBanner() = default;
};

class IAdMediatorFactory {
public:
    virtual ~IAdMediatorFactory() = default;
    virtual std::unique_ptr<IAdApi> Create(EAdMediator mediator) = 0; ///< null for one without an API
};

class IAdFactory {
public:
    virtual ~IAdFactory() = default;
    /// Null when the network has no ads of that type.
    virtual std::unique_ptr<BaseAd> GetAd(IAdApi& api, EAdType type, const AdService& service) = 0;
};

/// Routines on the main thread, in game time.
class IAdCoroutineHandler {
public:
    virtual ~IAdCoroutineHandler() = default;
    virtual Platform::RoutineHandle StartCoroutine(Platform::Routine routine) = 0;
    virtual void StopCoroutine(Platform::RoutineHandle routine) = 0;
};

class IAdNetworkChecker {
public:
    virtual ~IAdNetworkChecker() = default;
    virtual bool IsConnectionAvailable() const = 0;
    virtual Base::Event<bool>& OnOnlineStatusChange() = 0;
};

class IAdLogHandler {
public:
    virtual ~IAdLogHandler() = default;
    virtual void LogInfo(const std::string& message) = 0;
    virtual void LogWarning(const std::string& message) = 0;
};

class IAdPrivacyOptions {
public:
    virtual ~IAdPrivacyOptions() = default;
    virtual void SetUserConsent(bool isObtained) = 0;
};

/// A network's settings; asked at every use, so a new library of the game counts at once.
class AdUnitIdData {
public:
    virtual ~AdUnitIdData() = default;
    virtual std::string GetUnitId(EAdType) const { return {}; } ///< empty: the network has no such ads
};
class AdTestDevicesData {
public:
    virtual ~AdTestDevicesData() = default;
    virtual std::vector<std::string> GetTestDevices() const { return {}; }
};
class AdCooldownData {
public:
    virtual ~AdCooldownData() = default;
    /// Seconds to wait after a failed load; 0 and below stand for `BaseAd::LOAD_AD_FAILED_COOLDOWN`.
    virtual float GetLoadFailedCooldown(EAdType) const { return 0; }
};

struct AdGameData {
    std::shared_ptr<const AdUnitIdData> UnitIds = std::make_shared<AdUnitIdData>();
    std::shared_ptr<const AdTestDevicesData> TestDevices = std::make_shared<AdTestDevicesData>();
    std::shared_ptr<const AdCooldownData> Cooldowns = std::make_shared<AdCooldownData>();
};

/// Who helps an API. All of it belongs to the game and outlives every API.
struct AdService {
    EAdMediator Mediator;
    IAdMediatorFactory* MediatorFactory;
    IAdFactory* AdFactory;
    IAdCoroutineHandler* CoroutineHandler;
    IAdNetworkChecker* NetworkChecker;
    IAdLogHandler* LogHandler;
};

} // namespace Quillmont::Game
