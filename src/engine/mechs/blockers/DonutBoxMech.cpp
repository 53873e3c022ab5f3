/*
 * Runs square boxes of donuts together with loose donuts that lie on the board as tiles. Both feed
 * one goal, which counts donuts, so a box adds to it with each donut taken and once more for what
 * is left when it goes. Hits first wear down a box's level and then its donuts. Where the two base
 * classes answer the same question, the methods here join their answers.
 */
#include "engine/mechs/blockers/DonutBoxMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/blockers/DonutBoxLevelMech.h"

namespace Quillmont::Match3 {

extern const MechKind DONUT_BOX_MECH = MechKindOf<DonutBoxMech>;

namespace {

constexpr int FULL_COUNT = DonutBoxLevelMech::BOX_INNER_DONUT_COUNT;

} // namespace

void DonutBoxMech::Load(Level& level) {
    const auto& data = level.GetMech<DonutBoxLevelMech>();
    for (const DonutBoxLevelMech::Box& boxData : data.boxes) {
        DonutBox& box = AddSquareObject(boxData.rect);
        box.level = boxData.level;
        box.donutCount = FULL_COUNT;
        SpreadHits(box, FULL_COUNT);
    }
    // The stock is for loose donuts only: a total of 30 with 2 boxes leaves 30 - 18 = 12. The
    // lower bound of 0 covers totals smaller than what the boxes hold.
    _stock.Load(std::max(data.maxTotalDonuts - FULL_COUNT * static_cast<int>(data.boxes.size()), 0),
                data.maxDonutsOnBoard);
    for (const GridCell pos : data.donutPoses) Api().LoadTileInCell(CreateTile(), pos);
}

int DonutBoxMech::TryPostLoad(Level&) {
    _stock.PostLoad();
    _goal.PostLoad();
    return LevelLoadingResultCode::OK;
}

/// What opens a box does not take the first donut as well; from then on every single hit takes one.
void DonutBoxMech::ReactOnObjectHit(DonutBox& box, BoardCell&, const Hit& hit) {
    // The source filter works only while the box is full, that is, through all layers and up to
    // the first donut.
    if (box.donutCount == FULL_COUNT && !box.hitSources.TryAccept(hit.SourceId())) return;
    // A box of level 3 takes two accepted hits to come to level 1, and the third takes the first
    // donut. Layers do not count for the goal.
    if (box.level > 1) {
        --box.level;
        if (listener) listener->OnLevelChanged(box);
        return;
    }
    // The last donut is not taken here but counted by DestroyBox, so a box gives 8 single donuts
    // and then 1.
    if (box.donutCount < 2) return DestroyBox(box);
    --box.donutCount;
    if (listener) listener->OnLevelChanged(box);
    _goal.AddOne();
}

void DonutBoxMech::DestroyBox(DonutBox& box) {
    constexpr int CELL_LOCK_TIME = 500;
    for (BoardCell* cell : box.cells) Api().AddTemporaryCellLock(*cell, CELL_LOCK_TIME);
    TakeOutOfCells(box);
    if (listener) listener->OnDestroyed(box);
    // Whatever is still inside counts: 1 after the last hit, but all 9 when Open removes a full
    // box.
    _goal.Add(box.donutCount);
    Api().OnCellTileSlotsUnoccupied(box.cells);
}

void DonutBoxMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    constexpr int CELL_LOCK_TIME = 1000;
    // A hypothetical hit must leave the tile and the goal as they are.
    if (hit.IsHypo()) return;
    KillTile(tile, CELL_LOCK_TIME);
    _goal.AddOne();
}

bool DonutBoxMech::WillDamageHindranceOnStrongCellHit(const BoardCell& cell) const {
    return Closes(cell) || OwnTileMech::Closes(cell);
}

void DonutBoxMech::MarkAll(IJetHitCellMarker& marker, bool withSearch) const {
    SquareObjectMech::MarkAll(marker, withSearch);
    Harvest(marker, withSearch);
}

bool DonutBoxMech::AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals,
                                                              const GridRect& currentPageArea,
                                                              const GridRect& nextPageArea) const {
    // Both must agree: neither boxes nor loose donuts may stand against leaving the page.
    return SquareObjectMech::AllowsProgressionPageSwitchByOwnRoundGoals(goals, currentPageArea, nextPageArea) &&
           OwnTileMech::AllowsProgressionPageSwitchByOwnRoundGoals(goals, currentPageArea, nextPageArea);
}

} // namespace Quillmont::Match3
