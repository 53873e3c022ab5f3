#pragma once
#include "engine/mechs/shared/TileReceiverMech.h"

namespace Quillmont::Match3 {

/// Its slots are narrower than cells: one less than two for each column.
class Bookcase : public SlottedReceiver {
public:
    int SlotColCount() const { return 2 * rect.colCount - 1; }
    static GridPoint CenterOf(const TileSlot& slot);
};

struct IBookMechListener {
    virtual void OnBookTransferringStarted(Tile& book, TileSlot& targetSlot, int duration) = 0;
    virtual void OnBookTransferringFinished(TileSlot& slot) = 0;
    virtual void OnBookcaseRemovalStarted(Bookcase& bookcase) = 0;
    virtual void OnBookcaseRemoved(Bookcase& bookcase, bool isForced) = 0;
};

/// Books match like any tile, and fly to a bookcase, where each of them counts. A full bookcase goes.
class BookMech final : public ColoredTiles<TileReceiverMech<BookMech, Tile, Bookcase>> {
public:
    static constexpr int ID = MechId::BOOK;
    IBookMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;

    /// A bookcase is not left behind, full or not.
    bool NeedsTiles(const Bookcase&, const BoardCell&) const { return true; }
    void RemoveReceiver(Bookcase& bookcase, bool isForced);

private:
    void ColorBooksInPlace();
    int DrawFlightTime(Tile& book, const TileSlot& slot);
    void LandBook(TileSlot& slot);
    void StartBookcaseRemoval(Bookcase& bookcase);
};

} // namespace Quillmont::Match3
