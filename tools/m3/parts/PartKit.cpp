/*
 * Turns cells taken from a level draft into JSON lists and adds them as one block with one goal,
 * with AddElements as the last step for elements with and without levels.
 */
#include "m3/parts/PartKit.h"

namespace Quillmont::M3Tool {

Json ToLeveledElements(LevelDraft& draft, const std::vector<int>& cells, int levelCount) {
    Json elements = Json::Array();
    // Each cell draws its own level; a `levelCount` of 3 gives 1 to 3.
    for (const int cell : cells) elements.Add(Object({{"p", cell}, {"l", draft.random.Range(1, levelCount + 1)}}));
    return elements;
}

Json ToList(const std::vector<int>& cells) {
    Json list = Json::Array();
    for (const int cell : cells) list.Add(cell);
    return list;
}

void AddElements(LevelDraft& draft, int mechId, const char* key, const Json& elements, int goalMode) {
    // Otherwise the level would get an empty block and a goal of 0.
    if (elements.Items().empty()) return;
    draft.AddBlock(mechId, Object({{key, elements}}));
    // The goal counts elements and not their levels: five boxes of level 3 make 5.
    draft.AddGoal(mechId, static_cast<int>(elements.Items().size()), 0, goalMode);
}

// Gives 1 to 3, as Range leaves out the 4.
int ChooseColor(LevelDraft& draft) { return draft.random.Range(1, 4); }

void AddLeveledElements(LevelDraft& draft, const std::vector<int>& cells, int mechId, const char* key, int levelCount,
                        int goalMode) {
    AddElements(draft, mechId, key, ToLeveledElements(draft, cells, levelCount), goalMode);
}

} // namespace Quillmont::M3Tool
