/*
 * Moves what lies on closed belts one cell onward after a turn. ActAfterTurn locks input and
 * cells, plans the move and schedules it; Move then carries it out and FinishMove undoes the
 * locks. The plan lives in _movingTiles, _movingElements and _changedCells, which are filled by
 * PrepareMove and must stay unchanged until the delayed Move reads them. Elements of other mechs
 * travel with the tiles, and those mechs can also forbid a step.
 */
#include "engine/mechs/covers/ConveyorMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

// Gives no value when the list has no entry for the cell. It reads on after a match so that a
// second entry for the same cell is noticed.
std::optional<GridDir> FindDir(const LevelBlock& block, const Base::Json& dirs, GridCell pos) {
    std::optional<GridDir> found;
    for (const Base::Json& data : dirs.Items()) {
        if (block.ToCell(data["p"]) != pos) continue;
        if (found) block.Refuse("two directions in cell " + pos.Text());
        found = block.ToDir(data["d"]);
    }
    return found;
}

void Read(ConveyorLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& data : block.List("conveyors")) {
        ConveyorLevelMech::Conveyor& conveyor = mech.conveyors.emplace_back();
        conveyor.color = static_cast<ConveyorLevelMech::EColor>(LevelBlock::ToInt(data["colorId"]));
        for (const GridCell pos : block.ToCells(data["cells"]))
            conveyor.cells.push_back({pos, FindDir(block, data["inDirs"], pos), FindDir(block, data["outDirs"], pos)});
    }
}

constexpr BlockReader READERS[] = {{25, ReadBlock<Read>}};

} // namespace

extern const MechKind CONVEYOR_MECH = MechKindOf<ConveyorMech>;
extern const LevelDataKind CONVEYOR_DATA{MakeLevelMech<ConveyorLevelMech>, READERS};

void ConveyorMech::Load(Level& level) {
    for (const auto& [cells, color] : level.GetMech<ConveyorLevelMech>().conveyors) {
        Conveyor& conveyor = _conveyors.emplace_back();
        conveyor.color = color;
        // Sized before the loop, because the cells store pointers to one another and a vector that
        // grew in between would move them.
        conveyor.cells.resize(cells.size());
        for (std::size_t i = 0; i < cells.size(); ++i) {
            BoardCell& boardCell = *Api().GetBoardCell(cells[i].pos);
            // Holds across all belts and within one: a cell that is listed twice in the same belt
            // is refused too.
            if (!_beltCells.Add(boardCell)) throw M3Exception(*this, "two belts in cell " + boardCell.Text());
            // The modulo closes the ring. On a belt of four, cell 3 is followed by cell 0, and the
            // cell before 0 is (0 + 4 - 1) % 4 = 3; adding the size first keeps the unsigned index
            // from wrapping below zero.
            conveyor.cells[i] = {&boardCell, &conveyor.cells[(i + 1) % cells.size()],
                                 &conveyor.cells[(i + cells.size() - 1) % cells.size()], cells[i].inDir,
                                 cells[i].outDir};
        }
    }
    _affectMechs = Api().GetMechsOfType<IConveyorMovingAffectMech>();
    _reactMechs = Api().GetMechsOfType<IConveyorMovingReactMech>();
}

// --- When

void ConveyorMech::ActAfterTurn() {
    constexpr int PRE_MOVING_DELAY = 900;
    // Without belts nothing is locked or scheduled, so no FinishMove is needed to release it.
    if (_conveyors.empty()) return;
    // This lock and the cell lock below last through the delay and are taken back in FinishMove.
    // An early return added between them would leave the board locked.
    Api().InputMech().AddLockCount();
    Api().AddCellsLock(Api().EnabledBoardCells());
    _isMoving = true;
    PrepareMove();
    if (listener) listener->OnConveyorMove();
    _isStable = false;
    Api().HandleMechDestabilized();
    for (const auto& [cell, tile] : _movingTiles)
        Api().OnTileMovingStart(*tile, *cell->next->boardCell, cell->boardCell);
    Api().ScheduleAction(PRE_MOVING_DELAY, [this] { Move(); });
}

// --- What

void ConveyorMech::PrepareMove() {
    // These three collect the plan for all belts together and are cleared once, while the sets of
    // empty and stopped cells are cleared anew for each belt.
    _movingTiles.Clear();
    _movingElements.Clear();
    _changedCells.Clear();
    for (const Conveyor& conveyor : _conveyors) PrepareMove(conveyor);
    ConveyorsMoveEvent();
}

void ConveyorMech::PrepareMove(const Conveyor& conveyor) {
    _emptyCells.Clear();
    _stoppedCells.Clear();
    for (const ConveyorCell& cell : conveyor.cells) {
        BoardCell& boardCell = *cell.boardCell;
        if (auto elements = FindElements(boardCell); !elements.empty()) _movingElements.Add(&cell, std::move(elements));
        if (boardCell.fixedTile) _movingTiles.Add(&cell, boardCell.fixedTile);
        else if (!_movingElements.Contains(&cell)) {
            // An empty cell has nothing to ask the other mechs about, but it counts as changed
            // because something may move into it. It also forms the gap that ends a jam.
            _emptyCells.Add(boardCell);
            _changedCells.Add(boardCell);
            continue;
        }
        // One refusal is enough to stop the cell. If no mech takes part in the decision, all_of is
        // true and the cell moves.
        if (std::ranges::all_of(_affectMechs, [&](const auto* mech) {
                return mech->AllowsConveyorMoving(boardCell, *cell.next->boardCell);
            }))
            _changedCells.Add(boardCell);
        else Stop(cell);
    }
    // Waits until the whole belt has been examined, since a stopped cell near the end of the list
    // can hold back cells near its start.
    StopCellsBehind(conveyor);
}

/// What stands in place of a tile never stays behind: the next tile would come to lie in it.
std::vector<ConveyorMech::MovableElement> ConveyorMech::FindElements(const BoardCell& cell) const {
    std::vector<MovableElement> elements;
    // With an occupied tile slot the elements of all mechs are taken; otherwise just the first one
    // found, in the order of _reactMechs.
    const bool takesAll = Api().TestCellTileSlotOccupied(cell);
    for (IConveyorMovingReactMech* mech : _reactMechs)
        if (void* element = mech->GetConveyorMovableElementAtCell(cell); element && (takesAll || elements.empty()))
            elements.push_back({mech, element});
    return elements;
}

// Takes back all that PrepareMove has planned for the cell, so Move needs no test for stopped
// cells.
void ConveyorMech::Stop(const ConveyorCell& cell) {
    _stoppedCells.Add(*cell.boardCell);
    _movingElements.Remove(&cell);
    _movingTiles.Remove(&cell);
    _changedCells.Remove(*cell.boardCell);
}

/// What stands still holds all that follows it without a gap, round the belt.
void ConveyorMech::StopCellsBehind(const Conveyor& conveyor) {
    const auto first = std::ranges::find_if(
        conveyor.cells, [this](const ConveyorCell& cell) { return _stoppedCells.Contains(cell.boardCell); });
    if (first == conveyor.cells.end()) return;
    // Walks against the direction of travel, once round. On a belt A, B, C, D with C stopped and A
    // empty, B stops because C ahead of it stands. A is a gap and does not stop, so D can still
    // move into A. With A filled, A and D would stop as well.
    for (const ConveyorCell* cell = first->previous; cell != &*first; cell = cell->previous)
        if (_stoppedCells.Contains(cell->next->boardCell) && !_emptyCells.Contains(cell->boardCell)) Stop(*cell);
}

// --- How

void ConveyorMech::Move() {
    // The finish is reported while the tiles are still fixed in their old cells; the lifting
    // starts after it.
    for (const auto& [cell, tile] : _movingTiles)
        Api().OnTileMovingFinish(*tile, *cell->next->boardCell, cell->boardCell);
    // Everything is lifted before anything is put down. On a full belt each target cell is still
    // held by its neighbour, so moving the contents one by one would run into occupied cells.
    for (const auto& [cell, elements] : _movingElements)
        for (const MovableElement& element : elements) element.mech->UnfixElementInCellForConveyor(*cell->boardCell);
    for (const auto& [cell, tile] : _movingTiles) Api().UnfixTileFromCell(*tile, true);
    // Each mech gets its moves in a single call, and the call is made even if the list is empty.
    // Elements are set down before the tiles, in the reverse order of neither but the same as they
    // were lifted.
    for (IConveyorMovingReactMech* mech : _reactMechs) {
        std::vector<IConveyorMovingReactMech::Move> moves;
        for (const auto& [cell, elements] : _movingElements)
            for (const MovableElement& element : elements)
                if (element.mech == mech) moves.push_back({cell->next->boardCell, element.element});
        mech->FixElementsInCellsForConveyor(moves);
    }
    for (const auto& [cell, tile] : _movingTiles) Api().FixTileInCell(*tile, *cell->next->boardCell, true);
    FinishMove();
}

void ConveyorMech::FinishMove() {
    Api().InputMech().RemoveLockCount();
    _isMoving = false;
    if (listener) listener->OnMoveDone();
    // Copied to a list first, because the loop below adds neighbours to _changedCells and must not
    // walk the set it is changing.
    std::vector<BoardCell*> cells;
    for (BoardCell& cell : _changedCells) cells.push_back(&cell);
    for (const BoardCell* cell : cells)
        for (BoardCell* near : cell->EnumerateAroundCells()) _changedCells.Add(*near);
    // Filled a second time, now with the neighbours included, so that the mechs also update cells
    // next to the belt.
    cells.clear();
    for (BoardCell& cell : _changedCells) cells.push_back(&cell);
    Api().UpdateAllMechsForCells(cells);
    for (BoardCell* cell : cells) Api().OnFixTilesInCellAffected(*cell);
    Api().RemoveCellsLock(Api().EnabledBoardCells());
    // Stability is declared last, after the cells are updated and unlocked, so those who react to
    // it find the board ready.
    _isStable = true;
    Api().HandleMechStabilized();
}

} // namespace Quillmont::Match3
