#pragma once
#include "game/shell/windows/AccountWindows.h"
#include "platform/animation/Animator.h"
#include "platform/ui/TextInput.h"
#include "ui/framework/buttons/SwitchButtons.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/widgets/SettingGroup.h"

namespace Quillmont::Game {

/// From here the player reaches everything about the program and his account.
class MainSettingsWindow final : public Ui::Window, public LoaderOf<OpenMainSettingsWindow> {
    COMPONENT(MainSettingsWindow)
public:
    void Load() override;
    void OnEditClick(); ///< the player wants another name

    // As support wants to know them.
    static std::string BuildVersion();
    static std::string UserId();

protected:
    void AttachListeners() override;
    void ClearOnDestroy(bool restart) override;

private:
    struct Row {
        Ui::BaseButton* button;
        void (MainSettingsWindow::*onClick)(Ui::BaseButton&);
    };
    std::vector<Row> Buttons() const;

    void OnSoundClick(Ui::BaseButton&);
    void OnMusicClick(Ui::BaseButton&);
    void OnSignInClick(Ui::BaseButton&);
    void OnLanguageClick(Ui::BaseButton&);
    void OnHelpClick(Ui::BaseButton&);
    void OnPrivacyClick(Ui::BaseButton&);
    void OnAdvancedClick(Ui::BaseButton&);
    void OnDeleteAccountClick(Ui::BaseButton&);
    void OnPersonalDataClick(Ui::BaseButton&);

    void ShowName();
    void ShowSignIn();
    /// Makes room for a window that belongs to this one, until that closes.
    void StandBack(Ui::Window& child);

    Platform::Ref<Ui::IconChangeButton> _soundBtn, _musicBtn;
    Platform::Ref<Ui::SimpleTextButton> _signInButton, _languageButton, _helpButton, _privacyButton, _advancedButton,
        _deleteAccountButton, _personalDataButton, _editButton;
    Platform::Ref<Platform::SceneObject> _facebookLogo;
    Platform::Ref<Platform::Label> _nickname, _buildVersion, _userId, _library;
    Platform::Ref<Platform::Animator> _animator;
    Base::Subscription _child;
};

/// Messages of the device, and the way out of the account.
class AdvancedSettingsWindow final : public Ui::Window, public LoaderOf<OpenAdvancedSettingsWindow> {
    COMPONENT(AdvancedSettingsWindow)
public:
    void Load() override;

protected:
    void OnAwake() override;
    void AttachListeners() override;

private:
    void OnNotificationsClick();
    void OnSignOutClick(Ui::BaseButton&);

    Platform::Ref<Ui::SettingGroup> _notifications;
    Platform::Ref<Ui::SimpleTextButton> _signOutButton;
    Platform::Ref<Platform::SceneObject> _hasConnectContent;
    Platform::Ref<Platform::Label> _hasConnectDescription, _withoutConnectDescription;
};

/// The game deletes nothing by itself: it writes to those who do.
class DeleteAccountWindow final : public Ui::Window, public LoaderOf<OpenDeleteAccountWindow> {
    COMPONENT(DeleteAccountWindow)
public:
    void Load() override;

protected:
    void AttachListeners() override;

private:
    void OnConfirmClick(Ui::BaseButton&);

    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Ui::SimpleTextButton> _confirmButton, _cancelButton;
};

/// Asks whether the device may call the player back.
class EnableNotificationsWindow final : public Ui::Window, public LoaderOf<OpenEnableNotificationsWindow> {
    COMPONENT(EnableNotificationsWindow)
public:
    void Load(ENotesType notesType, Base::Action<> onClose) override;
    void OnCloseTriggered() override { Close(); }
    /// Before a message of that kind is planned: here nothing has to be asked.
    static void CheckNotifications(ENotesType, const Base::Action<>& onDone) { onDone(); }

protected:
    void AttachListeners() override;

private:
    void OnOkClick(Ui::BaseButton&);

    Platform::Ref<Platform::Image> _notesSpriteImage;
    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Ui::SimpleTextButton> _okButton, _laterButton;
    std::shared_ptr<const Platform::Sprite> _livesSprite, _dailyBonusSprite;
};

/// Friends may be invited.
class ReferalWindow final : public Ui::Window, public LoaderOf<OpenReferalWindow> {
    COMPONENT(ReferalWindow)
public:
    void Load() override;

protected:
    void AttachListeners() override;

private:
    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Ui::SimpleTextButton> _inviteBtn;
};

/// The name that stands beside the player's portrait.
class AvatarNicknameWindow final : public Ui::Window, public LoaderOf<OpenAvatarNicknameWindow> {
    COMPONENT(AvatarNicknameWindow)
public:
    void Load(Base::Action<> onClose) override;

protected:
    void AttachListeners() override;

private:
    void OnTextChanged(const std::string& text);
    void OnOkClick(Ui::BaseButton&);

    Platform::Ref<Platform::TextInput> _inputField;
    Platform::Ref<Ui::SimpleTextButton> _okBtn;
};

} // namespace Quillmont::Game
