#pragma once
#include "base/Callback.h"
#include "base/Door.h"
#include <memory>
#include <string>
#include <vector>

namespace Quillmont::Core {
class BundleLibItem;
}

namespace Quillmont::Game {

struct DecorLibItem;
struct DropItem;
struct Drops;

/// What the economy asks of the rest of the game. The answers here are those of a game without it.
class IEconomyGame : public Base::Door<IEconomyGame> {
public:
    virtual ~IEconomyGame() = default;

    /// Fetches what a window shows. Answers once.
    virtual void LoadBundle(Core::BundleLibItem&, Base::Action<bool> onDone) const { onDone(false); }

    /// All rewards and prices that still fly to their counters land inside this call.
    virtual void CompleteFlights() const {}

    /// Shows what the player has got already, and brings the counters on the screen up to date. Answers once it was
    /// seen.
    virtual void ShowPresent(const Drops& drops, Base::Action<> onDone) const;

    // What shows the player where to get more money.
    virtual void OfferHardMoney() const {}
    virtual void ShowHowToEarnSoftMoney() const {}
    virtual void ShowHowToEarnHubMoney() const {}

    /// Figures in the scene put on what they wear now.
    virtual void DressNpc(int /*npcId*/) const {}
    /// Shows another variant of a decor. `onLoaded` runs right before it is seen; false when the decor is not in the
    /// scene: then it is shown when its scene is.
    virtual bool ShowDecor(const DecorLibItem&, const std::string& /*variant*/, Base::Action<> /*onLoaded*/) const {
        return false;
    }
    /// The event that counts tokens goes on with these.
    virtual void ChangeTokenMultipliers(const std::vector<DropItem>&) const {}
    /// Whether a boost was used during the last level.
    virtual bool InGameBoostUsedInLastRound() const { return false; }
};

} // namespace Quillmont::Game
