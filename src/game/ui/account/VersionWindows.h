#pragma once
#include "game/shell/windows/AccountWindows.h"
#include "platform/ui/TextInput.h"
#include "ui/framework/buttons/TextButtons.h"

/// The player has gone on with his game on another device: one of the two is kept.
namespace Quillmont::Game {

/// How far a save is.
class VersionControlItem final : public Platform::Component {
    COMPONENT(VersionControlItem)
public:
    void Load(const std::string& dateLocale, const Save::PlayerData& data);

private:
    Platform::Ref<Platform::Label> _date, _level, _coinCurrency, _keyCurrency;
};

/// Both saves side by side: this device's on the left. It stays until one of them is chosen and confirmed.
class VersionControlWindow final : public Ui::Window, public LoaderOf<OpenVersionControlWindow> {
    COMPONENT(VersionControlWindow)
public:
    /// `callback` hears whether this device's save is kept.
    void Load(ControlRef responseControl, PlayerDataRef local, std::shared_ptr<const ResponseGame> remote,
              Base::Action<bool> callback, Base::Action<> onClosed) override;

protected:
    void AttachListeners() override;
    void ClearOnDestroy(bool restart) override;

private:
    void OnSelectClick(Ui::BaseButton& button);
    void Choose(bool isLocal);
    void Report(bool isLocal) const;

    Platform::Ref<Ui::SimpleTextButton> _leftSelectBtn, _rightSelectBtn;
    Platform::Ref<Platform::Label> _descriptionLabel;
    Platform::Ref<VersionControlItem> _leftItem, _rightItem;
    Base::Action<bool> _callback;
    ControlRef _responseControl;
    PlayerDataRef _localData, _remoteData;
    std::uint32_t _localTimestamp = 0, _remoteTimestamp = 0; ///< seconds
};

/// Shows the chosen save once more. The other one will be gone, so the player has to type a word.
class VersionAlertWindow final : public Ui::Window, public LoaderOf<OpenVersionAlertWindow> {
    COMPONENT(VersionAlertWindow)
public:
    void Load(ControlRef responseControl, PlayerDataRef data, Base::Action<bool> callback) override;
    void OnCloseTriggered() override { Answer(false); }

protected:
    void AttachListeners() override;
    void ClearOnDestroy(bool restart) override;

private:
    bool Validate(const std::string& text) const;
    void OnTextChanged(const std::string& text);
    void OnConfirmClick(Ui::BaseButton&);
    void Answer(bool isConfirmed);

    Platform::Ref<Platform::Label> _confirmLabel, _lvlCount, _hardCount, _softCount, _okLabel;
    Platform::Ref<Platform::TextInput> _inputField;
    Platform::Ref<Ui::SimpleTextButton> _cancelBtn, _confirmBtn;
    std::vector<std::string> _confirmationDictionary;
    Base::Action<bool> _callback;
};

/// Asks whoever is not content to write to support.
class ToSupportWindow final : public Ui::Window, public LoaderOf<OpenToSupportWindow> {
    COMPONENT(ToSupportWindow)
public:
    enum class Design { GreenBtn = 0, OrangeBtn = 1 };
    /// For all later openings.
    static void SetDesignType(Design design) { _design = design; }

    void Load(Base::Action<> onDone) override;

protected:
    void AttachListeners() override;

private:
    void OnContactClick(Ui::BaseButton&);

    inline static Design _design = Design::GreenBtn;
    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Ui::SimpleTextButton> _notNowBtn;
    std::vector<Platform::Ref<Ui::SimpleTextButton>> _contactUsBtns; ///< one for each design
};

} // namespace Quillmont::Game
