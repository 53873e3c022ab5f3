/*
 * Runs the life of plants: loading, harm, spreading and gaining levels. A spent turn raises a
 * flag, any harm lowers it, and if it is still up when the board comes to rest, one plant spreads
 * and one may gain a level. Each change of level is also booked as a step of the goal, so growth
 * adds steps and hits take them away.
 */
#include "engine/mechs/covers/SpreadableElementMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/covers/SpreadableElementLevelMech.h"

namespace Quillmont::Match3 {

void SpreadableElementMech::Load(Level& level) {
    // Plant kinds share one type of level data, hence the choice by Id(). The parent must be set,
    // since FindElement passes over elements of another mech.
    for (const SpreadableElementLevelMech::Element& element : level.GetMech<SpreadableElementLevelMech>(Id()).elements)
        AddElement(element.pos, element.level).parentMech = this;
    _spawnAffectMechs = Api().GetMechsOfType<ISpreadableElementSpawnAffectMech>();
}

int SpreadableElementMech::TryPostLoad(Level&) {
    _goal.PostLoad();
    const int count = static_cast<int>(Elements().size());
    if (_goal.AsksForAll(count)) {
        int done = 0;
        // Levels missing at the start count as done. Three bushes of levels 1, 2 and 1 with a
        // highest level of 2 make 6 steps, 2 of them done.
        for (const SpreadableElement* element : Elements()) done += _elementMaxLevel - element->level;
        _goal.StartFineCount(count * _elementMaxLevel, done);
    }
    _pool.Populate(Api().BoardCells().size() / 2);
    return LevelLoadingResultCode::OK;
}

// --- Harm

void SpreadableElementMech::ReactOnElementHit(SpreadableElement& element, const Hit&) {
    --element.level;
    _needAdvancementOnStabilization = false;
    // The level is already 0 here, so the one step of this hit is passed explicitly. A plant
    // removed outright passes its whole level instead, 2 for a full bush.
    if (element.level < 1) return RemoveElement(element, 1);
    if (listener) listener->OnLevelChanged(element);
    _goal.AddStepsUntilComplete(1);
}

void SpreadableElementMech::RemoveElement(SpreadableElement& element, int stepCount) {
    constexpr int CELL_LOCK_TIME = 400;
    // The cell is fetched before the element leaves it, and the element goes back to the pool
    // last, because the listener still needs it.
    BoardCell& cell = *element.cell;
    _needAdvancementOnStabilization = false;
    Api().AddTemporaryCellLock(cell, CELL_LOCK_TIME);
    TakeOutOfCell(element);
    if (listener) listener->OnDestroyed(element);
    _goal.AddOne();
    _goal.AddStepsUntilComplete(stepCount);
    Api().OnCellTileSlotUnoccupied(cell);
    _pool.ReleaseItem(element);
}

// --- Growth

void SpreadableElementMech::ReactOnSystemStabilization() {
    if (!_needAdvancementOnStabilization) return;
    // Lowered before growing, so one spent turn gives at most one round of growth however often
    // the board comes to rest.
    _needAdvancementOnStabilization = false;
    TrySpreadSomeElement();
    if (_elementMaxLevel > 1) TryLevelUpSomeElement();
}

void SpreadableElementMech::TrySpreadSomeElement() {
    _candidateCells.clear();
    // A cell is listed once however many plants touch it, so each candidate has the same chance.
    for (BoardCell& cell : Api().UnhiddenCells())
        if ((!cell.fixedTile || cell.fixedTile->IsSimpleTile()) &&
            TestCellHasAdjActiveElement(cell, ENeighbour::AnyLevelThatMaySpread))
            _candidateCells.push_back(&cell);
    if (_candidateCells.empty()) return;
    Api().Random().ShuffleList(_candidateCells);
    SpawnElementAtCell(*_candidateCells.front());
}

void SpreadableElementMech::SpawnElementAtCell(BoardCell& cell) {
    // The lock is held until the slot has been reported as occupied, so the cell stays locked
    // while its tile is killed.
    Api().AddCellLock(cell);
    SpreadableElement& element = AddElement(cell.Pos(), 1);
    element.parentMech = this;
    if (listener) listener->OnAdded(element); // the tile that it kills still lies there
    if (cell.fixedTile) Api().KillTile(*cell.fixedTile, true);
    _goal.ExtendGoals();
    _goal.AddStepsUntilComplete(-1);
    Api().OnCellTileSlotOccupied(cell);
    Api().RemoveCellLock(cell);
}

void SpreadableElementMech::TryLevelUpSomeElement() {
    // Plants beside a fully grown one go first; only if there are none may any other active plant
    // below the highest level be chosen.
    CollectElementsToLevelUp(true);
    if (_candidates.empty()) CollectElementsToLevelUp(false);
    if (_candidates.empty()) return;
    SpreadableElement& element = *Api().Random().ChooseFromList(_candidates);
    ++element.level;
    if (listener) listener->OnLevelChanged(element);
    _goal.AddStepsUntilComplete(-1);
}

void SpreadableElementMech::CollectElementsToLevelUp(bool besideFullyGrown) {
    _candidates.clear();
    for (SpreadableElement* element : Elements())
        if (element->level < _elementMaxLevel && IsActive(*element->cell) &&
            (!besideFullyGrown || TestCellHasAdjActiveElement(*element->cell, ENeighbour::MaxLevel)))
            _candidates.push_back(element);
}

bool SpreadableElementMech::TestCellHasAdjActiveElement(const BoardCell& cell, ENeighbour wanted) const {
    for (const BoardCell* near : cell.EnumerateAdjCells()) {
        const SpreadableElement* element = FindElement(*near);
        if (!element || !IsActive(*near)) continue;
        // Spreading is asked from the plant towards the cell: a pipe may rule out one neighbour
        // while another still serves. The search for a fully grown neighbour ignores such
        // barriers.
        if (wanted == ENeighbour::MaxLevel ? element->level == _elementMaxLevel : AllowsSpreading(*near, cell))
            return true;
    }
    return false;
}

bool SpreadableElementMech::AllowsSpreading(const BoardCell& from, const BoardCell& to) const {
    return !Api().TestCellTileSlotOccupied(to) && std::ranges::all_of(_spawnAffectMechs, [&](auto* mech) {
        return mech->AllowsSpreadableElementSpreading(from, to);
    });
}

} // namespace Quillmont::Match3
