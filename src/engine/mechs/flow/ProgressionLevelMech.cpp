/*
 * Reads the pages of a level from its data block into `ProgressionLevelMech`, giving them one
 * fixed size and refusing a level without pages.
 */
#include "engine/mechs/flow/ProgressionLevelMech.h"
#include "engine/core/LevelData.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Match3 {
namespace {

void Read(ProgressionLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& page : block.List("pages")) {
        const GridRect area(LevelBlock::ToInt(page["row"]), LevelBlock::ToInt(page["col"]),
                            M3Diff::PROGRESSION_PAGE_ROW_COUNT, M3Diff::PROGRESSION_PAGE_COL_COUNT);
        // A page may hang over the edge of the board, but must share some of it:
        // `ProgressionMech::CurrentBoardArea()` dereferences the intersection without a check.
        if (!area.Intersects(block.BoardArea())) block.Refuse("page outside the board: " + area.Text());
        mech.pages.push_back(area);
    }
    mech.isSingleMode = block.Int("single") == 1;
    if (mech.pages.empty()) block.Refuse("no pages");
}

constexpr BlockReader READERS[] = {{31, ReadBlock<Read>}};

} // namespace

extern const LevelDataKind PROGRESSION_DATA{MakeLevelMech<ProgressionLevelMech>, READERS};

} // namespace Quillmont::Match3
