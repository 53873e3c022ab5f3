/*
 * Places towels on the board, gives a colour to those without one, and frees their cells as they
 * roll up. The base class drives the roll through FreeCell and OnRollStopped. Unlike a ruler, a
 * towel stays when one cell is left, until a further hit removes it.
 */
#include "engine/mechs/blockers/TowelMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/blockers/RollingLevelMech.h"

namespace Quillmont::Match3 {

extern const MechKind TOWEL_MECH = MechKindOf<TowelMech>;

void TowelMech::Load(Level& level) {
    const std::span<const int> levelColorIds = Api().GeneratorMech().GeneratableColorIds();
    for (const RollingLevelMech::Object& data : level.GetMech<RollingLevelMech>(ID).objects) {
        Towel& towel = AddObject(data.length);
        towel.hasRandomColor = !data.colorId;
        // Drawn for each towel by itself, so two open towels may get different colours.
        towel.colorId = data.colorId ? *data.colorId : Api().Random().ChooseFromList(levelColorIds);
        LayOut(towel, data.headPos, data.headDir);
    }
}

int TowelMech::TryPostLoad(Level&) {
    _goal.PostLoad();
    int hitCount = 0;
    // A towel of 3 cells counts 3: two from FreeCell and one from RemoveObject.
    for (const Towel* towel : Objects()) hitCount += towel->Length();
    if (_goal.AsksForAll(static_cast<int>(Objects().size()))) _goal.StartFineCount(hitCount);
    return LevelLoadingResultCode::OK;
}

void TowelMech::FreeCell(Towel& towel, BoardCell& cell) {
    cell.Clear<Towel>();
    if (listener) listener->OnReducingStepDone(towel);
    _goal.AddSteps(1);
    Api().OnCellTileSlotUnoccupied(cell);
}

void TowelMech::OnRollStopped(Towel& towel) {
    if (listener) listener->OnReducingStopped(towel);
    // The extra hit came while the towel was still rolling and had to wait. Three quick hits on a
    // towel of 3 start the roll, prolong it and set this flag, so the towel goes as soon as the
    // roll stops.
    if (towel.isLastHitDue) RemoveObject(towel);
}

void TowelMech::RemoveObject(Towel& towel) {
    constexpr int CELL_LOCK_TIME = 650;
    // Fetched first, because the list of cells is emptied below.
    BoardCell& cell = *towel.cells.front();
    towel.roll.EndStep();
    towel.cells.clear();
    cell.Clear<Towel>();
    Api().AddTemporaryCellLock(cell, CELL_LOCK_TIME);
    LeaveList(towel);
    if (listener) listener->OnRemoved(towel);
    // One step for the last cell, then one for the towel as a whole.
    _goal.AddSteps(1);
    _goal.AddOne();
    Api().OnCellTileSlotUnoccupied(cell);
}

/// A towel that lies in both cells is marked once.
void TowelMech::MarkJetHitCellsForRobotMoveAllowance(IJetHitCellMarker& marker, BoardCell& from, BoardCell& to) {
    const Towel *first = FindObject(from), *second = FindObject(to);
    if (first) MarkOne(marker, *first);
    if (second && second != first) MarkOne(marker, *second);
}

} // namespace Quillmont::Match3
