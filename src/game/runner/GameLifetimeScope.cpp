/*
 * Puts a run together once the player can see it. Installers fill a Container with parts made here
 * and parts found in the scene, then Build wires them and starts the presenters. Wiring given to
 * OnceComplete and the making of presenters wait for Build, so an installer may need parts that a
 * later one adds. From then on the scope passes frames on to the player and the camera, and it
 * ends the presenters when it is destroyed.
 */
#include "game/runner/GameLifetimeScope.h"
#include "game/runner/IRunnerGame.h"
#include "game/runner/Looks.h"
#include "game/runner/Presenters.h"
#include "platform/device/Screen.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Runner {
namespace {

/// As often as the screen can show, while the run lasts.
class FrameRateInstaller final : public IInstaller {
public:
    ~FrameRateInstaller() override {
        // Empty if Install never ran, as when the scene goes before the run is seen; the rate is
        // then left alone. The scope holds the installers, so the old rate comes back when the
        // scope itself is destroyed.
        if (_before) Platform::Loop::SetTargetFrameRate(*_before);
    }
    void Install(Container&) override {
        constexpr int UNKNOWN = 30;
        const float rate = Platform::Screen::RefreshRate();
        // Read before it is overwritten, or the destructor would put back the run's own rate.
        _before = Platform::Loop::TargetFrameRate();
        // A rate below 1 counts as unknown and gives 30; others lose their fraction, so 59.9
        // becomes 59.
        Platform::Loop::SetTargetFrameRate(rate < 1 ? UNKNOWN : static_cast<int>(rate));
    }

private:
    std::optional<int> _before;
};

class GameStateInstaller final : public IInstaller {
    void Install(Container& builder) override {
        auto& state = builder.Add<GameState>();
        auto& binder = builder.AddFromScene<GameStateBinder>();
        // Runs before the construction that PlayerInstaller adds, as that one comes later in the
        // list: listeners hear of Initialized before the player's parts are constructed and before
        // presenters exist.
        builder.OnceComplete([&state, &binder] { binder.Construct(state); });
    }
};

class LevelInstaller final : public IInstaller {
    void Install(Container& builder) override {
        builder.AddFromScene<CharacterAppearanceFactory>();
        builder.AddFromScene<FxFactory>();
    }
};

class ScoreInstaller final : public IInstaller {
    void Install(Container& builder) override {
        auto& score = builder.Add<Score>();
        // Known by its interface alone: asking the container for ScoreService itself would throw.
        builder.Add<IScoreService, ScoreService>(score);
    }
};

class CountdownScreenInstaller final : public IInstaller {
    void Install(Container& builder) override {
        builder.AddFromScene<CountdownScreen>();
        builder.AddFromScene<TimerComponent>();
        builder.AddEntryPoint<CountdownScreenPresenter, CountdownScreen, GameState, TimerComponent>();
    }
};

class GameScreenInstaller final : public IInstaller {
    void Install(Container& builder) override {
        builder.AddFromScene<GameScreen>();
        builder.AddEntryPoint<GameScreenPresenter, GameScreen, GameState, IScoreService>();
    }
};

/// For scenes in which a run begins when the player says so.
class LoadScreenInstaller final : public IInstaller {
    void Install(Container& builder) override {
        builder.AddFromScene<LoadScreen>();
        builder.AddEntryPoint<LoadScreenPresenter, LoadScreen, GameState>();
    }
};

class PauseScreenInstaller final : public IInstaller {
    void Install(Container& builder) override {
        builder.AddFromScene<PauseScreen>();
        builder.AddEntryPoint<PauseScreenPresenter, PauseScreen, GameState>();
    }
};

class GameOverScreenInstaller final : public IInstaller {
    void Install(Container& builder) override {
        builder.AddFromScene<GameOverScreen>();
        // IProgressService is added by PlayerInstaller, further down the list. That works because
        // the needs are looked up in Build, not here.
        builder.AddEntryPoint<GameOverScreenPresenter, GameOverScreen, GameState, IScoreService, IProgressService>();
    }
};

class PlayerInstaller final : public IInstaller {
    void Install(Container& builder) override {
        builder.Add<IProgressService, ProgressService>();
        builder.AddFromScene<PlayerMoveController>();
        builder.AddFromScene<PlayerTriggerController>();
        builder.AddFromScene<PlayerVisualController>();
        builder.AddFromScene<PlayerAnimationListener>();
        builder.AddFromScene<PlayerAppearanceController>();
        builder.AddFromScene<CameraController>();
        builder.OnceComplete([&builder] { Construct(builder); });
    }
    // Takes parts from the state, level and score installers besides its own; Get throws if one of
    // them was left out of the list.
    static void Construct(const Container& parts) {
        auto& state = parts.Get<GameState>();
        auto& move = parts.Get<PlayerMoveController>();
        auto& visual = parts.Get<PlayerVisualController>();
        auto& progress = parts.Get<IProgressService>();
        move.Construct(state);
        parts.Get<CameraController>().Construct(state);
        visual.Construct(progress, parts.Get<FxFactory>(), parts.Get<PlayerAnimationListener>());
        // Has to follow Construct, since it subscribes to the listener handed over there.
        visual.Initialize();
        parts.Get<PlayerTriggerController>().Construct(state, parts.Get<IScoreService>(), move, visual,
                                                       parts.Get<PlayerAppearanceController>(), progress);
    }
};

template<class... Installers>
std::vector<std::shared_ptr<IInstaller>> MakeAll() {
    // Shared pointers, because the elements of an initializer list can only be copied out of it,
    // which unique ones don't allow.
    return {std::make_shared<Installers>()...};
}

} // namespace

DECLARE_COMPONENT(GameLifetimeScope, Component) { type.Field("canvas", &GameLifetimeScope::_canvas); }

GameLifetimeScope::GameLifetimeScope()
    : _installers(
          MakeAll<FrameRateInstaller, GameStateInstaller, LevelInstaller, ScoreInstaller, CountdownScreenInstaller,
                  GameScreenInstaller, PauseScreenInstaller, GameOverScreenInstaller, PlayerInstaller>()) {}

void GameLifetimeScope::Configure(Container& builder) {
    for (const auto& installer : _installers) installer->Install(builder);
}

void GameLifetimeScope::OnEnabled() {
    _listening = Platform::Screen::Changed().Subscribe(Bind(_canvas.TryGet(), &Platform::CanvasScaler::FitScreen));
    // The subscription tells of later changes, so the present size is fitted here.
    _canvas->FitScreen();
}

void GameLifetimeScope::OnStart() { StartRoutine(Begin()); }

Platform::Routine GameLifetimeScope::Begin() {
    co_await Platform::WaitUntil{[] { return Game::IRunnerGame::Get().IsRunSeen(); }};
    _container = std::make_unique<Container>(Owner());
    Configure(*_container);
    _container->Build();
    // Comes last, because OnFrame and OnLateFrame use the container without a check.
    WantFrames(true, true);
}

void GameLifetimeScope::OnFrame() { _container->Get<PlayerMoveController>().Tick(); }
void GameLifetimeScope::OnLateFrame() { _container->Get<CameraController>().LateTick(); }

/// The parts made here stay until the scene's own, which know them, have said goodbye.
void GameLifetimeScope::OnDestroyed() {
    // Null if the scene went before the run was seen. Dispose empties the list of running entries,
    // so the container's destructor finds nothing to end twice.
    if (_container) _container->Dispose();
}

} // namespace Quillmont::Runner
