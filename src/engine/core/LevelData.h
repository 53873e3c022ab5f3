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

template<class LevelMech>
std::unique_ptr<BaseLevelMech> MakeLevelMech() {
    return std::make_unique<LevelMech>();
}

} // namespace Quillmont::Match3
