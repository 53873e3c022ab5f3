/*
 * Implements a layer that hides cells and is taken off by hits. The layer is recorded twice, as a
 * flag in each cell and as the list _cells, and LoadLayer and FreeCell change both together. A hit
 * on a hidden cell goes no further, and unless it is hypothetical it frees the cell along with the
 * covered cells of an object standing there. The derived class M names the flag, calls LoadLayer
 * and supplies CountRemoved, which runs once for each freed cell.
 */
#pragma once
#include "engine/core/M3Exception.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

struct ICellLayerListener {
    virtual void OnLayerRemoved(BoardCell& cell) = 0;
};

/// The base of jam and hollows: layers that hide whole cells, of which the first hit of any strength frees one, or all
/// cells of the object that stands there. FLAG is the field of the cells that says whether the layer is there.
template<class M, auto FLAG>
class CellLayerMech : public BaseMech,
                      public HiddenCellVetoes<M>,
                      public ICellHitReactMech,
                      public ICellsHidingMech,
                      public IHinderingMech,
                      public IWeakHitSenseMech {
public:
    ICellLayerListener* listener = nullptr;

    /// Where the layer still is, in the order of the level.
    const std::vector<BoardCell*>& LayerCells() const { return _cells; }
    std::span<BoardCell* const> EnumerateHiddenCells() const override { return _cells; }
    // FLAG is a pointer to a member of BoardCell, so the test reads the cell directly and does not
    // search the list.
    bool Closes(const BoardCell& cell) const { return cell.*FLAG; }

    int HitReactOrder() const override { return HitOrder::HIDING; }
    void ReactOnCellHit(BoardCell& cell, Hit& hit) override {
        if (!Closes(cell)) return;
        // Comes before the hypothetical test, so that a trial hit is blocked just as a real one
        // would be.
        hit.Stop();
        if (hit.IsHypo()) return;
        FreeCell(cell);
        // The hit cell is already free at this point, hence the new Closes test for each cell of
        // the object; FreeCell may not be called twice for one cell. If an object of four cells
        // has three covered, the hit frees one and this loop the other two.
        for (const IMultiCellObjectOwnMech* mech : _multiCellObjectOwnMechs)
            if (const IMultiCellObject* object = mech->GetMultiCellObjectAtCell(cell))
                for (BoardCell* own : object->EnumerateOwnCells())
                    if (Closes(*own)) FreeCell(*own);
    }
    bool WillHaveEffectOnCellStrongHit(const BoardCell& cell) const override { return Closes(cell); }
    void MarkJetHitCellsForCellHitStopReactionRemoval(IJetHitCellMarker& marker, BoardCell& cell, Hit&) override {
        marker.MarkHitCell(&cell, 1);
    }

    void MarkJetHitCellsForHindranceRemoval(IJetHitCellMarker& marker) override { MarkEdge(marker); }
    bool WillDamageHindranceOnStrongCellHit(const BoardCell&) const override { return false; }

    void KeepState(StateKeeper& keeper) override { keeper.Keep(_cells); }

protected:
    // Expects positions on the board. A position that comes twice throws, which keeps the flags
    // and the list at one entry per cell.
    void LoadLayer(std::span<const GridCell> poses) {
        for (const GridCell pos : poses) {
            BoardCell& cell = *Api().GetBoardCell(pos);
            if (Closes(cell)) throw M3Exception(*this, "two layers in cell " + cell.Text());
            cell.*FLAG = true;
            _cells.push_back(&cell);
        }
        _multiCellObjectOwnMechs = Api().template GetMechsOfType<IMultiCellObjectOwnMech>();
    }
    void MarkCell(IJetHitCellMarker& marker, BoardCell& cell) {
        Api().HitMech().MarkJetHitCellsForCellHitReaction(marker, cell, *this, 1, 0, 0);
    }
    /// Marks the cells that lie beside a free one.
    void MarkEdge(IJetHitCellMarker& marker) {
        // For a layer of 3 by 3 cells amid free enabled ones, the eight outer cells are marked and
        // the middle one is not, as its neighbours are all closed. Disabled neighbours do not
        // count as free.
        for (BoardCell& cell : Api().ActivePageEnabledBoardCells())
            if (Closes(cell) && std::ranges::any_of(cell.EnumerateAdjCells(), [this](const BoardCell* near) {
                    return near->IsEnabled() && !Closes(*near);
                }))
                MarkCell(marker, cell);
    }

private:
    // May be called only for a cell that is still covered, since the erase needs an entry to find.
    void FreeCell(BoardCell& cell) {
        constexpr int UPDATE_DELAY = 1;
        // Flag and list are changed before anyone is told, so a listener or mech that asks about
        // the cell in response sees it as free.
        cell.*FLAG = false;
        _cells.erase(std::ranges::find(_cells, &cell));
        if (listener) listener->OnLayerRemoved(cell);
        // The cast reaches CountRemoved of the derived class without a virtual call; M must be the
        // class that derives from this template.
        static_cast<M&>(*this).CountRemoved();
        Api().OnUnhideCell(cell);
        // The update of the cell is scheduled, not done in place, so the loop over the object's
        // cells is not interrupted by it.
        Api().ScheduleAction(UPDATE_DELAY, [this, &cell] { Api().UpdateStateForCell(cell); });
    }

    std::vector<BoardCell*> _cells;
    std::span<IMultiCellObjectOwnMech* const> _multiCellObjectOwnMechs;
};

} // namespace Quillmont::Match3
