#pragma once
#include "m3/LevelDraft.h"
#include <span>

namespace Quillmont::M3Tool {

/// How one kind of element comes into random levels. A new element adds its function in parts/ and its row in
/// LevelParts.cpp, and takes part in m3 soak and m3 levelgen from then on.
struct LevelPart {
    int mechId;
    /// Takes cells, and adds a block and a goal that can be reached: what is placed and what generators may add.
    void (*add)(LevelDraft& draft);
    bool isOnlyGoal = false;       ///< the level has no goal beside it
    std::vector<int> enemies = {}; ///< mechs that cannot be in the same level
};

std::span<const LevelPart> LevelParts();
/// None for mechs that random levels do without.
const LevelPart* FindLevelPart(int mechId);
bool GetAlong(const LevelPart& a, const LevelPart& b);

} // namespace Quillmont::M3Tool
