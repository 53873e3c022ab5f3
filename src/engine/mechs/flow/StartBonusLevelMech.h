#pragma once
#include "engine/core/LevelBlock.h"
#include "engine/rules/InputAction.h"

namespace Quillmont::Match3Core {
class BaseReplayDataReader;
class BaseReplayDataWriter;
} // namespace Quillmont::Match3Core

namespace Quillmont::Match3 {

enum class EStartBonusType : std::uint8_t { None = 0, BoostTileSpawn = 1, DoubleJet = 2, ExtraTurns = 3 };
/// The feature of the game that granted a bonus.
enum class EStartBonusEventType : std::uint8_t { Undefined = 0, None = 1, Paints = 2, Garden = 3 };

/// Something that a round grants when it starts.
struct StartBonus {
    EStartBonusType type = EStartBonusType::None;
    EStartBonusEventType eventType = EStartBonusEventType::Undefined;
    bool isFree = true;
    int value = 0; ///< the mech id of the boost tile, or the number of turns

    static StartBonus BoostTileSpawn(int boostTileMechId, EStartBonusEventType eventType, bool isFree) {
        return {EStartBonusType::BoostTileSpawn, eventType, isFree, boostTileMechId};
    }
    static StartBonus DoubleJet(EStartBonusEventType eventType, bool isFree) {
        return {EStartBonusType::DoubleJet, eventType, isFree};
    }
    static StartBonus ExtraTurns(int extraTurnCount, EStartBonusEventType eventType, bool isFree) {
        return {EStartBonusType::ExtraTurns, eventType, isFree, extraTurnCount};
    }

    friend bool operator==(const StartBonus&, const StartBonus&) = default;
    std::string Text() const;
    /// All but the type, which the replay keeps in front.
    void WriteParamsWithWriter(BaseReplayDataWriter& writer) const;
    void ReadParamsWithReader(BaseReplayDataReader& reader);
};

/// A boost that the player chose before the level.
struct StartAndFailBoostsInfo {
    EStartAndFailBoostsType type;
    bool isFree;
    friend bool operator==(const StartAndFailBoostsInfo&, const StartAndFailBoostsInfo&) = default;
};
std::string_view ToText(EStartAndFailBoostsType type);

class StartBonusLevelMech : public BaseLevelMech {
public:
    /// A cell reserved for one kind of boost tile.
    struct BoostSpawnAllowanceMark {
        int boostTileMechId;
        GridCell pos;
    };
    std::vector<GridCell> boostSpawnProhibitedPoses;
    std::vector<BoostSpawnAllowanceMark> boostSpawnAllowanceMarks;

    // Set by the caller.
    std::vector<StartAndFailBoostsInfo> startBoostsInfos;
    std::vector<StartBonus> winStreakBonuses;

    /// What the start boosts grant; an engine error for a boost that is none of the start.
    std::vector<StartBonus> EnumerateSimpleBonuses() const;
};

} // namespace Quillmont::Match3
