/*
 * Shows a title, a text and a single button that closes the window, after which the callback given
 * to Load runs.
 */
#include "game/offers/RestorePurchaseWindow.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(RestorePurchaseWindow, Ui::Window) {
    type.Field("pickupBtn", &RestorePurchaseWindow::_pickupBtn)
        .Field("description", &RestorePurchaseWindow::_description);
}

void RestorePurchaseWindow::Load(std::string title, std::string text, Base::Action<> callback) {
    // Tied to closing and not to the button, so the callback runs whichever way the window is
    // closed.
    OnceClosed([callback](Ui::BaseWindow&) { callback(); });
    Dummy().title->SetText(title);
    _description->SetText(text);
    _pickupBtn->SetText(Locale("restorePurchase.takeBtn"));
}

void RestorePurchaseWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_pickupBtn, Base::Bind(this, [this](Ui::BaseButton&) { Close(); }));
}

} // namespace Quillmont::Game
