/*
 * Adapts one ad network to the game's common ad interface. The API object starts the network when
 * there is a connection, or waits for the online event, while the ads it prepares do the loading
 * and showing. Network callbacks reach the main thread through the loop. The ad classes add what
 * this network needs on top of the shared ones: test devices before each load, a grace period for
 * late rewards, and an expiry time for app-open ads.
 */
#include "game/services/ads/networks/AdMob.h"
#include "base/Log.h"
#include "base/Text.h"
#include "game/services/ads/AdsController.h"
#include "platform/loop/Time.h"

namespace Quillmont::Game {

AdMobApi::AdMobApi(std::shared_ptr<IAdNetwork> network)
    : NetworkApi("AdsApi(AdMob)", {EAdType::Rewarded, EAdType::Interstitial, EAdType::Banner, EAdType::AppOpen},
                 std::move(network)) {}

void AdMobApi::InitAdsApi(const AdService& service, const std::string&, const std::string&) {
    // Offline, nothing starts here; the subscription made in Prepare starts the network once the
    // checker reports a connection.
    if (service.NetworkChecker->IsConnectionAvailable()) Start();
    Prepare(service);
}

void AdMobApi::Start() {
    // The network may answer on any thread and after this object is gone, so the answer is posted
    // to the loop and the life token is tested there, just before `this` is used.
    _network->Initialize([this, life = LifeToken()] {
        Platform::Loop::Post([this, life] {
            if (!life.expired()) SetInitialized();
        });
    });
}

void AdMobApi::Prepare(const AdService& service) {
    // Must precede the assignment below: the handler has to be removed from the old checker while
    // its pointer is still known.
    StopWaiting();
    _networkChecker = service.NetworkChecker;
    _logHandler = service.LogHandler;
    NetworkApi::Prepare(service);
    _networkChecker->OnOnlineStatusChange().Add(Bind(this, &AdMobApi::OnOnlineStatusChange));
}

void AdMobApi::OnOnlineStatusChange(bool isOnline) {
    if (IsAdsInitialized() || !isOnline) return;
    StopWaiting();
    Start();
}

void AdMobApi::StopWaiting() {
    // The exchange makes a second call harmless: the pointer is null by then and nothing is
    // removed twice.
    if (auto* checker = std::exchange(_networkChecker, nullptr))
        checker->OnOnlineStatusChange().Remove(Bind(this, &AdMobApi::OnOnlineStatusChange));
}

/// The network outlives whoever uses it, and the next one need not get as far as preparing it.
void AdMobApi::Clear() {
    StopWaiting();
    // With both flags down, a later HideBanner or ShowBanner returns before it looks for an ad.
    _isBannerShowing = _needShowBanner = false;
    NetworkApi::Clear();
}

void AdMobApi::PerformShow(BaseAd& ad, const std::string& source) {
    if (ad.AdType() != EAdType::Banner) return NetworkApi::PerformShow(ad, source);
    // The flag is a one-time permit that ShowBanner uses up, so calling ShowBanner again without a
    // new request does nothing.
    _needShowBanner = true;
    ShowBanner(source);
}

void AdMobApi::ShowBanner(const std::string& source) {
    if (!_needShowBanner) return;
    _isBannerShowing = true;
    _needShowBanner = false;
    BaseAd* banner = GetAd(EAdType::Banner);
    if (!banner) return Base::Log::Error("ShowBanner error");
    banner->ShowAd(source);
    _logHandler->LogInfo("Ad Banner OnAdOpening");
}

void AdMobApi::HideBanner() {
    if (!_isBannerShowing) return;
    _isBannerShowing = false;
    _needShowBanner = false;
    if (BaseAd* banner = GetAd(EAdType::Banner)) banner->HideAd();
    _logHandler->LogInfo("Ad Banner OnAdClosed");
}

static void SetTestDevices(IAdNetwork& network) {
    network.SetTestDevices(AdsController::GameData.TestDevices->GetTestDevices());
}

void AdMobRewardAd::PerformLoadAd() {
    SetTestDevices(_network);
    RewardAd::PerformLoadAd();
}

void AdMobRewardAd::PerformClear() {
    // A delayed close must not fire for an ad that has been cleared, so the wait ends first.
    StopWaiting();
    RewardAd::PerformClear();
}

void AdMobRewardAd::StopWaiting() {
    Service().CoroutineHandler->StopCoroutine(std::exchange(_waitingRewardCoroutine, {}));
}

void AdMobRewardAd::OnClosed() {
    // A reward that is already known closes the ad at once; otherwise the verdict is put off to
    // WaitForReward.
    if (_isUserRewardExists) return CloseWithReward();
    StopWaiting();
    _waitingRewardCoroutine = Service().CoroutineHandler->StartCoroutine(WaitForReward());
}

Platform::Routine AdMobRewardAd::WaitForReward() {
    // If OnRewardEarned runs during these waits, CloseWithReward reports Watched; if not, Skipped.
    co_await Platform::EndOfFrame{};
    co_await Platform::Wait{0.1f};
    // The routine forgets its own handle before closing, so a StopWaiting reached from the close
    // does not try to stop the routine that is running it.
    _waitingRewardCoroutine = {};
    CloseWithReward();
}

void AdMobInterstitialAd::PerformLoadAd() {
    SetTestDevices(_network);
    FullScreenAd::PerformLoadAd();
}

void AdMobAppOpenAd::PerformLoadAd() {
    SetTestDevices(_network);
    FullScreenAd::PerformLoadAd();
}

bool AdMobAppOpenAd::IsAdAvailable() const {
    // 3'600'000 milliseconds make an hour: an ad of 14'340'000 ms is 3.98 hours old and can be
    // shown, one of 14'400'000 ms is exactly 4 and cannot.
    const double hours = static_cast<double>(Platform::Time::UtcMilliseconds() - _loadTime) / 3'600'000;
    return _ad && hours < LIFE_HOURS;
}

// Runs after the ad is stored and before listeners hear of the load, so the age is right if they
// show it at once.
void AdMobAppOpenAd::OnLoaded() { _loadTime = Platform::Time::UtcMilliseconds(); }

void AdMobAppOpenAd::OnClosed() {
    // The used ad goes first, so listeners told of the close already find none available.
    PerformClear();
    FullScreenAd::OnClosed();
}

void AdMobAppOpenAd::OnFailedToShow(const AdFailure& failure) {
    PerformClear();
    FullScreenAd::OnFailedToShow(failure);
}

void AdMobBannerAd::PerformLoadAd() {
    SetTestDevices(_network);
    BannerAd::PerformLoadAd();
}

void AdMobBannerAd::OnLoaded() {
    Base::Log::Warning("AdsApi(AdMob): loaded adBanner");
    const Platform::Vec2 size = _bannerView->PixelSize();
    Base::Log::Warning(Base::Format("Ad Height: {0}, width: {1}", size.y, size.x));
}

void AdMobPrivacyOptions::SetUserConsent(bool isObtained) {
    // Partners expect different spellings of the same answer: a refusal goes out as "0" to some
    // and as "false" to others.
    const std::string number = isObtained ? "1" : "0", word = isObtained ? "true" : "false";
    _network.SetConsent("AdColony", number);
    _network.SetConsent("AppLovin", word);
    _network.SetConsent("IronSource", word);
    _network.SetConsent("Tapjoy", number);
    _network.SetConsent("gdpr.consent", word);
}

} // namespace Quillmont::Game
