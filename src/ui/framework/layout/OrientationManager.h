#pragma once
#include "platform/device/Screen.h"
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

/// Looks a few times a second how the device is held.
class OrientationManager final : public Component {
    COMPONENT(OrientationManager)
public:
    static EScreenOrientation Orientation() { return _orientation; }
    static Event<EScreenOrientation>& OnOrientationChangedEvent();

protected:
    void OnEnabled() override;

private:
    static Routine Watch();
    inline static EScreenOrientation _orientation = EScreenOrientation::Portrait;
};

} // namespace Quillmont::Ui
