#include "engine/core/BoardLevelMech.h"
#include "base/Text.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void ReadCells(BoardLevelMech& board, LevelBlock block, const GridRect& area) {
    block.LoadBoardArea(area);
    board.area = area;
    board.enabledCells = block.Cells("cells");
}

/// The first format knew one size only, whatever its counts say.
void ReadV1(BoardLevelMech& board, const LevelBlock& block) { ReadCells(board, block, {0, 0, 9, 11}); }

void ReadV2(BoardLevelMech& board, const LevelBlock& block) {
    constexpr int MAX_COUNT = 255; // replays keep rows and columns in a byte
    const int rowCount = block.Int("rowCount"), colCount = block.Int("colCount");
    if (!M3Math::IsInRange(rowCount, 1, MAX_COUNT) || !M3Math::IsInRange(colCount, 1, MAX_COUNT))
        block.Refuse(Base::Format("invalid board size: {0}x{1}", rowCount, colCount));
    ReadCells(board, block, {0, 0, rowCount, colCount});
    board.editorCellDelta = {block.Int("deltaRow"), block.Int("deltaCol")};
}

/// Files written before the core had a version of its own number the formats by the version of the game.
constexpr std::string_view OLD_FILES = "board";
constexpr BlockReader READERS[] = {
    {1, ReadBlock<ReadV1>},
    {2, ReadBlock<ReadV2>},
    {3, ReadBlock<ReadV2>},
    {20, ReadBlock<ReadV1>, nullptr, OLD_FILES},
    {23, ReadBlock<ReadV2>, nullptr, OLD_FILES},
    {1, ReadBlock<ReadV2>, nullptr, OLD_FILES},
    {31, ReadBlock<ReadV2>, nullptr, OLD_FILES},
};

} // namespace

extern const LevelDataKind BOARD_DATA{MakeLevelMech<BoardLevelMech>, READERS};

} // namespace Quillmont::Match3
