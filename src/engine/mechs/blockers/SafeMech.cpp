/*
 * Reads safes from the level data, places them as square objects and takes a level off for each
 * strong hit that the source filter accepts. The last level leads to DestroySafe; Open goes there
 * directly, however many levels are left.
 */
#include "engine/mechs/blockers/SafeMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/blockers/SafeLevelMech.h"

namespace Quillmont::Match3 {
namespace {

void Read(SafeLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& safe : block.List("safes"))
        mech.safes.push_back(
            {block.ToRect(safe["p"], SquareObject::SIZE, SquareObject::SIZE), block.ToCount(safe["l"])});
}

constexpr BlockReader READERS[] = {{71, ReadBlock<Read>}};

} // namespace

extern const MechKind SAFE_MECH = MechKindOf<SafeMech>;
extern const LevelDataKind SAFE_DATA{MakeLevelMech<SafeLevelMech>, READERS};

void SafeMech::Load(Level& level) {
    for (const SafeLevelMech::Safe& data : level.GetMech<SafeLevelMech>().safes) {
        Safe& safe = AddSquareObject(data.rect);
        safe.level = data.level;
        SpreadHits(safe, safe.level);
    }
}

int SafeMech::TryPostLoad(Level&) {
    _goal.PostLoad();
    // A goal of 5 safes on a level with 3 could not be reached, so loading reports it.
    if (MainGoal() && MainGoal()->progress.TotalCount() > static_cast<int>(Objects().size()))
        return LevelLoadingResultCode::NOT_ENOUGH_SAFES;
    return LevelLoadingResultCode::OK;
}

void SafeMech::ReactOnObjectHit(Safe& safe, BoardCell&, const Hit& hit) {
    // Weak hits are turned away before the source filter gets to see them.
    if (!hit.IsStrong() || !safe.hitSources.TryAccept(hit.SourceId())) return;
    // A safe of level 3 drops to 2, then to 1, and the third hit destroys it. The listener then
    // hears OnDestroyed, not another level change.
    if (safe.level < 2) return DestroySafe(safe);
    --safe.level;
    if (listener) listener->OnLevelChanged(safe);
}

void SafeMech::DestroySafe(Safe& safe) {
    constexpr int CELL_LOCK_TIME = 3000;
    for (BoardCell* cell : safe.cells) Api().AddTemporaryCellLock(*cell, CELL_LOCK_TIME);
    TakeOutOfCells(safe);
    if (listener) listener->OnDestroyed(safe);
    _goal.AddOne();
    // The list of cells is still needed here, after the safe has been taken out of them.
    Api().OnCellTileSlotsUnoccupied(safe.cells);
}

} // namespace Quillmont::Match3
