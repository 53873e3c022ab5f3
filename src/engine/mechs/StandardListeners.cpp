/*
 * Connects the listeners to a loaded round and then plays the absent screen. Join must come before
 * Update, which moves the round on, counts down the opening time and sends the answers that the
 * callbacks have asked for through flags.
 */
#include "engine/mechs/StandardListeners.h"

namespace Quillmont::Match3 {
namespace {

/// The screen shows a board of several pages from the last to the first before it opens it.
int GetOpeningTime(const LevelRound& round) {
    constexpr int PAGE_TIME = 3000, SHORT_TIME = 1000, WATER_TIME = 2000;
    const auto pageCount = static_cast<int>(round.FindMech<IProgressionMech>()->Pages().size());
    // Three pages take 9000 milliseconds, with or without water.
    if (pageCount > 1) return PAGE_TIME * pageCount;
    return round.HasMech(MechId::WATER) ? WATER_TIME : SHORT_TIME;
}

} // namespace

void StandardListeners::Join(LevelRound& round) {
    _round = &round;
    _openingTime = GetOpeningTime(round);
    round.FindMech<ShuffleMech>()->listener = this;
    round.FindMech<FailProlongMech>()->listener = this;
    round.FindMech<FinishMech>()->listener = this;
    auto& magicTime = *round.FindMech<MagicTimeMech>();
    magicTime.listener = this;
    _awaitsContinueCommand = magicTime.Phase1IsStarted(); // a level may be won before anybody listens
}

void StandardListeners::Update(int deltaTime) {
    _round->Update(deltaTime);
    // Once the board is open the countdown is skipped, so the start bonuses are allowed only once.
    // From 1000 in steps of 400 that is the third update.
    if (!IsBoardOpen() && (_openingTime -= deltaTime) <= 0) _round->AllowStartBonuses();
    if (_round->IsReplayPlaybackMode()) return;
    if (_awaitsProlongAnswer) AnswerOffer();
    // The flag is cleared before the command is sent, so a request raised meanwhile is kept.
    if (std::exchange(_awaitsContinueCommand, false))
        _round->TryTriggerInputAction({.id = InputActionId::CONTINUE_MAGIC_TIME});
}

void StandardListeners::AnswerOffer() {
    InputAction answer{.id = InputActionId::ANSWER_PROLONG};
    if (!takenOffers.empty()) {
        answer.accepted = true;
        answer.boostTypes = std::move(takenOffers.front());
        takenOffers.pop_front();
    }
    _round->TryTriggerInputAction(answer);
}

} // namespace Quillmont::Match3
