/*
 * Fills in the window that comes before a run and, on a click, closes it and asks the game for the
 * runner screen. Load stores the level's name, which the click hands on later.
 */
#include "game/runner/StartRunnerWindow.h"
#include "game/runner/IRunnerGame.h"
#include "game/runner/RunnerService.h"
#include "game/shell/windows/WindowText.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(StartRunnerWindow, Ui::Window) { type.Field("playButton", &StartRunnerWindow::_playButton); }

void StartRunnerWindow::Load(std::string levelSceneName) {
    Dummy().title->SetText(WindowText("runnerStart.title"));
    _playButton->SetText(WindowText("runnerStart.playBtn"));
    _levelSceneName = std::move(levelSceneName);
    RunnerService::BindStaticData();
}

void StartRunnerWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_playButton, Base::Bind(this, &StartRunnerWindow::OnPlayClicked));
}

void StartRunnerWindow::OnPlayClicked(Ui::BaseButton&) {
    // The level's name is still read after Close, so this object has to outlive that call.
    Close();
    IRunnerGame::Get().SwitchToRunnerScreen(_levelSceneName);
}

} // namespace Quillmont::Game
