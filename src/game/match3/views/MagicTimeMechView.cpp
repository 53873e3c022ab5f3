#include "game/match3/views/MagicTimeMechView.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {

extern const MechViewKind MAGIC_TIME_VIEW = MechViewKindOf<MagicTimeMechView>;

void MagicTimeMechView::PerformLoad() {
    ListenTo(_mech.listener, *this);
    if (_mech.Phase1IsStarted()) OnMagicTimePhase1Started();
}

void MagicTimeMechView::OnMagicTimePhase1Started() {
    Match3Screen::Get().OnMagicTimeStarted();
    // Once all that flies has arrived.
    ILevelHud::Get().ConditionPanel().PerformOnCompletionAnimsDone(Bind(this, [this] {
        ILevelHud::Get().ShowAllGoalCompleteOverlay(Bind(
            this, [this] { _mech.Api().InputMech().TryTriggerAction({.id = InputActionId::CONTINUE_MAGIC_TIME}); }));
    }));
}

MagicTimePrices MagicTimeMechView::GetPrices() { return ILevelGame::Get().Settings().magicTimePrices; }

} // namespace Quillmont::Game::M3
