#pragma once
#include "engine/rules/Fwd.h"
#include <span>
#include <vector>

namespace Quillmont::Match3 {

/// Counts the goals whose elements are its own.
struct IGoalProvideMech {
    virtual int GoalPriority() const = 0; ///< lowest first
    virtual bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> ownRoundGoals,
                                                            const GridRect& currentPageArea,
                                                            const GridRect& nextPageArea) const = 0;
    /// A finer count of a goal, or none.
    virtual const M3CountRelation* GetAccurateRoundGoalProgress(int goalSubId) const = 0;
    virtual void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal& goal) = 0;
};

/// The round goals that one mech counts, in the order of the level.
struct RoundGoalGroupInfo {
    IGoalProvideMech* provideMech;
    std::vector<Goal*> goals;
};

/// Hears of the goals that are counted for it: the goal mech for round goals, others for special ones.
struct IGoalDestinationMech {
    virtual void OnGoalProgressChanged(Goal& changedGoal) = 0;
};

struct IGoalReactMech {
    virtual void ReactOnRoundGoalProgressChanged() = 0;
};

} // namespace Quillmont::Match3
