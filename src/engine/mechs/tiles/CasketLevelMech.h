#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

class CasketLevelMech : public BaseLevelMech {
public:
    /// Random ones get a ring only where the goals need more than there are.
    enum class ERingMode : std::uint8_t { Off, On, Random };
    struct Casket {
        GridCell pos;
        int level = 1;
        ERingMode ringMode = ERingMode::Off;
    };
    std::vector<Casket> caskets;
};

} // namespace Quillmont::Match3
