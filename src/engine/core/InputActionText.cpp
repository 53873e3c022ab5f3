/*
 * Turns player and debug actions into replay data and back, and into readable text. One table
 * gives each action id the shape of its parameters and a text pattern, and writing, reading and
 * printing all switch on that shape. The writer stores the parameters without the id, which the
 * reader must be given. Both have to handle the fields of a shape in the same order and widths, or
 * whatever follows in the replay is misread.
 */
#include "engine/core/InputActionText.h"
#include "base/Text.h"
#include "engine/core/ReplayText.h"
#include "engine/rules/M3Diff.h"
#include "engine/rules/MechRegistry.h"

namespace Quillmont::Match3 {
namespace {

// The shapes that parameters come in; actions with the same shape share their code. A new shape
// needs a case in the writer, the reader and ToText.
enum class EParams : std::uint8_t { None, Pos, AdjPoses, Answer, BoostTile, Turns, SimpleTile, Edge };

struct Kind {
    int id;
    EParams params;
    std::string_view text;
};

// The placeholders of a text are filled by position, so they must agree with the arguments that
// ToText passes for the shape in the same row.
constexpr Kind KINDS[] = {
    {InputActionId::NEARBY_POS, EParams::AdjPoses, "swap {0} -> {1}"},
    {InputActionId::BOOST_TILE_TRIGGER, EParams::Pos, "boost trigger at {0}"},
    {InputActionId::HAMMER_BOOST, EParams::Pos, "hammer boost at {0}"},
    {InputActionId::MAUL_BOOST, EParams::Pos, "maul boost at {0}"},
    {InputActionId::GLOVE_BOOST, EParams::AdjPoses, "glove boost {0} -> {1}"},
    {InputActionId::EXIT, EParams::None, "exit"},
    {InputActionId::SKIP, EParams::None, "skip"},
    {InputActionId::ANSWER_PROLONG, EParams::Answer, "{0} prolong"},
    {InputActionId::CONTINUE_MAGIC_TIME, EParams::None, "continue magic time"},
    {InputActionId::ANY_KEY, EParams::None, "any-key"},
    {InputActionId::SKIP_TUTORIAL, EParams::None, "skip tutorial"},
    {InputActionId::GLOVE_BOOST_FIRST_CELL, EParams::Pos, "glove boost first cell at {0}"},
    {InputActionId::MEGA_BOOST, EParams::None, "mega boost"},
    {InputActionId::DBG_HIT, EParams::Pos, "dbg hit at {0}"},
    {InputActionId::DBG_SPAWN_BOOST_TILE, EParams::BoostTile, "dbg spawn {0} tile {1} at {2}"},
    {InputActionId::DBG_CHANGE_TURNS, EParams::Turns, "dbg change turns by {0}"},
    {InputActionId::DBG_SPAWN_SIMPLE_TILE, EParams::SimpleTile, "dbg spawn simple tile ({0}) at {1}"},
    {InputActionId::DBG_EMPTY_TURN, EParams::None, "dbg empty turn"},
    {InputActionId::DBG_SHUFFLE, EParams::None, "dbg shuffle"},
    {InputActionId::DBG_EDGE_HIT, EParams::Edge, "dbg hit edge {0}"},
    {InputActionId::DBG_WIN, EParams::None, "debug win"},
    {InputActionId::DBG_LOSE, EParams::None, "debug lose"},
    {InputActionId::DBG_JET, EParams::Pos, "dbg jet start at {0}"},
};

// Null for an id without a row. The writer throws on that, the reader returns nothing and ToText
// falls back to the bare number.
const Kind* FindKind(int id) {
    const auto* found = std::ranges::find(KINDS, id, &Kind::id);
    return found == std::end(KINDS) ? nullptr : found;
}

/// A change of turns travels as a byte around its middle.
constexpr int NO_TURNS = 128;

// Relies on the order of the enum: whatever comes up to BombAndRocket passes, and of the later
// values just Moves.
bool IsFailBoost(EStartAndFailBoostsType type) {
    return type <= EStartAndFailBoostsType::BombAndRocket || type == EStartAndFailBoostsType::Moves;
}

std::string_view OrientText(const InputAction& action) {
    if (action.value != MechId::LINE) return "";
    // Any orientation but VER reads as horizontal, NONE included.
    return action.orient == GridOrient::VER ? "(ver)" : "(hor)";
}

} // namespace

// The limits are -127 and 127, so that adding NO_TURNS gives a byte from 1 to 255. A change of 200
// becomes 127 and is stored as 255; -200 becomes -127 and is stored as 1.
int FitTurnsToReplay(int turnCount) { return M3Math::Clamp(turnCount, 1 - NO_TURNS, NO_TURNS - 1); }

// A range check, so it depends on the boost tile ids lying together between LINE and COLOR_BOMB.
bool IsBoostTileMechId(int mechId) { return mechId >= MechId::LINE && mechId <= MechId::COLOR_BOMB; }

void WriteParamsWithWriter(const InputAction& action, BaseReplayDataWriter& writer) {
    const Kind* kind = FindKind(action.id);
    // Thrown before anything is written, so an unknown action leaves no partial parameters behind.
    if (!kind) throw Base::Error(Base::Format("unknown input action: {0}", action.id));
    switch (kind->params) {
    case EParams::None:
        break;
    case EParams::Pos:
        writer.WriteCellPos(action.pos);
        break;
    case EParams::AdjPoses:
        writer.WriteAdjCellPosPair(action.pos, action.toPos);
        break;
    case EParams::Answer:
        // The answer comes first, then the boosts, each in a half byte, which has room for the
        // values 0 to 15.
        writer.WriteBool(action.accepted);
        writer.WriteSmallCollection(
            action.boostTypes, [&](EStartAndFailBoostsType type) { writer.WriteHalfByte(static_cast<int>(type)); });
        break;
    case EParams::BoostTile:
        writer.WriteCellPos(action.pos);
        writer.WriteByte(action.value);
        writer.WriteCellOrient(action.orient);
        break;
    case EParams::Turns:
        // Clamped before the shift, so the sum fits a byte: -5 is stored as 123.
        writer.WriteByte(FitTurnsToReplay(action.value) + NO_TURNS);
        break;
    case EParams::SimpleTile:
        writer.WriteCellPos(action.pos);
        writer.WriteHalfByte(action.value);
        break;
    case EParams::Edge:
        writer.WriteCellEdge(action.edge);
        break;
    }
}

std::optional<InputAction> ReadInputAction(int id, BaseReplayDataReader& reader) {
    const Kind* kind = FindKind(id);
    if (!kind) return std::nullopt;
    InputAction action{.id = id};
    // Cleared when the values read make no possible action. The verdict waits until the whole
    // shape has been read, so a rejected action has still consumed all its parameters.
    bool isKnown = true;
    switch (kind->params) {
    case EParams::None:
        break;
    case EParams::Pos:
        action.pos = reader.ReadCellPos();
        break;
    case EParams::AdjPoses:
        std::tie(action.pos, action.toPos) = reader.ReadAdjCellPosPair();
        break;
    case EParams::Answer:
        action.accepted = reader.ReadBool();
        reader.ReadSmallCollection(
            [&] { action.boostTypes.push_back(static_cast<EStartAndFailBoostsType>(reader.ReadHalfByte())); });
        // An empty list passes, so an answer without boosts is valid.
        isKnown = std::ranges::all_of(action.boostTypes, IsFailBoost);
        break;
    case EParams::BoostTile:
        action.pos = reader.ReadCellPos();
        action.value = reader.ReadByte();
        action.orient = reader.ReadCellOrient(true);
        isKnown = IsBoostTileMechId(action.value);
        break;
    case EParams::Turns:
        // Undoes the shift of the writer: 123 becomes -5. A stored 0 would give -128, which the
        // writer does not produce.
        action.value = reader.ReadByte() - NO_TURNS;
        break;
    case EParams::SimpleTile:
        action.pos = reader.ReadCellPos();
        action.value = reader.ReadHalfByte();
        // A half byte can hold more values than there may be colors, so the id is checked.
        isKnown = M3Diff::IsColorId(action.value);
        break;
    case EParams::Edge:
        action.edge = reader.ReadCellEdge();
        break;
    }
    return isKnown ? std::optional(std::move(action)) : std::nullopt;
}

std::string ToText(const InputAction& action) {
    const Kind* kind = FindKind(action.id);
    if (!kind) return Base::Format("action {0}", action.id);
    switch (kind->params) {
    case EParams::None:
        return std::string(kind->text);
    case EParams::Pos:
    case EParams::AdjPoses:
        // The patterns of the Pos shape have no {1}, so toPos does not show up in them.
        return Base::Format(kind->text, action.pos.Text(), action.toPos.Text());
    case EParams::Answer:
        return Base::Format(kind->text, action.accepted ? "accept" : "reject");
    case EParams::BoostTile:
        return Base::Format(kind->text, MechName(action.value), OrientText(action), action.pos.Text());
    case EParams::Turns:
        return Base::Format(kind->text, action.value);
    case EParams::SimpleTile:
        return Base::Format(kind->text, M3Diff::ColorName(action.value), action.pos.Text());
    case EParams::Edge:
        return Base::Format(kind->text, action.edge.Text());
    }
    return {};
}

std::string TurnAction::Text() const {
    // A boost tile takes precedence: with an id other than 0 the positions are not looked at.
    if (boostTileId != 0) return Base::Format("ActivateBoostTile(id{0})", boostTileId);
    // Equal positions mean that nothing is swapped; the default cell in both tells an empty turn
    // from one that names a real cell twice.
    if (pos1 == pos2) return pos1 == GridCell() ? "Empty" : "Nothing";
    return Base::Format("Swap({0},{1})", pos1.Text(), pos2.Text());
}

} // namespace Quillmont::Match3
