/*
 * Runs particle systems and trails through frames of chosen length and checks how many particles
 * live and what is drawn. Tests change the settings while the object is inactive, switch it on to
 * start, let Run pass the time, and switch it off to begin afresh. Run does not draw; Draw adds a
 * frame of no length, so looking does not age anything.
 */
#include "platform/draw/PictureFixture.h"
#include "platform/draw/TrailRenderer.h"
#include "platform/particles/ParticleSystem.h"

namespace Quillmont::Platform {
namespace {

class ParticleTest : public PictureTest {
protected:
    ParticleTest() { system = &Make(nullptr); }

    // The object is made inactive, so nothing starts before the test has changed the settings. By
    // default ten particles come at time 0 and live one second.
    static ParticleSystem& Make(Transform* parent) {
        SceneObject& object = SceneObject::Create("Spray", parent);
        object.SetActive(false);
        auto& made = object.Add<ParticleSystem>();
        made.settings.bursts = {{0, 10}};
        made.settings.life = 1;
        return made;
    }
    // Splits the same time into equal frames, so results for different frame counts can be
    // compared.
    void Run(float seconds, int frames) {
        for (int i = 0; i < frames; ++i) Loop::RunFrame(seconds / static_cast<float>(frames), false);
    }
    ParticleSystem* system = nullptr;
};

TEST_F(ParticleTest, WhatIsSeenDoesNotDependOnTheLengthOfFrames) {
    ParticleSettings& settings = system->settings;
    settings.speed = {1, 4};
    settings.gravity = {0, -3};
    settings.drag = 0.5f;
    settings.spin = {-90, 90};
    settings.size = {0.5f, 1.5f};
    system->SetSeed(7);
    std::vector<Pixels> pictures;
    // Half a second in one, seven or fifty steps. The seed is fixed and each round starts anew, so
    // only the step length differs.
    for (const int frames : {1, 7, 50}) {
        system->Owner().SetActive(true);
        Run(0.5f, frames);
        Draw();
        pictures.push_back(picture);
        system->Owner().SetActive(false);
    }
    for (const Pixels& other : {pictures[1], pictures[2]}) {
        int most = 0;
        for (std::size_t i = 0; i < other.bytes.size(); ++i)
            most = std::max(most, std::abs(other.bytes[i] - pictures[0].bytes[i]));
        // Rounding may move a colour value by two of 255, no more.
        EXPECT_LE(most, 2);
    }
    EXPECT_GT(*std::max_element(pictures[0].bytes.begin(), pictures[0].bytes.end() - 1), 100);
}

TEST_F(ParticleTest, RatesBurstsAndLoopsKeepTheirNumbersHoweverLongAFrameIs) {
    ParticleSettings& settings = system->settings;
    settings.rate = 20;
    settings.loops = true;
    settings.duration = 0.5f;
    settings.most = 1000;
    for (const int frames : {1, 10, 300}) {
        system->Owner().SetActive(true);
        Run(3.25f, frames);
        // At 3.25 seconds those born since 2.25 are alive: 20 from the rate, and the bursts of the
        // loops that began at 2.5 and 3.0.
        EXPECT_NEAR(system->Count(), 20 + 2 * 10, 1) << frames; // those of the last second
        system->Owner().SetActive(false);
        EXPECT_EQ(system->Count(), 0);
    }
    settings.loops = false;
    system->Owner().SetActive(true);
    Run(0.9f, 9);
    // Without loops the rate ends after half a second, which gives 10 beside the burst. The last
    // is born at 0.5 and dies at 1.5, so at 1.9 the system has ended.
    EXPECT_NEAR(system->Count(), 10 + 10, 1);
    EXPECT_TRUE(system->IsPlaying());
    Run(1, 3);
    EXPECT_FALSE(system->IsPlaying());
}

TEST_F(ParticleTest, LoopsRunForDaysAndFillTheirRoom) {
    ParticleSettings& settings = system->settings;
    settings.rate = 200;
    settings.loops = true;
    settings.most = 200; // as many as live at once
    settings.bursts.clear();
    system->Owner().SetActive(true);
    // About three and a half days in one frame. A float of this size moves in steps of 1/32
    // second, coarser than the frames that follow.
    Run(300'000, 1);
    for (int frame = 0; frame < 90; ++frame) {
        Run(1 / 60.f, 1);
        // Rate times life is just the limit, so the room of a dead particle has to be free for the
        // next one at once.
        EXPECT_NEAR(system->Count(), 200, 2);
    }
}

TEST_F(ParticleTest, StopLetsFinishClearEndsAtOnceBothWithChildren) {
    ParticleSystem& inner = Make(&system->GetTransform());
    inner.Owner().SetActive(true);
    inner.settings.loops = system->settings.loops = true;
    system->Owner().SetActive(true);
    Run(0.1f, 1);
    EXPECT_EQ(inner.Count(), 10);
    system->Stop();
    // The ten are 0.6 seconds old and still live, but no new ones come.
    Run(0.5f, 5);
    EXPECT_EQ(inner.Count(), 10);
    EXPECT_TRUE(system->IsPlaying());
    system->Play();
    Run(0.1f, 1);
    // Ten of age 0.7 and ten from the new burst.
    EXPECT_EQ(inner.Count(), 20);
    system->Clear();
    EXPECT_EQ(inner.Count(), 0);
    EXPECT_FALSE(system->IsPlaying());
    // Silences this system alone; Play still starts the child.
    system->SetEmitting(false);
    system->Play();
    Run(0.1f, 1);
    EXPECT_EQ(system->Count(), 0);
    EXPECT_EQ(inner.Count(), 10);
}

TEST_F(ParticleTest, ParticlesFollowTheirObjectOrStayInTheWorldAndEndAtALine) {
    ParticleSettings& settings = system->settings;
    settings.speed = 0;
    settings.size = 2;
    settings.life = 10;
    for (const bool stays : {false, true}) {
        settings.worldSpace = stays;
        system->GetTransform().SetPosition({-3, 0});
        system->Owner().SetActive(true);
        Run(0.1f, 1);
        system->GetTransform().SetPosition({3, 0});
        Draw();
        // Born at -3, the particles stay there in world space and otherwise move along to 3.
        EXPECT_EQ(At(stays ? -3 : 3, 0), "ffffff");
        EXPECT_EQ(At(stays ? 3 : -3, 0), "000000");
        system->Owner().SetActive(false);
    }
    SceneObject& line = SceneObject::Create("Line");
    line.GetTransform().SetPosition({0, 1});
    system->SetCeiling(&line.GetTransform());
    settings.speed = 1;
    settings.direction = 90;
    system->Owner().SetActive(true);
    // Rising one unit a second they are at 0.9, just below the line at 1; the next step takes them
    // to 1.1 and ends them.
    Run(0.9f, 3);
    EXPECT_EQ(system->Count(), 10);
    Run(0.2f, 1);
    EXPECT_EQ(system->Count(), 0);
}

TEST_F(PictureTest, TrailsFollowFadeAndForget) {
    SceneObject& object = SceneObject::Create("Comet");
    auto& trail = object.Add<TrailRenderer>();
    trail.SetWidth(2, 2);
    trail.SetLifetime(1);
    // Eleven frames of 0.05 seconds, 0.55 in all, so a whole flight fits into a lifetime of one
    // second.
    const auto fly = [&](float from, float to) {
        for (int i = 0; i <= 10; ++i) {
            object.GetTransform().SetPosition({from + (to - from) * static_cast<float>(i) / 10, 0});
            Loop::RunFrame(0.05f, false);
        }
    };
    fly(-4, 4);
    Draw();
    EXPECT_EQ(At(0, 0), "ffffff");
    EXPECT_EQ(At(0, 2), "000000");
    trail.SetEmitting(false);
    Loop::RunFrame(0.5f, false);
    trail.SetLifetime(0.1f);
    // Draws without a frame in between: the shorter lifetime must count at once, for points that
    // are at least half a second old.
    camera->DrawNow();
    EXPECT_EQ(GraphicsDevice::ReadScreen().At(80, 50)[0], 0) << "all of it has had its time by now";
    trail.SetLifetime(1);
    trail.SetEmitting(true);
    object.GetTransform().SetPosition({-4, 3});
    trail.Clear(); // else it would draw a streak
    Draw();
    EXPECT_EQ(At(0, 0), "000000");
    // Halfway along the streak that would join the old end at 4, 0 to the new place at -4, 3.
    EXPECT_EQ(At(0, 1.5f), "000000");
    fly(-4, 4);
    Loop::RunFrame(1.5f, false);
    Draw();
    EXPECT_EQ(At(0, 0), "000000");
}

} // namespace
} // namespace Quillmont::Platform
