#pragma once
#include "game/player/events/EventType.h"
#include "game/player/library/EventLibraries.h"

namespace Quillmont::Game {

/// What is read out of an event of the library, in seconds.
namespace EventTimes {

inline int BeginTime(const EventLibItem& item) { return static_cast<int>(item.event.begin / 1000); }
inline int EndTime(const EventLibItem& item) { return static_cast<int>(item.event.end / 1000); }
int Duration(const EventLibItem& item);  ///< of one time
int Iteration(const EventLibItem& item); ///< the pause after it; -1: there is only one

} // namespace EventTimes

/// Finds the library's events.
class GameEventsManager {
public:
    using Items = std::vector<EventLibItem*>;

    /// The kind as the library names it; empty for a kind that does not exist.
    static std::string_view GetEventType(EventType type);
    static int GetEventId(EventType type); ///< of its first one; 0 when there is none
    /// All of the kind, whatever their dates are.
    static Items GetAllActiveLibItems(EventType type);
    /// The one whose fixed dates are now; null for none.
    static EventLibItem* GetCurrentLibItem(const Items& items);
};

} // namespace Quillmont::Game
