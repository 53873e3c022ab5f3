/*
 * Supplies what depends on the network in use: the api, its ads, settings and privacy options,
 * along with the helpers for routines, connection and log. GameAdsController owns the factories
 * and helpers and passes them on in an AdService. Api, ads and privacy options of one mediator
 * work on the same network object. The settings objects hold no values of their own but ask
 * ControlLibrary at each call, so they stay current when its data is replaced.
 */
#include "game/services/ads/GameAdFactories.h"
#include "core/logging/Syslog.h"
#include "core/scheduler/Juggler.h"
#include "core/util/InternetChecker.h"
#include "game/player/library/ControlLibrary.h"
#include "game/services/ads/networks/AdMob.h"
#include "game/services/ads/networks/StandInNetwork.h"
#include "game/services/ads/networks/YandexMobile.h"
#include "platform/net/Reachability.h"

namespace Quillmont::Game {
namespace {

/// Each network's kit is there once, whoever uses it.
const std::shared_ptr<IAdNetwork>& NetworkOf(EAdMediator mediator) {
    // Both objects are made at the first call for either network and live until the program ends,
    // so the references that GetAd hands to ads outlast those ads.
    static const std::shared_ptr<IAdNetwork> adMob = std::make_shared<StandInNetwork>("AdMob");
    static const std::shared_ptr<IAdNetwork> yandex = std::make_shared<StandInNetwork>("YandexMobile");
    // Whatever is not YandexMobile ends up with AdMob, which is why GetAd asks HasApi first.
    return mediator == EAdMediator::YandexMobile ? yandex : adMob;
}

bool HasApi(EAdMediator mediator) { return mediator == EAdMediator::AdMob || mediator == EAdMediator::YandexMobile; }

/// One section of the settings.
template<class Section>
const Section& SectionOf(Section ControlClient::*section) {
    // Answers while there is no client data yet, so callers read the section's default values
    // instead of following a null pointer.
    static const Section empty;
    const ControlClient* client = ControlLibrary::Client();
    return client ? client->*section : empty;
}

// The section is a template argument, so one class serves both networks as long as their sections
// name the unit id fields alike. A type without a case, such as AppOpen, gets an empty id, and
// BaseAd::HasUnit is then false.
template<class Section, Section ControlClient::*SECTION>
class UnitIds final : public AdUnitIdData {
    std::string GetUnitId(EAdType type) const override {
        const Section& section = SectionOf(SECTION);
        switch (type) {
        case EAdType::Rewarded:
            return section.adUnitIdRewarded;
        case EAdType::Interstitial:
            return section.adUnitIdInterstitial;
        case EAdType::Banner:
            return section.adUnitIdBanner;
        default:
            return {};
        }
    }
};

template<class Section, Section ControlClient::*SECTION>
class TestDevices final : public AdTestDevicesData {
    std::vector<std::string> GetTestDevices() const override { return SectionOf(SECTION).testDevices; }
};

// One cooldown holds for both networks and all types. A value of 0 or less makes BaseAd use its
// own 60 seconds.
class Cooldowns final : public AdCooldownData {
    float GetLoadFailedCooldown(EAdType) const override {
        return static_cast<float>(SectionOf(&ControlClient::ads).loadAdFailedCooldown);
    }
};

template<class Section, Section ControlClient::*SECTION>
AdGameData DataOf() {
    return {std::make_shared<UnitIds<Section, SECTION>>(), std::make_shared<TestDevices<Section, SECTION>>(),
            std::make_shared<Cooldowns>()};
}

} // namespace

std::unique_ptr<IAdApi> GameAdMediatorFactory::Create(EAdMediator mediator) {
    switch (mediator) {
    case EAdMediator::Unknown:
    // Unknown shares the AdMob api here, whereas GetAd makes no ads for it.
    case EAdMediator::AdMob:
        return std::make_unique<AdMobApi>(NetworkOf(EAdMediator::AdMob));
    case EAdMediator::YandexMobile:
        return std::make_unique<YandexMobileApi>(NetworkOf(mediator));
    default:
        return nullptr;
    }
}

std::unique_ptr<BaseAd> GameAdFactory::GetAd(IAdApi& api, EAdType type, const AdService& service) {
    // Must stay ahead of NetworkOf and the isAdMob choices: below this line, not AdMob is taken to
    // mean YandexMobile.
    if (!HasApi(service.Mediator)) return nullptr;
    IAdNetwork& network = *NetworkOf(service.Mediator);
    const bool isAdMob = service.Mediator == EAdMediator::AdMob;
    switch (type) {
    case EAdType::Rewarded:
        if (isAdMob) return std::make_unique<AdMobRewardAd>(api, service, network);
        return std::make_unique<YandexMobileRewardAd>(api, service, network);
    case EAdType::Banner:
        if (isAdMob) return std::make_unique<AdMobBannerAd>(api, service, network);
        return std::make_unique<YandexMobileBannerAd>(api, service, network);
    case EAdType::Interstitial:
        if (isAdMob) return std::make_unique<AdMobInterstitialAd>(api, service, network);
        return std::make_unique<YandexMobileInterstitialAd>(api, service, network);
    case EAdType::AppOpen:
        // Callers have to expect null for AppOpen on YandexMobile, although that network has the
        // other three types.
        return isAdMob ? std::make_unique<AdMobAppOpenAd>(api, service, network) : nullptr;
    default:
        return nullptr;
    }
}

AdGameData GameAdDataFactory::GetGameData(EAdMediator mediator) {
    switch (mediator) {
    case EAdMediator::AdMob:
        return DataOf<ControlClient::AdmobData, &ControlClient::admob>();
    case EAdMediator::YandexMobile:
        return DataOf<ControlClient::YandexMobileData, &ControlClient::yandexmobile>();
    default:
        return {};
    }
}

// The options object keeps no share in the network, only the reference it is given, which holds
// because the network objects are static.
std::unique_ptr<IAdPrivacyOptions> GameAdDataFactory::GetPrivacyOptions(EAdMediator mediator) {
    if (mediator == EAdMediator::AdMob) return std::make_unique<AdMobPrivacyOptions>(*NetworkOf(mediator));
    if (mediator == EAdMediator::YandexMobile)
        return std::make_unique<YandexMobilePrivacyOptions>(*NetworkOf(mediator));
    return nullptr;
}

Platform::RoutineHandle GameAdCoroutineHandler::StartCoroutine(Platform::Routine routine) {
    return Core::Juggler::StartRoutine(std::move(routine));
}
void GameAdCoroutineHandler::StopCoroutine(Platform::RoutineHandle routine) { Core::Juggler::StopRoutine(routine); }

// The reported reachability is ignored and IsConnectionAvailable asked instead, so listeners hear
// the same answer they would get by asking themselves. The callback captures `this`; `_changed` is
// declared after the event, so it is destroyed before the event that the callback raises.
GameAdNetworkChecker::GameAdNetworkChecker()
    : _changed(Platform::Reachability::OnChanged().Subscribe(
          [this](Platform::EReachability) { _onOnlineStatusChange.Raise(IsConnectionAvailable()); })) {}

bool GameAdNetworkChecker::IsConnectionAvailable() const { return Core::InternetChecker::IsConnectionAvailable(); }

void GameAdLogHandler::LogInfo(const std::string& message) { Core::Syslog::LogInfo(message); }
void GameAdLogHandler::LogWarning(const std::string& message) { Core::Syslog::LogWarning(message); }

} // namespace Quillmont::Game
