/*
 * Registers the turn settings of a level and reads the turn count from its block; the caller's
 * override is not touched here.
 */
#include "engine/mechs/moves/TurnLevelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(TurnLevelMech& mech, const LevelBlock& block) { mech.turnCount = block.ToCount(block["count"]); }

constexpr BlockReader READERS[] = {{20, ReadBlock<Read>}};

} // namespace

extern const LevelDataKind TURN_DATA{MakeLevelMech<TurnLevelMech>, READERS};

} // namespace Quillmont::Match3
