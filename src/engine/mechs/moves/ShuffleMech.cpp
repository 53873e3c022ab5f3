/*
 * Looks for a possible move on a board at rest and, where there is none, deals the colours of its
 * tiles out again. TryMakeShuffle decides, CollectTiles gathers tiles and colours, TryPaintField
 * searches for a good deal, and Finish or Fail closes the shuffle. The two lists that CollectTiles
 * fills run in parallel by index. Shuffle adds one instability, and each way out of it must remove
 * exactly one.
 */
#include "engine/mechs/moves/ShuffleMech.h"
#include "engine/mechs/moves/SwapPatterns.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

extern const MechKind SHUFFLE_MECH = MechKindOf<ShuffleMech>;

void ShuffleMech::Load(Level&) { _affectMechs = Api().GetMechsOfType<IShuffleAffectMech>(); }

void ShuffleMech::TryMakeShuffle(bool isForced) {
    constexpr int FIRST_SHUFFLE_TIME = 50;
    // A forced shuffle has to pass these checks too; force skips just the search for a turn. After
    // one failure no later call gets past this line.
    if (_isFailed || !Api().AreAllMechIsStable() || Api().LevelRoundPassedTime() < FIRST_SHUFFLE_TIME ||
        Api().GoalMech().TestAllRoundGoalsCompleted())
        return;
    if (const auto* tutorial = Api().FindMech<ITutorialMech>(); tutorial && tutorial->IsActive()) return;

    CellSet fieldCells;
    for (BoardCell& cell : Api().UnhiddenCells())
        if (cell.matchingLockCount == 0) fieldCells.Add(cell);
    // Kept as a lambda so that a forced call never pays for the search; the patterns are not
    // searched when the painter already has a turn.
    const auto hasTurn = [&] {
        return Api().PainterMech().CheckHasUnrelatedTurns(fieldCells) || SwapPatterns(Api(), fieldCells).HasSwapMatch();
    };
    if (!isForced && hasTurn()) return;
    Api().MegaBoostMech().OnShuffleOccured();
    Shuffle(fieldCells);
}

void ShuffleMech::Shuffle(const CellSet& cells) {
    ++_shuffleCount;
    _instability.Add();
    CollectTiles();
    if (!TryPaintField(cells)) return Fail();
    if (!listener) return _instability.Remove();
    Api().InputMech().AddLockCount();
    // TryPaintField has already recoloured the tiles by now, so the listener is handed them with
    // their new colours.
    listener->OnShuffleStarted(_tilesForShuffle);
    Api().ScheduleAction(SHUFFLE_TIME, [this] { Finish(); });
}

void ShuffleMech::CollectTiles() {
    _tilesForShuffle.clear();
    _tilesColors.clear();
    for (Tile* tile : Api().GetActivePageTiles()) {
        if (!tile->isColorType || !tile->hasColor) continue;
        if (!std::all_of(_affectMechs.begin(), _affectMechs.end(),
                         [tile](const auto* mech) { return mech->AllowsShuffleForTile(*tile); }))
            continue;
        _tilesForShuffle.push_back(tile);
        _tilesColors.push_back(tile->ColorId());
    }
}

/// Deals on a copy of the colours; the tiles get theirs at the end, whether it worked or not.
bool ShuffleMech::TryPaintField(const CellSet& cells) {
    FieldColors field(Api(), cells);
    int outside = 0;
    std::vector<int*> places;
    for (const Tile* tile : _tilesForShuffle) {
        // Tiles without a slot in the field share one dummy place: their colours are dealt as
        // well, but no check sees them. The pointers stay valid because the field's colour list
        // does not grow after construction.
        int* place = tile->fixedCell ? field.FindColor(*tile->fixedCell) : nullptr;
        places.push_back(place ? place : &outside);
    }
    const bool hasUnrelatedTurns = Api().PainterMech().CheckHasUnrelatedTurns(cells);
    bool isDone = false;
    // One deal plus up to MAX_ATTEMPTS more, 50001 at most. Field tiles that were not collected
    // keep the colours read at construction.
    for (int attempt = 0; attempt <= MAX_ATTEMPTS && !isDone; ++attempt) {
        Api().Random().ShuffleList(_tilesColors);
        for (std::size_t i = 0; i < places.size(); ++i) *places[i] = _tilesColors[i];
        isDone = !field.HasMatch() && (hasUnrelatedTurns || field.HasSwapMatch());
    }
    for (std::size_t i = 0; i < places.size(); ++i) _tilesForShuffle[i]->ChangeColor(_tilesColors[i]);
    return isDone;
}

void ShuffleMech::Finish() {
    Api().InputMech().RemoveLockCount();
    if (listener) listener->OnShuffleFinished();
    _instability.Remove();
}

void ShuffleMech::Fail() {
    // Set before the calls below, so that nothing they set off can start another shuffle.
    _isFailed = true;
    if (listener) listener->OnShuffleFailed();
    Api().FinishMech().HandleShuffleFailed();
    _instability.Remove();
}

void ShuffleMech::KeepState(StateKeeper& keeper) { keeper.Keep(_shuffleCount, _isFailed); }

} // namespace Quillmont::Match3
