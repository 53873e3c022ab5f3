/*
 * Background music is played through the real audio controller with made-up clips, and the tests
 * listen to what one named source plays, how loud and from which position. The fixture registers
 * components once, loads the clips, starts the main music and lets it settle before a test begins.
 * Settings stands in for the player's choices and tells its listeners of changes, while Wait moves
 * time on in fixed frames, so fades can be caught halfway.
 */
#include "core/RegisterComponents.h"
#include "core/audio/AudioController.h"
#include "core/scheduler/Juggler.h"
#include "game/RegisterComponents.h"
#include "game/shell/AppContent.h"
#include "platform/SceneFixture.h"
#include "platform/assets/Assets.h"
#include "platform/audio/TestWave.h"
#include "platform/scene/Template.h"
#include "ui/RegisterComponents.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;
using Core::AudioController;

// Each setter stores the value before it calls CallOnChanged, so whoever listens already reads the
// new state.
struct Settings final : Core::BaseSettingsController {
    bool hasMusic = true, hasSounds = true;
    bool IsMusicEnabled() const override { return hasMusic; }
    void SetMusicEnabled(bool enabled) override {
        hasMusic = enabled;
        CallOnChanged();
    }
    bool IsSoundsEnabled() const override { return hasSounds; }
    void SetSoundsEnabled(bool enabled) override {
        hasSounds = enabled;
        CallOnChanged();
    }
};

class MusicTest : public SceneTest {
protected:
    static void SetUpTestSuite() {
        // A static local is initialised once in a process, so registration isn't repeated if the
        // suite is set up again.
        static const bool once =
            (Core::RegisterComponents(), Ui::RegisterComponents(), Game::RegisterComponents(), true);
        (void)once;
        Core::Juggler::Reset();
    }
    MusicTest() {
        Core::Juggler::Execute();
        AudioController::Reset();
        std::vector<std::shared_ptr<AudioClip>> clips;
        for (const char* name : {"map_background", "garden_background", "story_background", "level_background", "fire"})
            clips.push_back(AudioClip::Parse(name, MakeWave(5)));
        AudioController::AddDatabase(std::make_shared<AudioDatabase>("music", std::move(clips)));
        // The controller is handed the fixture's settings. The destructor resets it in its body,
        // which runs before the members go, so it is done with them by then.
        AudioController::Init(settings);
        audio.PlayMainBgm();
        Wait(2);
    }
    ~MusicTest() override {
        AudioController::Reset();
        Core::Juggler::Reset();
    }

    // A frame lasts 0.05 s, so 0.5 s makes 10 frames. The product is cut to a whole number, and
    // less than 0.05 s makes none.
    void Wait(float seconds) { Frames(static_cast<int>(seconds * 20), 0.05f); }
    static AudioSource& Source() { return Scenes::FindObject("AppAudio_AudioSource")->Get<AudioSource>(); }
    static std::string Heard() { return Source().IsPlaying() ? Source().GetClip()->Name() : "nothing"; }

    Settings settings;
    // This must stay above audio, whose initialiser asks it for the reference.
    AppContent content;
    AppAudio& audio = content.Audio();
};

TEST_F(MusicTest, AnotherPlaceIsHeardOnceTheLastHasFaded) {
    EXPECT_EQ(Heard(), "map_background");
    audio.SetMainBgm("garden_background");
    // One second is still within the fade: the old piece plays on, but more quietly. Three seconds
    // later the new one is at full volume.
    Wait(1);
    EXPECT_EQ(Heard(), "map_background");
    EXPECT_LT(Source().Volume(), 0.9f);
    Wait(3);
    EXPECT_EQ(Heard(), "garden_background");
    EXPECT_FLOAT_EQ(Source().Volume(), 1);
}

TEST_F(MusicTest, ItFadesAwayWhenItIsSwitchedOffAndComesBack) {
    settings.SetMusicEnabled(false);
    Wait(0.5f);
    EXPECT_EQ(Heard(), "map_background");
    EXPECT_LT(Source().Volume(), 0.9f);
    Wait(1);
    EXPECT_EQ(Heard(), "nothing");
    audio.SetMainBgm("garden_background"); // nor does another place bring it back
    Wait(4);
    EXPECT_EQ(Heard(), "nothing");
    settings.SetMusicEnabled(true);
    Wait(2);
    EXPECT_EQ(Heard(), "garden_background");
}

TEST_F(MusicTest, AMomentBetweenTwoPartsOfTheStoryChangesNothing) {
    audio.SetMainBgm("story_background");
    Wait(4);
    const float before = Source().PlaybackTime();
    audio.SetMainBgm("map_background");
    // The other piece is wanted for 0.3 s, too short for the fade to end. With the second after
    // it, 1.3 s should have been added to the playback position; a piece begun anew would be near
    // its start.
    Wait(0.3f);
    audio.SetMainBgm("story_background");
    Wait(1);
    EXPECT_EQ(Heard(), "story_background");
    EXPECT_FLOAT_EQ(Source().Volume(), 1);
    EXPECT_NEAR(Source().PlaybackTime() - before, 1.3f, 0.1f); // it went on
}

TEST_F(MusicTest, ALevelTakesOverAtOnceAndGivesBackWhatThePlaceHas) {
    audio.SetMainBgm("garden_background");
    Wait(1);
    AudioController::StopMusic(true);
    audio.PlayBgm("level_background");
    Wait(4);
    EXPECT_EQ(Heard(), "level_background");
    audio.PlayMainBgm();
    // There is no Wait before this line, so the place's music has to be back within the same call.
    EXPECT_EQ(Heard(), "garden_background");
}

TEST_F(MusicTest, MusicForLaterIsForgottenWhenMusicStops) {
    audio.DeferMusic({"story_background"});
    AppAudio::StopMusic(true);
    audio.PlayDeferredMusic();
    EXPECT_EQ(Heard(), "nothing");
    // The stop took the first deferred piece away but not the ability to defer, so another can be
    // set, this time at half volume.
    audio.DeferMusic({"story_background", 0.5f});
    audio.PlayDeferredMusic();
    Wait(4);
    EXPECT_EQ(Heard(), "story_background");
    EXPECT_FLOAT_EQ(Source().Volume(), 0.5f);
}

/// A fire has a source of its own, beside those that the controller looks after.
TEST_F(MusicTest, WhatStandsInAPlaceIsSilentWhileSoundsAreOff) {
    const Base::Json fire =
        Base::Json::Parse(R"({"components": {"AudioSource": {}, "PlaceSound": {"sound": "fire"}}})");
    const auto& source = Template::Parse("Fire", fire, Assets::All())->Instantiate<AudioSource>(nullptr);
    Frames(1);
    EXPECT_TRUE(source.IsPlaying());
    settings.SetSoundsEnabled(false);
    EXPECT_FALSE(source.IsPlaying());
    // Sounds are off already and music follows. Switching only sounds on again must be enough for
    // the fire, although music stays off.
    settings.SetMusicEnabled(false);
    EXPECT_FALSE(source.IsPlaying());
    settings.SetSoundsEnabled(true);
    EXPECT_TRUE(source.IsPlaying());
}

} // namespace
} // namespace Quillmont::Game
