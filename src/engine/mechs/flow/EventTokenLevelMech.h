#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {

/// Whether generated tiles may carry tokens of the current event; set by the caller, never by a file.
class EventTokenLevelMech : public Match3Core::BaseLevelMech {
public:
    bool enabled = false;
};

} // namespace Quillmont::Match3
