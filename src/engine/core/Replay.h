#pragma once
#include "engine/mechs/tiles/GeneratorLevelMech.h"
#include "engine/mechs/flow/StartBonusLevelMech.h"
#include "engine/rules/InputAction.h"
#include "engine/rules/MagicTimePrices.h"

namespace Quillmont::Match3Core {
class Level;
}

namespace Quillmont::Match3 {

/// All that a round follows from, beside its level file: the seed, what the caller set, and each action with its time.
class Replay {
public:
    int version = 0; ///< of the engine that took the replay; 0 when unknown
    int minorVersion = 0;
    int randomSeed = 0;
    std::vector<InputActionLogItem> inputActionLogItems; ///< by time

    int levelId = 0;
    int levelLib = 0;
    std::vector<StartAndFailBoostsInfo> startBoostsInfos;
    std::vector<StartBonus> winStreakStartBonuses;
    std::vector<GeneratorLevelMech::ColorWeightOverride> genColorWeightOverrides;
    int turnCountOverride = 0;
    int swapDuration = 0;
    float gravityMaxVel = 0;
    float gravityAcc = 0;
    int jetFlightDurationCoef1 = 0;
    int jetFlightDurationCoef2 = 0;
    int jetFlightMaxTotalDuration1 = 0;
    int jetFlightMaxTotalDuration2 = 0;

    bool areEventTokensOn = false;
    bool isTutorialOff = false;
    std::optional<int> startAllowedTime; ///< when the views let the start bonuses begin
    MagicTimePrices magicTimePrices;

    void ImportDataFromLevel(const Level& level);
    /// All but the level's id and library.
    void ExportDataToLevel(Level& level) const;
    /// Drops the actions later than this.
    void TruncateTime(int maxTotalTime);
    /// For people, a field a line.
    std::string GetDebugInfo() const;
};

/// Brings what the caller set in a level to what a replay can keep, so that the round and its replay run alike.
void FitLevelToReplay(Level& level);

} // namespace Quillmont::Match3
