#pragma once
#include "base/Instance.h"
#include "platform/scene/Component.h"
#include <optional>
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

    struct MusicData {
        std::string clipName;
        float volume = 1;
    };
    /// Kept for a moment that is still to come, unless music is stopped before.
    void DeferMusic(MusicData music) { _deferred = std::move(music); }
    void PlayDeferredMusic();
    static void StopMusic(bool forced); ///< at once instead of fading out

private:
    Platform::Routine ChangeOver();

    std::string _main = "map_background", _playing;
    std::optional<MusicData> _deferred;
    Platform::RoutineHandle _changeOver;
};

} // namespace Quillmont::Game
