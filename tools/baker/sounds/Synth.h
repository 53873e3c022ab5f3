#pragma once
#include "baker/sounds/Wave.h"
#include "base/Json.h"

namespace Quillmont::Bake {

/// Plays a sound's recipe: layers of instruments, a room around them, an even loudness. docs/content.md tells how they
/// are written.
Wave PlayRecipe(const Base::Json& recipe);

} // namespace Quillmont::Bake
