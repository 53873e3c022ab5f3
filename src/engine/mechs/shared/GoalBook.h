#pragma once
#include "engine/mechs/flow/Goal.h"
#include "engine/rules/MechApi.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

/// What a mech has to do with the goal of its elements. When the goal asks for all of them, a finer count can stand
/// beside it, in single hits.
class GoalBook {
public:
    template<class Mech>
    explicit GoalBook(Mech& mech) : _mech(mech), _provider(mech) {}

    /// In TryPostLoad, first of all.
    void PostLoad() { _mainGoal = _mech.Api().GoalMech().FindRoundGoal(_provider, 0); }
    Goal* MainGoal() const { return _mainGoal; } ///< none in levels that do not ask for the elements
    /// True as well without a goal.
    bool IsDone() const { return !_mainGoal || _mainGoal->IsComplete(); }
    bool AsksForAll(int elementCount) const { return _mainGoal && _mainGoal->progress.TotalCount() == elementCount; }

    /// What is done when the round starts does not count.
    void StartFineCount(int total, int done = 0) { _fineCount = M3CountRelation(total, done, true); }
    /// Nothing without a finer count; nor does the next.
    void AddSteps(int count) {
        if (_fineCount) _fineCount->Increment(count);
    }
    /// For steps that others count.
    void SetStepsLeft(int count) {
        if (_fineCount) _fineCount->ResetCurrentCount(_fineCount->TotalCount() - count);
    }
    /// For elements that grow: what is complete stays so.
    void AddStepsUntilComplete(int count) {
        if (_fineCount && !_fineCount->IsComplete()) _fineCount->Increment(count);
    }
    void AddOne() { Add(1); }
    void Add(int count) { _mech.Api().GoalMech().TryIncrementGoalCount(_provider, count, 0); }

    /// One more element has appeared, which every goal still open asks for as well.
    void ExtendGoals() {
        for (Goal* goal : _mech.Api().GoalMech().Goals())
            if (&goal->ProviderMech() == &_provider && !goal->IsComplete()) goal->progress.ShiftTotalCount(1);
        _mech.Api().GoalMech().TryIncrementGoalCount(_provider, 0, 0); // whoever shows the goal hears of it
    }

    /// The finest there is, for GetAccurateRoundGoalProgress.
    const M3CountRelation* Progress() const {
        if (_fineCount) return &*_fineCount;
        return _mainGoal ? &_mainGoal->progress : nullptr;
    }

    void KeepState(StateKeeper& keeper) { keeper.Keep(_fineCount); }

private:
    const BaseMech& _mech;
    const IGoalProvideMech& _provider;
    Goal* _mainGoal = nullptr;
    std::optional<M3CountRelation> _fineCount;
};

/// The base of mechs whose elements count for one goal.
class OneGoalMech : public BaseMech, public IGoalProvideMech {
public:
    Goal* MainGoal() const { return _goal.MainGoal(); }
    const M3CountRelation* GetAccurateRoundGoalProgress(int) const override { return _goal.Progress(); }
    void KeepState(StateKeeper& keeper) override { _goal.KeepState(keeper); }

protected:
    GoalBook _goal{*this};
};

} // namespace Quillmont::Match3
