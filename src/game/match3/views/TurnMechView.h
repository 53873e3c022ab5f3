#pragma once
#include "engine/mechs/moves/TurnMech.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

/// Keeps the panel's number of turns, and notices when somebody takes the hint.
class TurnMechView final : public MechViewOf<TurnMech>, public ITurnMechListener {
public:
    using MechViewOf::MechViewOf;

    void OnTurnCountChanged() override;
    void OnTurnSpend(const TurnAction& action) override;

    /// While turns fly to the panel its number stays; call OnTurnCountChanged afterwards.
    void SetUpdatingLocked(bool isLocked) { _isUpdatingLocked = isLocked; }

private:
    void PerformLoad() override;

    bool _isUpdatingLocked = false;
};

} // namespace Quillmont::Game::M3
