/*
 * Registers the event token data with its maker and no block readers.
 */
#include "engine/mechs/flow/EventTokenLevelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {

extern const LevelDataKind EVENT_TOKEN_DATA{MakeLevelMech<EventTokenLevelMech>};

} // namespace Quillmont::Match3
