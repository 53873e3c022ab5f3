/*
 * Adds covers, floors and other extras to the draft of a random level. The functions take cells or
 * rectangles from the draft, write them as a block and, where something is to be cleared, add a
 * goal. The layer decides what shares a cell: bushes, foliage, flowers and bubbles take theirs
 * from Content, as the blockers do, while the others use Cover or Floor. Pipes take no cells at
 * all, as they lie on edges.
 */
#include "m3/parts/PartKit.h"

namespace Quillmont::M3Tool {

void AddIce(LevelDraft& draft) {
    AddLeveledElements(draft, draft.TakeCells(ELayer::Cover, 2, 12), MechId::ICE, "elems", 2);
}
void AddChains(LevelDraft& draft) {
    AddLeveledElements(draft, draft.TakeCells(ELayer::Cover, 2, 12), MechId::CHAIN, "elems", 2);
}
void AddBushes(LevelDraft& draft) {
    AddLeveledElements(draft, draft.TakeCells(ELayer::Content, 2, 12), MechId::BUSH, "bushes", 2);
}

void AddFoliage(LevelDraft& draft) {
    // These have no level, so the block lists bare cell numbers.
    AddElements(draft, MechId::FOLIAGE, "elements", ToList(draft.TakeCells(ELayer::Content, 1, 8)));
}

void AddJam(LevelDraft& draft) {
    AddElements(draft, MechId::JAM, "jamCells", ToList(draft.TakeCells(ELayer::Cover, 3, 25)));
}

void AddHollows(LevelDraft& draft) {
    // Not done with AddElements, as that would add a goal and hollows have none.
    draft.AddBlock(MechId::HOLLOW, Object({{"hollowCells", ToList(draft.TakeCells(ELayer::Cover, 3, 25))}}));
}

/// Flowers take the place of tiles; some gifts get theirs by chance.
void AddGifts(LevelDraft& draft) {
    Json gifts = Json::Array();
    // Returns how many cells it was given, so that the flowers can be counted apart from the other
    // gifts. `maxMode` is included, hence the + 1.
    const auto add = [&](const std::vector<int>& cells, int minMode, int maxMode) {
        for (const int cell : cells)
            gifts.Add(Object(
                {{"p", cell}, {"l", draft.random.Range(1, 5)}, {"f", draft.random.Range(minMode, maxMode + 1)}}));
        return static_cast<int>(cells.size());
    };
    // The flowers, with mode 1 or 2, come first because they alone make the goal. Without them the
    // function ends before it takes Cover cells for the gifts of mode 0.
    const int flowerCount = add(draft.TakeCells(ELayer::Content, 1, 8, ELayer::Cover), 1, 2);
    if (flowerCount == 0) return;
    add(draft.TakeCells(ELayer::Cover, 0, 8), 0, 0);
    draft.AddBlock(MechId::GIFT, Object({{"gifts", gifts}}));
    draft.AddGoal(MechId::GIFT, flowerCount);
}

/// Some are there, others fall in.
void AddBubbles(LevelDraft& draft) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, 1, 12);
    // Six bubbles on the board and a draw of 4 make 10. The draw is at least 1, so the goal is
    // always above the number already there.
    const int total = static_cast<int>(cells.size()) + draft.random.Range(1, 10);
    draft.AddBlock(
        MechId::BUBBLE,
        Object({{"maxTotal", total}, {"maxOnBoard", draft.random.Range(0, 15)}, {"bubbles", ToList(cells)}}));
    draft.bubblePercent = draft.random.Range(5, 50);
    draft.AddGoal(MechId::BUBBLE, total);
}

void AddGrass(LevelDraft& draft) {
    const std::vector<int> low = draft.TakeCells(ELayer::Floor, 1, 20);
    const std::vector<int> high = draft.TakeCells(ELayer::Floor, 1, 20);
    draft.AddBlock(MechId::GRASS, Object({{"elements1", ToList(low)}, {"elements2", ToList(high)}}));
    // Both lists share one goal: 8 low cells and 5 high ones make 13.
    draft.AddGoal(MechId::GRASS, static_cast<int>(low.size() + high.size()));
}

namespace {

/// Takes up to `maxCount` rectangles for covers, and lists them as blocks do.
Json TakeCoverRects(LevelDraft& draft, int maxCount, int minSize) {
    Json rects = Json::Array();
    for (int i = draft.random.Range(1, maxCount + 1); i > 0; --i) {
        // The sides are `minSize` to 4 cells long. A rectangle without room is skipped, so the
        // list may be shorter than drawn, or empty.
        const int height = draft.random.Range(minSize, 5), width = draft.random.Range(minSize, 5);
        if (const auto topLeft = draft.TakeRect(ELayer::Cover, height, width))
            rects.Add(Object({{"p", *topLeft}, {"w", width}, {"h", height}}));
    }
    return rects;
}

} // namespace

/// One button in a corner of each blanket, and another one below it where there is room.
void AddBlankets(LevelDraft& draft) {
    const Json blankets = TakeCoverRects(draft, 3, 1);
    Json buttons = Json::Array();
    for (const Json& blanket : blankets.Items()) {
        // A blanket of one row gets one button, and a higher one gets two, at p and at p +
        // colCount. As each has at least one, there are no buttons only when there are no
        // blankets.
        const auto topLeft = blanket["p"].AsInt(), rowCount = std::min<std::int64_t>(blanket["h"].AsInt(), 2);
        for (int row = 0; row < rowCount; ++row)
            buttons.Add(Object({{"p", topLeft + row * draft.colCount}, {"l", draft.random.Range(1, 3)}}));
    }
    if (buttons.Items().empty()) return;
    draft.AddBlock(MechId::BLANKET, Object({{"blankets", blankets}, {"buttons", buttons}}));
    draft.AddGoal(MechId::BLANKET, static_cast<int>(buttons.Items().size()));
}

/// Each comes down after some tiles of a colour.
void AddWallpapers(LevelDraft& draft) {
    const Json wallpapers = TakeCoverRects(draft, 2, 3);
    const int count = static_cast<int>(wallpapers.Items().size());
    if (count == 0) return;
    draft.AddBlock(MechId::WALLPAPER, Object({{"wallpapers", wallpapers}}));
    draft.AddGoal(MechId::WALLPAPER, count);
    // Each wallpaper gets its own special goal, tied to it by its index `i`. The last number is 1
    // for the first and 2 for the second, so the two do not wait for the same tiles.
    for (int i = 0; i < count; ++i)
        draft.AddSpecialGoal(MechId::WALLPAPER, i, MechId::SIMPLE_TILE, draft.random.Range(3, 25), i + 1);
}

void AddPipes(LevelDraft& draft) {
    const GridRect board(0, 0, draft.rowCount, draft.colCount);
    Json pipes = Json::Array();
    // The edges are drawn independently of each other, so the same one can come twice.
    for (int i = draft.random.Range(2, 25); i > 0; --i) pipes.Add(draft.random.Range(0, board.EdgeCount()));
    draft.AddBlock(MechId::PIPE, Object({{"pipes", pipes}}));
}

void AddParquet(LevelDraft& draft) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Floor, 3, 20);
    if (cells.empty()) return;
    draft.AddBlock(MechId::PARQUET, Object({{"parquetCells", ToList(cells)}}));
    // The goal is what the parquet does not cover yet: with 70 enabled cells and 12 taken, 58 are
    // left.
    draft.AddGoal(MechId::PARQUET, draft.EnabledCount() - static_cast<int>(cells.size()));
}

/// Round a rectangle, whatever stands there.
void AddConveyors(LevelDraft& draft) {
    Json conveyors = Json::Array();
    for (int i = draft.random.Range(1, 3); i > 0; --i) {
        const int rows = draft.random.Range(2, 5), cols = draft.random.Range(2, 5);
        const std::optional<int> corner = draft.TakeRect(ELayer::Floor, rows, cols);
        if (!corner) continue;
        Json cells = Json::Array();
        int cell = *corner;
        // Each side leaves its last corner to the next side, so that no cell is listed twice.
        // Three rows and four columns give 3 + 2 + 3 + 2 = 10 cells, and the last step leads back
        // to `corner`, which closes the ring.
        for (const auto& [step, count] : {std::pair(1, cols), std::pair(draft.colCount, rows), std::pair(-1, cols),
                                          std::pair(-draft.colCount, rows)})
            for (int j = 1; j < count; ++j, cell += step) cells.Add(cell);
        conveyors.Add(Object({{"cells", cells}}));
    }
    if (!conveyors.Items().empty()) draft.AddBlock(MechId::CONVEYOR, Object({{"conveyors", conveyors}}));
}

} // namespace Quillmont::M3Tool
