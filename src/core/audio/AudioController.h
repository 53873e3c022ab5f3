#pragma once
#include "core/audio/BaseSettingsController.h"
#include "platform/audio/AudioSource.h"
#include <memory>
#include <string>

namespace Quillmont::Core {

/// Plays sounds and music by the names of their clips, as the player's settings allow. Music fades in and out; sounds
/// start and stop at once. What can't be played is logged, and the call returns.
///
/// A component plays on the source that stands on its own object, or on one that all components of its class share.
class AudioController {
public:
    enum class EType { Sound = 0, Music = 1 };
    using Source = Platform::AudioSource;
    using Database = std::shared_ptr<Platform::AudioDatabase>;

    /// The settings must live until Dispose. Until Init nothing is switched on.
    static void Init(BaseSettingsController& playerSettings);
    static void Dispose();
    /// Follows the settings; `forced` also where they have not changed.
    static void CheckSoundState(bool forced = false);
    /// For a game that runs in a page: silence while nobody sees it.
    static void SetPageVisible(bool visible);

    static void StopSounds();
    static void StopMusic(bool forced); ///< at once instead of fading out
    static void StopAudio();            ///< all of it, at once

    static void AddDatabase(Database database);
    static void RemoveDatabase(const std::string& name);
    static Database FindAudiobase(const std::string& name);

    static void PlayClip(Platform::Component& owner, const std::string& clipName, float volume = 1, bool loop = false,
                         EType type = EType::Sound);
    static void PlayClip(Source* source, const std::string& clipName, float volume, bool loop, EType type, float pitch);
    static void StopClip(Platform::Component& owner);
    static void StopClip(Source* source);
    /// Frees the clip of the owner's source; false when that did not work.
    static bool UnloadClip(Platform::Component& owner, bool destroyAudioSource);
    static void DestroySharedAudioSource(Platform::Component& owner);

    /// As at the start of the program; for tests.
    static void Reset();
};

} // namespace Quillmont::Core
