#include "game/runner/StartRunnerWindow.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/runner/IRunnerGame.h"
#include "game/runner/RunnerService.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(StartRunnerWindow, Ui::Window) { type.Field("playButton", &StartRunnerWindow::_playButton); }

void StartRunnerWindow::Load(std::string levelSceneName) {
    Dummy().title->SetText(LocaleLibrary::TextAt("windows.runnerStart.title"));
    _playButton->SetText(LocaleLibrary::TextAt("windows.runnerStart.playBtn"));
    _levelSceneName = std::move(levelSceneName);
    RunnerService::BindStaticData();
}

void StartRunnerWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_playButton, Base::Bind(this, &StartRunnerWindow::OnPlayClicked));
}

void StartRunnerWindow::OnPlayClicked(Ui::BaseButton&) {
    Close();
    IRunnerGame::Get().SwitchToRunnerScreen(_levelSceneName);
}

} // namespace Quillmont::Game
