#pragma once
#include "base/Json.h"

namespace Quillmont::Match3 {

/// The lowest format that can hold what a block of `version` holds, and 0 for an empty one: what whoever writes level
/// files stores as `reqVer`, so that older games can play what does not need the new format.
int GetMinRequiredVersion(int mechId, int version, const Base::Json& data);

} // namespace Quillmont::Match3
