/*
 * Keeps the state an ad has whatever its network: loading or loaded, when it may be tried again
 * after a failure, and whose show is running. LoadAd hands over to PerformLoadAd, and the network
 * class answers through NotifyCompleteAdLoading. A show ends in PerformOnAdClosed or
 * PerformOnAdFailedToShow, which both mark the ad as used up and queue it with the api again.
 */
#include "game/services/ads/BaseAd.h"
#include "game/services/ads/AdsController.h"
#include "platform/loop/Time.h"
#include <algorithm>

namespace Quillmont::Game {

using Platform::Time::Now;

BaseAd::BaseAd(IAdApi& api, EAdType type, const AdService& service) : _api(api), _type(type), _service(service) {
    ShowResult.AdType = PaidResult.AdType = type;
}

std::string BaseAd::UnitId() const { return AdsController::GameData.UnitIds->GetUnitId(_type); }
bool BaseAd::HasUnit() const { return !UnitId().empty(); }
float BaseAd::LoadDelay() const { return static_cast<float>(std::max(0.0, _loadAgainAt - Now())); }

void BaseAd::LoadAd(Base::Action<bool> onDone) {
    if (_isLoading || _isLoaded) return;
    _onLoaded = std::move(onDone);
    _isLoading = true;
    PerformLoadAd();
}

// Has to run before the network reports anything, since the show events carry the id of the latest
// call.
void BaseAd::ShowAd(const std::string& source) { _callbackId = AdsController::CallbackId(source, _type); }

void BaseAd::Clear() {
    OnAdLoaded.Clear();
    OnAdFailedToLoad.Clear();
    OnAdOpening.Clear();
    OnAdFailedToShow.Clear();
    OnAdClosed.Clear();
    OnPaidEvent.Clear();
    _onLoaded = nullptr;
    PerformClear();
}

void BaseAd::RememberFailure() {
    const float cooldown = AdsController::GameData.Cooldowns->GetLoadFailedCooldown(_type);
    // Without a cooldown in the settings, a failure at 100 sets 160, so LoadDelay gives 30 at 130.
    _loadAgainAt = Now() + (cooldown > 0 ? cooldown : LOAD_AD_FAILED_COOLDOWN);
}

void BaseAd::NotifyCompleteAdLoading(bool isAdReady) {
    ShowResult.Status = isAdReady ? EAdStatus::Available : EAdStatus::NotAvailable;
    _isLoading = false;
    _isLoaded = isAdReady;
    if (isAdReady) _loadAgainAt = 0;
    else RememberFailure();
    // Taken out before the event, so a listener that calls LoadAd or Clear cannot replace or drop
    // the callback that is still owed this answer.
    const Base::Action<bool> onLoaded = std::exchange(_onLoaded, nullptr);
    (isAdReady ? OnAdLoaded : OnAdFailedToLoad).Raise(_type);
    onLoaded(isAdReady);
}

void BaseAd::PerformOnAdOpening() {
    ShowResult.Status = EAdStatus::Started;
    OnAdOpening.Raise(_callbackId, ShowResult);
}

void BaseAd::PerformOnAdFailedToShow() {
    ShowResult.Status = EAdStatus::Failed;
    _isLoaded = false;
    // Comes before AddToLoad, so LoadDelay is already above 0 when the api gets the ad back.
    RememberFailure();
    OnAdFailedToShow.Raise(_callbackId, ShowResult);
    _api.AddToLoad(_type);
}

void BaseAd::PerformOnAdClosed(EAdStatus status) {
    ShowResult.Status = status;
    _isLoaded = false;
    _api.AddToLoad(_type);
    OnAdClosed.Raise(_callbackId, ShowResult);
}

void BaseAd::PerformOnAdPaidEvent(AdRevenueData revenue) {
    PaidResult.Status = ShowResult.Status;
    PaidResult.AdRevenue = std::move(revenue);
    OnPaidEvent.Raise(_callbackId, PaidResult);
}

} // namespace Quillmont::Game
