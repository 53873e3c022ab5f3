/*
 * Asks the player to accept the privacy policy and reports the answer to the caller. Load sets the
 * texts and takes both callbacks, and AttachListeners ties the buttons to their handlers.
 * Accepting marks the player, if there is one, then runs the caller's callback and closes the
 * window, while the other button only opens the policy.
 */
#include "game/app/loading/PrivacyPolicyWindow.h"
#include "game/player/Player.h"
#include "game/services/support/GameFeedback.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Bind;

DECLARE_COMPONENT(PrivacyPolicyWindow, Ui::Window) {
    type.Field("description", &PrivacyPolicyWindow::_description)
        .Field("privacyPolicyBtn", &PrivacyPolicyWindow::_privacyPolicyBtn)
        .Field("acceptBtn", &PrivacyPolicyWindow::_acceptBtn);
}

void PrivacyPolicyWindow::Load(bool closeByHider, Base::Action<> onClose, Base::Action<> onAcceptBtn) {
    SetClosedByHiderClick(closeByHider);
    Dummy().title->SetText("Maple Grove");
    Dummy().closeButton->Owner().SetActive(false);
    _description->SetText(Locale("privacyPolicy.description"));
    _privacyPolicyBtn->SetText(Locale("privacyPolicy.privacyButtonLabel"));
    _acceptBtn->SetText(Locale("privacyPolicy.acceptLabel"));
    _onAcceptBtn = std::move(onAcceptBtn);
    // This runs on closing for whatever reason, so after an accept the caller gets onAcceptBtn
    // first and onClose later.
    OnceClosed([onClose](Ui::BaseWindow&) { onClose(); });
}

void PrivacyPolicyWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_acceptBtn, Bind(this, &PrivacyPolicyWindow::OnAccept));
    ListenTo(*_privacyPolicyBtn, &PrivacyPolicyWindow::OnRead);
}

void PrivacyPolicyWindow::OnAccept(Ui::BaseButton&) {
    if (Player* player = Player::TryGet()) player->SetPrivacyPolicyAccept();
    // The call runs on a copy, so _onAcceptBtn may be cleared or replaced during it without
    // destroying the function that is running.
    const Base::Action<> onAccept = _onAcceptBtn;
    onAccept();
    Close();
}

void PrivacyPolicyWindow::OnRead(Ui::BaseButton&) { GameFeedback::OpenPrivacyPolicy(); }

void PrivacyPolicyWindow::ClearOnDestroy(bool restart) {
    Window::ClearOnDestroy(restart);
    _onAcceptBtn = nullptr;
}

} // namespace Quillmont::Game
