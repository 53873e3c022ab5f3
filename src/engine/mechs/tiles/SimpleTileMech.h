/*
 * Declares the mech for plain coloured tiles, whose colour id doubles as tile sub id, goal sub id
 * and generation source key. Generators reach it through the sources, which make coloured tiles by
 * way of CreateTile, and hits come back through ReactOnOwnTileHit. The page callbacks are empty
 * because no count per page is kept: the page check scans the tile list when asked.
 */
#pragma once
#include "engine/mechs/shared/VariantSources.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Match3 {

// Told of a strong, real hit just before KillTile, so the tile still has its colour and cell.
struct ISimpleTileMechListener {
    virtual void OnKillTile(Tile& tile) = 0;
};

/// The ordinary tiles: they fill every cell that nothing else takes, match by colour and go with the first strong hit.
/// Their sub id is the colour.
class SimpleTileMech final : public BaseMech,
                             public ISimpleTileMech,
                             public ITileOwnMech,
                             public IGoalProvideMech,
                             public ITileVariantMaker,
                             public IBubbleSupportMech {
public:
    static constexpr int ID = MechId::SIMPLE_TILE;
    // May be null, in which case the kill goes on without a call.
    ISimpleTileMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;
    void KeepState(StateKeeper& keeper) override;

    // With hasColor false the tile has no colour yet and must get one before colour matters. The
    // tile is listed here but not put in a cell; the caller does that.
    Tile& CreateTile(bool hasColor, int colorId) override;
    /// In the order of making.
    const std::vector<Tile*>& Tiles() const { return _tiles; }
    // Null when the round has no goal for this colour, so callers must test it.
    Goal* GetMainGoal(int colorId) const { return Api().GoalMech().FindRoundGoal(*this, colorId); }

    TileGenerationSource& GetOwnTileGenerationSource(int colorId) override { return _sources.Get(colorId); }
    bool TestGenerationSourceIsEnabled(bool) const override { return true; }
    // A generated tile has its colour from the start, unlike the filler tiles of TryPostLoad.
    Tile& GetTileForGenerationSource(int colorId) override { return CreateTile(true, colorId); }
    int GetOwnTileSubId(const Tile& tile) const override { return tile.ColorId(); }
    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;
    void OnBeforeTileKill(Tile& tile, bool isSilent) override;
    bool WillHaveEffectOnOwnTileStrongHit(const Tile&) const override { return true; }
    void MarkJetHitCellsForOwnTileRemovalFromCell(IJetHitCellMarker& marker, Tile& tile) override;
    void MarkJetHitCellsForOwnTileHitStopReactionRemoval(IJetHitCellMarker&, Tile&, Hit&) override {}
    void ReactOnProgressionPageChanged() override {}
    void OnTileEnteredActivePage(Tile&) override {}
    void OnTileLeftActivePage(Tile&) override {}

    int GoalPriority() const override { return 7; }
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override;
    const M3CountRelation* GetAccurateRoundGoalProgress(int colorId) const override;
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal& goal) override;
    bool SupportsBubbleSpawnOnTile(const Tile&) const override { return true; }

private:
    bool IsGeneratable(int colorId) const;
    static TileKinds KindOf(int colorId) { return {MechId::SIMPLE_TILE, colorId, 1, 1}; }

    // CreateTile adds and OnBeforeTileKill removes; a tile must be in here once for that removal
    // to work.
    std::vector<Tile*> _tiles;
    VariantSources _sources{*this, 1, M3Diff::COLOR_COUNT}; ///< by colour
    // Set in Load and not changed afterwards, so KeepState leaves it out.
    std::vector<int> _colorIdsForGeneration;
};

} // namespace Quillmont::Match3
