#pragma once
#include "base/Event.h"

namespace Quillmont::Core {

/// What the audio controller knows of the player's settings.
class BaseSettingsController {
public:
    virtual ~BaseSettingsController() = default;
    virtual bool IsMusicEnabled() const = 0;
    virtual void SetMusicEnabled(bool enabled) = 0;
    virtual bool IsSoundsEnabled() const = 0;
    virtual void SetSoundsEnabled(bool enabled) = 0;

    Base::Event<> OnChanged; ///< any setting

protected:
    void CallOnChanged() { OnChanged.Raise(); }
};

} // namespace Quillmont::Core
