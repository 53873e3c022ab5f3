/*
 * Moves the round from page to page. An attempt starts at the beginning of the round, whenever the
 * board settles, or right after a switch, provided the goals allow it. It first frees the cells
 * that no later page shows, waits for stability, tests the goals again and only then locks input
 * for the timed switch. `_inProcess` spans the attempt and keeps a second one from starting.
 */
#include "engine/mechs/flow/ProgressionMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/flow/Goal.h"
#include "engine/mechs/flow/ProgressionLevelMech.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

extern const MechKind PROGRESSION_MECH = MechKindOf<ProgressionMech>;

void ProgressionMech::Load(Level& level) { _pages = level.GetMech<ProgressionLevelMech>().pages; }

GridRect ProgressionMech::NextPageArea() const {
    return _pages[static_cast<std::size_t>(IsOnLastPage() ? _currentPageIndex : _currentPageIndex + 1)];
}

bool ProgressionMech::TestPageSwitchAllowed() const {
    // A group lets the page go if its goals are complete or if its mech can do without this page.
    // With no groups at all the answer is yes.
    return std::ranges::all_of(Api().GoalMech().RoundGoalGroupInfos(), [this](const RoundGoalGroupInfo& group) {
        return std::ranges::all_of(group.goals, &Goal::IsComplete) ||
               group.provideMech->AllowsProgressionPageSwitchByOwnRoundGoals(group.goals, CurrentPageArea(),
                                                                             NextPageArea());
    });
}

void ProgressionMech::TrySwitchToNextPage() {
    if (IsOnLastPage() || _inProcess || !TestPageSwitchAllowed()) return;
    _inProcess = true;
    if (listener) listener->OnPageSwitchingTryStart();
    ReleaseLeavingCells();
    // Nothing to do but to keep the round from resting.
    Api().ScheduleAction(MIN_TIME_BEFORE_PAGE_LEAVING, [] {});
    Api().SheduleUntilStabilisedAction([this] { StartSwitchProcess(); });
}

/// What stands in cells that are never seen again gives them up, so that tiles may fall through to later pages.
void ProgressionMech::ReleaseLeavingCells() {
    // The caller has ruled out the last page, so at least one page follows. If this page covers
    // rows 0 to 8 and the next rows 5 to 13 of the same columns, rows 0 to 4 are released and 5 to
    // 8 stay as they are.
    const std::span laterPages = Pages().subspan(static_cast<std::size_t>(_currentPageIndex + 1));
    for (BoardCell& cell : Api().ActivePageEnabledBoardCells()) {
        if (std::ranges::any_of(laterPages, [&](const GridRect& page) { return page.HasCell(cell.Pos()); })) continue;
        for (auto* mech : Api().GetMechsOfType<ICellTileSlotOccupyMech>()) mech->UnoccupyCellTileSlot(cell);
        for (auto* mech : Api().GetMechsOfType<IGravityRouteAffectMech>())
            mech->RemoveGravityRouteAffectionAtCell(cell);
    }
}

/// A move made in the meantime may have changed what the goals need.
void ProgressionMech::StartSwitchProcess() {
    // Input stays open up to here. If the goals now need this page, the attempt ends and a later
    // settling of the board may start another.
    if (!TestPageSwitchAllowed()) return EndTry();
    Api().InputMech().AddLockCount();
    Api().ScheduleAction(PAGE_SWITCHING_TIME, [this] { FinishSwitchProcess(); });
    if (listener) listener->OnPageSwitchingStart();
}

void ProgressionMech::FinishSwitchProcess() {
    ChangeCurrentPage(_currentPageIndex + 1);
    if (listener) listener->OnPageSwitchingFinish();
    // `ChangeCurrentPage()` has cleared `_inProcess`, so a page that no goal needs can be left
    // again straight away.
    TrySwitchToNextPage();
    Api().InputMech().RemoveLockCount();
}

void ProgressionMech::ChangeCurrentPage(int pageIndex) {
    if (pageIndex < 0 || pageIndex >= static_cast<int>(_pages.size())) return;
    // An index out of range has returned above, leaving the page and a running attempt untouched.
    EndTry();
    _currentPageIndex = pageIndex;
    Api().OnCurrentPageChange();
}

void ProgressionMech::EndTry() {
    _inProcess = false;
    if (listener) listener->OnPageSwitchingTryFinish();
}

void ProgressionMech::TryDebugChangeCurrentPage(int pageIndex) {
    if (listener) listener->OnPageSwitchingStart();
    ChangeCurrentPage(pageIndex);
    if (listener) listener->OnPageSwitchingFinish();
}

void ProgressionMech::KeepState(StateKeeper& keeper) { keeper.Keep(_currentPageIndex); }

} // namespace Quillmont::Match3
