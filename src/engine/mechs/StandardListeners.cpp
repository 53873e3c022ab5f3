#include "engine/mechs/StandardListeners.h"

namespace Quillmont::Match3 {

void StandardListeners::Join(LevelRound& round) {
    round.FindMech<ShuffleMech>()->listener = this;
    round.FindMech<FailProlongMech>()->listener = this;
    round.FindMech<FinishMech>()->listener = this;
    auto& magicTime = *round.FindMech<MagicTimeMech>();
    magicTime.listener = this;
    _awaitsContinueCommand = magicTime.Phase1IsStarted(); // a level may be won before anybody listens
    round.AllowStartBonuses();
}

} // namespace Quillmont::Match3
