#pragma once
#include "engine/rules/Fwd.h"
#include <string>
#include <vector>

namespace Quillmont::Match3 {

namespace InputActionId {
inline constexpr int NEARBY_POS = 1;
inline constexpr int BOOST_TILE_TRIGGER = 2;
inline constexpr int HAMMER_BOOST = 3;
inline constexpr int MAUL_BOOST = 4;
inline constexpr int GLOVE_BOOST = 5;
inline constexpr int EXIT = 6;
inline constexpr int SKIP = 7;
inline constexpr int ANSWER_PROLONG = 8;
inline constexpr int CONTINUE_MAGIC_TIME = 9;
inline constexpr int ANY_KEY = 11;
inline constexpr int SKIP_TUTORIAL = 12;
inline constexpr int GLOVE_BOOST_FIRST_CELL = 13;
inline constexpr int MEGA_BOOST = 14;
/// From here on only debug tools send them.
inline constexpr int MIN_DBG_ID = 64;
inline constexpr int DBG_HIT = 64;
inline constexpr int DBG_SPAWN_BOOST_TILE = 65;
inline constexpr int DBG_CHANGE_TURNS = 66;
inline constexpr int DBG_SPAWN_SIMPLE_TILE = 67;
inline constexpr int DBG_EMPTY_TURN = 68;
inline constexpr int DBG_SHUFFLE = 69;
inline constexpr int DBG_EDGE_HIT = 70;
inline constexpr int DBG_WIN = 71;
inline constexpr int DBG_LOSE = 72;
inline constexpr int DBG_JET = 73;
} // namespace InputActionId

enum class EStartAndFailBoostsType : std::uint8_t {
    None = 0,
    ColorBomb = 1,
    DoubleJet = 2,
    BombAndRocket = 3,
    Moves = 7
};

/// Something the player or a debug tool does to a round. Each id uses the fields it needs and leaves the others.
struct InputAction {
    int id = 0;
    GridCell pos = {}; ///< the one cell, or the first of two
    GridCell toPos = {};
    GridEdge edge = {};
    int value = 0; ///< a mech id, a colour id or a count
    GridOrient orient = {};
    bool accepted = false;
    std::vector<EStartAndFailBoostsType> boostTypes = {};

    friend bool operator==(const InputAction&, const InputAction&) = default;
};

struct InputActionLogItem {
    int time = 0; ///< of the round, when the action was triggered
    InputAction action;
};

/// One spent turn: a swap of two cells or the activation of a boost tile.
struct TurnAction {
    GridCell pos1 = {}; ///< of neighbours the upper or left one
    GridCell pos2 = {};
    int boostTileId = 0;

    TurnAction() = default;
    TurnAction(GridCell a, GridCell b) : pos1(a), pos2(b) {
        if (!(a.row < b.row || a.col < b.col)) std::swap(pos1, pos2);
    }
    explicit TurnAction(int activatedBoostTileId) : boostTileId(activatedBoostTileId) {}
    friend bool operator==(const TurnAction&, const TurnAction&) = default;
    /// For people: "Swap((2,5),(3,5))", "ActivateBoostTile(id17)".
    std::string Text() const;
};

} // namespace Quillmont::Match3
