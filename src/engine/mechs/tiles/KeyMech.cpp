#include "engine/mechs/tiles/KeyMech.h"

namespace Quillmont::Match3 {

extern const MechKind KEY_MECH = MechKindOf<KeyMech>;

} // namespace Quillmont::Match3
