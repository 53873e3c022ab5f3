#pragma once
#include "core/audio/AudioController.h"
#include "game/match3/Names.h"

namespace Quillmont::Game::M3 {

/// The sounds of a level: 15 at a time, and 4 of one clip.
class LevelSounds final : public Base::Instance<LevelSounds> {
public:
    /// Its sources lie below `parent`.
    explicit LevelSounds(Transform& parent);
    void PlayLevelClip(const std::string& clipName, float volume, bool loop, Core::AudioController::EType type);

private:
    static constexpr std::size_t AUDIO_SOURCES_COUNT = 15, MAX_SOURCES_BY_OBJECT = 4;
    std::array<Ref<AudioSource>, AUDIO_SOURCES_COUNT> _audioSources;
};

/// The one way in which views are heard.
inline void PlayLevelClip(const std::string& clipName, float volume = 1, bool loop = false,
                          Core::AudioController::EType type = Core::AudioController::EType::Sound) {
    if (LevelSounds* sounds = LevelSounds::TryGet()) sounds->PlayLevelClip(clipName, volume, loop, type);
}

} // namespace Quillmont::Game::M3
