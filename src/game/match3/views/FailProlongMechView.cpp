#include "game/match3/views/FailProlongMechView.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {

extern const MechViewKind FAIL_PROLONG_VIEW = MechViewKindOf<FailProlongMechView>;

void FailProlongMechView::OnProlongDecisionRequested() {
    // Never inside the call of the engine that asks.
    M3TimeLineScheduler::Get().AddAction(0.8f, [this] {
        _mech.Api().InputMech().TryTriggerAction({.id = InputActionId::ANSWER_PROLONG, .accepted = false});
    });
}

} // namespace Quillmont::Game::M3
