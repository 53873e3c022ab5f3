/*
 * Lays the coins of the level on the board, takes each one off at its first real hit and counts it
 * for the goal. TryPostLoad accepts a level only if it has a main goal and no more than one round
 * goal.
 */
#include "engine/mechs/tiles/CoinMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/mechs/tiles/CoinLevelMech.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Match3 {

extern const MechKind COIN_MECH = MechKindOf<CoinMech>;

void CoinMech::Load(Level& level) {
    const auto& data = level.GetMech<CoinLevelMech>();
    _stock.Load(_stock.NO_LIMIT, data.maxCoinsOnBoard);
    for (const GridCell pos : data.coinPoses) Api().LoadTileInCell(CreateTile(), pos);
}

int CoinMech::TryPostLoad(Level&) {
    _goal.PostLoad();
    if (!MainGoal()) return LevelLoadingResultCode::COIN_GOAL_NOT_FOUND;
    if (Api().GoalMech().RoundGoalProgress().size() > 1) return LevelLoadingResultCode::COIN_GOAL_CONFLICTS_WITH_OTHERS;
    _stock.PostLoad();
    return LevelLoadingResultCode::OK;
}

void CoinMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    // A hypothetical hit must change nothing: neither the count, the view nor the goal.
    if (hit.IsHypo()) return;
    ++_harvestedCoinCount;
    if (listener) listener->OnCoinHarvested(tile);
    KillTile(tile, M3Diff::DEFAULT_TILE_BLOW_TIME);
    _goal.AddOne();
}

/// The last turn may still bring some in.
void CoinMech::OnTurnSpend() {
    // The goal exists here, as TryPostLoad refuses levels without one.
    if (Api().TurnMech().TurnsCountBalance().IsComplete())
        Api().SheduleUntilStabilisedAction([goal = MainGoal()] { goal->SetCollectionComplete(); });
}

} // namespace Quillmont::Match3
