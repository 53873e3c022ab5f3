/*
 * Checks a level text and splits it into blocks, each paired with the mech it belongs to and the
 * reader for its version. The constructor does all the work and throws at the first problem, so a
 * finished importer has passed every check here. The order matters: versions are compared before
 * readers are looked up, blocks exist before missing ones are searched for, and the board is read
 * last to give its area to the blocks. Apart from the board, the blocks are not read here but when
 * a Level imports them.
 */
#include "engine/core/JsonLevelImporter.h"
#include "base/Text.h"
#include "engine/core/LevelData.h"
#include "engine/core/M3Exception.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Match3Core {

using Base::Format;
using Base::Json;
using namespace Match3;

namespace {

constexpr std::string_view LEGACY_MECH_BLOCK_ID_PREFIX = "mech:";

[[noreturn]] void Fail(int code, std::string_view message) {
    throw M3Exception("JsonLevelImporter", message, {}, code);
}

// Works on its own view, so the id of the caller keeps its prefix. Both "mech:board" and "board"
// look up the name "board".
const MechDescriptor* TryFindMechDescriptorByBlockId(std::string_view blockId) {
    if (blockId.starts_with(LEGACY_MECH_BLOCK_ID_PREFIX)) blockId.remove_prefix(LEGACY_MECH_BLOCK_ID_PREFIX.size());
    return FindMechByName(blockId);
}

/// The first of the blocks that ask for the newest version.
const Json* FindBlockWithMaxRequiredVersion(const Json& level, bool forCore) {
    const Json* found = nullptr;
    for (const Json& block : level["blocks"].Items()) {
        const MechDescriptor* mech = TryFindMechDescriptorByBlockId(block["id"].AsText());
        // An id that names no mech counts as not core, so an unknown block that asks for a newer
        // version is reported as a version problem.
        if ((mech && mech->IsCore()) != forCore) continue;
        // Strictly greater, so the first one stays on a tie: of the versions 3, 5, 5 the second
        // block is found.
        if (!found || LevelBlock::ToInt(block["reqVer"]) > LevelBlock::ToInt((*found)["reqVer"])) found = &block;
    }
    return found;
}

// Both are null when nothing matches. A mech without a reader means that the mech is known but not
// in this version.
struct ReaderOfMech {
    const MechDescriptor* mech;
    const BlockReader* reader;
};

// Readers of the current format are found with an empty legacy id. The version must be equal; a
// lower or higher one is no substitute.
const BlockReader* FindReader(const MechDescriptor& mech, std::string_view legacyBlockId, int version) {
    if (mech.levelData)
        for (const BlockReader& reader : mech.levelData->readers)
            if (reader.version == version && reader.legacyBlockId == legacyBlockId) return &reader;
    return nullptr;
}

/// Versions are served exactly. An id that names a mech never reaches the readers of older ids, but for the board of
/// files from before the core had a version.
ReaderOfMech FindReader(std::string_view blockId, int version, bool isLegacyBoardMode) {
    const MechDescriptor* owner = TryFindMechDescriptorByBlockId(blockId);
    // The whole id is compared here, so "mech:board" goes to the current readers even in legacy
    // mode.
    if (owner && !(isLegacyBoardMode && blockId == "board")) {
        // A mech that has no readers at all is an error of its own, apart from a version that is
        // not served.
        if (!owner->levelData || owner->levelData->readers.empty())
            throw Base::Error(Format("Not implemented: level block of mech {0}", owner->name));
        return {owner, FindReader(*owner, {}, version)};
    }
    if (blockId.empty()) return {}; // the readers of no older id have none
    for (const MechDescriptor& mech : Mechs())
        if (const BlockReader* reader = FindReader(mech, blockId, version)) return {&mech, reader};
    return {};
}

} // namespace

JsonLevelImporter::JsonLevelImporter(std::string_view jsonText, std::string fileName, int levelPreprod)
    : _fileName(std::move(fileName)), _levelPreprod(levelPreprod) {
    if (jsonText.empty()) Fail(ELevelImportError::NO_TEXT, "Source JSON is null or empty!");
    const std::optional<Json> level = Json::TryParse(jsonText);
    if (!level || !level->IsObject()) Fail(ELevelImportError::INVALID_JSON, "Source JSON is invalid!");
    if (LevelBlock::ToInt((*level)["buildVer"]) == 0)
        Fail(ELevelImportError::INVALID_BUILD_VERSION, "Invalid buildVer!");
    // Checked ahead of the versions, so a file of another project is reported as such and not as
    // too new.
    if (const std::string& project = (*level)["project"].AsText(); project != M3Diff::PROJECT_NAME)
        Fail(ELevelImportError::WRONG_PROJECT,
             Format("Wrong project (got:{0}, need:{1})!", project, M3Diff::PROJECT_NAME));
    // Must come before CreateBlocks, which would fail on a newer block with the less helpful
    // message that no importer can be created.
    CheckVersions(*level);
    _buildMinorVersion = LevelBlock::ToInt((*level)["buildMinorVer"]);
    CreateBlocks(*level);
    CheckForMissingBlocks();
    InitBoardArea();
}

void JsonLevelImporter::CheckVersions(const Json& level) const {
    const auto check = [&](bool forCore, int version, int code, std::string_view message) {
        const Json* block = FindBlockWithMaxRequiredVersion(level, forCore);
        // The block with the highest demand decides for all: if the engine meets its version, it
        // meets the others. Without such a block there is nothing to check.
        if (!block || LevelBlock::ToInt((*block)["reqVer"]) <= version) return;
        Fail(code, Format(message, LevelBlock::ToInt((*block)["reqVer"]), (*block)["id"].AsText()));
    };
    // Files without a core version skip this check; the same condition turns on the legacy board
    // mode in CreateBlocks.
    if (LevelBlock::ToInt(level["buildCoreVer"]) > 0)
        check(true, M3Diff::CORE_VERSION, ELevelImportError::NEWER_CORE_REQUIRED,
              "CoreVersion {0}+ required for mech: {1}!");
    check(false, M3Diff::VERSION, ELevelImportError::NEWER_VERSION_REQUIRED, "Version {0}+ required for mech: {1}!");
}

void JsonLevelImporter::CreateBlocks(const Json& level) {
    const bool isLegacyBoardMode = LevelBlock::ToInt(level["buildCoreVer"]) == 0;
    for (const Json& block : level["blocks"].Items()) {
        const std::string& id = block["id"].AsText();
        const int version = LevelBlock::ToInt(block["reqVer"]);
        const ReaderOfMech found = FindReader(id, version, isLegacyBoardMode);
        if (!found.reader)
            throw M3Exception("BaseBlockImporterFactory",
                              Format("Can't create importer for block: {0}, for version: {1}", id, version));
        // The data of a block is a string that holds a JSON document itself, so it is parsed a
        // second time.
        std::optional<Json> data = Json::TryParse(block["data"].AsText());
        if (!data || !data->IsObject()) throw M3Exception(id, "block has no data");
        // Blocks keep the order of the file, which decides which of two blocks of one mech
        // FindBlock returns. The importer is passed on before its board has been read.
        _blocks.push_back({found.mech, found.reader, LevelBlock(*this, id, std::move(*data))});
    }
}

/// A file without goals is an old one that keeps them in other blocks.
void JsonLevelImporter::CheckForMissingBlocks() const {
    // Must run before InitBoardArea, which takes the board block for granted. Mechs that are
    // optional or are not imported may be absent.
    for (const MechDescriptor& mech : Mechs())
        if (mech.inLevelIncludingPolicy == EInLevelIncludingPolicy::Always &&
            mech.levelDataImportingPolicy == ELevelDataImportingPolicy::Always && mech.id != MechId::GOAL &&
            !HasMech(mech.id))
            Fail(ELevelImportError::MISSING_BLOCK, Format("Can't create importer for missing block: {0}", mech.name));
}

void JsonLevelImporter::InitBoardArea() {
    const Block& board = *FindBlock(MechId::BOARD);
    // The board goes first because its area is what the blocks, its own included, are given next.
    board.reader->read(_board, board.block);
    for (Block& block : _blocks) block.block.LoadBoardArea(_board.area);
}

const JsonLevelImporter::Block* JsonLevelImporter::FindBlock(int mechId) const {
    // Each mech pointer is set, since CreateBlocks stores a block only after a reader was found
    // along with its mech.
    for (const Block& block : _blocks)
        if (block.mech->id == mechId) return &block;
    return nullptr;
}

} // namespace Quillmont::Match3Core
