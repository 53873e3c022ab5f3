/*
 * Load fills the window with its texts and the coins and arranges for one of two actions to run on
 * closing, chosen by whether the leave button was pressed.
 */
#include "game/runner/RunnerCloseWindow.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Bind;

DECLARE_COMPONENT(RunnerCloseWindow, Ui::Window) {
    type.Field("description", &RunnerCloseWindow::_description)
        .Field("coins", &RunnerCloseWindow::_coins)
        .Field("stayButton", &RunnerCloseWindow::_stayButton)
        .Field("leaveButton", &RunnerCloseWindow::_leaveButton);
}

void RunnerCloseWindow::Load(int coins, Base::Action<> onStay, Base::Action<> onLeave) {
    SetClosedByHiderClick(false);
    _leaves = false;
    // The flag is read at closing time, so the leave button can still change the outcome after
    // Load.
    OnceClosed(Bind(this, [this, onStay, onLeave](BaseWindow&) { (_leaves ? onLeave : onStay)(); }));
    Dummy().title->SetText(Locale("runnerClose.title"));
    _description->SetText(Locale("runnerClose.description"));
    _coins->SetText(std::to_string(coins));
    _stayButton->SetText(Locale("runnerClose.playBtn"));
    _leaveButton->SetText(Locale("runnerClose.exitBtn"));
}

void RunnerCloseWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_leaveButton, Bind(this, [this](Ui::BaseButton&) {
        // Set before Close, because the closing handler picks its action by it.
        _leaves = true;
        Close();
    }));
}

} // namespace Quillmont::Game
