#pragma once
#include "platform/scene/Component.h"

namespace Quillmont::Game {

/// Marks the place where a finger rests on a piece of furniture that can be changed.
namespace DecorSelector {

void Show(Platform::Vec2 screenPoint);
void Hide();
void Destroy();

} // namespace DecorSelector

} // namespace Quillmont::Game
