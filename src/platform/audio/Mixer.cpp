/*
 * Plays samples through a fixed set of OpenAL sources, made once in Open. Start takes the first
 * free one and returns a Voice that names both the slot and its use, so Change, SetPaused and Stop
 * do nothing for a voice whose slot has been taken again. Without a device isOpen stays false, and
 * these calls do nothing at all.
 */
#include "platform/audio/Mixer.h"
#include "base/Log.h"
#include <AL/al.h>
#include <AL/alc.h>
#include <array>
#include <atomic>

namespace Quillmont::Platform {

namespace {

constexpr std::size_t VOICE_COUNT = 32;

struct Slot {
    ALuint source = 0;
    std::uint32_t uses = 0;
    // Keeps the samples and their buffer alive while the source is attached to them.
    std::shared_ptr<const AudioData> data;
};

/// Asked by samples that outlive the mixer at the end of the program, and by workers that load sounds.
std::atomic<bool> isOpen = false;

struct State {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    std::array<Slot, VOICE_COUNT> slots;

    ~State() {
        // Cleared first: the slots let go of their data after this body, and ~AudioData must then
        // no longer call OpenAL.
        if (!isOpen.exchange(false)) return;
        for (Slot& slot : slots) alDeleteSources(1, &slot.source);
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(context);
        alcCloseDevice(device);
    }
};

State& Shared() {
    static State state;
    return state;
}

Slot* Find(Voice voice) {
    if (!voice || !isOpen) return nullptr;
    // Voice 101 is 3 * 32 + 5, the third use of slot 5. Once that slot is at its fourth use,
    // nothing is found.
    Slot& slot = Shared().slots[voice.id % VOICE_COUNT];
    return slot.uses == voice.id / VOICE_COUNT ? &slot : nullptr;
}

bool IsFree(const Slot& slot) {
    ALint state = AL_STOPPED;
    alGetSourcei(slot.source, AL_SOURCE_STATE, &state);
    // A paused source is still taken; one that has played to its end is free, though its slot
    // keeps the data.
    return state != AL_PLAYING && state != AL_PAUSED;
}

/// The card spreads one channel over both speakers, which makes it weaker; two keep their strength, and would drown it.
void Apply(const Slot& slot, const Mixer::Settings& settings) {
    constexpr float OF_TWO_CHANNELS = 0.6f;
    const float gain = slot.data->channels == 1 ? 1 : OF_TWO_CHANNELS;
    alSourcef(slot.source, AL_GAIN, std::clamp(settings.volume, 0.f, 1.f) * gain);
    alSourcef(slot.source, AL_PITCH, std::clamp(settings.pitch, 0.01f, 4.f));
    alSourcei(slot.source, AL_LOOPING, settings.loops);
}

ALuint BufferOf(const AudioData& data) {
    // Uploaded at the first playing and shared by the later ones.
    if (data.buffer) return data.buffer;
    alGenBuffers(1, &data.buffer);
    alBufferData(data.buffer, data.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, data.samples.data(),
                 static_cast<ALsizei>(data.samples.size() * sizeof(std::int16_t)), data.rate);
    return data.buffer;
}

} // namespace

AudioData::~AudioData() {
    if (buffer && Mixer::IsOpen()) alDeleteBuffers(1, &buffer);
}

void Mixer::Open() {
    State& state = Shared();
    if (isOpen) return;
    ALCdevice* device = alcOpenDevice(nullptr);
    ALCcontext* context = device ? alcCreateContext(device, nullptr) : nullptr;
    if (!context) {
        if (device) alcCloseDevice(device);
        return Base::Log::Info("no sound card, playing silently");
    }
    alcMakeContextCurrent(context);
    for (Slot& slot : state.slots) {
        alGenSources(1, &slot.source);
        alSourcei(slot.source, AL_SOURCE_RELATIVE, AL_TRUE);
    }
    state.device = device;
    state.context = context;
    // Set last, as other threads ask it: by then the sources exist.
    isOpen = true;
}

bool Mixer::IsOpen() { return isOpen; }

Voice Mixer::Start(std::shared_ptr<const AudioData> data, const Settings& settings, double from) {
    if (!IsOpen()) return {};
    auto& slots = Shared().slots;
    for (std::size_t i = 0; i < slots.size(); ++i) {
        Slot& slot = slots[i];
        if (!IsFree(slot)) continue;
        alSourcei(slot.source, AL_BUFFER, static_cast<ALint>(BufferOf(*data)));
        slot.data = std::move(data); // after the old buffer has left the source
        ++slot.uses;
        Apply(slot, settings);
        alSourcef(slot.source, AL_SEC_OFFSET, static_cast<float>(from));
        alSourcePlay(slot.source);
        return {static_cast<std::uint32_t>(slot.uses * VOICE_COUNT + i)};
    }
    return {};
}

void Mixer::Change(Voice voice, const Settings& settings) {
    // After Stop the voice still fits its slot, but there is no data left to tell Apply the
    // channels.
    if (const Slot* slot = Find(voice); slot && slot->data) Apply(*slot, settings);
}

void Mixer::SetPaused(Voice voice, bool paused) {
    const Slot* slot = Find(voice);
    // Playing a finished source would start it again from the beginning.
    if (!slot || IsFree(*slot)) return;
    if (paused) alSourcePause(slot->source);
    else alSourcePlay(slot->source);
}

void Mixer::Stop(Voice voice) {
    Slot* slot = Find(voice);
    if (!slot) return;
    alSourceStop(slot->source);
    // OpenAL does not delete a buffer that a source still holds, so it is detached before the data
    // goes.
    alSourcei(slot->source, AL_BUFFER, 0);
    slot->data.reset();
}

} // namespace Quillmont::Platform
