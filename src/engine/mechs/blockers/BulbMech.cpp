/*
 * Loads stands of bulbs, lights them hit by hit and removes a stand once it is fully lit. Load
 * ties each slot to its stand and cell, and a hit finds its slot through the cell. Goal counting
 * follows the bulbs and not the stands: one for each bulb as it lights, and the dark remainder
 * when a stand is opened early. Jets are sent to dark bulbs only.
 */
#include "engine/mechs/blockers/BulbMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/blockers/BulbLevelMech.h"

namespace Quillmont::Match3 {
namespace {

void Read(BulbLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& data : block.List("stands")) {
        // Only the value 1 means closed, and below only 1 means lit; other numbers count as open
        // or dark.
        BulbLevelMech::Stand stand{{}, LevelBlock::ToInt(data["c"]) == 1};
        for (const Base::Json& slot : data["s"].Items())
            stand.slots.push_back({block.ToCell(slot["p"]), LevelBlock::ToInt(slot["l"]) == 1});
        mech.stands.push_back(std::move(stand));
    }
}

constexpr BlockReader READERS[] = {{63, ReadBlock<Read>}};

} // namespace

extern const MechKind BULB_MECH = MechKindOf<BulbMech>;
extern const LevelDataKind BULB_DATA{MakeLevelMech<BulbLevelMech>, READERS};

void BulbMech::Load(Level& level) {
    for (const BulbLevelMech::Stand& data : level.GetMech<BulbLevelMech>().stands) {
        BulbStand& stand = AddObject();
        stand.isClosed = data.isClosed;
        // AddCell is handed a reference to the slot, so the vector must not move its slots while
        // it grows.
        stand.slots.reserve(data.slots.size());
        for (const BulbLevelMech::StandSlot& slotData : data.slots) {
            BulbStandSlot& slot = stand.slots.emplace_back();
            slot = {&stand, &AddCell(stand, slotData.pos, slot), slotData.lightIsOn};
        }
    }
}

int BulbMech::TryPostLoad(Level&) {
    // A finished stand would never get the hit that removes it. A stand without slots counts as
    // fully lit, too, and is refused likewise.
    if (std::ranges::any_of(Objects(), &BulbStand::TestAllSlotsAreLighted))
        return LevelLoadingResultCode::BULB_STAND_COMPLETE_ON_START;
    _goal.PostLoad();
    return LevelLoadingResultCode::OK;
}

void BulbMech::ReactOnObjectHit(BulbStand& stand, BoardCell& cell, const Hit&) {
    constexpr int STAND_REMOVAL_DELAY = 1700;
    BulbStandSlot& slot = *cell.Find<BulbStandSlot>();
    // A bulb counts once; further hits on a lit one change nothing, also while the stand waits for
    // its removal.
    if (slot.lightIsOn) return;
    slot.lightIsOn = true;
    if (listener) listener->OnStandBulbSwitchedOn(slot);
    _goal.AddOne();
    if (!stand.TestAllSlotsAreLighted()) return;
    if (listener) listener->OnStandDestroy(stand);
    Api().ScheduleAction(STAND_REMOVAL_DELAY, [this, &stand] { DestroyStand(stand); });
}

void BulbMech::Open(BoardCell& cell) {
    BulbStand& stand = *FindObject(cell);
    DestroyStand(stand);
    // Lit bulbs were counted when they were hit, so only the dark ones are added: a stand of 5
    // with 2 lit adds 3.
    _goal.Add(static_cast<int>(std::ranges::count(stand.slots, false, &BulbStandSlot::lightIsOn)));
}

void BulbMech::DestroyStand(BulbStand& stand) {
    TakeOutOfCells(stand);
    // The listener hears of it after the stand has left its cells and before these are freed.
    if (listener) listener->OnStandDestroyed(stand);
    FreeCells(stand);
}

bool BulbMech::WillHaveEffectOnCellStrongHit(const BoardCell& cell) const {
    const BulbStandSlot* slot = cell.Find<BulbStandSlot>();
    return slot && !slot->lightIsOn;
}

bool BulbMech::TestIsLeftBehind(const BulbStand& stand, const GridRect& currentPageArea,
                                const GridRect& nextPageArea) const {
    return std::ranges::any_of(stand.slots, [&](const BulbStandSlot& slot) {
        // Lit bulbs need no more hits, so a stand may reach into the old page with those.
        return !slot.lightIsOn && IsLeftBehind(slot.cell->Pos(), currentPageArea, nextPageArea);
    });
}

void BulbMech::MarkOne(IJetHitCellMarker& marker, const BulbStand& stand) const {
    // One hit is enough for a dark bulb, hence the 1.
    for (const BulbStandSlot& slot : stand.slots)
        if (!slot.lightIsOn) MarkCell(marker, *slot.cell, 1);
}

void BulbMech::MarkOneWithSearch(IJetHitCellMarker& marker, const BulbStand& stand) const {
    MarkOne(marker, stand);
    JetUtil::MarkHitCellsForProbableTileSlotUnhides(marker, Api());
}

/// With search, it follows upon each stand.
void BulbMech::MarkAll(IJetHitCellMarker& marker, bool withSearch) const {
    for (const BulbStand* stand : Objects()) withSearch ? MarkOneWithSearch(marker, *stand) : MarkOne(marker, *stand);
}

} // namespace Quillmont::Match3
