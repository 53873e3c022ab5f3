#pragma once
#include "engine/mechs/flow/GoalLevelMech.h"
#include "engine/rules/MainMechs.h"

namespace Quillmont::Match3 {

/// What must be reached to win, or, as a special goal, to free something. The mech that has such elements counts it.
class Goal {
public:
    Goal(const GoalLevelMech::Goal& data, IGoalProvideMech& providerMech, IGoalDestinationMech* destMech)
        : progress(data.count), _data(data), _providerMech(providerMech), _destMech(destMech) {}

    IGoalProvideMech& ProviderMech() const { return _providerMech; }
    int ProviderMechId() const { return _data.srcMechId; }
    IGoalDestinationMech* DestMech() const { return _destMech; } ///< none when nobody waits for it
    int DestSubId() const { return _data.destSubId; }
    int SubId() const { return _data.subId; }
    EGoalMode Mode() const { return _data.mode; }

    bool IsComplete() const;
    /// Nothing once the count is reached, but a collection grows for ever.
    void IncrementCount(int delta);
    void SetCount(int count);
    void SetCollectionComplete();
    /// A locked goal counts on, but is not complete.
    void AddCompletionLock() { ++_completionLockCount; }
    void RemoveCompletionLock();
    void ForceCompleteForDebug();

    /// The provider may raise the total while the round runs.
    M3CountRelation progress;

    void KeepState(StateKeeper& keeper);

private:
    void TellDestMech() {
        if (_destMech) _destMech->OnGoalProgressChanged(*this);
    }

    const GoalLevelMech::Goal _data;
    IGoalProvideMech& _providerMech;
    IGoalDestinationMech* const _destMech;
    int _completionLockCount = 0;
    bool _collectionComplete = false;
    bool _isForcedCompleteForDebug = false;
};

} // namespace Quillmont::Match3
