#pragma once
#include "engine/core/LevelBlock.h"
#include "engine/rules/MechRegistry.h"

/// All that a mech's level data needs beside its rules. For a box, say:
///     void ReadV55(BoxLevelMech& mech, const LevelBlock& block) { ... }
///     constexpr BlockReader READERS[] = {{55, ReadBlock<ReadV55>}};
///     extern const LevelDataKind BOX_DATA{MakeLevelMech<BoxLevelMech>, READERS};
namespace Quillmont::Match3 {
using namespace Match3Core;

template<auto Read>
struct TypedBlockReader;
template<class LevelMech, void (*Read)(LevelMech&, const LevelBlock&)>
struct TypedBlockReader<Read> {
    static void Call(BaseLevelMech& target, const LevelBlock& block) { Read(static_cast<LevelMech&>(target), block); }
};

/// A reader function of some level mech, as the registry wants it.
template<auto Read>
constexpr auto ReadBlock = &TypedBlockReader<Read>::Call;

/// The key of a list in a block, as a template's argument.
struct ListKey {
    template<std::size_t N>
    consteval ListKey(const char (&key)[N]) {
        std::copy_n(key, N, text);
    }
    char text[16]{};
};

/// Goals that blocks of old had for all entries of a list: asked for by the number of a goal before version 44, by a
/// flag from then on.
template<ListKey KEY>
void ReadGoalForAll(LegacyGoals& goals, const LevelBlock& block) {
    goals.Add(static_cast<int>(block.List(KEY.text).size()), 0, true);
}
template<ListKey KEY>
void ReadGoalById(LegacyGoals& goals, const LevelBlock& block) {
    if (block.Int("goalId") > 0) ReadGoalForAll<KEY>(goals, block);
}
template<ListKey KEY>
void ReadGoalByFlag(LegacyGoals& goals, const LevelBlock& block) {
    if (block.Int("goal") == 1) ReadGoalForAll<KEY>(goals, block);
}

template<class LevelMech>
std::unique_ptr<BaseLevelMech> MakeLevelMech() {
    return std::make_unique<LevelMech>();
}

} // namespace Quillmont::Match3
