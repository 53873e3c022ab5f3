#pragma once
#include "engine/mechs/shared/GoalBook.h"
#include "engine/mechs/shared/TileStock.h"
#include "engine/mechs/shared/VariantSources.h"

namespace Quillmont::Match3 {

class GeneratorMech;
class OutDirApi;

class WaterTile : public Tile {
public:
    GridDir waterDir; ///< UP for cans, DOWN for sponges
};

struct IWaterMechListener {
    virtual void WaterLevelChange() = 0;
    virtual void KillTile(WaterTile& tile) = 0; ///< not told once the goal is reached
};

/// Part of the board lies under water, where tiles rise instead of falling. Cans raise the water by a row and sponges
/// lower it; they match by colour. The goal is a number of rows, one way or the other.
class WaterMech final : public BaseMech, public ITileOwnMech, public IGoalProvideMech, public IWaterMech {
public:
    static constexpr int ID = MechId::WATER;
    static constexpr int RISE_DELAY = 241; ///< between two rows
    IWaterMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;
    void KeepState(StateKeeper& keeper) override;

    /// The first row under water.
    int CurrentWaterRow() const { return _currentWaterRow; }
    int MaxEnabledRowOnBoard() const { return _maxWaterRow; }
    /// Cans and sponges, in the order of making.
    const std::vector<WaterTile*>& Tiles() const { return _tiles; }
    Goal* MainGoal() const { return _mainGoal; }

    TileGenerationSource& GetOwnTileGenerationSource(int subId) override;
    int GetOwnTileSubId(const Tile& tile) const override;
    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;
    bool WillHaveEffectOnOwnTileStrongHit(const Tile&) const override { return true; }
    void MarkJetHitCellsForOwnTileRemovalFromCell(IJetHitCellMarker& marker, Tile& tile) override;
    void MarkJetHitCellsForOwnTileHitStopReactionRemoval(IJetHitCellMarker&, Tile&, Hit&) override {}
    void OnBeforeTileKill(Tile& tile, bool isSilent) override;
    void ReactOnProgressionPageChanged() override;
    void OnTileEnteredActivePage(Tile& tile) override;
    void OnTileLeftActivePage(Tile& tile) override;

    int GoalPriority() const override { return 4; }
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override;
    const M3CountRelation* GetAccurateRoundGoalProgress(int) const override;
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal& goal) override;
    void MarkJetHitCellsForGravityOutDirChange(IJetHitCellMarker& marker, BoardCell&, GridDir targetDir) override;

private:
    /// The cans or the sponges, each with limits of their own.
    class Kind final : public ITileVariantMaker {
    public:
        Kind(WaterMech& mech, GridDir waterDir);
        void Load(int maxOnBoard);
        bool TestGenerationSourceIsEnabled(bool checkCreationAllowed) const override;
        Tile& GetTileForGenerationSource(int subId) override;

        const GridDir dir;
        const int firstSubId;
        TileStock<WaterTile> stock;
        VariantSources sources;

    private:
        WaterMech& _mech;
        bool _isGeneratable = false;
    };
    Kind& KindOf(GridDir waterDir) { return waterDir == GridDir::UP ? _cans : _sponges; }
    WaterTile* AsOwn(Tile& tile) const { return tile.ParentMech() == this ? static_cast<WaterTile*>(&tile) : nullptr; }
    WaterTile& CreateTile(Kind& kind, std::optional<int> colorId);

    void SetUpGoal();
    bool IsGoalOpen() const;
    void MoveTargetRow(GridDir waterDir);
    void ProcessWaterRowChangingStep();
    void MoveWaterByRow(int delta);
    void ReplaceTilesBySimple();
    void UpdateGeneratorsActivity();
    void UpdateGravityOutDirs();
    void MarkJetHitCellsForVisibleTileHarvesting(IJetHitCellMarker& marker, GridDir targetDir);

    std::vector<WaterTile*> _tiles;
    Kind _cans{*this, GridDir::UP};
    Kind _sponges{*this, GridDir::DOWN};
    GeneratorMech* _generatorMech = nullptr;
    OutDirApi* _outDirs = nullptr;

    int _currentWaterRow = 0;
    int _targetWaterRow = 0;
    int _minWaterRow = 0; ///< all is under water
    int _maxWaterRow = 0; ///< all is dry
    bool _waterRowChangingInProgress = false;

    Goal* _mainGoal = nullptr;
    Kind* _mainGoalKind = nullptr; ///< whose tiles the goal needs
    int _mainGoalWaterRow = 0;
    int _killedButNotAppliedYetMainGoalTileCount = 0;
};

} // namespace Quillmont::Match3
