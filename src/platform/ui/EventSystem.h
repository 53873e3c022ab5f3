#pragma once
#include "platform/input/Input.h"
#include "platform/scene/Component.h"
#include "platform/ui/TouchHits.h"

namespace Quillmont::Platform {

/// Hands touches to the user interface. The scene has one, on the object "EventSystem": switching that off and on
/// switches all touches of the user interface. Where none has woken yet they are on.
class EventSystem final : public Component {
    COMPONENT(EventSystem)
public:
    static bool IsOn();
    /// Whether a graphic catches touches at this point, in pixels from the lower left.
    static bool IsOverUi(Vec2 point = Input::PointerPosition()) { return TouchHits::Front(point).has_value(); }

    /// What lies under the pointer now; null before there was a pointer.
    static SceneObject* GetHovered();
    /// The same, and all that it lies in, from the inside out.
    static std::vector<SceneObject*> GetAllHovered();
    /// Hands on what happened since the last frame; the frame calls it.
    static void RouteAll();

protected:
    void OnAwake() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    static void Route(const InputEvent& event, std::span<const InputEvent> rest);
};

} // namespace Quillmont::Platform
