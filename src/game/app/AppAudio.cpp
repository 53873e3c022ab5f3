/*
 * Passes background music on to the audio controller as a looping clip of the Music type.
 */
#include "game/app/AppAudio.h"
#include "core/audio/AudioController.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(AppAudio, Component) {}

void AppAudio::PlayBgm(const std::string& clipName, float volume) {
    Core::AudioController::PlayClip(*this, clipName, volume, true, Core::AudioController::EType::Music);
}

} // namespace Quillmont::Game
