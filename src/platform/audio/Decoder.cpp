/*
 * Reads a sound file held in memory through libsndfile, which gets at the bytes by calling back
 * into File. MeasureLength needs only what opening the file tells, while Decode reads 16-bit
 * samples block by block until no full block comes.
 */
#include "platform/audio/Decoder.h"
#include "base/Error.h"
#include <cstring>
#include <sndfile.h>

namespace Quillmont::Platform::Decoder {

namespace {

/// A sound file in memory.
class File {
public:
    // Keeps only a reference: the string must outlive the File.
    explicit File(const std::string& bytes) : _bytes(bytes) {
        SF_VIRTUAL_IO calls{};
        calls.get_filelen = [](void* file) { return static_cast<sf_count_t>(Of(file)._bytes.size()); };
        calls.seek = [](sf_count_t offset, int whence, void* file) { return Of(file).Seek(offset, whence); };
        calls.read = [](void* to, sf_count_t count, void* file) { return Of(file).Read(to, count); };
        calls.write = [](const void*, sf_count_t, void*) -> sf_count_t { return 0; };
        calls.tell = [](void* file) { return Of(file)._place; };
        // libsndfile calls Seek and Read already in here and keeps the pointer to this object, so
        // a File must not be copied.
        _file = sf_open_virtual(&calls, SFM_READ, &_info, this);
        // There is no handle after a failed opening; null asks for the fault of that opening.
        if (!_file) throw Base::Error(std::string("no sound file: ") + sf_strerror(nullptr));
        if (_info.channels > 2 || _info.samplerate <= 0 || _info.frames <= 0) {
            // A constructor that throws runs no destructor, so the file is closed here.
            sf_close(_file);
            throw Base::Error("a sound needs one or two channels and a length");
        }
    }
    File(const File&) = delete;
    File& operator=(const File&) = delete;
    ~File() { sf_close(_file); }

    const SF_INFO& Info() const { return _info; }
    sf_count_t ReadFrames(std::int16_t* to, sf_count_t count) { return sf_readf_short(_file, to, count); }

private:
    static File& Of(void* file) { return *static_cast<File*>(file); }

    sf_count_t Seek(sf_count_t offset, int whence) {
        const auto size = static_cast<sf_count_t>(_bytes.size());
        const sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? _place : size;
        // Staying between 0 and size keeps the count in Read from going negative.
        return _place = std::clamp<sf_count_t>(from + offset, 0, size);
    }
    sf_count_t Read(void* to, sf_count_t count) {
        count = std::clamp<sf_count_t>(count, 0, static_cast<sf_count_t>(_bytes.size()) - _place);
        std::memcpy(to, _bytes.data() + _place, static_cast<std::size_t>(count));
        _place += count;
        return count;
    }

    const std::string& _bytes;
    sf_count_t _place = 0;
    SF_INFO _info{};
    SNDFILE* _file = nullptr;
};

} // namespace

float MeasureLength(const std::string& bytes) {
    const File file(bytes);
    // 66150 frames at 44100 a second are 1.5 seconds.
    return static_cast<float>(static_cast<double>(file.Info().frames) / file.Info().samplerate);
}

std::shared_ptr<const AudioData> Decode(const std::string& bytes) {
    constexpr sf_count_t BLOCK = 1 << 16;
    File file(bytes);
    auto data = std::make_shared<AudioData>();
    data->rate = file.Info().samplerate;
    data->channels = file.Info().channels;
    // The header may promise more than there is.
    for (sf_count_t read = BLOCK; read == BLOCK;) {
        const std::size_t have = data->samples.size(), channels = static_cast<std::size_t>(data->channels);
        // Room for a whole block, then cut back to what came: 100000 frames in stereo come as
        // 65536 and 34464, which ends the loop with 200000 samples.
        data->samples.resize(have + BLOCK * channels);
        read = std::max<sf_count_t>(file.ReadFrames(data->samples.data() + have, BLOCK), 0);
        data->samples.resize(have + static_cast<std::size_t>(read) * channels);
    }
    data->samples.shrink_to_fit();
    return data;
}

} // namespace Quillmont::Platform::Decoder
