/*
 * Defines the constant that describes BoxMech as a kind of mech.
 */
#include "engine/mechs/blockers/BoxMech.h"

namespace Quillmont::Match3 {

extern const MechKind BOX_MECH = MechKindOf<BoxMech>;

} // namespace Quillmont::Match3
