#pragma once
#include "game/services/ads/BaseAd.h"
#include "game/services/ads/networks/AdNetwork.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Game {

/// What the ads of all networks share: the way back to the main thread, and two logs.
class NetworkAd : public BaseAd {
protected:
    NetworkAd(IAdApi& api, EAdType type, const AdService& service, IAdNetwork& network)
        : BaseAd(api, type, service), _network(network) {}

    /// A handler for the network: `work` runs on the main thread, unless this ad is gone by then.
    template<class... Args, class Work>
    std::function<void(Args...)> OnMainThread(Work work) {
        return [life = LifeToken(), work](Args... args) {
            Platform::Loop::Post([life, work, args...] {
                if (!life.expired()) work(args...);
            });
        };
    }

    /// Texts name the ad's type where they say {0}.
    void Tell(std::string_view text) const; ///< in the program's log and the one for support
    void TellSupport(std::string_view text) const;
    void TellStep(std::string_view step) const; ///< of our own; the log for support marks it
    void WarnOfFailure(std::string_view event, const AdFailure& failure, bool withCode = false) const;
    virtual AdRevenueData RevenueOf(const AdImpression& impression) const;
    void LoadFailed(const AdFailure& failure, bool withCode = false);
    void OnPaid(const AdImpression& impression);

    IAdNetwork& _network;
};

/// An ad that fills the screen: `Watched` as soon as it is closed.
class FullScreenAd : public NetworkAd {
public:
    void ShowAd(const std::string& source) override;

protected:
    using NetworkAd::NetworkAd;
    void PerformLoadAd() override;
    void PerformClear() override;
    virtual bool TellsCodes() const { return false; }
    virtual bool HasLoader() const { return false; } ///< a thing of its own brings the ad
    virtual bool IsAdAvailable() const { return _ad != nullptr; }
    virtual void OnLoaded() {}
    virtual void OnOpened();
    virtual void OnRewardEarned() {}
    virtual void OnClosed() { Close(EAdStatus::Watched); }
    virtual void OnFailedToShow(const AdFailure& failure);
    void Close(EAdStatus status);

    std::shared_ptr<INetworkAd> _ad;

private:
    void OnLoadAnswer(std::shared_ptr<INetworkAd> ad, const AdFailure& failure);
    void AddListeners();

    bool _isLoaderHeld = false;
};

/// One that pays a reward. It ends `Skipped` when it is closed before the reward was earned.
class RewardAd : public FullScreenAd {
protected:
    using FullScreenAd::FullScreenAd;
    void OnOpened() override;
    void OnRewardEarned() override;
    void OnClosed() override { CloseWithReward(); }
    void CloseWithReward() { Close(_isUserRewardExists ? EAdStatus::Watched : EAdStatus::Skipped); }

    bool _isUserRewardExists = false;
};

/// A strip that stays until it is hidden.
class BannerAd : public NetworkAd {
public:
    void ShowAd(const std::string& source) override;
    void HideAd() override;

protected:
    using NetworkAd::NetworkAd;
    void PerformLoadAd() override;
    void PerformClear() override;
    virtual void OnLoaded() {}
    virtual void OnShown() {}
    virtual std::string OfflineText() const = 0;

    std::unique_ptr<INetworkBanner> _bannerView;
};

} // namespace Quillmont::Game
