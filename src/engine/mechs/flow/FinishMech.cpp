/*
 * Ends the round once, with one reason. When the turns run out, input is locked and the board may
 * settle; then either the goals are complete and the bonus phase takes over, or the player is
 * asked and HandleProlongDecisionReceived acts on the answer.
 */
#include "engine/mechs/flow/FinishMech.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

extern const MechKind FINISH_MECH = MechKindOf<FinishMech>;

void FinishMech::OnTurnSpend() {
    // A second swap may be under way when the last turn is spent, and spends one more.
    if (_isOver || _isWaitingForStabilisation || !Api().TurnMech().TurnsCountBalance().IsComplete()) return;
    // An accepted prolongation takes this lock off again; after a refusal it stays.
    Api().InputMech().AddLockCount();
    _isWaitingForStabilisation = true;
    // A board already at rest might not report another stabilization, so the reaction is called
    // directly.
    if (Api().AreAllMechIsStable()) ReactOnSystemStabilization();
}

void FinishMech::ReactOnSystemStabilization() {
    // Stabilizations that follow no last turn are ignored, and the flag is used up by the first
    // that does.
    if (!std::exchange(_isWaitingForStabilisation, false)) return;
    if (Api().GoalMech().TestAllRoundGoalsCompleted()) return; // the bonus phase ends the round
    // Set before the request, because an answer given within that call already makes the mech
    // stable again.
    _isStable = false;
    HasBecomeUnstable();
    Api().FailProlongMech().RequestForProlongDecision();
}

void FinishMech::HandleProlongDecisionReceived(bool hasProlonged) {
    if (hasProlonged) Api().InputMech().RemoveLockCount();
    else End(EFinishReason::PlayerLostRound);
    _isStable = true;
    HasBecomeStable();
}

void FinishMech::HandleManualExit() {
    if (!Api().InputMech().IsInputEnabled() || Api().TurnMech().TurnsCountBalance().IsComplete() ||
        Api().GoalMech().TestAllRoundGoalsCompleted())
        return;
    _isWaitingForStabilisation = false;
    LockAndEnd(EFinishReason::PlayerQuitRound);
}

void FinishMech::LockAndEnd(EFinishReason reason) {
    Api().InputMech().AddLockCount();
    End(reason);
}

void FinishMech::End(EFinishReason reason) {
    if (!std::exchange(_isOver, true) && listener) listener->OnLevelRoundFinished(reason);
}

void FinishMech::KeepState(StateKeeper& keeper) { keeper.Keep(_isOver); }

} // namespace Quillmont::Match3
