/*
 * Runs the windows for settings, account, notifications, invitations and the player's name. Each
 * fills its texts and states in Load and connects its buttons in AttachListeners; what the player
 * changes goes to the Player, its settings controller or a service. The main window opens the
 * others for language, advanced settings and the name, and hides behind them until they close.
 * Windows that take an `onClose` action run it through OnceClosed, which is how a new name gets
 * back to the main window.
 */
#include "game/ui/account/SettingsWindows.h"
#include "base/Text.h"
#include "core/library/BundleLibrary.h"
#include "core/util/InternetChecker.h"
#include "core/util/TimeUtil.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/GameLibraryController.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/save/PlayerData.h"
#include "game/player/sync/SyncManager.h"
#include "game/services/consent/ConsentInformation.h"
#include "game/services/device/OperatingSystem.h"
#include "game/services/notifications/NotificationService.h"
#include "game/services/social/SocialLoginHelper.h"
#include "game/services/support/GameFeedback.h"
#include "game/shell/windows/AccountWindows.h"
#include "game/shell/windows/MessageWindows.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;
using Platform::Ref;

// --- Settings

DECLARE_COMPONENT(MainSettingsWindow, Ui::Window) {
    type.Field("soundBtn", &MainSettingsWindow::_soundBtn)
        .Field("musicBtn", &MainSettingsWindow::_musicBtn)
        .Field("signInButton", &MainSettingsWindow::_signInButton)
        .Field("languageButton", &MainSettingsWindow::_languageButton)
        .Field("helpButton", &MainSettingsWindow::_helpButton)
        .Field("privacyButton", &MainSettingsWindow::_privacyButton)
        .Field("advancedButton", &MainSettingsWindow::_advancedButton)
        .Field("deleteAccountButton", &MainSettingsWindow::_deleteAccountButton)
        .Field("personalDataButton", &MainSettingsWindow::_personalDataButton)
        .Field("editButton", &MainSettingsWindow::_editButton)
        .Field("facebookLogo", &MainSettingsWindow::_facebookLogo)
        .Field("nickname", &MainSettingsWindow::_nickname)
        .Field("buildVersion", &MainSettingsWindow::_buildVersion)
        .Field("userId", &MainSettingsWindow::_userId)
        .Field("library", &MainSettingsWindow::_library)
        .Field("animator", &MainSettingsWindow::_animator);
    type.Operation("OnEditClick", &MainSettingsWindow::OnEditClick);
}

std::string MainSettingsWindow::BuildVersion() {
    const std::string& variant = Core::BundleLibItem::PREFERRED_ASSET_VARIANT;
    // A named variant is added in brackets, as in "Version 1.2:[hd]"; without one the shorter
    // pattern leaves the last argument unused.
    return Base::Format(variant.empty() ? "{0} {1}" : "{0} {1}:[{2}]", Locale("mainSettings.version"),
                        OperatingSystem::GameVersion(), variant);
}

std::string MainSettingsWindow::UserId() {
    const std::uint32_t id = Player::Get().Settings->Id();
    // An id of 0 means that the server has given none yet, so there is nothing to show.
    return id == 0 ? "" : Base::Format("{0} {1}", Locale("mainSettings.userID"), id);
}

void MainSettingsWindow::Load() {
    const SettingsController& settings = *Player::Get().Settings;
    // May be null, and then the privacy button stays hidden.
    const ControlClient* control = ControlLibrary::Client();
    const std::string platform = OperatingSystem::ExternalPlatformName();
    // One row for each button that differs only in its text and in whether it is shown. The
    // conditions are worked out once, while the window loads; a consent form that becomes
    // available later shows up at the next Load.
    const struct {
        Ui::SimpleTextButton& button;
        const char* text;
        bool isShown;
    } LINKS[] = {
        {*_languageButton, "mainSettings.languageButton", true},
        {*_helpButton, "mainSettings.helpButton", true},
        {*_privacyButton, "privacyPolicy.privacyButtonLabel", control && control->privacyButtonEnabled},
        {*_advancedButton, "mainSettings.advancedButton", true},
        {*_deleteAccountButton, "mainSettings.deleteAccountButton", platform == "ios" || platform == "mac"},
        {*_personalDataButton, "mainSettings.personalDataButton", ConsentInformation::IsConsentFormAvailable()},
    };
    for (const auto& link : LINKS) {
        link.button.SetText(Locale(link.text));
        link.button.Owner().SetActive(link.isShown);
    }
    Dummy().title->SetText(Locale("mainSettings.title"));
    _editButton->SetText(Locale("mainSettings.editAvatarButton"));
    ShowName();
    ShowSignIn();
    _soundBtn->SetLabel(Locale("mainSettings.soundSetting"));
    _soundBtn->SetState(settings.IsSoundsEnabled());
    _musicBtn->SetLabel(Locale("mainSettings.musicSetting"));
    _musicBtn->SetState(settings.IsMusicEnabled());
    _buildVersion->SetText(BuildVersion());
    _userId->SetText(UserId());
    const bool hasServer = settings.Id() != 0; // without one there is only one library
    _library->SetText(hasServer ? GameLibraryController::GetCurrentVersionForShow() : "");
    for (const auto& line : {_userId, _library}) line->Owner().SetActive(hasServer); // the version keeps the middle
}

// Reads the saved nickname afresh each time, as it runs both from Load and after the name window
// has closed. An empty nickname shows the default name instead.
void MainSettingsWindow::ShowName() {
    const std::string& name = Player::Get().GetData().avatarData.nickname;
    _nickname->SetText(name.empty() ? Locale("mainSettings.defaultName") : name);
}

// Run from Load and again when a login has answered, so that the button disappears once the player
// is signed in.
void MainSettingsWindow::ShowSignIn() {
    _signInButton->Owner().SetActive(SocialLoginHelper::Available() && !SocialLoginHelper::IsLoggedIn());
    _signInButton->SetText(Locale("mainSettings.signInButton"));
    // The logo is the one field here that may be absent from the layout; the others are used
    // without a check.
    if (_facebookLogo) _facebookLogo->SetActive(SocialLoginHelper::FacebookOnly());
}

// Pairs each button with its handler, so that AttachListeners can connect them in one loop. That
// loop dereferences every pointer, so each button must exist in the layout, even one that Load
// hides. The edit button is connected apart from these, because its handler takes no argument.
std::vector<MainSettingsWindow::Row> MainSettingsWindow::Buttons() const {
    return {{_soundBtn.TryGet(), &MainSettingsWindow::OnSoundClick},
            {_musicBtn.TryGet(), &MainSettingsWindow::OnMusicClick},
            {_signInButton.TryGet(), &MainSettingsWindow::OnSignInClick},
            {_languageButton.TryGet(), &MainSettingsWindow::OnLanguageClick},
            {_helpButton.TryGet(), &MainSettingsWindow::OnHelpClick},
            {_privacyButton.TryGet(), &MainSettingsWindow::OnPrivacyClick},
            {_advancedButton.TryGet(), &MainSettingsWindow::OnAdvancedClick},
            {_deleteAccountButton.TryGet(), &MainSettingsWindow::OnDeleteAccountClick},
            {_personalDataButton.TryGet(), &MainSettingsWindow::OnPersonalDataClick}};
}

void MainSettingsWindow::AttachListeners() {
    Window::AttachListeners();
    for (const Row& row : Buttons()) ListenTo(*row.button, Bind(this, row.onClick));
    ListenTo(*_editButton, Bind(this, [this](Ui::BaseButton&) { OnEditClick(); }));
}

void MainSettingsWindow::ClearOnDestroy(bool restart) {
    Window::ClearOnDestroy(restart);
    // Lets go of the child window, which may outlive this one.
    _child = {};
}

// Works in two stages that share one subscription. First it waits for the child to open and hides
// this window; then the same field is given over to the child's closing, which brings the window
// back. So it must be called before the child reports its opening, and a second call replaces the
// wait for an earlier child.
void MainSettingsWindow::StandBack(Ui::Window& child) {
    _child = child.OnOpening.Subscribe(Bind(this, [this, &child](Ui::BaseWindow&) {
        _animator->Play("FastHide");
        _child = child.OnClosing.Subscribe(Bind(this, [this](Ui::BaseWindow&) {
            if (State() == WindowState::Open) _animator->Play("FastShow"); // else it is on its way out, too
            _child = {};
        }));
    }));
}

// The new value is the opposite of what the controller holds; the state of the button is not
// consulted.
void MainSettingsWindow::OnSoundClick(Ui::BaseButton&) {
    SettingsController& settings = *Player::Get().Settings;
    settings.SetSoundsEnabled(!settings.IsSoundsEnabled());
}

void MainSettingsWindow::OnMusicClick(Ui::BaseButton&) {
    SettingsController& settings = *Player::Get().Settings;
    settings.SetMusicEnabled(!settings.IsMusicEnabled());
}

/// Who signs in gets another save: until then nothing of this one may be sent.
void MainSettingsWindow::OnSignInClick(Ui::BaseButton&) {
    // Comes before the login starts, so that no sync runs while the answer is awaited.
    if (SyncManager* sync = SyncManager::TryGet()) sync->Dispose();
    // The answer may arrive after the window is gone, hence the reference that is checked before
    // each use.
    SocialLoginHelper::Login([self = Ref<MainSettingsWindow>(this)](bool isLoggedIn) {
        if (self) self->ShowSignIn();
        // After a success the sync is not started again here. After a failure the old save stays
        // in use, so its sync is activated again and the window closes if it is still open.
        if (isLoggedIn) return;
        if (SyncManager* sync = SyncManager::TryGet()) sync->Activate();
        if (self && self->State() == WindowState::Open) self->Close();
    });
}

void MainSettingsWindow::OnLanguageClick(Ui::BaseButton&) {
    // Choosing a language needs a connection. Without one an alert opens, and this window does not
    // stand back for it.
    if (Core::InternetChecker::IsConnectionAvailable()) StandBack(*OpenLanguageSettingsWindow(false));
    else OpenInternetAlertWindow(nullptr, false);
}

void MainSettingsWindow::OnHelpClick(Ui::BaseButton&) { GameFeedback::Open(Locale("rate.support.mailPrefix")); }
void MainSettingsWindow::OnPrivacyClick(Ui::BaseButton&) { GameFeedback::OpenPrivacyPolicy(); }
void MainSettingsWindow::OnAdvancedClick(Ui::BaseButton&) { StandBack(*OpenAdvancedSettingsWindow(false)); }
// Opened without StandBack, so this window stays as it is.
void MainSettingsWindow::OnDeleteAccountClick(Ui::BaseButton&) { OpenDeleteAccountWindow(false); }
void MainSettingsWindow::OnPersonalDataClick(Ui::BaseButton&) { ConsentInformation::ShowConsentForm(); }
void MainSettingsWindow::OnEditClick() {
    // ShowName goes along as the action for closing, so the new name appears however the name
    // window was closed.
    StandBack(*OpenAvatarNicknameWindow(Bind(this, &MainSettingsWindow::ShowName), false));
}

// --- More settings

DECLARE_COMPONENT(AdvancedSettingsWindow, Ui::Window) {
    type.Field("notifications", &AdvancedSettingsWindow::_notifications)
        .Field("signOutButton", &AdvancedSettingsWindow::_signOutButton)
        .Field("hasConnectContent", &AdvancedSettingsWindow::_hasConnectContent)
        .Field("hasConnectDescription", &AdvancedSettingsWindow::_hasConnectDescription)
        .Field("withoutConnectDescription", &AdvancedSettingsWindow::_withoutConnectDescription);
}

void AdvancedSettingsWindow::Load() {
    Dummy().title->SetText(Locale("mainSettings.advancedTitle"));
    _notifications->SetSetting(Locale("mainSettings.notificationsSetting"),
                               Player::Get().Settings->IsNotificationsEnabled());
    _signOutButton->SetText(Locale("mainSettings.signOutButton"));
    _hasConnectDescription->SetText(Locale("mainSettings.hasSignInDescription"));
    _withoutConnectDescription->SetText(Locale("mainSettings.withoutSignInDescription"));
    // Three cases: signed in shows the content with the sign-out button; signed out shows the
    // other description, but only where a login is available; otherwise both are hidden.
    const bool isLoggedIn = SocialLoginHelper::IsLoggedIn();
    _hasConnectContent->SetActive(isLoggedIn);
    _withoutConnectDescription->Owner().SetActive(SocialLoginHelper::Available() && !isLoggedIn);
}

void AdvancedSettingsWindow::OnAwake() {
    Window::OnAwake();
    // This listener is added on awake and not with those in AttachListeners, as the group has its
    // own way of listening.
    _notifications->AddListener(Bind(this, &AdvancedSettingsWindow::OnNotificationsClick));
}

void AdvancedSettingsWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_signOutButton, Bind(this, &AdvancedSettingsWindow::OnSignOutClick));
}

void AdvancedSettingsWindow::OnNotificationsClick() {
    // The group has already switched when it calls, so this is the new state and must not be
    // inverted.
    const bool isOn = _notifications->isSettingToggled;
    Player::Get().Settings->SetNotificationsEnabled(isOn);
    NotificationService* notifications = NotificationService::TryGet();
    // Switching off also cancels what is already planned, which the setting alone would not show
    // here. Switching on plans nothing at this point. When there is no service, just the setting
    // changes.
    if (!isOn && notifications) notifications->CancelNotificationsLines();
}

void AdvancedSettingsWindow::OnSignOutClick(Ui::BaseButton&) { SocialLoginHelper::Logout(); }

// --- The end of an account

DECLARE_COMPONENT(DeleteAccountWindow, Ui::Window) {
    type.Field("description", &DeleteAccountWindow::_description)
        .Field("confirmButton", &DeleteAccountWindow::_confirmButton)
        .Field("cancelButton", &DeleteAccountWindow::_cancelButton);
}

void DeleteAccountWindow::Load() {
    Dummy().title->SetText(Locale("deleteAccount.title"));
    _description->SetText(Locale("deleteAccount.description"));
    _confirmButton->SetText(Locale("deleteAccount.confirm"));
    _cancelButton->SetText(Locale("deleteAccount.cancel"));
}

void DeleteAccountWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_confirmButton, Bind(this, &DeleteAccountWindow::OnConfirmClick));
    // Cancelling does no more than the usual close button.
    ListenTo(*_cancelButton, Bind(this, &DeleteAccountWindow::OnCloseClick));
}

void DeleteAccountWindow::OnConfirmClick(Ui::BaseButton&) {
    // Takes the same way to support as the help button, with another prefix for the mail.
    GameFeedback::Open(Locale("deleteAccount.mailPrefix"));
    Close();
}

// --- Messages of the device

DECLARE_COMPONENT(EnableNotificationsWindow, Ui::Window) {
    type.Field("notesSpriteImage", &EnableNotificationsWindow::_notesSpriteImage)
        .Field("description", &EnableNotificationsWindow::_description)
        .Field("okButton", &EnableNotificationsWindow::_okButton)
        .Field("laterButton", &EnableNotificationsWindow::_laterButton)
        .Field("livesSprite", &EnableNotificationsWindow::_livesSprite)
        .Field("dailyBonusSprite", &EnableNotificationsWindow::_dailyBonusSprite);
}

// Counts and dates the question as soon as the window loads, whatever the player answers, and
// saves this at once.
void EnableNotificationsWindow::Load(ENotesType notesType, Action<> onClose) {
    // A tap beside the window counts as an answer too, and closes it.
    SetClosedByHiderClick(true);
    Player& player = Player::Get();
    ++player.GetData().notesPermissionCount;
    player.GetData().lastEnableNotesPermissionTime = Core::TimeUtil::GetLocalTimestamp();
    player.SaveData();
    Dummy().title->SetText(Locale("notesPermissionWindow.title"));
    _description->SetText(Locale("notesPermissionWindow.description"));
    _okButton->SetText(Locale("notesPermissionWindow.okBtn"));
    _laterButton->SetText(Locale("notesPermissionWindow.laterBtn"));
    // Every type other than lives gets the picture of the daily bonus.
    _notesSpriteImage->SetSprite(notesType == ENotesType::Lives ? _livesSprite : _dailyBonusSprite);
    // Tied to the closing and not to a button, so it runs after either answer and after a tap
    // beside the window.
    OnceClosed([onClose](Ui::BaseWindow&) { onClose(); });
}

void EnableNotificationsWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_okButton, Bind(this, &EnableNotificationsWindow::OnOkClick));
    ListenTo(*_laterButton, Bind(this, &EnableNotificationsWindow::OnCloseClick));
}

void EnableNotificationsWindow::OnOkClick(Ui::BaseButton&) {
    // Agreeing switches nothing on by itself: it leads to the advanced settings, where the switch
    // for notifications is.
    OpenAdvancedSettingsWindow(true);
    Close();
}

// --- Invitations

DECLARE_COMPONENT(ReferalWindow, Ui::Window) {
    type.Field("description", &ReferalWindow::_description).Field("inviteBtn", &ReferalWindow::_inviteBtn);
}

void ReferalWindow::Load() {
    // The same text serves as title and as button label.
    const std::string& invite = LocaleLibrary::Text("panels.friendsFeedPanel.addFriend");
    Dummy().title->SetText(invite);
    _description->SetText(LocaleLibrary::Text("panels.friendsFeedPanel.invite"));
    _inviteBtn->SetText(invite);
}

void ReferalWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_inviteBtn, Bind(this, &ReferalWindow::OnCloseClick));
}

// --- The player's name

DECLARE_COMPONENT(AvatarNicknameWindow, Ui::Window) {
    type.Field("inputField", &AvatarNicknameWindow::_inputField).Field("okBtn", &AvatarNicknameWindow::_okBtn);
}

void AvatarNicknameWindow::Load(Action<> onClose) {
    // A tap beside the window does not close it, so a half-typed name is not lost that way.
    SetClosedByHiderClick(false);
    Dummy().title->SetText(Locale("avatarNicknameWindow.title"));
    _okBtn->SetText(Locale("avatarNicknameWindow.setButton"));
    const std::string& nickname = Player::Get().GetData().avatarData.nickname;
    _inputField->SetText(nickname);
    // Called by hand to set the button for the first text, without relying on the field to report
    // it: a player without a nickname starts with a locked button.
    OnTextChanged(nickname);
    OnceClosed([onClose](Ui::BaseWindow&) { onClose(); });
}

void AvatarNicknameWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(_inputField->changed, Bind(this, &AvatarNicknameWindow::OnTextChanged));
    ListenTo(*_okBtn, Bind(this, &AvatarNicknameWindow::OnOkClick));
}

// Runs on each change of the text. OnOkClick does not look at the text again, so this lock is what
// keeps an empty name from being set.
void AvatarNicknameWindow::OnTextChanged(const std::string& text) {
    if (text.empty()) _okBtn->Lock();
    else _okBtn->Unlock();
}

void AvatarNicknameWindow::OnOkClick(Ui::BaseButton&) {
    // The name must be set before the window closes, because the action for closing may read it
    // back, as ShowName of the main window does.
    Player::Get().SetAvatarNickname(_inputField->Text());
    Close();
}

} // namespace Quillmont::Game
