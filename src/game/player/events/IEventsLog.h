#pragma once
#include "base/Door.h"
#include "game/player/economy/Drops.h"
#include <string_view>

namespace Quillmont::Game {

enum class BankType : std::int32_t;

/// Where a sticker comes from: a level, an advertisement, or time.
enum class StickerType : std::uint8_t { Regular = 0, Ads = 1, Free = 2 };

/// What the events report to whoever studies the game.
class IEventsLog : public Base::Door<IEventsLog> {
public:
    virtual ~IEventsLog() = default;

    virtual void EventsChanged() const {} ///< some began or ended
    /// One whose tokens or currency is won in levels has begun.
    virtual void TokenEventStarted() const {}
    virtual void MegaBoostStarted() const {}
    virtual void GachaChanged(bool /*begins*/) const {}

    struct Reward {
        std::string_view place, type;
        int step = 0;
    };
    virtual void RewardClaimed(const Reward&, const Drops&) const {}
    /// Nobody bought this while the event ran.
    virtual void OfferMissed(BankType, int /*bankId*/) const {}

    virtual void StickerAlbumStarted() const {}
    virtual void StickerWon(StickerType, int /*won*/) const {}
    virtual void StickerPasted(int /*pasted*/) const {}
};

} // namespace Quillmont::Game
