/*
 * Builds the playable data of a level from an importer and answers queries about it. Import first
 * notes which optional mechs the file has, then creates and fills the data of each mech that takes
 * part. It adds to what is there, so Clear has to come before another import.
 */
#include "engine/core/Level.h"
#include "engine/core/JsonLevelImporter.h"
#include "engine/core/LevelData.h"
#include "engine/core/ReplayText.h"
#include "engine/mechs/flow/GoalLevelMech.h"

namespace Quillmont::Match3Core {

using namespace Match3;

EDecodeErrorType LevelReplay::TryLoadForPlayback(std::string_view replayCode) {
    auto replay = std::make_shared<Replay>();
    // Decoded into a fresh object, so the replay in use is replaced only after success.
    const EDecodeErrorType error = TryLoadReplayFromString(replayCode, *replay);
    if (error == EDecodeErrorType::None) LoadForPlayback(std::move(replay));
    return error;
}

void Level::Import(const JsonLevelImporter& importer) {
    // Has to finish before the loop below, because IncludesMech looks up optional mechs in this
    // set.
    for (const JsonLevelImporter::Block& block : importer.Blocks())
        if (block.mech->inLevelIncludingPolicy == EInLevelIncludingPolicy::Optional)
            _extraMechIds.insert(block.mech->id);
    // Follows the order of the mech registry, not that of the file.
    for (const MechDescriptor& mech : Match3::Mechs()) {
        if (mech.levelDataImportingPolicy == ELevelDataImportingPolicy::Never || !mech.levelData || !IncludesMech(mech))
            continue;
        BaseLevelMech& levelMech = *_mechs.emplace_back(mech.levelData->create());
        levelMech.id = mech.id;
        // A mech without a block keeps the data as created, except that goals are then gathered
        // from older blocks.
        if (const JsonLevelImporter::Block* block = importer.FindBlock(mech.id))
            block->reader->read(levelMech, block->block);
        else if (mech.id == MechId::GOAL) static_cast<GoalLevelMech&>(levelMech).ImportLegacyGoals(importer);
    }
}

void Level::Clear() {
    levelId = levelLib = 0;
    _randomSeed = 0;
    // Drops a loaded replay, so the next round records.
    replay.LoadForRecord();
    _extraMechIds.clear();
    _mechs.clear();
}

bool Level::IncludesMech(const MechDescriptor& mech) const {
    return mech.inLevelIncludingPolicy == EInLevelIncludingPolicy::Always || HasOptionalMech(mech.id);
}

std::vector<LevelGoalData> Level::Goals() const {
    std::vector<LevelGoalData> goals;
    // Goals that lead to another mech are left out. Throws if the level has no goal data, as
    // before an import.
    for (const GoalLevelMech::Goal& goal : GetMech<GoalLevelMech>().goals)
        if (goal.destMechId == MechId::GOAL) goals.push_back({goal.srcMechId, goal.count, goal.subId});
    return goals;
}

void Level::FailToGetMech(const std::type_info& type) {
    throw M3Exception("Level", "cant get mech item for: " + Base::TypeName(type));
}

} // namespace Quillmont::Match3Core
