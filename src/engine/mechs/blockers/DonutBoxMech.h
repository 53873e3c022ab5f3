#pragma once
#include "engine/mechs/shared/OwnTileMech.h"
#include "engine/mechs/shared/SquareObjectMech.h"

namespace Quillmont::Match3 {

class DonutBox : public SquareObject {
public:
    int level = 1; ///< the donuts can be had at 1
    int donutCount = 0;
    SourceFilter hitSources;
};

/// Boxes full of donuts, which any hit takes out one by one, and loose donuts among the tiles. Each donut counts.
class DonutBoxMech final
    : public FilteringHitSources<SquareObjectMech<DonutBoxMech, DonutBox, PlainTiles<OwnTileMech<Tile>>>>,
      public IWeakHitSenseMech {
public:
    static constexpr int ID = MechId::DONUT_BOX;
    /// A layer or a donut less is a change of level.
    IElementListener<DonutBox>* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnObjectHit(DonutBox& box, BoardCell& cell, const Hit& hit);
    void Open(BoardCell& cell) { DestroyBox(*FindObject(cell)); }
    bool WillDamageHindranceOnStrongCellHit(const BoardCell& cell) const override;
    void MarkAll(IJetHitCellMarker& marker, bool withSearch) const;

    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override;

    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;

private:
    void DestroyBox(DonutBox& box);
};

} // namespace Quillmont::Match3
