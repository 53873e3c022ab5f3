/*
 * Checks whether a hammer, maul or glove may be used on the given cells, and carries it out in two
 * steps: locks at once, the effect from a scheduled action. Requests come in through
 * TryTriggerBoostActionAtPos, which counts those that were started. A glove takes a process from
 * the pool and stays in _gloves until its swap is done or given up, which keeps other gloves off
 * its two cells. While swapped tiles are put down, _finishingSwap lets OnBeforeTileKill strike out
 * a tile that dies in between.
 */
#include "engine/mechs/flow/BoostActionMech.h"
#include "base/ScopeGuard.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/mechs/moves/SwapMech.h"
#include "engine/rules/M3Diff.h"
#include "engine/rules/StateKeeper.h"
#include <numeric>

namespace Quillmont::Match3 {

extern const MechKind BOOST_ACTION_MECH = MechKindOf<BoostActionMech>;

void BoostActionMech::Load(Level&) {
    // May stay null when the level has no tutorial; IsAllowedByTutorial then permits every cell.
    _tutorialMech = Api().FindMech<ITutorialMech>();
    _gloveAffectMechs = Api().GetMechsOfType<IGloveAffectMech>();
    _boostActionAffectMechs = Api().GetMechsOfType<IBoostActionAffectMech>();
}

int BoostActionMech::SuccessfulTriggerCount() const {
    return std::accumulate(_successCounts.begin(), _successCounts.end(), 0);
}

// --- What may be done where

bool BoostActionMech::IsPosAdmitted(GridCell pos) const {
    const BoardCell* cell = Api().GetBoardCell(pos);
    return cell && cell->IsEnabled() && !Api().IsCellHidden(*cell);
}

bool BoostActionMech::IsPosAdmittedForBoost(GridCell pos) const {
    // One mech that objects is enough to refuse the cell; with no such mechs the test passes.
    return IsPosAdmitted(pos) && std::ranges::all_of(_boostActionAffectMechs, [pos](const auto* mech) {
               return mech->TestAllowTriggerBoostActionAtCell(pos);
           });
}

bool BoostActionMech::IsAllowedByTutorial(GridCell pos) const {
    return !_tutorialMech || _tutorialMech->TestAllowsBoostAction(pos);
}

bool BoostActionMech::TestAllowTriggerHammerAtPos(GridCell pos) const {
    BoardCell* cell = Api().GetBoardCell(pos);
    // The hammer is refused where a strong hit would change nothing, so such a blow is neither
    // started nor counted.
    return cell && IsAllowedByTutorial(pos) && Api().HitMech().TestSomeEffectWillOccurOnCellStrongHit(*cell);
}

bool BoostActionMech::TestAllowTriggerMaulAtPos(GridCell pos) const {
    const BoardCell* cell = Api().GetBoardCell(pos);
    // Unlike the hammer, the maul does not ask for an effect on this cell, since its row and
    // column effects are triggered as well.
    return cell && cell->IsEnabled() && IsAllowedByTutorial(pos);
}

bool BoostActionMech::TestPosIsGoodForGlove(GridCell pos, bool isSourcePos) const {
    const BoardCell* cell = Api().GetBoardCell(pos);
    // Only the source needs a tile. The target may be empty, and the glove then just moves the
    // tile across.
    if (!cell || !Api().IsPosOnCurrentActivePage(pos) || (isSourcePos && !cell->fixedTile)) return false;
    // A second glove on a cell of one still under way would swap tiles that are already promised
    // elsewhere.
    if (std::ranges::any_of(_gloves, [cell](const auto* glove) { return glove->Uses(*cell); })) return false;
    return IsPosAdmittedForBoost(pos) && !Api().TestCellTileSlotOccupied(*cell) &&
           std::ranges::all_of(_gloveAffectMechs,
                               [cell](const auto* mech) { return mech->AllowsGloveSwapAtCell(*cell); });
}

// --- Actions

bool BoostActionMech::TryTriggerBoostActionAtPos(EBoostActionType type, std::span<const GridCell> poses) {
    if (!Api().InputMech().IsInputEnabled() || poses.empty()) return false;
    // All cells are checked before anything starts, so a refusal leaves no lock or process behind.
    for (const GridCell pos : poses)
        if (!Api().IsPosOnCurrentActivePage(pos) || !IsPosAdmittedForBoost(pos)) return false;
    // Hammer and maul use the first cell only. A type that is neither glove nor maul is handled as
    // a hammer.
    const bool isTriggered = type == EBoostActionType::Glove  ? TryTriggerGlove(poses)
                             : type == EBoostActionType::Maul ? TryTriggerMaul(poses[0])
                                                              : TryTriggerHammer(poses[0]);
    if (!isTriggered) return false;
    Api().OnAssistActionUsed();
    // The value of the type is the index, so it must stay below the eight slots of the array.
    ++_successCounts[static_cast<std::size_t>(type)];
    return true;
}

bool BoostActionMech::TryTriggerHammer(GridCell pos) {
    if (!TestAllowTriggerHammerAtPos(pos)) return false;
    BoardCell& cell = *Api().GetBoardCell(pos);
    if (listener) listener->OnHammerBlowStarted(pos);
    Api().AddCellLock(cell);
    Api().ScheduleAction(M3Diff::HAMMER_HIT_DELAY, [this, &cell] {
        // The lock held since the start is exchanged for a timed one before the hit, so the cell
        // stays held for a while after the blow and no second action is needed to free it.
        Api().RemoveCellLock(cell);
        Api().AddTemporaryCellLock(cell, M3Diff::HAMMER_AFTER_HIT_LOCK_TIMEOUT);
        Api().HitMech().HitOneCellOnly(cell, EHitStrength::Strong, 0, 0);
        if (listener) listener->OnHammerBlowEnded(cell.Pos());
    });
    return true;
}

bool BoostActionMech::TryTriggerMaul(GridCell pos) {
    constexpr int MAUL_HIT_DELAY = 1000;
    if (!TestAllowTriggerMaulAtPos(pos)) return false;
    BoardCell& cell = *Api().GetBoardCell(pos);
    Api().AddCellLock(cell);
    LineMech& lineMech = *Api().FindMech<LineMech>();
    // Both references are carried over the delay into the scheduled action, so the options must
    // live until the blow falls.
    LineBoostEffectOptions& across = lineMech.GetEffectOptions(pos, GridOrient::HOR, true);
    LineBoostEffectOptions& upright = lineMech.GetEffectOptions(pos, GridOrient::VER, true);
    if (listener) listener->OnMaulBlowStarted(pos);
    Api().ScheduleAction(MAUL_HIT_DELAY, [this, &cell, &lineMech, &across, &upright] {
        Api().HitMech().HitOneCellOnly(cell, EHitStrength::Strong, 0, 0);
        lineMech.TriggerBoostEffect(across);
        lineMech.TriggerBoostEffect(upright);
        // The lock goes last here: the cell is still held while it is hit and both lines are
        // triggered.
        Api().RemoveCellLock(cell);
        if (listener) listener->OnMaulBlowEnded(cell.Pos());
    });
    return true;
}

bool BoostActionMech::TryTriggerGlove(std::span<const GridCell> poses) {
    // The tutorial is asked about the target only. The source has its own question in
    // TryTriggerGloveBoostFirstCellActionAtPos.
    if (poses.size() != 2 || !IsAllowedByTutorial(poses[1]) || !poses[0].IsAdjTo(poses[1])) return false;
    if (!TestPosIsGoodForGlove(poses[0], true) || !TestPosIsGoodForGlove(poses[1], false)) return false;
    // Goes back to the pool in GiveUpGlove or OnGloveSwapDone, the two ways a glove can end.
    GloveSwapProcess& glove = _gloveProcesses.GetItem();
    glove.cell1 = Api().GetBoardCell(poses[0]);
    glove.cell2 = Api().GetBoardCell(poses[1]);
    _gloves.push_back(&glove);
    if (listener) listener->OnGloveSwapStarted(poses[0], poses[1]);
    Api().AddCellLock(*glove.cell1);
    Api().AddCellLock(*glove.cell2);
    Api().ScheduleAction(M3Diff::GLOVE_DELAY, [this, &glove] { SwapByGlove(glove); });
    return true;
}

/// Not while a colour bomb aims at the tile, or another one is on its way into the empty cell.
bool BoostActionMech::IsFreeForSwap(const BoardCell& cell) const {
    return cell.fixedTile ? cell.fixedTile->movingLockCount == 0 : Api().IsTileSpawnOrReplaceAllowedAtCell(&cell);
}

void BoostActionMech::SwapByGlove(GloveSwapProcess& glove) {
    constexpr int SWAP_DURATION = 300, RETRY_DELAY = 50;
    // The cells were free when the glove started, but the delay and each retry leave time for a
    // change. An occupied slot ends the glove, while a tile that is merely held back is waited
    // for.
    if (Api().TestCellTileSlotOccupied(*glove.cell1) || Api().TestCellTileSlotOccupied(*glove.cell2))
        return GiveUpGlove(glove);
    // The cell locks stay on during the wait, and the next attempt repeats the test for occupied
    // slots as well.
    if (!IsFreeForSwap(*glove.cell1) || !IsFreeForSwap(*glove.cell2))
        return Api().ScheduleAction(RETRY_DELAY, [this, &glove] { SwapByGlove(glove); });
    ParquetCarryProcessStartEvent.Raise(glove);
    Api().SwapMech().StartProcessWithFixedTiles(
        *glove.cell1, *glove.cell2, [this, &glove](SwapProcess& swap) { OnGloveSwapDone(glove, swap); }, SWAP_DURATION);
    // The locks from TryTriggerGlove end once the swap process runs. The glove remains in _gloves,
    // so other gloves still keep away.
    Api().RemoveCellLock(*glove.cell1);
    Api().RemoveCellLock(*glove.cell2);
}

/// A robot has stepped into one of the cells in the meantime.
void BoostActionMech::GiveUpGlove(GloveSwapProcess& glove) {
    if (listener) listener->OnGloveSwapEnded();
    std::erase(_gloves, &glove);
    Api().RemoveCellLock(*glove.cell1);
    Api().RemoveCellLock(*glove.cell2);
    // Released last, because the lines above still read the cells from it.
    _gloveProcesses.ReleaseItem(glove);
}

void BoostActionMech::OnGloveSwapDone(GloveSwapProcess& glove, SwapProcess& swap) {
    // Must be set before the events below and stay set until both tiles are down, as either step
    // may kill one of them.
    const Base::ScopedValue finishing(_finishingSwap, &swap);
    if (listener) listener->OnGloveSwapEnded();
    CellHitMadeFromParquetCarryProcessEvent.Raise(glove, *glove.cell1);
    CellHitMadeFromParquetCarryProcessEvent.Raise(glove, *glove.cell2);
    ParquetCarryProcessDoneEvent.Raise(glove);
    std::erase(_gloves, &glove);
    // The events above were the last to need the glove; from here on only the swap is used.
    _gloveProcesses.ReleaseItem(glove);
    // The second tile may die of what the first one sets off.
    if (swap.fromTile) Api().FixTileInCell(*swap.fromTile, *swap.toCell);
    if (swap.toTile) Api().FixTileInCell(*swap.toTile, *swap.fromCell);
}

void BoostActionMech::OnBeforeTileKill(Tile& tile, bool) {
    if (!_finishingSwap) return;
    // A cleared pointer makes OnGloveSwapDone skip the tile instead of fixing a dead one in a
    // cell.
    if (_finishingSwap->fromTile == &tile) _finishingSwap->fromTile = nullptr;
    if (_finishingSwap->toTile == &tile) _finishingSwap->toTile = nullptr;
}

bool BoostActionMech::TryTriggerGloveBoostFirstCellActionAtPos(GridCell pos) {
    return Api().InputMech().IsInputEnabled() && Api().IsPosOnCurrentActivePage(pos) && IsPosAdmitted(pos) &&
           IsAllowedByTutorial(pos) && TestPosIsGoodForGlove(pos, true);
}

// Gloves under way are not part of the kept state, only the counts are.
void BoostActionMech::KeepState(StateKeeper& keeper) { keeper.Keep(_successCounts); }

} // namespace Quillmont::Match3
