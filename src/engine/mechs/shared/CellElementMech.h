#pragma once
#include "engine/core/M3Exception.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/mechs/shared/ElementListener.h"
#include "engine/mechs/shared/GoalBook.h"
#include "engine/mechs/shared/JetUtil.h"

namespace Quillmont::Match3 {

/// Something that stands in one cell and takes as many hits as its level says. It stays readable after its end, as long
/// as the round lasts.
struct CellElement {
    BoardCell* cell = nullptr;
    int level = 1;
};

/// The base of mechs whose elements stand in single cells and count for one goal: boxes, cameras, bushes, sculpts. It
/// keeps the elements, their place in the cells and the goal, and answers hits, pages and jets. M is the mech itself, E
/// its element, L its listener.
///
/// M names GOAL_PRIORITY and HIT_REACT_ORDER, loads its elements with AddElement, and says how an element goes:
///     void RemoveElement(E& element);
/// A hit takes a layer off, unless M has a ReactOnElementHit of its own. What the elements are in the way of comes from
/// the mixins in CellAnswers.h.
template<class M, class E, class L = IElementListener<E>>
class CellElementMech : public OneGoalMech, public ICellHitReactMech {
public:
    using Element = E;
    L* listener = nullptr;
    /// In the order of loading; one that a belt has moved comes last.
    const std::vector<E*>& Elements() const { return _elements; }
    E* FindElement(const BoardCell& cell) const { return cell.Find<E>(); }

    // --- Hits
    int HitReactOrder() const override { return M::HIT_REACT_ORDER; }
    /// An element shields its cell, against questions too. One that comes after the tile lets hits pass.
    void ReactOnCellHit(BoardCell& cell, Hit& hit) override {
        E* element = Self().FindElement(cell);
        if (!element) return;
        if (M::HIT_REACT_ORDER <= 0) hit.Stop();
        if (!hit.IsHypo()) Self().ReactOnElementHit(*element, hit);
    }
    /// The last layer takes the element along.
    void ReactOnElementHit(E& element, const Hit&) {
        if (element.level < 2) return Self().RemoveElement(element);
        --element.level;
        if (listener) listener->OnLevelChanged(element);
        _goal.AddSteps(1);
    }
    bool WillHaveEffectOnCellStrongHit(const BoardCell& cell) const override { return Self().FindElement(cell); }
    void MarkJetHitCellsForCellHitStopReactionRemoval(IJetHitCellMarker& marker, BoardCell& cell, Hit&) override {
        marker.MarkHitCell(&cell, Self().FindElement(cell)->level);
    }

    // --- The goal
    int GoalPriority() const override { return M::GOAL_PRIORITY; }
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override {
        return std::ranges::none_of(_elements, [&](const E* element) {
            return IsLeftBehind(element->cell->Pos(), currentPageArea, nextPageArea);
        });
    }
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal&) override { Self().MarkAll(marker, true); }

    // --- For CellAnswers
    bool Closes(const BoardCell& cell) const { return Self().FindElement(cell); }
    void MarkToOpen(IJetHitCellMarker& marker, BoardCell& cell) const {
        Self().MarkOne(marker, *Self().FindElement(cell));
    }
    void Open(BoardCell& cell) { Self().RemoveElement(*Self().FindElement(cell)); }
    void MarkOne(IJetHitCellMarker& marker, const E& element) const {
        JetUtil::TryMarkHitCellsForVisibleCellHitReaction(marker, Api(), *element.cell, *this, element.level);
    }
    /// With search also where more of them may be hidden.
    void MarkAll(IJetHitCellMarker& marker, bool withSearch) const {
        for (const E* element : _elements) Self().MarkOne(marker, *element);
        if (withSearch) JetUtil::MarkHitCellsForProbableTileSlotUnhides(marker, Api());
    }
    void PutIntoCell(E& element, BoardCell& cell) {
        element.cell = &cell;
        cell.Put(&element);
        _elements.push_back(&element);
    }
    /// It still knows where it stood.
    void TakeOutOfCell(E& element) {
        _elements.erase(std::ranges::find(_elements, &element));
        element.cell->template Clear<E>();
    }
    /// A belt has put it into another cell.
    void OnElementMoved(E& element) {
        if (listener) listener->OnMoved(element);
    }

    void KeepState(StateKeeper& keeper) override {
        OneGoalMech::KeepState(keeper);
        keeper.KeepObjects(_elements);
    }

protected:
    /// For elements that go back to the pool: those of the round as it went on are free again, and those of the saved
    /// one in use.
    void KeepPooledState(StateKeeper& keeper) {
        if (keeper.IsLoading())
            for (E* element : _elements) _pool.ReleaseItem(*element);
        CellElementMech::KeepState(keeper);
        if (keeper.IsLoading())
            for (E* element : _elements) _pool.TakeItem(*element);
    }
    /// Whoever waited beside the cell may now fall into it.
    void UpdateGravityAround(const BoardCell& cell) const {
        for (BoardCell* near : cell.EnumerateAdjCells()) Api().GravityMech().UpdateStateInCell(*near);
    }
    E& AddElement(GridCell pos, int level) {
        BoardCell& cell = *Api().GetBoardCell(pos);
        if (cell.Find<E>()) throw M3Exception(*this, "two elements in cell " + cell.Text());
        E& element = _pool.GetItem();
        element.level = level;
        PutIntoCell(element, cell);
        return element;
    }
    /// What ice does with a hit: the goal counts first, and once the cell is free its tile may match.
    void Melt(E& element) {
        --element.level;
        _goal.AddSteps(1);
        if (element.level > 0) {
            if (listener) listener->OnLevelChanged(element);
            return;
        }
        Self().RemoveElement(element);
        Api().MatchMech().RecheckMatchAtCell(*element.cell);
    }
    /// Of all levels together, where the goal asks for every element.
    void StartFineCount() {
        int total = 0;
        for (const E* element : _elements) total += element->level;
        if (_goal.AsksForAll(static_cast<int>(_elements.size()))) _goal.StartFineCount(total);
    }

    M& Self() { return static_cast<M&>(*this); }
    const M& Self() const { return static_cast<const M&>(*this); }

    M3Pool<E> _pool; ///< of elements that come and go; others stay in it to the end of the round

private:
    std::vector<E*> _elements;
};

} // namespace Quillmont::Match3
