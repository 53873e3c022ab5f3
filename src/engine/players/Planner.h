#pragma once
#include "base/Random.h"
#include "engine/mechs/moves/TurnSearcher.h"
#include "engine/rules/LevelRound.h"

namespace Quillmont::Match3 {

/// Thinks as people do: looks at a few of the moves, tries each in a copy of the round with other luck to come, and
/// likes those best that bring the goals on or leave boosts behind.
class Planner {
public:
    Planner(LevelRound& round, Base::Random& random) : _round(round), _random(random) {}

    /// The place of the best one among `turns`, of which the first few are looked at. The round is as before.
    std::size_t Choose(const std::vector<TurnSearcher::TurnInfo>& turns);

private:
    /// How much the goals and the boosts on the board are worth; 1 is a whole goal.
    double Worth() const;
    double GoalWorth() const;
    double BoostWorth() const;
    void RunToRest();

    LevelRound& _round;
    Base::Random& _random;
};

} // namespace Quillmont::Match3
