#include "engine/mechs/flow/StartBonusLevelMech.h"
#include "base/Text.h"
#include "engine/core/LevelData.h"
#include "engine/core/M3Exception.h"
#include "engine/core/ReplayData.h"

namespace Quillmont::Match3 {
namespace {

void ReadV40(StartBonusLevelMech& mech, const LevelBlock& block) {
    mech.boostSpawnProhibitedPoses = block.Cells("prohibitedCells");
    for (const Base::Json& mark : block.List("allowanceMarks"))
        mech.boostSpawnAllowanceMarks.push_back({LevelBlock::ToInt(mark["id"]), block.ToCell(mark["p"])});
}

void ReadV32(StartBonusLevelMech& mech, const LevelBlock& block) {
    mech.boostSpawnProhibitedPoses = block.Cells("poses");
}

constexpr BlockReader READERS[] = {{40, ReadBlock<ReadV40>}, {32, ReadBlock<ReadV32>, nullptr, "mech:start-boosts"}};

} // namespace

extern const LevelDataKind START_BONUS_DATA{MakeLevelMech<StartBonusLevelMech>, READERS};

std::string StartBonus::Text() const {
    switch (type) {
    case EStartBonusType::BoostTileSpawn:
        return "SpawnTile(" + MechName(value) + ")";
    case EStartBonusType::DoubleJet:
        return "DoubleJet";
    case EStartBonusType::ExtraTurns:
        return Base::Format("ExtraTurns({0})", value);
    case EStartBonusType::None:
        break;
    }
    return "None";
}

void StartBonus::WriteParamsWithWriter(BaseReplayDataWriter& writer) const {
    writer.WriteHalfByte(static_cast<int>(eventType));
    if (type != EStartBonusType::DoubleJet) writer.WriteByte(value);
}

void StartBonus::ReadParamsWithReader(BaseReplayDataReader& reader) {
    eventType = static_cast<EStartBonusEventType>(reader.ReadHalfByte());
    if (type != EStartBonusType::DoubleJet) value = reader.ReadByte();
}

std::string_view ToText(EStartAndFailBoostsType type) {
    switch (type) {
    case EStartAndFailBoostsType::None:
        return "None";
    case EStartAndFailBoostsType::ColorBomb:
        return "ColorBomb";
    case EStartAndFailBoostsType::DoubleJet:
        return "DoubleJet";
    case EStartAndFailBoostsType::BombAndRocket:
        return "BombAndRocket";
    case EStartAndFailBoostsType::Moves:
        return "Moves";
    }
    return "?";
}

std::vector<StartBonus> StartBonusLevelMech::EnumerateSimpleBonuses() const {
    constexpr auto NO_EVENT = EStartBonusEventType::None;
    std::vector<StartBonus> bonuses;
    for (const auto& [type, isFree] : startBoostsInfos) {
        switch (type) {
        case EStartAndFailBoostsType::None:
            break;
        case EStartAndFailBoostsType::ColorBomb:
            bonuses.push_back(StartBonus::BoostTileSpawn(MechId::COLOR_BOMB, NO_EVENT, isFree));
            break;
        case EStartAndFailBoostsType::DoubleJet:
            bonuses.push_back(StartBonus::DoubleJet(NO_EVENT, isFree));
            break;
        case EStartAndFailBoostsType::BombAndRocket:
            bonuses.push_back(StartBonus::BoostTileSpawn(MechId::LINE, NO_EVENT, isFree));
            bonuses.push_back(StartBonus::BoostTileSpawn(MechId::BOMB, NO_EVENT, isFree));
            break;
        default:
            throw M3Exception("StartBonusLevelMech", Base::Format("invalid start boost: {0}", ToText(type)));
        }
    }
    return bonuses;
}

} // namespace Quillmont::Match3
