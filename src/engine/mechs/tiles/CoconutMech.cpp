/*
 * Registers the coconut mech and a reader for level blocks of version 84, which fills the shared
 * element data from the list "coconuts".
 */
#include "engine/mechs/tiles/CoconutMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(ElementTileLevelMech& mech, const LevelBlock& block) { mech.Read(block, "coconuts"); }

constexpr BlockReader READERS[] = {{84, ReadBlock<Read>}};

} // namespace

extern const MechKind COCONUT_MECH = MechKindOf<CoconutMech>;
extern const LevelDataKind COCONUT_DATA{MakeLevelMech<ElementTileLevelMech>, READERS};

} // namespace Quillmont::Match3
