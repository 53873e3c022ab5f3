#pragma once
#include "base/Instance.h"
#include "platform/scene/Component.h"
#include <string>

namespace Quillmont::Game {

/// The music in the background.
class AppAudio final : public Platform::Component, public Base::Instance<AppAudio> {
    COMPONENT(AppAudio)
public:
    /// Goes on in a loop, in place of what played.
    void PlayBgm(const std::string& clipName, float volume = 1);
    void PlayMainBgm() { PlayBgm(_main); }
    /// What plays outside of levels from now on. It comes after what plays has faded away.
    void SetMainBgm(const std::string& clipName);

private:
    Platform::Routine ChangeOver();

    std::string _main = "map_background", _playing;
    Platform::RoutineHandle _changeOver;
};

} // namespace Quillmont::Game
