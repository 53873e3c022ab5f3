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

// --- Goals that blocks of old had

/// For all entries of a list.
template<ListKey KEY>
void AddGoalForAll(LegacyGoals& goals, const LevelBlock& block) {
    goals.Add(static_cast<int>(block.List(KEY.text).size()), 0, true);
}
/// For all of them, or for so many as the block says.
template<ListKey KEY>
void AddGoalForAllOrSome(LegacyGoals& goals, const LevelBlock& block) {
    if (block["isGoalAll"].AsBool()) AddGoalForAll<KEY>(goals, block);
    else goals.Add(block.Int("goalCount"), 0, false);
}

/// Before version 44 the number of a goal asked for it, from then on a flag. `AddGoal` says for what.
template<void (*AddGoal)(LegacyGoals&, const LevelBlock&)>
void ReadGoalById(LegacyGoals& goals, const LevelBlock& block) {
    if (block.Int("goalId") > 0) AddGoal(goals, block);
}
template<void (*AddGoal)(LegacyGoals&, const LevelBlock&)>
void ReadGoalByFlag(LegacyGoals& goals, const LevelBlock& block) {
    if (block.Int("goal") == 1) AddGoal(goals, block);
}
/// For all entries of a list, or for a count.
template<ListKey KEY>
void ReadGoalByMode(LegacyGoals& goals, const LevelBlock& block) {
    constexpr int ALL = 1, COUNT = 2;
    const int mode = LevelBlock::ToInt(block["goal"]["m"]);
    if (mode == ALL) AddGoalForAll<KEY>(goals, block);
    if (mode == COUNT) goals.Add(LevelBlock::ToInt(block["goal"]["c"]), 0, false);
}

template<class LevelMech>
std::unique_ptr<BaseLevelMech> MakeLevelMech() {
    return std::make_unique<LevelMech>();
}

} // namespace Quillmont::Match3
