/*
 * Picks the cell a jet flies to, or tells it how long to wait for a better one. Each choice wipes
 * the old marks, gathers new ones through the markers, sums them into ranks and then goes down a
 * chain of fallbacks that ends with a random enabled cell. All jets share the data of the cells,
 * and the aim counts in it survive from one choice to the next. Load must run before the first
 * choice, as it ties the cells to that data.
 */
#include "engine/mechs/boosts/JetTargetChoice.h"
#include "base/Error.h"

namespace Quillmont::Match3 {
namespace {

int GetMarksValue(const JetCell& cell) {
    // One goal advantage mark weighs as much as 100 goal search marks, and one of those as much as
    // five for hindrance removal.
    constexpr int GOAL_ADVANTAGE = 50000, GOAL_SEARCH = 500, HINDRANCE_REMOVAL = 100;
    return GOAL_ADVANTAGE * cell.goalAdvantageMarkCount + GOAL_SEARCH * cell.goalSearchMarkCount +
           HINDRANCE_REMOVAL * cell.hindranceRemovalMarkCount + cell.hindranceRemovalSearchMarkCount;
}

bool HasAnyMark(const JetCell& cell) {
    return cell.goalAdvantageMarkCount > 0 || cell.goalSearchMarkCount > 0 || cell.hindranceRemovalMarkCount > 0 ||
           cell.hindranceRemovalSearchMarkCount > 0;
}

} // namespace

void JetTargetChoice::Load(MechApi& api) {
    _api = &api;
    // The cells keep pointers into this vector, so it must not be resized afterwards without
    // linking them again.
    _jetCells.assign(api.BoardCells().size(), {});
    for (BoardCell& cell : api.BoardCells()) cell.jetCell = &_jetCells[static_cast<std::size_t>(cell.Index())];
}

JetTargetChoice::Result JetTargetChoice::ChooseDestCellOrTimeout(const Seeker& seeker) {
    GatherMarks(seeker.flight);
    UpdateCellRanks(seeker.finishController);
    // A jet that has arrived keeps its cell while that bears any mark, even if another now ranks
    // higher. Once time is up it keeps the cell without marks too.
    if (seeker.destCell && (seeker.isTimeUp || HasAnyMark(*seeker.destCell->jetCell))) return {seeker.destCell};
    if (!seeker.isTimeUp)
        if (const int timeout = GetTimeoutForBetterVariants(); timeout > 0) return {nullptr, timeout};
    if (BoardCell* best = TrySelectBestRankedFreeVariant()) return {best};
    if (seeker.destCell) return {seeker.destCell};
    if (BoardCell* free = TrySelectRandomFreeVariantWithFixedTile()) return {free};
    // The last resort needs no marks, but the page must have at least one enabled cell.
    return {SelectRandomCell(_api->ActivePageEnabledBoardCells().Count(), [](const BoardCell&) { return true; })};
}

void JetTargetChoice::GatherMarks(const IParquetCarryProcess& flight) {
    // Marks, hit count and rank go back to 0; only the aim count is carried over, since it belongs
    // to flights still in the air.
    for (const BoardCell& cell : _api->ActivePageEnabledBoardCells())
        *cell.jetCell = {.aimMarkCount = cell.jetCell->aimMarkCount};
    _markers.forGoalAdvantage.Reset(&flight);
    _markers.forHindranceRemoval.Reset(&flight);
    _api->GoalMech().MarkJetHitCellsForRoundGoals(_markers.forGoalAdvantage);
    _api->MarkJetHitCellsForHindranceRemoval(_markers.forHindranceRemoval);
}

/// A cell without a mark is no target, whatever lies around it. What lies on other pages has old marks: it does not
/// count, nor would it be hit.
void JetTargetChoice::UpdateCellRanks(const IJetFinishController& finishController) {
    for (BoardCell& cell : _api->ActivePageEnabledBoardCells()) {
        if (!HasAnyMark(*cell.jetCell)) continue;
        // The rank starts at 0 after GatherMarks. Two goal search marks on the cell and one
        // hindrance removal mark on an affected neighbour give 1000 + 100 = 1100.
        for (const BoardCell* affected : finishController.EnumerateAffectedCells(cell))
            if (affected->IsOnActivePage()) cell.jetCell->rank += GetMarksValue(*affected->jetCell);
    }
}

/// Marks of a better kind are worth a wait, unless there are free ones already.
int JetTargetChoice::GetTimeoutForBetterVariants() const {
    const struct {
        int JetCell::*markCount;
        const JetHitCellMarker& marker;
    } kinds[] = {{&JetCell::goalAdvantageMarkCount, _markers.forGoalAdvantage},
                 {&JetCell::goalSearchMarkCount, _markers.forGoalSearch},
                 {&JetCell::hindranceRemovalMarkCount, _markers.forHindranceRemoval},
                 {&JetCell::hindranceRemovalSearchMarkCount, _markers.forHindranceRemovalSearch}};
    // Goes from the best kind to the weakest. If no free cell has a goal advantage mark and that
    // marker has no timeout, a goal search timeout of 300 is returned even when free hindrance
    // marks exist.
    for (const auto& kind : kinds) {
        for (const BoardCell& cell : _api->ActivePageEnabledBoardCells())
            if (cell.jetCell->IsFreeVariant() && cell.jetCell->*kind.markCount > 0) return 0;
        if (kind.marker.Timeout() >= 1) return kind.marker.Timeout();
    }
    return 0;
}

BoardCell* JetTargetChoice::TrySelectBestRankedFreeVariant() {
    // One pass finds the highest rank and counts its ties: ranks 500, 1100 and 1100 leave best at
    // 1100 and count at 2.
    int best = 0, count = 0;
    for (const BoardCell& cell : _api->ActivePageEnabledBoardCells()) {
        const JetCell& jetCell = *cell.jetCell;
        if (jetCell.rank < best || !jetCell.IsFreeVariant()) continue;
        count = jetCell.rank == best ? count + 1 : 1;
        best = jetCell.rank;
    }
    if (best == 0) return nullptr;
    // The test has to match exactly the cells counted above, or the draw would not fit them.
    return SelectRandomCell(
        count, [best](const BoardCell& cell) { return cell.jetCell->rank >= best && cell.jetCell->IsFreeVariant(); });
}

BoardCell* JetTargetChoice::TrySelectRandomFreeVariantWithFixedTile() {
    const auto isVariant = [](const BoardCell& cell) { return cell.fixedTile && cell.jetCell->IsFreeVariant(); };
    int count = 0;
    for (const BoardCell& cell : _api->ActivePageEnabledBoardCells()) count += isVariant(cell);
    return count == 0 ? nullptr : SelectRandomCell(count, isVariant);
}

template<class Test>
BoardCell* JetTargetChoice::SelectRandomCell(int count, Test isVariant) {
    int left = _api->Random().GetInt(count);
    // The number drops only at cells that pass the test: with 2 left, two of them are passed over
    // and the third is returned.
    for (BoardCell& cell : _api->ActivePageEnabledBoardCells())
        if (isVariant(cell) && left-- == 0) return &cell;
    throw Base::Error("unexpected error!");
}

} // namespace Quillmont::Match3
