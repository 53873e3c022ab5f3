#pragma once
#include "base/Event.h"
#include "platform/scene/SceneObject.h"
#include "platform/ui/Control.h"
#include "platform/ui/PointerEvents.h"

namespace Quillmont::Platform {

/// A number that a finger sets: it takes the handle along the handle's parent, and the fill up to there.
class Slider final : public Control, public IPressHandler, public IDragHandler {
    COMPONENT(Slider)
public:
    Base::Event<float> changed;

    float Value() const { return _value; }
    /// Cut to the limits, and to whole numbers where they are asked for; told when it is another one.
    void SetValue(float value);
    void SetLimits(float min, float max);

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override { OnPointerDown(event); }

protected:
    void OnAwake() override { Show(); }

private:
    float Fit(float value) const;
    void Show();

    Ref<UiRect> _handle, _fill;
    bool _vertical = false, _whole = false;
    float _min = 0, _max = 1, _value = 0;
};

/// Where a point of the world lies along a rectangle, 0 to 1 between its ends.
float ShareAt(const UiRect& rect, Vec3 world, bool vertical);

} // namespace Quillmont::Platform
