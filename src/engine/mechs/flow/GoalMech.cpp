/*
 * Builds the goals of a level, takes in progress from the mechs that count it, and answers whether
 * the round is won. Progress enters by TryIncrementGoalCount or directly on a Goal, which tells
 * its destination; for round goals that is this mech, which passes the news to its listener and
 * the reacting mechs. _allGoals owns the goals, while _goals and the groups only point to them.
 * TryPostLoad checks the goals once grass sacks have set their locks.
 */
#include "engine/mechs/flow/GoalMech.h"
#include "base/ListSort.h"
#include "engine/core/Level.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

extern const MechKind GOAL_MECH = MechKindOf<GoalMech>;

// --- One goal

bool Goal::IsComplete() const {
    if (_isForcedCompleteForDebug) return true;
    // A lock outweighs a reached count, and the debug flag above outweighs the lock.
    if (_completionLockCount != 0) return false;
    return _data.mode == EGoalMode::Collect ? _collectionComplete : progress.IsComplete();
}

void Goal::IncrementCount(int delta) {
    // With 10 of 10 reached, a further increment is dropped and nobody is told. If the provider
    // raises the total to 12, counting goes on.
    if (_data.mode != EGoalMode::Collect && (_isForcedCompleteForDebug || progress.IsComplete())) return;
    progress.Increment(delta);
    TellDestMech();
}

void Goal::SetCount(int count) {
    if (_isForcedCompleteForDebug) return;
    // Unlike an increment this also works on a completed goal, so the count may go back and the
    // goal open again.
    progress.ResetCurrentCount(count);
    TellDestMech();
}

void Goal::SetCollectionComplete() {
    _collectionComplete = true;
    TellDestMech();
}

void Goal::RemoveCompletionLock() {
    if (--_completionLockCount < 0) throw M3Exception("Goal", "invalid lock count");
    // Only the last lock to go can make the goal complete, so only then is the destination told.
    if (_completionLockCount == 0) TellDestMech();
}

void Goal::ForceCompleteForDebug() {
    if (_isForcedCompleteForDebug) return;
    // Set before the destination is told, so that it finds the goal complete even while locks
    // remain.
    _isForcedCompleteForDebug = true;
    progress.SetComplete();
    _collectionComplete = true;
    TellDestMech();
}

void Goal::KeepState(StateKeeper& keeper) {
    keeper.Keep(progress, _completionLockCount, _collectionComplete, _isForcedCompleteForDebug);
}

// --- All of them

void GoalMech::Load(Level& level) {
    _reactMechs = Api().GetMechsOfType<IGoalReactMech>();
    for (const GoalLevelMech::Goal& data : level.GetMech<GoalLevelMech>().goals) {
        const bool isRoundGoal = data.destMechId == MechId::GOAL;
        // Only round goals are limited; special goals do not use up the maximum.
        if (isRoundGoal && _roundGoalCount == MAX_GOAL_COUNT) throw M3Exception(*this, "Too many goals!");
        auto* provider = Api().FindMech<IGoalProvideMech>(data.srcMechId);
        if (!provider) throw M3Exception(*this, "Goal provider mech is not found!");
        // Each goal has its own allocation, so the pointers kept elsewhere stay valid while
        // _allGoals grows.
        Goal& goal = *_allGoals.emplace_back(
            std::make_unique<Goal>(data, *provider, Api().FindMech<IGoalDestinationMech>(data.destMechId)));
        if (isRoundGoal) {
            // Round goals stay in front, in the order of the level. Round A, special S, round B
            // ends up as A, B, S.
            _goals.insert(_goals.begin() + static_cast<std::ptrdiff_t>(_roundGoalCount++), &goal);
            AddToGroup(goal);
        } else _goals.push_back(&goal);
    }
    // MarkJetHitCellsForRoundGoals goes through the groups in the order set here.
    Base::ListSort(_roundGoalGroupInfos, [](const RoundGoalGroupInfo& a, const RoundGoalGroupInfo& b) {
        return a.provideMech->GoalPriority() - b.provideMech->GoalPriority();
    });
}

void GoalMech::AddToGroup(Goal& goal) {
    auto group = std::ranges::find(_roundGoalGroupInfos, &goal.ProviderMech(), &RoundGoalGroupInfo::provideMech);
    // Inserting may move the elements, so the iterator that insert returns replaces the old one.
    if (group == _roundGoalGroupInfos.end())
        group = _roundGoalGroupInfos.insert(group, RoundGoalGroupInfo{&goal.ProviderMech(), {}});
    group->goals.push_back(&goal);
}

int GoalMech::TryPostLoad(Level&) {
    // Grass sacks lock the goals of the grass that is still in them.
    if (!Api().IsPostLoaded(MechId::GRASS_SACK)) return LevelLoadingResultCode::NOT_READY;
    // A level without round goals is refused, since a test over no goals would call them all
    // completed.
    if (_roundGoalCount == 0) return LevelLoadingResultCode::NO_ROUND_GOALS;
    // Round goals are tested first to get their own result code; the next test covers both kinds,
    // but then only a special goal can be the cause.
    if (std::ranges::any_of(RoundGoals(), &Goal::IsComplete))
        return LevelLoadingResultCode::ROUND_GOAL_COMPLETE_ON_START;
    if (std::ranges::any_of(_goals, &Goal::IsComplete)) return LevelLoadingResultCode::SPECIAL_GOAL_COMPLETE_ON_START;
    return LevelLoadingResultCode::OK;
}

bool GoalMech::TestAllRoundGoalsCompleted() const { return std::ranges::all_of(RoundGoals(), &Goal::IsComplete); }

void GoalMech::ForceAllGoalsCompleteForDebug() {
    if (listener) listener->OnBeforeAllGoalsForcedCompleteForDebug();
    // Special goals are left as they are.
    for (Goal* goal : RoundGoals()) goal->ForceCompleteForDebug();
}

void GoalMech::TryIncrementGoalCount(const IGoalProvideMech& provider, int delta, int subId) {
    // More than one goal may match, for instance a round goal and a special goal for the same
    // items, and each advances by the full delta.
    for (Goal* goal : _goals)
        if (&goal->ProviderMech() == &provider && goal->SubId() == subId) goal->IncrementCount(delta);
}

Goal* GoalMech::FindRoundGoal(const IGoalProvideMech& provider, int subId) const {
    for (Goal* goal : RoundGoals())
        if (&goal->ProviderMech() == &provider && goal->SubId() == subId) return goal;
    return nullptr;
}

bool GoalMech::HasGoalOfProvider(const IGoalProvideMech& provider) const {
    return std::ranges::any_of(_allGoals, [&](const auto& goal) { return &goal->ProviderMech() == &provider; });
}

bool GoalMech::TestAllGoalsOfProviderComplete(const IGoalProvideMech& provider) const {
    // Also true for a provider without any goal; HasGoalOfProvider tells the two cases apart.
    return std::ranges::all_of(
        _allGoals, [&](const auto& goal) { return &goal->ProviderMech() != &provider || goal->IsComplete(); });
}

void GoalMech::AddGoalsLock(int providerMechId) {
    // Reaches round and special goals alike. Calls must be paired with RemoveGoalsLock, because a
    // surplus removal throws.
    for (Goal* goal : _goals)
        if (goal->ProviderMechId() == providerMechId) goal->AddCompletionLock();
}

void GoalMech::RemoveGoalsLock(int providerMechId) {
    for (Goal* goal : _goals)
        if (goal->ProviderMechId() == providerMechId) goal->RemoveCompletionLock();
}

std::vector<M3CountRelation> GoalMech::RoundGoalProgress() const {
    std::vector<M3CountRelation> progress;
    for (const Goal* goal : RoundGoals()) progress.push_back(goal->progress);
    return progress;
}

void GoalMech::MarkJetHitCellsForRoundGoals(IJetHitCellMarker& marker) {
    // Completed goals are passed over, so jets are not drawn to items that no longer count.
    for (const RoundGoalGroupInfo& group : _roundGoalGroupInfos)
        for (Goal* goal : group.goals)
            if (!goal->IsComplete()) group.provideMech->MarkJetHitCellsForOwnGoals(marker, *goal);
}

void GoalMech::OnGoalProgressChanged(Goal& changedGoal) {
    // The listener hears of the change before the other mechs react to it.
    if (listener) listener->OnRoundGoalProgressChanged(changedGoal);
    for (IGoalReactMech* mech : _reactMechs) mech->ReactOnRoundGoalProgressChanged();
}

void GoalMech::KeepState(StateKeeper& keeper) {
    // The order is that of the level, not the one in _goals, where round goals come first.
    for (const auto& goal : _allGoals) goal->KeepState(keeper);
}

} // namespace Quillmont::Match3
