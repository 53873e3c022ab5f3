/*
 * Plays whole runner levels from the shipped bundles under a driver with a fixed frame length, and
 * tests a few smaller parts of the game by themselves. Play opens the bundles, adds the scene,
 * waits for the run to begin, feeds in swipes by time and returns the LevelMeta that the static
 * LevelEnded callback receives. The run tests compare such results between frame lengths, or
 * between a full run and one that was left early.
 */
#include "core/RegisterComponents.h"
#include "game/RegisterComponents.h"
#include "game/app/GameStage.h"
#include "game/runner/Looks.h"
#include "game/runner/Presenters.h"
#include "platform/AllocationCount.h"
#include "platform/assets/Bundle.h"
#include "platform/driver/Driver.h"
#include "platform/files/Files.h"
#include "platform/loop/Workers.h"
#include "platform/scene/Scene.h"
#include "ui/UiFixture.h"

namespace Quillmont::Runner {
namespace {

using namespace Platform;

/// Plays a whole run as it is shipped, with swipes at given moments.
class RunTest : public ::testing::Test {
protected:
    RunTest() {
        // GoogleTest makes a new fixture for each test, so the static keeps the registration to
        // once per process.
        static const bool once =
            (Core::RegisterComponents(), Ui::RegisterComponents(), Game::RegisterComponents(), true);
        (void)once;
    }
    struct Swipe {
        float at; ///< seconds after the countdown
        float way;
    };

    // Gives the result of one run, or -1 in each field when none arrives within 60 seconds. The
    // default leaveAt lies far beyond that limit, so the close button is then left alone.
    LevelMeta Play(const std::string& scene, float step, const std::vector<Swipe>& swipes, float leaveAt = 1e6f) {
        Core::Juggler::Reset(); // that of an earlier run has gone
        Driver driver({.step = step});
        const Game::GameStage stage;
        std::vector<std::shared_ptr<Bundle>> bundles;
        for (const char* name : {"runner-assets", "runner-scenes"})
            bundles.push_back(Bundle::Open(Files::ShippedFolder() + "/bundles_" + name));
        std::optional<LevelMeta> brought;
        GameOverScreenPresenter::LevelEnded = [&](const LevelMeta& meta) { brought = meta; };
        Scenes::LoadAdditive(scene);
        const auto isRunning = [] {
            Workers::Finish();
            const auto* move = Scenes::FindComponent<PlayerMoveController>();
            return move && !move->Stepped.IsEmpty();
        };
        if (!driver.RunUntil(isRunning)) {
            ADD_FAILURE() << "the run never begins: " << driver.Report();
            return {};
        }
        ExpectNoAllocations(step);
        // Swipe times and leaveAt count from here, after the frames spent on the allocation check.
        const double start = driver.Now();
        std::size_t next = 0;
        while (!brought && driver.Now() - start < 60) {
            const double now = driver.Now() - start;
            // Summed frame lengths may land a hair short of the due time. Without the tolerance
            // the swipe would slip by one frame, which is a different delay for each step.
            if (next < swipes.size() && now + 1e-4 >= swipes[next].at)
                Scenes::FindComponent<MoveInput>()->MovementPerformed({swipes[next++].way, 0});
            if (now >= leaveAt) GameOverScreenPresenter::CloseBtnClicked();
            else driver.Frame();
        }
        EXPECT_EQ(driver.FaultCount(), 0);
        Scenes::Unload(scene);
        driver.Frame();
        // Play itself set LevelEnded, with a reference to its local brought, so the unloaded scene
        // must have cleared it by now along with the button handlers.
        EXPECT_FALSE(GameOverScreenPresenter::LevelEnded || GameOverScreenPresenter::CloseBtnClicked ||
                     PauseScreenPresenter::ResumeBtnClicked);
        return brought.value_or(LevelMeta{-1, -1, -1});
    }

    /// Before the first coin nothing but the run itself goes on. Something may still grow for the first time.
    static void ExpectNoAllocations(float step) {
        // Both passes cover 0.4 seconds: 12 frames at 1/30, 48 at 1/120. The first may allocate
        // freely, the second twice at most.
        const int frames = static_cast<int>(std::lround(0.4f / step));
        for (int i = 0; i < frames; ++i) Loop::RunFrame(step, false);
        const std::size_t before = AllocationCount();
        for (int i = 0; i < frames; ++i) Loop::RunFrame(step, false);
        EXPECT_LT(AllocationCount() - before, 3u);
    }

    // Gives 39 swipes, right and left by turns. With 1.5 they fall between 1.5 and 58.5 seconds,
    // inside the 60 that Play allows.
    static std::vector<Swipe> Zigzag(float every) {
        std::vector<Swipe> swipes;
        for (int i = 1; i < 40; ++i) swipes.push_back({static_cast<float>(i) * every, i % 2 ? 1.f : -1.f});
        return swipes;
    }
};

TEST_F(RunTest, TheSameSwipesBringTheSameOnEveryDevice) {
    for (const char* scene : {"RunLane", "RunOrchard", "RunEvening"}) {
        const auto swipes = Zigzag(1.5f);
        const LevelMeta slow = Play(scene, 1.f / 30, swipes);
        EXPECT_GT(slow.Score + slow.ObstaclesCounter, 0) << scene;
        for (const float step : {1.f / 60, 1.f / 120}) {
            const LevelMeta fast = Play(scene, step, swipes);
            EXPECT_EQ(fast.Score, slow.Score) << scene;
            EXPECT_EQ(fast.ObstaclesCounter, slow.ObstaclesCounter) << scene;
            EXPECT_EQ(fast.ArchNegativeCounter, slow.ArchNegativeCounter) << scene;
        }
    }
}

TEST_F(RunTest, AThumbThatRestsOnTheGlassSwipesAgain) {
    Driver driver({.step = 1.f / 60});
    auto& input = SceneObject::Create("Input").Add<MoveInput>();
    std::string ways;
    input.MovementPerformed.Add([&ways](Vec2 way) { ways += way.x > 0.5f ? 'r' : way.x < -0.5f ? 'l' : '-'; });
    input.Enable();
    Vec2 at{540, 400};
    const auto report = [&](InputEvent::EKind kind) {
        Input::Report({.kind = kind, .position = at});
        driver.Frame();
    };
    const auto slide = [&](float way, int frames) {
        for (int i = 0; i < frames; ++i) {
            at.x += way / static_cast<float>(frames);
            report(InputEvent::EKind::Move);
        }
        return std::exchange(ways, {});
    };
    report(InputEvent::EKind::Down);
    EXPECT_EQ(slide(100, 4), "r");
    EXPECT_EQ(slide(-100, 4), "l") << "back without lifting";
    driver.RunFor(1);
    EXPECT_EQ(slide(-100, 4), "l") << "after a rest";
    driver.RunFor(1);
    // 150 units over 120 frames are 1.25 a frame, against 25 a frame in the swipes above: too slow
    // to count.
    EXPECT_EQ(slide(150, 120), "") << "a thumb that only wanders";
    report(InputEvent::EKind::Up);
    at.x -= 400;
    report(InputEvent::EKind::Down);
    EXPECT_EQ(ways, "") << "it came down elsewhere";
    input.Disable();
    EXPECT_EQ(slide(200, 4), "");
}

TEST_F(RunTest, WhoLeavesKeepsWhatWasGathered) {
    const LevelMeta all = Play("RunLane", 1.f / 60, {});
    const LevelMeta part = Play("RunLane", 1.f / 60, {}, 8);
    EXPECT_GT(part.Score, 0);
    EXPECT_LT(part.Score, all.Score);
}

TEST(ScoreTest, NeverFallsBelowNothing) {
    Score score;
    ScoreService service(score);
    std::vector<int> told;
    service.ValueChanged().Add([&](int value) { told.push_back(value); });
    // The first -5 leaves 0 at 0 and tells nobody, 3 tells 3, the next -5 stops at 0 instead of
    // -2, 0 is silent and 2 tells 2.
    for (const int found : {-5, 3, -5, 0, 2}) service.Submit(found);
    EXPECT_EQ(told, (std::vector{3, 0, 2}));
}

// Writes down what it hears. The s carries the state's number at that moment, which shows that the
// value is already set when listeners are called.
struct Listener final : IStateListener, IGameStarted, IGamePaused {
    explicit Listener(GameState& state) : state(&state) {}
    void OnGameStarted() override { heard += "s" + std::to_string(static_cast<int>(state->Value())); }
    void OnGamePaused() override { heard += "p"; }
    GameState* state;
    std::string heard;
};

TEST(GameStateTest, TellsOfChangesOnlyAndFirstByItsEvent) {
    GameState state;
    Listener listener(state);
    state.AddListener(listener);
    state.AddListener(listener);
    state.OnValueChanged.Add([&](EStatus) { listener.heard += "e"; });
    state.SetValue(EStatus::Playing);
    state.SetValue(EStatus::Playing);
    state.RemoveListener(listener);
    state.SetValue(EStatus::Paused);
    // Added twice, the listener is told twice, after the e of the event. Setting Playing again is
    // silent. One removal takes away one entry only, so Paused is still heard once.
    EXPECT_EQ(listener.heard, "es3s3ep");
    EXPECT_THROW(state.SetValue(EStatus::Off), Base::Error);
}

/// A garment finds the joints of whoever puts it on by their names.
TEST(SkinnedMeshRemapperTest, FollowsJointsOfTheSameName) {
    Scenes::Reset();
    SceneObject& own = SceneObject::Create("hips");
    SceneObject& strange = SceneObject::Create("wings");
    SceneObject& first = SceneObject::Create("hips");
    SceneObject& second = SceneObject::Create("hips");
    // No joint offered is called wings, so that one is left out; of the two called hips the first
    // wins.
    SkinnedMeshRemapper::SkinnedMesh mesh{&own.GetTransform(), {&own.GetTransform(), &strange.GetTransform()}};
    const auto found = SkinnedMeshRemapper::FindBones(mesh, {&first.GetTransform(), &second.GetTransform()});
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found.begin()->second, &first.GetTransform());
}

} // namespace
} // namespace Quillmont::Runner
