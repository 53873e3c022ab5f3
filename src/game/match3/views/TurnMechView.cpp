/*
 * Passes the turn count to the condition panel unless updating is locked, and counts the spent
 * turns that match the last hint.
 */
#include "game/match3/views/TurnMechView.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {

extern const MechViewKind TURN_VIEW = MechViewKindOf<TurnMechView>;

void TurnMechView::PerformLoad() {
    ListenTo(_mech.listener, *this);
    // The listener hears of later changes; the panel needs the first number too.
    OnTurnCountChanged();
}

void TurnMechView::OnTurnCountChanged() {
    if (!_isUpdatingLocked) ILevelHud::Get().ConditionPanel().OnTurnCountChanged(_mech);
}

void TurnMechView::OnTurnSpend(const TurnAction& action) {
    if (action == LevelRoundView::Get().Hints().LastHintedTurnAction())
        ++Match3Screen::Get().Round().counts.hintedTurnCount;
    ILevelGame::Get().OnTurnSpend();
}

} // namespace Quillmont::Game::M3
