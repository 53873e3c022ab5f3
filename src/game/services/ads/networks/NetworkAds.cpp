/*
 * Carries out the loading, showing and reporting that the ads of all networks share. A load asks
 * the network, the answer returns on the main thread, and a loaded ad gets its handlers before
 * anyone is told of it. Showing then leads through those handlers to the notifications of BaseAd,
 * each with a log line. Full-screen ads keep the loaded ad in `_ad`, banners keep their view in
 * `_bannerView`; clearing detaches the handlers before letting go of either.
 */
#include "game/services/ads/networks/NetworkAds.h"
#include "base/Log.h"
#include "base/Text.h"
#include "game/services/ads/AdsController.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game {

using Base::Format;
using Platform::NameOf;

void NetworkAd::Tell(std::string_view text) const {
    TellSupport(text);
    Base::Log::Info(Format(text, NameOf(AdType())));
}

void NetworkAd::TellSupport(std::string_view text) const {
    Service().LogHandler->LogInfo(Format(text, NameOf(AdType())));
}

void NetworkAd::TellStep(std::string_view step) const {
    const std::string text = Format("Ad {0} {1}", NameOf(AdType()), step);
    // Only the support log gets the " slog" mark; the program's log has the plain text.
    Service().LogHandler->LogInfo(text + " slog");
    Base::Log::Info(text);
}

void NetworkAd::WarnOfFailure(std::string_view event, const AdFailure& failure, bool withCode) const {
    // A failure without a message leaves no trace in either log. With one, a rewarded ad's line
    // reads like "Ad Rewarded OnAdFailedToLoad message: no ad to show code: 3".
    if (failure.message.empty()) return;
    std::string text = Format("Ad {0} {1} message: {2}", NameOf(AdType()), event, failure.message);
    if (withCode) text += Format(" code: {0}", failure.code);
    Service().LogHandler->LogWarning(text);
    Base::Log::Warning(text);
}

AdRevenueData NetworkAd::RevenueOf(const AdImpression& impression) const {
    // The value stays in millionths, so 2500 means 0.0025 of the currency unit. `rawData` is not
    // passed on; an ad whose network reports through it has to override this.
    return {impression.value, 0, impression.precision, impression.currency, impression.network};
}

void NetworkAd::LoadFailed(const AdFailure& failure, bool withCode) {
    // The load is completed even when the failure has no message, since only the logging depends
    // on that.
    NotifyCompleteAdLoading(false);
    WarnOfFailure("OnAdFailedToLoad", failure, withCode);
}

void NetworkAd::OnPaid(const AdImpression& impression) {
    PerformOnAdPaidEvent(RevenueOf(impression));
    Tell("Ad {0} OnPaidEvent");
}

void FullScreenAd::PerformLoadAd() {
    Tell("Ad {0} request");
    // Remembered so that PerformClear can log the loader's release once for this load.
    _isLoaderHeld = HasLoader();
    if (_isLoaderHeld) TellStep("AddAdLoaderListeners");
    _network.Load(AdType(), UnitId(),
                  OnMainThread<std::shared_ptr<INetworkAd>, AdFailure>(
                      [this](std::shared_ptr<INetworkAd> ad, AdFailure failure) { OnLoadAnswer(ad, failure); }));
}

void FullScreenAd::OnLoadAnswer(std::shared_ptr<INetworkAd> ad, const AdFailure& failure) {
    // A failed load returns before the clearing, so an ad loaded earlier stays in place and can
    // still be shown.
    if (!ad) return LoadFailed(failure, TellsCodes());
    // Detaches the previous ad, whose late events would otherwise be taken for those of the new
    // one.
    PerformClear();
    _ad = std::move(ad);
    // Handlers and OnLoaded come before the notification because a listener may show the ad
    // straight away.
    AddListeners();
    OnLoaded();
    NotifyCompleteAdLoading(true);
    TellSupport("Ad {0} OnAdLoaded");
}

void FullScreenAd::AddListeners() {
    // Capturing bare `this` is allowed here because OnMainThread tests the life token before it
    // runs the work.
    _ad->SetHandlers({.opened = OnMainThread([this] { OnOpened(); }),
                      .rewardEarned = OnMainThread([this] { OnRewardEarned(); }),
                      .closed = OnMainThread([this] { OnClosed(); }),
                      .failedToShow = OnMainThread<AdFailure>([this](AdFailure f) { OnFailedToShow(f); }),
                      .paid = OnMainThread<AdImpression>([this](AdImpression i) { OnPaid(i); })});
    TellStep(HasLoader() ? "AddAdListeners" : "AddListeners");
}

void FullScreenAd::PerformClear() {
    TellStep("PerformClear");
    if (_ad) {
        // Ownership is shared, so the network may still hold the ad after the reset below; empty
        // handlers keep it from reporting here.
        _ad->SetHandlers({});
        _ad = nullptr;
        TellStep(HasLoader() ? "RemoveAdListeners" : "DetachListeners");
    }
    // The exchange lowers the flag, so clearing twice logs the release once.
    if (std::exchange(_isLoaderHeld, false)) TellStep("RemoveAdLoaderListeners");
}

void FullScreenAd::ShowAd(const std::string& source) {
    BaseAd::ShowAd(source);
    // An override of IsAdAvailable may be stricter, as with an expiry time, but must not return
    // true while `_ad` is null.
    if (IsAdAvailable()) _ad->Show();
    else OnMainThread([this] { PerformOnAdFailedToShow(); })(); // the caller waits for an answer
}

void FullScreenAd::OnOpened() {
    PerformOnAdOpening();
    Tell("Ad {0} OnAdOpening");
}

void FullScreenAd::OnFailedToShow(const AdFailure& failure) {
    PerformOnAdFailedToShow();
    WarnOfFailure("OnAdFailedToShow", failure, TellsCodes());
}

void FullScreenAd::Close(EAdStatus status) {
    PerformOnAdClosed(status);
    Tell("Ad {0} OnAdClosed");
}

void RewardAd::OnOpened() {
    // Each showing has to earn its own reward; a flag left from the last one would turn a skipped
    // ad into a watched one.
    _isUserRewardExists = false;
    FullScreenAd::OnOpened();
}

void RewardAd::OnRewardEarned() {
    // Only records the reward. The ad is reported as finished later, when OnClosed reads the flag.
    ShowResult.Status = EAdStatus::Watched;
    _isUserRewardExists = true;
    Tell("Ad {0} OnUserEarnedReward");
}

void BannerAd::PerformLoadAd() {
    if (!Service().NetworkChecker->IsConnectionAvailable()) {
        Base::Log::Warning(OfflineText());
        // Leaves before PerformClear, so going offline does not take away a banner that is already
        // there.
        return NotifyCompleteAdLoading(false);
    }
    PerformClear();
    _bannerView = _network.CreateBanner(UnitId());
    // Set before Load, whose answer may come at any time and needs a handler to go to.
    _bannerView->SetHandlers(
        {.loaded = OnMainThread([this] {
             // Listeners hear of the load before OnLoaded runs, the reverse of the order in
             // FullScreenAd.
             NotifyCompleteAdLoading(true);
             OnLoaded();
             TellSupport("Ad {0} OnAdLoaded");
         }),
         .pageOpened = OnMainThread([this] {
             PerformOnAdOpening();
             Tell("Ad {0} OnAdOpening");
         }),
         .pageClosed = OnMainThread([this] {
             PerformOnAdClosed(EAdStatus::Watched);
             Tell("Ad {0} OnAdClosed");
         }),
         .failedToLoad = OnMainThread<AdFailure>([this](AdFailure failure) { LoadFailed(failure); }),
         .paid = OnMainThread<AdImpression>([this](AdImpression impression) { OnPaid(impression); })});
    _bannerView->Load();
    Base::Log::Info(Format("Ad {0} request", NameOf(AdType())));
}

void BannerAd::PerformClear() {
    if (_bannerView) _bannerView->SetHandlers({});
    _bannerView = nullptr;
}

void BannerAd::ShowAd(const std::string& source) {
    // Without a view nothing is recorded or reported, unlike a full-screen ad, which answers with
    // a failure.
    if (!_bannerView) return;
    BaseAd::ShowAd(source);
    _bannerView->Show();
    OnShown();
}

void BannerAd::HideAd() {
    // The view is kept, so the same banner can be shown again without another load.
    if (_bannerView) _bannerView->Hide();
}

} // namespace Quillmont::Game
