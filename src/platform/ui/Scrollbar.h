#pragma once
#include "base/Event.h"
#include "platform/scene/SceneObject.h"
#include "platform/ui/PointerEvents.h"

namespace Quillmont::Platform {

/// A handle that fills a part of its parent, as long as what is seen of a list. A scroll view moves it and follows it.
class Scrollbar final : public Component, public IPressHandler, public IDragHandler {
    COMPONENT(Scrollbar)
public:
    Base::Event<float> changed; ///< by a finger

    float Value() const { return _value; }
    /// From 0, the left or lower end, to 1.
    void Show(float value, float share);

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

protected:
    void OnAwake() override { Show(_value, _share); }

private:
    float At(const PointerEvent& event) const;

    Ref<UiRect> _handle;
    bool _vertical = true;
    float _value = 1, _share = 1;
    float _grip = 0; ///< from the handle's beginning to the finger, as a part of the way
};

} // namespace Quillmont::Platform
