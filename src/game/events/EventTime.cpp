/*
 * Builds a countdown bound to one run of an event, told by its saved begin date.
 */
#include "game/events/EventTime.h"
#include "game/player/events/BaseEventController.h"

namespace Quillmont::Game {

Ui::TimedWindow::SecondsLeft LeftOfThisTime(const BaseEventController& event) {
    const auto begin = [&event] {
        const Save::EventItem* saved = event.LibItem() ? event.EventSaveItem() : nullptr;
        return saved ? std::optional(saved->beginEventDateLastIteration) : std::nullopt;
    };
    return Base::Bind(&event, [&event, begin, shown = begin()]() -> std::int64_t {
        // A changed begin date gives 0 even if the next run has time left; so does a missing save
        // at the start.
        return shown && begin() == shown ? event.GetLeftTime() : 0;
    });
}

} // namespace Quillmont::Game
