#pragma once
#include "game/services/ads/AdTypes.h"
#include "platform/math/Vector.h"
#include <functional>
#include <memory>
#include <vector>

namespace Quillmont::Game {

struct AdFailure {
    std::string message;
    int code = 0;
};

/// What a network tells about an ad that was seen and paid for.
struct AdImpression {
    std::int64_t value = 0; ///< millionths of the currency unit
    std::string precision, currency, network;
    std::string rawData; ///< JSON, from networks that tell it that way
};

/// A full-screen ad that a network has loaded. It calls its handlers on threads of its own.
class INetworkAd {
public:
    struct Handlers {
        std::function<void()> opened, rewardEarned, closed;
        std::function<void(AdFailure)> failedToShow;
        std::function<void(AdImpression)> paid;
    };
    virtual ~INetworkAd() = default;
    virtual void SetHandlers(Handlers handlers) = 0; ///< empty ones detach
    virtual void Show() = 0;
};

/// A strip at the lower edge of the screen; made hidden.
class INetworkBanner {
public:
    struct Handlers {
        std::function<void()> loaded, pageOpened, pageClosed;
        std::function<void(AdFailure)> failedToLoad;
        std::function<void(AdImpression)> paid;
    };
    virtual ~INetworkBanner() = default;
    virtual void SetHandlers(Handlers handlers) = 0;
    virtual void Load() = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual Platform::Vec2 PixelSize() const = 0;
};

/// The front of one advertising network's kit. Its callbacks come on any thread.
class IAdNetwork {
public:
    using LoadHandler = std::function<void(std::shared_ptr<INetworkAd> ad, AdFailure failure)>; ///< null with a failure

    virtual ~IAdNetwork() = default;
    virtual void Initialize(std::function<void()> onDone) = 0;
    virtual void SetTestDevices(std::vector<std::string> ids) = 0;
    virtual void Load(EAdType type, const std::string& unitId, LoadHandler onDone) = 0;
    virtual std::unique_ptr<INetworkBanner> CreateBanner(const std::string& unitId) = 0;
    /// For one of the networks that this one serves through; empty for itself.
    virtual void SetConsent(const std::string& partner, const std::string& value) = 0;
};

} // namespace Quillmont::Game
