/*
 * Declares the analytics side of IEventsLog: the methods are const and the class has no fields, so
 * a report depends on nothing but its arguments.
 */
#pragma once
#include "game/player/events/IEventsLog.h"

namespace Quillmont::Game {

/// Sends what events report.
class EventsLog final : public IEventsLog {
public:
    void EventsChanged() const override;
    void TokenEventStarted() const override;
    void MegaBoostStarted() const override;
    void GachaChanged(bool begins) const override;
    void RewardClaimed(const Reward& reward, const Drops& drops) const override;
    void OfferMissed(BankType type, int bankId) const override;
    void StickerAlbumStarted() const override;
    void StickerWon(StickerType type, int won) const override;
    void StickerPasted(int pasted) const override;
};

} // namespace Quillmont::Game
