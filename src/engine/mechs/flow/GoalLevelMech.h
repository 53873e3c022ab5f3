#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3Core {
class JsonLevelImporter;
}

namespace Quillmont::Match3 {
using namespace Match3Core;

/// When a goal is reached: at its count, when nothing of the kind is left, or when so many were collected.
enum class EGoalMode : std::uint8_t { Count = 0, All = 1, Collect = 2 };

class GoalLevelMech : public BaseLevelMech {
public:
    struct Goal {
        int destMechId; ///< the goal mech for a round goal; another mech that hears of the progress for a special one
        int destSubId;
        int srcMechId; ///< counts the progress
        int count;
        int subId; ///< which of the source mech's items count: for simple tiles, the colour
        EGoalMode mode;
    };
    std::vector<Goal> goals;

    /// Gathers the goals of a file from before there was a goal block.
    void ImportLegacyGoals(const JsonLevelImporter& importer);
};

} // namespace Quillmont::Match3
