/*
 * Picks the audio source for a clip in one pass over a fixed pool: a free one if there is one,
 * else the busy one furthest into its clip. The same pass counts copies of the clip, and may
 * decide that nothing is played.
 */
#include "game/match3/screen/LevelSounds.h"

namespace Quillmont::Game::M3 {

LevelSounds::LevelSounds(Transform& parent) {
    SceneObject& container = SceneObject::Create("AudioSourceContainer", &parent);
    for (Ref<AudioSource>& source : _audioSources) source = container.Add<AudioSource>();
}

void LevelSounds::PlayLevelClip(const std::string& clipName, float volume, bool loop,
                                Core::AudioController::EType type) {
    constexpr float AT_ONCE = 0.03f; // what begins together is one sound, not as many times as loud
    AudioSource* free = nullptr;
    AudioSource* longest = nullptr;
    std::size_t sameClipCount = 0;
    for (const Ref<AudioSource>& source : _audioSources) {
        if (!source->IsPlaying()) {
            if (!free) free = &*source;
            continue;
        }
        if (source->GetClip() && source->GetClip()->Name() == clipName) {
            if (source->PlaybackTime() < AT_ONCE) return;
            ++sameClipCount;
        }
        if (!longest || source->PlaybackTime() >= longest->PlaybackTime()) longest = &*source;
    }
    // Holds even when sources are free: a fifth copy is dropped.
    if (sameClipCount >= MAX_SOURCES_BY_OBJECT) return;
    // Without a free source all were playing, so longest is set.
    Core::AudioController::PlayClip(free ? free : longest, clipName, volume, loop, type, 1);
}

} // namespace Quillmont::Game::M3
