/*
 * Names the JSON keys under which each kind of event record is kept. A derived record first passes
 * the visitor to its base and then adds its own members, so the common ones are listed once. The
 * keys are literals, apart from the members, so renaming a member leaves the format as it was.
 */
#include "game/player/save/EventItems.h"

namespace Quillmont::Game::Save {

void EventItem::Fields(Base::JsonFields& f) {
    f("isActiveState", isActiveState)("lastWindowShowTime", lastWindowShowTime)("beginEventDate", beginEventDate);
    f("beginEventDateLastIteration", beginEventDateLastIteration)("stateEndServerTime", stateEndServerTime);
    f("bankId", bankId)("showedWindow", showedWindow);
}

void MysteryCaseEventItem::Fields(Base::JsonFields& f) {
    // The base has to be named: a bare Fields(f) would call this same method without end.
    EventItem::Fields(f);
    f("isFinished", isFinished)("showedBillsOnceBefore", showedBillsOnceBefore);
    f("freeAttemptIsAvailable", freeAttemptIsAvailable)("lastFreeAttemptTimestamp", lastFreeAttemptTimestamp);
    f("isRunOwed", isRunOwed)("unclaimedDrop", unclaimedDrop);
}

void CollectionEventItem::Fields(Base::JsonFields& f) {
    EventItem::Fields(f);
    // isFinished is no part of EventItem, so each type that has it lists it itself.
    f("isFinished", isFinished)("collected", collected);
}

void StickerAlbumEventItem::Fields(Base::JsonFields& f) {
    EventItem::Fields(f);
    f("hardLevelAttempts", hardLevelAttempts)("lastFreeStickerTime", lastFreeStickerTime);
    f("collectedStickers", collectedStickers)("unclaimedStickers", unclaimedStickers);
}

// This nested record has no event base; its bankId is separate from the one that the event
// inherits.
void BattlePassDecorEventItem::BuyItemStamp::Fields(Base::JsonFields& f) {
    f("bankId", bankId)("endCooldownStamp", endCooldownStamp);
}

void BattlePassDecorEventItem::Fields(Base::JsonFields& f) {
    EventItem::Fields(f);
    f("finishedEvents", finishedEvents)("collectedDecorsCount", collectedDecorsCount);
    f("gettedChestsCount", gettedChestsCount)("isFinished", isFinished);
    f("x2MultipliersEndStamp", x2MultipliersEndStamp)("x3MultipliersEndStamp", x3MultipliersEndStamp);
    f("dialogShowed", dialogShowed)("buyBankItems", buyBankItems);
}

void MegaBoostEventItem::Fields(Base::JsonFields& f) {
    EventItem::Fields(f);
    f("usedFreeAttempt", usedFreeAttempt);
}

void CascadeEventItem::Fields(Base::JsonFields& f) {
    EventItem::Fields(f);
    f("finishedEvents", finishedEvents)("isFinished", isFinished)("lastEventFinishTime", lastEventFinishTime);
}

void GachaEventItem::Fields(Base::JsonFields& f) {
    // Goes through the cascade record, which calls EventItem in turn. Calling EventItem directly
    // would leave out finishedEvents, isFinished and lastEventFinishTime.
    CascadeEventItem::Fields(f);
    f("collectedDrop", collectedDrop);
}

} // namespace Quillmont::Game::Save
