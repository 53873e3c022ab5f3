/*
 * Registers the swap settings of a level without a block reader.
 */
#include "engine/mechs/moves/SwapLevelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {

extern const LevelDataKind SWAP_DATA{MakeLevelMech<SwapLevelMech>};

} // namespace Quillmont::Match3
