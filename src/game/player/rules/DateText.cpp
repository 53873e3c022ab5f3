/*
 * Turns a written date into UTC milliseconds in one pass from left to right. Read takes the day,
 * then an optional clock, then an optional offset, all from one Reader that drops what it has
 * consumed. Faults are thrown where they are found, and ParseDateText adds the whole text to the
 * message.
 */
#include "game/player/rules/DateText.h"
#include "base/Error.h"
#include <charconv>
#include <chrono>
#include <optional>
#include <string>

namespace Quillmont::Game {
namespace {

/// Reads a text from left to right.
class Reader {
public:
    explicit Reader(std::string_view text) : _rest(text) {}

    bool IsAtEnd() const { return _rest.empty(); }
    /// The next letter when it is one of these, else 0.
    char Take(std::string_view letters) {
        if (_rest.empty() || letters.find(_rest.front()) == std::string_view::npos) return 0;
        const char letter = _rest.front();
        _rest.remove_prefix(1);
        return letter;
    }
    int Number() {
        unsigned number = 0;
        const auto [end, fault] = std::from_chars(_rest.data(), _rest.data() + _rest.size(), number);
        // An unsigned number takes no sign, so a minus is left for Take to read as a separator or
        // an offset.
        if (fault != std::errc() || number > 9999) throw Base::Error("a number is missing");
        _rest.remove_prefix(static_cast<std::size_t>(end - _rest.data()));
        return static_cast<int>(number);
    }

private:
    std::string_view _rest;
};

std::chrono::sys_days ReadDay(Reader& reader) {
    const int first = reader.Number();
    const char sign = reader.Take("-./");
    const int second = reader.Number();
    // Both separators must be the same, so 2026-05/31 fails.
    if (!sign || !reader.Take({&sign, 1})) throw Base::Error("the day is missing");
    const int third = reader.Number();
    const auto day = [](int year, int month, int day) {
        const std::chrono::year_month_day date{std::chrono::year(year),
                                               std::chrono::month(static_cast<unsigned>(month)),
                                               std::chrono::day(static_cast<unsigned>(day))};
        if (!date.ok()) throw Base::Error("there is no such day");
        return std::chrono::sys_days(date);
    };
    // The separator alone decides the order: year first for a dash, day first for a dot, month
    // first for a slash.
    return sign == '-'   ? day(first, second, third)
           : sign == '.' ? day(third, second, first)
                         : day(third, first, second);
}

std::chrono::milliseconds ReadClock(Reader& reader) {
    std::chrono::milliseconds time = std::chrono::hours(reader.Number());
    if (reader.Take(":")) time += std::chrono::minutes(reader.Number());
    if (reader.Take(":")) time += std::chrono::seconds(reader.Number());
    // Digits count 100, 10 and 1 milliseconds, so .25 gives 250. From the fourth on the unit is 0:
    // they are consumed without effect.
    if (reader.Take("."))
        for (int unit = 100; const char digit = reader.Take("0123456789"); unit /= 10)
            time += std::chrono::milliseconds(unit * (digit - '0'));
    return time;
}

std::int64_t Read(Reader reader) {
    std::chrono::sys_time<std::chrono::milliseconds> time = ReadDay(reader);
    if (reader.Take("T ")) time += ReadClock(reader);
    // An offset ahead of UTC is subtracted: 18:30+03:00 becomes 15:30.
    if (const char sign = reader.Take("+-")) time -= (sign == '+' ? 1 : -1) * ReadClock(reader);
    else reader.Take("Z");
    if (!reader.IsAtEnd()) throw Base::Error("something is left over");
    return time.time_since_epoch().count();
}

} // namespace

std::int64_t ParseDateText(std::string_view text) {
    try {
        return Read(Reader(text));
    } catch (const Base::Error& error) {
        throw Base::Error("'" + std::string(text) + "' is no date: " + error.Message());
    }
}

} // namespace Quillmont::Game
