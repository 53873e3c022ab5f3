/*
 * Fills a level draft with random pieces of one kind at a time, such as coins, keys or rising
 * water, together with the goal that asks for them. A function usually takes cells from the
 * Content layer, lists them as JSON in a block under the kind's id, then adds what generators may
 * make and how many the goal wants. They share the draft and its random source, so the order of
 * calls and draws shapes the level. Caskets and kites stay out altogether when the draft yields no
 * cell for them.
 */
#include "m3/parts/PartKit.h"

namespace Quillmont::M3Tool {

namespace {

/// Element tiles: some lie there, others of the kind `generatedSubId` may fall in, and the goal asks for all of them.
void AddElementTiles(LevelDraft& draft, int mechId, const char* key, int levelCount, int generatedSubId) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, 1, 9);
    // With no cell taken at least one tile must come from generators, or the goal would ask for
    // nothing. Four cells and a draw of 3 make a total of 7, for the block and the goal alike.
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
    // The + 1 lets the highest level be drawn, as the upper end is left out: three levels give 1,
    // 2 or 3.
    AddElementTiles(draft, mechId, key, levelCount, draft.random.Range(1, levelCount + 1));
}

} // namespace

void AddCookies(LevelDraft& draft) { AddElementTiles(draft, MechId::COOKIE, "cookies", 2); }
void AddCoffee(LevelDraft& draft) { AddElementTiles(draft, MechId::COFFEE, "cups", 3); }
void AddCoconuts(LevelDraft& draft) { AddElementTiles(draft, MechId::COCONUT, "coconuts", 3); }
void AddFilmReels(LevelDraft& draft) { AddElementTiles(draft, MechId::FILM_REEL, "reels", 3); }

void AddJellies(LevelDraft& draft) {
    // Colour and a second draw share one id: each step of the draw moves it on by COLOR_COUNT, so
    // colour 2 becomes 2 or 2 + COLOR_COUNT.
    AddElementTiles(draft, MechId::JELLY, "jellies", 2, ChooseColor(draft) + draft.random.Range(0, 2) * COLOR_COUNT);
}

void AddBobbins(LevelDraft& draft) {
    // Packed like the jellies' id but one higher, so colour 0 with a draw of 0 gives 1.
    AddElementTiles(draft, MechId::BOBBIN, "bobbins", 4,
                    ChooseColor(draft) + draft.random.Range(0, 3) * COLOR_COUNT + 1);
}

void AddSnowGlobes(LevelDraft& draft) {
    AddElementTiles(draft, MechId::SNOW_GLOBE, "globes", 3, draft.random.Range(1, 10));
}

void AddLollipops(LevelDraft& draft) {
    constexpr int PLAIN = -1;
    Json lollipops = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, 2, 10))
        lollipops.Add(Object({{"p", cell}, {"c", draft.random.Range(PLAIN, 1)}}));
    // At least one more than the board holds, so the goal can't be met without generated ones.
    const int total = static_cast<int>(lollipops.Items().size()) + draft.random.Range(1, 5);
    draft.AddBlock(MechId::LOLLIPOP, Object({{"maxTotal", total}, {"lollipops", lollipops}}));
    draft.AddGeneratedTile(MechId::LOLLIPOP, 0, 0.3f);
    draft.AddGoal(MechId::LOLLIPOP, total);
}

/// Some hold a ring, others may get one, and the goal asks for no more than that.
void AddCaskets(LevelDraft& draft) {
    int ringCount = 0;
    Json caskets = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, 2, 10)) {
        // The first casket is sure to hold a ring, so ringCount is 0 below only when no cell was
        // taken.
        const int ringMode = caskets.Items().empty() ? 1 : draft.random.Range(0, 3);
        ringCount += ringMode > 0;
        caskets.Add(Object({{"p", cell}, {"l", draft.random.Range(1, 4)}, {"r", ringMode}}));
    }
    if (ringCount == 0) return;
    draft.AddBlock(MechId::CASKET, Object({{"caskets", caskets}}));
    // Modes 1, 0 and 2 count as two rings, and the goal is then 1 or 2.
    draft.AddGoal(MechId::CASKET, draft.random.Range(1, ringCount + 1));
}

void AddNestingCats(LevelDraft& draft) {
    Json cats = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, 1, 7)) {
        Json colors = Json::Array();
        colors.Add(0);
        // The draw is made once, as the loop's start: a 2 adds two colours to the leading 0, three
        // in all.
        for (int i = draft.random.Range(0, 4); i > 0; --i) colors.Add(draft.random.Range(0, 4));
        cats.Add(Object({{"p", cell}, {"clrs", colors}}));
    }
    AddElements(draft, MechId::NESTING_CAT, "cats", cats);
}

/// One generator at least, and a goal for those that are there and some more.
void AddKites(LevelDraft& draft) {
    const std::vector<int> generatorCells = draft.TakeCells(ELayer::Content, 1, 5);
    // Leaves before a block or goal is added: the goal asks for more kites than are placed, and
    // generators have to make up the difference.
    if (generatorCells.empty()) return;
    Json kites = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, 0, 5)) kites.Add(Object({{"p", cell}}));
    const Json generators = Object({{"pos", ToList(generatorCells)}, {"prob", 0.5}});
    draft.AddBlock(MechId::KITE,
                   Object({{"maxOnBoard", draft.random.Range(0, 6)}, {"kites", kites}, {"generators", generators}}));
    draft.AddGoal(MechId::KITE, static_cast<int>(kites.Items().size()) + draft.random.Range(1, 6));
}

/// The water rises from somewhere in the board, and tiles come in from below, too.
void AddWater(LevelDraft& draft) {
    const int row = draft.random.Range(2, draft.rowCount), color = ChooseColor(draft);
    Json tiles = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, 1, 6))
        tiles.Add(
            Object({{"p", cell}, {"d", GridDir(draft.random.Range(0, 3) == 0 ? GridDir::DOWN : GridDir::UP).Id()}}));
    draft.AddBlock(MechId::WATER, Object({{"maxCansOnBoard", draft.random.Range(1, 5)},
                                          {"maxSpongesOnBoard", draft.random.Range(0, 3)},
                                          {"row", row},
                                          {"tiles", tiles}}));
    for (const int cell : draft.BottomCells()) draft.AddGenerator(cell, GridDir::UP);
    draft.AddGeneratedTile(MechId::WATER, color, 0.4f);
    draft.AddGeneratedTile(MechId::WATER, color + COLOR_COUNT, 0.2f);
    // The upper end hangs on the row drawn above: row 4 gives a goal of 1 to 4.
    draft.AddGoal(MechId::WATER, draft.random.Range(1, row + 1), GridDir::UP);
}

void AddKeys(LevelDraft& draft) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, 1, 4);
    // Two placed keys and a draw of 1 make 3. The draw is at least 1, so the goal stays above 0
    // even with no cell.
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
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, 3, 12);
    draft.AddBlock(MechId::COIN, Object({{"maxOnBoard", draft.random.Range(5, 15)}, {"coins", ToList(cells)}}));
    draft.AddGeneratedTile(MechId::COIN, 1, 0.5f);
    draft.AddGoal(MechId::COIN, 1, 0, COLLECT);
}

} // namespace Quillmont::M3Tool
