/*
 * Builds the two yes-or-no questions of the main screen from localized texts and opens them
 * through the shared confirm window.
 */
#include "game/shell/windows/HomeWindows.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/shell/windows/WindowText.h"

namespace Quillmont::Game {

// The trailing pair of true values lets a tap beside the window cancel and lets developers who
// skip confirm.
Ui::Window* OpenSkipQuestWindow(Base::Action<> cancelClick, Base::Action<> confirmClick, bool useQueue) {
    return OpenConfirmWindow({WindowText("skipQuest.title"), WindowText("skipQuest.description"),
                              WindowText("skipQuest.cancel"), WindowText("skipQuest.confirm"), std::move(cancelClick),
                              std::move(confirmClick), true, true},
                             useQueue);
}

// With the trailing flags left out the Question defaults hold, so skipping does not confirm here.
Ui::Window* OpenQuitWindow(Base::Action<> cancelClick, Base::Action<> confirmClick, bool useQueue) {
    Ui::Window* window =
        OpenConfirmWindow({WindowText("quit.title"), WindowText("quit.description"), WindowText("quit.cancel"),
                           WindowText("quit.confirm"), std::move(cancelClick), std::move(confirmClick)},
                          useQueue);
    // Raising needs the window's owner, so it must follow the opening.
    IWindowGame::Get().ToUpperLayer(window->Owner());
    return window;
}

} // namespace Quillmont::Game
