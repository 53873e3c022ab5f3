/*
 * Passes requests to show ads to the current network and brings each result back to the one who
 * asked. ShowAd files two callbacks under an id made of source and type; the network's events
 * carry that id, and the handlers look it up. InitAdsApi has to come first, since without a
 * network every show is refused. A show callback stays until the ad closes or fails, while the
 * paid one goes with its single payment.
 */
#include "game/services/ads/AdsController.h"
#include "base/Log.h"
#include "base/Text.h"
#include "platform/loop/Loop.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game {

using Platform::NameOf;

// Static, so all controllers share these listeners, and Clear on one of them drops the listeners
// of all.
Base::Event<EAdType> AdsController::OnAdLoaded, AdsController::OnAdFailedToLoad;

std::string AdsController::CallbackId(const std::string& source, EAdType type) {
    // The type is part of the key, so one source can have a banner and a rewarded ad out at the
    // same time.
    return Base::Format("{0}_{1}", source, NameOf(type));
}

AdsController::~AdsController() { Dispose(); }

bool AdsController::IsAdsInitialized() const { return _currentMediator && _currentMediator->IsAdsInitialized(); }

bool AdsController::IsBannerShowing() const {
    // The cast gives null both for a network without banners and for no network at all, so either
    // reads as not showing.
    const auto* banners = dynamic_cast<const IAdApiBanner*>(_currentMediator.get());
    return banners && banners->IsBannerShowing();
}

bool AdsController::IsAdLoaded(EAdType type) const {
    if (_currentMediator) return _currentMediator->IsAdLoaded(type);
    Base::Log::Warning("AdsController: isAdLoaded: _currentMediator is null");
    return false;
}

void AdsController::InitAdsApi(const AdService& service, const std::string& key, const std::string& userId) {
    // A network that has started is not made anew: the call becomes a reload, and key and userId
    // go unused.
    if (_isInitialized) return ReloadAdsApi(service);
    _currentMediator = service.MediatorFactory->Create(service.Mediator);
    if (!_currentMediator) return Base::Log::Warning("AdsController: InitAdsApi: Unexpected mediator type");
    // The network stays current but gets no listeners, and the flag stays false, so the next call
    // creates one afresh.
    if (!_currentMediator->IsAnyAdTypeSupportedByApi()) return;
    _currentMediator->InitAdsApi(service, key, userId);
    Subscribe();
    _isInitialized = true;
}

void AdsController::ReloadAdsApi(const AdService& service) {
    if (!_currentMediator) return Base::Log::Error("AdsController: ReloadAdsApi: currentAd is null");
    if (!_currentMediator->IsAdsInitialized())
        return Base::Log::Error("AdsController: ReloadAdsApi: currentAd not initialized");
    _currentMediator->ReloadAdsApi(service);
    // The reload makes new ad objects, which do not have the listeners added to the old ones.
    Subscribe();
}

void AdsController::Subscribe() {
    IAdApi& api = *_currentMediator;
    api.AddOnAdLoadedListener(Bind(this, &AdsController::HandleAdLoaded));
    api.AddOnAdFailedToLoadListener(Bind(this, &AdsController::HandleAdFailedToLoad));
    api.AddOnAdOpeningListener(Bind(this, &AdsController::HandleAdOpening));
    api.AddOnAdFailedToShowListener(Bind(this, &AdsController::HandleAdFailedToShow));
    api.AddOnAdClosedListener(Bind(this, &AdsController::HandleAdClosed));
    api.AddOnAdPaidEventListener(Bind(this, &AdsController::HandlePaidEvent));
}

void AdsController::ShowAd(const std::string& source, EAdType type, ShowDelegate onResult, PaidDelegate onPaid) {
    if (!_currentMediator) {
        Base::Log::Warning("Can't ShowAd, _currentMediator is null");
        return Refuse(type, std::move(onResult));
    }
    const std::string id = CallbackId(source, type);
    if (!_currentMediator->IsAdLoaded(type)) {
        Base::Log::Warning(Base::Format("Can't ShowAd with callbackId={0}, it is not loaded", id));
        return Refuse(type, std::move(onResult));
    }
    // One show per id at a time. A second would have no place for its callback, and results could
    // not be told apart.
    if (_showAdDelegates.contains(id)) {
        Base::Log::Warning(
            Base::Format("Can't ShowAd with callbackId={0}, an ad with the same key is already in progress", id));
        return Refuse(type, std::move(onResult));
    }
    // Both are filed before the network is asked, because it may answer from within ShowAd.
    _showAdDelegates.emplace(id, std::move(onResult));
    // Overwrites on purpose: closing an ad removes only its show callback, so the paid one of an
    // earlier show that earned nothing may still be here.
    _paidAdDelegates.insert_or_assign(id, std::move(onPaid));
    _currentMediator->ShowAd(source, type);
    if (type == EAdType::Banner) OnBannerShowed.Raise();
}

void AdsController::Refuse(EAdType type, ShowDelegate onResult) {
    // Posted rather than called, so the caller does not get its answer in the middle of its own
    // ShowAd.
    Platform::Loop::Post([onResult = std::move(onResult), type] { onResult({type, EAdStatus::Failed}); });
}

void AdsController::ShowBanner(const std::string& callbackId) {
    if (auto* banners = dynamic_cast<IAdApiBanner*>(_currentMediator.get())) banners->ShowBanner(callbackId);
    OnBannerShowed.Raise();
}

void AdsController::HideBanner(const std::string& source) {
    const std::string id = CallbackId(source, EAdType::Banner);
    // With the entry left in place, the next ShowAd for this banner would be refused as already in
    // progress.
    _showAdDelegates.erase(id);
    _paidAdDelegates.erase(id);
    if (auto* banners = dynamic_cast<IAdApiBanner*>(_currentMediator.get())) banners->HideBanner();
    OnBannerHided.Raise();
}

void AdsController::ForceInvokeOnAdClosed(const std::string& callbackId, const ShowAdResult& result) {
    Base::Log::Warning("ForceInvokeOnAdClosed");
    // Takes the same way as a real closing and uses up the callback, so a real one that follows
    // finds no entry and is dropped.
    HandleAdClosed(callbackId, result);
}

void AdsController::Dispose() {
    // This network starts only once in the life of the program, so the next controller goes on with it; but one that
    // has not started yet, offline maybe, would never do so any more.
    if (!IsAdsInitialized() || _currentMediator->EName() != EAdMediator::AdMob) _isInitialized = false;
    // Comes after the flag, which depends on what the network says of itself before it is cleared.
    Clear();
}

void AdsController::Clear() {
    // Goes before the callbacks are dropped, so a result raised while the network clears still
    // reaches its owner. The network object itself is kept.
    if (_currentMediator) _currentMediator->Clear();
    _showAdDelegates.clear();
    _paidAdDelegates.clear();
    OnAdLoaded.Clear();
    OnAdFailedToLoad.Clear();
}

void AdsController::Deliver(const std::string& id, const ShowAdResult& result, bool isLast) {
    const auto found = _showAdDelegates.find(id);
    // Results without an entry are passed over, such as those for a banner that was hidden
    // meanwhile.
    if (found == _showAdDelegates.end()) return;
    // A copy, because the entry may vanish before or during the call: by the erase below, or by a
    // listener that hides its banner.
    const ShowDelegate onResult = found->second;
    if (isLast) _showAdDelegates.erase(found); // first: whoever hears of it may show the next one there
    onResult(result);
}

void AdsController::HandleAdLoaded(EAdType type) {
    Base::Log::Warning(Base::Format("AdsController HandleAdLoaded: {0}", NameOf(type)));
    OnAdLoaded.Raise(type);
}

void AdsController::HandleAdFailedToLoad(EAdType type) {
    Base::Log::Warning(Base::Format("AdsController HandleAdFailedToLoad: {0}", NameOf(type)));
    OnAdFailedToLoad.Raise(type);
}

static void LogResult(std::string_view event, const std::string& id, const ShowAdResult& result) {
    Base::Log::Warning(Base::Format(" AdsController {0} cId={1} adType={2} status={3}", event, id,
                                    NameOf(result.AdType), NameOf(result.Status)));
}

void AdsController::HandleAdOpening(const std::string& id, const ShowAdResult& result) {
    LogResult("HandleAdOpening", id, result);
    // Not the last word: the entry stays for the closing that follows.
    Deliver(id, result, false);
}

void AdsController::HandleAdFailedToShow(const std::string& id, const ShowAdResult& result) {
    LogResult("HandleAdFailedToShow", id, result);
    // A failure ends the show, so the same id can be asked for again at once.
    Deliver(id, result, true);
}

void AdsController::HandleAdClosed(const std::string& id, const ShowAdResult& result) {
    LogResult("HandleAdClosed", id, result);
    Deliver(id, result, true);
}

void AdsController::HandlePaidEvent(const std::string& id, const PaidAdResult& result) {
    Base::Log::Warning(Base::Format(" AdsController HandlePaidEvent cId={0} source={1} adType={2} status={3}", id,
                                    result.Source, NameOf(result.AdType), NameOf(result.Status)));
    // Taking the entry out before the call means one payment per show at most. It does not depend
    // on the show callback, so a payment reported after the closing still arrives. An empty id
    // gives an empty node, and nothing is called.
    if (const auto node = id.empty() ? decltype(_paidAdDelegates)::node_type() : _paidAdDelegates.extract(id))
        node.mapped()(result);
}

} // namespace Quillmont::Game
