/*
 * Registers the duck mech, which GuidableTileMech drives with direction up.
 */
#include "engine/mechs/tiles/DuckMech.h"

namespace Quillmont::Match3 {

extern const MechKind DUCK_MECH = MechKindOf<DuckMech>;

} // namespace Quillmont::Match3
