/*
 * Turns places in a list into scroll positions from 0 to 1 and moves the view there, at once or by
 * a tween. The axis is asked of the view on each call, so the same calls serve a list before and
 * after it is turned.
 */
#include "game/ui/ScrollTrack.h"
#include <algorithm>

namespace Quillmont::Game {

using namespace Platform;

float ScrollTrack::Position(const ScrollView& view) {
    return view.IsVertical() ? view.VerticalPosition() : view.HorizontalPosition();
}

void ScrollTrack::SetPosition(ScrollView& view, float position) {
    if (view.IsVertical()) view.SetVerticalPosition(position);
    else view.SetHorizontalPosition(position);
}

float ScrollTrack::TargetFor(const ScrollView& view, const UiRect& part, float free) {
    const UiRect* content = view.Content();
    // Without content this is the beginning: 1 for a vertical list, 0 for a horizontal one.
    if (!content) return 1 - End(view);
    const Rect all = content->LocalRect(), own = part.LocalRect();
    const Vec3 corner = content->FromOther(part, {own.x, own.y + own.height, 0}); // upper left
    const bool isVertical = view.IsVertical();
    const float before = isVertical ? all.y + all.height - corner.y : corner.x - all.x;
    const float hidden = isVertical ? all.height - view.Viewport().Size().y : all.width - view.Viewport().Size().x;
    // With 600 hidden, a part 300 from the beginning and 60 free, the share is 0.4, so a vertical
    // list goes to 0.6. A list that fits its viewport stays at its beginning.
    const float share = hidden > 0 ? std::clamp((before - free) / hidden, 0.0f, 1.0f) : 0;
    return isVertical ? 1 - share : share;
}

Tween ScrollTrack::ScrollTo(ScrollView& view, Ui::DebugInfo info, float position, float seconds) {
    view.Stop();
    return view.IsVertical() ? Ui::DOVerticalNormalizedPosDbg(view, info, position, seconds)
                             : Ui::DOHorizontalNormalizedPosDbg(view, info, position, seconds);
}

void ScrollTrack::Turn(ScrollView& view, UiRect& strip, bool isUpright) {
    const Vec2 begin = isUpright ? Vec2{0.5f, 1} : Vec2{0, 0.5f};
    view.Stop();
    view.SetAxes(!isUpright, isUpright);
    strip.SetPivot(begin);
    // Equal anchors keep the strip from stretching with its parent.
    strip.SetAnchors(begin, begin);
    strip.SetAnchoredPosition({});
}

bool ScrollTrack::Overlap(const UiRect& one, const UiRect& other) {
    const auto a = one.WorldCorners(), b = other.WorldCorners(); // lower left first, upper right third
    // Rectangles that merely touch do not overlap.
    return a[0].x < b[2].x && b[0].x < a[2].x && a[0].y < b[2].y && b[0].y < a[2].y;
}

} // namespace Quillmont::Game
