/*
 * Ties the ids of mechs to the recipes for their views, pictures and tile views. The table holds
 * only addresses of constants that the views' own .cpp files define, so no header of a single view
 * is needed here. MechViews gives out the whole table, and FindMechViewKind looks up one row.
 */
#include "game/match3/views/MechViews.h"
#include "base/Text.h"

namespace Quillmont::Game::M3 {

// A const at namespace scope is private to its .cpp file unless it is declared extern, so the
// definitions must say extern too. A name that is declared here but defined nowhere shows up only
// when the program is linked.
extern const MechViewKind BOARD_VIEW, INPUT_VIEW, GRAVITY_VIEW, SWAP_VIEW, GOAL_VIEW, TURN_VIEW, MATCH_VIEW,
    SHUFFLE_VIEW, PROGRESSION_VIEW, SIMPLE_TILE_VIEW, PORTAL_VIEW, FAIL_PROLONG_VIEW, MAGIC_TIME_VIEW, LINE_VIEW,
    BOMB_VIEW, JET_VIEW, COLOR_BOMB_VIEW, COMBO_VIEW, GENERATOR_VIEW, COOKIE_VIEW, BOX_VIEW, CAMERA_VIEW, KEY_VIEW,
    COIN_VIEW, BOOST_TILE_GOAL_VIEW, EVENT_TOKEN_VIEW, HOLLOW_VIEW, BOOST_ACTION_VIEW, START_BONUS_VIEW, TUTORIAL_VIEW,
    MEGA_BOOST_VIEW, ICE_VIEW, BUBBLE_VIEW, PIPE_VIEW, CONVEYOR_VIEW, PARQUET_VIEW, GIFT_VIEW, ENVELOPE_VIEW, BUSH_VIEW,
    FOLIAGE_VIEW, CHAIN_VIEW, POPCORN_VIEW, SCULPT_VIEW, HYDRANT_VIEW, GRASS_VIEW, GRASS_SACK_VIEW, ICE_BLOCK_VIEW,
    JAM_VIEW, COLOR_BOX_VIEW;

namespace {

// Addresses of global objects are constant expressions, so the table is ready before any code
// runs, whatever order the .cpp files are initialised in. A new mech needs a row even if it shows
// nothing; its kind is then nullptr.
constexpr MechViewRow MECH_VIEWS[] = {
    {MechId::BOARD, &BOARD_VIEW},
    {MechId::INPUT, &INPUT_VIEW},
    {MechId::BOOST_TILE_TRIGGER_ACTION, nullptr},
    {MechId::NEARBY_POS_ACTION, nullptr},
    {MechId::GRAVITY, &GRAVITY_VIEW},
    {MechId::SWAP, &SWAP_VIEW},
    {MechId::BOOST_ACTION, &BOOST_ACTION_VIEW},
    {MechId::START_BONUS, &START_BONUS_VIEW},
    {MechId::GOAL, &GOAL_VIEW},
    {MechId::TURN, &TURN_VIEW},
    {MechId::FINISH, nullptr},
    {MechId::FAIL_PROLONG, &FAIL_PROLONG_VIEW},
    {MechId::MAGIC_TIME, &MAGIC_TIME_VIEW},
    {MechId::HIT, nullptr},
    {MechId::GENERATOR, &GENERATOR_VIEW},
    {MechId::SPAWN, nullptr},
    {MechId::MATCH, &MATCH_VIEW},
    {MechId::SHUFFLE, &SHUFFLE_VIEW},
    {MechId::PROGRESSION, &PROGRESSION_VIEW},
    {MechId::PAINTER, nullptr},
    {MechId::SIMPLE_TILE, &SIMPLE_TILE_VIEW},
    {MechId::LINE, &LINE_VIEW},
    {MechId::BOMB, &BOMB_VIEW},
    {MechId::JET, &JET_VIEW},
    {MechId::COLOR_BOMB, &COLOR_BOMB_VIEW},
    {MechId::COMBO, &COMBO_VIEW},
    {MechId::KEY, &KEY_VIEW},
    {MechId::COOKIE, &COOKIE_VIEW},
    {MechId::BOX, &BOX_VIEW},
    {MechId::BOOST_TILE_GOAL, &BOOST_TILE_GOAL_VIEW},
    {MechId::CAMERA, &CAMERA_VIEW},
    {MechId::COIN, &COIN_VIEW},
    {MechId::PORTAL, &PORTAL_VIEW},
    {MechId::HOLLOW, &HOLLOW_VIEW},
    {MechId::TUTORIAL, &TUTORIAL_VIEW},
    {MechId::EVENT_TOKEN, &EVENT_TOKEN_VIEW},
    {MechId::MEGA_BOOST, &MEGA_BOOST_VIEW},
    {MechId::ICE, &ICE_VIEW},
    {MechId::BUBBLE, &BUBBLE_VIEW},
    {MechId::PIPE, &PIPE_VIEW},
    {MechId::CONVEYOR, &CONVEYOR_VIEW},
    {MechId::PARQUET, &PARQUET_VIEW},
    {MechId::GIFT, &GIFT_VIEW},
    {MechId::ENVELOPE, &ENVELOPE_VIEW},
    {MechId::BUSH, &BUSH_VIEW},
    {MechId::FOLIAGE, &FOLIAGE_VIEW},
    {MechId::CHAIN, &CHAIN_VIEW},
    {MechId::POPCORN, &POPCORN_VIEW},
    {MechId::SCULPT, &SCULPT_VIEW},
    {MechId::HYDRANT, &HYDRANT_VIEW},
    {MechId::GRASS, &GRASS_VIEW},
    {MechId::GRASS_SACK, &GRASS_SACK_VIEW},
    {MechId::ICE_BLOCK, &ICE_BLOCK_VIEW},
    {MechId::JAM, &JAM_VIEW},
    {MechId::COLOR_BOX, &COLOR_BOX_VIEW},
};

} // namespace

// The span points at a static array and stays valid for the whole run.
std::span<const MechViewRow> MechViews() { return MECH_VIEWS; }

// Null and a throw mean different things: HIT is listed without a view and gives null, while an id
// without a row throws. Callers must check for null before they use the kind.
const MechViewKind* FindMechViewKind(int mechId) {
    for (const MechViewRow& row : MECH_VIEWS)
        if (row.mechId == mechId) return row.kind;
    throw Base::Error(Base::Format("Unknown mechId: {0}", mechId));
}

} // namespace Quillmont::Game::M3
