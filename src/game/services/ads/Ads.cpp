/*
 * Keeps the ads of one network loaded, one load at a time. LoadAds starts a routine that tidies
 * the queue, waits for the network if it must, pauses, and loads the ad in front; OnLoadDone puts
 * a failed ad back and starts the next round. The queue holds bare pointers to ads that the map
 * owns, and the map does not change after construction.
 */
#include "game/services/ads/Ads.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/Text.h"
#include "platform/scene/EnumNames.h"
#include <algorithm>

namespace Quillmont::Game {

Ads::Ads(IAdApi& api, const AdService& service, std::span<const EAdType> types) : _adApi(api), _adService(service) {
    for (const EAdType type : types) {
        if (_ads.contains(type)) throw Base::Error("ad type listed twice");
        std::unique_ptr<BaseAd> ad = service.AdFactory->GetAd(api, type, service);
        if (!ad) continue;
        // An ad without a unit is still kept in the map, so GetAd finds it, but it never enters
        // the queue.
        if (ad->HasUnit()) _loadQueue.push_back(ad.get());
        _ads.emplace(type, std::move(ad));
    }
}

Ads::~Ads() {
    StopWaiting();
    _adService.CoroutineHandler->StopCoroutine(_loading);
    for (const auto& [type, ad] : _ads) ad->Clear();
}

void Ads::StopWaiting() {
    _adApi.OnAdsInitialized().Remove(Bind(this, &Ads::OnInitialized));
    _adService.NetworkChecker->OnOnlineStatusChange().Remove(Bind(this, &Ads::OnOnlineStatusChange));
}

void Ads::LoadAds() {
    // An earlier run may still be in its pause. Left alone, both would take an ad from the queue.
    _adService.CoroutineHandler->StopCoroutine(_loading);
    _loading = _adService.CoroutineHandler->StartCoroutine(LoadAdsEnumerator());
}

void Ads::AddToLoad(EAdType type) {
    // An ad that waits already must not restart the pause of the run in progress.
    if (Enqueue(type)) LoadAds();
}

bool Ads::Enqueue(EAdType type) {
    BaseAd* ad = GetAd(type);
    if (!ad || !ad->HasUnit() || std::ranges::find(_loadQueue, ad) != _loadQueue.end()) return false;
    _loadQueue.push_back(ad);
    return true;
}

Platform::Routine Ads::LoadAdsEnumerator() {
    // Ads may have been loaded by another way since they were queued. When none is left the rounds
    // end, until LoadAds or AddToLoad starts them again.
    std::erase_if(_loadQueue, [](BaseAd* ad) { return ad->IsLoading() || ad->IsLoaded(); });
    if (_loadQueue.empty()) co_return;
    // Drops the listeners of an earlier wait, so repeated calls while offline do not pile them up.
    StopWaiting();
    if (WaitsForNetwork()) co_return;
    // The shortest delay goes first, and equal ones keep their order. Delays of 30, 0 and 0 put
    // the second ad in front, with a pause of 1 second.
    std::ranges::stable_sort(_loadQueue, {}, &BaseAd::LoadDelay);
    // It stays in the queue while it waits: whoever starts this anew in the meantime finds it there.
    co_await Platform::Wait{_loadQueue.front()->LoadDelay() + 1.0f};
    // Still the ad that the pause was measured for: whatever else adds to the queue calls LoadAds
    // next, which stops this run.
    BaseAd* ad = _loadQueue.front();
    _loadQueue.pop_front();
    const EAdType type = ad->AdType();
    ad->LoadAd(Bind(this, [this, type](bool isReady) { OnLoadDone(type, isReady); }));
}

void Ads::OnLoadDone(EAdType type, bool isReady) {
    // A failed ad goes to the back, and its delay is asked for anew at the next sort. A loaded one
    // stays out of the queue.
    if (!isReady) Enqueue(type);
    LoadAds();
}

bool Ads::WaitsForNetwork() {
    // Initialization is checked first. If the connection is missing too, the round that
    // OnInitialized starts finds that out and waits again.
    if (!_adApi.IsAdsInitialized()) {
        _adApi.OnAdsInitialized().Add(Bind(this, &Ads::OnInitialized));
        Base::Log::Warning("LoadAds: waiting for initialize ads)");
        return true;
    }
    if (!_adService.NetworkChecker->IsConnectionAvailable()) {
        _adService.NetworkChecker->OnOnlineStatusChange().Add(Bind(this, &Ads::OnOnlineStatusChange));
        Base::Log::Warning("LoadAds: waiting for internet connection)");
        return true;
    }
    return false;
}

void Ads::OnInitialized() {
    StopWaiting();
    Base::Log::Warning("LoadAds: ads initialized)");
    LoadAds();
}

void Ads::OnOnlineStatusChange(bool isOnline) {
    // Going offline keeps the listener, since the wait is for the next change to online.
    if (!isOnline) return;
    Base::Log::Warning("LoadAds: internet connection now available)");
    StopWaiting();
    LoadAds();
}

BaseAd* Ads::GetAd(EAdType type) const {
    const auto found = _ads.find(type);
    return found == _ads.end() ? nullptr : found->second.get();
}

void Ads::AddOnAdLoadedListener(const IAdApi::TypeHandler& handler) {
    for (const auto& [type, ad] : _ads) ad->OnAdLoaded.Add(handler);
}
void Ads::AddOnAdFailedToLoadListener(const IAdApi::TypeHandler& handler) {
    for (const auto& [type, ad] : _ads) ad->OnAdFailedToLoad.Add(handler);
}
void Ads::AddOnAdOpeningListener(const IAdApi::ShowHandler& handler) {
    for (const auto& [type, ad] : _ads) ad->OnAdOpening.Add(handler);
}
void Ads::AddOnAdFailedToShowListener(const IAdApi::ShowHandler& handler) {
    for (const auto& [type, ad] : _ads) {
        if (!ad->OnAdFailedToShow.IsEmpty()) {
            Base::Log::Error(Base::Format("### BaseAd adType {0} OnAdFailedToShow != null already, it's not allow",
                                          Platform::NameOf(type)));
            ad->OnAdFailedToShow.Clear();
        }
        ad->OnAdFailedToShow.Add(handler);
    }
}
void Ads::AddOnAdClosedListener(const IAdApi::ShowHandler& handler) {
    for (const auto& [type, ad] : _ads) ad->OnAdClosed.Add(handler);
}
void Ads::AddOnAdPaidEventListener(const IAdApi::PaidHandler& handler) {
    for (const auto& [type, ad] : _ads) ad->OnPaidEvent.Add(handler);
}

} // namespace Quillmont::Game
