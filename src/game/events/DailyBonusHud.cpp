/*
 * Answers the side panel's questions about the daily bonus from the player's controller and the
 * client's settings, and opens the window on request. Nothing is stored here, so each answer is as
 * fresh as the controller's.
 */
#include "game/events/DailyBonusHud.h"
#include "core/library/BundleLibrary.h"
#include "game/player/Player.h"
#include "game/player/economy/DailyBonusController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/shell/windows/EventWindows.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(DailyBonusSidePanelItem, WithIconSidePanelItem) {}
DECLARE_COMPONENT(DailyBonusInfoOverlay, EventInfoOverlay) {}

std::optional<std::int64_t> DailyBonusSidePanelItem::LeftTime() const {
    const DailyBonusController& daily = *Player::Get().DailyBonus;
    // No value means there is no bonus to show, which is not the same as zero seconds left.
    if (!daily.IsAvailable()) return {};
    return daily.TimeToEnd();
}

const Core::BundleLibItem* DailyBonusSidePanelItem::Bundle() const {
    return Core::BundleLibrary::Get().GetItem(ControlLibrary::Client()->dailyBonusWindowBundle);
}

bool DailyBonusSidePanelItem::HasNews() const { return Player::Get().DailyBonus->IsAvailableTakeBonus(); }

void DailyBonusSidePanelItem::Open() { OpenDailyBonusWindow("manual", nullptr, true); }

} // namespace Quillmont::Game
