#pragma once
#include "game/services/ads/BaseAd.h"
#include <deque>
#include <map>
#include <span>

namespace Quillmont::Game {

/// The ads of one network. It loads them one after another, keeps them loaded, and waits while there is no network.
class Ads : public Base::Trackable {
public:
    Ads(IAdApi& api, const AdService& service, std::span<const EAdType> types);
    ~Ads();

    /// Goes on with the first that may be loaded.
    void LoadAds();
    void AddToLoad(EAdType type);
    BaseAd* GetAd(EAdType type) const;

    void AddOnAdLoadedListener(const IAdApi::TypeHandler& handler);
    void AddOnAdFailedToLoadListener(const IAdApi::TypeHandler& handler);
    void AddOnAdOpeningListener(const IAdApi::ShowHandler& handler);
    /// The only one of its kind: earlier ones are dropped, with an error in the log.
    void AddOnAdFailedToShowListener(const IAdApi::ShowHandler& handler);
    void AddOnAdClosedListener(const IAdApi::ShowHandler& handler);
    void AddOnAdPaidEventListener(const IAdApi::PaidHandler& handler);

private:
    Platform::Routine LoadAdsEnumerator();
    bool WaitsForNetwork();
    bool Enqueue(EAdType type); ///< false when it waits already or the network has none
    void OnInitialized();
    void OnOnlineStatusChange(bool isOnline);
    void OnLoadDone(EAdType type, bool isReady);
    void StopWaiting();

    IAdApi& _adApi;
    AdService _adService;
    std::map<EAdType, std::unique_ptr<BaseAd>> _ads;
    std::deque<BaseAd*> _loadQueue;
    Platform::RoutineHandle _loading;
};

} // namespace Quillmont::Game
