// A place with something new wherever there can be: what its pictures take, and what a frame costs while it is looked
// around in. And how much the game grows when it starts anew inside the program.
#include "core/RegisterComponents.h"
#include "core/scheduler/Juggler.h"
#include "game/RegisterComponents.h"
#include "game/app/root/App.h"
#include "game/app/screens/ScreenManager.h"
#include "game/meta/MainScreenHelper.h"
#include "game/meta/home/LocationArtScene.h"
#include "game/meta/home/SceneDecor.h"
#include "game/player/economy/DecorController.h"
#include "game/shell/AppOptions.h"
#include "game/ui/hud/IHudGame.h"
#include "platform/device/Device.h"
#include "platform/draw/GraphicsDevice.h"
#include "platform/draw/TextureStore.h"
#include "platform/driver/Driver.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/loop/Workers.h"
#include "platform/net/Reachability.h"
#include "platform/scene/Scene.h"
#include "ui/RegisterComponents.h"
#include <benchmark/benchmark.h>
#include <malloc.h>

namespace Quillmont::Game {
namespace {

using namespace Platform;

/// The game of somebody who has heard how it begins.
class Home {
public:
    // Registration, options and the forced lack of a network come before the App is made, so that
    // it starts under them. The constructor returns only when the play button can be touched, or
    // throws.
    explicit Home(bool draws) : driver({.draws = draws}) {
        // A static initialiser runs once in the program, while each benchmark here makes a Home of
        // its own.
        static const bool once =
            (Core::RegisterComponents(), Ui::RegisterComponents(), Game::RegisterComponents(), true);
        (void)once;
        Core::Juggler::Reset();
        Reachability::SetForced(EReachability::None); // no offers open
        AppOptions::Get() = {.skipsWelcome = true, .skipsLessons = true};
        driver.SetStep(0.1f);
        driver.SetHurry(draws);
        app = std::make_unique<App>();
        ComeHome();
    }
    // The App goes first, then the workers finish, and only then are the scenes reset. Options and
    // reachability are global, so they are put back for whatever runs next.
    ~Home() {
        app.reset();
        Workers::Finish();
        Scenes::Reset();
        AppOptions::Get() = {};
        Reachability::SetForced(std::nullopt);
    }

    /// Whoever speaks is heard out.
    void ComeHome() {
        // Each round waits a little for the play button, then taps only if a cutscene is showing.
        // After 200 rounds it throws, so a game that is stuck ends the run instead of hanging it.
        for (int i = 0; i < 200; ++i) {
            if (driver.RunUntil([] { return Workers::Finish(), Driver::CanBeTouched("PlayButton"); }, 0.5f)) return;
            const auto* story = IQuestsCutscenes::TryGet();
            if (story && story->IsCutsceneShowing()) driver.Tap(Vec2{540, 900});
        }
        throw Base::Error("nobody comes home");
    }

    // An id that the library doesn't know leaves the player where they are. Otherwise the visit
    // ends as the start does, with the play button within reach.
    void Visit(int locationId) {
        const LocationLibItem* location = LocationLibrary::Get().GetItem(locationId);
        if (!location) return;
        IHudGame::Get().GoToPlace(*location);
        driver.RunFor(1);
        ComeHome();
    }

    /// Whatever players choose in its second look.
    static void Furnish(int locationId) {
        // The scene of the location has to be there already, since what Find returns is used at
        // once; LookAround therefore visits first.
        for (SceneObject* root : Scenes::Find(LocationArtScene::GetSceneName(locationId))->Roots())
            for (SceneDecor* decor : root->FindAllInChildren<SceneDecor>(true)) {
                // The choice is written to the player's data before the decor is told to restore
                // itself. Decor with a library item gets "Var_2", the rest "State_2".
                Player::Get().Decor->SetState(decor->ScenePath(), decor->GetDecorLibItem() ? "Var_2" : "State_2");
                decor->RestoreDecor([] {});
            }
    }

    // Members are destroyed in reverse order, so the folder outlives the driver and the App.
    TemporaryFolder folder;
    Driver driver;
    std::unique_ptr<App> app;
};

void LookAround(benchmark::State& state, int locationId) {
    constexpr float STEP = 1 / 60.0f;
    Home home(true);
    home.Visit(locationId);
    home.Furnish(locationId);
    // Travel and new decor settle here in large steps; the step of 1/60 comes only for the frames
    // that are measured.
    home.driver.RunFor(5);
    home.driver.SetHurry(false);
    home.driver.SetStep(STEP);
    double update = 0, mostUpdate = 0, bytes = 0;
    int calls = 0, frames = 0;
    for (auto _ : state) {
        // A swipe starts every 60 frames, in turns: frame 0 goes from 900 to 200, frame 60 from
        // 200 back to 900, frame 120 as frame 0.
        if (frames % 60 == 0) {
            const bool isBack = frames % 120 != 0;
            home.driver.Swipe({isBack ? 200.0f : 900.0f, 1100}, {isBack ? 900.0f : 200.0f, 1100}, 0.5f);
        }
        home.driver.Frame();
        update += Loop::LastFrame().update;
        mostUpdate = std::max(mostUpdate, Loop::LastFrame().update);
        calls = std::max(calls, GraphicsDevice::LastFrame().drawCalls);
        ++frames;
    }
    for (const auto& held : TextureStore::List()) bytes += static_cast<double>(held.bytes);
    state.counters["update_ms"] = update / frames * 1000;
    state.counters["most_update_ms"] = mostUpdate * 1000;
    state.counters["calls"] = calls;
    state.counters["pictures_MB"] = bytes / (1 << 20);
}
BENCHMARK_CAPTURE(LookAround, sitting_room, 1)->Iterations(300)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(LookAround, garden, 2)->Iterations(300)->Unit(benchmark::kMillisecond);

void Restart(benchmark::State& state) {
    // The baseline is taken after the fifth start, so of 100 iterations the last 95 count as
    // growth. With fewer than 5 iterations there would be no baseline, and all memory in use would
    // be reported as growth.
    constexpr int WARM = 5; // starts
    Home home(false);
    Leftovers early;
    double earlyBytes = 0, bytes = 0;
    int starts = 0;
    for (auto _ : state) {
        ScreenManager::Get().DoSoftRestart(true, false);
        home.ComeHome();
        home.driver.RunFor(6);
        malloc_trim(0); // what is only kept for later would count
        bytes = static_cast<double>(Device::UsedMemory());
        if (++starts != WARM) continue;
        early = Leftovers::Count();
        earlyBytes = bytes;
    }
    state.counters["grown_MB"] = (bytes - earlyBytes) / (1 << 20);
    state.counters["more_listeners"] = Leftovers::Count().listeners - early.listeners;
    state.counters["more_objects"] = Leftovers::Count().objects - early.objects;
}
BENCHMARK(Restart)->Iterations(100)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Quillmont::Game
