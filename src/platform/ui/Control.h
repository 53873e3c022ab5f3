#pragma once
#include "platform/input/ITouchable.h"
#include "platform/scene/Component.h"

namespace Quillmont::Platform {

/// Something a player operates. Groups around it can lock it too.
class Control : public Component, public ITouchable {
    COMPONENT(Control)
public:
    /// Its own switch.
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool interactable);
    bool IsTouchable() const override;

protected:
    virtual void OnInteractableSet() {}

private:
    bool _interactable = true;
};

} // namespace Quillmont::Platform
