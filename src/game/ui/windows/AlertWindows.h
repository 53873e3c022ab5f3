#pragma once
#include "platform/draw/Sprite.h"
#include "platform/ui/Image.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/windows/PlainWindow.h"

/// Windows that only say or ask something. One of each serves everybody: what `Load` does not set stays.
namespace Quillmont::Game {

using Picture = std::shared_ptr<const Platform::Sprite>;

class AlertWindow final : public Ui::Window,
                          public Ui::IWindowLoader<std::string, std::string, std::string, Base::Action<>, Picture, bool,
                                                   Base::Action<>, bool> {
    COMPONENT(AlertWindow)
public:
    bool ShowAfterClose = false; ///< its button does not close it

    void Load(std::string title, std::string description, std::string okLabel, Base::Action<> okClick, Picture sprite,
              bool closeByHiderClick, Base::Action<> onClose, bool closeByTriggered) override;

protected:
    void AttachListeners() override;
    void DetachListeners() override;

private:
    void OnClick_OkBtn(Ui::BaseButton&);

    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Ui::SimpleTextButton> _okBtn;
    Platform::Ref<Platform::Image> _picture;
    Base::Action<> _onOkClick;
};

/// Closing it in any way is to cancel.
class ConfirmWindow final : public Ui::Window,
                            public Ui::IWindowLoader<std::string, std::string, std::string, std::string, Base::Action<>,
                                                     Base::Action<>, bool, bool, bool> {
    COMPONENT(ConfirmWindow)
public:
    /// The one last loaded, until it closes.
    static ConfirmWindow* CurrentInstance() { return _current.TryGet(); }

    void Load(std::string title, std::string description, std::string cancelLabel, std::string confirmLabel,
              Base::Action<> cancelClick, Base::Action<> confirmClick, bool closedByHiderClick, bool skipIsConfirm,
              bool isSwapButtonColors) override;
    void OnCloseTriggered() override;
    /// For developers who skip what takes long.
    void Skip();

protected:
    void OnAwake() override;
    void AttachListeners() override;
    void DetachListeners() override;

private:
    void OnClick(Ui::BaseButton& button);
    void Choose(bool isConfirmed);

    inline static Platform::Ref<ConfirmWindow> _current;
    Platform::Ref<Platform::Label> _description;
    /// To cancel, and the one that invites to be pressed; they change places when the colours are swapped.
    Platform::Ref<Ui::SimpleTextButton> _cancelBtn, _confirmBtn;
    bool _isSwapped = false, _skipIsConfirm = false;
    Base::Action<> _onCancelClick, _onConfirmClick;
};

class InternetAlertWindow final : public Ui::Window, public Ui::IWindowLoader<Base::Action<>> {
    COMPONENT(InternetAlertWindow)
public:
    void Load(Base::Action<> callback) override;

protected:
    void AttachListeners() override;
    void DetachListeners() override;

private:
    Platform::Ref<Platform::Label> _subtitle;
    Platform::Ref<Ui::SimpleTextButton> _okBtn;
};

} // namespace Quillmont::Game
