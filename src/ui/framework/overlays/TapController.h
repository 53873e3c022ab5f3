#pragma once
#include "platform/draw/Canvas.h"
#include "platform/input/Gestures.h"
#include "platform/scene/Template.h"
#include "platform/ui/PointerEvents.h"
#include "ui/framework/Names.h"
#include <map>

namespace Quillmont::Ui {

/// Sparks under the player's fingers. It stands in the topmost layer of the canvas.
class TapController final : public Component {
    COMPONENT(TapController)
public:
    static constexpr float TAP_TIME = 0.5f;

    /// Off: nothing new appears.
    void SetShown(bool shown) { _isShown = shown; }

protected:
    void OnStart() override;
    void OnDisabled() override;

private:
    SceneObject& Place(const std::shared_ptr<Template>& effect, Vec2 point);
    Vec3 PointOf(Vec2 point) const;
    void OnFingerDown(const Finger& finger);
    void OnFingersMoved(std::span<const Finger> fingers);
    void OnFingerUp(const Finger& finger);
    void OnTap(const Finger& finger);

    std::shared_ptr<Template> _tapEffect, _swipeEffect;
    bool _isShown = true;
    std::vector<Ref<SceneObject>> _idleTaps;          ///< played once, to be used again
    std::map<int, Ref<SceneObject>> _swipeEffectObjs; ///< by finger
    Base::Subscription _down, _moved, _up, _tapped;
};

/// Tells a click from a drag, and how long and how far it went.
class ClickDragHandler final : public Component, public IPressHandler, public IDragHandler {
    COMPONENT(ClickDragHandler)
public:
    struct ClickEventData {
        float clickDuration = 0; ///< seconds
        Vec2 clickMovement;      ///< pixels
        Vec3 clickWorldPosition;
    };
    Event<const PointerEvent&> OnDragged, OnClickStart;
    Event<const ClickEventData&> OnClicked;

    /// The press that is going on will be no click.
    void Clear() { _clickStartStamp.reset(); }

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override { OnDragged.Raise(event); }

private:
    std::optional<std::int64_t> _clickStartStamp; ///< milliseconds
};

} // namespace Quillmont::Ui
