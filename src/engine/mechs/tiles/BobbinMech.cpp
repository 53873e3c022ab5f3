/*
 * Joins the bobbin mech to its level data, which the shared element reader fills.
 */
#include "engine/mechs/tiles/BobbinMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(ElementTileLevelMech& mech, const LevelBlock& block) { mech.Read(block, "bobbins"); }

constexpr BlockReader READERS[] = {{79, ReadBlock<Read>}};

} // namespace

// Without extern, a const at namespace scope could not be linked from other files.
extern const MechKind BOBBIN_MECH = MechKindOf<BobbinMech>;
extern const LevelDataKind BOBBIN_DATA{MakeLevelMech<ElementTileLevelMech>, READERS};

} // namespace Quillmont::Match3
