#include "game/ui/level/LevelSettingsWindow.h"
#include "core/logging/Debug.h"
#include "core/scheduler/Juggler.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/services/social/SocialLoginHelper.h"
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

Action<> LastLevelWindow::WayToGroup() {
    const std::string &id = ControlLibrary::Client()->groupFbId, &link = ControlLibrary::Client()->groupLink;
    Core::Debug::Log("MG-17619 GetGroupTransition click groupId" + id);
    if (!id.empty()) return [id] { SocialLoginHelper::OpenGroupId(id); };
    Core::Debug::Log("MG-17619 GetGroupTransition click groupLink" + link);
    if (link.starts_with("http://") || link.starts_with("https://"))
        return [link] { Platform::Outside::Get().OpenUrl(link); };
    if (!link.empty()) Core::Debug::LogWarning("the group's address is none of the web: " + link);
    Core::Debug::Log("MG-17619 GetGroupTransition click null");
    return nullptr;
}

void LastLevelWindow::Load(std::string title, std::string subtitle, std::string okBtn, std::string okNoTransitionBtn,
                           Action<> callback) {
    Dummy().title->SetText(title);
    _subtitle->SetText(subtitle);
    _toGroup = WayToGroup();
    _groupBtn->SetText(_toGroup ? okBtn : okNoTransitionBtn);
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
    _toGroup();
}

} // namespace Quillmont::Game
