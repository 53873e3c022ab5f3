#pragma once
#include "game/player/events/EventType.h"
#include "game/ui/hud/SidePanels.h"

namespace Quillmont::Game {

class BaseEventController;

/// What leads to an event from the home. Its picture lies with those of the season.
class EventSidePanelItem : public WithIconSidePanelItem {
    COMPONENT(EventSidePanelItem)
protected:
    explicit EventSidePanelItem(EventType type) : _eventType(type) {}

    std::optional<std::int64_t> LeftTime() const override;
    const Core::BundleLibItem* Bundle() const override;
    void Open() override;

private:
    const BaseEventController* ShownEvent() const; ///< null while it can't be seen

    EventType _eventType;
};

} // namespace Quillmont::Game
