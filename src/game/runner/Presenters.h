#pragma once
#include "game/runner/Container.h"
#include "game/runner/GameState.h"
#include "game/runner/Score.h"
#include "game/runner/Screens.h"
// They bring the screens of a run together with its status. What a run and the game around it tell each other are the
// actions that belong to the classes: the last one that was set holds, and none of them outlives the run.

namespace Quillmont::Runner {

/// Follows the status from its first moment on.
class Presenter : public IEntryPoint, public Base::Trackable {
public:
    explicit Presenter(GameState& gameState) : _gameState(&gameState) {}
    void Initialize() override;
    void Dispose() override;

protected:
    virtual void OnGameStateChanged(EStatus status) = 0;
    GameState& State() const { return *_gameState; }

private:
    GameState* _gameState;
};

class CountdownScreenPresenter final : public Presenter {
public:
    CountdownScreenPresenter(CountdownScreen& view, GameState& gameState, TimerComponent& timer);
    void Initialize() override;
    void Dispose() override;

private:
    void OnGameStateChanged(EStatus status) override;
    void OnChanged(float secondsLeft);
    void OnElapsed() { State().SetValue(EStatus::Playing); }

    CountdownScreen* _view;
    TimerComponent* _timer;
};

class GameScreenPresenter final : public Presenter {
public:
    inline static Base::Action<int> CloseBtnClicked; ///< the player wants to leave with his coins; the run waits
    GameScreenPresenter(GameScreen& view, GameState& gameState, IScoreService& score);
    void Initialize() override;
    void Dispose() override;

private:
    void OnGameStateChanged(EStatus status) override;
    void OnScoreChanged(int score) { _view->SetScore(std::to_string(score)); }
    void OnPauseBtnClicked();

    GameScreen* _view;
    IScoreService* _score;
};

/// For runs that begin when the player says so.
class LoadScreenPresenter final : public Presenter {
public:
    LoadScreenPresenter(LoadScreen& view, GameState& gameState);
    void Initialize() override;
    void Dispose() override;

private:
    void OnGameStateChanged(EStatus status) override;
    void OnPlayBtnClicked() { State().SetValue(EStatus::Preparing); }

    LoadScreen* _view;
};

class PauseScreenPresenter final : public IEntryPoint, public Base::Trackable {
public:
    inline static Base::Action<> ResumeBtnClicked; ///< the player stays
    PauseScreenPresenter(PauseScreen& view, GameState& gameState) : _view(&view), _gameState(&gameState) {}
    void Initialize() override;
    void Dispose() override;

private:
    void Resume() { _gameState->SetValue(EStatus::Playing); }

    PauseScreen* _view;
    GameState* _gameState;
};

class GameOverScreenPresenter final : public Presenter {
public:
    inline static Base::Action<const LevelMeta&> LevelEnded; ///< with what the run has brought
    inline static Base::Action<> CloseBtnClicked;            ///< ends the run now
    GameOverScreenPresenter(GameOverScreen& view, GameState& gameState, IScoreService& score,
                            IProgressService& progress);
    void Initialize() override;
    void Dispose() override;

    void CloseGame();
    void OnContinueBtnClicked() { CloseGame(); }
    Platform::Routine SubmitFinishGame(float delay);

private:
    void OnGameStateChanged(EStatus status) override;

    GameOverScreen* _view;
    IScoreService* _score;
    IProgressService* _progress;
    Platform::RoutineHandle _finishing;
};

} // namespace Quillmont::Runner
