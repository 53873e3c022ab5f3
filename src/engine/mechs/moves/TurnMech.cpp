/*
 * Keeps the balance of turns spent and given, and passes each spent turn on. SpendTurn counts
 * first, then tells the listener, then the mechs collected in Load. The debug calls go through the
 * same balance but mark the mech unstable meanwhile. Searches for turns give nothing unless the
 * board is at rest, goals are open and turns are left.
 */
#include "engine/mechs/moves/TurnMech.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Text.h"
#include "engine/core/Level.h"
#include "engine/mechs/moves/TurnLevelMech.h"
#include "engine/rules/StateKeeper.h"
#include <chrono>

namespace Quillmont::Match3 {

extern const MechKind TURN_MECH = MechKindOf<TurnMech>;

void TurnMech::Load(Level& level) {
    _turnsCountBalance.Load(level.GetMech<TurnLevelMech>().StartTurnCount());
    _turnReactMechs = Api().GetMechsOfType<ITurnReactMech>();
}

void TurnMech::SpendTurn(const TurnAction& action) {
    // Counted before anyone is told, so listener and mechs read the new balance.
    _turnsCountBalance.Increment();
    if (listener) {
        listener->OnTurnCountChanged();
        listener->OnTurnSpend(action);
    }
    for (ITurnReactMech* mech : _turnReactMechs) mech->OnTurnSpend();
}

void TurnMech::AddExtraAvailableTurns(int count) {
    _extraTurnCount += count;
    // Raises the total and leaves the spent turns alone: 20 of 25 with 5 more becomes 20 of 30.
    _turnsCountBalance.ShiftTotalCount(count);
    if (listener) listener->OnTurnCountChanged();
}

void TurnMech::SpendTurnForDebug() {
    // No swap is running to keep the board unstable here, so the mech does it itself until all
    // have reacted.
    _instability.Add();
    SpendTurn({});
    _instability.Remove();
}

void TurnMech::ForceSpendAllTurnsForDebug() {
    _instability.Add();
    _turnsCountBalance.SetComplete();
    if (listener) listener->OnTurnCountChanged();
    // Tells the finish mech alone, and once, however many turns were left; the other reacting
    // mechs hear nothing.
    Api().FinishMech().OnTurnSpend();
    _instability.Remove();
}

bool TurnMech::IsPlayersTurn() const {
    return Api().AreAllMechIsStable() && !Api().GoalMech().TestAllRoundGoalsCompleted() &&
           !_turnsCountBalance.IsComplete();
}

std::span<const TurnSearcher::TurnInfo> TurnMech::FindAvailableTurns() {
    if (!IsPlayersTurn()) return {};
    return _turnSearcher.Search(Api());
}

/// The draw is not the round's own: a tool must not change what falls next.
void TurnMech::TryMakeRandomTurnForDebug() {
    if (!IsPlayersTurn()) return;
    using Clock = std::chrono::steady_clock;
    const Clock::time_point start = Clock::now();
    const std::span<const TurnSearcher::TurnInfo> turns = _turnSearcher.Search(Api());
    const std::chrono::duration<double> passed = Clock::now() - start;
    Base::Log::Warning(Base::Format("TurnSearch: {0:F6}", passed.count()));
    if (turns.empty()) return;
    const int index = Base::Random::Shared().Range(0, static_cast<int>(turns.size()));
    // Goes in through the input mech as an action instead of calling SpendTurn, so the turn is
    // counted where the action is carried out.
    Api().InputMech().TryTriggerAction(turns[static_cast<std::size_t>(index)].ToInputAction());
}

void TurnMech::KeepState(StateKeeper& keeper) { keeper.Keep(_turnsCountBalance, _extraTurnCount); }

} // namespace Quillmont::Match3
