#pragma once
#include "engine/core/BoardLevelMech.h"
#include <deque>

namespace Quillmont::Match3 {
struct BlockReader;
struct MechDescriptor;
} // namespace Quillmont::Match3

namespace Quillmont::Match3Core {

/// Why a text is no level. Every other failure has the code 0.
namespace ELevelImportError {
inline constexpr int NO_TEXT = 1;
inline constexpr int INVALID_JSON = 2; ///< no level document at all
inline constexpr int INVALID_BUILD_VERSION = 3;
inline constexpr int NEWER_CORE_REQUIRED = 4;
inline constexpr int NEWER_VERSION_REQUIRED = 5;
inline constexpr int MISSING_BLOCK = 6;
inline constexpr int WRONG_PROJECT = 7;
} // namespace ELevelImportError

/// A level file, checked and taken apart into its blocks. A Level imports itself from it and needs it no more.
class JsonLevelImporter {
public:
    struct Block {
        const Match3::MechDescriptor* mech;
        const Match3::BlockReader* reader;
        LevelBlock block;
    };

    /// Throws M3Exception with a code of ELevelImportError, or another error for data that no reader understands.
    explicit JsonLevelImporter(std::string_view jsonText, std::string fileName = {}, int levelPreprod = 0);

    JsonLevelImporter(const JsonLevelImporter&) = delete;
    JsonLevelImporter& operator=(const JsonLevelImporter&) = delete;

    const std::string& GetFileName() const { return _fileName; }
    /// Kept for the caller; the engine does not look at it.
    int GetLevelPreprod() const { return _levelPreprod; }

    /// Of the engine that wrote the file.
    int BuildMinorVersion() const { return _buildMinorVersion; }

    /// The first block of the mech, or nothing.
    const Block* FindBlock(int mechId) const;
    bool HasMech(int mechId) const { return FindBlock(mechId) != nullptr; }
    const std::deque<Block>& Blocks() const { return _blocks; }
    const BoardLevelMech& Board() const { return _board; }

private:
    void CheckVersions(const Base::Json& level) const;
    void CreateBlocks(const Base::Json& level);
    void CheckForMissingBlocks() const;
    void InitBoardArea();

    std::string _fileName;
    int _levelPreprod;
    int _buildMinorVersion = 0;
    std::deque<Block> _blocks;
    BoardLevelMech _board;
};

} // namespace Quillmont::Match3Core
