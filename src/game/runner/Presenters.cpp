/*
 * Screens follow the run's status here: handlers are added in Initialize and removed in Dispose,
 * and views are shown or hidden as the status changes. Buttons and the countdown write a new
 * status, which comes back to the presenters through OnValueChanged. Static actions link the run
 * with the game around it: one asks about leaving, one resumes, one ends the run and one reports
 * its result.
 */
#include "game/runner/Presenters.h"
#include "base/Text.h"

namespace Quillmont::Runner {

using namespace Platform;
using Base::Bind;

void Presenter::Initialize() {
    _gameState->OnValueChanged.Add(Bind(this, &Presenter::OnGameStateChanged));
    // Calls the derived class at once with the present status, so a subclass must have its own
    // handlers in place before it calls this Initialize.
    OnGameStateChanged(_gameState->Value());
}

void Presenter::Dispose() { _gameState->OnValueChanged.Remove(Bind(this, &Presenter::OnGameStateChanged)); }

// --- Countdown

CountdownScreenPresenter::CountdownScreenPresenter(CountdownScreen& view, GameState& gameState, TimerComponent& timer)
    : Presenter(gameState), _view(&view), _timer(&timer) {}

void CountdownScreenPresenter::Initialize() {
    _timer->OnChanged.Add(Bind(this, &CountdownScreenPresenter::OnChanged));
    _timer->Elapsed.Add(Bind(this, &CountdownScreenPresenter::OnElapsed));
    OnChanged(_timer->DurationInSeconds());
    // Comes last because it may start the timer right away, and the handlers above must hear it
    // from its beginning.
    Presenter::Initialize();
}

void CountdownScreenPresenter::Dispose() {
    Presenter::Dispose();
    _timer->OnChanged.Remove(Bind(this, &CountdownScreenPresenter::OnChanged));
    _timer->Elapsed.Remove(Bind(this, &CountdownScreenPresenter::OnElapsed));
}

void CountdownScreenPresenter::OnChanged(float secondsLeft) { _view->SetCountdown(Base::ToText(secondsLeft)); }

void CountdownScreenPresenter::OnGameStateChanged(EStatus status) {
    if (status != EStatus::Initialized) return _view->Hide();
    _view->Show();
    // When the time is up, OnElapsed sets Playing, and that change hides this screen.
    _timer->Play();
}

// --- While the run lasts

GameScreenPresenter::GameScreenPresenter(GameScreen& view, GameState& gameState, IScoreService& score)
    : Presenter(gameState), _view(&view), _score(&score) {}

void GameScreenPresenter::Initialize() {
    _view->PauseBtn().clicked.Add(Bind(this, &GameScreenPresenter::OnPauseBtnClicked));
    _score->ValueChanged().Add(Bind(this, &GameScreenPresenter::OnScoreChanged));
    Presenter::Initialize();
}

void GameScreenPresenter::Dispose() {
    // The action is static and would otherwise outlast the run it was set for.
    CloseBtnClicked = nullptr;
    _view->PauseBtn().clicked.Remove(Bind(this, &GameScreenPresenter::OnPauseBtnClicked));
    _score->ValueChanged().Remove(Bind(this, &GameScreenPresenter::OnScoreChanged));
    Presenter::Dispose();
}

void GameScreenPresenter::OnGameStateChanged(EStatus status) {
    if (status == EStatus::Playing) _view->Show();
    else _view->Hide();
}

void GameScreenPresenter::OnPauseBtnClicked() {
    // The status changes before the question is asked: an answer to stay sets Playing, and pausing
    // afterwards would undo it.
    State().SetValue(EStatus::Paused);
    CloseBtnClicked(_score->CurrentValue());
}

LoadScreenPresenter::LoadScreenPresenter(LoadScreen& view, GameState& gameState) : Presenter(gameState), _view(&view) {}

void LoadScreenPresenter::Initialize() {
    _view->PlayBtn().clicked.Add(Bind(this, &LoadScreenPresenter::OnPlayBtnClicked));
    Presenter::Initialize();
}

void LoadScreenPresenter::Dispose() {
    _view->PlayBtn().clicked.Remove(Bind(this, &LoadScreenPresenter::OnPlayBtnClicked));
    Presenter::Dispose();
}

void LoadScreenPresenter::OnGameStateChanged(EStatus status) {
    if (status == EStatus::Initialized) _view->Show();
    else _view->Hide();
}

void PauseScreenPresenter::Initialize() {
    _view->ResumeBtn().clicked.Add(Bind(this, &PauseScreenPresenter::Resume));
    // The game around the run resumes it through this action, just as the button does.
    ResumeBtnClicked = Bind(this, &PauseScreenPresenter::Resume);
}

void PauseScreenPresenter::Dispose() {
    _view->ResumeBtn().clicked.Remove(Bind(this, &PauseScreenPresenter::Resume));
    // A later run's presenter may have put its own action here already, so it is emptied only
    // while it still holds this one.
    if (ResumeBtnClicked == Base::Action<>(Bind(this, &PauseScreenPresenter::Resume))) ResumeBtnClicked = nullptr;
}

// --- The end

GameOverScreenPresenter::GameOverScreenPresenter(GameOverScreen& view, GameState& gameState, IScoreService& score,
                                                 IProgressService& progress)
    : Presenter(gameState), _view(&view), _score(&score), _progress(&progress) {}

void GameOverScreenPresenter::Initialize() {
    _view->ContinueBtn().SetInteractable(false);
    _view->ContinueBtn().clicked.Add(Bind(this, &GameOverScreenPresenter::OnContinueBtnClicked));
    // Leaving early takes the same path as the continue button, so LevelEnded reports the result
    // in both cases.
    CloseBtnClicked = Bind(this, &GameOverScreenPresenter::OnContinueBtnClicked);
    Presenter::Initialize();
}

void GameOverScreenPresenter::Dispose() {
    LevelEnded = nullptr;
    CloseBtnClicked = nullptr;
    _view->ContinueBtn().clicked.Remove(Bind(this, &GameOverScreenPresenter::OnContinueBtnClicked));
    Presenter::Dispose();
    _finishing = {};
}

void GameOverScreenPresenter::OnGameStateChanged(EStatus status) {
    constexpr float CHEERING = 2;
    // The handle is kept so that CloseGame can stop the routine when the player doesn't wait for
    // its end.
    if (status == EStatus::Finished) _finishing = _view->StartRoutine(SubmitFinishGame(CHEERING));
    else _view->Hide();
}

// Waits twice: with a delay of 2 the result appears after 2 seconds, and the run closes by itself
// after 4.
Routine GameOverScreenPresenter::SubmitFinishGame(float delay) {
    co_await Wait{delay};
    _view->ContinueBtn().SetInteractable(true);
    _view->SetGameOverText(std::to_string(_score->CurrentValue()));
    const PlayerProgress& progress = _progress->Player();
    _view->SetCounts(progress.ArchesStats.PositiveCounter, progress.ObstaclesStats.CollectCounter);
    _view->Show();
    co_await Wait{delay};
    // CloseGame stops whatever _finishing holds; emptied first, it doesn't stop the very routine
    // that is calling it.
    _finishing = {};
    CloseGame();
}

void GameOverScreenPresenter::CloseGame() {
    // If the player continues at 3 seconds, the rest of the routine is cancelled and can't close
    // the game again at 4. The handle is empty before the stop, so a nested call finds nothing to
    // stop.
    if (_finishing) _view->StopRoutine(std::exchange(_finishing, {}));
    _view->Hide();
    const PlayerProgress& progress = _progress->Player();
    // Whoever hears of it may end all of this.
    const Base::Action<const LevelMeta&> onEnded = std::exchange(LevelEnded, nullptr);
    // The numbers are copied into the LevelMeta before the call, and onEnded is a local, so both
    // last even if the listener unloads the scene and Dispose runs. Nothing of this object is used
    // afterwards.
    onEnded({_score->CurrentValue(), progress.ArchesStats.NegativeCounter, progress.ObstaclesStats.CollectCounter});
}

} // namespace Quillmont::Runner
