#pragma once
#include "game/shell/windows/MessageWindows.h"
#include "platform/draw/Sprite.h"
#include "platform/ui/Image.h"
#include "ui/framework/buttons/TextButtons.h"

/// Windows that only say or ask something, and serve everybody: what `Load` does not set stays. While one waits for an
/// answer, whoever wants to say something else gets another.
namespace Quillmont::Game {

using Picture = std::shared_ptr<const Platform::Sprite>;

/// Those who say the same at the same time are answered by one click.
class AlertWindow final : public Ui::Window, public LoaderOf<AlertWindowEntry> {
    COMPONENT(AlertWindow)
public:
    bool ShowAfterClose = false; ///< its button does not close it

    void Load(std::string title, std::string description, std::string okLabel, Base::Action<> okClick, Picture sprite,
              bool closeByHiderClick, Base::Action<> onClose, bool closeByTriggered) override;
    bool IsFreeFor(const Arguments& args) const override;

protected:
    void AttachListeners() override;
    void ClearOnDestroy(bool restart) override;

private:
    void OnClick_OkBtn(Ui::BaseButton&);

    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Ui::SimpleTextButton> _okBtn;
    Platform::Ref<Platform::Image> _picture;
    std::vector<Base::Action<>> _onOkClick;
    std::optional<std::pair<std::string, std::string>> _said; ///< title and text, while it is in use
};

/// Closing it in any way is to cancel.
class ConfirmWindow final : public Ui::Window, public LoaderOf<ConfirmWindowEntry> {
    COMPONENT(ConfirmWindow)
public:
    /// The one that came last, until it closes.
    static ConfirmWindow* CurrentInstance() { return _current.TryGet(); }

    void Load(std::string title, std::string description, std::string cancelLabel, std::string confirmLabel,
              Base::Action<> cancelClick, Base::Action<> confirmClick, bool closedByHiderClick, bool skipIsConfirm,
              bool isSwapButtonColors) override;
    bool IsFreeFor(const Arguments&) const override { return !_isAsking; }
    void OnCloseTriggered() override;
    /// For developers who skip what takes long.
    void Skip();

protected:
    void OnAwake() override;
    void AttachListeners() override;
    void ClearOnDestroy(bool restart) override;

private:
    void OnClick(Ui::BaseButton& button);
    void Choose(bool isConfirmed);

    inline static Platform::Ref<ConfirmWindow> _current;
    Platform::Ref<Platform::Label> _description;
    /// To cancel, and the one that invites to be pressed; they change places when the colours are swapped.
    Platform::Ref<Ui::SimpleTextButton> _cancelBtn, _confirmBtn;
    bool _isAsking = false, _isSwapped = false, _skipIsConfirm = false;
    Base::Action<> _onCancelClick, _onConfirmClick;
};

class InternetAlertWindow final : public Ui::Window, public LoaderOf<OpenInternetAlertWindow> {
    COMPONENT(InternetAlertWindow)
public:
    void Load(Base::Action<> callback) override;

protected:
    void AttachListeners() override;

private:
    Platform::Ref<Platform::Label> _subtitle;
    Platform::Ref<Ui::SimpleTextButton> _okBtn;
};

} // namespace Quillmont::Game
