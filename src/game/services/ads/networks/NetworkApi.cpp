/*
 * Holds the part of an ad API that does not depend on the network. Prepare builds a set of ads and
 * starts their loading, ShowAd picks one by type and hands it to PerformShow, and Clear drops the
 * set. Initialization is tracked apart from the ads.
 */
#include "game/services/ads/networks/NetworkApi.h"
#include "base/Log.h"
#include "base/Text.h"
#include "game/services/ads/AdsController.h"
#include "platform/scene/EnumNames.h"
#include <algorithm>

namespace Quillmont::Game {

bool NetworkApi::IsAnyAdTypeSupportedByApi() const {
    // One type with a unit id is enough; types with an empty id do not count.
    return std::ranges::any_of(_types,
                               [](EAdType type) { return !AdsController::GameData.UnitIds->GetUnitId(type).empty(); });
}

void NetworkApi::SetInitialized() {
    _isAdsInitialized = true;
    _onAdsInitialized.Raise();
}

void NetworkApi::Prepare(const AdService& service) {
    _ads = nullptr; // the old ones let go of the events before the new ones join
    _adService = service;
    _ads = std::make_unique<Ads>(*this, service, _types);
    Base::Log::Info(_logPrefix + ": Prepare");
    _ads->LoadAds();
}

void NetworkApi::ShowAd(const std::string& source, EAdType type) {
    BaseAd* ad = GetAd(type);
    if (!ad)
        return Base::Log::Error(Base::Format("{0}: showAd Unexpected ad type {1}", _logPrefix, Platform::NameOf(type)));
    // Set before the show, so the source is in place when the ad's events arrive.
    ad->PaidResult.Source = source;
    PerformShow(*ad, source);
    _adService->LogHandler->LogInfo(Base::Format("Ad {0} show", Platform::NameOf(type)));
}

bool NetworkApi::IsAdLoaded(EAdType type) const {
    const BaseAd* ad = GetAd(type);
    return ad && ad->IsLoaded();
}

void NetworkApi::LoadAds() {
    if (_ads) _ads->LoadAds();
}

void NetworkApi::AddToLoad(EAdType type) {
    if (_ads) _ads->AddToLoad(type);
}

void NetworkApi::Clear() {
    Base::Log::Warning(_logPrefix + ": Clear");
    // GetAd returns null from here until the next Prepare, and ShowAd only logs an error.
    _ads = nullptr;
}

} // namespace Quillmont::Game
