#include "m3/parts/PartKit.h"

namespace Quillmont::M3Tool {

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

int ChooseColor(LevelDraft& draft) { return draft.random.Range(1, 4); }

void AddLeveledElements(LevelDraft& draft, const std::vector<int>& cells, int mechId, const char* key, int levelCount,
                        int goalMode) {
    if (cells.empty()) return;
    draft.AddBlock(mechId, Object({{key, ToLeveledElements(draft, cells, levelCount)}}));
    draft.AddGoal(mechId, static_cast<int>(cells.size()), 0, goalMode);
}

} // namespace Quillmont::M3Tool
