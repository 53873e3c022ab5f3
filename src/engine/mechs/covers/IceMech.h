#pragma once
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/CellElementMech.h"

namespace Quillmont::Match3 {

class IceElement : public CellElement {};

/// Freezes the tile of its cell: it neither falls nor can be used, but still matches with its neighbours. That match,
/// or any other strong hit, melts a layer of the ice in place of the tile.
class IceMech final : public CellElementMech<IceMech, IceElement>,
                      public WrapVetoes<IceMech>,
                      public FallVeto<IceMech>,
                      public KiteVeto<IceMech>,
                      public RobotVictim<IceMech> {
public:
    static constexpr int ID = MechId::ICE, GOAL_PRIORITY = 5, HIT_REACT_ORDER = HitOrder::SHIELD;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnElementHit(IceElement& element, const Hit& hit) {
        if (hit.IsStrong()) Melt(element);
    }
    void RemoveElement(IceElement& element);
    /// Asked about cells in sight and out of it.
    void MarkToOpen(IJetHitCellMarker& marker, BoardCell& cell) const {
        Api().HitMech().MarkJetHitCellsForCellHitReaction(marker, cell, *this, FindElement(cell)->level, 0, 0);
    }
};

} // namespace Quillmont::Match3
