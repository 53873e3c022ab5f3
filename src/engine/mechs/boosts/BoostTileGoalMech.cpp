#include "engine/mechs/boosts/BoostTileGoalMech.h"

namespace Quillmont::Match3 {

void BoostTileGoalMech::OnGoalActionDone(int boostMechId) {
    Api().GoalMech().TryIncrementGoalCount(*this, 1, boostMechId);
    Api().GoalMech().TryIncrementGoalCount(*this, 1, ANY_BOOST);
}

const M3CountRelation* BoostTileGoalMech::GetAccurateRoundGoalProgress(int) const { return nullptr; }
void BoostTileGoalMech::MarkJetHitCellsForOwnGoals(IJetHitCellMarker&, Goal&) {}

} // namespace Quillmont::Match3
