#include "engine/mechs/moves/TurnMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/moves/TurnLevelMech.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

extern const MechKind TURN_MECH = MechKindOf<TurnMech>;

void TurnMech::Load(Level& level) {
    _turnsCountBalance.Load(level.GetMech<TurnLevelMech>().StartTurnCount());
    _turnReactMechs = Api().GetMechsOfType<ITurnReactMech>();
}

void TurnMech::SpendTurn(const TurnAction& action) {
    _turnsCountBalance.Increment();
    if (listener) {
        listener->OnTurnCountChanged();
        listener->OnTurnSpend(action);
    }
    for (ITurnReactMech* mech : _turnReactMechs) mech->OnTurnSpend();
}

void TurnMech::AddExtraAvailableTurns(int count) {
    _extraTurnCount += count;
    _turnsCountBalance.ShiftTotalCount(count);
    if (listener) listener->OnTurnCountChanged();
}

void TurnMech::SpendTurnForDebug() {
    _instability.Add();
    SpendTurn({});
    _instability.Remove();
}

void TurnMech::ForceSpendAllTurnsForDebug() {
    _instability.Add();
    _turnsCountBalance.SetComplete();
    if (listener) listener->OnTurnCountChanged();
    Api().FinishMech().OnTurnSpend();
    _instability.Remove();
}

std::span<const TurnSearcher::TurnInfo> TurnMech::FindAvailableTurns() {
    if (!Api().AreAllMechIsStable() || Api().GoalMech().TestAllRoundGoalsCompleted() || _turnsCountBalance.IsComplete())
        return {};
    return _turnSearcher.Search(Api());
}

void TurnMech::KeepState(StateKeeper& keeper) { keeper.Keep(_turnsCountBalance, _extraTurnCount); }

} // namespace Quillmont::Match3
