/*
 * Reads the cells marked for colour groups from a level block; the readers numbered 20 and 31
 * differ in the key they look up, and both fill the same list.
 */
#include "engine/mechs/tiles/PainterLevelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void ReadV31(PainterLevelMech& mech, const LevelBlock& block) {
    mech.colorGroupMarkedCells = block.Cells("colorGroupMarks");
}

void ReadV20(PainterLevelMech& mech, const LevelBlock& block) { mech.colorGroupMarkedCells = block.Cells("marks"); }

constexpr BlockReader READERS[] = {{20, ReadBlock<ReadV20>, nullptr, "tile-color-groups"}, {31, ReadBlock<ReadV31>}};

} // namespace

extern const LevelDataKind PAINTER_DATA{MakeLevelMech<PainterLevelMech>, READERS};

} // namespace Quillmont::Match3
