/*
 * Asks a callback for the seconds left on each frame, shows changes and acts at zero once the
 * window is open and unlocked: it closes, or keeps the given buttons locked.
 */
#include "ui/framework/windows/TimedWindow.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(TimedWindow, Window) {}

void TimedWindow::EndWith(SecondsLeft left, std::vector<Ref<BaseButton>> buttons) {
    _left = std::move(left);
    _endingButtons = std::move(buttons);
    _shown.reset();
    WantFrames(true);
}

void TimedWindow::OnFrame() {
    if (!_left) return;
    const std::int64_t left = std::max<std::int64_t>(_left(), 0);
    // EndWith empties _shown, so the first frame shows its value; -3 counts as 0 and is shown
    // once.
    if (std::exchange(_shown, left) != left) ShowSecondsLeft(left);
    if (left > 0 || Locked() || State() != WindowState::Open) return;
    if (_endingButtons.empty()) return Close();
    for (const auto& button : _endingButtons)
        if (button) button->Lock(); // whoever comes back from a film may have unlocked them
}

void TimedWindow::ClearOnDestroy(bool restart) {
    _left = nullptr;
    for (const auto& button : std::exchange(_endingButtons, {}))
        if (button) button->Unlock();
    Window::ClearOnDestroy(restart);
}

} // namespace Quillmont::Ui
