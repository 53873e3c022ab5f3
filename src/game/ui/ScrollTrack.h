#pragma once
#include "platform/ui/ScrollView.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

/// Long lists that scroll along one axis. Positions go from 0 to 1 as those of the scroll view do, so a list that runs
/// down begins at 1.
namespace Quillmont::Game::ScrollTrack {

float Position(const Platform::ScrollView& view);
void SetPosition(Platform::ScrollView& view, float position);
/// Where the view stands when a part of its content lies at its beginning, with so much free before it. Layouts must
/// have settled.
float TargetFor(const Platform::ScrollView& view, const Platform::UiRect& part, float free);
/// Where the list ends.
inline float End(const Platform::ScrollView& view) { return view.IsVertical() ? 0 : 1; }
Platform::Tween ScrollTo(Platform::ScrollView& view, Ui::DebugInfo info, float position, float seconds = 0.4f);

/// A list runs down on upright screens and to the right on wide ones, and begins anew. `strip` is what scrolls.
void Turn(Platform::ScrollView& view, Platform::UiRect& strip, bool isUpright);

/// Whether two rectangles that are not turned overlap on the screen.
bool Overlap(const Platform::UiRect& one, const Platform::UiRect& other);

} // namespace Quillmont::Game::ScrollTrack
