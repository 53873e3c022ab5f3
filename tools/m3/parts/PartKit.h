#pragma once
#include "engine/core/GridRect.h"
#include "engine/rules/M3Diff.h"
#include "engine/rules/MechId.h"
#include "m3/LevelDraft.h"

/// What the elements of random levels have in common; see LevelParts.h. Their files are named after the groups in
/// engine/mechs.
namespace Quillmont::M3Tool {

using namespace Match3;
using Base::Json;
using M3Diff::COLOR_COUNT;

Json ToList(const std::vector<int>& cells);
/// A block of them, and a goal for all; nothing when there are none.
void AddElements(LevelDraft& draft, int mechId, const char* key, const Json& elements, int goalMode = 0);
/// Elements with a level of their own, as their blocks list them.
Json ToLeveledElements(LevelDraft& draft, const std::vector<int>& cells, int levelCount);
void AddLeveledElements(LevelDraft& draft, const std::vector<int>& cells, int mechId, const char* key, int levelCount,
                        int goalMode = 0);
/// A colour that every random level has.
int ChooseColor(LevelDraft& draft);

/// Objects of two by two cells. `describe` gives one its keys.
template<class Describe>
Json TakeSquareObjects(LevelDraft& draft, Describe describe) {
    Json objects = Json::Array();
    for (int i = draft.random.Range(1, 4); i > 0; --i)
        if (const std::optional<int> cell = draft.TakeRect(ELayer::Content, 2, 2)) objects.Add(describe(*cell));
    return objects;
}

} // namespace Quillmont::M3Tool
