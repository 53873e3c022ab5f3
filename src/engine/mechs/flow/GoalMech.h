#pragma once
#include "engine/mechs/flow/Goal.h"
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

struct IGoalMechListener {
    virtual void OnRoundGoalProgressChanged(Goal& goal) = 0;
    virtual void OnBeforeAllGoalsForcedCompleteForDebug() = 0;
};

/// Holds the goals of the round and tells when one of them changes. What counts is up to the mechs that provide them.
class GoalMech final : public BaseMech, public IGoalMech, public IGoalDestinationMech {
public:
    static constexpr int ID = MechId::GOAL;
    static constexpr std::size_t MAX_GOAL_COUNT = 4;
    IGoalMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;
    void KeepState(StateKeeper& keeper) override;

    /// The goals to win by, in the order of the level.
    std::span<Goal* const> RoundGoals() const { return Goals().first(_roundGoalCount); }
    std::span<Goal* const> Goals() const override { return _goals; }
    bool TestAllRoundGoalsCompleted() const override;
    void ForceAllGoalsCompleteForDebug() override;
    void TryIncrementGoalCount(const IGoalProvideMech& provider, int delta, int subId) override;
    Goal* FindRoundGoal(const IGoalProvideMech& provider, int subId) const override;
    bool HasGoalOfProvider(const IGoalProvideMech& provider) const override;
    bool TestAllGoalsOfProviderComplete(const IGoalProvideMech& provider) const override;
    std::span<const RoundGoalGroupInfo> RoundGoalGroupInfos() const override { return _roundGoalGroupInfos; }
    void AddGoalsLock(int providerMechId) override;
    void RemoveGoalsLock(int providerMechId) override;
    std::vector<M3CountRelation> RoundGoalProgress() const override;
    void MarkJetHitCellsForRoundGoals(IJetHitCellMarker& marker) override;

    void OnGoalProgressChanged(Goal& changedGoal) override;

private:
    void AddToGroup(Goal& goal);
    std::vector<std::unique_ptr<Goal>> _allGoals; ///< in the order of the level
    std::vector<Goal*> _goals;                    ///< the round goals first
    std::size_t _roundGoalCount = 0;
    std::vector<RoundGoalGroupInfo> _roundGoalGroupInfos;
    std::span<IGoalReactMech* const> _reactMechs;
};

} // namespace Quillmont::Match3
