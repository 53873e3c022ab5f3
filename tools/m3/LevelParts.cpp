#include "m3/LevelParts.h"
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

void AddBoxes(LevelDraft& draft) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, draft.random.Range(2, 15));
    if (cells.empty()) return;
    draft.AddBlock(MechId::BOX, Object({{"boxes", ToLeveledElements(draft, cells, 3)}}));
    draft.AddGoal(MechId::BOX, static_cast<int>(cells.size()));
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

const LevelPart PARTS[] = {
    {MechId::COOKIE, AddCookies},        {MechId::BOX, AddBoxes},
    {MechId::CAMERA, AddCameras},        {MechId::KEY, AddKeys},
    {MechId::COIN, AddCoins, true},      {MechId::COFFEE, AddCoffee},
    {MechId::COCONUT, AddCoconuts},      {MechId::FILM_REEL, AddFilmReels},
    {MechId::JELLY, AddJellies},         {MechId::BOBBIN, AddBobbins},
    {MechId::SNOW_GLOBE, AddSnowGlobes}, {MechId::LOLLIPOP, AddLollipops},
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
