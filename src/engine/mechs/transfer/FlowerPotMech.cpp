/*
 * Runs the flower shelves: a pot that takes a strong hit is given an empty slot, flies there and
 * fills it, and a full shelf is removed and counted for the goal. Slots pass from Empty through
 * Receiving to Filled, and the actions scheduled at the hit, the landing and the start of the
 * removal lead from one stage to the next. Shelves also stop hits on cells they close. The goal
 * may have a fine count, which moves with each pot sent off.
 */
#include "engine/mechs/transfer/FlowerPotMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/tiles/GeneratorLevelMech.h"
#include "engine/mechs/transfer/TileReceiverLevelMech.h"

namespace Quillmont::Match3 {

extern const MechKind FLOWER_POT_MECH = MechKindOf<FlowerPotMech>;

// --- Loading

void FlowerPotMech::Load(Level& level) {
    const auto& data = level.GetMech<TileReceiverLevelMech>(ID);
    const std::vector<int>& levelColorIds = level.GetMech<GeneratorLevelMech>().generatableColorIds; // loads later
    // The count of the level data is not used here: a shelf has as many slots as cells, so one of
    // 2 by 3 has 6.
    for (const auto& [rect, groupId, count] : data.receivers) AddReceiver(rect, groupId).AddSlots(rect.CellCount());
    OrderReceivers();
    _stock.Load(Sum(&Shelf::EmptySlotCount), data.maxTilesOnBoard);
    for (const auto& [pos, colorId] : data.tiles) {
        // The stock was reckoned with all slots empty, so a pot that is already on a shelf takes
        // one off: 6 slots and one such pot leave 5 to be made. It becomes a filled slot and no
        // tile.
        if (TryPreSetPot(pos, colorId, levelColorIds)) _stock.SetMaxTotal(_stock.MaxTotal() - 1);
        else Api().LoadTileInCell(CreateTile(colorId.value_or(0)), pos);
    }
}

/// A pot on a shelf is there from the start.
bool FlowerPotMech::TryPreSetPot(GridCell pos, std::optional<int> colorId, std::span<const int> levelColorIds) {
    Shelf* shelf = Api().GetBoardCell(pos)->Find<Shelf>();
    if (!shelf) return false;
    // The index of the cell within the rectangle is also that of the slot, and Shelf::CellOf goes
    // the other way by the same index; both must keep to one order.
    TileSlot& slot = shelf->slots[static_cast<std::size_t>(shelf->rect.IndexOfCell(pos))];
    slot.state = TileSlot::EState::Filled;
    slot.colorId = colorId ? *colorId : Api().Random().ChooseFromList(levelColorIds);
    return true;
}

int FlowerPotMech::TryPostLoad(Level&) {
    if (!Api().TestTileGeneratingMechsArePostLoaded()) return LevelLoadingResultCode::NOT_READY;
    _goal.PostLoad();
    if (_stock.MaxTotal() < _stock.CreationProgress().CurrentCount())
        return LevelLoadingResultCode::TOO_MANY_FLOWER_POTS;
    if (std::ranges::any_of(Receivers(), &Shelf::IsComplete))
        return LevelLoadingResultCode::FLOWER_SHELF_COMPLETE_ON_START;
    _stock.PostLoad();
    // Steps are counted when the goal asks for all shelves: one for each slot still empty, which
    // is why the pots set in Load must be in place by now.
    if (_goal.AsksForAll(static_cast<int>(Receivers().size()))) _goal.StartFineCount(Sum(&Shelf::EmptySlotCount));
    return LevelLoadingResultCode::OK;
}

// --- From the pot to the shelf

void FlowerPotMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    if (hit.IsHypo() || !hit.IsStrong()) return;
    // A shelf on the active page comes first, whatever its place in the order; the second search
    // takes any page.
    TileSlot* slot = FindTargetSlot(true);
    if (!slot) slot = FindTargetSlot(false);
    if (!slot) return KillTile(tile, CELL_LOCK_TIME); // the last shelf has gone with its page
    _instability.Add();
    // The step counts at take-off, while the shelf itself counts in RemoveReceiver.
    _goal.AddSteps(1);
    // Reserves the slot, so that the next pot looks further while this one is in the air.
    slot->state = TileSlot::EState::Receiving;
    slot->colorId = tile.ColorId();
    const int duration = DrawFlightTime(tile, *slot);
    if (listener) listener->OnFlowerTransferringStarted(tile, *slot, duration);
    Api().ScheduleAction(duration, [this, slot] { LandFlower(*slot); });
    KillTile(tile, CELL_LOCK_TIME);
}

/// Only the first empty slot of a shelf counts.
TileSlot* FlowerPotMech::FindTargetSlot(bool onActivePageOnly) const {
    for (Shelf* shelf : Receivers()) {
        TileSlot* slot = shelf->FindEmptySlot();
        if (slot && (!onActivePageOnly || Api().IsPosOnCurrentActivePage(Shelf::CellOf(*slot).Pos()))) return slot;
    }
    return nullptr;
}

int FlowerPotMech::DrawFlightTime(Tile& pot, const TileSlot& slot) {
    Api().RefreshTilePos(pot);
    const GridVectorF way = GridPoint(Shelf::CellOf(slot).Pos().TopLeftNode()) - pot.Pos();
    return GetTransferCoefs(way).GetDuration(way, Api().Random().GetFloat(0.9f, 1.1f));
}

void FlowerPotMech::LandFlower(TileSlot& slot) {
    constexpr int FLOWER_LANDING_DURATION = 767;
    slot.state = TileSlot::EState::Filled;
    if (listener) listener->OnFlowerTransferringFinished(slot);
    auto& shelf = static_cast<Shelf&>(*slot.receiver);
    // For the flower that fills the shelf, _instability is let go in StartShelfRemoval instead.
    if (!shelf.IsComplete()) return _instability.Remove();
    Api().ScheduleAction(FLOWER_LANDING_DURATION, [this, &shelf] { StartShelfRemoval(shelf); });
}

/// The larger the shelf, the longer it takes: its flowers go one after the other, from the middle.
void FlowerPotMech::StartShelfRemoval(Shelf& shelf) {
    constexpr int SHELF_ELEMENT_REMOVAL_DURATION = 667, SHELF_ELEMENT_REMOVAL_DELTA_DELAY = 83, REST = 350;
    // Six slots give 3 * 83 + 667 = 916, and the shelf leaves the board at 916 + 350 = 1266; the
    // listener is told the 916.
    const int duration =
        static_cast<int>(shelf.slots.size() / 2) * SHELF_ELEMENT_REMOVAL_DELTA_DELAY + SHELF_ELEMENT_REMOVAL_DURATION;
    if (listener) listener->OnFlowerShelfRemovalStarted(shelf, duration);
    Api().ScheduleAction(duration + REST, [this, &shelf] { RemoveReceiver(shelf, false); });
    _instability.Remove();
}

void FlowerPotMech::RemoveReceiver(Shelf& shelf, bool isForced) {
    if (!shelf.isOnBoard) return; // its page was left in the meantime
    _goal.AddOne();
    TakeOffBoard(shelf);
    if (listener) listener->OnFlowerShelfRemoved(shelf, isForced);
    FreeCells(shelf);
}

// --- Shelves in the way

void FlowerPotMech::ReactOnCellHit(BoardCell& cell, Hit& hit) {
    if (Closes(cell)) hit.Stop();
}

// A slot that is waiting for its flower counts as served, so its cell asks for no more pots.
bool FlowerPotMech::NeedsTiles(const Shelf& shelf, const BoardCell& cell) const {
    return shelf.slots[static_cast<std::size_t>(shelf.rect.IndexOfCell(cell.Pos()))].state == TileSlot::EState::Empty;
}

} // namespace Quillmont::Match3
