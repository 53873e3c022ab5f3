#include "m3/LevelParts.h"
#include "engine/core/GridRect.h"
#include "engine/rules/M3Diff.h"
#include "engine/rules/MechId.h"

namespace Quillmont::M3Tool {
namespace {

using namespace Match3;
using Base::Json;
using M3Diff::COLOR_COUNT;

/// Elements with a level of their own, as their blocks list them.
Json ToLeveledElements(LevelDraft& draft, const std::vector<int>& cells, int levelCount) {
    Json elements = Json::Array();
    for (const int cell : cells) elements.Add(Object({{"p", cell}, {"l", draft.random.Range(1, levelCount + 1)}}));
    return elements;
}

Json ToList(const std::vector<int>& cells) {
    Json list = Json::Array();
    for (const int cell : cells) list.Add(cell);
    return list;
}

/// A colour that every random level has.
int ChooseColor(LevelDraft& draft) { return draft.random.Range(1, 4); }

/// Element tiles: some lie there, others of the kind `generatedSubId` may fall in, and the goal asks for all of them.
void AddElementTiles(LevelDraft& draft, int mechId, const char* key, int levelCount, int generatedSubId) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, draft.random.Range(1, 9));
    const int generated = draft.random.Range(cells.empty() ? 1 : 0, 6);
    const int total = static_cast<int>(cells.size()) + generated;
    draft.AddBlock(mechId, Object({{"maxTotal", total},
                                   {"maxOnBoard", draft.random.Range(0, 12)},
                                   {key, ToLeveledElements(draft, cells, levelCount)}}));
    if (generated > 0) draft.AddGeneratedTile(mechId, generatedSubId, 0.3f);
    draft.AddGoal(mechId, total);
}

/// Of kinds that generators make one of for each level.
void AddElementTiles(LevelDraft& draft, int mechId, const char* key, int levelCount) {
    AddElementTiles(draft, mechId, key, levelCount, draft.random.Range(1, levelCount + 1));
}

void AddCookies(LevelDraft& draft) { AddElementTiles(draft, MechId::COOKIE, "cookies", 2); }
void AddCoffee(LevelDraft& draft) { AddElementTiles(draft, MechId::COFFEE, "cups", 3); }
void AddCoconuts(LevelDraft& draft) { AddElementTiles(draft, MechId::COCONUT, "coconuts", 3); }
void AddFilmReels(LevelDraft& draft) { AddElementTiles(draft, MechId::FILM_REEL, "reels", 3); }
void AddJellies(LevelDraft& draft) {
    AddElementTiles(draft, MechId::JELLY, "jellies", 2, ChooseColor(draft) + draft.random.Range(0, 2) * COLOR_COUNT);
}
void AddBobbins(LevelDraft& draft) {
    AddElementTiles(draft, MechId::BOBBIN, "bobbins", 4,
                    ChooseColor(draft) + draft.random.Range(0, 3) * COLOR_COUNT + 1);
}
void AddSnowGlobes(LevelDraft& draft) {
    AddElementTiles(draft, MechId::SNOW_GLOBE, "globes", 3, draft.random.Range(1, 10));
}

void AddLollipops(LevelDraft& draft) {
    constexpr int PLAIN = -1;
    Json lollipops = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, draft.random.Range(2, 10)))
        lollipops.Add(Object({{"p", cell}, {"c", draft.random.Range(PLAIN, 1)}}));
    const int total = static_cast<int>(lollipops.Items().size()) + draft.random.Range(1, 5);
    draft.AddBlock(MechId::LOLLIPOP, Object({{"maxTotal", total}, {"lollipops", lollipops}}));
    draft.AddGeneratedTile(MechId::LOLLIPOP, 0, 0.3f);
    draft.AddGoal(MechId::LOLLIPOP, total);
}

/// Some hold a ring, others may get one, and the goal asks for no more than that.
void AddCaskets(LevelDraft& draft) {
    int ringCount = 0;
    Json caskets = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, draft.random.Range(2, 10))) {
        const int ringMode = caskets.Items().empty() ? 1 : draft.random.Range(0, 3);
        ringCount += ringMode > 0;
        caskets.Add(Object({{"p", cell}, {"l", draft.random.Range(1, 4)}, {"r", ringMode}}));
    }
    if (ringCount == 0) return;
    draft.AddBlock(MechId::CASKET, Object({{"caskets", caskets}}));
    draft.AddGoal(MechId::CASKET, draft.random.Range(1, ringCount + 1));
}

void AddNestingCats(LevelDraft& draft) {
    Json cats = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, draft.random.Range(1, 7))) {
        Json colors = Json::Array();
        colors.Add(0);
        for (int i = draft.random.Range(0, 4); i > 0; --i) colors.Add(draft.random.Range(0, 4));
        cats.Add(Object({{"p", cell}, {"clrs", colors}}));
    }
    if (cats.Items().empty()) return;
    draft.AddBlock(MechId::NESTING_CAT, Object({{"cats", cats}}));
    draft.AddGoal(MechId::NESTING_CAT, static_cast<int>(cats.Items().size()));
}

/// One generator at least, and a goal for those that are there and some more.
void AddKites(LevelDraft& draft) {
    const std::vector<int> generatorCells = draft.TakeCells(ELayer::Content, draft.random.Range(1, 5));
    if (generatorCells.empty()) return;
    Json kites = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, draft.random.Range(0, 5))) kites.Add(Object({{"p", cell}}));
    const Json generators = Object({{"pos", ToList(generatorCells)}, {"prob", 0.5}});
    draft.AddBlock(MechId::KITE,
                   Object({{"maxOnBoard", draft.random.Range(0, 6)}, {"kites", kites}, {"generators", generators}}));
    draft.AddGoal(MechId::KITE, static_cast<int>(kites.Items().size()) + draft.random.Range(1, 6));
}

/// The water rises from somewhere in the board, and tiles come in from below, too.
void AddWater(LevelDraft& draft) {
    const int row = draft.random.Range(2, draft.rowCount), color = ChooseColor(draft);
    Json tiles = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, draft.random.Range(1, 6)))
        tiles.Add(
            Object({{"p", cell}, {"d", GridDir(draft.random.Range(0, 3) == 0 ? GridDir::DOWN : GridDir::UP).Id()}}));
    draft.AddBlock(MechId::WATER, Object({{"maxCansOnBoard", draft.random.Range(1, 5)},
                                          {"maxSpongesOnBoard", draft.random.Range(0, 3)},
                                          {"row", row},
                                          {"tiles", tiles}}));
    for (const int cell : draft.BottomCells()) draft.AddGenerator(cell, GridDir::UP);
    draft.AddGeneratedTile(MechId::WATER, color, 0.4f);
    draft.AddGeneratedTile(MechId::WATER, color + COLOR_COUNT, 0.2f);
    draft.AddGoal(MechId::WATER, draft.random.Range(1, row + 1), GridDir::UP);
}

void AddBoxes(LevelDraft& draft) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, draft.random.Range(2, 15));
    if (cells.empty()) return;
    draft.AddBlock(MechId::BOX, Object({{"boxes", ToLeveledElements(draft, cells, 3)}}));
    draft.AddGoal(MechId::BOX, static_cast<int>(cells.size()));
}

/// Covers and plants with a level of their own, and a goal for all of them.
void AddLeveledCells(LevelDraft& draft, ELayer layer, int mechId, const char* key, int levelCount) {
    const std::vector<int> cells = draft.TakeCells(layer, draft.random.Range(2, 12));
    if (cells.empty()) return;
    draft.AddBlock(mechId, Object({{key, ToLeveledElements(draft, cells, levelCount)}}));
    draft.AddGoal(mechId, static_cast<int>(cells.size()));
}

void AddIce(LevelDraft& draft) { AddLeveledCells(draft, ELayer::Cover, MechId::ICE, "elems", 2); }
void AddChains(LevelDraft& draft) { AddLeveledCells(draft, ELayer::Cover, MechId::CHAIN, "elems", 2); }
void AddBushes(LevelDraft& draft) { AddLeveledCells(draft, ELayer::Content, MechId::BUSH, "bushes", 2); }

void AddFoliage(LevelDraft& draft) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, draft.random.Range(1, 8));
    if (cells.empty()) return;
    draft.AddBlock(MechId::FOLIAGE, Object({{"elements", ToList(cells)}}));
    draft.AddGoal(MechId::FOLIAGE, static_cast<int>(cells.size()));
}

void AddJam(LevelDraft& draft) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Cover, draft.random.Range(3, 25));
    if (cells.empty()) return;
    draft.AddBlock(MechId::JAM, Object({{"jamCells", ToList(cells)}}));
    draft.AddGoal(MechId::JAM, static_cast<int>(cells.size()));
}

void AddHollows(LevelDraft& draft) {
    draft.AddBlock(MechId::HOLLOW,
                   Object({{"hollowCells", ToList(draft.TakeCells(ELayer::Cover, draft.random.Range(3, 25)))}}));
}

/// Flowers take the place of tiles; some gifts get theirs by chance.
void AddGifts(LevelDraft& draft) {
    Json gifts = Json::Array();
    const auto add = [&](const std::vector<int>& cells, int minMode, int maxMode) {
        for (const int cell : cells)
            gifts.Add(Object(
                {{"p", cell}, {"l", draft.random.Range(1, 5)}, {"f", draft.random.Range(minMode, maxMode + 1)}}));
        return static_cast<int>(cells.size());
    };
    const int flowerCount = add(draft.TakeCells(ELayer::Content, draft.random.Range(1, 8), ELayer::Cover), 1, 2);
    if (flowerCount == 0) return;
    add(draft.TakeCells(ELayer::Cover, draft.random.Range(0, 8)), 0, 0);
    draft.AddBlock(MechId::GIFT, Object({{"gifts", gifts}}));
    draft.AddGoal(MechId::GIFT, flowerCount);
}

/// Some are there, others fall in.
void AddBubbles(LevelDraft& draft) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, draft.random.Range(1, 12));
    const int total = static_cast<int>(cells.size()) + draft.random.Range(1, 10);
    draft.AddBlock(
        MechId::BUBBLE,
        Object({{"maxTotal", total}, {"maxOnBoard", draft.random.Range(0, 15)}, {"bubbles", ToList(cells)}}));
    draft.bubblePercent = draft.random.Range(5, 50);
    draft.AddGoal(MechId::BUBBLE, total);
}

void AddGrass(LevelDraft& draft) {
    const std::vector<int> low = draft.TakeCells(ELayer::Floor, draft.random.Range(1, 20));
    const std::vector<int> high = draft.TakeCells(ELayer::Floor, draft.random.Range(1, 20));
    draft.AddBlock(MechId::GRASS, Object({{"elements1", ToList(low)}, {"elements2", ToList(high)}}));
    draft.AddGoal(MechId::GRASS, static_cast<int>(low.size() + high.size()));
}

/// Takes up to `maxCount` rectangles for covers, and lists them as blocks do.
Json TakeCoverRects(LevelDraft& draft, int maxCount, int minSize) {
    Json rects = Json::Array();
    for (int i = draft.random.Range(1, maxCount + 1); i > 0; --i) {
        const int height = draft.random.Range(minSize, 5), width = draft.random.Range(minSize, 5);
        if (const auto topLeft = draft.TakeRect(ELayer::Cover, height, width))
            rects.Add(Object({{"p", *topLeft}, {"w", width}, {"h", height}}));
    }
    return rects;
}

/// One button in a corner of each blanket, and another one below it where there is room.
void AddBlankets(LevelDraft& draft) {
    const Json blankets = TakeCoverRects(draft, 3, 1);
    Json buttons = Json::Array();
    for (const Json& blanket : blankets.Items()) {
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
    for (int i = 0; i < count; ++i)
        draft.AddSpecialGoal(MechId::WALLPAPER, i, MechId::SIMPLE_TILE, draft.random.Range(3, 25), i + 1);
}

void AddPipes(LevelDraft& draft) {
    const GridRect board(0, 0, draft.rowCount, draft.colCount);
    Json pipes = Json::Array();
    for (int i = draft.random.Range(2, 25); i > 0; --i) pipes.Add(draft.random.Range(0, board.EdgeCount()));
    draft.AddBlock(MechId::PIPE, Object({{"pipes", pipes}}));
}

void AddParquet(LevelDraft& draft) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Floor, draft.random.Range(3, 20));
    if (cells.empty()) return;
    draft.AddBlock(MechId::PARQUET, Object({{"parquetCells", ToList(cells)}}));
    draft.AddGoal(MechId::PARQUET, draft.EnabledCount() - static_cast<int>(cells.size()));
}

void AddCameras(LevelDraft& draft) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, draft.random.Range(1, 5));
    if (cells.empty()) return;
    draft.AddBlock(MechId::CAMERA, Object({{"cameras", ToList(cells)}}));
    draft.AddGoal(MechId::CAMERA, draft.random.Range(3, 13));
}

void AddKeys(LevelDraft& draft) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, draft.random.Range(1, 4));
    const int total = static_cast<int>(cells.size()) + draft.random.Range(1, 3);
    draft.AddBlock(MechId::KEY, Object({{"maxTotal", total},
                                        {"maxOnBoard", draft.random.Range(0, 4)},
                                        {"tiles", ToList(cells)},
                                        {"receivers", ToList(draft.BottomCells())}}));
    draft.AddGeneratedTile(MechId::KEY, 1, 0.2f);
    draft.AddGoal(MechId::KEY, total);
}

void AddCoins(LevelDraft& draft) {
    constexpr int COLLECT = 2;
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, draft.random.Range(3, 12));
    draft.AddBlock(MechId::COIN, Object({{"maxOnBoard", draft.random.Range(5, 15)}, {"coins", ToList(cells)}}));
    draft.AddGeneratedTile(MechId::COIN, 1, 0.5f);
    draft.AddGoal(MechId::COIN, 1, 0, COLLECT);
}

/// Objects of two by two cells. `describe` gives one its keys.
template<class Describe>
Json TakeSquareObjects(LevelDraft& draft, Describe describe) {
    Json objects = Json::Array();
    for (int i = draft.random.Range(1, 4); i > 0; --i)
        if (const std::optional<int> cell = draft.TakeRect(ELayer::Content, 2, 2)) objects.Add(describe(*cell));
    return objects;
}

/// Tiles that fly to receivers: there may be as many as these take. Makes the goal ask for `goalCount`.
void AddTransfer(LevelDraft& draft, int mechId, int subId, int capacity, int goalCount, const char* tileKey,
                 Json data) {
    Json tiles = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, draft.random.Range(0, std::min(capacity, 5))))
        tiles.Add(mechId == MechId::AQUARIUM ? Json(cell) : Object({{"p", cell}}));
    data.Set(tileKey, tiles);
    draft.AddBlock(mechId, data);
    draft.AddGeneratedTile(mechId, subId, 0.4f);
    draft.AddGoal(mechId, goalCount);
}

void AddFlowerPots(LevelDraft& draft) {
    Json shelves = Json::Array();
    int slotCount = 0;
    for (int i = draft.random.Range(1, 4); i > 0; --i) {
        const int length = draft.random.Range(1, 4);
        const std::optional<int> cell = draft.TakeRect(ELayer::Content, 1, length);
        if (!cell) continue;
        shelves.Add(Object({{"p1", *cell}, {"p2", *cell + length - 1}, {"g", draft.random.Range(0, 3)}}));
        slotCount += length;
    }
    if (slotCount == 0) return;
    const int shelfCount = static_cast<int>(shelves.Items().size());
    AddTransfer(draft, MechId::FLOWER_POT, ChooseColor(draft), slotCount, shelfCount, "pots",
                Object({{"maxPotOnBoard", draft.random.Range(0, 6)}, {"shelves", shelves}}));
}

void AddBooks(LevelDraft& draft) {
    constexpr int SLOT_COUNT = 6, FULL = 4;
    int capacity = 0;
    const Json bookcases = TakeSquareObjects(draft, [&](int cell) {
        const int bookCount = draft.random.Range(0, FULL);
        capacity += SLOT_COUNT - bookCount;
        return Object({{"p1", cell}, {"p2", cell + draft.colCount + 1}, {"c", bookCount}});
    });
    if (capacity == 0) return;
    AddTransfer(draft, MechId::BOOK, ChooseColor(draft), capacity, capacity, "books",
                Object({{"maxBookOnBoard", draft.random.Range(0, 6)}, {"bookcases", bookcases}}));
}

void AddAquariums(LevelDraft& draft) {
    int capacity = 0;
    const Json aquariums = TakeSquareObjects(draft, [&](int cell) {
        const int counter = draft.random.Range(1, 6);
        capacity += counter;
        return Object({{"p", cell}, {"c", counter}, {"g", draft.random.Range(0, 3)}});
    });
    if (capacity == 0) return;
    AddTransfer(draft, MechId::AQUARIUM, 1, capacity, capacity, "fishFoods",
                Object({{"maxFishFoodOnBoard", draft.random.Range(0, 6)}, {"aquariums", aquariums}}));
}

void AddTvs(LevelDraft& draft) {
    const Json tvs = TakeSquareObjects(draft, [&](int cell) {
        return Object(
            {{"p", cell}, {"m", MechId::SIMPLE_TILE}, {"t", ChooseColor(draft)}, {"c", draft.random.Range(1, 8)}});
    });
    if (tvs.Items().empty()) return;
    draft.AddBlock(MechId::TV, Object({{"tvs", tvs}}));
    draft.AddGoal(MechId::TV, static_cast<int>(tvs.Items().size()));
}

/// Over the tiles, and scissors to cut them with.
void AddTickets(LevelDraft& draft) {
    Json tapes = Json::Array();
    int ticketCount = 0;
    for (int i = draft.random.Range(1, 4); i > 0; --i) {
        const int length = draft.random.Range(2, 5);
        const std::optional<int> cell = draft.TakeRect(ELayer::Cover, 1, length);
        if (!cell) continue;
        tapes.Add(Object({{"p1", *cell}, {"p2", *cell + length - 1}, {"g", draft.random.Range(0, 3)}}));
        ticketCount += length;
    }
    if (ticketCount == 0) return;
    const int lineCount = ticketCount - static_cast<int>(tapes.Items().size());
    AddTransfer(draft, MechId::TICKET, ChooseColor(draft), lineCount, ticketCount, "scissorsList",
                Object({{"maxScissorsOnBoard", draft.random.Range(0, 6)}, {"ticketTapes", tapes}}));
}

/// A road goes straight through what stands there.
void AddRobots(LevelDraft& draft) {
    constexpr int NO_END = 100;
    Json roads = Json::Array();
    for (int i = draft.random.Range(1, 4); i > 0; --i) {
        const int length = draft.random.Range(2, 5);
        const std::optional<int> cell = draft.TakeRect(ELayer::Content, 1, length);
        if (!cell) continue;
        Json cells = Json::Array();
        for (int j = 0; j < length; ++j) cells.Add(*cell + j);
        roads.Add(Object({{"c", cells}}));
    }
    if (roads.Items().empty()) return;
    const int robotCount = static_cast<int>(roads.Items().size());
    AddTransfer(draft, MechId::ROBOT, ChooseColor(draft), NO_END, robotCount, "batteries",
                Object({{"maxBatteryOnBoard", draft.random.Range(0, 6)}, {"roads", roads}}));
}

/// Beside the lollipops that they are full of.
void AddLollipopBoxes(LevelDraft& draft) {
    constexpr int BOX_CAPACITY = 3, PLAIN = -1;
    Json boxes = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, draft.random.Range(1, 8))) {
        Json colors = Json::Array();
        for (int i = draft.random.Range(1, BOX_CAPACITY + 1); i > 0; --i) colors.Add(draft.random.Range(PLAIN, 4));
        boxes.Add(Object({{"p", cell}, {"l", draft.random.Range(1, 4)}, {"ic", colors}}));
    }
    if (boxes.Items().empty()) return;
    draft.AddBlock(MechId::LOLLIPOP, Json::Object());
    draft.AddBlock(MechId::LOLLIPOP_BOX, Object({{"boxes", boxes}}));
    draft.AddGoal(MechId::LOLLIPOP_BOX, static_cast<int>(boxes.Items().size()));
}

void AddDonutBoxes(LevelDraft& draft) {
    constexpr int DONUTS_IN_BOX = 9;
    const Json boxes = TakeSquareObjects(draft, [&](int cell) {
        return Object({{"p", cell}, {"l", draft.random.Range(1, 4)}});
    });
    const std::vector<int> donuts = draft.TakeCells(ELayer::Content, draft.random.Range(1, 4));
    const int total = static_cast<int>(boxes.Items().size()) * DONUTS_IN_BOX + static_cast<int>(donuts.size()) + 2;
    draft.AddBlock(MechId::DONUT_BOX, Object({{"boxes", boxes},
                                              {"maxTotal", total},
                                              {"maxOnBoard", draft.random.Range(0, 6)},
                                              {"donuts", ToList(donuts)}}));
    draft.AddGeneratedTile(MechId::DONUT_BOX, 1, 0.2f);
    draft.AddGoal(MechId::DONUT_BOX, total);
}

void AddSafes(LevelDraft& draft) {
    const Json safes = TakeSquareObjects(draft, [&](int cell) {
        return Object({{"p", cell}, {"l", draft.random.Range(1, 6)}});
    });
    if (safes.Items().empty()) return;
    draft.AddBlock(MechId::SAFE, Object({{"safes", safes}}));
    draft.AddGoal(MechId::SAFE, static_cast<int>(safes.Items().size()));
}

void AddIceCream(LevelDraft& draft) {
    int socketCount = 0;
    const Json stands = TakeSquareObjects(draft, [&](int cell) {
        Json colors = Json::Array();
        for (int i = draft.random.Range(4, 7); i > 0; --i, ++socketCount) colors.Add(draft.random.Range(0, 4));
        return Object({{"p", cell}, {"clrs", colors}});
    });
    if (socketCount == 0) return;
    draft.AddBlock(MechId::ICE_CREAM, Object({{"stands", stands}}));
    draft.AddGoal(MechId::ICE_CREAM, socketCount);
}

/// Straight objects, each with a length and the way it lies from its head on.
Json TakeRollingObjects(LevelDraft& draft, const char* lookKey) {
    constexpr int RIGHT = 1, DOWN = 2, LEFT = 3, UP = 4;
    Json objects = Json::Array();
    for (int i = draft.random.Range(1, 4); i > 0; --i) {
        const int length = draft.random.Range(2, 6);
        const bool liesAcross = draft.random.Range(0, 2) == 1, isTurned = draft.random.Range(0, 2) == 1;
        const std::optional<int> first =
            draft.TakeRect(ELayer::Content, liesAcross ? 1 : length, liesAcross ? length : 1);
        if (!first) continue;
        const int last = *first + (length - 1) * (liesAcross ? 1 : draft.colCount);
        const int dir = liesAcross ? (isTurned ? LEFT : RIGHT) : (isTurned ? UP : DOWN);
        objects.Add(
            Object({{"p", isTurned ? last : *first}, {"d", dir}, {"l", length}, {lookKey, draft.random.Range(0, 4)}}));
    }
    return objects;
}

void AddRollingObjects(LevelDraft& draft, int mechId, const char* key, const char* lookKey) {
    const Json objects = TakeRollingObjects(draft, lookKey);
    if (objects.Items().empty()) return;
    draft.AddBlock(mechId, Object({{key, objects}}));
    draft.AddGoal(mechId, static_cast<int>(objects.Items().size()));
}
void AddRulers(LevelDraft& draft) { AddRollingObjects(draft, MechId::RULER, "rulers", "v"); }
void AddTowels(LevelDraft& draft) { AddRollingObjects(draft, MechId::TOWEL, "towels", "c"); }

/// Chains that go around two rows of cells. `describe` gives each cell its keys, by its place in the chain.
template<class Describe>
Json TakeChains(LevelDraft& draft, const char* key, Describe describe) {
    Json chains = Json::Array();
    for (int i = draft.random.Range(1, 4); i > 0; --i) {
        const int colCount = draft.random.Range(1, 4);
        const std::optional<int> first = draft.TakeRect(ELayer::Content, 2, colCount);
        if (!first) continue;
        Json cells = Json::Array();
        for (int place = 0; place < 2 * colCount; ++place)
            cells.Add(describe(place,
                               place < colCount ? *first + place : *first + draft.colCount + 2 * colCount - 1 - place));
        chains.Add(Object({{key, cells}, {"c", 1}}));
    }
    return chains;
}

void AddLianas(LevelDraft& draft) {
    const Json lianas = TakeChains(draft, "f", [&](int, int cell) {
        return Object({{"p", cell}, {"l", draft.random.Range(1, 4)}});
    });
    if (lianas.Items().empty()) return;
    draft.AddBlock(MechId::LIANA, Object({{"lianas", lianas}}));
    draft.AddGoal(MechId::LIANA, static_cast<int>(lianas.Items().size()));
}

void AddBulbs(LevelDraft& draft) {
    int darkCount = 0;
    const Json stands = TakeChains(draft, "s", [&](int place, int cell) {
        const int lightIsOn = place == 0 ? 0 : draft.random.Range(0, 2);
        darkCount += 1 - lightIsOn;
        return Object({{"p", cell}, {"l", lightIsOn}});
    });
    if (darkCount == 0) return;
    draft.AddBlock(MechId::BULB, Object({{"stands", stands}}));
    draft.AddGoal(MechId::BULB, darkCount);
}

/// They may not lie half under a cover.
const std::vector<int> WIDE_OBJECTS = {MechId::AQUARIUM,   MechId::BOOK,      MechId::BULB,  MechId::DONUT_BOX,
                                       MechId::FLOWER_POT, MechId::ICE_CREAM, MechId::LIANA, MechId::RULER,
                                       MechId::SAFE,       MechId::TICKET,    MechId::TOWEL, MechId::TV};

/// Cells with a number of hits each, all of which the goal asks for.
void AddSolidElements(LevelDraft& draft, int mechId, const char* key, int levelCount, int goalMode = 0) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, draft.random.Range(1, 8));
    if (cells.empty()) return;
    draft.AddBlock(mechId, Object({{key, ToLeveledElements(draft, cells, levelCount)}}));
    draft.AddGoal(mechId, static_cast<int>(cells.size()), 0, goalMode);
}
void AddSculpts(LevelDraft& draft) {
    constexpr int ALL = 1;
    AddSolidElements(draft, MechId::SCULPT, "sculpts", 3, ALL);
}
void AddPopcorn(LevelDraft& draft) { AddSolidElements(draft, MechId::POPCORN, "popcorns", 3); }
void AddIceBlocks(LevelDraft& draft) { AddSolidElements(draft, MechId::ICE_BLOCK, "elems", 2); }

/// Beside the grass that they bring.
void AddGrassSacks(LevelDraft& draft) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, draft.random.Range(1, 5));
    if (cells.empty()) return;
    AddGrass(draft);
    draft.AddBlock(MechId::GRASS_SACK, Object({{"sacks", ToLeveledElements(draft, cells, 3)}}));
}

void AddHydrants(LevelDraft& draft) {
    Json hydrants = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, draft.random.Range(1, 4))) {
        Json outlets = Json::Array();
        const int first = draft.random.Range(1, 5);
        for (int dir = first; dir < 5; ++dir) outlets.Add(dir);
        hydrants.Add(Object({{"p", cell}, {"od", outlets}}));
    }
    draft.AddBlock(MechId::HYDRANT, Object({{"hydrants", hydrants}}));
}

void AddColorBoxes(LevelDraft& draft) {
    Json boxes = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, draft.random.Range(2, 12)))
        boxes.Add(Object({{"p", cell}, {"l", draft.random.Range(1, 4)}, {"c", draft.random.Range(0, 4)}}));
    if (boxes.Items().empty()) return;
    draft.AddBlock(MechId::COLOR_BOX, Object({{"boxes", boxes}}));
    draft.AddGoal(MechId::COLOR_BOX, static_cast<int>(boxes.Items().size()));
}

void AddEnvelopes(LevelDraft& draft) {
    constexpr int MAX_ENVELOPES_PER_BOX = 5;
    Json boxes = Json::Array();
    int envelopeCount = 0;
    for (const int cell : draft.TakeCells(ELayer::Content, draft.random.Range(1, 8))) {
        Json colors = Json::Array();
        for (int i = draft.random.Range(0, MAX_ENVELOPES_PER_BOX); i >= 0; --i) colors.Add(draft.random.Range(0, 4));
        envelopeCount += static_cast<int>(colors.Items().size());
        boxes.Add(Object({{"p", cell}, {"clrs", colors}}));
    }
    if (envelopeCount == 0) return;
    draft.AddBlock(MechId::ENVELOPE, Object({{"altMode", draft.random.Range(0, 2)}, {"boxes", boxes}}));
    draft.AddGoal(MechId::ENVELOPE, envelopeCount);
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
        for (const auto& [step, count] : {std::pair(1, cols), std::pair(draft.colCount, rows), std::pair(-1, cols),
                                          std::pair(-draft.colCount, rows)})
            for (int j = 1; j < count; ++j, cell += step) cells.Add(cell);
        conveyors.Add(Object({{"cells", cells}}));
    }
    if (!conveyors.Items().empty()) draft.AddBlock(MechId::CONVEYOR, Object({{"conveyors", conveyors}}));
}

const LevelPart PARTS[] = {
    {MechId::COOKIE, AddCookies},
    {MechId::BOX, AddBoxes},
    {MechId::CAMERA, AddCameras},
    {MechId::KEY, AddKeys},
    {MechId::COIN, AddCoins, true},
    {MechId::COFFEE, AddCoffee},
    {MechId::COCONUT, AddCoconuts},
    {MechId::FILM_REEL, AddFilmReels},
    {MechId::JELLY, AddJellies},
    {MechId::BOBBIN, AddBobbins},
    {MechId::SNOW_GLOBE, AddSnowGlobes},
    {MechId::LOLLIPOP, AddLollipops},
    {MechId::CASKET, AddCaskets},
    {MechId::NESTING_CAT, AddNestingCats},
    {MechId::KITE, AddKites},
    {MechId::WATER, AddWater},
    {MechId::FLOWER_POT, AddFlowerPots},
    {MechId::BOOK, AddBooks},
    {MechId::AQUARIUM, AddAquariums},
    {MechId::TICKET, AddTickets},
    {MechId::ROBOT, AddRobots},
    {MechId::TV, AddTvs},
    {MechId::LOLLIPOP_BOX, AddLollipopBoxes, false, {MechId::LOLLIPOP}},
    {MechId::DONUT_BOX, AddDonutBoxes},
    {MechId::SAFE, AddSafes},
    {MechId::ICE_CREAM, AddIceCream},
    {MechId::RULER, AddRulers},
    {MechId::TOWEL, AddTowels},
    {MechId::LIANA, AddLianas},
    {MechId::BULB, AddBulbs},
    {MechId::ICE, AddIce},
    {MechId::CHAIN, AddChains},
    {MechId::HOLLOW, AddHollows},
    {MechId::JAM, AddJam},
    {MechId::GIFT, AddGifts},
    {MechId::BUBBLE, AddBubbles},
    {MechId::BUSH, AddBushes},
    {MechId::FOLIAGE, AddFoliage},
    {MechId::GRASS, AddGrass},
    {MechId::BLANKET, AddBlankets, false, WIDE_OBJECTS},
    {MechId::WALLPAPER, AddWallpapers, false, WIDE_OBJECTS},
    {MechId::PIPE, AddPipes},
    {MechId::SCULPT, AddSculpts},
    {MechId::POPCORN, AddPopcorn},
    {MechId::ICE_BLOCK, AddIceBlocks},
    {MechId::GRASS_SACK, AddGrassSacks, false, {MechId::GRASS, MechId::PARQUET}},
    {MechId::HYDRANT, AddHydrants},
    {MechId::COLOR_BOX, AddColorBoxes},
    {MechId::ENVELOPE, AddEnvelopes},
    {MechId::CONVEYOR, AddConveyors},
    {MechId::PARQUET, AddParquet, false, {MechId::GRASS}},
};

} // namespace

std::span<const LevelPart> LevelParts() { return PARTS; }

const LevelPart* FindLevelPart(int mechId) {
    const auto* found = std::ranges::find(PARTS, mechId, &LevelPart::mechId);
    return found == std::end(PARTS) ? nullptr : found;
}

bool GetAlong(const LevelPart& a, const LevelPart& b) {
    const auto hasEnemy = [](const LevelPart& part, const LevelPart& other) {
        return std::ranges::find(part.enemies, other.mechId) != part.enemies.end();
    };
    return a.mechId != b.mechId && !a.isOnlyGoal && !b.isOnlyGoal && !hasEnemy(a, b) && !hasEnemy(b, a);
}

} // namespace Quillmont::M3Tool
