#pragma once
#include "engine/mechs/flow/MagicTimeMech.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

/// The bonus phase at the end of a round that is won: spare turns fly on to the board as boost tiles, and every boost
/// tile that goes off sends a coin to the panel.
class MagicTimeMechView final : public MechViewOf<MagicTimeMech>, public IMagicTimeMechListener {
public:
    using MechViewOf::MechViewOf;

    /// The coins that the phase has earned.
    int FinalDrop() const { return _mech.FinalCoins(); }
    /// Nothing while the phase has not begun.
    void SkipMagicTime();

    void OnMagicTimePhase1Started() override;
    void OnMagicTimePhase3Started() override;
    void OnSpawnTileGenerated(BoardCell& cellForSpawn) override;
    void OnTileSpawnedInCell(Tile& tile, BoardCell& cell) override;
    void OnBoostTileTrigger(Tile& boostTile) override;
    void OnMagicTimePhase3Ended() override;
    MagicTimePrices GetPrices() override;
    void OnEndCalled(bool isSkipped, std::span<const int> fakeBoosts, int spentTurnCount, int leftTurnCount) override;
    void LogBoosts(std::span<const int> boosts) override;

private:
    void PerformLoad() override;
    void OnGoalMechViewReady();
    void Continue();
    void OnCoinArrived(M3GfxAnimation& coin, int price);

    int _spawnCount = 0; ///< boost tiles that have set out; the notes climb with them
    int _coinCount = 0;  ///< coins that have arrived
    bool _isOver = false;
};

} // namespace Quillmont::Game::M3
