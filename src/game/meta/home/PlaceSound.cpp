/*
 * Plays one clip for its object from the start on, stops it when the object is disabled, and
 * follows the sound switch in between.
 */
#include "game/meta/home/PlaceSound.h"
#include "core/audio/AudioController.h"
#include "core/audio/SoundSwitch.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(PlaceSound, Component) {
    type.Field("sound", &PlaceSound::_sound).Field("volume", &PlaceSound::_volume);
}

void PlaceSound::OnStart() {
    _isStarted = true;
    _switched = Core::SoundsSwitched().Subscribe(Base::Bind(this, &PlaceSound::OnSoundsSwitched));
    Play();
}

void PlaceSound::OnSoundsSwitched(bool on) {
    if (on) Play();
    else Core::AudioController::StopClip(*this);
}

void PlaceSound::OnEnabled() {
    // Before the start this does nothing, as OnStart plays the clip; later it brings back what
    // OnDisabled stopped.
    if (_isStarted) Play();
}

void PlaceSound::Play() { Core::AudioController::PlayClip(*this, _sound, _volume, true); }

void PlaceSound::OnDisabled() { Core::AudioController::StopClip(*this); }

} // namespace Quillmont::Game
