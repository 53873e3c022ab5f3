/*
 * Raises events as a tutorial mechanic moves through its steps and, while a step waits for a key,
 * turns a press into an ANY_KEY action.
 */
#include "game/match3/views/helpers/TutorialMechView.h"
#include "game/match3/screen/RoundInteractions.h"
#include "game/match3/views/MechViews.h"
#include "platform/input/Input.h"

namespace Quillmont::Game::M3 {

extern const MechViewKind TUTORIAL_VIEW = MechViewKindOf<TutorialMechView>;

void TutorialMechView::PerformLoad() {
    ListenTo(_mech.listener, *this);
    M3Juggler::Get().Add(*this);
}

void TutorialMechView::TrySkipAllMechSteps() {
    _mech.Api().InputMech().TryTriggerAction({.id = InputActionId::SKIP_TUTORIAL});
}

void TutorialMechView::UpdateM3() {
    // The flag is cleared just while tracking runs, so it lasts until the first update that would
    // listen, and that one is passed over.
    if (!_mech.AnyKeyTrackingInProgress() || std::exchange(_skipUpdateOnce, false)) return;
    if (!RoundInteractions::Get().M3RoundInteractionsAllowed()) return; // a window is open
    for (const InputEvent& event : Input::Events())
        if (event.kind == InputEvent::EKind::Down) {
            // Several presses in one frame give one action, so they cannot answer two steps.
            _mech.Api().InputMech().TryTriggerAction({.id = InputActionId::ANY_KEY});
            return;
        }
}

} // namespace Quillmont::Game::M3
