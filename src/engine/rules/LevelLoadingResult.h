/*
 * Lists the numbers that loading a level can answer and declares the function that puts them into
 * words. Zero is success, and the small numbers steer or end the post-load passes in LevelRound.
 * Those from 100 up name a fault in the level and travel unchanged from a mech's TryPostLoad to
 * the caller of LevelRound::Load.
 */
#pragma once
#include <string>

namespace Quillmont::Match3 {

/// What loading a level into a round may answer. BaseMech::TryPostLoad gives OK, NOT_READY or why the level is no good.
namespace LevelLoadingResultCode {
// Must stay 0: LevelRound::Load takes any other value from LoadLevel as a failure and returns it
// at once.
inline constexpr int OK = 0;
// The one answer that lets a mech be asked again in a later pass; others that are not OK end the
// load.
inline constexpr int NOT_READY = 1;
inline constexpr int INFINITE_POST_LOAD_LOOP_DETECTED = 2;
// The numbers jump from 2 to 100, which keeps faults of the level apart from the answers about the
// loading itself.
inline constexpr int COLORS_NOT_DEFINED = 100;
inline constexpr int LEVEL_PAINT_FAILED = 101;
inline constexpr int INVALID_ROBOT_ROAD_FOUND = 102;
inline constexpr int NO_ROUND_GOALS = 103;
inline constexpr int ROUND_GOAL_COMPLETE_ON_START = 104;
inline constexpr int TOO_MANY_FLOWER_POTS = 105;
inline constexpr int FLOWER_SHELF_COMPLETE_ON_START = 106;
inline constexpr int NOT_ENOUGH_GIFT_FLOWERS = 107;
inline constexpr int NOT_ENOUGH_FLOWER_MARKS = 108;
inline constexpr int BLANKET_WITHOUT_BUTTONS = 109;
inline constexpr int PARTIAL_DONUT_BOX_UNDER_BLANKET = 110; ///< 141 now, like the next and the two of wallpaper
inline constexpr int PARTIAL_RULER_UNDER_BLANKET = 111;
inline constexpr int DISABLED_CELL_UNDER_BLANKET_BOUND = 112;
inline constexpr int GRAVITY_ROUTES_ERROR = 113;
inline constexpr int INVALID_TV_FOUND = 114;
inline constexpr int ROBOT_GOAL_NOT_FOUND = 115;
inline constexpr int INVALID_TV_MARKS_FOUND = 116;
inline constexpr int INVALID_ICE_CREAM_COLOR = 117;
inline constexpr int ZERO_WEIGHTS_IN_GENERATOR = 118;
inline constexpr int EMPTY_LOLLIPOP_BOX_FOUND = 119;
inline constexpr int INVALID_LOLLIPOP_BOX_MARKS_FOUND = 120;
// This and 122 have no case in GetLoadingResultMessageByCode, so they get its fallback text with
// the number.
inline constexpr int PARTIAL_DONUT_BOX_UNDER_WALLPAPER = 121;
inline constexpr int PARTIAL_RULER_UNDER_WALLPAPER = 122;
inline constexpr int DISABLED_CELL_UNDER_WALLPAPER_BOUND = 123;
inline constexpr int WALLPAPER_WITHOUT_INNER_GOAL_FOUND = 124;
inline constexpr int SPECIAL_GOAL_COMPLETE_ON_START = 125;
inline constexpr int ZERO_WEIGHTS_IN_KITE_GENERATOR = 126;
inline constexpr int CAMERA_GOAL_NOT_FOUND = 127;
inline constexpr int NOT_ENOUGH_CASKET_RINGS = 128;
inline constexpr int NOT_ENOUGH_RING_MARKS = 129;
inline constexpr int TOO_MANY_BOOKS = 130;
inline constexpr int BOOKCASE_COMPLETE_ON_START = 131;
inline constexpr int BULB_STAND_COMPLETE_ON_START = 132;
inline constexpr int CASKET_GOAL_NOT_FOUND = 133;
inline constexpr int KITE_GOAL_NOT_FOUND = 134;
inline constexpr int TOO_MANY_KITES = 135;
inline constexpr int KITE_GENERATOR_REQUIRED = 136;
inline constexpr int TOO_MANY_FISH_FOODS = 137;
inline constexpr int AQUARIUM_COMPLETE_ON_START = 138;
inline constexpr int LIANA_COMPLETE_ON_START = 139;
inline constexpr int TOO_MANY_SCISSORS = 140;
// One code for any object of several cells, where 110 and 111 each named a kind.
inline constexpr int PARTIAL_MULTI_CELL_OBJECT_UNDER_BLANKET = 141;
inline constexpr int PARTIAL_MULTI_CELL_OBJECT_UNDER_WALLPAPER = 142;
inline constexpr int SCULPT_GOAL_REQUIRES_ALL_MODE = 143;
inline constexpr int TICKET_GOAL_NOT_FOUND = 144;
inline constexpr int HYDRANT_OUTLETS_NOT_DEFINED = 145;
inline constexpr int NOT_ENOUGH_SAFES = 146;
inline constexpr int GRASS_CONFLICTS_WITH_PARQUET = 147;
inline constexpr int GRASS_GOAL_NOT_FOUND = 148;
inline constexpr int GEM_IN_ICE = 149;
inline constexpr int COIN_GOAL_NOT_FOUND = 150;
// The highest number so far. A new code needs a free number here and a case of its own in
// GetLoadingResultMessageByCode.
inline constexpr int COIN_GOAL_CONFLICTS_WITH_OTHERS = 151;
} // namespace LevelLoadingResultCode

// Takes a plain int, so a number outside the list is allowed and gets the fallback text.
std::string GetLoadingResultMessageByCode(int code);

} // namespace Quillmont::Match3
