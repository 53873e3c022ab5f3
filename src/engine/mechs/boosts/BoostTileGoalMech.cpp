/*
 * Advances the goals that count used boost tiles and marks the cells where a jet would help them.
 * A goal's sub id is either the id of one boost mech or ANY_BOOST, and both the counting and the
 * marking serve the two cases.
 */
#include "engine/mechs/boosts/BoostTileGoalMech.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/boosts/BombMech.h"
#include "engine/mechs/boosts/JetMech.h"
#include "engine/mechs/boosts/LineMech.h"
#include "engine/mechs/flow/Goal.h"
#include "engine/mechs/shared/JetUtil.h"

namespace Quillmont::Match3 {

extern const MechKind BOOST_TILE_GOAL_MECH = MechKindOf<BoostTileGoalMech>;

namespace {

void ReadGoals(LegacyGoals& goals, const LevelBlock& block) {
    for (const Base::Json& goal : block.List("goals"))
        goals.Add(LevelBlock::ToInt(goal["cnt"]), LevelBlock::ToInt(goal["m"]), false);
}

constexpr BlockReader READERS[] = {{38, nullptr, ReadGoals}, {44, nullptr, ReadGoals}, {55, nullptr}};

} // namespace

extern const LevelDataKind BOOST_TILE_GOAL_DATA{nullptr, READERS};

// One used bomb is reported twice: once for a goal on bombs and once for a goal on any boost.
void BoostTileGoalMech::OnGoalActionDone(int boostMechId) {
    Api().GoalMech().TryIncrementGoalCount(*this, 1, boostMechId);
    Api().GoalMech().TryIncrementGoalCount(*this, 1, ANY_BOOST);
}

const M3CountRelation* BoostTileGoalMech::GetAccurateRoundGoalProgress(int goalSubId) const {
    const Goal* goal = Api().GoalMech().FindRoundGoal(*this, goalSubId);
    // The pointer leads into the goal itself, so it is good only while that goal exists.
    return goal ? &goal->progress : nullptr;
}

void BoostTileGoalMech::MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal& goal) {
    // A bomb goal gets past the first test only in the MechId::BOMB call, an ANY_BOOST goal in all
    // four. Without a mech there are no tiles to mark, but the generation search still runs.
    const auto mark = [&](int boostMechId, const BaseBoostTileMech* mech) {
        if (goal.SubId() != boostMechId && goal.SubId() != ANY_BOOST) return;
        if (mech)
            for (const Tile* tile : mech->Tiles())
                JetUtil::TryMarkHitCellsForVisibleTileHitReaction(marker, Api(), *tile, 1);
        JetUtil::MarkHitCellsForVisibleTileGenerationOrProbableSearch(marker, Api(), {boostMechId});
    };
    mark(MechId::LINE, Api().FindMech<LineMech>());
    mark(MechId::BOMB, Api().FindMech<BombMech>());
    mark(MechId::JET, Api().FindMech<JetMech>());
    mark(MechId::COLOR_BOMB, nullptr); // a hit does not use them
}

} // namespace Quillmont::Match3
