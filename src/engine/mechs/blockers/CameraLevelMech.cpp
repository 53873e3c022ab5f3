/*
 * Reads the cells of a level's cameras from the list "cameras" of its data block; a camera has no
 * other data here.
 */
#include "engine/mechs/blockers/CameraLevelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(CameraLevelMech& mech, const LevelBlock& block) { mech.cameraPoses = block.Cells("cameras"); }

constexpr BlockReader READERS[] = {{58, ReadBlock<Read>}};

} // namespace

extern const LevelDataKind CAMERA_DATA{MakeLevelMech<CameraLevelMech>, READERS};

} // namespace Quillmont::Match3
