#include "platform/audio/AudioClip.h"
#include "platform/audio/Decoder.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Platform {

/// Shared with the worker that makes them, which may end after the clip.
struct AudioClip::Samples {
    std::shared_ptr<const AudioData> data;
    bool inWork = false;
};

std::shared_ptr<AudioClip> AudioClip::Parse(const std::string& name, std::string bytes) {
    constexpr float SHORT = 3; ///< seconds; what is shorter answers a touch and must be there at once
    std::shared_ptr<AudioClip> clip(new AudioClip(name));
    clip->_length = Decoder::MeasureLength(bytes);
    clip->_bytes = std::make_shared<const std::string>(std::move(bytes));
    clip->_samples = std::make_shared<Samples>();
    if (clip->_length < SHORT && Mixer::IsOpen()) clip->Data();
    return clip;
}

std::shared_ptr<const AudioData> AudioClip::Data() {
    _wanted = true;
    if (_samples->data || _samples->inWork) return _samples->data;
    _samples->inWork = true;
    auto made = std::make_shared<std::shared_ptr<const AudioData>>();
    Loop::RunWorker([bytes = _bytes, made] { *made = Decoder::Decode(*bytes); },
                    [samples = _samples, made] {
                        samples->data = std::move(*made);
                        samples->inWork = !samples->data; // what cannot be decoded stays silent
                    });
    return nullptr;
}

bool AudioClip::Unload() {
    _samples = std::make_shared<Samples>(); // a worker still at it works for nobody
    return std::exchange(_wanted, false);
}

std::shared_ptr<AudioDatabase> AudioDatabase::Parse(const std::string& name, const Base::Json& text,
                                                    IAssetSource& assets) {
    std::vector<std::shared_ptr<AudioClip>> clips;
    for (const Base::Json& clip : text.Items()) clips.push_back(assets.Get<AudioClip>(clip.AsText()));
    return std::make_shared<AudioDatabase>(name, std::move(clips));
}

std::shared_ptr<AudioClip> AudioDatabase::GetClipByName(std::string_view name) const {
    for (const std::shared_ptr<AudioClip>& clip : _audioClips)
        if (clip && !name.empty() && clip->Name() == name) return clip;
    return nullptr;
}

void AudioDatabase::Dispose() {
    for (const std::shared_ptr<AudioClip>& clip : _audioClips)
        if (clip) clip->Unload();
}

} // namespace Quillmont::Platform
