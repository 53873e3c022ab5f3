#include "game/ui/level/LevelSettingsWindow.h"
#include "core/logging/Debug.h"
#include "core/scheduler/Juggler.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/ui/hud/IHudGame.h"
#include "platform/device/Outside.h"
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

// --- Nothing more to play

DECLARE_COMPONENT(LastLevelWindow, Ui::Window) {
    type.Field("subtitle", &LastLevelWindow::_subtitle).Field("groupBtn", &LastLevelWindow::_groupBtn);
}

std::string LastLevelWindow::GroupAddress() {
    const ControlClient& client = *ControlLibrary::Client();
    if (!client.groupFbId.empty()) return "https://www.facebook.com/groups/" + client.groupFbId;
    const bool isWeb = client.groupLink.starts_with("http://") || client.groupLink.starts_with("https://");
    if (!client.groupLink.empty() && !isWeb)
        Core::Debug::LogWarning("the group's address is none of the web: " + client.groupLink);
    return isWeb ? client.groupLink : std::string();
}

void LastLevelWindow::Load(std::string title, std::string subtitle, std::string okBtn, std::string okNoTransitionBtn,
                           Action<> callback) {
    Dummy().title->SetText(title);
    _subtitle->SetText(subtitle);
    _groupBtn->SetText(GroupAddress().empty() ? okNoTransitionBtn : okBtn);
    _callback = std::move(callback);
}

void LastLevelWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_groupBtn, Bind(this, &LastLevelWindow::OnGroupClick));
}

void LastLevelWindow::OnGroupClick(Ui::BaseButton&) {
    const Action<> callback = std::exchange(_callback, nullptr);
    Close();
    callback();
    if (const std::string address = GroupAddress(); !address.empty()) Platform::Outside::Get().OpenUrl(address);
}

} // namespace Quillmont::Game
