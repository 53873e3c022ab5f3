#pragma once
#include "base/Event.h"
#include "platform/scene/SceneObject.h"
#include "platform/ui/Layouts.h"
#include "platform/ui/PointerEvents.h"
#include <array>

namespace Quillmont::Platform {

class Scrollbar;

/// Shows a part of something larger, which fingers push about. Positions go from 0 to 1: 0 is the left and the lower
/// end, 1 the right and the upper one; while it springs back they lie beyond. Code may also move the content itself.
/// Buttons on it get their taps. Disabled it stays where it is.
class ScrollView final : public Component, public IDragHandler, public IWheelHandler {
    COMPONENT(ScrollView)
public:
    /// What happens at the ends.
    enum class EEdges { Elastic, Hard, Open };

    /// After each frame in which it moved, or either of the two rectangles changed.
    Base::Event<Vec2> changed;

    /// Its own rectangle when none was set.
    UiRect& Viewport() const;
    /// The first child of the viewport when none was set; null when there is nothing.
    UiRect* Content() const;
    void SetContent(UiRect& content);

    bool IsHorizontal() const { return _horizontal; }
    bool IsVertical() const { return _vertical; }
    void SetAxes(bool horizontal, bool vertical);
    void SetEdges(EEdges edges) { _edges = edges; }
    /// Units for a step of the wheel.
    void SetSensitivity(float units) { _sensitivity = units; }

    /// What fits is at its beginning: left and top.
    Vec2 Position() const { return {HorizontalPosition(), VerticalPosition()}; }
    float HorizontalPosition() const;
    float VerticalPosition() const;
    void SetPosition(Vec2 position);
    void SetHorizontalPosition(float position);
    void SetVerticalPosition(float position);

    Vec2 Velocity() const { return _velocity; } ///< units in a second
    void SetVelocity(Vec2 velocity) { _velocity = velocity; }
    void Stop() { _velocity = {}; }
    bool IsDragged() const { return _finger >= 0; }

    void OnBeforeDrag(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnWheel(const PointerEvent& event, float steps) override;

protected:
    void OnAwake() override;
    void OnDisabled() override;
    void OnLateFrame() override;

private:
    /// One axis of both rectangles, in the viewport's units.
    struct Span {
        float viewFrom = 0, viewTo = 0, from = 0, to = 0;
        float Hidden() const { return (to - from) - (viewTo - viewFrom); }
        float Position(float whenItFits) const;
        /// The part that is seen.
        float Share() const { return to > from ? (viewTo - viewFrom) / (to - from) : 1; }
        /// How far it must move to lie within its ends.
        float WayBack() const;
    };
    Span Along(EAxis axis) const;
    void SetAlong(EAxis axis, float position);
    Vec2 WayBack(Vec2 moved) const;
    Vec2 Allowed(Vec2 movement) const;
    void MoveBy(Vec2 movement);
    void MoveOn(float seconds);
    float Glide(float& velocity, float wayBack, float seconds) const;

    Ref<UiRect> _viewport, _content;
    bool _horizontal = true, _vertical = true, _glides = true;
    EEdges _edges = EEdges::Elastic;
    float _sensitivity = 60;
    Ref<Scrollbar> _horizontalBar, _verticalBar;

    Vec2 _velocity;
    int _finger = -1;
    Vec2 _grip;                   ///< where the finger took hold, in the viewport
    Vec2 _gripPlace;              ///< and where the content was then
    Vec2 _lastPlace;              ///< of the content, a frame ago
    std::array<float, 8> _told{}; ///< both spans when the event was last raised
};

} // namespace Quillmont::Platform
