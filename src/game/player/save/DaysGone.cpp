#include "game/player/save/DaysGone.h"
#include <algorithm>

namespace Quillmont::Game::Save {

void CountDaysGone(PlayerData& data, std::int64_t now) {
    constexpr std::int64_t DAY = 24 * 60 * 60 * 1000;
    // A clock that was set back tells of no absence.
    if (data.lastTimeSeen > 0)
        data.daysGone = static_cast<int>(std::max<std::int64_t>(0, now - data.lastTimeSeen) / DAY);
    data.lastTimeSeen = now;
}

} // namespace Quillmont::Game::Save
