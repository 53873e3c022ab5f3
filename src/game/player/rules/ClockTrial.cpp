/*
 * Keeps in the preferences since when the clock has been behind, and accepts such a time only a
 * day later.
 */
#include "game/player/rules/ClockTrial.h"
#include "core/util/TimeUtil.h"
#include "platform/files/Preferences.h"
#include <limits>

namespace Quillmont::Game {

using Platform::Preferences;

bool ClockTrial::MayJudgeBy(std::int64_t time, bool isBehind) const {
    if (!isBehind) {
        if (!Preferences::Has(_key)) return true;
        Preferences::Delete(_key);
        Preferences::Save();
        return true;
    }
    // Without a stored start the first look stores one and says no, as does a time before the
    // start. From 1000 on, 87400 is the first accepted.
    const int since = Preferences::GetInt(_key, std::numeric_limits<int>::max());
    if (time >= since) return time - since >= Core::TimeUtil::SECONDS_PER_DAY;
    Preferences::SetInt(_key, static_cast<int>(time));
    Preferences::Save();
    return false;
}

} // namespace Quillmont::Game
