#pragma once
#include "game/player/PlayerSubcontroller.h"
#include "game/player/economy/LevelBook.h"
#include "game/player/save/ProgressData.h"

namespace Quillmont::Game {

struct LevelLibItem;

/// Where the player is among the levels, and how the one that is being played goes.
class LevelController final : public PlayerSubcontroller, public LevelBook {
public:
    Base::Event<> OnCurrentLevelChanged; ///< after a win

    void ReloadData(Save::PlayerData& data) override;
    void Clear() override { _levelData = nullptr; }
    void Init() override { ResetStatistics(); }
    void Dispose() override;

    std::uint32_t CurrentLevelOrder() const { return _levelData->currentLevelOrder; }
    std::uint32_t CurrentLevelId() const;          ///< of the last level when all are won
    const LevelLibItem* CurrentUsualLevel() const; ///< null when all are won
    static std::uint32_t GetEventLevelId() { return 0; }

    Save::LevelType LevelType() const { return _levelData->levelType; }
    bool IsPlayingLevel() const { return _levelData->isPlayingLevel; }
    bool IsLastLevelFailed() const { return _levelData->failStreak != 0; }
    void SetPlayingLevel(Save::LevelType type);
    void FinishLevel(bool isWin);
    void TryFixData() {}

    const Save::PlannedLevelInfo& PlannedLevel() const { return _levelData->plannedLevel; }
    void SetPlannedLevel(const LevelLibItem& level);
    int LastPlayedSeed() const { return _levelData->lastPlayedSeed; }
    void SetPlayedLevelSeed(int seed);
    void AddPlayedRecommendedSeed(int seed);
    bool TestRecommendedSeedWasPlayed(int seed) const;
    void SetLastUsualEaseName(const std::string& name);

private:
    void WinLevel();
    void LoseLevel();

    Save::LevelData* _levelData = nullptr;
};

} // namespace Quillmont::Game
