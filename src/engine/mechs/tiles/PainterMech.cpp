/*
 * Gives colours to tiles that were created without one while the level loads. OnTileCreated
 * collects them; once the other mechs are post-loaded, TryPostLoad gathers the colour groups and
 * paints the visible board, then the hidden tiles, then the later pages. Painting draws random
 * colours until the field has no ready match and, if asked, a swap that makes one. A failure on
 * the visible board fails the level, while the other two keep their last attempt. The checks at
 * the end look for boost moves, which make such a swap unnecessary.
 */
#include "engine/mechs/tiles/PainterMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/tiles/PainterLevelMech.h"
#include <deque>
#include <set>

namespace Quillmont::Match3 {

extern const MechKind PAINTER_MECH = MechKindOf<PainterMech>;

/// Tries colours on a copy of a field. The tiles get theirs at the end, whether it worked or not.
class PainterMech::Painting {
public:
    // The places point into _field, so it must be built before them.
    Painting(const PainterMech& mech, const CellSet& fieldCells, std::span<Tile* const> tiles)
        : _mech(mech), _field(mech.Api(), fieldCells) {
        for (Tile* tile : tiles) AddPlace(_places, *tile);
    }
    // The groups are kept by pointer, so the colour drawn last stays in them for PaintLevel to
    // hand to their objects.
    void AddGroups(std::vector<ColorGroup>& groups) {
        for (ColorGroup& group : groups) {
            _groups.push_back({&group, {}});
            for (Tile* tile : group.tiles) AddPlace(_groups.back().places, *tile);
        }
    }

    /// True as soon as a painting has no match that is ready and, when a turn is needed, a swap that makes one.
    bool Paint(int attemptCount, bool needsTurn) {
        bool isAccepted = false;
        for (int attempt = 0; attempt < attemptCount && !isAccepted; ++attempt) {
            for (const Place& place : _places) *place.color = DrawColor();
            // One draw for the whole group. Groups draw independently, so two of them can end up
            // with the same colour.
            for (const Group& group : _groups) group.group->colorId = DrawColor();
            for (const Group& group : _groups)
                for (const Place& place : group.places) *place.color = group.group->colorId;
            isAccepted = !_field.HasMatch() && (!needsTurn || _field.HasSwapMatch());
        }
        // Until here only the copy has changed, so a tile changes colour once, however many
        // attempts it took.
        for (const Place& place : _places) place.tile->ChangeColor(*place.color);
        for (const Group& group : _groups)
            for (const Place& place : group.places) place.tile->ChangeColor(*place.color);
        return isAccepted;
    }

private:
    struct Place {
        Tile* tile;
        int* color;
    };
    struct Group {
        ColorGroup* group;
        std::vector<Place> places;
    };

    int DrawColor() { return _mech.Api().Random().ChooseFromList(_mech._colorIds); }
    void AddPlace(std::vector<Place>& places, Tile& tile) {
        int* color = tile.fixedCell ? _field.FindColor(*tile.fixedCell) : nullptr;
        // A tile outside the field gets a slot of its own: it is coloured but has no say in the
        // match check. The slots are in a deque because it does not move its elements when it
        // grows at the end, and places keep pointers to them.
        places.push_back({&tile, color ? color : &_colorsOutside.emplace_back()});
    }

    const PainterMech& _mech;
    FieldColors _field;
    std::deque<int> _colorsOutside; ///< of tiles that are not in the field
    std::vector<Place> _places;
    std::vector<Group> _groups;
};

void PainterMech::OnTileCreated(Tile& tile) {
    if (_isDone) return;
    // Tiles with a colour from the start, and those that take none, go to the second list, which
    // keeps PaintLaterPages away from them.
    if (tile.isColorType && !tile.hasColor) _tilesToPaint.push_back(&tile);
    else _paintedTiles.push_back(&tile);
}

int PainterMech::TryPostLoad(Level& level) {
    if (!Api().AreOthersPostLoaded(*this)) return LevelLoadingResultCode::NOT_READY;
    const int code = PaintLevel(level);
    _isDone = true;
    _tilesToPaint.clear();
    _paintedTiles.clear();
    _groups.clear();
    return code;
}

int PainterMech::PaintLevel(Level& level) {
    _colorIds = Api().GeneratorMech().GeneratableColorIds();
    if (_colorIds.empty()) {
        // With nothing to draw from, the tiles still get colour 1, so that none is left without a
        // colour when the error is returned.
        for (Tile* tile : _tilesToPaint) {
            tile->hasColor = true;
            tile->ChangeColor(1);
        }
        return LevelLoadingResultCode::COLORS_NOT_DEFINED;
    }
    // Must run while hasColor still tells the tiles coloured by the level from those to be
    // painted.
    GatherColorGroups(level);
    for (Tile* tile : _tilesToPaint) tile->hasColor = true;
    if (!PaintVisibleBoard()) return LevelLoadingResultCode::LEVEL_PAINT_FAILED;
    PaintHiddenTiles();
    PaintLaterPages();
    for (Tile* tile : _tilesToPaint)
        if (auto* mech = Api().FindMech<ITilePaintReactMech>(tile->ParentMechId())) mech->ReactOnTilePainted(*tile);
    for (const ColorGroup& group : _groups)
        if (group.colorId != 0) // what nothing has painted keeps the colour of the level
            for (IColorGroupObject* object : group.objects) object->SetColorIdForColorGroup(group.colorId);
    return LevelLoadingResultCode::OK;
}

// The key is the colour in the level: a tile and an object that both have colour 3 there share a
// group. The reference holds only until the next call, which may add a group and move the others.
PainterMech::ColorGroup& PainterMech::GroupOf(int key) {
    const auto found = std::ranges::find(_groups, key, &ColorGroup::key);
    return found != _groups.end() ? *found : _groups.emplace_back(ColorGroup{key, 0, {}, {}});
}

void PainterMech::GatherColorGroups(Level& level) {
    for (const GridCell pos : level.GetMech<PainterLevelMech>().colorGroupMarkedCells) {
        BoardCell& cell = *Api().GetBoardCell(pos);
        bool hasMember = false;
        if (Tile* tile = cell.fixedTile; tile && tile->isColorType && tile->hasColor && tile->ColorId() != 0) {
            GroupOf(tile->ColorId()).tiles.push_back(tile);
            hasMember = true;
        }
        for (IColorGroupObjectOwnMech* mech : Api().GetMechsOfType<IColorGroupObjectOwnMech>()) {
            IColorGroupObject* object = mech->FindColorGroupObjectAtCell(cell);
            if (!object) continue;
            auto& objects = GroupOf(object->GetColorIdForColorGroup()).objects;
            // An object may be found at several marked cells, but is listed once.
            if (std::ranges::find(objects, object) == objects.end()) objects.push_back(object);
            hasMember = true;
        }
        // One visible member is enough to have all groups painted with the visible board.
        if (hasMember && !Api().CellsHidingTiles().Contains(cell)) _hasVisibleGroups = true;
    }
}

bool PainterMech::PaintVisibleBoard() {
    constexpr int ATTEMPT_COUNT = 100000;
    const std::vector<Tile*>& hiddenTiles = Api().HiddenUncoloredTiles();
    std::vector<Tile*> tiles;
    std::ranges::copy_if(_tilesToPaint, std::back_inserter(tiles),
                         [&](Tile* tile) { return std::ranges::find(hiddenTiles, tile) == hiddenTiles.end(); });
    CellSet fieldCells;
    // Cells that hide their tiles or are locked for matching have no part in the match check.
    for (BoardCell& cell : Api().UnhiddenCells())
        if (!Api().CellsHidingTiles().Contains(cell) && cell.matchingLockCount == 0) fieldCells.Add(cell);
    Painting painting(*this, fieldCells, tiles);
    if (_hasVisibleGroups) painting.AddGroups(_groups);
    // A swap that makes a match is demanded only if no boost already offers a turn.
    return painting.Paint(ATTEMPT_COUNT, !CheckHasUnrelatedTurns(fieldCells));
}

/// They only should not match when they come out, and must make do with the last attempt.
void PainterMech::PaintHiddenTiles() {
    constexpr int ATTEMPT_COUNT = 1000;
    if (Api().HiddenUncoloredTiles().empty()) return;
    CellSet fieldCells;
    for (BoardCell& cell : Api().ActivePageBoardCells())
        if (Api().CellsHidingTiles().Contains(cell)) fieldCells.Add(cell);
    Painting painting(*this, fieldCells, Api().HiddenUncoloredTiles());
    // Groups are painted once, here or with the visible board; a second draw would recolour tiles
    // that have already been checked. If the early return above skips this too, their colour stays
    // 0.
    if (!_hasVisibleGroups) painting.AddGroups(_groups);
    painting.Paint(ATTEMPT_COUNT, false);
}

void PainterMech::PaintLaterPages() {
    constexpr int ATTEMPT_COUNT = 1001;
    const int pageCount = static_cast<int>(Api().ProgressionMech().Pages().size());
    if (pageCount < 2) return;
    // What must not be drawn again: tiles that had their colour from the start, those of the
    // active page, hidden ones and members of groups.
    std::set<const Tile*> done(_paintedTiles.begin(), _paintedTiles.end());
    const auto add = [&done](const auto& tiles) { done.insert(tiles.begin(), tiles.end()); };
    add(Api().GetActivePageTiles());
    add(Api().HiddenUncoloredTiles());
    for (const ColorGroup& group : _groups) add(group.tiles);
    // Page 0 is left out, as the visible board has been painted already.
    for (int page = 1; page < pageCount; ++page) {
        std::vector<Tile*> tiles =
            Api().GetTilesInArea(Api().ProgressionMech().Pages()[static_cast<std::size_t>(page)]);
        std::erase_if(tiles, [&](const Tile* tile) { return done.contains(tile); });
        const CellSet fieldCells = Api().GetCellsOfPage(page);
        // After a failure the tiles keep the last attempt but are not marked as done, so a later
        // page whose area also covers them draws them again.
        if (Painting(*this, fieldCells, tiles).Paint(ATTEMPT_COUNT, !CheckHasUnrelatedTurns(fieldCells))) add(tiles);
    }
}

// --- Moves that need no colours

namespace {

bool IsTileBoost(const Tile* tile) {
    // Relies on the ids from LINE to COLOR_BOMB being those of boosts alone; a mech with an id in
    // between would count as one.
    return tile && tile->ParentMechId() >= MechId::LINE && tile->ParentMechId() <= MechId::COLOR_BOMB;
}
bool IsColorBomb(const Tile& tile) { return tile.ParentMechId() == MechId::COLOR_BOMB; }

} // namespace

bool PainterMech::CheckHasUnrelatedTurns(const CellSet& fieldCells) const {
    return CheckHasBoostTriggerActionTurns(fieldCells) || CheckBoostSwapTriggerTurns(fieldCells, false).tile;
}

/// A double tap does nothing to colour bombs.
bool PainterMech::CheckHasBoostTriggerActionTurns(const CellSet& fieldCells) const {
    for (const BoardCell& cell : fieldCells)
        if (IsTileBoost(cell.fixedTile) && !IsColorBomb(*cell.fixedTile) &&
            Api().BoostTileTriggerActionMech().CheckTriggerPossible(cell))
            return true;
    return false;
}

// There must be a tile in the from cell; the caller has made sure that it is a boost.
bool PainterMech::CheckBoostSwapPossible(const BoardCell& from, const BoardCell* to) const {
    if (!to || (from.IsOnActivePage() && !to->IsOnActivePage())) return false; // nobody swaps with the next page
    if (IsColorBomb(*from.fixedTile)) {
        const Tile *bomb = from.fixedTile, *other = to->fixedTile;
        if (!other) return false;
        // Two colourless tiles make a turn only if they are of one mech: a bomb with another bomb
        // will do, a bomb with some other colourless tile will not.
        if (!bomb->hasColor && !other->hasColor && bomb->ParentMech() != other->ParentMech()) return false;
    }
    return !Api().NearbyPosActionMech().CheckActionWithCellsIsBlockedStably(from, *to);
}

// Without tryFindCombo the first boost that can be swapped is returned, its combo direction
// cleared. With it the search goes on to a boost that has another beside it, and falls back on the
// last swappable one. The tile is null if there is none.
PainterMech::BoostSwapTurn PainterMech::CheckBoostSwapTriggerTurns(const CellSet& fieldCells, bool tryFindCombo) const {
    BoostSwapTurn found;
    for (const BoardCell& cell : fieldCells) {
        if (!IsTileBoost(cell.fixedTile)) continue;
        BoostSwapTurn turn;
        for (std::size_t i = 0; i < turn.directions.size(); ++i) {
            const GridDir dir = GridDir::MAIN_4_DIRS[i];
            const BoardCell* to = cell.GetAdjCell(dir);
            if (!CheckBoostSwapPossible(cell, to)) continue;
            turn.tile = cell.fixedTile;
            turn.directions[i] = true;
            // The first combo direction is kept, in the order of MAIN_4_DIRS, which the directions
            // array follows as well.
            if (turn.comboDirection == GridDir::ZERO && IsTileBoost(to->fixedTile)) turn.comboDirection = dir;
        }
        if (!turn.tile) continue;
        if (!tryFindCombo) turn.comboDirection = GridDir::ZERO;
        if (!tryFindCombo || turn.comboDirection != GridDir::ZERO) return turn;
        found = turn;
    }
    return found;
}

} // namespace Quillmont::Match3
