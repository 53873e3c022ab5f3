#pragma once
#include "base/Callback.h"
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Quillmont::Game {

namespace Records {
struct GameEventData;
}

/// Who is to get a record. Not all of them are single bits: a record for one may reach others, whose bits it holds.
enum class EBroadcastChannel : int {
    Default = 1, ///< everybody
    Facebook = 2,
    AppsFlyer = 4,
    Engine = 8,
    Quillmont = 22,
    Amplitude = 50,
    Yandex = 100,
    Firebase = 296
};

/// Somebody who takes records: the game's own server, or a service of others.
class AnalyticsService : public Base::Trackable {
public:
    virtual ~AnalyticsService() = default;

    virtual bool IsInitialized() const = 0; ///< what comes before is not for it
    virtual EBroadcastChannel BroadcastChannel() const = 0;
    /// The events that `HandleDefault` takes; all others go to `HandleCustom`.
    virtual std::span<const std::string_view> DefaultEvents() const { return {}; }
    virtual void Initialize() = 0;
    virtual void HandleDefault(Records::GameEventData&) {}
    virtual void HandleCustom(Records::GameEventData& record) = 0;

    void LogEvent(Records::GameEventData& record);
};

/// Hands each record to the services that it is for, in the order in which they joined.
class AnalyticsController {
public:
    /// Starts it; one of the same class as another is left out.
    void AddService(std::unique_ptr<AnalyticsService> service);
    bool ContainsService(const AnalyticsService& service) const;
    /// `channels` is a mask.
    void LogEvent(int channels, Records::GameEventData& record) const;
    std::span<const std::unique_ptr<AnalyticsService>> Services() const { return _services; }

private:
    std::vector<std::unique_ptr<AnalyticsService>> _services;
};

} // namespace Quillmont::Game
