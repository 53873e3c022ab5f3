/*
 * Turns a swap of two boost tiles into a combo process and keeps it listed until it reports that
 * it is done. While it is listed, the mech answers the questions of other mechs about cells and
 * tiles by asking each running process. At the end the process is unlisted, its cells are
 * announced as free, and it goes back to its pool, in that order.
 */
#include "engine/mechs/boosts/ComboMech.h"
#include "base/Text.h"

namespace Quillmont::Match3 {

extern const MechKind COMBO_MECH = MechKindOf<ComboMech>;

bool ComboMech::TryPerformNearbyPosAction(BoardCell& from, BoardCell& to) {
    const auto holdsBoostTile = [](const BoardCell& cell) { return cell.fixedTile && cell.fixedTile->BoostMech(); };
    // Also refuses cells that a running combo has started from, even if new boost tiles lie there.
    if (!holdsBoostTile(from) || !holdsBoostTile(to) || !AllowsFixTilesInCell(from) || !AllowsFixTilesInCell(to))
        return false;
    // Throws for an unknown pair before the list, the turn count or the board has been touched.
    ComboProcess& process = GetProcessByStartTileTypes(from.fixedTile->ParentMechId(), to.fixedTile->ParentMechId());
    // Listed before Start, so that questions asked while PerformStart kills tiles already take
    // this combo into account.
    _processes.push_back(&process);
    process.Start(*this, from, to);
    // A size of one means that nothing ran before; a second combo alongside does not report
    // instability again.
    if (_processes.size() == 1) HasBecomeUnstable();
    Api().TurnMech().SpendTurn(TurnAction(from.Pos(), to.Pos()));
    ParquetCarryProcessStartEvent.Raise(process);
    return true;
}

ComboProcess& ComboMech::GetProcessByStartTileTypes(int mechId1, int mechId2) {
    ComboProcess* process = nullptr;
    const auto tryTake = [&]<class TProcess>(Combo<TProcess>& combo) {
        // An instance is taken from the pool only after the test has passed, so rejected kinds use
        // up nothing.
        if (TProcess::TestTileTypesAcceptableForStart(mechId1, mechId2)) process = &combo.GetProcessInstance();
        return process != nullptr;
    };
    // The fold stops at the first match, so the tuple's order decides. Two jets reach
    // DoubleJetCombo before JetAndBoostTileCombo, whose test would accept them as well.
    std::apply([&](auto&... combos) { return (tryTake(combos) || ...); }, _combos);
    if (!process)
        throw M3Exception(*this, Base::Format("combo is not found for boost mech ids: {0} and {1}", mechId1, mechId2));
    return *process;
}

void ComboMech::OnComboProcessDone(ComboProcess& process) {
    // Must come before the cells are announced, or HoldsCell and AllowsFixTilesInCell would still
    // answer for this combo.
    std::erase(_processes, &process);
    for (BoardCell* cell : process.InvolvedCells()) {
        Api().OnGravityMovingFromCellAffected(*cell);
        Api().OnGravityMovingToCellAffected(*cell);
        Api().OnFixTilesInCellAffected(*cell);
    }
    // Empties the list of involved cells, so it has to follow the loop over them.
    process.Release();
    if (!_processes.empty()) return;
    HasBecomeStable();
    // What came to match while the combo held the board.
    Api().MatchMech().TryDetectMatchInCells(Api().UnhiddenCells());
}

// --- What running combos hold

bool ComboMech::HoldsCell(const BoardCell& cell) const {
    return std::ranges::any_of(_processes, [&cell](const auto* process) { return process->HoldsCell(cell); });
}

bool ComboMech::AllowsFixTilesInCell(const BoardCell& cell) const {
    // Asks for the two swapped cells only, unlike HoldsCell. A jet that carries a boost holds no
    // cell, yet its start cells still take no tile until it is done.
    return std::ranges::none_of(_processes, [&cell](const auto* process) { return process->Uses(cell); });
}

bool ComboMech::TestAllowsTileHit(const Tile& tile) const {
    return std::ranges::all_of(_processes, [&tile](const auto* process) { return process->TestAllowsTileHit(tile); });
}

void ComboMech::OnTileFixedInCell(Tile&, BoardCell&) {
    // A callback can end its process and shrink _processes. An index survives that, where an
    // iterator would not.
    for (std::size_t i = 0; i < _processes.size(); ++i) _processes[i]->OnSomeTileFixedInCell();
}

void ComboMech::OnBeforeTileKill(Tile& tile, bool) {
    for (std::size_t i = 0; i < _processes.size(); ++i) _processes[i]->OnBeforeTileKill(tile);
}

// --- What their processes share

void ComboProcess::Start(ComboMech& comboMech, BoardCell& fromCell, BoardCell& toCell) {
    _comboMech = &comboMech;
    // The order matters: FromCell and ToCell read entries 0 and 1.
    _involvedCells = {&fromCell, &toCell};
    PerformStart();
}

// The process is back in its pool when this returns, so nothing should touch its members
// afterwards.
void ComboProcess::SetIsDone() { _comboMech->OnComboProcessDone(*this); }
MechApi& ComboProcess::Api() const { return _comboMech->Api(); }
void ComboProcess::TellCellHit(BoardCell& cell) {
    _comboMech->CellHitMadeFromParquetCarryProcessEvent.Raise(*this, cell);
}

} // namespace Quillmont::Match3
