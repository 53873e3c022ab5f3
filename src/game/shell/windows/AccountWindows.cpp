/*
 * Opens the privacy policy window with its leading flag fixed at false, handing over both
 * callbacks.
 */
#include "game/shell/windows/AccountWindows.h"

namespace Quillmont::Game {

Ui::Window* OpenPrivacyPolicyWindow(Base::Action<> onClose, Base::Action<> onAcceptBtn, bool useQueue) {
    return PrivacyPolicyWindowEntry(false, std::move(onClose), std::move(onAcceptBtn), useQueue);
}

} // namespace Quillmont::Game
