/*
 * Turns a battle pass into the values that analytics records need, and sends the record of an
 * offer.
 */
#include "game/passes/PassLog.h"
#include "game/player/library/BankLibraries.h"
#include "game/services/analytics/GameAnalyticsController.h"

namespace Quillmont::Game {

// Every type but Short is reported as Regular.
Records::EPassKind PassLog::KindOf(const BattlePass& pass) {
    return pass.Type == BattlePassType::Short ? Records::EPassKind::Short : Records::EPassKind::Regular;
}

void PassLog::Offer(const BattlePass& pass, std::string_view place, std::string_view type, std::string_view status) {
    const BankLibItem* pack = pass.BankLibItem();
    // A pass without a bank item is not reported at all.
    if (!pack) return;
    GameAnalyticsController::LogEvent(
        Records::OfferActivityMeta(place, type, static_cast<int>(pack->type), pack->id, status));
}

} // namespace Quillmont::Game
