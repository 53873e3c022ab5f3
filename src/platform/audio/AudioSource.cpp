/*
 * Plays sounds by counting their time from frame to frame and lending each a voice of the mixer
 * when one is to be had. Start puts the source into the shared list, AdvanceSound moves the listed
 * sources on, and a source with no sounds left drops out there. The counted time, not the voice,
 * decides when a sound has reached its end. At most one sound is the source's own: it can loop and
 * follows SetClip and MoveTo, while one-shots and fading sounds run out beside it.
 */
#include "platform/audio/AudioRunner.h"
#include "platform/loop/Phases.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {

DECLARE_COMPONENT(AudioSource, Component) {
    type.Field("clip", &AudioSource::_clip).Field("volume", &AudioSource::_volume);
    type.Field("pitch", &AudioSource::_pitch).Field("loops", &AudioSource::_loops);
    type.Operation("Play", &AudioSource::Play).Operation("Stop", &AudioSource::Stop);
}

std::vector<Ref<AudioSource>>& AudioRunner::Playing() {
    static auto* playing = new std::vector<Ref<AudioSource>>;
    return *playing;
}

void AudioRunner::Advance(double seconds) {
    // Advance must not start a source, since Start adds to the list that is being thinned out
    // here.
    std::erase_if(Playing(), [seconds](const Ref<AudioSource>& source) {
        if (!source) return true;
        source->Advance(seconds);
        // _listed must match the list, or Start would add a source twice or not at all.
        source->_listed = source->IsPlaying();
        return !source->_listed;
    });
}

void AudioRunner::MoveTo(AudioSource& source, float playbackTime) {
    for (AudioSource::Sound& sound : source._sounds) {
        if (!sound.isOwn) continue;
        // The voice is emptied, so that Advance tries again if Hear gets no new one.
        Mixer::Stop(std::exchange(sound.voice, {}));
        sound.time = playbackTime;
        source.Hear(sound);
    }
}

namespace Phases {

void AdvanceSound() { AudioRunner::Advance(Platform::Time::UnscaledStep()); }

} // namespace Phases

// A stopped source stays listed until the next Advance, so each is asked again.
int AudioSource::CountPlaying() {
    return static_cast<int>(
        std::count_if(AudioRunner::Playing().begin(), AudioRunner::Playing().end(),
                      [](const Ref<AudioSource>& source) { return source && source->IsPlaying(); }));
}

const AudioSource::Sound* AudioSource::Own() const {
    const auto own = std::find_if(_sounds.begin(), _sounds.end(), [](const Sound& sound) { return sound.isOwn; });
    return own == _sounds.end() ? nullptr : &*own;
}

void AudioSource::SetClip(std::shared_ptr<AudioClip> clip) {
    if (clip == _clip) return;
    StopOwn();
    _clip = std::move(clip);
}

void AudioSource::SetVolume(float volume) {
    _volume = volume;
    ApplySettings();
}

void AudioSource::SetLoops(bool loops) {
    _loops = loops;
    ApplySettings();
}

void AudioSource::SetPitch(float pitch) {
    _pitch = pitch;
    ApplySettings();
}

Mixer::Settings AudioSource::SettingsOf(const Sound& sound) const {
    // FadeAway has already multiplied the source's volume into a fading sound.
    return {sound.fades > 0 ? sound.volume : _volume * sound.volume, _pitch, sound.isOwn && _loops};
}

void AudioSource::ApplySettings() {
    for (const Sound& sound : _sounds) Mixer::Change(sound.voice, SettingsOf(sound));
}

void AudioSource::Play() {
    StopOwn();
    Start({.clip = _clip, .isOwn = true});
}

void AudioSource::FadeAway(float seconds) {
    constexpr float FAINTEST = 0.001f; // even of silence there is something that can end
    for (Sound& sound : _sounds) {
        if (!std::exchange(sound.isOwn, false)) continue;
        // At a source volume of 0.5 and over 2 seconds, the sound gets volume 0.5 and loses 0.25 a
        // second.
        sound.volume = std::max(sound.volume * _volume, FAINTEST);
        sound.fades = sound.volume / seconds;
    }
}

void AudioSource::PlayOneShot(const std::shared_ptr<AudioClip>& clip, float volume) {
    Start({.clip = clip, .volume = volume});
}

void AudioSource::Start(Sound sound) {
    if (!sound.clip || sound.clip->IsUnloaded() || !IsActiveAndEnabled()) return;
    if (!std::exchange(_listed, true)) AudioRunner::Playing().emplace_back(this);
    Hear(sound);
    _sounds.push_back(std::move(sound));
}

void AudioSource::StopOwn() {
    const Sound* own = Own();
    if (!own) return;
    Mixer::Stop(own->voice);
    _sounds.erase(_sounds.begin() + (own - _sounds.data()));
}

void AudioSource::Stop() {
    for (const Sound& sound : _sounds) Mixer::Stop(sound.voice);
    _sounds.clear();
}

float AudioSource::PlaybackTime() const {
    const Sound* own = Own();
    return own ? static_cast<float>(own->time) : 0;
}

void AudioSource::OnPause(bool paused) {
    for (const Sound& sound : _sounds) Mixer::SetPaused(sound.voice, paused);
}

void AudioSource::Advance(double seconds) {
    for (Sound& sound : _sounds) {
        sound.time += seconds * std::max(_pitch, 0.f);
        const float length = sound.clip->Length();
        // A clip of 3 seconds at 3.1 goes on at 0.1, so a loop stays short of the end that would
        // remove it below.
        if (sound.isOwn && _loops) sound.time = std::fmod(sound.time, length);
        // Tries again each frame while the samples are being made or no voice was free.
        if (!sound.voice && sound.time < length) Hear(sound);
        if (sound.fades == 0) continue;
        sound.volume -= sound.fades * static_cast<float>(seconds);
        if (sound.volume > 0) Mixer::Change(sound.voice, SettingsOf(sound));
        else Mixer::Stop(std::exchange(sound.voice, {}));
    }
    // The card may be a little behind; its voice plays to its end by itself.
    std::erase_if(_sounds, [](const Sound& sound) {
        return sound.clip->IsUnloaded() || sound.time >= sound.clip->Length() || sound.volume <= 0;
    });
}

/// Samples may come later than the call; what answers a touch is then heard from its beginning.
void AudioSource::Hear(Sound& sound) {
    constexpr double UNNOTICED = 0.1;
    // Without a card Data is not even asked, so nothing is decoded for it.
    if (!Mixer::IsOpen()) return;
    // At normal pitch, samples that come after 0.05 seconds start at 0, those after 0.5 seconds
    // start at 0.5.
    if (const std::shared_ptr<const AudioData> data = sound.clip->Data())
        sound.voice = Mixer::Start(data, SettingsOf(sound), sound.time < UNNOTICED ? 0 : sound.time);
}

} // namespace Quillmont::Platform
