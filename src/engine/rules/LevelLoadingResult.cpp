/*
 * Turns a loading code, such as the one LevelRound::Load returns, into text by one switch. A known
 * code gives the bare name of its constant, and any other number gives a sentence that holds the
 * number, so the caller gets some text for whatever it passes in. Nothing is stored between calls.
 */
#include "engine/rules/LevelLoadingResult.h"
#include "base/Text.h"

namespace Quillmont::Match3 {

// The texts are names for logs and tools rather than sentences for players. They are written out
// by hand, so renaming a constant does not change its text.
std::string GetLoadingResultMessageByCode(int code) {
    namespace Codes = LevelLoadingResultCode;
    // The cases stand in the order of their numbers, which makes a gap easy to find. Each one
    // returns, so none runs on into the next, and two constants with the same number would not
    // compile here.
    switch (code) {
    case Codes::OK:
        return "OK";
    // LevelRound::PostLoadMechs takes this answer as a wish to be asked again and does not return
    // it, so it describes a single mech rather than the whole load.
    case Codes::NOT_READY:
        return "NOT_READY";
    // LevelRound gives this one itself, when its passes over the mechs are used up.
    case Codes::INFINITE_POST_LOAD_LOOP_DETECTED:
        return "INFINITE_POST_LOAD_LOOP_DETECTED";
    // From here on the codes say what is wrong with the level. PostLoadMechs hands the first one
    // it meets straight to the caller, so the text names one trouble even if the level has
    // several.
    case Codes::COLORS_NOT_DEFINED:
        return "COLORS_NOT_DEFINED";
    case Codes::LEVEL_PAINT_FAILED:
        return "LEVEL_PAINT_FAILED";
    case Codes::INVALID_ROBOT_ROAD_FOUND:
        return "INVALID_ROBOT_ROAD_FOUND";
    case Codes::NO_ROUND_GOALS:
        return "NO_ROUND_GOALS";
    case Codes::ROUND_GOAL_COMPLETE_ON_START:
        return "ROUND_GOAL_COMPLETE_ON_START";
    case Codes::TOO_MANY_FLOWER_POTS:
        return "TOO_MANY_FLOWER_POTS";
    case Codes::FLOWER_SHELF_COMPLETE_ON_START:
        return "FLOWER_SHELF_COMPLETE_ON_START";
    case Codes::NOT_ENOUGH_GIFT_FLOWERS:
        return "NOT_ENOUGH_GIFT_FLOWERS";
    case Codes::NOT_ENOUGH_FLOWER_MARKS:
        return "NOT_ENOUGH_FLOWER_MARKS";
    case Codes::BLANKET_WITHOUT_BUTTONS:
        return "BLANKET_WITHOUT_BUTTONS";
    // The numbers just below this one, 110 and 111, have no case; 141 further down speaks for
    // them.
    case Codes::DISABLED_CELL_UNDER_BLANKET_BOUND:
        return "DISABLED_CELL_UNDER_BLANKET_BOUND";
    case Codes::GRAVITY_ROUTES_ERROR:
        return "GRAVITY_ROUTES_ERROR";
    case Codes::INVALID_TV_FOUND:
        return "INVALID_TV_FOUND";
    case Codes::ROBOT_GOAL_NOT_FOUND:
        return "ROBOT_GOAL_NOT_FOUND";
    case Codes::INVALID_TV_MARKS_FOUND:
        return "INVALID_TV_MARKS_FOUND";
    case Codes::INVALID_ICE_CREAM_COLOR:
        return "INVALID_ICE_CREAM_COLOR";
    case Codes::ZERO_WEIGHTS_IN_GENERATOR:
        return "ZERO_WEIGHTS_IN_GENERATOR";
    case Codes::EMPTY_LOLLIPOP_BOX_FOUND:
        return "EMPTY_LOLLIPOP_BOX_FOUND";
    case Codes::INVALID_LOLLIPOP_BOX_MARKS_FOUND:
        return "INVALID_LOLLIPOP_BOX_MARKS_FOUND";
    case Codes::DISABLED_CELL_UNDER_WALLPAPER_BOUND:
        return "DISABLED_CELL_UNDER_WALLPAPER_BOUND";
    case Codes::WALLPAPER_WITHOUT_INNER_GOAL_FOUND:
        return "WALLPAPER_WITHOUT_INNER_GOAL_FOUND";
    case Codes::SPECIAL_GOAL_COMPLETE_ON_START:
        return "SPECIAL_GOAL_COMPLETE_ON_START";
    case Codes::CAMERA_GOAL_NOT_FOUND:
        return "CAMERA_GOAL_NOT_FOUND";
    case Codes::NOT_ENOUGH_CASKET_RINGS:
        return "NOT_ENOUGH_CASKET_RINGS";
    case Codes::NOT_ENOUGH_RING_MARKS:
        return "NOT_ENOUGH_RING_MARKS";
    case Codes::TOO_MANY_BOOKS:
        return "TOO_MANY_BOOKS";
    case Codes::BOOKCASE_COMPLETE_ON_START:
        return "BOOKCASE_COMPLETE_ON_START";
    case Codes::BULB_STAND_COMPLETE_ON_START:
        return "BULB_STAND_COMPLETE_ON_START";
    case Codes::CASKET_GOAL_NOT_FOUND:
        return "CASKET_GOAL_NOT_FOUND";
    case Codes::KITE_GOAL_NOT_FOUND:
        return "KITE_GOAL_NOT_FOUND";
    case Codes::TOO_MANY_KITES:
        return "TOO_MANY_KITES";
    case Codes::KITE_GENERATOR_REQUIRED:
        return "KITE_GENERATOR_REQUIRED";
    case Codes::TOO_MANY_FISH_FOODS:
        return "TOO_MANY_FISH_FOODS";
    case Codes::AQUARIUM_COMPLETE_ON_START:
        return "AQUARIUM_COMPLETE_ON_START";
    case Codes::LIANA_COMPLETE_ON_START:
        return "LIANA_COMPLETE_ON_START";
    case Codes::TOO_MANY_SCISSORS:
        return "TOO_MANY_SCISSORS";
    case Codes::PARTIAL_MULTI_CELL_OBJECT_UNDER_BLANKET:
        return "PARTIAL_MULTI_CELL_OBJECT_UNDER_BLANKET";
    case Codes::PARTIAL_MULTI_CELL_OBJECT_UNDER_WALLPAPER:
        return "PARTIAL_MULTI_CELL_OBJECT_UNDER_WALLPAPER";
    case Codes::SCULPT_GOAL_REQUIRES_ALL_MODE:
        return "SCULPT_GOAL_REQUIRES_ALL_MODE";
    case Codes::TICKET_GOAL_NOT_FOUND:
        return "TICKET_GOAL_NOT_FOUND";
    case Codes::HYDRANT_OUTLETS_NOT_DEFINED:
        return "HYDRANT_OUTLETS_NOT_DEFINED";
    case Codes::NOT_ENOUGH_SAFES:
        return "NOT_ENOUGH_SAFES";
    case Codes::GRASS_CONFLICTS_WITH_PARQUET:
        return "GRASS_CONFLICTS_WITH_PARQUET";
    case Codes::GRASS_GOAL_NOT_FOUND:
        return "GRASS_GOAL_NOT_FOUND";
    case Codes::COIN_GOAL_NOT_FOUND:
        return "COIN_GOAL_NOT_FOUND";
    case Codes::COIN_GOAL_CONFLICTS_WITH_OTHERS:
        return "COIN_GOAL_CONFLICTS_WITH_OTHERS";
    // Also takes negative numbers and numbers that no constant has. Code 110, for example, gives
    // "Not implemented loading result message for code: 110!".
    default:
        return Base::Format("Not implemented loading result message for code: {0}!", code);
    }
}

} // namespace Quillmont::Match3
