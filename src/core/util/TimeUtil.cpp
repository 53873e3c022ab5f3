/*
 * Converts between epoch timestamps, calendar fields and display text. A DateTime carries no time
 * zone: its fields are split and joined as if they were UTC, and local time is made by shifting
 * the milliseconds first. A local DateTime turned back into a timestamp therefore keeps that
 * shift. Timestamps count seconds unless a name or flag says milliseconds.
 */
#include "core/util/TimeUtil.h"
#include "base/Text.h"
#include "platform/loop/Time.h"
#include <chrono>

namespace Quillmont::Core {
namespace {

constexpr int MILLISECONDS = 1000;
constexpr int FIRST_HOUR_OF_DAY = 11, FIRST_HOUR_OF_NIGHT = 22;

// Asks for the offset at the given moment rather than now, so a date across a clock change can get
// its own. An offset of 7200 s adds 7,200,000 ms.
std::int64_t ToLocal(std::int64_t utcMilliseconds) {
    return utcMilliseconds + std::int64_t(Platform::Time::UtcOffsetSeconds(utcMilliseconds)) * MILLISECONDS;
}

// Offers the format {0} for the year up to {5} for the seconds. The parts after the year are
// padded, so "{0}-{1}-{2}" gives 2024-03-05.
std::string Fill(std::string_view format, const DateTime& time) {
    const auto two = [](int number) { return Base::Format("{0:D2}", number); };
    return Base::Format(format, time.year, two(time.month), two(time.day), two(time.hour), two(time.minute),
                        two(time.second));
}

} // namespace

DateTime DateTime::FromMilliseconds(std::int64_t milliseconds) {
    using namespace std::chrono;
    const sys_time<std::chrono::milliseconds> time{std::chrono::milliseconds(milliseconds)};
    // Rounds down even before 1970: -1 ms falls on 31 December 1969 at 23:59:59.999, where cutting
    // toward zero would give a negative clock.
    const auto midnight = floor<days>(time);
    const year_month_day date(midnight);
    const hh_mm_ss clock(time - midnight);
    return {static_cast<int>(date.year()),
            static_cast<int>(static_cast<unsigned>(date.month())),
            static_cast<int>(static_cast<unsigned>(date.day())),
            static_cast<int>(clock.hours().count()),
            static_cast<int>(clock.minutes().count()),
            static_cast<int>(clock.seconds().count()),
            static_cast<int>(clock.subseconds().count())};
}

std::int64_t DateTime::ToMilliseconds() const {
    using namespace std::chrono;
    const sys_days date(std::chrono::year(year) / month / day);
    // The clock parts are simply added, so an hour of 25 carries over to 1 o'clock on the next
    // day.
    const auto time = date + hours(hour) + minutes(minute) + seconds(second) + std::chrono::milliseconds(millisecond);
    return duration_cast<std::chrono::milliseconds>(time.time_since_epoch()).count();
}

DateTime TimeUtil::UtcNow() { return DateTime::FromMilliseconds(Platform::Time::UtcMilliseconds()); }
DateTime TimeUtil::Local() { return DateTime::FromMilliseconds(ToLocal(Platform::Time::UtcMilliseconds())); }

DateTime TimeUtil::GetUtcDateTime(double seconds) {
    // Multiplied before the cast, so fractions survive down to the millisecond: 1.5 gives 1500.
    return DateTime::FromMilliseconds(static_cast<std::int64_t>(seconds * MILLISECONDS));
}

DateTime TimeUtil::TimestampToDateTime(double seconds) {
    return DateTime::FromMilliseconds(ToLocal(static_cast<std::int64_t>(seconds * MILLISECONDS)));
}

DateTime TimeUtil::FromSecondsTimeStamp(const DateTime& utc, std::int64_t seconds) {
    // The seconds are added before the shift, so the offset is the one for the resulting moment.
    return DateTime::FromMilliseconds(ToLocal(utc.ToMilliseconds() + seconds * MILLISECONDS));
}

std::int64_t TimeUtil::GetTimestamp() { return Platform::Time::UtcMilliseconds() / MILLISECONDS; }
std::int64_t TimeUtil::GetTimestamp(const DateTime& time) { return time.ToMilliseconds() / MILLISECONDS; }
std::int64_t TimeUtil::GetTimestampInMilliseconds() { return Platform::Time::UtcMilliseconds(); }
// Reads local fields as if they were UTC: two hours ahead of UTC, the result is 7200 above
// GetTimestamp().
std::int64_t TimeUtil::GetLocalTimestamp() { return GetTimestamp(Local()); }

// Compares local days. Two hours ahead of UTC, 21:30 and 22:30 UTC on one date are 23:30 and
// 00:30, so they count as different days.
bool TimeUtil::IsSameDay(std::int64_t timestamp1, std::int64_t timestamp2) {
    const DateTime a = TimestampToDateTime(static_cast<double>(timestamp1));
    const DateTime b = TimestampToDateTime(static_cast<double>(timestamp2));
    return a.year == b.year && a.month == b.month && a.day == b.day;
}

std::string TimeUtil::SecondsToTime(std::int64_t seconds, bool showDays, bool showHours, bool showMinutes,
                                    bool showSeconds) {
    std::string text;
    const auto add = [&text](bool isShown, std::int64_t part) {
        if (!isShown) return;
        if (!text.empty()) text += ':';
        text += Base::Format("{0:00}", part);
    };
    add(showDays, seconds / SECONDS_PER_DAY);
    // Each part is the remainder below the next larger unit, whether or not that unit is shown:
    // 90,061 seconds give "01:01:01:01" with all parts and "01:01:01" without days.
    add(showHours, seconds / SECONDS_PER_HOUR % HOURS_PER_DAY);
    add(showMinutes, seconds / SECONDS_PER_MINUTE % MINUTES_PER_HOUR);
    add(showSeconds, seconds % SECONDS_PER_MINUTE);
    return text;
}

// Goes from days down to seconds, taking each part out of the remainder. With zeros off and a
// limit of 2, 3725 seconds show 1 hour and 2 minutes, and the last 5 seconds are dropped.
std::string TimeUtil::GetShortTimeInHoursAndMin(const Time& labels, std::int64_t seconds, bool showZeros,
                                                int maxPartToShow) {
    const std::pair<std::int64_t, const std::string*> parts[] = {{SECONDS_PER_DAY, &labels.days},
                                                                 {SECONDS_PER_HOUR, &labels.hours},
                                                                 {SECONDS_PER_MINUTE, &labels.minutes},
                                                                 {1, &labels.seconds}};
    std::string text;
    int shown = 0;
    for (const auto& [size, label] : parts) {
        const std::int64_t count = seconds / size;
        // Skipped parts don't count toward the limit. With zeros off, a duration of 0 gives an
        // empty text.
        if (count <= 0 && !showZeros) continue;
        // Days are shown whatever the limit is.
        if (size != SECONDS_PER_DAY && shown >= maxPartToShow) break;
        text += Base::ToText(count) + *label;
        seconds %= size;
        ++shown;
    }
    return text;
}

std::string TimeUtil::GetDateFormat() { return GetDateTimeFormat("{0}-{1}-{2}"); }

std::string TimeUtil::GetDateFormat(std::int64_t stamp, bool milliseconds) {
    return GetDateTimeFormat(stamp, milliseconds, "{0}-{1}-{2}");
}

std::string TimeUtil::GetDateTimeFormat(std::string_view format) { return Fill(format, UtcNow()); }

std::string TimeUtil::GetDateTimeFormat(std::int64_t stamp, bool milliseconds, std::string_view format) {
    // The stamp is formatted in UTC, without the local shift.
    return Fill(format, DateTime::FromMilliseconds(milliseconds ? stamp : stamp * MILLISECONDS));
}

// Lengthens a delay in seconds that would end at night, by local time, so that it ends in the
// first minute of the day's first hour.
void TimeUtil::MissNightTime(std::int64_t& delay) {
    const DateTime end = TimestampToDateTime(static_cast<double>(GetTimestamp() + delay));
    if (end.hour >= FIRST_HOUR_OF_DAY && end.hour < FIRST_HOUR_OF_NIGHT) return;
    // The added day and the remainder handle both sides of midnight: an end at 23:20 gives 12
    // hours, less 20 minutes, and one at 03:15 gives 8 hours, less 15 minutes; both land on 11:00.
    const int hours = (FIRST_HOUR_OF_DAY + HOURS_PER_DAY - end.hour) % HOURS_PER_DAY;
    delay += hours * SECONDS_PER_HOUR - end.minute * SECONDS_PER_MINUTE;
}

} // namespace Quillmont::Core
