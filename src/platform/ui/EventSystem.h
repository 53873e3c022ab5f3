#pragma once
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
    static bool IsOverUi(Vec2 point) { return TouchHits::Front(point).has_value(); }

protected:
    void OnAwake() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;
};

} // namespace Quillmont::Platform
