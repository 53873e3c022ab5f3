#pragma once
#include "base/Event.h"
#include "platform/scene/SceneObject.h"
#include "platform/ui/Control.h"
#include "platform/ui/PointerEvents.h"

namespace Quillmont::Platform {

/// On or off; a tap changes it.
class Toggle final : public Control, public IClickHandler {
    COMPONENT(Toggle)
public:
    Base::Event<bool> changed;

    bool IsOn() const { return _on; }
    void SetOn(bool on); ///< told when it changes
    void OnPointerClick(const PointerEvent& event) override;

protected:
    void OnAwake() override { Show(); }

private:
    void Show();

    bool _on = false;
    Ref<SceneObject> _onLook, _offLook; ///< seen while it is on, and while it is off
};

} // namespace Quillmont::Platform
