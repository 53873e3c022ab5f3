#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

class IceCreamLevelMech : public BaseLevelMech {
public:
    struct IceCreamStand {
        GridRect rect;
        std::vector<std::optional<int>> colorIds; ///< one for each socket; none for any colour
    };
    std::vector<IceCreamStand> stands;
};

} // namespace Quillmont::Match3
