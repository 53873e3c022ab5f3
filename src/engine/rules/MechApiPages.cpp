/*
 * Keeps the sets of cells that lie on the current page, are hidden, or are open to view, and
 * answers visibility questions from them. The unhidden set is derived: enabled cells of the active
 * page minus the hidden ones. A page change rebuilds it in full, while hiding or uncovering one
 * cell edits it in place. The remaining methods pass questions about jets and page switches on to
 * the mechs concerned.
 */
#include "engine/rules/MechApi.h"

/// The page in sight, hidden cells, and what jets ask about both.
namespace Quillmont::Match3 {

CellSet MechApi::GetCellsInArea(const GridRect& area) const {
    CellSet cells;
    for (BoardCell& cell : BoardCells())
        if (area.HasCell(cell.Pos())) cells.Add(cell);
    return cells;
}

CellSet MechApi::GetCellsOfPage(int index) const {
    // The index isn't checked here, so the caller must pass that of an existing page.
    return GetCellsInArea(_progressionMech->Pages()[static_cast<std::size_t>(index)]);
}

void MechApi::UpdateActivePageCells() {
    const GridRect page = _progressionMech->CurrentPageArea();
    _activePageBoardCells.Clear();
    _activePageEnabledBoardCells.Clear();
    for (BoardCell& cell : BoardCells()) {
        // Written for each board cell before the skip below, so that cells of the page just left
        // lose their flag too.
        cell._isOnActivePage = page.HasCell(cell.Pos());
        if (!cell._isOnActivePage) continue;
        _activePageBoardCells.Add(cell);
        if (cell.IsEnabled()) _activePageEnabledBoardCells.Add(cell);
    }
}

void MechApi::UpdateHiddenCells() {
    _hiddenCells.Clear();
    for (const ICellsHidingMech* mech : _cellsHidingMechs)
        for (BoardCell* cell : mech->EnumerateHiddenCells()) _hiddenCells.Add(*cell);
    UpdateUnhiddenCells();
}

/// All first, then out with the hidden ones: the holes they leave decide where cells uncovered later stand.
void MechApi::UpdateUnhiddenCells() {
    // The old set is the record of which cells carry the flag, so the flags are lowered before it
    // is cleared.
    for (BoardCell& cell : _unhiddenCells) cell._isUnhidden = false;
    _unhiddenCells.Clear();
    for (BoardCell& cell : _activePageEnabledBoardCells) SetUnhidden(cell, true);
    for (BoardCell& cell : _hiddenCells) SetUnhidden(cell, false);
}

void MechApi::SetUnhidden(BoardCell& cell, bool isUnhidden) {
    // The flag and the set say the same thing in two forms and must change together, which is why
    // single changes go through here.
    cell._isUnhidden = isUnhidden;
    if (isUnhidden) _unhiddenCells.Add(cell);
    else _unhiddenCells.Remove(cell);
}

void MechApi::OnHideCell(BoardCell& cell) {
    // Before the start single changes are ignored; UpdateHiddenCells builds the whole set from the
    // mechs instead.
    if (!_isStarted) return;
    _hiddenCells.Add(cell);
    SetUnhidden(cell, false);
}

void MechApi::OnUnhideCell(BoardCell& cell) {
    if (!_isStarted) return;
    _hiddenCells.Remove(cell);
    // A cell uncovered on another page, or a disabled one, only leaves the hidden set. If it is
    // enabled, the rebuild at a later page change picks it up.
    if (_activePageEnabledBoardCells.Contains(cell)) SetUnhidden(cell, true);
}

void MechApi::OnCurrentPageChange() {
    if (!_isStarted) return;
    // The unhidden set is computed from the page sets, so they come first. Matches are sought
    // last, after the mechs have reacted to the new page.
    UpdateActivePageCells();
    UpdateUnhiddenCells();
    for (IProgressionReactMech* mech : _progressionReactMechs) mech->ReactOnProgressionPageChanged();
    _matchMech->TryDetectMatchInCells(_unhiddenCells);
}

bool MechApi::TestTileSlotIsVisible(const BoardCell& cell) const {
    // Two separate tests: the whole cell may be hidden, or a mech may hide just the tile slot of a
    // cell that is not.
    return !IsCellHidden(cell) &&
           std::ranges::none_of(_hidingMechs, [&](auto* mech) { return mech->HidesTileSlotAtCell(cell); });
}

/// A tile that comes in from outside the board is in sight already.
bool MechApi::TestTileIsVisible(const Tile& tile) const {
    if (!tile.isOnBoard) return false;
    const BoardCell* cell = GetNearestToTileCell(tile);
    return !cell || TestTileSlotIsVisible(*cell);
}

void MechApi::MarkJetHitCellsForVisibleTileGenerationOrProbableSearch(IJetHitCellMarker& marker,
                                                                      IJetHitCellMarker& searchMarker,
                                                                      const TileKinds& tiles, bool bubbleExpected) const {
    // Cells that yield a visible tile go to the first marker; the uncertain ones, by uncovering or
    // by possible generation, go to the search marker.
    for (ITileGeneratingMech* mech : _tileGeneratingMechs) mech->MarkJetHitCellsForVisibleTileGeneration(marker, tiles);
    MarkJetHitCellsForProbableTileSlotUnhides(searchMarker);
    for (ITileGeneratingMech* mech : _tileGeneratingMechs)
        mech->MarkJetHitCellsForPossibleTileGeneration(searchMarker, tiles, bubbleExpected);
}

void MechApi::MarkJetHitCellsForProbableTileSlotUnhides(IJetHitCellMarker& searchMarker) const {
    for (IHidingMech* mech : _hidingMechs) mech->MarkJetHitCellsForPossibleTileSlotUnhides(searchMarker);
}

void MechApi::MarkJetHitCellsForHindranceRemoval(IJetHitCellMarker& marker) const {
    for (IHinderingMech* mech : _hinderingMechs) mech->MarkJetHitCellsForHindranceRemoval(marker);
}

bool MechApi::AllowsProgressionPageSwitchByTileGenerators(const TileKinds& tiles, const GridRect& currentPageArea,
                                                          const GridRect& nextPageArea) const {
    // Each generating mech has a veto, and with none registered the switch is allowed.
    return std::ranges::all_of(_tileGeneratingMechs, [&](auto* mech) {
        return mech->AllowsProgressionPageSwitchByTileGeneration(tiles, currentPageArea, nextPageArea);
    });
}

bool MechApi::TestTileGeneratingMechsArePostLoaded() const {
    // Goes by ids because the loaded state is asked of the mech that the registry finds, not of
    // the generating interface. True when there are no such mechs.
    return std::ranges::all_of(_mechs.IdsOf<ITileGeneratingMech>(),
                               [this](int mechId) { return _mechs.FindById(mechId)->IsPostLoaded(); });
}

} // namespace Quillmont::Match3
