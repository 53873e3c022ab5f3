#pragma once
#include <array>
#include <string_view>

/// What sets this game apart from others on the same engine. Times are milliseconds of the round.
namespace Quillmont::Match3::M3Diff {

inline constexpr std::string_view PROJECT_NAME = "maple-grove";
inline constexpr std::string_view PROJECT_NAME_CODE = "MPG";
inline constexpr std::string_view EDITOR_TITLE = "MapleGrove";
inline constexpr int VERSION = 84;
inline constexpr int MINOR_VERSION = 10;
inline constexpr int CORE_VERSION = 3;

inline constexpr int DEFAULT_TILE_BLOW_TIME = 50;
inline constexpr int GLOVE_DELAY = 1400;
inline constexpr int HAMMER_HIT_DELAY = 920;
inline constexpr int HAMMER_AFTER_HIT_LOCK_TIMEOUT = 500;
inline constexpr int PROGRESSION_PAGE_ROW_COUNT = 11;
inline constexpr int PROGRESSION_PAGE_COL_COUNT = 9;
inline constexpr int MATCH_DELAY_TIME = 60;
inline constexpr int GRAVITY_FREE_CELL_TIMEOUT = 35;
inline constexpr bool GENERATOR_START_VEL_IS_ZERO = false;
inline constexpr int DOUBLE_COLOR_BOMB_COMBO_PROCESS_START_DELAY = 1150;

/// Tile colours; their ids are 1 to 5.
inline constexpr std::array<std::string_view, 5> COLOR_NAMES = {"red", "purple", "yellow", "green", "blue"};
inline constexpr int COLOR_COUNT = static_cast<int>(COLOR_NAMES.size());
constexpr bool IsColorId(int colorId) { return colorId >= 1 && colorId <= COLOR_COUNT; }
/// Empty for an id that no colour has.
constexpr std::string_view ColorName(int colorId) {
    return IsColorId(colorId) ? COLOR_NAMES[static_cast<std::size_t>(colorId - 1)] : std::string_view();
}

constexpr std::array<int, COLOR_COUNT> EnumerateOrderedColorIds() { return {1, 2, 3, 4, 5}; }

} // namespace Quillmont::Match3::M3Diff
