#include "game/ui/level/LevelSettingsWindow.h"
#include "core/scheduler/Juggler.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/ui/hud/IHudGame.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;

// --- Settings of a level

DECLARE_COMPONENT(LevelSettingsWindow, Ui::Window) {
    type.Field("exitLevelButton", &LevelSettingsWindow::_exitLevelButton)
        .Field("soundBtn", &LevelSettingsWindow::_soundBtn)
        .Field("musicBtn", &LevelSettingsWindow::_musicBtn);
}

/// The same button opens it with a mega boost and without: it needs no icon of its own for that.
void LevelSettingsWindow::Load(bool, Action<> onClose) {
    const SettingsController& settings = *Player::Get().Settings;
    _soundBtn->SetState(settings.IsSoundsEnabled());
    _musicBtn->SetState(settings.IsMusicEnabled());
    OnceClosed([onClose](Ui::BaseWindow&) { onClose(); });
}

void LevelSettingsWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_exitLevelButton, Bind(this, &LevelSettingsWindow::OnExitClick));
    ListenTo(*_soundBtn, Bind(this, &LevelSettingsWindow::OnSoundClick));
    ListenTo(*_musicBtn, Bind(this, &LevelSettingsWindow::OnMusicClick));
}

void LevelSettingsWindow::OnSoundClick(Ui::BaseButton&) {
    SettingsController& settings = *Player::Get().Settings;
    settings.SetSoundsEnabled(!settings.IsSoundsEnabled());
}

void LevelSettingsWindow::OnMusicClick(Ui::BaseButton&) {
    SettingsController& settings = *Player::Get().Settings;
    settings.SetMusicEnabled(!settings.IsMusicEnabled());
}

/// The level asks when nothing covers it any more, which is a moment after this has closed.
void LevelSettingsWindow::OnExitClick(Ui::BaseButton&) {
    OnceClosed([](Ui::BaseWindow&) { Core::Juggler::InvokeAfterWaitFrame([] { IHudGame::Get().LeaveLevel(); }, 0); });
    Close();
}

} // namespace Quillmont::Game
