/*
 * Registers the coffee mech and its level data; the reader for version 70 takes the elements from
 * the list "cups".
 */
#include "engine/mechs/tiles/CoffeeMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(ElementTileLevelMech& mech, const LevelBlock& block) { mech.Read(block, "cups"); }

constexpr BlockReader READERS[] = {{70, ReadBlock<Read>}};

} // namespace

extern const MechKind COFFEE_MECH = MechKindOf<CoffeeMech>;
extern const LevelDataKind COFFEE_DATA{MakeLevelMech<ElementTileLevelMech>, READERS};

} // namespace Quillmont::Match3
