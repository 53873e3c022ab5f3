#include "engine/rules/BaseMech.h"
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

void BaseMech::HasBecomeStable() { _api->HandleMechStabilized(); }
void BaseMech::HasBecomeUnstable() { _api->HandleMechDestabilized(); }

} // namespace Quillmont::Match3
