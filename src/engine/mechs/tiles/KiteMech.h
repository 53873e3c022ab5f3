#pragma once
#include "engine/mechs/shared/AfterTurn.h"
#include "engine/mechs/shared/Instability.h"
#include "engine/mechs/shared/OwnTileMech.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Match3 {

/// A cell where kites come from: it is charged in one turn, and in a later one the tile there becomes a kite.
struct KiteGenerator {
    BoardCell* cell = nullptr;
    bool isCharged = false;
    bool isGivingBirth = false; ///< the cell is empty so long, and the kite's all the same
};

/// A kite on its way up, and the tile that comes down in its place.
struct KiteSwapProcess {
    BoardCell* fromCell = nullptr;
    BoardCell* toCell = nullptr;
    Tile* fromKite = nullptr; ///< none once it has died
    Tile* toTile = nullptr;   ///< the same
    int startTime = 0;
    bool portalMode = false;

    bool HasCell(const BoardCell& cell) const { return fromCell == &cell || toCell == &cell; }
    bool HasTile(const Tile& tile) const { return fromKite == &tile || toTile == &tile; }
};

struct IKiteMechListener {
    virtual void OnKiteSwapProcessStarted(const KiteSwapProcess& process) = 0;
    virtual void OnKiteSwapProcessFinished(const KiteSwapProcess& process) = 0;
    virtual void OnKiteGeneratorCharged(const KiteGenerator& generator) = 0;
    virtual void OnKiteGeneratorUncharged(const KiteGenerator& generator) = 0;
    virtual void OnKiteStartedBoardLeaving(Tile& kite) = 0;
    virtual void OnKiteBornStarted(Tile& kite, BoardCell& targetCell) = 0;
    virtual void OnKiteBornFinished(Tile& kite, BoardCell& targetCell) = 0;
    virtual void OnKiteSwapProcessToTileLost(const KiteSwapProcess& process) = 0;
    virtual void OnKiteSwapProcessFromKiteLost(const KiteSwapProcess& process) = 0;
};

/// Kites match by colour, and rise by a cell after every turn. One that leaves the board is lost for the goal, and
/// another comes for it.
class KiteMech final : public OwnTileMech<Tile>,
                       public AfterTurn<KiteMech>,
                       public IStabilizableMech,
                       public ITileSpawnOrReplaceAffectMech,
                       public ILollipopBoxAffectMech,
                       public ITvAffectMech {
public:
    static constexpr int ID = MechId::KITE;
    static constexpr int ACTION_DURATION = 800; ///< of a lift, a charge and a birth
    IKiteMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;
    void KeepState(StateKeeper& keeper) override;

    std::span<const KiteGenerator> Generators() const { return _generators; }
    const std::vector<KiteSwapProcess*>& ActiveSwapProcesses() const { return _swapProcesses; }

    int StabilizationReactOrder() const override { return StabilizationOrder::KITE; }
    void ActAfterTurn();
    bool IsStable() const override { return _instability.IsStable(); }

    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;
    void OnBeforeTileKill(Tile& tile, bool isSilent) override;

    int GetOwnTileSubId(const Tile& tile) const override { return tile.ColorId(); }
    TileGenerationSource& GetOwnTileGenerationSource(int colorId) override { return _sources.Get(colorId); }
    Tile& GetTileForGenerationSource(int colorId) override { return CreateKite(colorId); }
    /// Kites come from their own generators alone.
    bool TestGenerationSourceIsEnabled(bool) const override { return false; }

    int GoalPriority() const override { return 3; }
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override;

    // What is on its way is left alone.
    bool AllowsTileSpawnOrReplaceAtCell(const BoardCell& cell) const override { return !IsHeld(cell); }
    bool AllowsLollipopBoxAimingToCell(const BoardCell& cell) const override { return !IsHeld(cell); }
    bool AllowsLollipopBoxAimingToTile(const Tile& tile) const override { return !IsHeld(tile); }
    bool AllowsTvAimingToCell(const BoardCell& cell) const override { return !IsHeld(cell); }
    bool AllowsTvAimingToTile(const Tile& tile) const override { return !IsHeld(tile); }

private:
    Tile& CreateKite(std::optional<int> colorId);
    /// Also keeps the player from moving.
    void AddInstability();
    void RemoveInstability();

    void LiftKites();
    void TryLiftKiteFromCell(BoardCell& fromCell);
    bool AllowsLift(const BoardCell& fromCell, const BoardCell& toCell) const;
    void LiftUpKite(BoardCell& fromCell, BoardCell& toCell, bool portalMode);
    void FinishLift(KiteSwapProcess& process);
    void MakeKiteLeaveBoard(BoardCell& fromCell);

    void PerformGeneratorsActions();
    void TryChargeGenerator(KiteGenerator& generator);
    void TryGenerateFromChargedGenerator(KiteGenerator& generator);
    void FinishBirth(KiteGenerator& generator, Tile* kite);
    bool TestGeneratorIsGoodForGeneration(const KiteGenerator& generator) const;

    bool IsHeld(const BoardCell& cell) const;
    bool IsHeld(const Tile& tile) const {
        return std::ranges::any_of(_swapProcesses, [&](const auto* process) { return process->HasTile(tile); });
    }

    VariantSources _sources{*this, 1, M3Diff::COLOR_COUNT};
    std::vector<KiteGenerator> _generators;
    std::vector<KiteGenerator*> _generatorsOfPage; ///< room to shuffle them in
    float _generationProbability = 0;
    int _chargedGeneratorCount = 0; ///< until their kites are there

    M3Pool<KiteSwapProcess> _swapProcessPool;
    std::vector<KiteSwapProcess*> _swapProcesses;
    Instability _instability{*this};
    IPortalMech* _portalMech = nullptr;
    std::span<IKiteLiftAffectMech* const> _liftAffectMechs;
    std::span<IGravityMovingTemporaryAffectMech* const> _gravityMovingTemporaryAffectMechs;
};

} // namespace Quillmont::Match3
