#pragma once
#include "base/Callback.h"
#include "platform/loop/Routine.h"
#include "platform/scene/ComponentType.h"
#include "platform/scene/Ref.h"

namespace Quillmont::Platform {

class SceneObject;
class Transform;

/// A part of a scene object. The platform calls the On... operations; each call has its own error boundary. Write
/// `COMPONENT(Class, Base)` first in the class and declare the fields in the .cpp file (see ComponentType.h).
class Component : public Referable, public Base::Trackable {
public:
    Component() = default;

    /// The root of all component types, without fields.
    static const ComponentType& StaticType();
    virtual const ComponentType& Type() const = 0;

    SceneObject& Owner() const { return *_owner; }
    Transform& GetTransform() const;

    /// The component's own switch. Off: no frame steps, no drawing, no hits.
    bool IsEnabled() const { return _enabled; }
    void SetEnabled(bool enabled);
    /// Enabled, and its object is active in the hierarchy.
    bool IsActiveAndEnabled() const;

    /// Runs a routine that ends when the object is destroyed or switched off.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutine(RoutineHandle routine);

    /// Removes this component from its object: references are false after the call.
    void Destroy();

protected:
    virtual void OnAwake() {}   ///< once, when the object is active for the first time, in component order
    virtual void OnEnabled() {} ///< after OnAwake, and each time it becomes active and enabled
    virtual void OnStart() {}   ///< once, before its first frame step
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {} ///< only for what has awoken
    virtual void OnPause(bool) {}
    virtual void OnFocus(bool) {}
    virtual void OnQuit() {}

    /// Frame steps cost nothing for components that do not ask for them; ask in OnEnabled or earlier.
    void WantFrames(bool frame, bool lateFrame = false);
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}

    /// After layout, whenever the object's rect has another size, also after the first layout; ask as for frame steps.
    void WantRectChanges();
    virtual void OnRectChanged() {}

    /// A bit of DrawPart::ERole for components that take part in drawing, set while they are made; 0 for all others.
    std::uint8_t _drawRole = 0;
    /// Set while they are made by components that place or size rectangles, so that changes are told to them.
    bool _isLayout = false;

private:
    friend class SceneObject;
    friend class SceneRunner;
    friend class TemplateBuilder;
    friend class TreeCopy;
    friend class DrawTree;

    SceneObject* _owner = nullptr;
    bool _enabled = true;
    bool _awake = false;
    bool _started = false;
    bool _live = false; ///< OnEnabled was called and OnDisabled was not yet
    bool _destroyed = false;
    bool _wantsFrames = false;
    bool _wantsLateFrames = false;
    bool _wantsRectChanges = false;
};

} // namespace Quillmont::Platform
