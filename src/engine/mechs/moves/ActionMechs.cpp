/*
 * Decides whether a swap of two cells or a double tap on one may happen, then offers it to the
 * mechs that can carry it out. Load gathers the reactors, the blockers and the tutorial; until it
 * has run no reactor is known and both TryTrigger calls fail. TryTrigger tests place and page
 * first, then the rules of cells and tiles, then the tutorial, and last asks the reactors by
 * priority. The other checks only answer questions and share the same lists.
 */
#include "engine/mechs/moves/ActionMechs.h"

namespace Quillmont::Match3 {

// A const at namespace scope is visible in its own source file alone, so extern is needed for
// other files to link to it.
extern const MechKind NEARBY_POS_ACTION_MECH = MechKindOf<NearbyPosActionMech>;
extern const MechKind BOOST_TILE_TRIGGER_ACTION_MECH = MechKindOf<BoostTileTriggerActionMech>;

// --- Swaps

void NearbyPosActionMech::Load(Level&) {
    const auto reactMechs = Api().GetMechsOfType<INearbyPosActionReactMech>();
    // Copied because the list gets sorted here; the two affect lists stay views in the order
    // given, since a single veto decides whatever its place.
    _reactMechs.assign(reactMechs.begin(), reactMechs.end());
    // Highest priority first, and equal ones keep the order they came in: 5, 10, 5 becomes 10,
    // then the two fives as they stood.
    std::stable_sort(_reactMechs.begin(), _reactMechs.end(), [](const auto* a, const auto* b) {
        return a->NearbyPosActionReactPriority() > b->NearbyPosActionReactPriority();
    });
    _stableAffectMechs = Api().GetMechsOfType<INearbyPosActionStableAffectMech>();
    _temporaryAffectMechs = Api().GetMechsOfType<INearbyPosActionTemporaryAffectMech>();
    _tutorialMech = Api().FindMech<ITutorialMech>();
}

bool NearbyPosActionMech::TryTrigger(GridCell from, GridCell to) {
    // Only direct neighbours pass: (2,3) to (2,4) gives 1, a diagonal step gives 2 and the same
    // cell twice gives 0.
    if ((from - to).ManhattanMagnitude() != 1) return false;
    BoardCell *fromCell = Api().GetBoardCell(from), *toCell = Api().GetBoardCell(to);
    if (!fromCell || !toCell || !Api().IsPosOnCurrentActivePage(from) || !Api().IsPosOnCurrentActivePage(to))
        return false;
    if (!CheckTileSwapPossible(*fromCell, *toCell)) return false;
    // Asked after the rules, so the tutorial sees only swaps that could happen without it.
    if (_tutorialMech && !_tutorialMech->TestAllowsNearbyPosAction(*fromCell, *toCell)) return false;
    // Stops at the first reactor that returns true, so one swap is performed by one mech; false
    // means that nobody took it.
    return std::any_of(_reactMechs.begin(), _reactMechs.end(),
                       [&](auto* mech) { return mech->TryPerformNearbyPosAction(*fromCell, *toCell); });
}

bool NearbyPosActionMech::IsPairBlockedStably(const BoardCell& from, const BoardCell& to) const {
    return std::any_of(_stableAffectMechs.begin(), _stableAffectMechs.end(),
                       [&](const auto* mech) { return mech->BlocksNearbyPosActionWithCellsStably(from, to); });
}

bool NearbyPosActionMech::MayTileMove(const Tile& tile, const BoardCell& from, const BoardCell& to) const {
    // Both must hold: no moving lock on the tile itself, and no mech that holds it for the moment
    // on this particular way.
    return tile.movingLockCount == 0 &&
           std::none_of(_temporaryAffectMechs.begin(), _temporaryAffectMechs.end(),
                        [&](const auto* mech) { return mech->BlocksNearbyPosActionTemporary(tile, from, to); });
}

bool NearbyPosActionMech::CheckTileSwapPossible(const BoardCell& from, const BoardCell& to) const {
    // Locks kept on the cell count even when it has no tile.
    for (const BoardCell* cell : {&from, &to})
        if (!cell->IsEnabled() || cell->tileFixLockCount > 0 || cell->tileMovingLockCount > 0) return false;
    if (CheckActionWithCellsIsBlockedStably(from, to)) return false;
    // A side without a fixed tile passes here, so a swap with an empty cell is left for the
    // reactors to judge.
    if (from.fixedTile && !MayTileMove(*from.fixedTile, from, to)) return false;
    // The ends are turned round, as this tile would travel the other way.
    return !to.fixedTile || MayTileMove(*to.fixedTile, to, from);
}

bool NearbyPosActionMech::CheckActionWithCellsIsBlockedStably(const BoardCell& cell1, const BoardCell& cell2) const {
    // The pair is put to the mechs in the order given; CheckTriggerPossibleFast adds the reverse
    // order.
    return !cell1.IsEnabled() || !cell2.IsEnabled() || IsPairBlockedStably(cell1, cell2) ||
           Api().TestCellTileSlotOccupied(cell1) || Api().TestCellTileSlotOccupied(cell2);
}

// Leaves out lock counts, temporary blocks, the tutorial and the distance between the cells, so
// true here does not promise that TryTrigger succeeds.
bool NearbyPosActionMech::CheckTriggerPossibleFast(const BoardCell& from, const BoardCell& to) const {
    return !CheckActionWithCellsIsBlockedStably(from, to) && !IsPairBlockedStably(to, from);
}

// Judges one cell with no partner known, so true means that a swap may start here, not that any
// neighbour fits.
bool NearbyPosActionMech::TestPosIsGoodForTrigger(GridCell pos, bool checkTutorial) const {
    const BoardCell* cell = Api().GetBoardCell(pos);
    if (!cell || !cell->IsEnabled() || !cell->IsOnActivePage() || Api().TestCellTileSlotOccupied(*cell)) return false;
    for (const auto* mech : _stableAffectMechs)
        if (mech->BlocksCellForNearbyPosActionStably(*cell)) return false;
    if (cell->fixedTile)
        for (const auto* mech : _temporaryAffectMechs)
            if (mech->BlocksNearbyPosActionFromCellTemporary(*cell->fixedTile, *cell)) return false;
    return !checkTutorial || !_tutorialMech || _tutorialMech->TestCellIsGoodForNearbyPosAction(*cell);
}

// --- Double taps

void BoostTileTriggerActionMech::Load(Level&) {
    const auto reactors = Api().GetMechsOfType<IBoostTileTriggerActionReactMech>();
    _reactors.assign(reactors.begin(), reactors.end());
    std::stable_sort(_reactors.begin(), _reactors.end(), [](const auto* a, const auto* b) {
        return a->BoostTriggerActionReactPriority() > b->BoostTriggerActionReactPriority();
    });
    _blockers = Api().GetMechsOfType<IBoostTileTriggerActionBlockMech>();
    _tutorialMech = Api().FindMech<ITutorialMech>();
}

bool BoostTileTriggerActionMech::TryTrigger(GridCell pos) {
    BoardCell* cell = Api().GetBoardCell(pos);
    if (!cell || !Api().IsPosOnCurrentActivePage(pos) || !CheckTriggerPossible(*cell)) return false;
    if (_tutorialMech && !_tutorialMech->TestAllowsDblTapAction(pos)) return false;
    // The first reactor to return true takes the tap and the rest are not asked.
    return std::any_of(_reactors.begin(), _reactors.end(),
                       [cell](auto* mech) { return mech->TryPerformBoostTriggerAction(*cell); });
}

bool BoostTileTriggerActionMech::CheckTriggerPossible(const BoardCell& cell) const {
    return cell.IsEnabled() && CheckTriggerPossibleFast(cell);
}

bool BoostTileTriggerActionMech::CheckTriggerPossibleFast(const BoardCell& cell) const {
    // With no blockers loaded this is true; the cell's own state is not looked at, which is what
    // CheckTriggerPossible adds.
    return std::none_of(_blockers.begin(), _blockers.end(),
                        [&cell](const auto* mech) { return mech->TestBlocksBoostTrigger(cell); });
}

bool BoostTileTriggerActionMech::TestPosIsGoodForTrigger(GridCell pos) const {
    const BoardCell* cell = Api().GetBoardCell(pos);
    // Stricter than TryTrigger, which leaves it to the reactors whether a boost tile is there. The
    // order matters: each test guards the pointer that the next one uses.
    return cell && cell->fixedTile && cell->fixedTile->BoostMech() && CheckTriggerPossible(*cell);
}

} // namespace Quillmont::Match3
