#pragma once
#include "engine/mechs/moves/Hit.h"
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/ElementListener.h"
#include "engine/mechs/shared/GoalBook.h"
#include "engine/mechs/shared/JetUtil.h"
#include "engine/mechs/shared/SourceFilter.h"

namespace Quillmont::Match3 {

/// Something that stands in several cells in place of their tiles. It stays readable after its end, as long as the
/// round lasts.
struct MultiCellObject : IMultiCellObject {
    std::vector<BoardCell*> cells;

    std::span<BoardCell* const> EnumerateOwnCells() const override { return cells; }
};

/// The base of mechs whose objects fill several cells: safes, rulers, lianas. It keeps the objects and their slots in
/// the cells, and answers hits, pages and jets. M is the mech itself, E its object, Part what
/// the cells point to: the object, or the part of it that stands there and knows its `object`.
///
/// M adds its objects with AddObject, and says what a hit does and how the whole object goes at once:
///     void ReactOnObjectHit(E& object, BoardCell& cell, const Hit& hit);
///     void Open(BoardCell& cell);
template<class M, class E, class Part = E, class Base = OneGoalMech>
class MultiCellMech : public Base,
                      public ICellHitReactMech,
                      public IMultiCellObjectOwnMech,
                      public Occupier<M>,
                      public BeltVeto<M, EVeto::Either>,
                      public ParquetVeto<M> {
public:
    using Base::Api;
    /// In the order of the level.
    const std::vector<E*>& Objects() const { return _objects; }
    E* FindObject(const BoardCell& cell) const {
        Part* part = cell.Find<Part>();
        if constexpr (std::is_same_v<Part, E>) return part;
        else return part ? part->object : nullptr;
    }
    const IMultiCellObject* GetMultiCellObjectAtCell(const BoardCell& cell) const override { return FindObject(cell); }

    // --- Hits
    int HitReactOrder() const override { return HitOrder::ELEMENTS; }
    /// An object shields its cells, against questions too.
    void ReactOnCellHit(BoardCell& cell, Hit& hit) override {
        E* object = FindObject(cell);
        if (!object) return;
        hit.Stop();
        if (!hit.IsHypo()) Self().ReactOnObjectHit(*object, cell, hit);
    }
    bool WillHaveEffectOnCellStrongHit(const BoardCell& cell) const override { return Closes(cell); }
    void MarkJetHitCellsForCellHitStopReactionRemoval(IJetHitCellMarker& marker, BoardCell& cell, Hit&) override {
        Self().MarkToOpen(marker, cell);
    }

    // --- The goal
    int GoalPriority() const override { return 1; }
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override {
        return std::ranges::none_of(
            _objects, [&](const E* object) { return Self().TestIsLeftBehind(*object, currentPageArea, nextPageArea); });
    }
    bool TestIsLeftBehind(const E& object, const GridRect& currentPageArea, const GridRect& nextPageArea) const {
        return std::ranges::any_of(object.cells, [&](const BoardCell* cell) {
            return IsLeftBehind(cell->Pos(), currentPageArea, nextPageArea);
        });
    }
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal&) override { Self().MarkAll(marker, true); }

    // --- For CellAnswers
    bool Closes(const BoardCell& cell) const { return cell.Find<Part>(); }
    void MarkToOpen(IJetHitCellMarker& marker, BoardCell& cell) const { Self().MarkOne(marker, *FindObject(cell)); }
    void MarkOne(IJetHitCellMarker& marker, const E& object) const {
        for (BoardCell* cell : object.cells) MarkCell(marker, *cell, Self().JetCount(object, *cell));
    }
    /// With search also where more of them may be hidden.
    void MarkAll(IJetHitCellMarker& marker, bool withSearch) const {
        for (const E* object : _objects) Self().MarkOne(marker, *object);
        if (withSearch) JetUtil::MarkHitCellsForProbableTileSlotUnhides(marker, Api());
    }
    /// So many jets may come to the cell.
    int JetCount(const E&, const BoardCell&) const { return 1; }

    void KeepState(StateKeeper& keeper) override {
        Base::KeepState(keeper);
        keeper.KeepObjects(_objects);
    }

protected:
    /// `args` make the object.
    template<class... Args>
    E& AddObject(Args&&... args) {
        E& object = _pool.GetItem(std::forward<Args>(args)...);
        _objects.push_back(&object);
        return object;
    }
    /// `part` is what stands there.
    BoardCell& AddCell(E& object, GridCell pos, Part& part) {
        BoardCell& cell = *Api().GetBoardCell(pos);
        if (Closes(cell)) throw M3Exception(*this, "two objects in cell " + cell.Text());
        cell.Put(&part);
        object.cells.push_back(&cell);
        return cell;
    }
    void LeaveList(E& object) { std::erase(_objects, &object); }
    /// It still knows where it stood.
    void TakeOutOfCells(E& object) {
        LeaveList(object);
        for (BoardCell* cell : object.cells) cell->template Clear<Part>();
    }
    /// All of them before anything falls in.
    void FreeCells(const E& object) {
        Api().AddCellsLock(object.cells);
        for (BoardCell* cell : object.cells) Api().OnCellTileSlotUnoccupied(*cell);
        Api().RemoveCellsLock(object.cells);
    }
    void MarkCell(IJetHitCellMarker& marker, BoardCell& cell, int hitCount) const {
        JetUtil::TryMarkHitCellsForVisibleCellHitReaction(marker, Api(), cell, *this, hitCount);
    }

    M& Self() { return static_cast<M&>(*this); }
    const M& Self() const { return static_cast<const M&>(*this); }

private:
    M3Pool<E> _pool; ///< keeps its objects to the end of the round
    std::vector<E*> _objects;
};

/// Adds to a MultiCellMech that of each hit source an object may count one hit only: it has a SourceFilter
/// `hitSources`, which starts afresh when all has come to rest.
template<class Base>
class FilteringHitSources : public Base, public IStabilizationReactMech {
public:
    int StabilizationReactOrder() const override { return StabilizationOrder::ELEMENTS; }
    void ReactOnSystemStabilization() override {
        for (auto* object : this->Objects()) object->hitSources.Clear();
    }
};

} // namespace Quillmont::Match3
