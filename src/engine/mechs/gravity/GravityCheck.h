#pragma once
#include "engine/rules/Fwd.h"
#include <string>

namespace Quillmont::Match3 {

/// What gravity has left undone on a board at rest, a line for each fault; empty when it is sound: no tile could still
/// fall, no generator could still fill a cell, and the links of both ends agree.
std::string FindGravityFaults(MechApi& api);

} // namespace Quillmont::Match3
