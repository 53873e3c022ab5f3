/*
 * Keeps a looping track in the background and swaps it when the main track changes. PlayBgm starts
 * a clip at once and cancels a pending swap, while SetMainBgm starts the ChangeOver routine, which
 * waits, fades the old clip out and then plays the new main one.
 */
#include "game/shell/AppAudio.h"
#include "core/audio/AudioController.h"

namespace Quillmont::Game {

using Platform::Wait;

DECLARE_COMPONENT(AppAudio, Component) {}

void AppAudio::PlayBgm(const std::string& clipName, float volume) {
    StopRoutine(std::exchange(_changeOver, {}));
    _playing = clipName;
    Core::AudioController::PlayClip(*this, clipName, volume, true, Core::AudioController::EType::Music);
}

void AppAudio::SetMainBgm(const std::string& clipName) {
    if (std::exchange(_main, clipName) == clipName) return;
    StopRoutine(std::exchange(_changeOver, {}));
    _changeOver = StartRoutine(ChangeOver());
}

void AppAudio::PlayDeferredMusic() {
    if (_deferred) PlayBgm(_deferred->clipName, _deferred->volume);
}

void AppAudio::StopMusic(bool forced) {
    if (AppAudio* audio = TryGet()) audio->_deferred.reset();
    Core::AudioController::StopMusic(forced);
}

/// Between two parts of the story there is a moment without any: that is no reason to begin anew.
Platform::Routine AppAudio::ChangeOver() {
    constexpr float PATIENCE = 0.6f, FADE = 1.4f;
    co_await Wait{PATIENCE};
    if (_playing == _main) co_return;
    // SetMainBgm may be called again during the fade, and the next routine must not take the
    // fading clip for one that still plays.
    _playing.clear();
    StopMusic(false);
    co_await Wait{FADE};
    // Cleared first, because PlayMainBgm ends in PlayBgm, which stops the routine held here, and
    // that would be this very one.
    _changeOver = {};
    PlayMainBgm();
}

} // namespace Quillmont::Game
