/*
 * Reads events out of the library and turns their dates, lengths and pauses into seconds. A kind
 * is first translated to the library's text name, the items are filtered by that text, and the
 * resulting list can go to GetCurrentLibItem, which picks the one running now. Nothing is cached,
 * so each question walks the library or the given list again.
 */
#include "game/player/events/GameEventsManager.h"
#include "core/logging/Debug.h"
#include "game/player/events/EventsController.h"

namespace Quillmont::Game {

int EventTimes::Duration(const EventLibItem& item) {
    constexpr std::int64_t MILLISECONDS = 1000;
    const EventLibItem::EventData& event = item.event;
    if (event.duration != 0) return std::max(event.duration, 0);
    // With no explicit duration, fixed dates win over days: 90500 ms between begin and end give 90
    // seconds. The days are multiplied in 64 bits so that the clamp can still see a value too
    // large for int.
    const std::int64_t seconds = event.end != 0 ? static_cast<std::int64_t>(event.end - event.begin) / MILLISECONDS
                                                : std::int64_t{event.durationInDays} * event.SecondsPerDay;
    return static_cast<int>(std::clamp<std::int64_t>(seconds, 0, std::numeric_limits<int>::max()));
}

int EventTimes::Iteration(const EventLibItem& item) {
    const EventLibItem::EventData& event = item.event;
    // An explicit pause wins, even one of 0; days count only when it is unset.
    if (event.iteration != event.NoIteration || event.iterationInDays == event.NoIteration) return event.iteration;
    return event.iterationInDays * event.SecondsPerDay;
}

std::string_view GameEventsManager::GetEventType(EventType type) {
    switch (type) {
    case EventType::MysteryCase:
        return "mysteryCase";
    case EventType::Collection:
        return "collectibleEvent";
    case EventType::StickerAlbum:
        return "stickerAlbum";
    case EventType::BattlePassDecor:
        return "battlePassDecorEvent";
    case EventType::MegaBoost:
        return "megaBoost";
    case EventType::Gacha:
        return "gacha";
    }
    return {};
}

GameEventsManager::Items GameEventsManager::GetAllActiveLibItems(EventType type) {
    Items items;
    for (EventLibItem& item : EventLibrary::Get().EnumerateItems())
        if (item.event.type == GetEventType(type)) items.push_back(&item);
    return items;
}

int GameEventsManager::GetEventId(EventType type) {
    const Items items = GetAllActiveLibItems(type);
    return items.empty() ? 0 : items.front()->id;
}

EventLibItem* GameEventsManager::GetCurrentLibItem(const Items& items) {
    const int now = EventsController::CurrentTime();
    EventLibItem* current = nullptr;
    for (EventLibItem* item : items) {
        // The end is exclusive: dates of 100 to 200 match at 100 but not at 200, so events that
        // follow each other directly don't overlap.
        if (now < EventTimes::BeginTime(*item) || now >= EventTimes::EndTime(*item)) continue;
        if (!current) {
            current = item;
            continue;
        }
        static int lastTold = 0; // this is asked again and again
        // The first match stays the answer; a second one only causes the message, which is not
        // repeated while the same id is concerned.
        if (std::exchange(lastTold, current->id) != current->id)
            Core::Debug::LogError(Base::Format(
                "Several EventLibItems with dates overlapping! Setting EventLibItem with id: {0}", current->id));
        break;
    }
    return current;
}

} // namespace Quillmont::Game
