#pragma once
#include <chrono>

namespace Quillmont::Game {

/// What comes once a day compares no more than this, in UTC.
inline unsigned DayOfMonth(std::uint64_t milliseconds) {
    const std::chrono::sys_time<std::chrono::milliseconds> time{std::chrono::milliseconds(milliseconds)};
    return static_cast<unsigned>(std::chrono::year_month_day(std::chrono::floor<std::chrono::days>(time)).day());
}

} // namespace Quillmont::Game
