#pragma once
#include "game/player/economy/Drops.h"
#include "game/player/events/WithBundlesEventController.h"

namespace Quillmont::Game {

struct LevelStatistics;

/// One step's share of what a progress bar has to show.
struct CollectedStepInfo {
    int OldProgress = 0, NewProgress = 0, MaxProgress = 0; ///< within the step
    /// It is complete at this total, and the next one follows.
    std::optional<int> CollectedForNextStepToLoad;
    std::optional<Drops> Reward; ///< of a step that was completed
    int Step = 0;                ///< from 1
};

/// Pieces of one kind, collected in the levels that are won. A ladder of steps pays a reward each, at once; the player
/// sees it on the way home.
class CollectionEventController final : public WithBundlesAndSaveEventController<Save::CollectionEventItem> {
public:
    using CollectionTarget = EventLibItem::EventData::CollectionTarget;
    using Steps = std::vector<CollectedStepInfo>;

    CollectionEventController() : WithBundlesAndSaveEventController(EventType::Collection) {}

    void Init() override;
    bool IsActive() const override { return WithBundlesEventController::IsActive() && !IsFinished(); }
    bool IsFinished() const override { return DerivedSaveItem() && DerivedSaveItem()->isFinished; }
    void SetFinished(bool isFinished);

    int Collected() const { return DerivedSaveItem() ? DerivedSaveItem()->collected : 0; }
    void SetCollected(int count);
    int OldCollected = 0; ///< what the player has seen

    CollectionTarget Target() const { return LibItem()->event.collectItem; }
    const std::vector<int>& Conditions() const { return LibItem()->dropConditions; } ///< how much each step takes
    std::vector<Drops> StepRewards() const;

    /// How much a level brings that counts so many times. Fails when the library asks for what does not exist.
    int GetCollectedNumber(const LevelStatistics& statistics, int multiplier) const;
    /// Counts what the level brought, and pays the steps that it completed.
    void OnLevelWon(const LevelStatistics& statistics, int multiplier);

    int GetCollectedForCompletedSteps(int steps) const;
    int GetCompletedSteps(int collected) const;
    /// What happened since the player last saw it; with `sync` it counts as seen.
    Steps GetPendingRewards(bool sync);
    void SyncOldCollected() { OldCollected = Collected(); }

    void HackSetCollected(int count);

protected:
    Save::CollectionEventItem& Record(Save::PlayerData& data) const override;
    void Reinit() override;
    void ResetSaveData() override;

private:
    Steps StepsBetween(int from, int to) const;
};

} // namespace Quillmont::Game
