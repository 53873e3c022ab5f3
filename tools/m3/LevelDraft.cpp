/*
 * Builds a level in pieces and writes it as JSON text. The constructor sets up the board, a
 * generator for each column and the coloured tiles. Callers then take free cells or rectangles for
 * their elements and add blocks, goals and generated tiles, and Write puts the collected parts
 * into one list of blocks. Taken cells are kept by layer, and the Content layer also has a budget
 * that TakeCells and TakeRect share. The random source belongs to the caller, so the order of the
 * calls shapes the level.
 */
#include "m3/LevelDraft.h"
#include "engine/core/GridDir.h"
#include "engine/rules/M3Diff.h"
#include "engine/rules/MechRegistry.h"

namespace Quillmont::M3Tool {

using namespace Match3;
using Base::Json;

namespace {

// The id must be a known one, as the descriptor is used without a test. reqVer is the highest
// version among the readers without a legacy id: 40 and 55, with 60 for a legacy one, give 55.
Json MakeBlock(int mechId, const Json& data) {
    const MechDescriptor& mech = *FindMechById(mechId);
    int version = 0;
    for (const BlockReader& reader : mech.levelData->readers)
        if (reader.legacyBlockId.empty()) version = std::max(version, reader.version);
    return Object({{"id", std::string(mech.name)}, {"reqVer", version}, {"data", data.Write()}});
}

} // namespace

Json Object(std::initializer_list<std::pair<const char*, Json>> members) {
    Json made = Json::Object();
    for (const auto& [key, value] : members) made.Set(key, value);
    return made;
}

// Content may fill a third of the board, 27 cells of 9 by 9.
LevelDraft::LevelDraft(int rows, int cols, int colorCount, int holePercent, Base::Random& levelRandom)
    : rowCount(rows), colCount(cols), random(levelRandom), _contentLeft(rows * cols / 3) {
    // The top row gets no holes: the generators are set up by its columns, and BottomCells needs
    // an enabled cell in each column to stop at.
    for (int i = 0; i < rows * cols; ++i) _isEnabled.push_back(i < cols || random.Range(0, 100) >= holePercent);
    for (std::vector<bool>& layer : _isTaken) layer.resize(_isEnabled.size());
    for (int col = 0; col < cols; ++col) AddGenerator(col, GridDir::DOWN);
    for (int color = 1; color <= colorCount; ++color) {
        _colors.Add(color);
        AddGeneratedTile(MechId::SIMPLE_TILE, color, 1);
    }
}

bool LevelDraft::IsFree(ELayer layer, int index) const {
    const auto i = static_cast<std::size_t>(index);
    // The top row is not free on any layer, so no element is placed in the generators' cells.
    return index >= colCount && _isEnabled[i] && !_isTaken[static_cast<std::size_t>(layer)][i];
}

// May give fewer cells than asked for, even none: if 8 are drawn, 5 are left in the budget and 40
// are free, it gives 5. With a second layer a cell must be free in both and is taken in both.
std::vector<int> LevelDraft::TakeCells(ELayer layer, int from, int to, std::optional<ELayer> otherLayer) {
    int count = random.Range(from, to);
    if (layer == ELayer::Content) count = std::min(count, _contentLeft);
    std::vector<int> cells;
    for (int i = 0; i < rowCount * colCount; ++i)
        if (IsFree(layer, i) && (!otherLayer || IsFree(*otherLayer, i))) cells.push_back(i);
    random.Shuffle(cells);
    cells.resize(std::min(cells.size(), static_cast<std::size_t>(count)));
    for (const int cell : cells) {
        Take(layer, cell);
        if (otherLayer) Take(*otherLayer, cell);
    }
    if (layer == ELayer::Content) _contentLeft -= static_cast<int>(cells.size());
    return cells;
}

std::optional<int> LevelDraft::TakeRect(ELayer layer, int rows, int cols) {
    if (layer == ELayer::Content && rows * cols > _contentLeft) return {};
    const auto visit = [&](int topLeft, auto test) {
        // Turns i into a cell of the rectangle. For 2 by 2 at cell 10 with 9 columns, i from 0 to
        // 3 gives 10, 11, 19 and 20.
        for (int i = 0; i < rows * cols; ++i)
            if (!test(topLeft + i / cols * colCount + i % cols)) return false;
        return true;
    };
    std::vector<int> places;
    // Starts at row 1 because IsFree refuses the top row anyway.
    for (int row = 1; row + rows <= rowCount; ++row)
        for (int col = 0; col + cols <= colCount; ++col)
            if (visit(row * colCount + col, [&](int cell) { return IsFree(layer, cell); }))
                places.push_back(row * colCount + col);
    if (places.empty()) return {};
    const int place = places[static_cast<std::size_t>(random.Next() % places.size())];
    // Goes over the same cells again, now to take them; returning true keeps the walk from
    // stopping early.
    visit(place, [&](int cell) {
        Take(layer, cell);
        return true;
    });
    if (layer == ELayer::Content) _contentLeft -= rows * cols;
    return place;
}

std::vector<int> LevelDraft::BottomCells() const {
    std::vector<int> cells;
    for (int col = 0; col < colCount; ++col) {
        // Climbs from the last row past the holes and ends in the top row at the latest, since
        // that has none.
        int cell = (rowCount - 1) * colCount + col;
        while (!_isEnabled[static_cast<std::size_t>(cell)]) cell -= colCount;
        cells.push_back(cell);
    }
    return cells;
}

void LevelDraft::AddBlock(int mechId, const Json& data) { _blocks.Add(MakeBlock(mechId, data)); }

void LevelDraft::AddGoal(int mechId, int count, int subId, int mode) {
    _goals.Add(Object({{"dmi", MechId::GOAL}, {"smi", mechId}, {"c", count}, {"si", subId}, {"a", mode}}));
}

// Unlike AddGoal, this names another mech as the destination, with its own sub id, and writes no
// mode.
void LevelDraft::AddSpecialGoal(int destMechId, int destSubId, int mechId, int count, int subId) {
    _goals.Add(Object({{"dmi", destMechId}, {"dsi", destSubId}, {"smi", mechId}, {"c", count}, {"si", subId}}));
}

void LevelDraft::AddGeneratedTile(int mechId, int subId, float weight) {
    // Tiles and weights are two lists matched by position, so they must grow together.
    _tiles.Add(Object({{"m", mechId}, {"t", subId}}));
    _weights.Add(weight);
}

/// From top to bottom; the last one ends with the board.
Json LevelDraft::Pages() const {
    constexpr int PAGE_ROW_COUNT = M3Diff::PROGRESSION_PAGE_ROW_COUNT;
    Json pages = Json::Array();
    // A board with no more rows than a page still gets one page. If a page had 9 rows, a board of
    // 20 would get pages at 0, 9 and 11, the last one moved up from 18 by the clamp.
    for (int row = 0; row == 0 || row < rowCount; row += PAGE_ROW_COUNT)
        pages.Add(Object({{"row", std::clamp(row, 0, std::max(rowCount - PAGE_ROW_COUNT, 0))}, {"col", 0}}));
    return pages;
}

std::string LevelDraft::Write() const {
    Json cells = Json::Array(), blocks = Json::Array();
    // Holes are written by leaving their index out of the list.
    for (int i = 0; i < rowCount * colCount; ++i)
        if (_isEnabled[static_cast<std::size_t>(i)]) cells.Add(i);
    const Json props = Object({{"w", _weights}, {"bp", bubblePercent * 0.01}});
    const Json usuals = Object({{"layouts", _generators}, {"props", props}});
    blocks.Add(MakeBlock(MechId::BOARD, Object({{"rowCount", rowCount}, {"colCount", colCount}, {"cells", cells}})));
    const Json pages = Pages();
    blocks.Add(
        MakeBlock(MechId::PROGRESSION, Object({{"pages", pages}, {"single", pages.Items().size() == 1 ? 1 : 0}})));
    blocks.Add(MakeBlock(MechId::TURN, Object({{"count", turnCount}})));
    blocks.Add(MakeBlock(MechId::GENERATOR, Object({{"colors", _colors}, {"tiles", _tiles}, {"usuals", usuals}})));
    blocks.Add(MakeBlock(MechId::GOAL, Object({{"goals", _goals}})));
    // The callers' blocks follow the basic ones, in the order in which they were added.
    for (const Json& block : _blocks.Items()) blocks.Add(block);
    return Object({{"project", std::string(M3Diff::PROJECT_NAME)},
                   {"buildVer", M3Diff::VERSION},
                   {"buildMinorVer", M3Diff::MINOR_VERSION},
                   {"buildCoreVer", M3Diff::CORE_VERSION},
                   {"blocks", blocks}})
        .Write();
}

} // namespace Quillmont::M3Tool
