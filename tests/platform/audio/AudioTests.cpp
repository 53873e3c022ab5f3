/*
 * Checks that sound sources keep time by the frames that pass, a tenth of a second each by
 * default, whether or not anything can be heard. Clips come from waves made in memory, so their
 * length and each sample are known. Only one test opens the mixer, with a driver that has no
 * device; the last one checks the decoder alone.
 */
#include "platform/SceneFixture.h"
#include "platform/audio/AudioSource.h"
#include "platform/audio/Decoder.h"
#include "platform/audio/TestWave.h"

namespace Quillmont::Platform {
namespace {

class AudioTest : public SceneTest {
protected:
    AudioSource& AddSource() { return SceneObject::Create("Radio").Add<AudioSource>(); }
    std::shared_ptr<AudioClip> beep = AudioClip::Parse("beep", MakeWave(0.5f));
    std::shared_ptr<AudioClip> music = AudioClip::Parse("music", MakeWave(2));
};

TEST_F(AudioTest, PlaysByTheFramesAlsoInSilence) {
    AudioSource& source = AddSource();
    source.SetClip(beep);
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    Frames(4);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_NEAR(source.PlaybackTime(), 0.4f, 1e-5f);
    EXPECT_EQ(AudioSource::CountPlaying(), 1);
    // Six frames make 0.6 seconds, more than the beep's 0.5, so it has ended.
    Frames(2);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_EQ(AudioSource::CountPlaying(), 0);

    source.SetLoops(true);
    source.SetPitch(2);
    source.Play();
    Frames(3);
    // At double pitch three frames cover 0.6 seconds of the clip; less one loop of 0.5, that
    // leaves 0.1.
    EXPECT_NEAR(source.PlaybackTime(), 0.1f, 1e-4f);
    source.PlayOneShot(music, 0.5f);
    source.Stop();
    source.Stop();
    source.Play(); // in the frame in which it stopped
    Frames(1);
    // Stopping went back to the start, so one frame at double pitch gives 0.2 and not 0.3.
    EXPECT_NEAR(source.PlaybackTime(), 0.2f, 1e-4f);
    source.SetClip(music);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, OneShotsPlayOverTheClip) {
    AudioSource& source = AddSource();
    source.PlayOneShot(beep);
    source.PlayOneShot(beep);
    source.SetClip(music);
    source.Play();
    Frames(6);
    EXPECT_TRUE(source.IsPlaying());
    // The time is that of the clip alone; both beeps ended at 0.5 without touching it.
    EXPECT_NEAR(source.PlaybackTime(), 0.6f, 1e-5f);
    Frames(15);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, APieceFadesUnderTheNextOne) {
    AudioSource& source = AddSource();
    source.SetClip(music);
    source.SetLoops(true);
    source.Play();
    Frames(3);
    source.FadeAway(0.3f);
    source.SetVolume(0); // as the next one begins
    source.SetClip(beep);
    // The source already belongs to the new clip, while the old one fades on apart from it.
    EXPECT_EQ(source.PlaybackTime(), 0);
    Frames(2);
    // The beep was never played: until 0.3 seconds are over, the fading piece alone counts as
    // playing.
    EXPECT_TRUE(source.IsPlaying());
    Frames(2);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, WhatIsMissingIsSilent) {
    AudioSource& source = AddSource();
    source.Play();
    source.PlayOneShot(nullptr);
    EXPECT_FALSE(source.IsPlaying());
    source.SetClip(music);
    source.Play();
    music->MarkUnloaded();
    Frames(1);
    EXPECT_FALSE(source.IsPlaying());
    source.SetClip(beep);
    source.Play();
    source.Owner().SetActive(false);
    // Switching off silences at once, with no frame in between, and Play does nothing until the
    // source is active again.
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    EXPECT_FALSE(source.IsPlaying());
    source.Owner().SetActive(true);
    source.Play();
    source.Owner().Destroy();
    Frames(1);
    EXPECT_EQ(AudioSource::CountPlaying(), 0);
    EXPECT_THROW(AudioClip::Parse("bad", "no sound"), Base::Error);
}

TEST_F(AudioTest, DatabasesFindByName) {
    // An empty place in the list is allowed and passed over by the search, which does heed case.
    AudioDatabase database("Sounds", {nullptr, beep, music});
    EXPECT_EQ(database.GetClipByName("music"), music);
    EXPECT_EQ(database.GetClipByName("Music"), nullptr);
    EXPECT_EQ(database.GetClipByName(""), nullptr);
    EXPECT_TRUE(beep->Unload());
    EXPECT_FALSE(beep->Unload());
    database.Dispose();
    // Already unloaded by the database: Unload returns true only the first time.
    EXPECT_FALSE(music->Unload());
}

/// With the sound library's own mixer, which mixes for nobody here.
TEST_F(AudioTest, VoicesFollowTheirSources) {
    // Has to be set before opening, as OpenAL Soft picks its driver then.
    setenv("ALSOFT_DRIVERS", "null", 1);
    Mixer::Open();
    ASSERT_TRUE(Mixer::IsOpen());
    const auto data = Decoder::Decode(MakeWave(2));
    std::vector<Voice> voices;
    for (int i = 0; i < 32; ++i) voices.push_back(Mixer::Start(data, {}, 0.5));
    EXPECT_TRUE(voices.back());
    EXPECT_FALSE(Mixer::Start(data, {}, 0)); // no more than a card takes
    // Gives the voices back, or the sources below would find none left.
    for (const Voice voice : voices) Mixer::Stop(voice);

    std::vector<AudioSource*> sources;
    // Eight more than there are voices, so some sources must keep time without one.
    for (int i = 0; i < 40; ++i) {
        AudioSource& source = *sources.emplace_back(&AddSource());
        source.SetClip(i % 2 ? beep : music);
        source.Play();
    }
    for (int frame = 0; frame < 30; ++frame) {
        Frames(1, 0.02f);
        sources[static_cast<std::size_t>(frame)]->SetVolume(0.5f);
        if (frame == 5) Loop::SetPaused(true), Loop::SetPaused(false);
        if (frame == 10) music->Unload(); // what plays goes on
        // Comes last in the frame, and each index is visited once, so no destroyed source is
        // touched again.
        if (frame % 3 == 0) sources[static_cast<std::size_t>(frame)]->Owner().Destroy();
    }
    // The beeps end after 0.5 of the 0.6 seconds. Of the twenty sources with music five are
    // destroyed, at 0, 6, 12, 18 and 24, which leaves fifteen.
    EXPECT_GT(AudioSource::CountPlaying(), 10);
}

TEST_F(AudioTest, FilesAreDecodedWholeAsFarAsTheyGo) {
    const std::string wave = MakeWave(20);
    const auto whole = Decoder::Decode(wave);
    ASSERT_EQ(whole->samples.size(), 160000u);
    // Samples repeat every 100 as index times 300: 70 gives 21000, and the last, 159999, gives 99
    // * 300.
    EXPECT_EQ(whole->samples[70], 21000);
    EXPECT_EQ(whole->samples.back(), 29700);
    const auto torn = Decoder::Decode(wave.substr(0, wave.size() / 2));
    // The header still promises the full length, but only about 79989 samples follow it.
    EXPECT_NEAR(static_cast<double>(torn->samples.size()), 80000, 100);
}

} // namespace
} // namespace Quillmont::Platform
