#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace Quillmont::Core {

/// What a calendar and a clock show somewhere; it does not know where.
struct DateTime {
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, millisecond = 0;

    /// Counted from 1970-01-01 00:00 on the same clock.
    static DateTime FromMilliseconds(std::int64_t milliseconds);
    std::int64_t ToMilliseconds() const;
    bool operator==(const DateTime&) const = default;
    auto operator<=>(const DateTime&) const = default;
};

/// Unix time stamps are whole seconds, or milliseconds where the name says so.
class TimeUtil {
public:
    static constexpr DateTime UNIX_EPOCH{1970};
    static constexpr int SECONDS_PER_MINUTE = 60;
    static constexpr int MINUTES_PER_HOUR = 60;
    static constexpr int HOURS_PER_DAY = 24;
    static constexpr int SECONDS_PER_HOUR = SECONDS_PER_MINUTE * MINUTES_PER_HOUR;
    static constexpr int SECONDS_PER_DAY = SECONDS_PER_HOUR * HOURS_PER_DAY;
    static constexpr int MINUTES_PER_DAY = MINUTES_PER_HOUR * HOURS_PER_DAY;
    static constexpr int dayInSec = SECONDS_PER_DAY;

    /// Texts behind the numbers of a duration.
    struct Time {
        std::string seconds, minutes, hours, days;
    };

    static DateTime UtcNow();
    static DateTime Local();
    static DateTime GetUtcDateTime(double seconds);
    static DateTime TimestampToDateTime(double seconds); ///< local
    /// `utc` moved on by the seconds, as a local clock shows it.
    static DateTime FromSecondsTimeStamp(const DateTime& utc, std::int64_t seconds);

    static std::int64_t GetTimestamp();
    static std::int64_t GetTimestamp(const DateTime& time);
    static std::int64_t GetTimestampInMilliseconds();
    static std::int64_t GetTimestampInMilliseconds(const DateTime& time) { return time.ToMilliseconds(); }
    /// What the local clock shows, counted from 1970-01-01 00:00.
    static std::int64_t GetLocalTimestamp();
    /// Whether both fall on one day of the local calendar.
    static bool IsSameDay(std::int64_t timestamp1, std::int64_t timestamp2);

    /// A countdown of two-digit parts: "01:02:05". Parts that are not shown are dropped, not added to the others.
    static std::string SecondsToTime(std::int64_t seconds, bool showDays, bool showHours, bool showMinutes,
                                     bool showSeconds);
    /// At most `maxPartToShow` parts, the largest first: "1h2m". Parts of 0 are left out unless `showZeros`.
    static std::string GetShortTimeInHoursAndMin(const Time& labels, std::int64_t seconds, bool showZeros,
                                                 int maxPartToShow);

    static std::string GetDateFormat(); ///< of now in UTC: "2025-03-09"
    static std::string GetDateFormat(std::int64_t stamp, bool milliseconds);
    /// {0} to {5} are year, month, day, hour, minute and second.
    static std::string GetDateTimeFormat(std::string_view format);
    static std::string GetDateTimeFormat(std::int64_t stamp, bool milliseconds, std::string_view format);

    /// Moves a delay that would end in the local night, from 22:00 to 10:59, to 11:00 after it.
    static void MissNightTime(std::int64_t& delay);
};

} // namespace Quillmont::Core
