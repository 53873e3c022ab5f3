#pragma once
#include "engine/core/M3Exception.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/GoalBook.h"

namespace Quillmont::Match3 {

/// Covers a rectangle of cells. It stays readable after its end, as long as the round lasts.
struct RectCover {
    GridRect rect;
    std::vector<BoardCell*> cells; ///< row by row
};

/// The base of blankets and wallpapers: nothing under them moves, matches or is hit, until the cells come free row by
/// row. M says what a hit does, how a cover is opened and marked for jets (see CellAnswers.h) and when a page may be
/// left, and hears OnCoverRemovalStarted(cover).
template<class M, class Cover>
class RectCoverMech : public OneGoalMech,
                      public CoverVetoes<M>,
                      public Hindrance<M>,
                      public IHidingMech,
                      public ICellHitReactMech,
                      public IDirectionHitReactMech,
                      public IWeakHitSenseMech {
public:
    /// Those that still cover something, in the order of the level.
    const std::vector<Cover*>& Covers() const { return _covers; }
    bool Closes(const BoardCell& cell) const { return cell.Find<Cover>(); }

    void MarkJetHitCellsForGravityRouteAllowance(IJetHitCellMarker& marker, BoardCell& from, BoardCell& to,
                                                 EMovingType) override {
        MarkCoversOf(marker, from, to);
    }
    void MarkJetHitCellsForRobotMoveAllowance(IJetHitCellMarker& marker, BoardCell& from, BoardCell& to) override {
        MarkCoversOf(marker, from, to);
    }

    bool HidesTileSlotAtCell(const BoardCell& cell) const override { return Closes(cell); }
    void MarkJetHitCellsForCellHitStopReactionRemoval(IJetHitCellMarker& marker, BoardCell& cell, Hit&) override {
        Self().MarkToOpen(marker, cell);
    }
    void MarkJetHitCellsForPossibleTileSlotUnhides(IJetHitCellMarker& marker) override {
        Self().MarkAll(marker, false);
    }

    int GoalPriority() const override { return 2; }
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal&) override { Self().MarkAll(marker, false); }

    int HitReactOrder() const override { return HitOrder::COVER; }
    void ReactOnDirectionHit(BoardCell& from, BoardCell& to, Hit& hit) override {
        if (Closes(from) && from.Find<Cover>() == to.Find<Cover>()) hit.Stop();
    }

    void KeepState(StateKeeper& keeper) override {
        OneGoalMech::KeepState(keeper);
        keeper.KeepObjects(_covers);
    }

protected:
    Cover& AddCover(const GridRect& rect) {
        Cover& cover = _pool.GetItem();
        cover.rect = rect;
        for (const GridCell pos : rect.Cells()) {
            BoardCell& cell = *Api().GetBoardCell(pos);
            if (Closes(cell)) throw M3Exception(*this, "two covers in cell " + cell.Text());
            cell.Put(&cover);
            cover.cells.push_back(&cell);
            Api().AddMatchingAtCellLock(cell);
        }
        _covers.push_back(&cover);
        return cover;
    }

    /// The border must lie on the board, and nothing may lie half under a cover.
    int CheckCovers(int disabledCellCode, int partialObjectCode) const {
        for (const Cover* cover : _covers)
            for (const GridCell pos : cover->rect.BoundCells())
                if (!Api().GetBoardCell(pos)->IsEnabled()) return disabledCellCode;
        for (const IMultiCellObjectOwnMech* mech : Api().template GetMechsOfType<IMultiCellObjectOwnMech>())
            for (const Cover* cover : _covers)
                for (const BoardCell* cell : cover->cells)
                    if (const IMultiCellObject* object = mech->GetMultiCellObjectAtCell(*cell))
                        for (const BoardCell* own : object->EnumerateOwnCells())
                            if (!cover->rect.HasCell(own->Pos())) return partialObjectCode;
        return LevelLoadingResultCode::OK;
    }

    void StartRemoval(Cover& cover) {
        constexpr int ROW_REMOVAL_TIME = 200;
        for (BoardCell* cell : cover.cells) cell->template Clear<Cover>();
        _covers.erase(std::ranges::find(_covers, &cover));
        Api().AddCellsLock(cover.cells);
        Self().OnCoverRemovalStarted(cover);
        const int rowCount = cover.rect.rowCount;
        for (int row = 0; row < rowCount; ++row)
            Api().ScheduleAction((row + 1) * ROW_REMOVAL_TIME, [this, &cover, row] { FreeRow(cover, row); });
        Api().ScheduleAction(rowCount * ROW_REMOVAL_TIME, [this, &cover] { AllowMatches(cover); });
    }

private:
    M& Self() { return static_cast<M&>(*this); }
    /// One cover over both counts once.
    void MarkCoversOf(IJetHitCellMarker& marker, BoardCell& from, BoardCell& to) {
        if (Closes(from)) Self().MarkToOpen(marker, from);
        if (Closes(to) && to.Find<Cover>() != from.Find<Cover>()) Self().MarkToOpen(marker, to);
    }
    void FreeRow(const Cover& cover, int row) {
        const auto colCount = static_cast<std::size_t>(cover.rect.colCount);
        const std::span<BoardCell* const> cells =
            std::span(cover.cells).subspan(static_cast<std::size_t>(row) * colCount, colCount);
        Api().OnGravityRouteAffected(cells);
        for (BoardCell* cell : cells) Api().OnFixTilesInCellAffected(*cell);
        Api().RemoveCellsLock(cells);
        for (const BoardCell* cell : cells)
            for (BoardCell* near : cell->EnumerateAdjCells()) Api().GravityMech().UpdateStateInCell(*near);
    }
    void AllowMatches(const Cover& cover) {
        for (BoardCell* cell : cover.cells) Api().RemoveMatchingAtCellLock(*cell);
        Api().MatchMech().TryDetectMatchInCells(Api().UnhiddenCells());
    }

    M3Pool<Cover> _pool;
    std::vector<Cover*> _covers;
};

} // namespace Quillmont::Match3
