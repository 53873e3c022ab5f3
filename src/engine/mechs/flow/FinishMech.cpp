#include "engine/mechs/flow/FinishMech.h"

namespace Quillmont::Match3 {

extern const MechKind FINISH_MECH = MechKindOf<FinishMech>;

void FinishMech::OnTurnSpend() {
    if (!Api().TurnMech().TurnsCountBalance().IsComplete()) return;
    Api().InputMech().AddLockCount();
    _isWaitingForStabilisation = true;
    if (Api().AreAllMechIsStable()) ReactOnSystemStabilization();
}

void FinishMech::ReactOnSystemStabilization() {
    if (!std::exchange(_isWaitingForStabilisation, false)) return;
    if (Api().GoalMech().TestAllRoundGoalsCompleted()) return; // the bonus phase ends the round
    _isStable = false;
    HasBecomeUnstable();
    Api().FailProlongMech().RequestForProlongDecision();
}

void FinishMech::HandleProlongDecisionReceived(bool hasProlonged) {
    if (hasProlonged) Api().InputMech().RemoveLockCount();
    else if (listener) listener->OnLevelRoundFinished(EFinishReason::PlayerLostRound);
    _isStable = true;
    HasBecomeStable();
}

void FinishMech::HandleMagicTimeEnded() {
    _isWon = true;
    Finish(EFinishReason::PlayerWonRound);
}

void FinishMech::HandleManualExit() {
    if (_isWon || !Api().InputMech().IsInputEnabled() || Api().TurnMech().TurnsCountBalance().IsComplete() ||
        Api().GoalMech().TestAllRoundGoalsCompleted())
        return;
    _isWaitingForStabilisation = false;
    Finish(EFinishReason::PlayerQuitRound);
}

void FinishMech::Finish(EFinishReason reason) {
    Api().InputMech().AddLockCount();
    if (listener) listener->OnLevelRoundFinished(reason);
}

} // namespace Quillmont::Match3
