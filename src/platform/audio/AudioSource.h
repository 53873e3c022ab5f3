#pragma once
#include "platform/audio/AudioClip.h"
#include "platform/audio/Mixer.h"
#include "platform/scene/Component.h"

namespace Quillmont::Platform {

/// Plays one clip, and others once over it. What plays, and how far it is, follows the frames, so all is the same
/// without a sound card, only silent. It stops with its object; clips that are missing or unloaded play nothing.
class AudioSource final : public Component {
    COMPONENT(AudioSource)
public:
    const std::shared_ptr<AudioClip>& GetClip() const { return _clip; }
    void SetClip(std::shared_ptr<AudioClip> clip); ///< another one stops what plays
    float Volume() const { return _volume; }
    void SetVolume(float volume);
    bool Loops() const { return _loops; }
    void SetLoops(bool loops);
    float Pitch() const { return _pitch; }
    void SetPitch(float pitch);

    void Play();                  ///< from the beginning
    void Stop();                  ///< with all that plays over it
    void FadeAway(float seconds); ///< its clip, which may go meanwhile: the next one can begin at once
    void PlayOneShot(const std::shared_ptr<AudioClip>& clip, float volume = 1);
    /// Whether anything is to be heard of it.
    bool IsPlaying() const { return !_sounds.empty(); }
    float PlaybackTime() const; ///< of its clip, in seconds

    static int CountPlaying();

private:
    struct Sound {
        std::shared_ptr<AudioClip> clip = nullptr;
        double time = 0;
        float volume = 1;
        bool isOwn = false; ///< plays the source's clip, with its loops
        float fades = 0;    ///< so much a second, whatever the source's volume is by now
        Voice voice = {};
    };

    friend class AudioRunner;
    void OnDisabled() override { Stop(); }
    void OnPause(bool paused) override;
    void Start(Sound sound);
    void StopOwn();
    Mixer::Settings SettingsOf(const Sound& sound) const;
    void ApplySettings();
    const Sound* Own() const; ///< null when its clip does not play
    void Advance(double seconds);
    void Hear(Sound& sound);

    std::shared_ptr<AudioClip> _clip;
    float _volume = 1, _pitch = 1;
    bool _loops = false;
    bool _listed = false; ///< among those that play
    std::vector<Sound> _sounds;
};

} // namespace Quillmont::Platform
