/*
 * Writes a number of seconds as its largest unit and the next smaller one, with unit names from
 * the locale library.
 */
#include "game/ui/TimeText.h"
#include "base/Text.h"
#include "core/util/TimeUtil.h"
#include "game/player/library/LocaleLibrary.h"

namespace Quillmont::Game {

std::string SecondsToTimeString(std::int64_t seconds) {
    using Core::TimeUtil;
    const auto part = [](std::int64_t count, const std::string& unit) { return std::to_string(count) + unit; };
    const std::string& day = LocaleLibrary::Text("shared.time.days");
    const std::string& hour = LocaleLibrary::Text("shared.time.hours");
    const std::string& minute = LocaleLibrary::Text("shared.time.minutes");
    const std::string& second = LocaleLibrary::Text("shared.time.seconds");
    // Both are totals, not remainders: 223200 seconds give 62 hours, and the branch for days makes
    // "2d 14h" of them.
    const std::int64_t minutes = seconds / TimeUtil::SECONDS_PER_MINUTE, hours = seconds / TimeUtil::SECONDS_PER_HOUR;
    if (seconds >= TimeUtil::SECONDS_PER_DAY)
        return Base::Format("{0} {1}", part(seconds / TimeUtil::SECONDS_PER_DAY, day),
                            part(hours % TimeUtil::HOURS_PER_DAY, hour));
    // The second part is written even when it is zero, so 3600 seconds give one hour and 0
    // minutes.
    if (hours > 0)
        return Base::Format("{0} {1}", part(hours, hour), part(minutes % TimeUtil::MINUTES_PER_HOUR, minute));
    if (minutes > 0)
        return Base::Format("{0} {1}", part(minutes, minute), part(seconds % TimeUtil::SECONDS_PER_MINUTE, second));
    // Negative input ends here as well and keeps its sign.
    return part(seconds, second);
}

} // namespace Quillmont::Game
