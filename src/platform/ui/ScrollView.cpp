/*
 * Moves a content rectangle behind a viewport by finger, wheel, bars, code or its own speed. It
 * all rests on Span, which holds both rectangles along one axis in the viewport's units and yields
 * positions, bar lengths and the way back inside. A drag sets only the place; the late frame
 * derives the speed from how far the content went, or moves it on when no finger holds it. That
 * same step compares the spans with those last told before it updates the bars and raises the
 * event, so movement from any source is noticed.
 */
#include "platform/ui/ScrollView.h"
#include "platform/draw/Camera.h"
#include "platform/input/Input.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/Scrollbar.h"
#include <algorithm>
#include <cmath>

namespace Quillmont::Platform {
namespace {

constexpr float FRICTION = 2.1f; ///< what a second takes of the speed is 1 - e^-FRICTION
constexpr float SPRING = 14;     ///< how quickly it comes back from beyond its ends
constexpr float STRETCH = 0.55f; ///< how easily it is pulled there
constexpr float STANDSTILL = 2;  ///< units in a second
constexpr float ROUNDING = 0.01f;

/// Less and less the further it is pulled, never more than the view is long.
float Stretched(float way, float length) {
    if (length <= 0) return 0;
    // In a view 200 long, a pull of 100 gives 1 - 1 / 1.275, or about 43 units.
    return std::copysign((1 - 1 / (std::abs(way) * STRETCH / length + 1)) * length, way);
}

} // namespace

DECLARE_COMPONENT(ScrollView, Component) {
    type.Field("viewport", &ScrollView::_viewport)
        .Field("content", &ScrollView::_content)
        .Field("horizontal", &ScrollView::_horizontal)
        .Field("vertical", &ScrollView::_vertical)
        .Field("glides", &ScrollView::_glides)
        .Field("edges", &ScrollView::_edges)
        .Field("sensitivity", &ScrollView::_sensitivity)
        .Field("horizontalBar", &ScrollView::_horizontalBar)
        .Field("verticalBar", &ScrollView::_verticalBar);
    type.Operation("Stop", &ScrollView::Stop);
}

UiRect& ScrollView::Viewport() const { return _viewport ? *_viewport : Owner().GetRect(); }

UiRect* ScrollView::Content() const {
    if (_content) return _content.TryGet();
    const UiRect& viewport = Viewport();
    return viewport.ChildCount() > 0 ? viewport.Child(0).Owner().TryRect() : nullptr;
}

void ScrollView::SetContent(UiRect& content) { _content = content; }

void ScrollView::SetAxes(bool horizontal, bool vertical) {
    _horizontal = horizontal;
    _vertical = vertical;
}

float ScrollView::Span::Position(float whenItFits) const {
    // With a view from 0 to 100 and content from -50 to 250, 200 are hidden and the position is 50
    // / 200 = 0.25. Almost nothing hidden would make a useless divisor.
    return Hidden() > ROUNDING ? (viewFrom - from) / Hidden() : whenItFits;
}

float ScrollView::Span::WayBack() const {
    // Relies on a span at least as long as the view, as Along makes it, so that curing one end
    // cannot open the other.
    if (from > viewFrom) return viewFrom - from;
    return to < viewTo ? viewTo - to : 0;
}

ScrollView::Span ScrollView::Along(EAxis axis) const {
    const UiRect* content = Content();
    if (!content) return {};
    const Rect view = Viewport().LocalRect(), own = content->LocalRect();
    const float place = LengthOf(content->LocalPosition().XY(), axis);
    const float scale = LengthOf(content->LocalScale().XY(), axis);
    const float a = place + LengthOf({own.x, own.y}, axis) * scale;
    const float b = place + LengthOf({own.XMax(), own.YMax()}, axis) * scale;
    // A negative scale swaps the two ends, hence min and max.
    Span span{LengthOf({view.x, view.y}, axis), LengthOf({view.XMax(), view.YMax()}, axis), std::min(a, b),
              std::max(a, b)};
    // What is shorter than the view counts as long as that, with its pivot where it is: so it rests there.
    if (const float missing = -span.Hidden(); missing > 0) {
        // Content 40 long from 60 to 100, with its pivot at 1 in a view from 0 to 100, lacks 60.
        // It then counts as 0 to 100, so nothing is hidden and no way back is left.
        span.from -= missing * LengthOf(content->Pivot(), axis);
        span.to = span.from + span.viewTo - span.viewFrom;
    }
    return span;
}

float ScrollView::HorizontalPosition() const { return Along(EAxis::X).Position(0); }
float ScrollView::VerticalPosition() const { return Along(EAxis::Y).Position(1); }
void ScrollView::SetHorizontalPosition(float position) { SetAlong(EAxis::X, position); }
void ScrollView::SetVerticalPosition(float position) { SetAlong(EAxis::Y, position); }

void ScrollView::SetPosition(Vec2 position) {
    SetHorizontalPosition(position.x);
    SetVerticalPosition(position.y);
}

void ScrollView::SetAlong(EAxis axis, float position) {
    Layouts::Update(); // rows may just have been added
    (axis == EAxis::X ? _velocity.x : _velocity.y) = 0;
    const Span span = Along(axis);
    if (span.Hidden() <= ROUNDING) return;
    // For 0.5 with a view from 0 to 100 and content from 0 to 300, the movement is 0 - 0.5 * 200 -
    // 0 = -100.
    const float movement = span.viewFrom - position * span.Hidden() - span.from;
    MoveBy(axis == EAxis::X ? Vec2{movement, 0} : Vec2{0, movement});
}

void ScrollView::MoveBy(Vec2 movement) {
    UiRect* content = Content();
    if (content && movement != Vec2()) content->SetAnchoredPosition(content->AnchoredPosition() + movement);
}

Vec2 ScrollView::Allowed(Vec2 movement) const { return {_horizontal ? movement.x : 0, _vertical ? movement.y : 0}; }

/// From where it would lie after a movement.
Vec2 ScrollView::WayBack(Vec2 moved) const {
    Span x = Along(EAxis::X), y = Along(EAxis::Y);
    x.from += moved.x, x.to += moved.x;
    y.from += moved.y, y.to += moved.y;
    // An axis that may not scroll is not pulled back either.
    return Allowed({x.WayBack(), y.WayBack()});
}

void ScrollView::OnBeforeDrag(const PointerEvent&) { Stop(); }

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    const UiRect* content = Content();
    // The first finger keeps the content until its own drag ends; others are ignored.
    if (_finger >= 0 || !content) return;
    _finger = event.finger;
    // It follows from where the finger left the range of a tap, so that it neither jumps nor loses a quick push.
    const Vec2 way = event.position - event.start;
    // With a tap range of 10 and a way of 50, the factor is 0.8, which goes back 40 and leaves the
    // point 10 from the start. The lower bound of 1 keeps a way of zero from dividing.
    const Vec2 from = event.position - way * std::max(0.f, 1 - Input::TapRange() / std::max(way.Length(), 1.f));
    const Vec3 grip =
        event.camera ? event.camera->ScreenToWorld({from, event.camera->WorldToScreen(event.world).z}) : event.world;
    // Kept in the viewport's space, since the content's own space moves along with the drag.
    _grip = Viewport().ToLocalPoint(grip).XY();
    _gripPlace = _lastPlace = content->AnchoredPosition();
}

void ScrollView::OnDrag(const PointerEvent& event) {
    UiRect* content = Content();
    if (event.finger != _finger || !content) return;
    // Reckoned from the grip each time and not added up, so content held at an edge meets the
    // finger again where it was taken.
    const Vec2 pulled = _gripPlace + Allowed(Viewport().ToLocalPoint(event.world).XY() - _grip);
    Vec2 movement = pulled - content->AnchoredPosition();
    if (_edges != EEdges::Open) {
        const Vec2 back = WayBack(movement), view = Viewport().Size();
        movement += back;
        // The line above has brought it exactly to its end; this gives back a shortened part of
        // the excess. The way back points inwards, so subtracting it leads outwards.
        if (_edges == EEdges::Elastic) movement -= {Stretched(back.x, view.x), Stretched(back.y, view.y)};
    }
    MoveBy(movement);
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
    if (event.finger == _finger) _finger = -1;
}

void ScrollView::OnWheel(const PointerEvent&, float steps) {
    const bool onlyAcross = _horizontal && !_vertical;
    // Steps away from the user push the content down, which shows what lies above. The wheel moves
    // it sideways only when it cannot go up and down.
    const Vec2 movement = onlyAcross ? Vec2{steps * _sensitivity, 0} : Vec2{0, -steps * _sensitivity};
    Stop();
    MoveBy(Allowed(movement));
    // The wheel stops hard at the ends, even with elastic edges.
    if (_edges != EEdges::Open) MoveBy(WayBack({}));
}

void ScrollView::OnAwake() {
    WantFrames(false, true);
    // Setting a position raises nothing at once, and the late frame answers with the bar's Show,
    // which does not raise the bar's event. So the two do not call each other in a circle.
    if (_horizontalBar) _horizontalBar->changed.Add(Base::Bind(this, &ScrollView::SetHorizontalPosition));
    if (_verticalBar) _verticalBar->changed.Add(Base::Bind(this, &ScrollView::SetVerticalPosition));
}

void ScrollView::OnDisabled() {
    // No end of the drag is heard once disabled, and a finger left here would block later drags.
    _finger = -1;
    Stop();
}

/// How far it goes by itself in a time, however long: it is pulled back from beyond its ends, or runs out.
float ScrollView::Glide(float& velocity, float wayBack, float seconds) const {
    if (std::abs(wayBack) > ROUNDING && _edges == EEdges::Elastic) {
        // The exact solution of a critically damped spring, not a step by step sum, so a long
        // frame cannot make it swing wildly.
        const float pace = velocity - SPRING * wayBack, fading = std::exp(-SPRING * seconds);
        const float left = (-wayBack + pace * seconds) * fading;
        velocity = (pace - SPRING * (-wayBack + pace * seconds)) * fading;
        return wayBack + (std::abs(left) < ROUNDING ? 0 : left);
    }
    if (!_glides || std::abs(velocity) < STANDSTILL) {
        velocity = 0;
        return 0;
    }
    const float before = velocity;
    velocity *= std::exp(-FRICTION * seconds);
    // The sum of the fading speed over the time: 1000 units a second fall to about 122 after one
    // second, having covered about 418.
    return (before - velocity) / FRICTION;
}

/// By itself, when no finger holds it.
void ScrollView::MoveOn(float seconds) {
    const Vec2 back = _edges == EEdges::Open ? Vec2() : WayBack({});
    MoveBy(Allowed({Glide(_velocity.x, back.x, seconds), Glide(_velocity.y, back.y, seconds)}));
    const Vec2 beyond = _edges == EEdges::Open ? Vec2() : WayBack({});
    // Only an overshoot needs more work; for open edges it counts as zero.
    if (beyond == Vec2()) return;
    if (_edges == EEdges::Hard) {
        Stop();
        MoveBy(beyond);
    } else if (back == Vec2()) { // it has just arrived, maybe in a long frame: no further than a finger could pull it
        const Vec2 view = Viewport().Size();
        MoveBy(beyond - Vec2{Stretched(beyond.x, view.x), Stretched(beyond.y, view.y)});
    }
}

void ScrollView::OnLateFrame() {
    const UiRect* content = Content();
    const float seconds = Time::UnscaledStep();
    if (!content) return;
    if (seconds > 0 && _finger >= 0) {
        const Vec2 now = (content->AnchoredPosition() - _lastPlace) / seconds;
        // At 60 frames a second each frame takes a fifth of the new speed. One uneven frame
        // changes little, while a finger that rests before letting go lets the speed die down.
        _velocity = Lerp(_velocity, now, std::min(1.f, seconds * 12));
    } else if (seconds > 0) {
        MoveOn(seconds);
    }
    _lastPlace = content->AnchoredPosition();

    const Span x = Along(EAxis::X), y = Along(EAxis::Y);
    const std::array now{x.viewFrom, x.viewTo, x.from, x.to, y.viewFrom, y.viewTo, y.from, y.to};
    if (now == _told) return;
    // Stored before the event, so content moved by a listener differs from it and is told in the
    // next frame.
    _told = now;
    if (_horizontalBar) _horizontalBar->Show(x.Position(0), x.Share());
    if (_verticalBar) _verticalBar->Show(y.Position(1), y.Share());
    changed.Raise(Position());
}

} // namespace Quillmont::Platform
