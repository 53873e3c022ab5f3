#pragma once
#include "base/Json.h"
#include "platform/assets/Asset.h"
#include <vector>

namespace Quillmont::Platform {

struct AudioData;

/// A sound or a piece of music. It keeps its compressed file; the samples are made on a worker when somebody wants to
/// hear it.
class AudioClip final : public Asset {
public:
    static constexpr EAssetKind KIND = EAssetKind::AudioClip;

    /// From the bytes of a file: Ogg (Vorbis, Opus), FLAC, MP3 or WAV. Throws when they are none of these.
    static std::shared_ptr<AudioClip> Parse(const std::string& name, std::string bytes);

    float Length() const { return _length; } ///< seconds
    /// Frees the samples; they are made again when it is played next. False when it had been unloaded already.
    bool Unload();

private:
    friend class AudioSource;
    struct Samples;
    using Asset::Asset;
    /// Null while a worker is at it.
    std::shared_ptr<const AudioData> Data();

    std::shared_ptr<const std::string> _bytes;
    std::shared_ptr<Samples> _samples;
    float _length = 0;
    bool _wanted = true;
};

/// Clips that belong together, found by their names.
class AudioDatabase final : public Asset {
public:
    static constexpr EAssetKind KIND = EAssetKind::AudioDatabase;

    AudioDatabase(std::string name, std::vector<std::shared_ptr<AudioClip>> clips)
        : Asset(std::move(name)), _audioClips(std::move(clips)) {}
    /// A list of clip names.
    static std::shared_ptr<AudioDatabase> Parse(const std::string& name, const Base::Json& text, IAssetSource& assets);

    /// The first with exactly this name; null for an empty name or when there is none.
    std::shared_ptr<AudioClip> GetClipByName(std::string_view name) const;
    /// Unloads all clips.
    void Dispose();

private:
    std::vector<std::shared_ptr<AudioClip>> _audioClips;
};

} // namespace Quillmont::Platform
