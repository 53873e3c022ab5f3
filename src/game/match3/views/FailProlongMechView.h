#pragma once
#include "engine/mechs/flow/FailProlongMech.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

/// Out of turns: asks the player whether the round goes on, and shows what was taken for it.
class FailProlongMechView final : public MechViewOf<FailProlongMech>, public IFailProlongMechListener {
public:
    using MechViewOf::MechViewOf;

    void OnFailBoostSpawn(BoardCell& cell, Tile& boostTile) override;
    void OnProlongDecisionRequested() override;
    void OnProlongDecisionDone() override { EndOffer(); }

private:
    void PerformLoad() override { ListenTo(_mech.listener, *this); }
    void PerformClear() override { EndOffer(); }
    void OpenWindow();
    void EndOffer();
    void OnOutTurnsWindowDecisionDone(std::optional<OutOfTurnsBoosts> boosts);

    bool _isAsked = false;
};

} // namespace Quillmont::Game::M3
