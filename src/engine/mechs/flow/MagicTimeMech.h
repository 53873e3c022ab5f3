#pragma once
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

struct IMagicTimeMechListener {
    virtual void OnMagicTimePhase1Started() = 0;
    virtual void OnMagicTimePhase3Started() = 0;
    virtual void OnSpawnTileGenerated(BoardCell& cellForSpawn) = 0;
    virtual void OnTileSpawnedInCell(Tile& tile, BoardCell& cell) = 0;
    virtual void OnBoostTileTrigger(Tile& boostTile) = 0;
    virtual void OnMagicTimePhase3Ended() = 0;
    /// What the game's economy asks for the boost tiles of the phase.
    virtual MagicTimePrices GetPrices() = 0;
    /// `fakeBoosts` are mech ids: what the spare turns would be worth.
    virtual void OnEndCalled(bool isSkipped, std::span<const int> fakeBoosts, int spentTurnCount,
                             int leftTurnCount) = 0;
    virtual void LogBoosts(std::span<const int> boosts) = 0;
};

/// The reward of a round that is won: the boost tiles left on the page go off, the spare turns become new ones, and
/// they go off as well. Then the round is over.
class MagicTimeMech final : public BaseMech,
                            public IMagicTimeMech,
                            public IStabilizableMech,
                            public ITileKillListenMech,
                            public ITileSpawnOrReplaceAffectMech,
                            public IGoalReactMech {
public:
    static constexpr int ID = MechId::MAGIC_TIME;
    IMagicTimeMechListener* listener = nullptr;

    int StartOrder() const override { return StartOrder::MAGIC_TIME; }
    void Start() override { ReactOnRoundGoalProgressChanged(); }
    void KeepState(StateKeeper& keeper) override;

    bool TryEnd() override;
    bool OnContinueCommand() override;
    void OnMegaBoostDone() override;
    MagicTimePrices Prices() const override { return _prices; }
    void FixPrices(const MagicTimePrices& prices) override;

    bool IsStable() const override { return _isStable; }
    void OnBeforeTileKill(Tile& tile, bool isSilent) override;
    void ReactOnRoundGoalProgressChanged() override;
    /// A cell that waits for its boost tile takes no other new one.
    bool AllowsTileSpawnOrReplaceAtCell(const BoardCell& cell) const override {
        return _state == EState::Ended || !_awaitingCells.Contains(cell);
    }

    bool Phase1IsStarted() const { return _phase1IsStarted; }
    bool Started() const { return _state != EState::Inactive; }
    int SpawnCounter() const { return _spawnCounter; } ///< spare turns still to be turned into boost tiles
    int FinalCoins() const { return _finalCoins; }
    int CoinsFor(const Tile& boostTile) const; ///< what one that goes off in this phase is worth

private:
    enum class EState : std::uint8_t { Inactive, FirstBlowing, Spawning, WaitingForLastSpawn, SecondBlowing, Ended };
    static constexpr int BOOST_COUNT = 4;

    void StartPhase1();
    void StartPhase3();
    std::vector<int> CountCoins(); ///< gives the boost tiles of the page
    void End();
    bool TryBlow();
    void PerformBlowStep();
    void PerformStableBlowStep();
    void PerformGenerationStep();
    void PerformSpawnStep(Tile& tile, BoardCell& cell);
    void GenerateTileToNextSpawn();
    void TryFinishSpawn();
    /// Line, jet, bomb, colour bomb, as the prices go.
    std::array<IBoostTileMech*, BOOST_COUNT> BoostMechs() const;
    int FindBoost(const Tile& tile) const; ///< -1 for a tile of another kind
    /// One draw among the boosts that so many turns can pay for; -1 and no draw when there is none.
    int ChooseAffordableBoost(int turnCount);

    EState _state = EState::Inactive;
    MagicTimePrices _prices;
    bool _arePricesFixed = false;
    bool _isStable = true;
    bool _phase1IsStarted = false;
    bool _ignoresGoalEvents = false;
    bool _isWaitingForContinueCommand = false;
    bool _isWaitingForStabilityBeforePhase3 = false;
    bool _isSkipped = true;
    int _spawnCounter = 0;
    int _finalCoins = 0;
    int _alternativeCoins = 0;
    int _tileForSpawnCount = 0;
    std::vector<const Tile*> _generatedTiles; ///< by address: one taken again from its pool costs its turns for nothing
    CellSet _reservedCells;                   ///< all that ever got one
    CellSet _awaitingCells;
    std::vector<int> _fakeBoosts;
};

} // namespace Quillmont::Match3
