/*
 * Rewrites the event library in place, so that the first dated item of each event type runs from a
 * day ago until 30 days ahead.
 */
#include "game/debug/EventCalendar.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/EventLibraries.h"
#include <set>

namespace Quillmont::Game {

void HoldAllEvents() {
    constexpr std::int64_t DAY = 86400, MILLISECONDS = 1000;
    const std::int64_t now = IGameClock::Get().ServerOrDeviceNow();
    std::set<std::string> kinds;
    for (EventLibItem& item : EventLibrary::Get().EnumerateItems()) {
        EventLibItem::EventData& event = item.event;
        if (event.battlePassType != 0) item.targeting.clear(); // it need not wait for a later day of its pass
        if (event.begin == 0) continue;
        const bool isFirst = kinds.insert(event.type).second;
        // Of three seasons of one type the first gets the new dates, and the other two get zeros.
        event.begin = isFirst ? static_cast<std::uint64_t>((now - DAY) * MILLISECONDS) : 0;
        event.end = isFirst ? static_cast<std::uint64_t>((now + 30 * DAY) * MILLISECONDS) : 0;
    }
}

} // namespace Quillmont::Game
