#pragma once
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

struct IFailProlongMechListener {
    virtual void OnFailBoostSpawn(BoardCell& cell, Tile& boostTile) = 0;
    virtual void OnProlongDecisionRequested() = 0;
    virtual void OnProlongDecisionDone() = 0;
};

/// Asks the player out of turns whether the round goes on, and brings in what was taken for it. A boost that finds no
/// free cell waits for one: it has been paid for.
class FailProlongMech final : public BaseMech, public IFailProlongMech, public IStabilizationReactMech {
public:
    static constexpr int ID = MechId::FAIL_PROLONG;
    IFailProlongMechListener* listener = nullptr;

    void RequestForProlongDecision() override;
    bool OnProlongAnswer(bool prolongAccepted, std::span<const EStartAndFailBoostsType> boostTypes) override;
    int FailCount() const { return _failCount; } ///< how often the player was asked

    int StabilizationReactOrder() const override { return StabilizationOrder::START_BONUS; }
    void ReactOnSystemStabilization() override { PlaceWaitingBoosts(); }

    void KeepState(StateKeeper& keeper) override;

private:
    void ApplyBoost(EStartAndFailBoostsType type);
    void PlaceWaitingBoosts();

    int _failCount = 0;
    bool _isDecisionPending = false;
    std::vector<IBoostTileMech*> _waitingBoosts;
};

} // namespace Quillmont::Match3
