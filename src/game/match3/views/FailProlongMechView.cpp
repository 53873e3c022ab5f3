/*
 * Lets the player decide whether a round that is out of turns goes on. The engine's request opens
 * a window after a short delay, and the answer returns to the engine as an input action. _isAsked
 * marks the question as open through all these steps, so late callbacks do nothing.
 */
#include "game/match3/views/FailProlongMechView.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/RoundInteractions.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/helpers/StartAndFailBoostsView.h"

namespace Quillmont::Game::M3 {

extern const MechViewKind FAIL_PROLONG_VIEW = MechViewKindOf<FailProlongMechView>;

void FailProlongMechView::OnFailBoostSpawn(BoardCell& cell, Tile& boostTile) {
    StartAndFailBoostsView::OnBoostSpawn(cell, boostTile);
}

void FailProlongMechView::OnProlongDecisionRequested() {
    constexpr float TIME_TO_SEE_IT = 0.8f;
    ILevelHud::Get().BoostPanel().DropChoice();
    _isAsked = true;
    M3TimeLineScheduler::Get().AddAction(TIME_TO_SEE_IT, [this] { OpenWindow(); });
}

void FailProlongMechView::OpenWindow() {
    // A replay may have answered, or the player may be leaving.
    if (!_isAsked || !RoundInteractions::Get().M3RoundPlayingInProgress()) return;
    ILevelGame::Get().OpenOutOfTurnsWindow(_mech.FailCount(),
                                           Bind(this, &FailProlongMechView::OnOutTurnsWindowDecisionDone));
}

// Runs both on the engine's decision and on clearing. The flag drops before the window closes, so
// a second call does nothing and an answer that came during closing would be ignored.
void FailProlongMechView::EndOffer() {
    if (std::exchange(_isAsked, false)) ILevelGame::Get().CloseOutOfTurnsWindow();
}

void FailProlongMechView::OnOutTurnsWindowDecisionDone(std::optional<OutOfTurnsBoosts> boosts) {
    if (!_isAsked) return;
    // No value means a refusal; a value with no boosts chosen would still count as accepted.
    InputAction answer{.id = InputActionId::ANSWER_PROLONG, .accepted = boosts.has_value()};
    if (boosts) answer.boostTypes = *std::move(boosts);
    _mech.Api().InputMech().TryTriggerAction(answer);
}

} // namespace Quillmont::Game::M3
