#include "m3/RoundPlayer.h"
#include "base/Text.h"
#include "engine/mechs/moves/TurnMech.h"
#include "engine/rules/RoundDigest.h"

namespace Quillmont::M3Tool {

using namespace Match3;

RoundPlayer::RoundPlayer(LevelRound& round, std::uint64_t seed) : _round(round), _random(seed) {
    _round.listener = this;
    _listeners.Join(_round);
}

RoundPlayer::~RoundPlayer() { _round.listener = nullptr; }

void RoundPlayer::OnAllMechStabilized() { _digest = (_digest ^ GetRoundDigest(_round.Api())) * 0x9E3779B97F4A7C15u; }

void RoundPlayer::RunToRest(bool isHasty) {
    constexpr int STEP = 10, LONGEST = 10 * 60 * 1000, HASTY_TIME = 60 * 1000, STEPS_TO_TOUCH = 30;
    for (int time = 0; time < LONGEST; time += STEP) {
        _round.Update(STEP);
        AnswerTheViews(isHasty);
        if (_round.AreAllMechIsStable()) return;
        if (isHasty && time < HASTY_TIME && _random.Range(0, STEPS_TO_TOUCH) == 0) TouchSomething();
    }
    throw Base::Error("the round finds no rest");
}

void RoundPlayer::AnswerTheViews(bool isHasty) {
    if (_round.IsReplayPlaybackMode()) return;
    if (_listeners.AwaitsProlongAnswer()) {
        InputAction answer{.id = InputActionId::ANSWER_PROLONG};
        answer.accepted = isHasty && _random.Range(0, 3) == 0;
        if (answer.accepted)
            answer.boostTypes = {EStartAndFailBoostsType::Moves, EStartAndFailBoostsType::BombAndRocket,
                                 EStartAndFailBoostsType::ColorBomb};
        _round.TryTriggerInputAction(answer);
    }
    if (_listeners.AwaitsContinueCommand()) _round.TryTriggerInputAction({.id = InputActionId::CONTINUE_MAGIC_TIME});
    if (isHasty && _random.Range(0, 1000) == 0) _round.TryTriggerInputAction({.id = InputActionId::SKIP});
}

GridCell RoundPlayer::ChooseCell() {
    const GridRect area = _round.Api().BoardArea();
    return {area.row + _random.Range(0, area.rowCount), area.col + _random.Range(0, area.colCount)};
}

void RoundPlayer::TouchSomething() {
    const GridCell pos = ChooseCell();
    if (_random.Range(0, 4) == 0) _round.TryTriggerInputAction({.id = InputActionId::BOOST_TILE_TRIGGER, .pos = pos});
    else
        _round.TryTriggerInputAction(
            {.id = InputActionId::NEARBY_POS,
             .pos = pos,
             .toPos = pos.GetAdjCell(GridDir::MAIN_4_DIRS[static_cast<std::size_t>(_random.Range(0, 4))])});
}

void RoundPlayer::TryUseSomeBoost() {
    constexpr std::array BOOSTS = {InputActionId::HAMMER_BOOST, InputActionId::MAUL_BOOST, InputActionId::GLOVE_BOOST,
                                   InputActionId::MEGA_BOOST, InputActionId::EXIT};
    const int id = BOOSTS[static_cast<std::size_t>(_random.Range(0, _random.Range(0, 20) == 0 ? 5 : 4))];
    const GridCell pos = ChooseCell();
    _round.TryTriggerInputAction({.id = id, .pos = pos, .toPos = pos.RightCell()});
}

void RoundPlayer::RunToEndOfPlayback() {
    do RunToRest();
    while (_round.IsReplayPlaybackMode());
    _moveCount = _round.Api().TurnMech().TurnsCountBalance().CurrentCount();
}

bool RoundPlayer::TryMakeRandomMove() {
    if (IsOver()) return false;
    const auto found = _round.FindMech<TurnMech>()->FindAvailableTurns();
    std::vector<TurnSearcher::TurnInfo> turns(found.begin(), found.end());
    while (!turns.empty()) {
        const auto turn = turns.begin() + static_cast<std::ptrdiff_t>(_random.Next() % turns.size());
        if (_round.TryTriggerInputAction(turn->ToInputAction())) {
            ++_moveCount;
            return true;
        }
        turns.erase(turn); // a tutorial allows but one
    }
    return false;
}

std::string RoundPlayer::ResultText() const {
    if (!IsOver()) return "open";
    return std::array{"won", "lost", "quit"}[static_cast<std::size_t>(*_listeners.FinishReason())];
}

std::string RoundPlayer::Report() const {
    std::string goals;
    for (const M3CountRelation& progress : _round.Api().GoalMech().RoundGoalProgress()) goals += " " + progress.Text();
    return Base::Format("result: {0}\ngoals:{1}\nmoves: {2}\ntime: {3}\ndigest: {4:X16}\nreplay: {5}\n", ResultText(),
                        goals, _moveCount, _round.PassedTime(), _digest, _round.GetEncodedReplay());
}

} // namespace Quillmont::M3Tool
