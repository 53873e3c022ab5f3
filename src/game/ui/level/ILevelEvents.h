#pragma once
#include "base/Door.h"
#include "game/player/library/LevelLibraries.h"
#include "game/ui/rewards/UIDrop.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game {

class IMegaBoostEvent;

/// How events change what levels bring, and what they show around them. The answers here are those of a game without
/// any.
class ILevelEvents : public Base::Door<ILevelEvents> {
public:
    using Picture = std::shared_ptr<const Platform::Sprite>;
    virtual ~ILevelEvents() = default;

    /// The tokens of the event that has things for the house may count several times for a while.
    struct TokenMultipliers {
        static constexpr int X2 = 2, X3 = 3;
        bool isX2 = false, isX3 = false;
        int x2TimeLeft = 0, x3TimeLeft = 0; ///< seconds
    };
    /// None while there is no such event.
    virtual std::optional<TokenMultipliers> GetTokenMultipliers() const { return {}; }
    /// Tickets, finds and whatever else a level that is worth `multiplier` times as much brings, in their order.
    virtual std::vector<UIDrop::Data> MultipliedExtras(int /*multiplier*/) const { return {}; }

    /// Tokens of the event for the house that such a level brings.
    virtual int CollectedTokens(int /*multiplier*/) const { return 0; }

    /// None while it does not run. A level goes on with it also when the connection is lost.
    virtual IMegaBoostEvent* MegaBoost() const { return nullptr; }

    virtual bool GivesGachaCurrency() const { return false; }
    /// Shows in `place` what the tokens of a level that was won are worth. It moves with the sequence, from `delay` on.
    virtual void ShowGachaProgress(Platform::Transform& /*place*/, int /*gained*/, Platform::Sequence& /*sequence*/,
                                   float /*delay*/) const {}
    /// The sticker that this level gives; null for none.
    virtual Picture StickerFor(const LevelLibItem&) const { return nullptr; }
};

} // namespace Quillmont::Game
