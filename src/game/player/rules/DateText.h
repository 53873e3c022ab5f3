#pragma once
#include <cstdint>
#include <string_view>

namespace Quillmont::Game {

/// Milliseconds since 1970 of a date that people wrote: "2026-05-31", with "T18:30" or " 18:30:05" behind it and "Z" or
/// "+03:00" behind that, else in UTC. Also "31.05.2026" and "05/31/2026". Fails for anything else.
std::int64_t ParseDateText(std::string_view text);

} // namespace Quillmont::Game
