#include "engine/mechs/StandardListeners.h"

namespace Quillmont::Match3 {

void StandardListeners::Join(LevelRound& round) {
    round.FindMech<ShuffleMech>()->listener = this;
    round.AllowStartBonuses();
}

} // namespace Quillmont::Match3
