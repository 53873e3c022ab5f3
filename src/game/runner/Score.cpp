/*
 * Changes the score and tells the listeners of the new total.
 */
#include "game/runner/Score.h"
#include <algorithm>
#include <cstdlib>

namespace Quillmont::Runner {

void ScoreService::Submit(int value) {
    if (value < 1) Subtract(value);
    else Add(value);
}

void ScoreService::Add(int value) { _valueChanged(_score->Add(value)); }

void ScoreService::Subtract(int value) {
    const int current = _score->Value();
    if (current == 0) return;
    // Takes no more than there is: with 3 coins, -5 costs 3 and leaves 0.
    _valueChanged(_score->Add(-std::min(current, std::abs(value))));
}

void ScoreService::Set(int value) {
    _score->Set(value);
    _valueChanged(value);
}

void ScoreService::Reset() {
    _score->Reset();
    _valueChanged(0);
}

} // namespace Quillmont::Runner
