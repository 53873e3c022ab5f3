#pragma once
#include "game/services/ads/AdApi.h"

namespace Quillmont::Game {

class IAdNetwork;

/// The one place that knows the networks' own classes.
class GameAdMediatorFactory final : public IAdMediatorFactory {
public:
    std::unique_ptr<IAdApi> Create(EAdMediator mediator) override;
};
class GameAdFactory final : public IAdFactory {
public:
    std::unique_ptr<BaseAd> GetAd(IAdApi& api, EAdType type, const AdService& service) override;
};

/// A network's settings, as the game data library has them at each moment.
namespace GameAdDataFactory {
AdGameData GetGameData(EAdMediator mediator);
std::unique_ptr<IAdPrivacyOptions> GetPrivacyOptions(EAdMediator mediator); ///< null for a network that has none
} // namespace GameAdDataFactory

class GameAdCoroutineHandler final : public IAdCoroutineHandler {
public:
    Platform::RoutineHandle StartCoroutine(Platform::Routine routine) override;
    void StopCoroutine(Platform::RoutineHandle routine) override;
};

class GameAdNetworkChecker final : public IAdNetworkChecker {
public:
    GameAdNetworkChecker();
    bool IsConnectionAvailable() const override;
    Base::Event<bool>& OnOnlineStatusChange() override { return _onOnlineStatusChange; }

private:
    Base::Event<bool> _onOnlineStatusChange;
    Base::Subscription _changed;
};

/// Into the log that support gets to see.
class GameAdLogHandler final : public IAdLogHandler {
public:
    void LogInfo(const std::string& message) override;
    void LogWarning(const std::string& message) override;
};

} // namespace Quillmont::Game
