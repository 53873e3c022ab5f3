#pragma once
#include "platform/ui/Label.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::Game {

/// Beside the window before a level: the mega boost is there, and for how long. A tap tells more.
class MegaBoostLevelWindowReminder final : public Platform::Component {
    COMPONENT(MegaBoostLevelWindowReminder)
public:
    /// Switched off while its event does not run.
    void SetTimer();

protected:
    void OnAwake() override;
    void OnFrame() override;

private:
    Platform::Ref<Ui::BaseButton> _btn;
    Platform::Ref<Platform::Label> _timer;
    int _shownTime = -1;
};

} // namespace Quillmont::Game
