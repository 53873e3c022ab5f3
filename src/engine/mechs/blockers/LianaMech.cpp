/*
 * Builds lianas from level data, lowers a flower's level with each hit and clears the whole liana
 * once one flower reaches zero. ReactOnObjectHit counts the goal at once but leaves the liana on
 * the board while the flower rises; WitherFrom then takes it out and frees its cells in a wave.
 * Open skips all this and frees them immediately.
 */
#include "engine/mechs/blockers/LianaMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/blockers/LianaLevelMech.h"

namespace Quillmont::Match3 {
namespace {

void Read(LianaLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& data : block.List("lianas")) {
        LianaLevelMech::Liana liana{{}, LevelBlock::ToInt(data["c"]) == 1, LevelBlock::ToInt(data["v"])};
        for (const Base::Json& flower : data["f"].Items())
            liana.flowers.push_back({block.ToCell(flower["p"]), LevelBlock::ToInt(flower["l"])});
        mech.lianas.push_back(std::move(liana));
    }
}

constexpr BlockReader READERS[] = {{69, ReadBlock<Read>}};

} // namespace

extern const MechKind LIANA_MECH = MechKindOf<LianaMech>;
extern const LevelDataKind LIANA_DATA{MakeLevelMech<LianaLevelMech>, READERS};

void LianaMech::Load(Level& level) {
    for (const LianaLevelMech::Liana& data : level.GetMech<LianaLevelMech>().lianas) {
        Liana& liana = AddObject();
        liana.isClosed = data.isClosed;
        liana.variation = data.variation;
        // Needed for more than speed: AddCell gets a reference to the flower, and a growing vector
        // would move the flowers and leave it dangling.
        liana.flowers.reserve(data.flowers.size());
        for (const LianaLevelMech::LianaFlower& flowerData : data.flowers) {
            LianaFlower& flower = liana.flowers.emplace_back();
            flower = {&liana, &AddCell(liana, flowerData.pos, flower), flowerData.level,
                      static_cast<int>(liana.flowers.size()) - 1};
        }
    }
}

int LianaMech::TryPostLoad(Level&) {
    // A flower that starts at level 0 could never trigger the removal, since hits on a complete
    // liana are ignored.
    if (std::ranges::any_of(Objects(), &Liana::IsComplete)) return LevelLoadingResultCode::LIANA_COMPLETE_ON_START;
    _goal.PostLoad();
    return LevelLoadingResultCode::OK;
}

void LianaMech::ReactOnObjectHit(Liana& liana, BoardCell& cell, const Hit&) {
    constexpr int END_FLOWER_RISE_TIME = 900;
    // Hits during the rise time end here, so the goal and the withering come only once.
    if (liana.IsComplete()) return;
    LianaFlower& flower = *cell.Find<LianaFlower>();
    --flower.level;
    if (listener) listener->OnLianaFlowerLevelChanged(flower);
    if (!liana.IsComplete()) return;
    if (listener) listener->OnLianaDestroy(flower);
    Api().ScheduleAction(END_FLOWER_RISE_TIME, [this, &flower] { WitherFrom(flower); });
    _goal.AddOne();
}

/// The cells come free one after the other, both ways along the stem.
void LianaMech::WitherFrom(LianaFlower& flower) {
    constexpr int DESTROY_UNLOCK_MIN_DELAY = 500, DESTROY_WAVE_STEP_TIME = 70;
    Liana& liana = *flower.object;
    // All cells are locked before the liana leaves them, so none can be used until its own turn
    // below.
    Api().AddCellsLock(liana.cells);
    TakeOutOfCells(liana);
    // The delay grows with the distance from the opened flower: if the third of five opened, the
    // cells come free after 640, 570, 500, 570 and 640.
    for (const LianaFlower& other : liana.flowers)
        Api().ScheduleAction(DESTROY_UNLOCK_MIN_DELAY +
                                 DESTROY_WAVE_STEP_TIME * M3Math::Abs(other.index - flower.index),
                             [this, cell = other.cell] {
                                 Api().OnCellTileSlotUnoccupied(*cell);
                                 Api().RemoveCellLock(*cell);
                             });
}

void LianaMech::Open(BoardCell& cell) {
    Liana& liana = *FindObject(cell);
    TakeOutOfCells(liana);
    FreeCells(liana);
}

/// Flowers that are nearly open come first.
void LianaMech::MarkOne(IJetHitCellMarker& marker, const Liana& liana) const {
    constexpr int MAX_LIANA_FLOWER_LEVEL = 3;
    if (liana.IsComplete()) return;
    for (const LianaFlower& flower : liana.flowers) {
        // A flower at level 1 is raised by 2, one at level 3 by nothing. The matching decrement
        // restores the marker, so the raise does not carry over to the next flower.
        marker.IncrementPriority(MAX_LIANA_FLOWER_LEVEL - flower.level);
        MarkCell(marker, *flower.cell, flower.level);
        marker.DecrementPriority(MAX_LIANA_FLOWER_LEVEL - flower.level);
    }
}

} // namespace Quillmont::Match3
