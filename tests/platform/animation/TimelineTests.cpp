/*
 * Plays timelines parsed from JSON on one actor and checks where time, poses and signals end up.
 * Signals land as letters in the actor's Hearer, so the order and number of calls can be read as
 * one string. The fixture binds each output track to the actor, hands the timeline to the player
 * and then lets frames of chosen length pass; a frame without a length lasts 0.1 seconds. A track
 * type defined here jumps in time and counts its stops, which reaches cases that the tracks in
 * plain use do not.
 */
#include "base/Random.h"
#include "platform/AllocationCount.h"
#include "platform/SceneFixture.h"
#include "platform/animation/TimelinePlayer.h"
#include "platform/animation/TimelineTracks.h"
#include "platform/device/Screen.h"
#include "platform/draw/Camera.h"

namespace Quillmont::Platform {
namespace {

class Hearer final : public Component {
    COMPONENT(Hearer)
public:
    void Hear(const std::string& what) {
        heard += what;
        // Called only after the text is stored, so a signal counts as heard even when the function
        // stops or destroys the player that sent it.
        if (act) act();
    }
    std::string heard;
    std::function<void()> act;
};
DECLARE_COMPONENT(Hearer, Component) { type.Operation("Hear", &Hearer::Hear); }

/// Jumps back to `to` whenever its clip is reached, and tells when it is stopped.
struct JumpClip {
    double to = 0;
    void Fields(Base::JsonFields& f) { f("to", to); }
};
class JumpTrack final : public TimelineTrackOf<JumpClip> {
public:
    // Shared by all mixers of this type and never reset by them; a test has to zero it before it
    // counts.
    inline static int stopped = 0;
    class Mixer final : public TimelineMixer {
    public:
        explicit Mixer(const JumpTrack& track) : _track(track) {}
        void Show(const TimelineMoment& moment) override {
            // Clip i of the moment belongs to entry i of the track's data. While skipping nothing
            // jumps, or a skip past the clip would be thrown back to `to`.
            for (std::size_t i = 0; i < moment.clips.size() && !moment.isSkipping; ++i)
                if (moment.clips[i].isPlaying) moment.player.SetTime(_track.data[i].to);
        }
        void OnStopped(SceneObject*) override { ++stopped; }

    private:
        // A reference, not a copy: the track has to outlive the mixer, and a change to its data
        // shows at the next moment.
        const JumpTrack& _track;
    };
    std::unique_ptr<TimelineMixer> MakeMixer() const override { return std::make_unique<Mixer>(*this); }
};

class TimelineTest : public SceneTest, public IAssetSource {
protected:
    TimelineTest() {
        TimelineTrackTypes::Add<JumpTrack>("JumpTrack");
        actor->Add<Hearer>();
        // The hand hangs below an arm, not directly below the actor, so "*hand" in a motion has to
        // search deeper than the children.
        SceneObject::Create("hand", &SceneObject::Create("arm", &actor->GetTransform()).GetTransform());
    }

    // The fixture is itself the asset source and knows no asset, so motions have to be written out
    // in the track; one given by name cannot be found.
    std::shared_ptr<Asset> Find(EAssetKind, std::string_view) override { return nullptr; }
    std::shared_ptr<Timeline> Parse(const char* tracks) {
        // Takes the track objects alone, separated by commas; the brackets around them are added
        // here.
        return Timeline::Parse("Test", Base::Json::Parse(std::string("{\"tracks\": [") + tracks + "]}"), *this);
    }
    TimelinePlayer& Load(const std::shared_ptr<Timeline>& timeline) {
        // Tracks are bound by their address, so a timeline parsed anew needs this loop again even
        // if its text is the same.
        for (TimelineTrack* track : timeline->Outputs()) player->Bind(*track, actor.TryGet());
        player->SetTimeline(timeline);
        return *player;
    }
    // Empties the record as it reads it, so each check sees only what came since the one before.
    std::string TakeHeard() { return std::exchange(actor->Get<Hearer>().heard, {}); }
    float X() const { return actor->GetTransform().LocalPosition().x; }

    Ref<SceneObject> actor = SceneObject::Create("Actor");
    Ref<TimelinePlayer> player = SceneObject::Create("Player").Add<TimelinePlayer>();
};

// x runs from 0 to 4 in two seconds, then the hand turns to 90 degrees in one, then a clip of no
// length sets y to 7 at 3. Signals sit on the very start, in between and on the very end at 4,
// where a careless comparison of times would lose or repeat them.
const char* const WALK = R"(
    {"type": "AnimationTrack", "name": "walk", "clips": [
        {"start": 0, "length": 2, "motion": {"tracks": {":x": [[0, 0, "linear"], [2, 4]]}}},
        {"start": 2, "length": 1, "motion": {"tracks": {"*hand:angle": [[0, 0, "linear"], [1, 90]]}}},
        {"start": 3, "length": 0, "motion": {"tracks": {":y": [[0, 7]]}}}]},
    {"type": "ActivationTrack", "name": "seen", "clips": [{"start": 1, "length": 3}]},
    {"type": "SignalTrack", "name": "signals", "signals": [[0, "Hear", "a"], [1.5, "Hear", "b"], [4, "Hear", "c"]]})";

TEST_F(TimelineTest, ShowsAMomentWithoutPlaying) {
    TimelinePlayer& player = Load(Parse(WALK));
    EXPECT_DOUBLE_EQ(player.Duration(), 4);
    player.SetTime(2.5);
    player.Evaluate();
    // The turning clip begins at 2 and lasts 1, so 2.5 is its middle: half of 90 degrees.
    EXPECT_NEAR(actor->FindDescendant("hand")->GetTransform().LocalAngles().z, 45, 0.01f);
    EXPECT_EQ(X(), 0); // a jump leaves out what lies between
    Frames(3);
    EXPECT_DOUBLE_EQ(player.CurrentTime(), 2.5);
    player.SetTime(1);
    player.Play();
    Frames(1);
    // One frame leads from 1 to 1.1, and x grows by 2 each second.
    EXPECT_NEAR(X(), 2.2f, 0.001f);
}

/// However long the frames are, and whether it is watched or skipped from anywhere: all ends the same, and each signal
/// comes once.
TEST_F(TimelineTest, EndsTheSameInFramesOfAnyLengthAndWhenSkipped) {
    for (int round = 0; round < 60; ++round) {
        // Seeded by the round, so a round that fails can be repeated with the same frames.
        Base::Random random(static_cast<std::uint32_t>(round + 1));
        // Away from the final 4 and 7, so that these can only come from this round's playing and
        // not from the round before.
        actor->GetTransform().SetLocalPosition({-5, -5, 0});
        TimelinePlayer& player = Load(Parse(WALK));
        player.Play();
        const int skipAfter = random.Range(0, 8);
        for (int frame = 0; frame < 400 && player.CurrentTime() < 4; ++frame) {
            // Even rounds leap over whatever is left before 3.9, perhaps the clip of no length and
            // the signal at 1.5; the signal at 4 is left to ordinary frames.
            if (frame == skipAfter && round % 2 == 0) player.SkipTo(3.9);
            // Where round % 5 is 0 every frame lasts 0.01 seconds and 400 of them just about fill
            // the four seconds; other rounds mix in longer frames that may cross several clips at
            // once.
            Frames(1, 0.01f + random.Value() * static_cast<float>(round % 5));
        }
        // Carries the time over the end where the many small steps add up to slightly less than 4.
        Frames(2);
        EXPECT_EQ(X(), 4);
        EXPECT_EQ(actor->GetTransform().LocalPosition().y, 7);
        EXPECT_NEAR(actor->FindDescendant("hand")->GetTransform().LocalAngles().z, 90, 0.001f);
        EXPECT_TRUE(actor->IsActive()); // the last clip lasts as long as the timeline
        EXPECT_EQ(TakeHeard(), "abc");
    }
}

TEST_F(TimelineTest, AJumpRepeatsItsPartUntilTheTrackIsMuted) {
    const auto timeline = Parse(R"({"type": "GroupTrack", "name": "loop", "tracks": [
            {"type": "JumpTrack", "name": "jump", "clips": [{"start": 2, "length": 0.2, "to": 1}]}]},
        {"type": "SignalTrack", "name": "s", "signals": [[0.5, "Hear", "a"], [1.5, "Hear", "b"], [3, "Hear", "c"]]})");
    TimelinePlayer& player = Load(timeline);
    player.Play();
    Frames(1, 4.25f); // 2, then twice from 1 to 2, then 0.25 more
    // The jump goes back to 1, so the signal at 0.5 comes once, while the one at 1.5 comes in each
    // of the three passes; 3 is not reached.
    EXPECT_EQ(TakeHeard(), "abbb");
    EXPECT_NEAR(player.CurrentTime(), 1.25, 0.001);
    auto* jump = timeline->Find<JumpTrack>();
    ASSERT_NE(jump, nullptr);
    jump->muted = true;
    // Muting takes effect with the rebuilding, which keeps the time of 1.25: "b" at 1.5 is still
    // ahead and "a" is not heard again.
    player.Rebuild();
    jump->muted = false; // what is built stays as it is
    Frames(10, 0.5f);
    EXPECT_EQ(TakeHeard(), "bc");
    EXPECT_DOUBLE_EQ(player.CurrentTime(), 3); // held at its end
    player.SetEnd(ETimelineEnd::Loop);
    player.SetTime(0);
    // No new Play is needed: a player held at its end still counts as playing and moves on once
    // its time is set back.
    Frames(1, 0.75f);
    EXPECT_NEAR(player.CurrentTime(), 0.75, 0.001);
}

TEST_F(TimelineTest, BlendsFromWhereThingsAre) {
    auto& camera = actor->Add<Camera>();
    camera.SetSize(10);
    TimelinePlayer& player = Load(Parse(R"({"type": "AnimationTrack", "name": "eye", "clips": [
        {"start": 1, "length": 2, "blend": 1, "motion": {"tracks": {":viewSize": [[0, 4]], ":viewX": [[0, 0.5]]}}}]})"));
    player.Play();
    Frames(1, 1.5f);
    // The blend lasts from 1 to 2, so at 1.5 the size is halfway from the camera's own 10 to 4.
    EXPECT_NEAR(camera.Size(), 7, 0.001f);
    EXPECT_NEAR(camera.settings.viewport.x, 0.25f, 0.001f);
    Frames(1, 1);
    EXPECT_EQ(camera.Size(), 4);
    player.Stop();
    // Stopping leaves the last values in place; the 10 from before does not come back.
    EXPECT_EQ(camera.Size(), 4);
}

/// Nobody stands half outside of a tall screen.
TEST_F(TimelineTest, ANarrowScreenSeesAsMuchFromSideToSide) {
    auto& camera = actor->Add<Camera>();
    const auto width = [&](Vec2 screen) {
        Screen::SetSize(screen);
        Load(Parse(R"({"type": "AnimationTrack", "name": "eye", "clips": [
            {"start": 0, "length": 1, "motion": {"tracks": {":viewSize": [[0, 4]]}}}]})"))
            .Play();
        Frames(1, 0.5f);
        // Size is half of the height seen, so the width is twice that times the screen's
        // proportions: 2 * 4 * 1080 / 1920 = 4.5. At 2340 high the size has to grow to 4.875 to
        // keep it.
        return 2 * camera.Size() * screen.x / screen.y;
    };
    const float expected = width({1080, 1920});
    EXPECT_NEAR(expected, 4.5f, 0.001f);
    EXPECT_NEAR(width({1080, 2340}), expected, 0.001f);
    // The comma runs the lambda for its effect and compares only the camera's size: a wide screen
    // leaves the 4 as written.
    EXPECT_EQ((width({2340, 1080}), camera.Size()), 4);
    // The screen's size is not part of the fixture and would carry over into later tests.
    Screen::SetSize({1080, 1920});
}

/// Whoever is called may end or replace what calls.
TEST_F(TimelineTest, SignalsMayStopReplaceAndDestroyThePlayer) {
    // The jump track has no clips; it is here so that its mixer counts how often it is stopped.
    const auto timeline = Parse(R"({"type": "JumpTrack", "name": "j"},
        {"type": "SignalTrack", "name": "s", "signals": [[1, "Hear", "a"], [2, "Hear", "b"]]})");
    int ended = 0;
    for (int act = 0; act < 4; ++act) {
        Load(timeline).Play();
        // Zeroed after loading, so that whatever loading stops from the round before is not
        // counted.
        JumpTrack::stopped = ended = 0;
        const Base::Subscription stopped = player->Stopped.Subscribe([&](TimelinePlayer&) { ++ended; });
        actor->Get<Hearer>().act = [&] {
            if (act == 0) {
                player->Rebuild();
                player->Stop();
            }
            if (act == 1) player->SetTimeline(Parse(WALK));
            if (act == 2) player->Owner().SetActive(false);
            if (act == 3) player->Owner().Destroy();
        };
        // The signal comes at 1, in the middle of the first five seconds; "b" at 2 would follow in
        // the same frame if the player went on regardless.
        Frames(2, 5);
        EXPECT_EQ(TakeHeard(), "a") << act;
        // Switching the owner off only pauses, so nothing ends; stopping, replacing and destroying
        // each end the old timeline exactly once.
        EXPECT_EQ(ended, act == 2 ? 0 : 1) << act;
        EXPECT_EQ(JumpTrack::stopped, ended) << act;
        if (act == 3) break;
        // Taken away before playing on, or "b" would switch the player off again.
        actor->Get<Hearer>().act = nullptr;
        player->Owner().SetActive(true); // it goes on from where it stood
        Frames(1, 5);
        // Only the paused player has "b" left. The replaced timeline waits for a Play of its own,
        // so none of its signals come.
        EXPECT_EQ(TakeHeard(), act == 2 ? "b" : "") << act;
    }
}

TEST_F(TimelineTest, WhatIsRebuiltWhileItPlaysGoesOn) {
    TimelinePlayer& player = Load(Parse(WALK));
    // Every one of the three signals rebuilds the player in the midst of a single frame of ten
    // seconds.
    actor->Get<Hearer>().act = [&player] { player.Rebuild(); };
    player.Play();
    Frames(1, 10);
    EXPECT_EQ(TakeHeard(), "abc");
    EXPECT_EQ(X(), 4);
    EXPECT_DOUBLE_EQ(player.CurrentTime(), 4);
}

TEST_F(TimelineTest, PlayingAllocatesNothing) {
    TimelinePlayer& player = Load(Parse(WALK));
    player.SetEnd(ETimelineEnd::Loop);
    player.Play();
    // Room for all letters of both runs, so that the growing record is not counted as an
    // allocation of the player.
    actor->Get<Hearer>().heard.reserve(100);
    // Nine seconds are two whole passes and more, so what is allocated once on first use is done
    // before counting.
    Frames(90);
    const std::size_t before = AllocationCount();
    Frames(90);
    EXPECT_EQ(AllocationCount(), before);
}

TEST_F(TimelineTest, NamesWhatIsWrongWithATimeline) {
    const auto faultOf = [this](const char* tracks) {
        try {
            Parse(tracks);
        } catch (const Base::Error& error) {
            return error.Message();
        }
        // Empty means that the text was accepted, which no check below allows.
        return std::string();
    };
    EXPECT_EQ(faultOf(R"({"type": "Dance", "name": "d"})"),
              "timeline Test, track \"d\": there is no kind of track named \"Dance\"");
    EXPECT_EQ(faultOf(R"({"type": "ActivationTrack", "name": "d", "clips": [{"start": -1}]})"),
              "timeline Test, track \"d\": a clip out of time");
    EXPECT_NE(faultOf(R"({"type": "AnimationTrack", "name": "d", "clips": [{"motion": "Nothing"}]})").find("Nothing"),
              std::string::npos);
}

} // namespace
} // namespace Quillmont::Platform
