#pragma once
#include "platform/scene/SceneObject.h"

namespace Quillmont::Game {

/// Furniture that was just put there falls the last bit, thuds, and raises dust. What hangs or lies under everything
/// has no shadow on the floor, and does not.
void LandDecor(Platform::SceneObject& variant);
/// It was chosen for good.
void SparkleDecor(Platform::SceneObject& variant);

} // namespace Quillmont::Game
