#pragma once
#include "engine/rules/MechId.h"
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

namespace Quillmont::Match3Core {
class BaseLevelMech;
class LevelBlock;
class LegacyGoals;
} // namespace Quillmont::Match3Core

namespace Quillmont::Match3 {

class BaseMech;
class RoundMechs;

/// Whether a round has the mech always, or only when the level has a block for it.
enum class EInLevelIncludingPolicy : std::uint8_t { Always = 0, Optional = 1 };
/// Whether a level file carries a block for the mech.
enum class ELevelDataImportingPolicy : std::uint8_t { Never = 0, Optional = 1, Always = 2 };
enum class ERoundGoals : std::uint8_t { None, Single, Multiple };

/// Makes a mech and enters it in the lists of every capability it has. See MechKindOf in RoundMechs.h.
struct MechKind {
    BaseMech& (*create)(RoundMechs& mechs);
};

/// One format of a mech's level block.
struct BlockReader {
    int version;
    void (*read)(Match3Core::BaseLevelMech& target, const Match3Core::LevelBlock& block);
    /// Goals that old formats kept in the mech's own block; none in newer ones.
    void (*readGoals)(Match3Core::LegacyGoals& target, const Match3Core::LevelBlock& block) = nullptr;
    /// Set for a block that goes by another id than its mech's name.
    std::string_view legacyBlockId = {};
};

/// The level data of a mech and the formats it is read from; a block of any other version is refused.
struct LevelDataKind {
    std::unique_ptr<Match3Core::BaseLevelMech> (*create)();
    std::span<const BlockReader> readers = {};
};

/// One row of the registry.
struct MechDescriptor {
    int id;
    std::string_view name; ///< also the id of its block in level files
    EInLevelIncludingPolicy inLevelIncludingPolicy;
    ELevelDataImportingPolicy levelDataImportingPolicy;
    ERoundGoals roundGoals;
    const MechKind* mech = nullptr; ///< none while the mech is not built: a level that needs it is refused
    const LevelDataKind* levelData = nullptr;

    bool IsCore() const { return id == MechId::BOARD; }
    bool SupportsMultipleRoundGoals() const { return roundGoals == ERoundGoals::Multiple; }
};

/// All mechs. The order is behaviour: a round creates, loads and asks its mechs in it.
std::span<const MechDescriptor> Mechs();
/// None for an id or name that no mech has.
const MechDescriptor* FindMechById(int mechId);
const MechDescriptor* FindMechByName(std::string_view name);
/// The mech's name, or its number when no mech has the id.
std::string MechName(int mechId);

} // namespace Quillmont::Match3
