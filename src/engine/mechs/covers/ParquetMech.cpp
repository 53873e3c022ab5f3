/*
 * Spreads parquet over the board from cells that have it, through matches and through processes
 * that carry it. Start subscribes to both kinds of events, and a process counts as charged while
 * its address is in _chargedCarryProcesses. New parquet goes through AddParquetCell, which keeps
 * the cell's flag, the list and the goal in step. Other mechs can refuse passage at a cell, which
 * stops parquet from being laid by a match or hit there and from spreading out of it.
 */
#include "engine/mechs/covers/ParquetMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/boosts/ComboProcess.h"
#include "engine/mechs/boosts/LineMech.h"
#include "engine/mechs/shared/JetUtil.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {
namespace {

class ParquetLevelMech : public BaseLevelMech {
public:
    std::vector<GridCell> parquetCells;
};

void Read(ParquetLevelMech& mech, const LevelBlock& block) { mech.parquetCells = block.Cells("parquetCells"); }

/// The board says how much there is to cover.
void AddGoal(LegacyGoals& goals, const LevelBlock&) { goals.Add(0, 0, true); }

constexpr BlockReader READERS[] = {{27, ReadBlock<Read>, ReadGoalById<AddGoal>},
                                   {44, ReadBlock<Read>, ReadGoalByFlag<AddGoal>},
                                   {55, ReadBlock<Read>}};

} // namespace

extern const MechKind PARQUET_MECH = MechKindOf<ParquetMech>;
extern const LevelDataKind PARQUET_DATA{MakeLevelMech<ParquetLevelMech>, READERS};

void ParquetMech::Load(Level& level) {
    _passageAffectMechs = Api().GetMechsOfType<IParquetPassageAffectMech>();
    for (const GridCell pos : level.GetMech<ParquetLevelMech>().parquetCells) {
        BoardCell& cell = *Api().GetBoardCell(pos);
        // Setting the flag and testing its old value in one go finds duplicates in the level data.
        // During play, AddParquetCell quietly accepts a cell that is already covered.
        if (std::exchange(cell.hasParquet, true)) throw M3Exception(*this, "parquet lies twice in cell " + cell.Text());
        _parquetCells.push_back(&cell);
    }
}

int ParquetMech::TryPostLoad(Level&) {
    _goal.PostLoad();
    return LevelLoadingResultCode::OK;
}

void ParquetMech::Start() {
    Api().MatchMech().MatchInCellsEvent.Add(Base::Bind(this, &ParquetMech::OnMatchInCells));
    for (IParquetCarryMech* mech : Api().GetMechsOfType<IParquetCarryMech>()) {
        mech->ParquetCarryProcessStartEvent.Add(Base::Bind(this, &ParquetMech::OnCarryProcessStart));
        mech->ParquetCarryProcessDoneEvent.Add(Base::Bind(this, &ParquetMech::OnCarryProcessDone));
        mech->CellHitMadeFromParquetCarryProcessEvent.Add(Base::Bind(this, &ParquetMech::OnCellHitFromCarryProcess));
    }
}

// --- Laying

IParquetPassageAffectMech* ParquetMech::FindPassageBlocker(const BoardCell& cell) const {
    const auto found = std::ranges::find_if(
        _passageAffectMechs, [&cell](const auto* mech) { return !mech->AllowsParquetPassageAtCell(cell); });
    // Null means that nobody objects. Otherwise it is the first mech that does, and the jet
    // marking asks that one how to clear the way.
    return found == _passageAffectMechs.end() ? nullptr : *found;
}

void ParquetMech::AddParquetCell(BoardCell& cell) {
    // A covered cell ends here, so the goal counts it once however often it is hit. Listeners are
    // told after flag, list and goal are up to date.
    if (std::exchange(cell.hasParquet, true)) return;
    _parquetCells.push_back(&cell);
    _goal.AddOne();
    ParquetCellAdded(cell);
    if (listener) listener->OnParquetCellAdded(cell);
}

void ParquetMech::OnMatchInCells(std::span<BoardCell* const> cells) {
    // One open cell with parquet is enough for the whole match: of four matched cells with one
    // covered, the other three get parquet too. Parquet in a blocked cell does not count as a
    // source.
    if (std::ranges::none_of(cells,
                             [this](const auto* cell) { return cell->hasParquet && TestPassageAllowedAtCell(*cell); }))
        return;
    for (BoardCell* cell : cells)
        if (TestPassageAllowedAtCell(*cell)) AddParquetCell(*cell);
}

// --- Carrying

bool ParquetMech::StartsOnParquet(const IParquetCarryProcess& process) const {
    // For a boost the board decides, by the cell it starts from; any other process answers for
    // itself.
    const auto* boostEffect = dynamic_cast<const IBoostTileMechProcess*>(&process);
    if (!boostEffect) return process.StartsOnParquet();
    const BoardCell& startCell = boostEffect->StartCell();
    return startCell.hasParquet && TestPassageAllowedAtCell(startCell);
}

/// The object may have carried parquet in an earlier life, of whose end nobody told.
void ParquetMech::OnCarryProcessStart(const IParquetCarryProcess& process) {
    OnCarryProcessDone(process);
    // A process is charged by where it starts or by inheriting from its parent, so parquet passes
    // along a chain of effects.
    if (!StartsOnParquet(process) && !IsCharged(process.ParentParquetCarryProcess())) return;
    const auto* combo = dynamic_cast<const ComboProcess*>(&process);
    if (combo && combo->FromCell().hasParquet) AddParquetCell(combo->ToCell());
    _chargedCarryProcesses.push_back(&process);
}

void ParquetMech::OnCarryProcessDone(const IParquetCarryProcess& process) {
    // Only addresses are kept and nothing is owned. One left here after its process ended could
    // make a new process at the same address look charged.
    std::erase(_chargedCarryProcesses, &process);
}

/// A line picks parquet up on its way.
void ParquetMech::OnCellHitFromCarryProcess(const IParquetCarryProcess& process, BoardCell& cell) {
    if (!cell.IsEnabled() || !cell.IsOnActivePage()) return;
    const bool isCharged = IsCharged(&process);
    // An uncharged process goes on only if it is a line wave over a covered cell. A wave that hits
    // cells 1 to 5 in order, with parquet on 3 alone, is charged at 3 and covers 4 and 5, but not
    // 1 and 2.
    if (!isCharged && !(cell.hasParquet && dynamic_cast<const LineWaveProcess*>(&process))) return;
    if (!TestPassageAllowedAtCell(cell)) return;
    if (isCharged) AddParquetCell(cell);
    else _chargedCarryProcesses.push_back(&process);
}

// --- Pages and jets

bool ParquetMech::AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect&,
                                                             const GridRect&) const {
    // The whole active page must be covered, so one enabled cell without parquet holds the switch
    // back.
    for (const BoardCell& cell : Api().ActivePageEnabledBoardCells())
        if (!cell.hasParquet) return false;
    return true;
}

/// A jet with parquet helps anywhere; one without can only clear the way.
void ParquetMech::MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal&) {
    const bool carriesParquet = IsCharged(marker.ParquetCarryProcess());
    for (BoardCell& cell : Api().ActivePageEnabledBoardCells()) {
        if (cell.hasParquet || !Api().TestTileSlotIsVisible(cell)) continue;
        // A blocked cell is left to its blocker to mark. Without parquet on board, the jet uses
        // the search marker for that and marks no open cells.
        if (IParquetPassageAffectMech* blocker = FindPassageBlocker(cell))
            blocker->MarkJetHitCellsForParquetPassageAllowanceAtCell(carriesParquet ? marker : marker.MarkerForSearch(),
                                                                     cell);
        else if (carriesParquet) marker.MarkHitCell(&cell, 1);
    }
    JetUtil::MarkHitCellsForProbableTileSlotUnhides(marker, Api());
}

/// Nothing is under way when a round is saved.
void ParquetMech::KeepState(StateKeeper& keeper) {
    OneGoalMech::KeepState(keeper);
    keeper.Keep(_parquetCells);
}

} // namespace Quillmont::Match3
