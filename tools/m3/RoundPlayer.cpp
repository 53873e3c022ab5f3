/*
 * Drives a round in steps of its own clock, and makes the moves in it. Callers alternate RunToRest
 * and TryMakeMove until the latter says that the round is over. Each time the round reports that
 * all is stable, its digest goes into `_digest`, which is how two rounds are compared. Choices and
 * touches draw on one generator, so the seed and the style settle what the player does.
 */
#include "m3/RoundPlayer.h"
#include "base/Text.h"
#include "engine/mechs/flow/TutorialMech.h"
#include "engine/rules/RoundDigest.h"

namespace Quillmont::M3Tool {

using namespace Match3;

namespace {
constexpr int STEP = 10;
}

RoundPlayer::RoundPlayer(LevelRound& round, std::uint64_t seed, EPlayStyle style)
    : _round(round), _random(seed), _style(style) {
    // One player in four touches the board about every 8 steps instead of every 30, and one in
    // four, drawn apart from that, uses far more boosts.
    if (_random.Range(0, 4) == 0) _stepsToTouch = 8;
    if (_random.Range(0, 4) == 0) _boostChance = 600;
    _round.listener = this;
    listeners.Join(_round);
}

// The round outlives the player and would otherwise call a listener that is gone.
RoundPlayer::~RoundPlayer() { _round.listener = nullptr; }

// The multiplication makes the order of the rests count, which a plain exclusive or would not.
void RoundPlayer::OnAllMechStabilized() { _digest = (_digest ^ GetRoundDigest(_round.Api())) * 0x9E3779B97F4A7C15u; }

void RoundPlayer::RunToRest() {
    constexpr int LONGEST = 10 * 60 * 1000, HASTY_TIME = 60 * 1000;
    for (int time = 0; time < LONGEST; time += STEP) {
        listeners.Update(STEP);
        if (!listeners.IsBoardOpen()) continue;
        if (_round.AreAllMechIsStable()) return;
        // Touches stop after a minute of the round's time, since endless new ones could keep the
        // board from coming to rest within the ten minutes.
        if (_style == EPlayStyle::Hasty && time < HASTY_TIME && _random.Range(0, _stepsToTouch) == 0) TouchSomething();
    }
    throw Base::Error("the round finds no rest; busy: " + ListBusyMechs(_round.Api()));
}

void RoundPlayer::RunToEndOfPlayback() {
    while (_round.IsReplayPlaybackMode()) listeners.Update(STEP);
    RunToRest();
}

// --- Touches without a plan; the round may refuse them

void RoundPlayer::TouchSomething() { _round.TryTriggerInputAction(ChooseTouch()); }

InputAction RoundPlayer::ChooseTouch() {
    using namespace InputActionId;
    constexpr std::array SELDOM = {HAMMER_BOOST, MAUL_BOOST, GLOVE_BOOST,  GLOVE_BOOST_FIRST_CELL,
                                   MEGA_BOOST,   ANY_KEY,    SKIP_TUTORIAL};
    const GridRect area = _round.Api().BoardArea();
    const GridCell pos = {area.row + _random.Range(0, area.rowCount), area.col + _random.Range(0, area.colCount)};
    InputAction touch{.id = NEARBY_POS,
                      .pos = pos,
                      .toPos = pos.GetAdjCell(GridDir::MAIN_4_DIRS[static_cast<std::size_t>(_random.Range(0, 4))])};
    // One draw decides the kind: 0 leaves, 1 to 9 skip, 10 to 199 trigger a boost tile, and the
    // next 60 values, or 600 for some players, pick from SELDOM. A draw of 205 gives 205 % 7 = 2,
    // the glove. The rest stay swaps of neighbours.
    const int chance = _random.Range(0, 1000);
    if (chance == 0) touch.id = EXIT;
    else if (chance < 10) touch.id = SKIP;
    else if (chance < 200) touch.id = BOOST_TILE_TRIGGER;
    else if (chance < 200 + _boostChance) touch.id = SELDOM[static_cast<std::size_t>(chance) % SELDOM.size()];
    return touch;
}

// --- Moves

bool RoundPlayer::TryMakeMove() {
    if (_style == EPlayStyle::Hasty && _random.Range(0, 10) == 0) TouchSomething();
    if (IsOver()) return false;
    // The touch above may have set the board moving. True sends the caller back to RunToRest
    // without a turn made.
    if (!_round.AreAllMechIsStable()) return true;
    if (const auto* tutorial = _round.FindMech<TutorialMech>(); tutorial && tutorial->IsActive()) {
        FollowTutorial(*tutorial);
        return true;
    }
    std::vector<TurnSearcher::TurnInfo> turns = _turnSearcher.Search(_round.Api());
    const std::size_t first = turns.empty() ? 0 : ChooseTurn(turns);
    // Starts at the chosen turn and goes round through the others when the round refuses it: with
    // 5 turns and a choice of 3, the order is 3, 4, 0, 1, 2.
    for (std::size_t i = 0; i < turns.size(); ++i)
        if (_round.TryTriggerInputAction(turns[(first + i) % turns.size()].ToInputAction())) return true;
    throw Base::Error("the round is not over and leaves no move");
}

std::size_t RoundPlayer::ChooseTurn(std::vector<TurnSearcher::TurnInfo>& turns) {
    if (_style != EPlayStyle::Thoughtful) return _random.Next() % turns.size();
    // Shuffled in place, so that the planner does not get the turns in the order of the search.
    // The index returned counts in the new order, which is why the caller's list itself is
    // changed.
    for (std::size_t i = turns.size(); i > 1; --i) std::swap(turns[i - 1], turns[_random.Next() % i]);
    _round.listener = nullptr; // what is only tried has not happened
    const std::size_t best = Planner(_round, _random).Choose(turns);
    // Has to be back before the chosen turn is played, or its rest would be absent from the
    // digest.
    _round.listener = this;
    return best;
}

void RoundPlayer::FollowTutorial(const TutorialMech& tutorial) {
    using namespace InputActionId;
    const TutorialMech::Step& step = *tutorial.PlayingStep();
    InputAction action{.id = SKIP_TUTORIAL};
    if (!step.NeedSpecialAction()) action.id = ANY_KEY;
    else if (step.swapMarkPoses.size() >= 2) action = {NEARBY_POS, step.swapMarkPoses[0], step.swapMarkPoses[1]};
    else if (!step.dblTapMarkPoses.empty()) action = {BOOST_TILE_TRIGGER, step.dblTapMarkPoses.back()};
    else if (!step.boostMarkPoses.empty()) action = {HAMMER_BOOST, step.boostMarkPoses.back()};
    // A refused action must not leave the tutorial waiting for good, so skipping it is the way
    // out.
    if (!_round.TryTriggerInputAction(action)) _round.TryTriggerInputAction({.id = SKIP_TUTORIAL});
}

// --- Results

std::string RoundPlayer::ResultText() const {
    if (!IsOver()) return "open";
    // The words stand in the order of the finish reasons' values; the reason may be read only
    // because the round is over.
    return std::array{"won", "lost", "quit"}[static_cast<std::size_t>(*listeners.FinishReason())];
}

std::string RoundPlayer::Report() const {
    std::string goals;
    for (const M3CountRelation& progress : _round.Api().GoalMech().RoundGoalProgress()) goals += " " + progress.Text();
    return Base::Format("result: {0}\ngoals:{1}\nmoves: {2}\ntime: {3}\ndigest: {4:X16}\nreplay: {5}\n", ResultText(),
                        goals, MoveCount(), _round.PassedTime(), _digest, _round.GetEncodedReplay());
}

} // namespace Quillmont::M3Tool
