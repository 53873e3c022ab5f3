#pragma once
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

enum class EFinishReason : std::uint8_t { PlayerWonRound, PlayerLostRound, PlayerQuitRound };

struct IFinishMechListener {
    virtual void OnLevelRoundFinished(EFinishReason reason) = 0;
};

/// Says when a round is over and how. After the last turn it lets the board settle, and asks whether the player goes on
/// before it calls the round lost. A round is won only at the end of the bonus phase.
class FinishMech final : public BaseMech,
                         public IFinishMech,
                         public IStabilizationReactMech,
                         public ITurnReactMech,
                         public IStabilizableMech {
public:
    static constexpr int ID = MechId::FINISH;
    IFinishMechListener* listener = nullptr;

    void KeepState(StateKeeper& keeper) override;

    int StabilizationReactOrder() const override { return StabilizationOrder::FINISH; }
    void ReactOnSystemStabilization() override;
    void OnTurnSpend() override;
    bool IsStable() const override { return _isStable; } ///< not while the player decides

    void HandleManualExit() override;
    void HandleShuffleFailed() override { LockAndEnd(EFinishReason::PlayerLostRound); }
    void HandleMagicTimeEnded() override { LockAndEnd(EFinishReason::PlayerWonRound); }
    void HandleProlongDecisionReceived(bool hasProlonged) override;

    /// Won, lost or left. What moves then still comes to rest.
    bool IsOver() const { return _isOver; }

private:
    void LockAndEnd(EFinishReason reason);
    /// The first end counts: the board may still move after it, and reach a goal or run out of moves.
    void End(EFinishReason reason);

    bool _isOver = false;
    bool _isWaitingForStabilisation = false;
    bool _isStable = true;
};

} // namespace Quillmont::Match3
