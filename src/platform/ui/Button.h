#pragma once
#include "base/Event.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/Control.h"
#include "platform/ui/Graphic.h"
#include "platform/ui/PointerEvents.h"

namespace Quillmont::Platform {

/// Clicks. Its face sinks while it is held down; whoever wants more than that listens to the same touches. Locked it
/// gives no clicks, but press and release still arrive at the other components.
class Button final : public Control, public IPressHandler, public IClickHandler {
    COMPONENT(Button)
public:
    Base::Event<> clicked;
    /// As a tap would, locked or not.
    void Click() { clicked.Raise(); }

    /// Catches touches for it, such as an area larger than what is seen; so do all other graphics below its object.
    Graphic* Target() const { return _target.TryGet(); }
    void SetTarget(Graphic* target);

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;

protected:
    void OnAwake() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    void OnInteractableSet() override { ShowLock(); }
    void ShowLock();
    void Sink(float depth);

    Ref<Graphic> _target;
    Ref<UiRect> _face; ///< sinks by `_travel` when pressed
    float _travel = 8;
    Ref<SceneObject> _openLook, _lockedLook; ///< seen while it can or cannot be clicked
    std::vector<BoundCall> _calls;

    bool _isHeld = false;
    float _depth = 0; ///< how far the face has sunk
};

} // namespace Quillmont::Platform
