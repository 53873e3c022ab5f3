#pragma once
#include "base/Callback.h"
#include "base/Door.h"
#include <string_view>

namespace Quillmont::Platform {
class SceneObject;
class Transform;
} // namespace Quillmont::Platform

namespace Quillmont::Game {

class BattlePass;
struct Drops;

/// What the battle passes ask of the rest of the game. The answers here are those of a game without windows and films.
class IPassGame : public Base::Door<IPassGame> {
public:
    using Done = Base::Action<>;
    using PassRef = std::shared_ptr<BattlePass>;
    virtual ~IPassGame() = default;

    /// Whether films may pay for rewards of a pass at all.
    virtual bool AreStepAdsPossible() { return false; }

    /// `onDone` is called once, when the window has closed.
    virtual void OpenWindow(const PassRef&, const std::string& /*openedFromTag*/, bool /*byItself*/, Done onDone) {
        onDone();
    }
    /// Destroys whatever was made from the bundles of a pass that has ended; false while some of it is in use.
    virtual bool DisposeWindows(const BattlePass&) { return true; }
    /// Where the pass can be bought by whoever is out of turns. Null when there is no such panel.
    virtual Platform::SceneObject* CreateTurnsPanel(const PassRef&, Platform::Transform&, Done /*onPurchased*/) {
        return nullptr;
    }
    /// The player has it already.
    virtual void ShowBigPrize(const Drops&) {}

    // Reports for whoever studies the game.

    virtual void LogStepReward(const BattlePass&, const Drops&, std::string_view /*status*/, int /*step*/) {}
    virtual void LogBigPrize(const BattlePass&, const Drops&) {}
    virtual void LogHint(const BattlePass&) {}
    virtual void LogDecorsPreview(const BattlePass&) {}
};

} // namespace Quillmont::Game
