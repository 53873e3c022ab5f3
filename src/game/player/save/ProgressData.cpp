/*
 * Ties the members of the progress records to their JSON keys and copies one record over another.
 * Each `Fields` passes its key and member pairs to the `JsonFields` it is given, nested records
 * bringing a `Fields` of their own. The `CopyFrom` methods are not plain assignments: some members
 * stay with the receiver, and level and quest progress is also noted in `CrashValues`.
 */
#include "game/player/save/ProgressData.h"
#include "game/player/save/CrashValues.h"

namespace Quillmont::Game::Save {

void PlannedLevelInfo::Fields(Base::JsonFields& f) { f("LevelId", levelId)("LevelType", levelType); }

void LevelData::Fields(Base::JsonFields& f) {
    f("isPlayingLevel", isPlayingLevel)("lastPlayedSeed", lastPlayedSeed)("levelType", levelType);
    f("isPlayingEventLevel", isPlayingEventLevel)("currentLevelOrder", currentLevelOrder);
    f("winStreak", winStreak)("failStreak", failStreak)("usualFailStreak", usualFailStreak);
    f("lastUsualEaseName", lastUsualEaseName)("plannedLevel", plannedLevel);
    f("playedRecommendedSeeds", playedRecommendedSeeds);
}

// The members to keep are put into a temporary, as the source is const, and one assignment then
// replaces everything. With level 12 in the source and 9 here, 12 arrives, and so does any member
// added later.
void LevelData::CopyFrom(const LevelData& source) {
    if (&source == this) return;
    LevelData copy = source;
    copy.levelType = levelType;
    copy.lastUsualEaseName = std::move(lastUsualEaseName);
    *this = std::move(copy);
    CrashValues::Set("currentLevelOrder", std::to_string(currentLevelOrder));
}

void QuestData::QuestItem::Fields(Base::JsonFields& f) {
    f("id", id)("state", state)("selectedVariantName", selectedVariantName);
}

void QuestData::Fields(Base::JsonFields& f) {
    f("lastCompletedQuestId", lastCompletedQuestId)("currentChapterOrder", currentChapterOrder);
    f("currentChapterId", currentChapterId)("currentQuests", currentQuests)("completedQuests", completedQuests);
    f("completedChapters", completedChapters)("hasQuestsToRemind", hasQuestsToRemind);
    f("gotPresentForCurrentChapter", gotPresentForCurrentChapter);
}

void QuestData::CopyFrom(const QuestData& source) {
    if (&source == this) return;
    *this = source;
    CrashValues::Set("lastCompletedQuestId", std::to_string(lastCompletedQuestId));
}

void TutorialData::Fields(Base::JsonFields& f) { f("closedStepIds", closedStepIds); }

void WinStreakData::Fields(Base::JsonFields& f) {
    f("currentWinStreakLevel", currentWinStreakLevel)("softDropCount", softDropCount);
    f("levelOneTurnSpended", levelOneTurnSpended);
}

// Names what it copies, so a new member stays behind until it is added here.
void WinStreakData::CopyFrom(const WinStreakData& source) {
    currentWinStreakLevel = source.currentWinStreakLevel;
    softDropCount = source.softDropCount;
}

void DailyBonusData::Fields(Base::JsonFields& f) {
    f("pickupTime", pickupTime)("currentDayIndex", currentDayIndex)("libItemId", libItemId)("type", type);
    f("startTime", startTime)("completedItems", completedItems);
    f("lastLogDailyId", lastLogDailyId)("lastLogDay", lastLogDay);
}

// Everything is assigned and the two log marks are put back: with `lastLogDay` 4 here and 7 in the
// source, 4 remains.
void DailyBonusData::CopyFrom(const DailyBonusData& source) {
    const int dailyId = lastLogDailyId, day = lastLogDay;
    *this = source;
    lastLogDailyId = dailyId;
    lastLogDay = day;
}

} // namespace Quillmont::Game::Save
