#pragma once
#include "base/Instance.h"
#include "platform/scene/Component.h"

namespace Quillmont::Game {

/// The music in the background.
class AppAudio final : public Platform::Component, public Base::Instance<AppAudio> {
    COMPONENT(AppAudio)
public:
    /// Goes on in a loop, in place of what played.
    void PlayBgm(const std::string& clipName, float volume = 1);
    void PlayMainBgm() { PlayBgm("map_background"); }
};

} // namespace Quillmont::Game
