/*
 * Takes the first drop of a platform action as a gift, reports it, and gives it to the player
 * under one transaction.
 */
#include "game/ui/friends/FriendGift.h"
#include "game/player/Player.h"
#include "game/player/economy/DropController.h"
#include "game/player/library/PlatformLibraries.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/ui/flights/HudFlights.h"

namespace Quillmont::Game {

// Each level is tested before front() is called, so an action with any of them empty yields an
// empty gift. Of several drops only the first counts.
Drops GiftOf(const PlatformActionLibItem& action) {
    if (action.action.param.empty() || action.action.param.front().dropList.empty()) return {};
    const std::vector<DropData>& drop = action.action.param.front().dropList.front().drop;
    return drop.empty() ? Drops() : Drops::Known({drop.front()});
}

void GiveFriendGift(const PlatformActionLibItem& action, Platform::Vec3 from, std::string_view place) {
    const Drops gift = GiftOf(action);
    if (gift.IsEmpty()) return;
    GameAnalyticsController::LogEvent(Records::DropChangedMetaData(place, "gift", gift));
    const int transaction = Player::Get().Drop->ApplyAnimatedDrop(gift);
    if (auto* flights = GameHudDropController::TryGet())
        return flights->ShowHudDrop(gift, {from}, transaction, {}, nullptr);
    // Without a HUD there is no flight to carry the transaction number, so the parts are applied
    // here at once.
    for (const DropItem& item : gift.GetAllDropItems()) Player::Get().Drop->ApplyDropPart(item, transaction);
}

} // namespace Quillmont::Game
