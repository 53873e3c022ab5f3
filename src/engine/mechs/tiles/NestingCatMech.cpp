/*
 * Runs nests of cats, where a cat on the board knows its nest's list of colours and its own place
 * in it. A hit on the last cat kills it and counts for the goal; a hit on an earlier one makes
 * StartBirth replace it with the next, which trades places with a neighbouring cell if one allows
 * it. Cells and tiles stay locked while the two are off the board, until the scheduled FinishBirth
 * puts them down, releases the locks and looks for matches.
 */
#include "engine/mechs/tiles/NestingCatMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/mechs/tiles/NestingCatLevelMech.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Match3 {
namespace {

void Read(NestingCatLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& cat : block.List("cats")) {
        NestingCatLevelMech::Cat& added = mech.cats.emplace_back(block.ToCell(cat["p"]));
        for (const Base::Json& colorId : cat["clrs"].Items()) added.colorIds.push_back(block.ToColorId(colorId));
        // Load() takes the front of this list, and a cat finds its end by the list's size, so
        // there must be at least one colour.
        if (added.colorIds.empty()) block.Refuse("a cat without colours");
    }
}

constexpr BlockReader READERS[] = {{77, ReadBlock<Read>}};

} // namespace

extern const MechKind NESTING_CAT_MECH = MechKindOf<NestingCatMech>;
extern const LevelDataKind NESTING_CAT_DATA{MakeLevelMech<NestingCatLevelMech>, READERS};

void NestingCatMech::Load(Level& level) {
    _stableAffectMechs = Api().GetMechsOfType<INearbyPosActionStableAffectMech>();
    _temporaryAffectMechs = Api().GetMechsOfType<INearbyPosActionTemporaryAffectMech>();
    _stock.Load(_stock.NO_LIMIT, _stock.NO_LIMIT);
    const auto& cats = level.GetMech<NestingCatLevelMech>().cats;
    const std::span<const int> generatableColorIds = Api().GeneratorMech().GeneratableColorIds();
    // Cats point at the inner vectors, and growth of the outer one would move them; with the room
    // reserved, they stay put.
    _colorIdsOfNests.reserve(cats.size());
    for (const NestingCatLevelMech::Cat& cat : cats) {
        std::vector<int>& colorIds = _colorIdsOfNests.emplace_back();
        for (const std::optional<int> colorId : cat.colorIds)
            colorIds.push_back(colorId ? *colorId : Api().Random().ChooseFromList(generatableColorIds));
        // An outermost cat with no colour in the level is left to the painter, so the colour drawn
        // for it above goes unused. Inner ones are born after the painting and need their drawn
        // colour.
        Api().LoadTileInCell(CreateCat(colorIds, 0, cat.colorIds.front().has_value()), cat.pos);
    }
}

int NestingCatMech::TryPostLoad(Level&) {
    _stock.PostLoad();
    _goal.PostLoad();
    return LevelLoadingResultCode::OK;
}

/// Without a colour it gets one from the painter.
NestingCatTile& NestingCatMech::CreateCat(const std::vector<int>& colorIds, int order, bool hasColor) {
    const int colorId = hasColor ? colorIds[static_cast<std::size_t>(order)] : 0;
    auto& cat = Api().CreateTile<NestingCatTile>(*this, true, hasColor, colorId);
    cat.colorIds = &colorIds;
    cat.order = order;
    _stock.Add(cat);
    return cat;
}

void NestingCatMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    if (hit.IsHypo()) return;
    auto& cat = static_cast<NestingCatTile&>(tile);
    // A nest of three colours has orders 0, 1 and 2: the first two bring out the next cat, and
    // only order 2 is killed here and counted.
    if (cat.HasLastOrder()) {
        KillTile(cat, M3Diff::DEFAULT_TILE_BLOW_TIME);
        _goal.AddOne();
    } else if (cat.fixedCell && cat.movingLockCount == 0) {
        StartBirth(cat);
    }
}

void NestingCatMech::StartBirth(NestingCatTile& cat) {
    BoardCell& fromCell = *cat.fixedCell;
    // Chosen before the exchange, since the search starts from the cell the hit cat is still fixed
    // in.
    BoardCell* swapCell = FindSwapCell(cat);
    NestingCatTile& newborn = CreateCat(*cat.colorIds, cat.order + 1, true);
    Tile* swapTile = swapCell ? swapCell->fixedTile : nullptr;
    Birth& birth = _births.GetItem();
    // Without a swap cell the newborn goes up and comes down in the same cell.
    birth = {newborn, swapTile, &fromCell, swapCell ? swapCell : &fromCell};
    Api().ExchangeOnBoardTile(cat, newborn);
    if (listener) listener->OnNestingCatBirth(cat, newborn);
    Api().KillTile(cat, true);
    Api().HitMech().AddTileHitLock(newborn);
    if (swapTile) Api().HitMech().AddTileHitLock(*swapTile);
    // Held before the tiles are unfixed, so that nothing is spawned into a cell that only looks
    // empty. If both are one cell, its count goes to 2, and FinishBirth takes it down twice.
    HoldCell(*birth.fromCell);
    HoldCell(*birth.toCell);
    Api().UnfixTileFromCell(newborn);
    if (swapTile) Api().UnfixTileFromCell(*swapTile);
    Api().ScheduleAction(SWAP_DURATION, [this, &birth] {
        // Copied first, because fixing tiles and checking matches may start another birth, which
        // could take the released item.
        const Birth finished = birth;
        _births.ReleaseItem(birth);
        FinishBirth(finished);
    });
}

void NestingCatMech::FinishBirth(const Birth& birth) {
    BoardCell &from = *birth.fromCell, &to = *birth.toCell;
    // Either tile may have gone during the swap; the cells are freed all the same.
    if (Tile* newborn = birth.newborn.Get()) {
        if (listener) listener->OnNestingCatBirthFinished(static_cast<NestingCatTile&>(*newborn));
        Api().FixTileInCell(*newborn, to);
    }
    if (Tile* swapTile = birth.swapTile.Get()) Api().FixTileInCell(*swapTile, from);
    Api().OnFixTilesInCellAffected(from);
    Api().OnFixTilesInCellAffected(to);
    FreeCell(from);
    FreeCell(to);
    for (const TileRef& tile : {birth.newborn, birth.swapTile})
        if (Tile* alive = tile.Get()) Api().HitMech().RemoveTileHitLock(*alive);
    // Last, when the tiles are in place and the locks of this birth are gone, so that they do not
    // stand in the way of a match.
    Api().MatchMech().RecheckMatchAtCell(from);
    if (&from != &to) Api().MatchMech().RecheckMatchAtCell(to);
}

void NestingCatMech::HoldCell(BoardCell& cell) {
    Api().AddCellLock(cell);
    ++cell.nestingCatProcessCount;
}

void NestingCatMech::FreeCell(BoardCell& cell) {
    --cell.nestingCatProcessCount; // first, since the release tells robots that wait for the cell
    Api().RemoveCellLock(cell);
}

/// A draw even for a single one; none without any.
BoardCell* NestingCatMech::FindSwapCell(const NestingCatTile& cat) {
    NearCells candidates;
    for (BoardCell* cell : cat.fixedCell->EnumerateAdjCells())
        if (AllowsSwap(cat, *cat.fixedCell, *cell)) candidates.Add(cell);
    if (candidates.Count() == 0) return nullptr;
    // With three candidates the index is 0, 1 or 2.
    const int index = Api().Random().GetInt(static_cast<int>(candidates.Count()));
    return candidates[static_cast<std::size_t>(index)];
}

// The swap must be possible both ways: the cat goes to the new cell, and the tile there, if any,
// comes back.
bool NestingCatMech::AllowsSwap(const NestingCatTile& cat, const BoardCell& from, const BoardCell& to) const {
    if (!to.IsEnabled() || to.tileFixLockCount > 0 || to.tileMovingLockCount > 0 ||
        !Api().IsPosOnCurrentActivePage(to.Pos()) || Api().TestCellTileSlotOccupied(to))
        return false;
    for (const INearbyPosActionStableAffectMech* mech : _stableAffectMechs)
        if (mech->BlocksNearbyPosActionWithCellsStably(from, to)) return false;
    const auto blocks = [this](const Tile& tile, const BoardCell& tileCell, const BoardCell& newCell) {
        return std::ranges::any_of(_temporaryAffectMechs, [&](const INearbyPosActionTemporaryAffectMech* mech) {
            return mech->BlocksNearbyPosActionTemporary(tile, tileCell, newCell);
        });
    };
    if (blocks(cat, from, to) || (to.fixedTile && to.fixedTile->movingLockCount > 0)) return false;
    const Tile* tileToMove = to.fixedTile ? to.fixedTile : &cat; // in an empty cell only the cells matter
    // The same question in the other direction, with the cells exchanged.
    return !blocks(*tileToMove, to, from);
}

} // namespace Quillmont::Match3
