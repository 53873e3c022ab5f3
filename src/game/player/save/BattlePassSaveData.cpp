/*
 * Binds the members of both records to their JSON names, one record for a single pass and one for
 * the running and finished passes together.
 */
#include "game/player/save/BattlePassSaveData.h"

namespace Quillmont::Game::Save {

// The quoted names are the keys in the save. Under a changed name, a value written before is no
// longer found, while the member itself may be renamed freely.
void BattlePassData::Fields(Base::JsonFields& f) {
    f("state", state)("id", id)("type", type)("startStamp", startStamp)("endStamp", endStamp);
    f("isPurchased", isPurchased)("showedMainWindow", showedMainWindow);
    f("collectedFreeEventItemNumbers", collectedFreeEventItemNumbers);
    f("collectedPaidEventItemNumbers", collectedPaidEventItemNumbers);
    f("triesNumber", triesNumber)("ticketsCount", ticketsCount)("lastTicketTime", lastTicketTime);
    f("beginBuyTime", beginBuyTime)("takenBigPrizes", takenBigPrizes)("isExtension", isExtension);
    f("offerTargetingCheckSuccess", offerTargetingCheckSuccess);
}

void BattlePassSaveData::Fields(Base::JsonFields& f) {
    f("regularBattlePass", regularBattlePass)("currentBaseBattlePassOrder", currentBaseBattlePassOrder);
    f("finishedRegularBattlePasses", finishedRegularBattlePasses)("shortBattlePass", shortBattlePass);
    f("finishedShortBattlePasses", finishedShortBattlePasses)("pendingBattlePassDrops", pendingBattlePassDrops);
}

} // namespace Quillmont::Game::Save
