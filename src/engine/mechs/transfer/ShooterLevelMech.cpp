/*
 * Turns level data for tvs and lollipop boxes into the entries of their level mechs. Each reader
 * table ties a number to the functions that read a block, and the two kinds at the end join a
 * table to the mech it fills. Both launchers get their aiming marks through ReadMarks.
 */
#include "engine/mechs/transfer/ShooterLevelMech.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/shared/SquareObjectMech.h"

namespace Quillmont::Match3 {
namespace {

// The order follows the fields of AimingMarks: prohibited, then preferred. Both have the same
// type, so a swap would compile unnoticed.
AimingMarks ReadMarks(const LevelBlock& block, const Base::Json& data) {
    return {block.ToCells(data["pcl"]), block.ToCells(data["hpcl"])};
}

void ReadTvs(TvLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& tv : block.List("tvs"))
        mech.tvs.push_back({block.ToRect(tv["p"], SquareObject::SIZE, SquareObject::SIZE),
                            {LevelBlock::ToInt(tv["m"]), LevelBlock::ToInt(tv["t"])},
                            block.ToCount(tv["c"]),
                            ReadMarks(block, tv)});
}
/// Tvs had no marks yet.
void ReadTvsV46(TvLevelMech& mech, const LevelBlock& block) {
    // Reads in full and then drops the marks, so a block ReadTvs refuses is refused here too.
    ReadTvs(mech, block);
    for (TvLevelMech::Tv& tv : mech.tvs) tv.marks = {};
}

void ReadLollipopBoxes(LollipopBoxLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& box : block.List("boxes")) {
        mech.boxes.push_back({block.ToCell(box["p"]), LevelBlock::ToInt(box["l"]), {}, ReadMarks(block, box)});
        for (const Base::Json& color : box["ic"].Items()) {
            // Called only for its check; the number itself is stored. Zero and below are special
            // values, not colours, and skip it.
            if (LevelBlock::ToInt(color) > 0) block.ToColorId(color); // refuses unknown ones
            mech.boxes.back().itemColors.push_back(LevelBlock::ToInt(color));
        }
    }
}

constexpr BlockReader TV_READERS[] = {{46, ReadBlock<ReadTvsV46>, ReadGoalByFlag<AddGoalForAll<"tvs">>},
                                      {48, ReadBlock<ReadTvs>, ReadGoalByFlag<AddGoalForAll<"tvs">>},
                                      {55, ReadBlock<ReadTvs>}};
constexpr BlockReader LOLLIPOP_BOX_READERS[] = {{53, ReadBlock<ReadLollipopBoxes>, ReadGoalByMode<"boxes">},
                                                {55, ReadBlock<ReadLollipopBoxes>}};

} // namespace

// Without extern a namespace-level const would be visible in this source alone.
extern const LevelDataKind TV_DATA{MakeLevelMech<TvLevelMech>, TV_READERS};
extern const LevelDataKind LOLLIPOP_BOX_DATA{MakeLevelMech<LollipopBoxLevelMech>, LOLLIPOP_BOX_READERS};

} // namespace Quillmont::Match3
