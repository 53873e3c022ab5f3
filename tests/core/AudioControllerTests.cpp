/*
 * Plays short generated clips through the static AudioController and watches the sources it
 * creates. A component asks for a clip by name, and the controller plays it on the component's own
 * AudioSource or on one shared by its class, which Shared() finds in the scene. Settings, page
 * visibility and frames then change what is heard. Time passes only through Frames(), so fades and
 * clip ends fall on known frames.
 */
#include "core/CoreFixture.h"
#include "core/audio/AudioController.h"
#include "platform/audio/TestWave.h"

using namespace Quillmont;
using namespace Quillmont::Core;
using namespace Quillmont::Platform;
using EType = AudioController::EType;

namespace {

// Each setter stores the value before it calls CallOnChanged(), so a listener that asks back gets
// the new state.
struct Settings final : BaseSettingsController {
    bool music = true, sounds = true;
    bool IsMusicEnabled() const override { return music; }
    void SetMusicEnabled(bool enabled) override {
        music = enabled;
        CallOnChanged();
    }
    bool IsSoundsEnabled() const override { return sounds; }
    void SetSoundsEnabled(bool enabled) override {
        sounds = enabled;
        CallOnChanged();
    }
};

class Radio final : public Component {
    COMPONENT(Radio)
};
DECLARE_COMPONENT(Radio, Component) {}
class Bell final : public Component {
    COMPONENT(Bell)
};
DECLARE_COMPONENT(Bell, Component) {}

std::shared_ptr<AudioDatabase> MakeDatabase(const std::string& name, const std::vector<std::string>& clips) {
    std::vector<std::shared_ptr<AudioClip>> parsed;
    for (const std::string& clip : clips) parsed.push_back(AudioClip::Parse(clip, MakeWave(5)));
    return std::make_shared<AudioDatabase>(name, std::move(parsed));
}

} // namespace

class AudioControllerTest : public CoreTest {
protected:
    AudioControllerTest() {
        // The controller's state is static. It is reset before and after each test so that neither
        // databases nor settings leak into the next one.
        AudioController::Reset();
        AudioController::AddDatabase(MakeDatabase("first", {"song", "ring"}));
        // "ring" is in both databases, while "song" and "gong" are in one each.
        AudioController::AddDatabase(MakeDatabase("second", {"ring", "gong"}));
        AudioController::Init(settings);
    }
    ~AudioControllerTest() override { AudioController::Reset(); }

    static AudioSource* Shared(const std::string& owner) {
        // A shared source sits on an object named after the class, such as Radio_AudioSource. The
        // result is null when the object or its AudioSource is missing, and tests use that to see
        // that a source is gone.
        SceneObject* object = Scenes::FindObject(owner + "_AudioSource");
        return object ? object->Find<AudioSource>() : nullptr;
    }

    // Members are built before the constructor's body and destroyed after the destructor's, so the
    // settings exist for Init() and are still there at the last Reset().
    Settings settings;
    Radio& radio = SceneObject::Create("radio").Add<Radio>();
    Bell& bell = SceneObject::Create("bell").Add<Bell>();
};

TEST_F(AudioControllerTest, MusicFadesWithTheSettings) {
    AudioController::PlayClip(radio, "song", 0.5f, true, EType::Music);
    AudioSource& source = *Shared("Radio");
    EXPECT_EQ(source.Owner().GetTransform().Parent()->Owner().Name(), "SharedAudioSources");
    EXPECT_FLOAT_EQ(source.Volume(), 0.1f);
    // 20 frames of 0.05 make one second, enough for the fade from 0.1 to the 0.5 asked for.
    Frames(20, 0.05f);
    EXPECT_FLOAT_EQ(source.Volume(), 0.5f);
    settings.SetMusicEnabled(false);
    // Switching music off fades it out: it still plays after 0.4 seconds and has stopped after
    // 1.2.
    Frames(4, 0.1f);
    EXPECT_TRUE(source.IsPlaying());
    Frames(8, 0.1f);
    EXPECT_FALSE(source.IsPlaying());
    // A request made while music is off stays silent but is not lost: switching music on starts
    // the source at once, without another call.
    AudioController::PlayClip(radio, "song", 0.5f, true, EType::Music);
    EXPECT_FALSE(source.IsPlaying());
    settings.SetMusicEnabled(true);
    EXPECT_TRUE(source.IsPlaying());
    Frames(20, 0.1f);
    // The fade that the setting starts ends at 0.7, not at the 0.5 given to PlayClip().
    EXPECT_FLOAT_EQ(source.Volume(), 0.7f);
}

TEST_F(AudioControllerTest, AClassSharesOneSourceUnlessItHasItsOwn) {
    AudioController::PlayClip(bell, "ring");
    // Another object of the same class: its clip lands on the source that the first bell uses.
    Bell& other = SceneObject::Create("other").Add<Bell>();
    AudioController::PlayClip(other, "gong");
    EXPECT_EQ(Shared("Bell")->GetClip()->Name(), "gong");
    AudioSource& own = radio.Owner().Add<AudioSource>();
    AudioController::PlayClip(radio, "ring", 0.3f);
    EXPECT_TRUE(own.IsPlaying());
    EXPECT_EQ(Shared("Radio"), nullptr);
    AudioController::StopSounds();
    // StopSounds() reaches the shared source but not the component's own one, which needs
    // StopClip().
    EXPECT_TRUE(own.IsPlaying());
    EXPECT_FALSE(Shared("Bell")->IsPlaying());
    AudioController::StopClip(radio);
    EXPECT_FALSE(own.IsPlaying());
    EXPECT_TRUE(AudioController::UnloadClip(bell, true));
    EXPECT_EQ(Shared("Bell"), nullptr);
}

/// As after a film that is skipped when it has hardly begun.
TEST_F(AudioControllerTest, MusicThatGoesDoesNotTakeTheNextPieceAlong) {
    AudioController::PlayClip(radio, "song", 1, true, EType::Music);
    Frames(20, 0.1f);
    AudioController::StopMusic(false);
    Frames(3, 0.1f);
    // The fade-out is only 0.3 seconds old here. If its end still stopped the source, the piece
    // started now or the next one would fall silent.
    AudioController::PlayClip(radio, "gong", 0.7f, true, EType::Music);
    Frames(3, 0.1f);
    AudioController::PlayClip(radio, "song", 0.3f, true, EType::Music);
    Frames(20, 0.1f);
    EXPECT_TRUE(Shared("Radio")->IsPlaying());
    EXPECT_FLOAT_EQ(Shared("Radio")->Volume(), 0.3f);
}

/// Coins land faster than they can be told apart, and are heard until the last has landed.
TEST_F(AudioControllerTest, ManyQuickSoundsAreThinnedOutNotSilenced) {
    for (int coin = 0; coin < 10; ++coin) {
        AudioController::PlayClip(bell, "ring"); // 5 seconds long
        Frames(1, 0.02f);
    }
    // The last coin falls at 0.18 seconds and rings until 5.18. The clock now shows 0.2 + 4.85 =
    // 5.05, when the first ring is already over; five more frames lead to 5.30, past the last one.
    Frames(97, 0.05f);
    EXPECT_TRUE(Shared("Bell")->IsPlaying());
    Frames(5, 0.05f);
    EXPECT_FALSE(Shared("Bell")->IsPlaying());
}

TEST_F(AudioControllerTest, WhatRingsOnStaysAsLoudAsItIs) {
    AudioController::PlayClip(bell, "ring", 0.8f);
    // Both clips share one source, so lowering its volume for the gong would also turn down the
    // ring still sounding.
    const float before = Shared("Bell")->Volume();
    AudioController::PlayClip(bell, "gong", 0.1f);
    EXPECT_EQ(Shared("Bell")->Volume(), before);
}

TEST_F(AudioControllerTest, FadesOutliveTheirSourcesHarmlessly) {
    AudioController::PlayClip(radio, "song", 1, true, EType::Music);
    Frames(2);
    // The source goes while its fade-in is running, so the frames that follow must cope with a
    // fade that has lost its target.
    AudioController::DestroySharedAudioSource(radio);
    Frames(5);
    AudioController::PlayClip(radio, "song", 1, true, EType::Music);
    AudioController::StopMusic(false);
    // This time the object is destroyed directly, without telling the controller, in the middle of
    // a fade-out. The next PlayClip() has to notice and get a new source.
    Shared("Radio")->Owner().Destroy();
    Frames(15);
    AudioController::PlayClip(radio, "song", 1, true, EType::Music);
    EXPECT_TRUE(Shared("Radio")->IsPlaying());
}

TEST_F(AudioControllerTest, HidingThePageSilencesAll) {
    AudioController::PlayClip(radio, "song", 1, true, EType::Music);
    AudioController::PlayClip(bell, "ring", 1, true);
    AudioController::SetPageVisible(false);
    EXPECT_EQ(AudioSource::CountPlaying(), 0);
    AudioController::PlayClip(bell, "ring", 1, true);
    EXPECT_EQ(AudioSource::CountPlaying(), 0);
    AudioController::SetPageVisible(true);
    // The source that plays again is not the bell's, or starting that one below could not raise
    // the count to 2. The sound asked for while the page was hidden is not made up for.
    EXPECT_EQ(AudioSource::CountPlaying(), 1);
    // Here the source itself is passed instead of a component.
    AudioController::PlayClip(Shared("Bell"), "ring", 1, false, EType::Sound, 1.5f);
    EXPECT_EQ(AudioSource::CountPlaying(), 2);
}

TEST_F(AudioControllerTest, ProblemsAreLoggedAndNothingPlays) {
    std::vector<std::string> warnings;
    const int sink = Base::Log::AddSink([&](const Base::LogEntry& entry) {
        if (entry.level == Base::ELogLevel::Warning) warnings.push_back(entry.text);
    });
    AudioController::PlayClip(bell, "missing");
    AudioController::DestroySharedAudioSource(radio);
    AudioController::RemoveDatabase("third");
    AudioController::Init(settings);
    // The order matters: the second Init() has to come before this, and the PlayClip() after it
    // finds no databases left.
    AudioController::Dispose();
    AudioController::PlayClip(bell, "ring");
    // The sink refers to the local list of warnings, so it has to be gone before the test ends.
    Base::Log::RemoveSink(sink);
    EXPECT_EQ(warnings,
              (std::vector<std::string>{"Can't find clipName=missing in audiobaseCatalog",
                                        "Can't destroy SharedAudioSource=Radio AudioSource not found",
                                        "Can't find Audiobase with name=third", "AudioController already initialized",
                                        "Audio database not loaded, try playClip: ring"}));
    EXPECT_EQ(AudioSource::CountPlaying(), 0);
    AudioController::AddDatabase(nullptr);
    AudioController::Dispose();
    // A null database and a second Dispose() count as faults, the earlier problems only as
    // warnings.
    EXPECT_EQ(TakeFaults(), (std::vector<std::string>{"Can't add AudioDatabase, target AudioDatabase is null",
                                                      "AudioController not initialized!"}));
}
