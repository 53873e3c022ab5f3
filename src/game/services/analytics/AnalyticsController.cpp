/*
 * Keeps the services in the order in which they joined and offers each record to them one after
 * another. A service gets it when it is initialized and the channel mask fits, and then sorts it
 * by name into default or custom handling.
 */
#include "game/services/analytics/AnalyticsController.h"
#include "game/services/analytics/GameEventData.h"
#include "platform/loop/Loop.h"
#include <algorithm>
#include <typeinfo>

namespace Quillmont::Game {

void AnalyticsService::LogEvent(Records::GameEventData& record) {
    const auto events = DefaultEvents();
    if (std::ranges::find(events, record.Name) != events.end()) HandleDefault(record);
    else HandleCustom(record);
}

void AnalyticsController::AddService(std::unique_ptr<AnalyticsService> service) {
    // A second one of the same class is destroyed here without having been started.
    if (ContainsService(*service)) return;
    service->Initialize();
    _services.push_back(std::move(service));
}

bool AnalyticsController::ContainsService(const AnalyticsService& service) const {
    return std::ranges::any_of(_services, [&](const auto& other) { return typeid(*other) == typeid(service); });
}

void AnalyticsController::LogEvent(int channels, Records::GameEventData& record) const {
    // A channel fits when the mask holds all its bits. 22 is 16 + 4 + 2, so it also reaches the
    // channels 4 and 2, but not 50, which needs 32 as well.
    const auto isMeant = [channels](EBroadcastChannel channel) { return (static_cast<int>(channel) & ~channels) == 0; };
    for (std::size_t i = 0; i < _services.size(); ++i) { // one may join meanwhile
        AnalyticsService& service = *_services[i];
        if (!service.IsInitialized()) continue;
        if (isMeant(EBroadcastChannel::Default) || isMeant(service.BroadcastChannel()))
            Platform::Loop::Guard("AnalyticsController::LogEvent", [&] { service.LogEvent(record); });
    }
}

} // namespace Quillmont::Game
