#pragma once
#include "base/Json.h"

namespace Quillmont::Game::Save {

enum class LevelType : std::int32_t { Usual = 0 };

struct PlannedLevelInfo {
    std::uint32_t levelId = 0;
    LevelType levelType = LevelType::Usual;

    void Fields(Base::JsonFields& f);
    bool operator==(const PlannedLevelInfo&) const = default;
};

struct LevelData {
    bool isPlayingLevel = false; ///< started and not finished; still set after a start of the game, it was aborted
    int lastPlayedSeed = 0;
    LevelType levelType = LevelType::Usual;
    bool isPlayingEventLevel = false;
    std::uint32_t currentLevelOrder = 1; ///< of the next level to play
    std::uint32_t winStreak = 0, failStreak = 0, usualFailStreak = 0;
    std::string lastUsualEaseName;
    PlannedLevelInfo plannedLevel;
    std::vector<int> playedRecommendedSeeds; ///< of the current level

    void Fields(Base::JsonFields& f);
    /// Keeps its own level type and name.
    void CopyFrom(const LevelData& source);
    bool operator==(const LevelData&) const = default;
};

struct QuestData {
    enum class QuestState : std::int32_t { Before = 0, During = 1, SelectVariant = 3, SetVariant = 4, After = 5 };

    struct QuestItem {
        int id = 0;
        QuestState state = QuestState::Before;
        std::string selectedVariantName; ///< of the decor or skin; empty until chosen

        void Fields(Base::JsonFields& f);
        bool operator==(const QuestItem&) const = default;
    };

    int lastCompletedQuestId = 0;
    int currentChapterOrder = -1; ///< -1: no chapter has begun
    int currentChapterId = -1;    ///< -1 in old records
    std::vector<QuestItem> currentQuests, completedQuests;
    std::vector<int> completedChapters;
    bool hasQuestsToRemind = false;
    bool gotPresentForCurrentChapter = false;

    void Fields(Base::JsonFields& f);
    void CopyFrom(const QuestData& source);
    bool operator==(const QuestData&) const = default;
};

struct TutorialData {
    std::vector<int> closedStepIds;

    void Fields(Base::JsonFields& f);
    bool operator==(const TutorialData&) const = default;
};

struct WinStreakData {
    int currentWinStreakLevel = 0;
    int softDropCount = 0;
    bool levelOneTurnSpended = false;

    void Fields(Base::JsonFields& f);
    /// Keeps its own `levelOneTurnSpended`.
    void CopyFrom(const WinStreakData& source);
    bool operator==(const WinStreakData&) const = default;
};

struct DailyBonusData {
    int pickupTime = 0;
    int currentDayIndex = 0;
    int libItemId = 0; ///< the daily bonus in force
    int type = 0;
    int startTime = 0;
    std::vector<int> completedItems;
    int lastLogDailyId = 0, lastLogDay = 0;

    void Fields(Base::JsonFields& f);
    /// Keeps what it has told the log.
    void CopyFrom(const DailyBonusData& source);
    bool operator==(const DailyBonusData&) const = default;
};

} // namespace Quillmont::Game::Save
