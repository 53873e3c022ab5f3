/*
 * Fills in the windows that tell or ask the player something, and passes the answer back. What a
 * caller gives to Load is kept until a click, a close or a skip leads to one of the caller's
 * callbacks. An alert gathers the callbacks of callers with equal texts, while a question holds
 * one pair and gives it up at the first choice. ClearOnDestroy forgets both, which makes the
 * window free for other words.
 */
#include "game/ui/windows/AlertWindows.h"
#include "game/shell/Skipper.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;

DECLARE_COMPONENT(AlertWindow, Ui::Window) {
    type.Field("description", &AlertWindow::_description)
        .Field("okBtn", &AlertWindow::_okBtn)
        .Field("picture", &AlertWindow::_picture);
}

// May run again on a window in use, when IsFreeFor lets a caller with the same title and text
// join. The click and close callbacks then add up, while the button label and the closing flags of
// the last caller win.
void AlertWindow::Load(std::string title, std::string description, std::string okLabel, Action<> okClick,
                       Picture sprite, bool closeByHiderClick, Action<> onClose, bool closeByTriggered) {
    _said.emplace(title, description);
    _onOkClick.push_back(std::move(okClick));
    SetClosedByHiderClick(closeByHiderClick);
    SetClosedByTriggered(closeByTriggered);
    Dummy().title->SetText(title);
    if (Dummy().closeButton) Dummy().closeButton->Owner().SetActive(closeByTriggered);
    if (!description.empty()) _description->SetText(description);
    _okBtn->SetText(okLabel);
    if (sprite) {
        _picture->Owner().SetActive(true);
        _picture->SetSprite(std::move(sprite));
    }
    OnceClosed([onClose](Ui::BaseWindow&) { onClose(); });
}

bool AlertWindow::IsFreeFor(const Arguments& args) const {
    return !_said || (_said->first == std::get<0>(args) && _said->second == std::get<1>(args));
}

void AlertWindow::ClearOnDestroy(bool restart) {
    Window::ClearOnDestroy(restart);
    _said.reset();
    _onOkClick.clear();
}

void AlertWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_okBtn, Bind(this, &AlertWindow::OnClick_OkBtn));
}

void AlertWindow::OnClick_OkBtn(Ui::BaseButton&) {
    // Copied first, because closing may lead to ClearOnDestroy, which empties the list, and a
    // callback may load this window again and add to it. With ShowAfterClose the list stays, so
    // the next click runs the same callbacks again.
    const std::vector<Action<>> clicks = _onOkClick;
    if (!ShowAfterClose) Close();
    for (const Action<>& click : clicks) Platform::Loop::Guard("click on an alert", click);
}

DECLARE_COMPONENT(ConfirmWindow, Ui::Window) {
    type.Field("description", &ConfirmWindow::_description)
        .Field("cancelBtn", &ConfirmWindow::_cancelBtn)
        .Field("confirmBtn", &ConfirmWindow::_confirmBtn);
}

void ConfirmWindow::OnAwake() {
    Window::OnAwake();
    OnOpening.Add(Bind(this, [this](Ui::BaseWindow&) { _current = this; }));
    OnClosing.Add(Bind(this, [this](Ui::BaseWindow&) {
        // A newer question may have taken the place meanwhile, and it must stay there.
        if (_current.TryGet() == this) _current = nullptr;
    }));
}

void ConfirmWindow::Load(std::string title, std::string description, std::string cancelLabel, std::string confirmLabel,
                         Action<> cancelClick, Action<> confirmClick, bool closedByHiderClick, bool skipIsConfirm,
                         bool isSwapButtonColors) {
    _isAsking = true;
    SetClosedByHiderClick(closedByHiderClick);
    _onCancelClick = std::move(cancelClick);
    _onConfirmClick = std::move(confirmClick);
    _skipIsConfirm = skipIsConfirm;
    _isSwapped = isSwapButtonColors;
    Dummy().title->SetText(title);
    _description->SetText(description);
    // Swapping exchanges the roles of the two buttons. When swapped, _confirmBtn bears the cancel
    // label, and OnClick reads a press on it as true != true, which is false and so cancels. The
    // button that cancels is put first either way.
    Ui::SimpleTextButton& cancel = _isSwapped ? *_confirmBtn : *_cancelBtn;
    Ui::SimpleTextButton& confirm = _isSwapped ? *_cancelBtn : *_confirmBtn;
    cancel.SetText(cancelLabel);
    confirm.SetText(confirmLabel);
    cancel.GetTransform().SetAsFirst();
}

void ConfirmWindow::ClearOnDestroy(bool restart) {
    Window::ClearOnDestroy(restart);
    Skipper::RemoveSkipHandler(Bind(this, &ConfirmWindow::Skip), Skipper::SkipHandlerTagType::WidgetSkip);
    _isAsking = false;
    _onCancelClick = _onConfirmClick = nullptr;
}

void ConfirmWindow::AttachListeners() {
    Window::AttachListeners();
    for (const auto& button : {_cancelBtn, _confirmBtn}) ListenTo(*button, Bind(this, &ConfirmWindow::OnClick));
    Skipper::AddSkipHandler(Bind(this, &ConfirmWindow::Skip), Skipper::SkipHandlerTagType::WidgetSkip);
}

void ConfirmWindow::OnClick(Ui::BaseButton& button) { Choose((&button == _confirmBtn.TryGet()) != _isSwapped); }

void ConfirmWindow::OnCloseTriggered() { Choose(false); }

void ConfirmWindow::Skip() { Choose(_skipIsConfirm); }

/// Only the first choice counts.
void ConfirmWindow::Choose(bool isConfirmed) {
    // Both are taken out before Close, so that ClearOnDestroy can't lose the chosen one and a
    // second click or skip during the closing finds neither.
    const Action<> cancel = std::exchange(_onCancelClick, nullptr), confirm = std::exchange(_onConfirmClick, nullptr);
    Close();
    (isConfirmed ? confirm : cancel)();
}

DECLARE_COMPONENT(InternetAlertWindow, Ui::Window) {
    type.Field("subtitle", &InternetAlertWindow::_subtitle).Field("okBtn", &InternetAlertWindow::_okBtn);
}

void InternetAlertWindow::Load(Action<> callback) {
    Dummy().title->SetText(Locale("internetAlert.title"));
    _subtitle->SetText(Locale("internetAlert.subtitle"));
    _okBtn->SetText(Locale("internetAlert.downloadBtn"));
    OnceClosed([callback](Ui::BaseWindow&) { callback(); });
}

void InternetAlertWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_okBtn, Bind(this, &InternetAlertWindow::OnCloseClick));
}

} // namespace Quillmont::Game
