#pragma once
#include "engine/mechs/flow/MagicTimeMech.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

/// The bonus phase at the end of a round that is won.
class MagicTimeMechView final : public MechViewOf<MagicTimeMech>, public IMagicTimeMechListener {
public:
    using MechViewOf::MechViewOf;

    void OnMagicTimePhase1Started() override;
    void OnMagicTimePhase3Started() override {}
    void OnSpawnTileGenerated(BoardCell&) override {}
    void OnTileSpawnedInCell(Tile&, BoardCell&) override {}
    void OnBoostTileTrigger(Tile&) override {}
    void OnMagicTimePhase3Ended() override {}
    MagicTimePrices GetPrices() override;
    void OnEndCalled(bool, std::span<const int>, int, int) override {}
    void LogBoosts(std::span<const int>) override {}

private:
    void PerformLoad() override;
};

} // namespace Quillmont::Game::M3
