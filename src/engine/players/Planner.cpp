#include "engine/players/Planner.h"
#include "engine/mechs/flow/GoalMech.h"
#include "engine/mechs/flow/ProgressionMech.h"
#include "engine/rules/RoundState.h"

namespace Quillmont::Match3 {

namespace {

constexpr int TRIES = 4;      ///< moves that somebody looks at before choosing
constexpr int MOST_LUCK = 50; ///< numbers of the generator to pass over before a try
constexpr double WON = 100;

/// What a boost tile on the board is worth, as a share of a move of average use.
double BoostValue(int mechId) {
    switch (mechId) {
    case MechId::COLOR_BOMB:
        return 1.5;
    case MechId::BOMB:
        return 0.8;
    case MechId::JET:
        return 0.6;
    default:
        return 0.5;
    }
}

} // namespace

std::size_t Planner::Choose(const std::vector<TurnSearcher::TurnInfo>& turns) {
    if (turns.size() < 2) return 0;
    const M3CountRelation moves = _round.Api().TurnMech().TurnsCountBalance();
    const bool isLast = moves.TotalCount() - moves.CurrentCount() < 2;
    const std::unique_ptr<RoundState> state = _round.SaveState();
    std::size_t best = 0;
    double bestWorth = -WON;
    int tries = 0;
    for (std::size_t i = 0; i < turns.size() && tries < TRIES; ++i) {
        for (int skipped = _random.Range(1, MOST_LUCK); skipped > 0; --skipped) _round.Api().Random().GetValue();
        if (isLast) _round.Api().TurnMech().AddExtraAvailableTurns(1); // there is no way back from the end of a round
        if (_round.TryTriggerInputAction(turns[i].ToInputAction())) {
            ++tries;
            RunToRest();
            const double worth = Worth();
            if (worth > bestWorth) {
                bestWorth = worth;
                best = i;
            }
        }
        _round.LoadState(*state);
    }
    return best;
}

void Planner::RunToRest() {
    constexpr int STEP = 10, LONGEST = 60 * 1000;
    for (int time = 0; time < LONGEST; time += STEP) {
        _round.Update(STEP);
        if (_round.AreAllMechIsStable()) return;
    }
}

double Planner::Worth() const {
    const IGoalMech& goals = _round.Api().GoalMech();
    if (goals.TestAllRoundGoalsCompleted()) return WON;
    constexpr int FEWEST = 8, MOST = 30;
    constexpr double PLANNING = 0.4;
    const int moveCount = std::clamp(_round.Api().TurnMech().TurnsCountBalance().TotalCount(), FEWEST, MOST);
    const double moveWorth = static_cast<double>(goals.RoundGoalProgress().size()) / moveCount;
    return GoalWorth() + PLANNING * moveWorth * BoostWorth();
}

/// Half of it counts what is collected, half what has been done to things that take several hits. Keys and ducks are
/// worth more the nearer they are to where they go.
double Planner::GoalWorth() const {
    double worth = 0;
    for (Goal* goal : _round.FindMech<GoalMech>()->RoundGoals()) {
        if (goal->IsComplete()) {
            worth += 1;
            continue;
        }
        const double collected = std::min(1.0, static_cast<double>(goal->progress.Ratio()));
        const auto* exact = goal->ProviderMech().GetAccurateRoundGoalProgress(goal->SubId());
        worth += (collected + (exact ? std::min(1.0, static_cast<double>(exact->Ratio())) : collected)) / 2;

        const int mechId = goal->ProviderMechId();
        if (mechId != MechId::KEY && mechId != MechId::DUCK) continue;
        constexpr double WAY_WORTH = 0.7;
        const GridRect page = _round.Api().ProgressionMech().CurrentPageArea();
        double way = 0;
        for (Tile* tile : _round.Api().BoardTiles()) {
            if (tile->ParentMechId() != mechId || !tile->fixedCell || !tile->fixedCell->IsOnActivePage()) continue;
            const double depth = static_cast<double>(tile->fixedCell->Pos().row - page.row) / page.rowCount;
            way += std::clamp(mechId == MechId::KEY ? depth : 1 - depth, 0.0, 1.0);
        }
        worth += WAY_WORTH * way / std::max(1, goal->progress.TotalCount());
    }
    return worth;
}

/// Two boosts are as good as many: more are seldom all used.
double Planner::BoostWorth() const {
    std::vector<double> values;
    for (Tile* tile : _round.Api().BoardTiles())
        if (tile->BoostMech() && tile->fixedCell && tile->fixedCell->IsUnhidden())
            values.push_back(BoostValue(tile->ParentMechId()));
    std::ranges::sort(values, std::greater());
    constexpr double LATER = 0.3;
    double worth = 0;
    for (std::size_t i = 0; i < std::min<std::size_t>(values.size(), 4); ++i) worth += values[i] * (i < 2 ? 1 : LATER);
    return worth;
}

} // namespace Quillmont::Match3
