#pragma once
#include "base/Event.h"
#include "platform/scene/Component.h"
#include <string>

namespace Quillmont::Game {

/// What one hears as long as it stands there: a fire, a clock, the wind.
class PlaceSound final : public Platform::Component {
    COMPONENT(PlaceSound)
protected:
    void OnStart() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Play();
    void OnSoundsSwitched(bool on);

    std::string _sound;
    float _volume = 1;
    bool _isStarted = false; ///< nobody listens while a place is only put together
    Base::Subscription _switched;
};

} // namespace Quillmont::Game
