/*
 * Declares shelves with one slot to a cell and the mech that fills them with flower pots. Pots on
 * the board are tiles matched by colour; a hit sends one to a TileSlot, and the listener hears of
 * take-off, landing, the start of the removal and its end.
 */
#pragma once
#include "engine/mechs/shared/TileReceiverMech.h"

namespace Quillmont::Match3 {

/// A slot in each of its cells.
class Shelf : public SlottedReceiver {
public:
    // Needs the receiver's cells in the order of its slots.
    static BoardCell& CellOf(const TileSlot& slot) {
        return *slot.receiver->cells[static_cast<std::size_t>(slot.index)];
    }
};

struct IFlowerPotMechListener {
    virtual void OnFlowerTransferringStarted(Tile& pot, TileSlot& targetSlot, int duration) = 0;
    virtual void OnFlowerTransferringFinished(TileSlot& slot) = 0;
    // The duration covers the flowers' going; OnFlowerShelfRemoved follows a while after it.
    virtual void OnFlowerShelfRemovalStarted(Shelf& shelf, int duration) = 0;
    virtual void OnFlowerShelfRemoved(Shelf& shelf, bool isForced) = 0;
};

/// Flowers in pots match like any tile, and fly to a shelf. A full shelf goes, and counts.
class FlowerPotMech final : public ColoredTiles<TileReceiverMech<FlowerPotMech, Tile, Shelf>>,
                            public ICellHitReactMech {
public:
    static constexpr int ID = MechId::FLOWER_POT;
    IFlowerPotMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;

    /// Shelves take no damage, and let none pass.
    int HitReactOrder() const override { return HitOrder::ELEMENTS; }
    void ReactOnCellHit(BoardCell& cell, Hit& hit) override;
    // A hit is never let through by damaging the shelf, so the way to open the cell is to collect
    // pots.
    void MarkJetHitCellsForCellHitStopReactionRemoval(IJetHitCellMarker& marker, BoardCell&, Hit&) override {
        Harvest(marker, true);
    }
    bool WillHaveEffectOnCellStrongHit(const BoardCell&) const override { return false; }

    bool NeedsTiles(const Shelf& shelf, const BoardCell& cell) const;
    void RemoveReceiver(Shelf& shelf, bool isForced);

private:
    // True if the pot went into a shelf slot, so that no tile is to be made for it.
    bool TryPreSetPot(GridCell pos, std::optional<int> colorId, std::span<const int> levelColorIds);
    TileSlot* FindTargetSlot(bool onActivePageOnly) const;
    int DrawFlightTime(Tile& pot, const TileSlot& slot);
    void LandFlower(TileSlot& slot);
    void StartShelfRemoval(Shelf& shelf);
};

} // namespace Quillmont::Match3
