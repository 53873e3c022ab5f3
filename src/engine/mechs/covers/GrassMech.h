#pragma once
#include "engine/mechs/shared/CellElementMech.h"

namespace Quillmont::Match3 {

/// Elements come and go, and the memory of one may be the next one's.
class GrassElement : public CellElement {};

/// Grass under the tiles. A strong hit mows it once the tile above has taken its part; sacks of seed bring more.
class GrassMech final : public CellElementMech<GrassMech, GrassElement> {
public:
    static constexpr int ID = MechId::GRASS, GOAL_PRIORITY = 5, HIT_REACT_ORDER = HitOrder::GRASS;
    static constexpr int MAX_GRASS_LEVEL = 2;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;
    void KeepState(StateKeeper& keeper) override { KeepPooledState(keeper); }

    /// Makes the grass there as high as can be. Any cell will do, none as well: nothing happens where no grass grows.
    void TrySpawnMaxLevelElementAtCell(BoardCell* cell);

    void ReactOnElementHit(GrassElement& element, const Hit& hit);
    void RemoveElement(GrassElement& element);
    void MarkJetHitCellsForCellHitStopReactionRemoval(IJetHitCellMarker&, BoardCell&, Hit&) override {}
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal& goal) override;

private:
    bool TestCellIsGoodForGrassSpawn(const BoardCell* cell) const;

    IHinderingMech* _grassSackMech = nullptr; ///< none in levels without sacks
    std::span<IGrassSpawnAffectMech* const> _grassSpawnAffectMechs;
};

} // namespace Quillmont::Match3
