#pragma once
#include "engine/mechs/flow/FailProlongMech.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

/// Out of turns: asks the player whether the round goes on.
class FailProlongMechView final : public MechViewOf<FailProlongMech>, public IFailProlongMechListener {
public:
    using MechViewOf::MechViewOf;

    void OnFailBoostSpawn(BoardCell&, Tile&) override {}
    void OnProlongDecisionRequested() override;
    void OnProlongDecisionDone() override {}

private:
    void PerformLoad() override { ListenTo(_mech.listener, *this); }
};

} // namespace Quillmont::Game::M3
