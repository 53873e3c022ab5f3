#pragma once
#include "core/library/Library.h"
#include "game/player/economy/DropData.h"
#include "game/player/library/ResponseTargeting.h"

namespace Quillmont::Game {

/// When an advertisement may be shown at a place, and what it brings.
struct AdvTargetingLibItem final : Core::BaseLibItem {
    TargetingRules targeting;
    int type = 0;         ///< the place
    int maxViewCount = 0; ///< in a day
    int order = 0;        ///< among the rules of one place; the highest counts
    int cooldown = 0;     ///< seconds
    std::vector<DropData> drop;

    void Fields(Base::JsonFields& f);
};

class AdvTargetingLibrary final : public Core::BaseItemListLibrary<AdvTargetingLibrary, AdvTargetingLibItem> {
public:
    AdvTargetingLibrary();
};

} // namespace Quillmont::Game
