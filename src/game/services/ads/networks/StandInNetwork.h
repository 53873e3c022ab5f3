#pragma once
#include "game/services/ads/networks/AdNetwork.h"
#include <deque>

namespace Quillmont::Game {

/// How one ad of the stand-in ends.
enum class EAdOutcome {
    Card, ///< as the person before the screen decides
    Watched,
    Skipped,
    Failed, ///< it cannot be shown
    Missing ///< there is none to load
};

/// Shows a card with a countdown where an advertisement would fill the screen.
class IAdCard {
public:
    virtual ~IAdCard() = default;
    /// `onClosed` hears whether the countdown had ended.
    virtual void Show(EAdType type, std::function<void(bool isWatched)> onClosed) = 0;
    virtual void SetBannerVisible(bool isVisible) = 0;
};

/// What the stand-ins of all networks do; scripts and tests change it on the main thread.
struct AdPlan {
    std::deque<EAdOutcome> next; ///< one for each ad asked for, first in first out
    EAdOutcome otherwise = EAdOutcome::Card;
    float shortestDelay = 0.02f, longestDelay = 0.3f; ///< real seconds until an answer
    float failures = 0;                               ///< share of loads and shows that fail, 0 to 1
    IAdCard* card = nullptr;                          ///< without one, ads are watched at once
};

/// Takes the place of an advertising network: nothing is fetched and nobody pays. Like a real one it answers late and
/// on a thread of its own, each question once.
class StandInNetwork final : public IAdNetwork {
public:
    static AdPlan& Plan();

    explicit StandInNetwork(std::string name);
    ~StandInNetwork() override;

    void Initialize(std::function<void()> onDone) override;
    void SetTestDevices(std::vector<std::string>) override {}
    void Load(EAdType type, const std::string& unitId, LoadHandler onDone) override;
    std::unique_ptr<INetworkBanner> CreateBanner(const std::string& unitId) override;
    void SetConsent(const std::string& partner, const std::string& value) override;

private:
    class Answers;
    class Ad;
    class Banner;

    std::string _name;
    std::shared_ptr<Answers> _answers;
};

} // namespace Quillmont::Game
