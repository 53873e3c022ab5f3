/*
 * Answers the caller's onClose once when the window ends, and lets the OK button close it the way
 * the frame's close button does.
 */
#include "ui/framework/windows/PlainWindow.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(PlainWindow, Window) { type.Field("okButton", &PlainWindow::_okButton); }

void PlainWindow::Load(Action<> onClose) {
    OnceClosed([onClose](BaseWindow&) { onClose(); });
}

void PlainWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_okButton, Bind(this, &PlainWindow::OnCloseClick));
}

} // namespace Quillmont::Ui
