#pragma once
#include "engine/mechs/shared/OwnTileMech.h"

namespace Quillmont::Match3 {

/// Tiles that no hit harms: the player brings them to a receiver cell, and there they count. Keys fall to theirs, ducks
/// rise.
class GuidableTileMech : public PlainTiles<OwnTileMech<Tile>>,
                         public ITileFixStateReactMech,
                         public IStateInCellUpdatableMech,
                         public ISpreadableElementSpawnAffectMech {
public:
    /// The way to the receivers; only jets ask for it.
    explicit GuidableTileMech(GridDir guideDirection) : _guideDirection(guideDirection) {}
    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    const std::vector<BoardCell*>& ReceiverCells() const { return _receiverCells; }

    void ReactOnOwnTileHit(Tile&, Hit&) override {}
    bool WillHaveEffectOnOwnTileStrongHit(const Tile&) const override { return false; }
    void MarkJetHitCellsForOwnTileRemovalFromCell(IJetHitCellMarker&, Tile&) override {}

    int GoalPriority() const override { return 2; }
    /// In steps towards the receivers, when the goal asks for all tiles.
    const M3CountRelation* GetAccurateRoundGoalProgress(int goalSubId) const override;
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal& goal) override;

    void OnTileFixedInCell(Tile&, BoardCell& cell) override { TryDeliverTile(cell); }
    void OnTileUnfixedFromCell(Tile&, BoardCell&) override {}
    /// A receiver that was out of sight may hold a tile.
    void UpdateStateInCell(BoardCell& cell) override { TryDeliverTile(cell); }
    bool AllowsSpreadableElementSpreading(const BoardCell&, const BoardCell& to) const override {
        return !to.fixedTile || to.fixedTile->ParentMech() != this;
    }

private:
    void TryDeliverTile(BoardCell& cell);
    int GetCellDistFromReceivers(GridCell pos) const;
    int GetCurrentTilesDistFromReceivers() const;

    const GridDir _guideDirection;
    std::vector<BoardCell*> _receiverCells;
    int _maxCellDistFromReceivers = 0;
    std::optional<int> _startTilesDistFromReceivers; ///< none when steps do not count
    mutable M3CountRelation _stepProgress;
};

} // namespace Quillmont::Match3
