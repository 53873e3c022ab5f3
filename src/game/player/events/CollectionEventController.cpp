/*
 * Adds up the pieces that won levels bring and turns the total into steps of a ladder. The total
 * lies in the save; which steps are complete is worked out from it each time, with the sizes in
 * Conditions(). OnLevelWon() raises the total and pays the steps it completed, while
 * GetPendingRewards() describes the way from OldCollected to that total for display and pays
 * nothing. OldCollected is held outside the save record, so Init() and Reinit() set it to the
 * saved total.
 */
#include "game/player/events/CollectionEventController.h"
#include "base/Text.h"
#include "game/player/economy/LevelController.h"
#include "game/player/events/IEventsLog.h"
#include "game/player/save/PlayerData.h"
#include <numeric>

namespace Quillmont::Game {

Save::CollectionEventItem& CollectionEventController::Record(Save::PlayerData& data) const {
    return data.collectionEventItem;
}

void CollectionEventController::Init() {
    WithBundlesEventController::Init();
    SyncOldCollected();
}

void CollectionEventController::Reinit() {
    WithBundlesEventController::Reinit();
    SyncOldCollected();
}

// Both totals drop to 0 together; an OldCollected left above the new total would make
// StepsBetween() start beyond the step it ends with and return nothing.
void CollectionEventController::ResetSaveData() {
    if (Save::CollectionEventItem* saved = DerivedSaveItem()) {
        saved->isFinished = false;
        saved->collected = OldCollected = 0;
    }
    WithBundlesEventController::ResetSaveData();
}

void CollectionEventController::SetFinished(bool isFinished) {
    DerivedSaveItem()->isFinished = isFinished;
    DispatchInternalDataChanged();
}

// OldCollected stays as it was, so the difference remains pending until the player has seen it.
void CollectionEventController::SetCollected(int count) {
    DerivedSaveItem()->collected = count;
    DispatchInternalDataChanged();
}

// The jump counts as seen and pays no step, since rewards are applied in OnLevelWon().
void CollectionEventController::HackSetCollected(int count) {
    SetCollected(count);
    SyncOldCollected();
}

std::vector<Drops> CollectionEventController::StepRewards() const {
    std::vector<Drops> rewards;
    for (const EventLibItem::Drop& step : LibItem()->arrayDrop) rewards.push_back(Drops::Known(step.drop));
    return rewards;
}

int CollectionEventController::GetCollectedNumber(const LevelStatistics& statistics, int multiplier) const {
    const auto count = [&] {
        switch (Target()) {
        case CollectionTarget::Red:
            return statistics.red_gem_collected;
        case CollectionTarget::Blue:
            return statistics.blue_gem_collected;
        case CollectionTarget::Green:
            return statistics.green_gem_collected;
        case CollectionTarget::Yellow:
            return statistics.yellow_gem_collected;
        case CollectionTarget::Purple:
            return statistics.purple_gem_collected;
        case CollectionTarget::Bee:
            return statistics.bee_collected;
        case CollectionTarget::Rocket:
            return statistics.rocket_collected;
        case CollectionTarget::Bomb:
            return statistics.bomb_collected;
        case CollectionTarget::Spinner:
            return statistics.spinner_collected;
        }
        // Reached when the library holds a number that matches no case above.
        throw Base::Error(Base::Format("nothing can be collected that has the number {0}", static_cast<int>(Target())));
    };
    return static_cast<int>(count()) * multiplier;
}

// With steps of 10, 20 and 30 and a total of 5, finding 12 gives 17: step 1 is paid, and step 2
// stands at 7 of 20 without a reward. The total is saved before the payment, so the next level
// starts from 17 and cannot pay step 1 again.
void CollectionEventController::OnLevelWon(const LevelStatistics& statistics, int multiplier) {
    const int found = GetCollectedNumber(statistics, multiplier);
    if (found == 0) return;
    const int before = Collected();
    SetCollected(before + found);
    for (const CollectedStepInfo& step : StepsBetween(before, Collected())) {
        // The step that is only partly done comes last and carries no reward.
        if (!step.Reward) continue;
        step.Reward->ApplyRealDrops(true);
        IEventsLog::Get().RewardClaimed({"collection", "collection_reward", step.Step}, *step.Reward);
    }
}

// The number of steps is clamped to the ladder. With sizes 10, 20 and 30, two steps take 30, and
// five steps take 60 like three.
int CollectionEventController::GetCollectedForCompletedSteps(int steps) const {
    const std::vector<int>& sizes = Conditions();
    const auto count = std::clamp<std::ptrdiff_t>(steps, 0, std::ssize(sizes));
    return std::accumulate(sizes.begin(), sizes.begin() + count, 0);
}

// Sizes belong to single steps and are not running totals. With 10 and 20, a total of 29 completes
// one step and 30 completes two, because a remainder of exactly 0 still counts.
int CollectionEventController::GetCompletedSteps(int collected) const {
    int steps = 0;
    for (const int size : Conditions()) {
        collected -= size;
        if (collected < 0) break;
        ++steps;
    }
    return steps;
}

CollectionEventController::Steps CollectionEventController::GetPendingRewards(bool sync) {
    // Has to be read before the sync overwrites it, or the span would be empty.
    const int from = OldCollected;
    if (sync) {
        SyncOldCollected();
        // Without sync a full ladder is not marked here, so a mere look at the progress does not
        // end the event.
        if (!IsFinished() && GetCompletedSteps(Collected()) == std::ssize(Conditions())) SetFinished(true);
    }
    return StepsBetween(from, Collected());
}

/// Each completed step, and behind them the one that is partly done.
CollectionEventController::Steps CollectionEventController::StepsBetween(int from, int to) const {
    const std::vector<Drops> rewards = StepRewards();
    const int first = GetCompletedSteps(from), last = GetCompletedSteps(to);
    // A full ladder has no step in progress, and Conditions()[last] would lie behind its end.
    const bool isAll = std::cmp_equal(last, Conditions().size());
    Steps steps;
    for (int i = first; i <= last; ++i) {
        const bool isLast = i == last;
        if (isLast && isAll) break;
        CollectedStepInfo& step = steps.emplace_back();
        step.Step = i + 1;
        step.MaxProgress = Conditions()[static_cast<std::size_t>(i)];
        // Progress is relative to the step. From 5 to 17 with sizes 10 and 20, step 1 goes from 5
        // to 10 and step 2 from 0 to 7.
        step.OldProgress = i == first ? from - GetCollectedForCompletedSteps(first) : 0;
        step.NewProgress = isLast ? to - GetCollectedForCompletedSteps(i) : step.MaxProgress;
        if (isLast) continue;
        // Stays empty for the final step of a full ladder, which no other step follows.
        if (i + 1 != last || !isAll) step.CollectedForNextStepToLoad = GetCollectedForCompletedSteps(i + 1);
        // A step without an entry in the library still gets an empty Drops, which marks it as
        // completed.
        step.Reward = std::cmp_less(i, rewards.size()) ? rewards[static_cast<std::size_t>(i)] : Drops();
    }
    return steps;
}

} // namespace Quillmont::Game
