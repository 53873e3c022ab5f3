/*
 * Drives a CameraController by swipes, wheel turns and direct calls, then reads the main camera's
 * position and size to see what came of them. The fixture builds the bounds and two cameras, hands
 * them to the controller and activates it, so a test begins with a running one. Time passes when
 * the driver runs frames, which is why a test gives its input, lets some seconds go by and looks
 * afterwards.
 */
#include "core/CoreFixture.h"
#include "game/meta/home/CameraController.h"
#include "game/player/LibraryDocuments.h"
#include "platform/driver/Driver.h"
#include <random>

namespace Quillmont::Game {
namespace {

using namespace Platform;

/// A place of 26.7 by 21.3 units, and a screen.
class CameraTest : public Core::CoreTest {
protected:
    // The order matters: the four sides hang under the bounds object before CameraBounds is added
    // to it, both cameras exist before Load takes them, and Activate comes after Load.
    CameraTest() {
        SceneObject& object = SceneObject::Create("CameraBounds");
        object.GetTransform().SetPosition({0, 1.9f, -10});
        const auto side = [&](const char* name, Vec3 place) {
            SceneObject& made = SceneObject::Create(name, &object.GetTransform());
            made.GetTransform().SetPosition(place);
        };
        side("Left", {-13.3f, 0, 0});
        side("Right", {13.4f, 0, 0});
        side("Top", {0, 12.6f, 0});
        side("Bottom", {0, -8.7f, 0});
        bounds = object.Add<CameraBounds>();
        main = SceneObject::Create("MainCamera").Add<Camera>();
        cutscene = SceneObject::Create("CutSceneCamera").Add<Camera>();
        cutscene->Owner().SetActive(false);
        controller.Load(*main, *cutscene, *bounds);
        controller.Activate();
    }

    /// How far beyond the place the camera sees, in parts of its view.
    float Beyond() const {
        // Viewport coordinates run from 0 to 1 across the view. If the place's left edge lies at
        // 0.02, then 2 percent of the view's width shows what is beyond it. A negative result
        // means that the view ends inside the place on all four sides.
        const Vec3 low = main->WorldToViewport({-13.3f, -8.7f, 0}), high = main->WorldToViewport({13.4f, 12.6f, 0});
        return std::max({low.x, low.y, 1 - high.x, 1 - high.y});
    }

    // Members are built in this order and destroyed in reverse, so the zoom limits are loaded
    // before the controller exists and outlast it.
    LoadedLibraries libraries{R"({"control":{"client":{"camera":{"zoomMin":5,"zoomMax":10.6,"zoomInit":10.6}}}})"};
    Driver driver;
    CameraController controller;
    Ref<CameraBounds> bounds;
    Ref<Camera> main, cutscene;
};

TEST_F(CameraTest, NothingBeyondThePlaceIsEverSeenWhateverFingersDo) {
    // A fixed seed gives the same rounds on each run, so the round number in a failure message is
    // enough to find it again.
    std::mt19937 random(23);
    const auto upTo = [&random](float most) { return std::uniform_real_distribution<float>(0, most)(random); };
    const Vec2 screens[] = {{1080, 1920}, {1920, 1080}, {1536, 2048}, {2400, 1080}};
    for (int round = 0; round < 400; ++round) {
        // The screen changes every 50 rounds, so each shape comes up twice. Round 250 gives 250 /
        // 50 = 5 and 5 % 4 = 1, the 1920 by 1080 one.
        if (round % 50 == 0) driver.SetScreen(screens[round / 50 % 4]);
        const Vec2 from{upTo(1000), upTo(1000)};
        driver.Swipe(from, {upTo(1000), upTo(1000)}, 0.05f + upTo(0.4f), 0);
        if (round % 3 == 0) driver.Swipe({upTo(1000), upTo(1000)}, {upTo(1000), upTo(1000)}, 0.05f + upTo(0.4f), 1);
        if (round % 5 == 0) Input::Report({.kind = InputEvent::EKind::Wheel, .position = from, .wheel = upTo(8) - 4});
        // Targets reach 30 units from the middle and sizes reach 14, well past the place's edges
        // and zoomMax 10.6, so the controller has to limit both.
        if (round % 4 == 1) controller.LookAt({upTo(60) - 30, upTo(60) - 30, 0}, upTo(14));
        if (round % 6 == 2) controller.LookBack();
        if (round % 9 == 4) controller.Rest();
        if (round % 7 == 0) controller.ScrollMainCamera({upTo(40) - 20, upTo(40) - 20, 0}, upTo(14), 0.2f, nullptr);
        // Between 12 and 41 frames pass, so the next round's input arrives at different stages of
        // a movement that may still be going on.
        for (int frame = 0; frame < 12 + round % 30; ++frame) {
            driver.Frame();
            if (round % 7 == 0) continue; // it scrolls to where somebody else wants it
            ASSERT_LT(Beyond(), 0.01f) << "round " << round;
        }
        driver.RunFor(0.3f);
        ASSERT_LT(Beyond(), 0.01f) << "round " << round;
        // A view shrunk to nearly nothing would lie inside the place and pass the check above, so
        // the size needs a lower limit as well.
        ASSERT_GT(main->Size(), 1) << "round " << round;
    }
}

TEST_F(CameraTest, AViewGlidesOnAndSettles) {
    int ends = 0;
    // The listener is added before the size changes, so the single end expected below covers the
    // whole test and not just the glide.
    controller.OnCameraMoveEnd.Add([&ends] { ++ends; });
    controller.SetOrthographicSize(6);
    driver.RunFor(0.5f);
    // The finger goes left, so the view goes right. The position is read after the finger is up,
    // and whatever x gains from there on is the glide.
    driver.Swipe({800, 900}, {500, 900}, 0.1f);
    driver.RunFor(0.12f);
    const float released = main->GetTransform().Position().x;
    driver.RunFor(1);
    EXPECT_GT(main->GetTransform().Position().x, released);
    EXPECT_EQ(ends, 1);
}

/// What the camera shows never takes the hand from the player.
TEST_F(CameraTest, ALookEndsUnderAFingerAndLeadsBackUnlessThePlayerLooksElsewhere) {
    const auto place = [this] { return main->GetTransform().Position().XY(); };
    const Vec2 before = place();
    const float size = main->Size();
    controller.LookAt({-5, 0, 0}, 5.5f);
    driver.RunFor(1);
    EXPECT_NEAR(main->Size(), 5.5f, 0.01f);
    EXPECT_NEAR(place().x, -5, 0.01f);
    controller.LookBack();
    driver.RunFor(1.5f);
    EXPECT_NEAR(main->Size(), size, 0.01f);
    EXPECT_NEAR((place() - before).Length(), 0, 0.01f);

    controller.LookAt({-5, 0, 0}, 5.5f);
    // One second was enough for the same look above, so at 0.2 seconds the swipe catches it
    // halfway.
    driver.RunFor(0.2f);
    driver.Swipe({800, 900}, {500, 900}, 0.1f);
    driver.RunFor(1.5f);
    const Vec2 chosen = place();
    // A look that went on would have ended at 5.5. A size above 5.6 shows that the finger stopped
    // it.
    EXPECT_GT(main->Size(), 5.6f) << "it went on under the finger";
    controller.LookBack();
    driver.RunFor(1.5f);
    // After a swipe the player's own view counts, so LookBack must leave the camera where it is
    // instead of returning to where the look began.
    EXPECT_NEAR((place() - chosen).Length(), 0, 0.01f);
}

/// The finger that has brought a choice up is still there, and not quite still.
TEST_F(CameraTest, AFingerThatRestsSinceBeforeALookDoesNotDisturbIt) {
    using enum InputEvent::EKind;
    const Vec2 before = main->GetTransform().Position().XY();
    Input::Report({.kind = Down, .position = {500, 900}});
    driver.RunFor(0.3f);
    controller.LookAt({-5, 0, 0}, 5.5f);
    // The finger reports 500, 503, 506 and 509 and is lifted at 512. These 12 pixels in small
    // steps must not count as a swipe, which would end the look.
    for (float way = 0; way < 12; way += 3) {
        Input::Report({.kind = Move, .position = {500 + way, 900}});
        driver.RunFor(0.2f); // and still there when the camera is
    }
    Input::Report({.kind = Up, .position = {512, 900}});
    driver.RunFor(1);
    EXPECT_NEAR(main->GetTransform().Position().x, -5, 0.01f);
    controller.LookBack();
    driver.RunFor(1.5f);
    EXPECT_NEAR((main->GetTransform().Position().XY() - before).Length(), 0, 0.01f);
}

TEST_F(CameraTest, ALockHoldsTheZoomUntilItsLastOwnerLetsGo) {
    // The address of this variable stands for the owner. It is added twice, so one removal still
    // leaves the zoom locked, and a third removal throws.
    const int owner = 0;
    controller.AddInteractionLock(&owner);
    controller.AddInteractionLock(&owner);
    controller.RemoveInteractionLock(&owner);
    const float before = main->Size();
    Input::Report({.kind = InputEvent::EKind::Wheel, .position = {500, 500}, .wheel = 5});
    driver.RunFor(0.5f);
    EXPECT_EQ(main->Size(), before);
    controller.RemoveInteractionLock(&owner);
    EXPECT_THROW(controller.RemoveInteractionLock(&owner), Base::Error);
    Input::Report({.kind = InputEvent::EKind::Wheel, .position = {500, 500}, .wheel = 5});
    driver.RunFor(0.5f);
    EXPECT_LT(main->Size(), before);
}

TEST_F(CameraTest, NothingGlidesOnWhenTheGameCloses) {
    controller.LookAt({-5, 0, 0}, 5.5f);
    // The look must still be under way here, otherwise there would be no tween left for Dispose to
    // stop.
    driver.RunFor(0.2f);
    controller.Dispose();
    EXPECT_EQ(Tweens::ActiveCount(), 0);
}

TEST_F(CameraTest, AScrollTakesAsLongAsItsWayAndAlwaysAnswers) {
    const auto seconds = [&](float distance, bool forced) {
        // The target is set from where the main camera is now, so each call has exactly the given
        // distance to go. Equal sizes leave the distance as the one thing that differs.
        cutscene->GetTransform().SetPosition(main->GetTransform().Position() + Vec3{distance, 0, 0});
        cutscene->SetSize(main->Size());
        bool isDone = false;
        const double start = driver.Now();
        controller.ScrollMainToCutsceneCamera([&isDone] { isDone = true; }, 40, forced, true);
        driver.RunUntil([&isDone] { return isDone; }, 5);
        EXPECT_TRUE(isDone);
        return driver.Now() - start;
    };
    // At 40 units a second, 100 units take 2.5 seconds. 10 units would take 0.25 but are stretched
    // to 0.5, and 1000 would take 25 but are cut to 3. A tiny way or a forced scroll answers
    // before any time passes.
    EXPECT_NEAR(seconds(100, false), 2.5, 0.1);
    EXPECT_NEAR(seconds(10, false), 0.5, 0.1);
    EXPECT_NEAR(seconds(1000, false), 3, 0.1);
    EXPECT_EQ(seconds(0.05f, false), 0);
    EXPECT_EQ(seconds(50, true), 0);
    controller.Dispose();
    bool isDone = false;
    // Even after Dispose the callback must be called, and within the call itself, since no frame
    // runs here. A caller waiting for it would otherwise hang. One fault is reported as well.
    controller.ScrollMainToCutsceneCamera([&isDone] { isDone = true; }, 40, false, true);
    EXPECT_TRUE(isDone);
    EXPECT_EQ(TakeFaults().size(), 1u);
}

} // namespace
} // namespace Quillmont::Game
