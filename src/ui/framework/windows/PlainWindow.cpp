#include "ui/framework/windows/PlainWindow.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(PlainWindow, Window) { type.Field("okButton", &PlainWindow::_okButton); }

void PlainWindow::Load(std::string_view name, Action<> onClose) {
    Dummy().title->SetText(name);
    OnceClosed([onClose](BaseWindow&) { onClose(); });
}

void PlainWindow::AttachListeners() {
    Window::AttachListeners();
    _okButton->AddClickListener(Bind(this, &PlainWindow::OnCloseClick));
}

void PlainWindow::DetachListeners() {
    Window::DetachListeners();
    _okButton->RemoveClickListener(Bind(this, &PlainWindow::OnCloseClick));
}

} // namespace Quillmont::Ui
