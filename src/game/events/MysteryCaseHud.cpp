/*
 * Connects the side panel entry and the info overlay of the case event to its controller: a free
 * attempt counts as news, and the overlay names the final money reward.
 */
#include "game/events/MysteryCaseHud.h"
#include "game/player/Player.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/MysteryCaseEventController.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(MysteryCaseEventItem, EventSidePanelItem) {}
DECLARE_COMPONENT(MysteryCaseInfoOverlay, EventInfoOverlay) {
    type.Field("grandPrizeCount", &MysteryCaseInfoOverlay::_grandPrizeCount);
}

bool MysteryCaseEventItem::HasNews() const { return Player::Get().Events->MysteryCaseEvent().FreeAttemptIsAvailable(); }

void MysteryCaseInfoOverlay::Load(Base::Action<> onDone) {
    EventInfoOverlay::Load(std::move(onDone));
    // Read at each Load, so a changed reward shows when the overlay is loaded again.
    _grandPrizeCount->SetText(std::to_string(Player::Get().Events->MysteryCaseEvent().FinalMoneyReward()));
}

} // namespace Quillmont::Game
