/*
 * Ties a side panel button to one event by its type. The time left and the art bundle are both
 * asked through ShownEvent(), so they are missing together whenever the event can't be shown.
 */
#include "game/events/EventSidePanelItem.h"
#include "core/library/BundleLibrary.h"
#include "game/player/Player.h"
#include "game/player/events/EventsController.h"
#include "game/ui/GameUIController.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(EventSidePanelItem, WithIconSidePanelItem) {}

const BaseEventController* EventSidePanelItem::ShownEvent() const {
    // The controller is looked up on each call and not kept. No player, no events, no controller
    // of this type or one that isn't ready all give null.
    const EventsController* events = Player::TryGet() ? Player::Get().Events : nullptr;
    const BaseEventController* event = events ? events->GetEventController(_eventType) : nullptr;
    return event && event->IsReadyToShow() ? event : nullptr;
}

std::optional<std::int64_t> EventSidePanelItem::LeftTime() const {
    const BaseEventController* event = ShownEvent();
    return event ? std::optional<std::int64_t>(event->GetLeftTime()) : std::nullopt;
}

const Core::BundleLibItem* EventSidePanelItem::Bundle() const {
    const BaseEventController* event = ShownEvent();
    return event ? Core::BundleLibrary::Get().GetItem(event->LibItem()->artBundle) : nullptr;
}

void EventSidePanelItem::Open() {
    GameUIController::Get().Chain().TryShowEvent(_eventType, true, [] {});
}

} // namespace Quillmont::Game
