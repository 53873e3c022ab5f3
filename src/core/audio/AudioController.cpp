/*
 * Plays sounds and music on behalf of components, through a source shared by all owners of one
 * class or the owner's own. One static State holds the clip databases, the shared sources, the
 * running fades and the on/off flags. A request finds its source, takes the clip from the
 * databases and then starts a sound at once or fades music in by a Juggler routine. Settings
 * changes and page visibility move the flags and stop or restart the shared sources. A database
 * must be added before a clip can play, and until Init both flags are off, so clips are set up but
 * not started.
 */
#include "core/audio/AudioController.h"
#include "base/Log.h"
#include "base/Text.h"
#include "core/audio/SoundSwitch.h"
#include "core/scheduler/Juggler.h"
#include "platform/audio/AudioRunner.h"
#include "platform/loop/Time.h"
#include "platform/scene/Scene.h"
#include <map>

namespace Quillmont::Core {

using Platform::AudioClip;
using Platform::AudioSource;
using Platform::Component;
using Platform::Ref;
using Platform::SceneObject;

namespace {

constexpr float FADE_STEP = 0.1f; ///< of volume, and in seconds
// Ten steps of 0.1 with a wait of 0.1 seconds after each: a whole fade takes about one second.
constexpr int FADE_STEPS = 10;
constexpr float RESTARTED_MUSIC_VOLUME = 0.7f;
constexpr float CHANGE_TIME = 0.3f;

struct ExtendedAudioSource {
    Ref<AudioSource> audioSource;
    AudioController::EType type = AudioController::EType::Sound;
    // With `begunAt`, lets HasJustBegun recognise the same sound started twice at one moment.
    std::string newestClip = {};
    double begunAt = -1;
};

/// Music that comes or goes.
struct Fade {
    Ref<AudioSource> source;
    Platform::RoutineHandle routine;
};
using Fades = std::vector<Fade>;

struct State {
    std::vector<AudioController::Database> audioDatabaseCatalog;
    std::map<std::string, ExtendedAudioSource> sharedAudioSources; ///< by the class of their owners
    Ref<SceneObject> sharedSourcesGo;
    BaseSettingsController* playerSettings = nullptr; ///< none when not initialised
    Base::Subscription settingsChange;
    // What may sound right now. A hidden page clears both, though the player's settings stay as
    // they are.
    bool soundsEnabled = false, musicsEnabled = false;
    Fades fadeIns, fadeOuts;
    std::map<std::string, float> heardUntil; ///< in seconds, by the names of long pieces
};

State& Shared() {
    static State state;
    return state;
}

/// Who only looks in would never hear how a long piece goes on if it always began anew.
void KeepPlace(const AudioSource& source) {
    constexpr float LONG = 30;
    // Reads the clip and time the source has now, so it must run before the clip is replaced or
    // the source stopped. At time zero nothing is written, and an earlier note for the piece
    // survives.
    if (source.Loops() && source.PlaybackTime() > 0 && source.GetClip()->Length() > LONG)
        Shared().heardUntil[source.GetClip()->Name()] = source.PlaybackTime();
}

// Takes its Ref by value because the routine outlives the call that starts it. Since the source
// may be destroyed during a wait, the loop checks it before each step. A target of 0.5 is reached
// in five steps, about half a second.
Platform::Routine FadeInRoutine(Ref<AudioSource> source, float volume) {
    source->SetVolume(0);
    source->Play();
    const auto place =
        source->GetClip() ? Shared().heardUntil.find(source->GetClip()->Name()) : Shared().heardUntil.end();
    if (place != Shared().heardUntil.end()) Platform::AudioRunner::MoveTo(*source, place->second);
    for (int i = 0; i < FADE_STEPS && source && source->Volume() < volume; ++i) {
        source->SetVolume(source->Volume() + FADE_STEP);
        co_await Platform::Wait{FADE_STEP};
    }
}

Platform::Routine FadeOutRoutine(Ref<AudioSource> source) {
    // Runs all ten steps whatever the volume at the start: music at 0.7 is silent after seven and
    // stops after the tenth.
    for (int i = 0; i < FADE_STEPS && source; ++i) {
        source->SetVolume(std::max(0.0f, source->Volume() - FADE_STEP));
        co_await Platform::Wait{FADE_STEP};
    }
    // The source may have gone during the last wait.
    if (!source) co_return;
    KeepPlace(*source);
    source->Stop();
}

// The handle stays in the list after the routine has ended, until StopFades or StopFadesOf clears
// it out.
void FadeIn(AudioSource& source, float volume) {
    Shared().fadeIns.push_back({source, Juggler::StartRoutine(FadeInRoutine(source, volume))});
}

void FadeOut(AudioSource& source) {
    Shared().fadeOuts.push_back({source, Juggler::StartRoutine(FadeOutRoutine(source))});
}

void StopFades(Fades& fades) {
    for (const Fade& fade : std::exchange(fades, {})) Juggler::StopRoutine(fade.routine);
}

/// Or the old piece, on its way out, would take the new one along.
void StopFadesOf(const AudioSource& source) {
    for (Fades* fades : {&Shared().fadeIns, &Shared().fadeOuts})
        std::erase_if(*fades, [&source](const Fade& fade) {
            const bool isItsOwn = fade.source.TryGet() == &source;
            if (isItsOwn) Juggler::StopRoutine(fade.routine);
            // Fades whose source no longer exists leave the list too; their routines end by
            // themselves at their next check of it.
            return isItsOwn || !fade.source;
        });
}

// Reaches shared sources alone: an AudioSource that belongs to a component itself is not in the
// map, so stopping all sounds or music passes it by.
template<class Action>
void ForEachShared(AudioController::EType type, Action action) {
    for (auto& [owner, shared] : Shared().sharedAudioSources)
        if (shared.type == type && shared.audioSource) action(*shared.audioSource);
}

void StartMusic() {
    // Has to come first, or a fade-out still running would pull down and stop the music begun
    // here.
    StopFades(Shared().fadeOuts);
    ForEachShared(AudioController::EType::Music, [](AudioSource& source) {
        // Noted before the stop so that the fade-in can take a long piece up where it was.
        KeepPlace(source);
        source.Stop();
        FadeIn(source, RESTARTED_MUSIC_VOLUME);
    });
}

const std::string& ClassOf(const Component& owner) { return owner.Type().Name(); }

// The shared source of the class goes before the owner's own. Null when there is neither, or when
// the shared one is destroyed and the owner has none.
AudioSource* FindSource(const Component& owner) {
    const auto shared = Shared().sharedAudioSources.find(ClassOf(owner));
    if (shared != Shared().sharedAudioSources.end() && shared->second.audioSource)
        return shared->second.audioSource.TryGet();
    return owner.Owner().Find<AudioSource>();
}

void CreateSharedSource(const Component& owner, AudioController::EType type) {
    State& state = Shared();
    if (!state.sharedSourcesGo) {
        state.sharedSourcesGo = SceneObject::Create("SharedAudioSources");
        Platform::Scenes::KeepForever(*state.sharedSourcesGo);
    }
    SceneObject& object = SceneObject::Create(ClassOf(owner) + "_AudioSource", &state.sharedSourcesGo->GetTransform());
    // Replaces an entry left for this class, along with its note of the newest sound.
    state.sharedAudioSources[ClassOf(owner)] = {object.Add<AudioSource>(), type};
}

// Databases are asked in the order they were added, so the first one that knows the name wins.
// Without a match SetUp leaves the source with no clip.
std::shared_ptr<AudioClip> FindClip(const std::string& clipName) {
    for (const auto& database : Shared().audioDatabaseCatalog)
        if (auto clip = database->GetClipByName(clipName)) return clip;
    Base::Log::Warning(Base::Format("Can't find clipName={0} in audiobaseCatalog", clipName));
    return nullptr;
}

bool HasDatabase(const std::string& clipName) {
    if (!Shared().audioDatabaseCatalog.empty()) return true;
    Base::Log::Warning("Audio database not loaded, try playClip: " + clipName);
    return false;
}

void SetUp(AudioSource& source, const std::string& clipName, float volume, bool loop) {
    source.SetClip(FindClip(clipName));
    source.SetVolume(volume);
    source.SetLoops(loop);
}

/// Many of a class may play the same at the same moment: that is one sound, not as many times as loud. Notes the one
/// that begins.
bool HasJustBegun(const Component& owner, const std::string& clipName) {
    constexpr double AT_ONCE = 0.03;
    const auto shared = Shared().sharedAudioSources.find(ClassOf(owner));
    // Owners that play through a source of their own are not held back.
    if (shared == Shared().sharedAudioSources.end()) return false;
    auto& [source, type, newestClip, begunAt] = shared->second;
    const double now = Platform::Time::UnscaledNow();
    // Of ten owners that play "coin" in one instant, the first is noted and passes, the other nine
    // get true. Those don't renew `begunAt`, so the 0.03 seconds count from the sound that was
    // really begun. PlayClip has found or made a source before this call, so FindSource has one to
    // give.
    if (newestClip == clipName && now - begunAt < AT_ONCE && FindSource(owner)->IsPlaying()) return true;
    newestClip = clipName;
    begunAt = now;
    return false;
}

void SwitchSounds(bool on) {
    // The flag is set before the event is raised, and listeners hear of real changes only, while
    // switching off stops the sounds each time.
    const bool hasChanged = std::exchange(Shared().soundsEnabled, on) != on;
    if (!on) AudioController::StopSounds();
    if (hasChanged) SoundsSwitched().Raise(on);
}

void WarnOfMissingSource(const Component& owner) {
    Base::Log::Warning(Base::Format("AudioSource of {0} ({1}) not found", ClassOf(owner), owner.Owner().Name()));
}

} // namespace

Base::Event<bool>& SoundsSwitched() {
    // Made with `new` and not deleted, so it is still there for static objects that are destroyed
    // at exit.
    static auto* switched = new Base::Event<bool>;
    return *switched;
}

// Keeps a pointer to the settings, which must therefore live until Dispose. A second call without
// Dispose between is refused with a warning.
void AudioController::Init(BaseSettingsController& playerSettings) {
    State& state = Shared();
    if (state.playerSettings) return Base::Log::Warning("AudioController already initialized");
    state.playerSettings = &playerSettings;
    state.soundsEnabled = playerSettings.IsSoundsEnabled();
    state.musicsEnabled = playerSettings.IsMusicEnabled();
    state.settingsChange = playerSettings.OnChanged.Subscribe([] { CheckSoundState(); });
    if (state.musicsEnabled) StartMusic();
}

void AudioController::Dispose() {
    State& state = Shared();
    if (!state.playerSettings) return Base::Log::Error("AudioController not initialized!");
    // The sources stop before the databases that supplied their clips are disposed of.
    StopAudio();
    for (const Database& database : std::exchange(state.audioDatabaseCatalog, {})) database->Dispose();
    state.settingsChange.Reset();
    state.playerSettings = nullptr;
}

void AudioController::CheckSoundState(bool forced) {
    State& state = Shared();
    if (!state.playerSettings) return;
    SwitchSounds(state.playerSettings->IsSoundsEnabled());
    const bool music = state.playerSettings->IsMusicEnabled();
    // The exchange stands left of `||` so that the new flag is stored even when `forced` would
    // decide alone. `forced` restarts or stops the music when the setting is the same as before.
    if (std::exchange(state.musicsEnabled, music) != music || forced) {
        if (music) StartMusic();
        else StopMusic(false);
    }
}

void AudioController::SetPageVisible(bool visible) {
    if (visible) return CheckSoundState(true);
    // Clips asked for while the page is hidden are set up but not started; the forced check on
    // return starts the shared music among them.
    Shared().musicsEnabled = false;
    StopMusic(true);
    SwitchSounds(false);
}

void AudioController::StopSounds() {
    ForEachShared(EType::Sound, [](AudioSource& source) { source.Stop(); });
}

// Without `forced` the music fades out over about a second; with it the music stops at once, and
// fade-outs under way are cancelled too. Either way fade-ins end first, or they would raise the
// volume again.
void AudioController::StopMusic(bool forced) {
    StopFades(Shared().fadeIns);
    if (forced) StopFades(Shared().fadeOuts);
    ForEachShared(EType::Music, [forced](AudioSource& source) {
        if (forced) {
            KeepPlace(source);
            source.SetVolume(0);
            source.Stop();
        } else {
            FadeOut(source);
        }
    });
}

void AudioController::StopAudio() {
    StopMusic(true);
    StopSounds();
}

void AudioController::AddDatabase(Database database) {
    auto& catalog = Shared().audioDatabaseCatalog;
    if (!database) return Base::Log::Error("Can't add AudioDatabase, target AudioDatabase is null");
    // Looks for the same database, not the same name; of two with one name, FindAudiobase gives
    // the first.
    if (std::ranges::find(catalog, database) != catalog.end())
        return Base::Log::Warning("Can't add AudioDatabase, target AudioDatabase is exists");
    catalog.push_back(std::move(database));
}

AudioController::Database AudioController::FindAudiobase(const std::string& name) {
    for (const Database& database : Shared().audioDatabaseCatalog)
        if (database->Name() == name) return database;
    Base::Log::Warning(Base::Format("Can't find Audiobase with name={0}", name));
    return nullptr;
}

void AudioController::RemoveDatabase(const std::string& name) {
    const Database database = FindAudiobase(name);
    if (!database) return;
    database->Dispose();
    std::erase(Shared().audioDatabaseCatalog, database);
}

void AudioController::PlayClip(Component& owner, const std::string& clipName, float volume, bool loop, EType type) {
    if (!HasDatabase(clipName)) return;
    AudioSource* source = FindSource(owner);
    if (!source) {
        Base::Log::Info(
            Base::Format("Can't play audio clip {0}, AudioSource not found, create shared source", clipName));
        CreateSharedSource(owner, type);
        source = FindSource(owner);
    }
    // Before SetUp, while the source still holds the old piece.
    KeepPlace(*source);
    if (type == EType::Music) source->FadeAway(CHANGE_TIME); // under the first tones of the next piece
    // One-shots share the source, so its volume stays at 1 and each brings its own: a sound at 0.4
    // passes 0.4 to PlayOneShot.
    const bool ringsOn = type == EType::Sound && !loop; // with those before it, which stay as loud as they are
    SetUp(*source, clipName, ringsOn ? 1 : volume, loop);
    if (type == EType::Music && Shared().musicsEnabled) {
        // Must precede FadeIn, as it would stop the new fade as well. With music off neither runs,
        // but the clip is in place for StartMusic.
        StopFadesOf(*source);
        FadeIn(*source, volume);
    }
    // A looped sound asked for while sounds are off does not start when they come back on; its
    // owner has to play it again, for which SoundsSwitched gives the sign.
    if (type != EType::Sound || !Shared().soundsEnabled) return;
    if (loop) source->Play();
    else if (!HasJustBegun(owner, clipName)) source->PlayOneShot(source->GetClip(), volume);
}

// Plays directly on the given source: no fade, no remembered place and no check for the same sound
// twice. The flags count only at the start.
void AudioController::PlayClip(Source* source, const std::string& clipName, float volume, bool loop, EType type,
                               float pitch) {
    if (!HasDatabase(clipName)) return;
    if (!source) return Base::Log::Error(Base::Format("Can't play audio clip {0}, AudioSource is null", clipName));
    SetUp(*source, clipName, volume, loop);
    source->SetPitch(pitch);
    const bool isOff =
        (type == EType::Music && !Shared().musicsEnabled) || (type == EType::Sound && !Shared().soundsEnabled);
    if (!isOff) source->Play();
}

void AudioController::StopClip(Component& owner) {
    if (AudioSource* source = FindSource(owner)) source->Stop();
    else WarnOfMissingSource(owner);
}

void AudioController::StopClip(Source* source) {
    if (source) source->Stop();
    else Base::Log::Warning("Can't stop audio source, AudioSource not found");
}

bool AudioController::UnloadClip(Component& owner, bool destroyAudioSource) {
    AudioSource* source = FindSource(owner);
    bool isUnloaded = false;
    if (source && source->GetClip()) {
        // The clip is taken off the source only if it reports that it was unloaded; otherwise the
        // source keeps it and the answer is false.
        isUnloaded = source->GetClip()->Unload();
        if (isUnloaded) source->SetClip(nullptr);
    } else {
        WarnOfMissingSource(owner);
    }
    if (destroyAudioSource) DestroySharedAudioSource(owner);
    return isUnloaded;
}

// The source belongs to the class, so it goes for all owners of that class, not just this one. The
// entry leaves the map first, and a later PlayClip can make a new source.
void AudioController::DestroySharedAudioSource(Component& owner) {
    const auto shared = Shared().sharedAudioSources.extract(ClassOf(owner));
    if (!shared)
        return Base::Log::Warning(
            Base::Format("Can't destroy SharedAudioSource={0} AudioSource not found", ClassOf(owner)));
    if (shared.mapped().audioSource) shared.mapped().audioSource->Owner().Destroy();
}

// The settings pointer is null again afterwards, so Init can be called anew.
void AudioController::Reset() { Shared() = State(); }

} // namespace Quillmont::Core
