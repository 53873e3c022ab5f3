#pragma once
#include "engine/mechs/covers/CellLayerMech.h"

namespace Quillmont::Match3 {

/// Covers cells so that nobody sees what is in them. No goal asks for it.
class HollowMech final : public CellLayerMech<HollowMech, &BoardCell::hasHollow>, public IHidingMech {
public:
    static constexpr int ID = MechId::HOLLOW;

    const std::vector<BoardCell*>& HollowCells() const { return LayerCells(); }
    void Load(Level& level) override;
    void CountRemoved() {}
    bool HidesTileSlotAtCell(const BoardCell& cell) const override { return Closes(cell); }
    void MarkJetHitCellsForPossibleTileSlotUnhides(IJetHitCellMarker& marker) override { MarkEdge(marker); }
};

} // namespace Quillmont::Match3
