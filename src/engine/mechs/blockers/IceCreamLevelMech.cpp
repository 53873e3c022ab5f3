/*
 * Reads ice cream stands from level data into IceCreamLevelMech. The readers share ReadStands and
 * differ in how sockets get their colours: the older form gives just a number of sockets and
 * borrows the level's colours in order, the later one lists a colour for each socket.
 */
#include "engine/mechs/blockers/IceCreamLevelMech.h"
#include "engine/core/JsonLevelImporter.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/shared/SquareObjectMech.h"

namespace Quillmont::Match3 {
namespace {

template<class ReadColors>
void ReadStands(IceCreamLevelMech& mech, const LevelBlock& block, ReadColors readColors) {
    for (const Base::Json& stand : block.List("stands"))
        mech.stands.push_back({block.ToRect(stand["p"], SquareObject::SIZE, SquareObject::SIZE), readColors(stand)});
}

/// A socket for each of the first colours of the level.
void ReadV49(IceCreamLevelMech& mech, const LevelBlock& block) {
    const JsonLevelImporter::Block* generators = block.Importer().FindBlock(MechId::GENERATOR);
    const std::span<const Base::Json> levelColors = generators->block.List("colors");
    ReadStands(mech, block, [&](const Base::Json& stand) {
        const int count = LevelBlock::ToInt(stand["l"]);
        // Guards first() below, which must not go beyond the list: with 4 level colours a stand
        // may have 4 sockets, but 5 are refused.
        if (count < 0 || count > static_cast<int>(levelColors.size())) block.Refuse("more sockets than colours");
        std::vector<std::optional<int>> colorIds;
        for (const Base::Json& color : levelColors.first(static_cast<std::size_t>(count)))
            colorIds.push_back(block.ToColorId(color));
        return colorIds;
    });
}
void ReadV82(IceCreamLevelMech& mech, const LevelBlock& block) {
    ReadStands(mech, block, [&](const Base::Json& stand) {
        std::vector<std::optional<int>> colorIds;
        for (const Base::Json& color : stand["clrs"].Items()) colorIds.push_back(block.ToColorId(color));
        return colorIds;
    });
}

void AddGoal(LegacyGoals& goals, const LevelBlock& block) {
    // Each socket is one step of the goal, so stands with 3 and 4 sockets ask for 7.
    int socketCount = 0;
    for (const Base::Json& stand : block.List("stands")) socketCount += LevelBlock::ToInt(stand["l"]);
    goals.Add(socketCount, 0, true);
}

constexpr BlockReader READERS[] = {
    {49, ReadBlock<ReadV49>, ReadGoalByFlag<AddGoal>}, {55, ReadBlock<ReadV49>}, {82, ReadBlock<ReadV82>}};

} // namespace

extern const LevelDataKind ICE_CREAM_DATA{MakeLevelMech<IceCreamLevelMech>, READERS};

} // namespace Quillmont::Match3
