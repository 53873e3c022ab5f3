/*
 * Runs the bookcases: a book that takes a strong hit is given a slot, flies there and fills it,
 * and a bookcase without empty slots is removed. The slot's state carries the process from Empty
 * through Receiving to Filled, while scheduled actions lead from the hit to LandBook,
 * StartBookcaseRemoval and RemoveReceiver. Books that stand there from the start are marked in
 * Load but get their colours in TryPostLoad, when the colours of the level are known.
 */
#include "engine/mechs/transfer/BookMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/transfer/TileReceiverLevelMech.h"

namespace Quillmont::Match3 {

extern const MechKind BOOK_MECH = MechKindOf<BookMech>;

GridPoint Bookcase::CenterOf(const TileSlot& slot) {
    const auto& bookcase = static_cast<const Bookcase&>(*slot.receiver);
    const GridRect& rect = bookcase.rect;
    const int slotColCount = bookcase.SlotColCount();
    const float slotWidth = static_cast<float>(rect.colCount) / static_cast<float>(slotColCount);
    return {static_cast<float>(rect.row + slot.index / slotColCount) + 0.5f,
            static_cast<float>(rect.col) + slotWidth * (static_cast<float>(slot.index % slotColCount) + 0.5f)};
}

// --- Loading

void BookMech::Load(Level& level) {
    const auto& data = level.GetMech<TileReceiverLevelMech>(ID);
    // The third value is the number of books already in place, not of those still needed. With 2
    // columns and 3 rows there are 9 slots; a bookCount of 4 fills slots 0 to 3 and leaves 5 books
    // to be made.
    for (const auto& [rect, groupId, bookCount] : data.receivers) {
        Bookcase& bookcase = AddReceiver(rect, groupId);
        bookcase.AddSlots(bookcase.SlotColCount() * rect.rowCount);
        for (TileSlot& slot : bookcase.slots)
            if (slot.index < bookCount) slot.state = TileSlot::EState::Filled;
    }
    OrderReceivers();
    // Has to follow the filling above, as just the empty slots are counted.
    _stock.Load(Sum(&Bookcase::EmptySlotCount), data.maxTilesOnBoard);
    for (const auto& [pos, colorId] : data.tiles) Api().LoadTileInCell(CreateTile(colorId.value_or(0)), pos);
}

int BookMech::TryPostLoad(Level&) {
    if (!Api().TestTileGeneratingMechsArePostLoaded()) return LevelLoadingResultCode::NOT_READY;
    ColorBooksInPlace();
    _goal.PostLoad();
    if (_stock.MaxTotal() < _stock.CreationProgress().CurrentCount()) return LevelLoadingResultCode::TOO_MANY_BOOKS;
    // A bookCount as large as the number of slots, or larger, ends up here.
    if (std::ranges::any_of(Receivers(), &Bookcase::IsComplete))
        return LevelLoadingResultCode::BOOKCASE_COMPLETE_ON_START;
    _stock.PostLoad();
    return LevelLoadingResultCode::OK;
}

// Gives a random level colour to the slots that Load filled; empty ones get theirs from the book
// that is sent to them.
void BookMech::ColorBooksInPlace() {
    const std::span<const int> levelColorIds = Api().GeneratorMech().GeneratableColorIds();
    for (Bookcase* bookcase : Receivers())
        for (TileSlot& slot : bookcase->slots)
            if (slot.state == TileSlot::EState::Filled) slot.colorId = Api().Random().ChooseFromList(levelColorIds);
}

// --- From the board to the bookcase

void BookMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    if (hit.IsHypo() || !hit.IsStrong()) return;
    TileSlot* slot = nullptr;
    for (Bookcase* bookcase : Receivers())
        if ((slot = bookcase->FindEmptySlot())) break;
    if (!slot) return KillTile(tile, CELL_LOCK_TIME); // the last bookcase has gone with its page
    _instability.Add();
    // Reserves the slot at once, so that another book hit during this flight is not sent to it.
    slot->state = TileSlot::EState::Receiving;
    slot->colorId = tile.ColorId();
    const int duration = DrawFlightTime(tile, *slot);
    if (listener) listener->OnBookTransferringStarted(tile, *slot, duration);
    // The slot is held by pointer until the landing, so the slots of a bookcase must not be added
    // to or moved after loading.
    Api().ScheduleAction(duration, [this, slot] { LandBook(*slot); });
    KillTile(tile, CELL_LOCK_TIME);
}

int BookMech::DrawFlightTime(Tile& book, const TileSlot& slot) {
    constexpr TransferCoefs COEFS{40, 800};
    Api().RefreshTilePos(book);
    const GridVectorF way = book.Pos() + GridVectorF(0.5f, 0.5f) - Bookcase::CenterOf(slot);
    // The random factor spreads the landings of books that are hit together.
    return COEFS.GetDuration(way, Api().Random().GetFloat(0.95f, 1.05f));
}

// The goal counts the book here, not the bookcase. If the bookcase is full now, _instability stays
// raised until its removal starts.
void BookMech::LandBook(TileSlot& slot) {
    constexpr int BOOK_LANDING_DURATION = 200;
    slot.state = TileSlot::EState::Filled;
    if (listener) listener->OnBookTransferringFinished(slot);
    _goal.AddOne();
    auto& bookcase = static_cast<Bookcase&>(*slot.receiver);
    if (!bookcase.IsComplete()) return _instability.Remove();
    Api().ScheduleAction(BOOK_LANDING_DURATION, [this, &bookcase] { StartBookcaseRemoval(bookcase); });
}

void BookMech::StartBookcaseRemoval(Bookcase& bookcase) {
    constexpr int BOOKCASE_REMOVAL_DURATION = 350;
    if (listener) listener->OnBookcaseRemovalStarted(bookcase);
    // _instability no longer covers this wait, so the bookcase may be off the board when the
    // action runs.
    Api().ScheduleAction(BOOKCASE_REMOVAL_DURATION, [this, &bookcase] { RemoveReceiver(bookcase, false); });
    _instability.Remove();
}

void BookMech::RemoveReceiver(Bookcase& bookcase, bool isForced) {
    if (!bookcase.isOnBoard) return; // its page was left in the meantime
    TakeOffBoard(bookcase);
    if (listener) listener->OnBookcaseRemoved(bookcase, isForced);
    FreeCells(bookcase);
}

} // namespace Quillmont::Match3
