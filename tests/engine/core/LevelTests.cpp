/*
 * Checks how level JSON becomes a Level, and a few rules of the level and its mechs. A file's text
 * goes through Import into a Level, which Describe turns back into a short string that a table row
 * can state. Files that must be refused go through TryImport, which gives the error as text, and
 * randomly damaged ones through TryPlay, which also loads a round. Both tables are compared with
 * the folder they cover, so a new file needs a row. The last test asks which reader version a
 * block's content needs.
 */
#include "base/Log.h"
#include "base/Random.h"
#include "base/ScopeGuard.h"
#include "base/Text.h"
#include "engine/core/JsonLevelImporter.h"
#include "engine/core/Level.h"
#include "engine/core/LevelFiles.h"
#include "engine/core/RequiredVersion.h"
#include "engine/mechs/blockers/BoxLevelMech.h"
#include "engine/mechs/blockers/BulbLevelMech.h"
#include "engine/mechs/blockers/CameraLevelMech.h"
#include "engine/mechs/blockers/DonutBoxLevelMech.h"
#include "engine/mechs/blockers/IceCreamLevelMech.h"
#include "engine/mechs/blockers/LianaLevelMech.h"
#include "engine/mechs/blockers/RollingLevelMech.h"
#include "engine/mechs/blockers/SafeLevelMech.h"
#include "engine/mechs/boosts/BoostTileLevelMech.h"
#include "engine/mechs/flow/GoalLevelMech.h"
#include "engine/mechs/flow/ProgressionLevelMech.h"
#include "engine/mechs/flow/StartBonusLevelMech.h"
#include "engine/mechs/flow/TutorialLevelMech.h"
#include "engine/mechs/moves/PortalLevelMech.h"
#include "engine/mechs/moves/TurnLevelMech.h"
#include "engine/mechs/tiles/CasketLevelMech.h"
#include "engine/mechs/tiles/CoinLevelMech.h"
#include "engine/mechs/tiles/ElementTileLevelMech.h"
#include "engine/mechs/tiles/GeneratorLevelMech.h"
#include "engine/mechs/tiles/GuidableTileLevelMech.h"
#include "engine/mechs/tiles/KiteLevelMech.h"
#include "engine/mechs/tiles/NestingCatLevelMech.h"
#include "engine/mechs/tiles/SimpleTileLevelMech.h"
#include "engine/mechs/tiles/WaterLevelMech.h"
#include "engine/rules/LevelRound.h"

using namespace Quillmont;
using namespace Quillmont::Match3;
using Base::Format;

namespace {

// Puts no separator between the items, because their texts bring their own brackets, as in
// "(0,0)(1,1)".
template<class Items>
std::string Join(const Items& items) {
    std::string text;
    for (const auto& item : items) text += item.Text();
    return text;
}

// A missing color shows as "-", so "(0,2)-" is a tile at (0,2) without a color.
std::string Color(std::optional<int> colorId) { return colorId ? Base::ToText(*colorId) : "-"; }

std::string Describe(const GeneratorLayout& layout) { return layout.pos.Text() + std::string(layout.dir.Name()); }

// Each weight ends in a semicolon and the bubble probability follows a "b": "[1;0.5;b0.25 see
// 67.1]" has the weights 1 and 0.5, the probability 0.25 and one visual item. A drop item that
// comes with a bubble gets a "b" at its end, as in "40.1b".
std::string Describe(const GeneratorProps& props) {
    std::string text = "[";
    for (const float weight : props.weights) text += Format("{0};", weight);
    text += Format("b{0}", props.bubbleGenProbability);
    if (props.drop.isLooped) text += " looped";
    if (props.drop.isSmart) text += " smart";
    for (const auto& [tile, withBubble] : props.drop.items)
        text += Format(" {0}.{1}{2}", tile.parentMechId, tile.subId, withBubble ? "b" : "");
    for (const GeneratorVisualItem& item : props.visualItems)
        text += Format(" see {0}.{1}", item.relatedMechId, item.subId);
    return text + "]";
}

/// What a block has put into the level, as short as it can be told.
std::string Describe(const Level& level, int mechId) {
    std::string text;
    // A mech without a case gives an empty text. The BOOST_TILE_GOAL rows rely on this: they
    // expect "" here and show what was read by their goals alone.
    switch (mechId) {
    case MechId::BOARD: {
        // The area comes first and then the enabled cells, so "(0,0;8x7)(0,0)(1,1)(7,6)" is an
        // area with three enabled cells.
        const auto& board = level.GetMech<BoardLevelMech>();
        return board.area.Text() + Join(board.enabledCells);
    }
    case MechId::SIMPLE_TILE: {
        const auto& mech = level.GetMech<SimpleTileLevelMech>();
        // Cells that must stay without a tile follow " no", which is written even when there are
        // none.
        for (const auto& [pos, colorId] : mech.tiles) text += pos.Text() + Color(colorId);
        return text + " no" + Join(mech.noTilePoses);
    }
    case MechId::GOAL:
        // A goal reads as destination, "<", source, "x" and count, so "20.0<60.0x4 all " asks for
        // 4 of 60.0. The mode's number is the index into the three suffixes: 0 adds nothing, 1
        // adds " all" and 2 adds " collect". A new or reordered mode needs this array changed with
        // it.
        for (const GoalLevelMech::Goal& goal : level.GetMech<GoalLevelMech>().goals)
            text += Format("{0}.{1}<{2}.{3}x{4}{5} ", goal.destMechId, goal.destSubId, goal.srcMechId, goal.subId,
                           goal.count, std::array{"", " all", " collect"}[static_cast<std::size_t>(goal.mode)]);
        return text;
    case MechId::KEY:
    case MechId::DUCK: {
        // Keys and ducks share one class, so the type alone does not tell which is meant and the
        // id has to be passed. The same holds for the other calls here that pass mechId.
        const auto& mech = level.GetMech<GuidableTileLevelMech>(mechId);
        return Format("{0}/{1} {2} to {3}", mech.maxTilesOnBoard, mech.maxTotalTiles, Join(mech.tilePoses),
                      Join(mech.receiverPoses));
    }
    case MechId::BOX:
        for (const BoxLevelMech::Box& box : level.GetMech<BoxLevelMech>(mechId).boxes)
            text += Format("{0}{1}", box.pos.Text(), box.level);
        return text;
    case MechId::TURN:
        return Base::ToText(level.GetMech<TurnLevelMech>().turnCount);
    case MechId::CAMERA:
        return Join(level.GetMech<CameraLevelMech>().cameraPoses);
    case MechId::COIN: {
        const auto& mech = level.GetMech<CoinLevelMech>();
        return Format("{0} {1}", mech.maxCoinsOnBoard, Join(mech.coinPoses));
    }
    case MechId::BOBBIN:
    case MechId::COCONUT:
    case MechId::COFFEE:
    case MechId::COOKIE:
    case MechId::FILM_REEL:
    case MechId::JELLY:
    case MechId::LOLLIPOP:
    case MechId::SNOW_GLOBE: {
        const auto& mech = level.GetMech<ElementTileLevelMech>(mechId);
        // In "3/4 (0,1)2-.0" at most 3 may be on the board and 4 in total, and the element at
        // (0,1) has level 2, no color and variation 0. Level and color stand side by side: "23.0"
        // is level 2 with color 3.
        text = Format("{0}/{1}{2}", mech.maxOnBoard, mech.maxTotal, mech.altMode ? " alt" : "");
        for (const auto& [pos, elementLevel, colorId, variation] : mech.elements)
            text += Format(" {0}{1}{2}.{3}", pos.Text(), elementLevel, Color(colorId), variation);
        return text;
    }
    case MechId::CASKET:
        // The ring mode is written as its number, so "(0,1)2.1" is a casket of level 2 with ring
        // mode 1.
        for (const auto& [pos, casketLevel, ringMode] : level.GetMech<CasketLevelMech>().caskets)
            text += Format("{0}{1}.{2}", pos.Text(), casketLevel, static_cast<int>(ringMode));
        return text;
    case MechId::NESTING_CAT:
        // The colors of one cat run together: "(0,1)2-3" is color 2, no color, color 3.
        for (const auto& [pos, colorIds] : level.GetMech<NestingCatLevelMech>().cats) {
            text += pos.Text();
            for (const std::optional<int> colorId : colorIds) text += Color(colorId);
        }
        return text;
    case MechId::KITE: {
        const auto& mech = level.GetMech<KiteLevelMech>();
        text = Base::ToText(mech.maxKitesOnBoard);
        for (const auto& [pos, colorId] : mech.kites) text += " " + pos.Text() + Color(colorId);
        // The cells that generate kites stand after "from", followed by the probability, as in
        // "from (2,0)(2,3) 0.25".
        return text + Format(" from {0} {1}", Join(mech.generatorPoses), mech.generationProbability);
    }
    case MechId::WATER: {
        const auto& mech = level.GetMech<WaterLevelMech>();
        // Begins with the limits for cans and sponges. In "3/1 row 2 (0,1)3up" they are 3 and 1,
        // the water row is 2, and the tile at (0,1) has color 3 and the direction up.
        text = Format("{0}/{1} row {2}", mech.maxCansOnBoard, mech.maxSpongesOnBoard, mech.waterRow);
        for (const auto& [pos, colorId, waterDir] : mech.tiles)
            text += " " + pos.Text() + Color(colorId) + std::string(waterDir.Name());
        return text;
    }
    case MechId::SAFE:
        for (const auto& [rect, hitCount] : level.GetMech<SafeLevelMech>().safes)
            text += Format("{0}{1}", rect.Text(), hitCount);
        return text;
    case MechId::DONUT_BOX: {
        const auto& mech = level.GetMech<DonutBoxLevelMech>();
        // The donut cells follow the total directly and a space precedes the boxes, so "0/18
        // (0,0;2x2)1" has no donuts on cells and "3/20(2,0)(0,2) " has two.
        text = Format("{0}/{1}{2} ", mech.maxDonutsOnBoard, mech.maxTotalDonuts, Join(mech.donutPoses));
        for (const auto& [rect, boxLevel] : mech.boxes) text += Format("{0}{1}", rect.Text(), boxLevel);
        return text;
    }
    case MechId::ICE_CREAM:
        // Color digits have no separator, so "(0,0;2x2)12" is a stand with the colors 1 and 2, not
        // with a color 12.
        for (const auto& [rect, colorIds] : level.GetMech<IceCreamLevelMech>().stands) {
            text += rect.Text();
            for (const std::optional<int> colorId : colorIds) text += Color(colorId);
        }
        return text;
    case MechId::RULER:
    case MechId::TOWEL:
        // "(0,0)right3.1-" is an object at (0,0) that points right, with length 3, variation 1 and
        // no color.
        for (const auto& [pos, dir, length, variation, colorId] : level.GetMech<RollingLevelMech>(mechId).objects)
            text += Format("{0}{1}{2}.{3}{4}", pos.Text(), dir.Name(), length, variation, Color(colorId));
        return text;
    case MechId::LIANA:
        // Flowers come first, each with its level, then "o" for closed or "-" for open and the
        // variation. "(0,0)3(0,1)1o1 " has flowers of level 3 and 1, is closed and has variation
        // 1.
        for (const auto& [flowers, isClosed, variation] : level.GetMech<LianaLevelMech>().lianas) {
            for (const auto& [pos, flowerLevel] : flowers) text += Format("{0}{1}", pos.Text(), flowerLevel);
            text += Format("{0}{1} ", isClosed ? "o" : "-", variation);
        }
        return text;
    case MechId::BULB:
        // A "*" marks a slot whose light is on: in "(0,0)*(0,1)o " only the first is lit, and the
        // stand is closed.
        for (const auto& [slots, isClosed] : level.GetMech<BulbLevelMech>().stands) {
            for (const auto& [pos, lightIsOn] : slots) text += pos.Text() + (lightIsOn ? "*" : "");
            text += isClosed ? "o " : "- ";
        }
        return text;
    case MechId::START_BONUS: {
        const auto& mech = level.GetMech<StartBonusLevelMech>();
        // Prohibited cells stand after "no" and the marks follow as id and cell, as in " 44 at
        // (1,1)".
        text = "no" + Join(mech.boostSpawnProhibitedPoses);
        for (const auto& [id, pos] : mech.boostSpawnAllowanceMarks) text += Format(" {0} at {1}", id, pos.Text());
        return text;
    }
    case MechId::TUTORIAL:
        // The bars keep the four kinds of marks apart even when some are empty:
        // "[|(0,1)|(0,2)|(0,0) waits]" has no swap marks, one of each other kind, and needs a
        // special action.
        for (const TutorialLevelMech::Step& step : level.GetMech<TutorialLevelMech>().steps)
            text += Format("[{0}|{1}|{2}|{3}{4}{5}]", Join(step.swapMarkPoses), Join(step.boostMarkPoses),
                           Join(step.dblTapMarkPoses), Join(step.highlightMarkPoses), step.useHider ? " hides" : "",
                           step.NeedSpecialAction() ? " waits" : "");
        return text;
    case MechId::PORTAL:
        // Portals are told by the edges their gateways lie on, so "(3,0;hor)(0,1;hor)" is a single
        // portal.
        for (const PortalLevelMech::Portal& portal : level.GetMech<PortalLevelMech>().portals)
            text += portal.gateway1Layout.Edge().Text() + portal.gateway2Layout.Edge().Text();
        return text;
    case MechId::PROGRESSION:
        return Join(level.GetMech<ProgressionLevelMech>().pages);
    case MechId::BOMB:
    case MechId::COLOR_BOMB:
    case MechId::JET:
        return Join(level.GetMech<BoostTileLevelMech>(mechId).tilePoses);
    case MechId::LINE:
        for (const auto& [pos, orient] : level.GetMech<LineLevelMech>().tiles)
            text += pos.Text() + std::string(orient.Name());
        return text;
    case MechId::GENERATOR: {
        auto& mech = level.GetMech<GeneratorLevelMech>();
        // Color ids run together in front, then come the tile variants and then the generators.
        // "12 40.1 41.1" is the colors 1 and 2 and two variants.
        for (const int colorId : mech.generatableColorIds) text += Base::ToText(colorId);
        for (const TileVariant& tile : mech.tileVariants) text += Format(" {0}.{1}", tile.parentMechId, tile.subId);
        for (const auto& [layout, props] : mech.EnumerateAllGenerators())
            text += " " + Describe(layout) + Describe(*props);
        return text;
    }
    }
    return text;
}

void Import(Level& level, std::string_view text) {
    // M3Exception keeps its first error outside the level, so an earlier case must not carry over
    // into this one. Tests that provoke an M3Exception without this function reset it themselves.
    M3Exception::ResetFirstError();
    level.Clear();
    // The text is only a view, so the caller's string has to live until the import returns. A
    // temporary from ReadLevelFile does, as it lasts to the end of the calling expression.
    level.Import(JsonLevelImporter(text));
}

/// "OK", or the code and the message of what is wrong.
std::string TryImport(std::string_view text) {
    Level level;
    // An M3Exception is told with its code in front, as in "6 M3 Error! ...". Other errors give
    // the bare message, so an answer without a number, such as "unknown dir id", did not come as
    // an M3Exception.
    try {
        Import(level, text);
        return "OK";
    } catch (const M3Exception& error) {
        return Format("{0} {1}", error.code, error.Message());
    } catch (const Base::Error& error) {
        return error.Message();
    }
}

} // namespace

// Imports each file of the formats folder and compares one mech and the goals with the row. Rows
// for several versions of a block mostly share one expected text, so a change that alters what an
// old version gives shows up here.
TEST(LevelFormats, GiveWhatTheyHold) {
    constexpr std::string_view THREE = "(0,0;8x7)(0,0)(1,1)(7,6)", BOXES = "(0,0)1(0,1)2(1,1)0";
    constexpr std::string_view TILES = "(0,1)3(0,2)-(0,3)- no(1,1)(1,2)";
    constexpr std::string_view GUIDED = "2/4 (0,0)(0,1)(0,2)(0,3) to (2,0)(2,3)";
    constexpr std::string_view KEY_GOAL = "20.0<60.0x4 all ", DUCK_GOAL = "20.0<63.0x4 all ";
    constexpr std::string_view TWO_HITS = "3/4 (0,1)2-.0 (1,2)1-.0", LOLLIPOPS = "3/4 (0,1)13.0 (1,2)2-.0 (1,3)1-.0";
    constexpr std::string_view WATER = "3/1 row 2 (0,1)3up (1,2)-down";
    // The goal of rows that state no other: 20 of 40.1, without a mode suffix.
    constexpr std::string_view GOAL = "20.0<40.1x20 ";
    const struct {
        std::string file;
        int mechId;
        std::string_view data;
        // A row that leaves this out expects GOAL, while an explicit "" expects no goals at all,
        // as for box-20.
        std::string_view goals = GOAL;
    } cases[] = {
        {"least", MechId::TURN, "25"},
        {"board-1", MechId::BOARD, "(0,0;9x11)(0,0)(1,0)(8,10)"},
        {"board-2", MechId::BOARD, THREE},
        {"board-3", MechId::BOARD, THREE},
        {"old-board-20", MechId::BOARD, "(0,0;9x11)(0,0)(0,8)(5,0)"},
        {"old-board-23", MechId::BOARD, THREE},
        {"old-board-1", MechId::BOARD, THREE},
        {"old-board-31", MechId::BOARD, THREE},
        {"simple-tile-20", MechId::SIMPLE_TILE, TILES, "20.0<40.2x20 20.0<40.3x5 "},
        {"simple-tile-44", MechId::SIMPLE_TILE, TILES, "20.0<40.2x20 "},
        {"simple-tile-55", MechId::SIMPLE_TILE, TILES},
        {"prefix-simple-tile-55", MechId::SIMPLE_TILE, TILES},
        {"goal-55", MechId::GOAL, "20.0<40.1x20 20.0<65.0x3 all ", "20.0<40.1x20 20.0<65.0x3 all "},
        {"goal-76", MechId::TURN, "25", "20.0<40.1x20 collect 20.0<65.0x3 all "},
        {"goal-81", MechId::TURN, "25", "20.0<40.1x20 75.4<40.2x9 20.0<40.2x9 "},
        {"old-rune-20", MechId::KEY, GUIDED, KEY_GOAL},
        {"key-31", MechId::KEY, GUIDED, KEY_GOAL},
        {"key-36", MechId::KEY, GUIDED, KEY_GOAL},
        {"key-44", MechId::KEY, GUIDED, KEY_GOAL},
        {"key-55", MechId::KEY, GUIDED},
        {"duck-20", MechId::DUCK, GUIDED, DUCK_GOAL},
        {"duck-31", MechId::DUCK, GUIDED, DUCK_GOAL},
        {"duck-36", MechId::DUCK, GUIDED, DUCK_GOAL},
        {"duck-44", MechId::DUCK, GUIDED, DUCK_GOAL},
        {"duck-55", MechId::DUCK, GUIDED},
        {"box-20", MechId::BOX, BOXES, ""},
        {"box-30", MechId::BOX, BOXES, "20.0<65.0x3 all "},
        {"box-44", MechId::BOX, BOXES, "20.0<65.0x3 all "},
        {"box-55", MechId::BOX, BOXES},
        {"turn-20", MechId::TURN, "17"},
        {"camera-58", MechId::CAMERA, "(0,2)(1,3)"},
        {"coin-76", MechId::COIN, "3 (1,0)"},
        {"cookie-20", MechId::COOKIE, TWO_HITS, "20.0<64.0x2 all "},
        {"cookie-28", MechId::COOKIE, TWO_HITS, "20.0<64.0x3 "},
        {"cookie-44", MechId::COOKIE, TWO_HITS, "20.0<64.0x2 all "},
        {"cookie-55", MechId::COOKIE, TWO_HITS},
        {"coffee-70", MechId::COFFEE, TWO_HITS},
        {"coconut-84", MechId::COCONUT, TWO_HITS},
        {"film-reel-54", MechId::FILM_REEL, TWO_HITS, "20.0<88.0x3 "},
        {"film-reel-55", MechId::FILM_REEL, TWO_HITS},
        {"film-reel-73", MechId::FILM_REEL, "3/4 alt (0,1)2-.0 (1,2)1-.0"},
        {"jelly-64", MechId::JELLY, "3/4 (0,1)23.0 (1,2)1-.0"},
        {"bobbin-79", MechId::BOBBIN, "3/4 (0,1)23.0 (1,2)1-.0"},
        {"snow-globe-83", MechId::SNOW_GLOBE, "3/4 (0,1)2-.3 (1,2)1-.0"},
        {"lollipop-35", MechId::LOLLIPOP, LOLLIPOPS, "20.0<76.0x2 "},
        {"lollipop-44", MechId::LOLLIPOP, LOLLIPOPS, "20.0<76.0x3 all "},
        {"lollipop-55", MechId::LOLLIPOP, LOLLIPOPS},
        {"casket-58", MechId::CASKET, "(0,1)2.1(1,2)1.2"},
        {"nesting-cat-77", MechId::NESTING_CAT, "(0,1)2-3(1,2)1"},
        {"kite-62", MechId::KITE, "3 (0,1)3 (1,2)- from (2,0)(2,3) 0.25"},
        {"water-20", MechId::WATER, "3/0 row 2 (0,1)3up (1,2)-up", "20.0<62.4x2 all "},
        {"water-21", MechId::WATER, WATER, "20.0<62.2x1 all "},
        {"water-44", MechId::WATER, WATER, "20.0<62.4x2 all "},
        {"water-52", MechId::WATER, WATER, "20.0<62.2x1 all "},
        {"water-55", MechId::WATER, WATER},
        {"safe-71", MechId::SAFE, "(1,0;2x2)3(1,2;2x2)0"},
        {"donut-box-20", MechId::DONUT_BOX, "0/18 (0,0;2x2)1(1,2;2x2)1", "20.0<66.0x18 all "},
        {"donut-box-44", MechId::DONUT_BOX, "0/18 (0,0;2x2)1(1,2;2x2)1", "20.0<66.0x18 all "},
        {"donut-box-55", MechId::DONUT_BOX, "0/18 (0,0;2x2)1(1,2;2x2)1"},
        {"donut-box-73", MechId::DONUT_BOX, "3/20(2,0)(0,2) (0,0;2x2)2(1,2;2x2)1"},
        {"ice-cream-49", MechId::ICE_CREAM, "(0,0;2x2)12(1,2;2x2)123", "20.0<86.0x5 all "},
        {"ice-cream-55", MechId::ICE_CREAM, "(0,0;2x2)12(1,2;2x2)123"},
        {"ice-cream-82", MechId::ICE_CREAM, "(0,0;2x2)3-(1,2;2x2)112"},
        {"ruler-42", MechId::RULER, "(0,0)right3.1-(2,3)up2.0-", "20.0<81.0x2 all "},
        {"ruler-44", MechId::RULER, "(0,0)right3.1-(2,3)up2.0-", "20.0<81.0x2 all "},
        {"ruler-55", MechId::RULER, "(0,0)right3.1-(2,3)up2.0-"},
        {"towel-68", MechId::TOWEL, "(0,0)right3.02(2,3)up1.0-"},
        {"liana-69", MechId::LIANA, "(0,0)3(0,1)1o1 (2,3)2-0 "},
        {"bulb-63", MechId::BULB, "(0,0)*(0,1)o (2,3)- "},
        {"start-bonus-40", MechId::START_BONUS, "no(0,0)(2,2) 44 at (1,1)"},
        {"old-start-boosts-32", MechId::START_BONUS, "no(0,3)"},
        {"tutorial-80", MechId::TUTORIAL, "[(1,1)(1,2)||| hides waits][|(0,1)|(0,2)|(0,0) waits]"},
        {"portal-26", MechId::PORTAL, "(3,0;hor)(0,1;hor)"},
        {"progression-31", MechId::PROGRESSION, "(0,0;11x9)(2,0;11x9)"},
        {"bomb-20", MechId::BOMB, "(1,3)(0,2)"},
        {"bomb-50", MechId::BOMB, "(1,3)(0,2)"},
        {"jet-20", MechId::JET, "(1,3)(0,2)"},
        {"jet-50", MechId::JET, "(1,3)(0,2)"},
        {"color-bomb-20", MechId::COLOR_BOMB, "(1,3)(0,2)"},
        {"color-bomb-50", MechId::COLOR_BOMB, "(1,3)(0,2)"},
        {"boost-tile-goal-38", MechId::BOOST_TILE_GOAL, "", "20.0<78.42x5 20.0<78.0x3 "},
        {"boost-tile-goal-44", MechId::BOOST_TILE_GOAL, "", "20.0<78.42x5 "},
        {"line-20", MechId::LINE, "(1,3)ver(0,2)hor(2,0)none"},
        {"line-50", MechId::LINE, "(1,3)ver(0,2)hor(2,0)none"},
        {"generator-20", MechId::GENERATOR, "12 40.1 40.2 64.1 (0,0)down[1;1;0;b0] (0,1)down[1;3;0;b0 64.1 64.1]"},
        {"generator-50", MechId::GENERATOR,
         "12 40.1 41.1 (0,0)down[1;0.5;b0.25 see 67.1] (2,0)up[1;0.5;b0.25 see 67.1] "
         "(0,1)down[0;1;b0 looped smart 40.1b 41.1]"},
    };
    std::vector<std::string> files;
    for (const auto& [file, mechId, data, goals] : cases) {
        SCOPED_TRACE(file);
        files.push_back(file);
        Level level;
        // A failed import ends the whole test here, because the checks below need a filled level.
        // They only note a mismatch and go on to the next file.
        ASSERT_NO_THROW(Import(level, ReadLevelFile("formats/" + file + ".json")));
        EXPECT_EQ(Describe(level, mechId), data);
        // Goals are checked for each file, since versions of a block can differ in them alone:
        // key-44 and key-55 give the same tiles, but key-44 expects "20.0<60.0x4 all " and key-55
        // the default goal.
        EXPECT_EQ(Describe(level, MechId::GOAL), goals);
        const MechDescriptor& mech = *FindMechById(mechId);
        // A mech that is in the level under another policy must answer false here, though
        // IncludesMech is true for both kinds.
        EXPECT_EQ(level.HasOptionalMech(mechId), mech.inLevelIncludingPolicy == EInLevelIncludingPolicy::Optional);
        EXPECT_TRUE(level.IncludesMech(mech));
    }
    std::ranges::sort(files);
    // Fails for a file without a row and for a file listed twice. Both sides have to be sorted for
    // this, as the table is in an order of its own.
    EXPECT_EQ(files, LevelFileNames("formats"));
}

// Fixes the exact answer for each kind of broken file. The codes 1 to 7 come from
// JsonLevelImporter, while errors from the block factory and from single blocks have code 0 and
// name their origin in brackets.
TEST(LevelFormats, AnswerWhatIsBroken) {
    const std::pair<std::string, std::string_view> cases[] = {
        {"empty", "1 M3 Error! [JsonLevelImporter] Source JSON is null or empty!"},
        {"no-json", "2 M3 Error! [JsonLevelImporter] Source JSON is invalid!"},
        {"no-object", "2 M3 Error! [JsonLevelImporter] Source JSON is invalid!"},
        {"no-version", "3 M3 Error! [JsonLevelImporter] Invalid buildVer!"},
        {"newer-core", "4 M3 Error! [JsonLevelImporter] CoreVersion 4+ required for mech: board!"},
        {"newer-mech", "5 M3 Error! [JsonLevelImporter] Version 85+ required for mech: camera!"},
        {"no-board", "6 M3 Error! [JsonLevelImporter] Can't create importer for missing block: board"},
        {"no-generator", "6 M3 Error! [JsonLevelImporter] Can't create importer for missing block: generator"},
        {"no-progression", "6 M3 Error! [JsonLevelImporter] Can't create importer for missing block: progression"},
        {"no-turn", "6 M3 Error! [JsonLevelImporter] Can't create importer for missing block: turn"},
        {"other-project", "7 M3 Error! [JsonLevelImporter] Wrong project (got:other, need:maple-grove)!"},
        {"unknown-block",
         "0 M3 Error! [BaseBlockImporterFactory] Can't create importer for block: teapot, for version: 20"},
        {"nameless-block",
         "0 M3 Error! [BaseBlockImporterFactory] Can't create importer for block: , for version: 20"},
        {"unknown-version",
         "0 M3 Error! [BaseBlockImporterFactory] Can't create importer for block: simple-tile, for version: 50"},
        {"old-progression",
         "0 M3 Error! [BaseBlockImporterFactory] Can't create importer for block: progression, for version: 20"},
        {"old-board-in-new-file", "4 M3 Error! [JsonLevelImporter] CoreVersion 23+ required for mech: board!"},
        {"no-block-format", "Not implemented: level block of mech swap"},
        {"empty-data", "0 M3 Error! [box] block has no data"},
        {"broken-data", "0 M3 Error! [box] block has no data"},
        {"data-without-object", "0 M3 Error! [box] block has no data"},
        {"board-too-small", "0 M3 Error! [board] invalid board size: 0x4"},
        {"board-too-big", "0 M3 Error! [board] invalid board size: 4x256"},
        {"enabled-cell-outside", "0 M3 Error! [board] invalid cell index: 4"},
        {"cell-outside", "0 M3 Error! [box] invalid cell index: 12"},
        {"cell-below-0", "0 M3 Error! [key] invalid cell index: -1"},
        {"page-outside", "0 M3 Error! [progression] page outside the board: (3,0;11x9)"},
        {"no-pages", "0 M3 Error! [progression] no pages"},
        {"slanting-gateway", "0 M3 Error! [portal] invalid gateway direction: downRight"},
        {"unknown-direction", "unknown dir id"},
        {"unknown-color", "0 M3 Error! [simple-tile] invalid color id: 6"},
        {"unknown-tile", "0 M3 Error! [generator] invalid tile: 13, 1"},
        {"missing-weight", "invalid data!"},
    };
    std::vector<std::string> files;
    for (const auto& [file, answer] : cases) {
        files.push_back(file);
        // The file name is added because all cases share this line, and a mismatch does not stop
        // the rest.
        EXPECT_EQ(TryImport(ReadLevelFile("broken/" + file + ".json")), answer) << file;
    }
    std::ranges::sort(files);
    EXPECT_EQ(files, LevelFileNames("broken"));
}

TEST(Levels, ClearForTheNext) {
    Level level;
    Import(level, ReadLevelFile("formats/box-55.json"));
    // Set by hand to something other than 0, so that the check after Clear proves a reset.
    level.levelId = 5;
    // Has to stop the test on failure, because the next line reads the first goal.
    ASSERT_EQ(level.Goals().size(), 1u);
    EXPECT_EQ(level.Goals()[0].mechId, MechId::SIMPLE_TILE);
    level.Clear();
    EXPECT_EQ(level.levelId, 0);
    EXPECT_FALSE(level.HasOptionalMech(MechId::BOX));
    M3Exception::ResetFirstError();
    try {
        level.GetMech<TurnLevelMech>();
        // Returns from the test without throwing, so a missing exception cannot end up in the
        // handler below.
        FAIL();
    } catch (const M3Exception& error) {
        EXPECT_EQ(error.Message(), "M3 Error! [Level] cant get mech item for: Quillmont::Match3::TurnLevelMech");
    }
}

// Shows how the chosen boosts turn into bonuses. BombAndRocket gives two, a line and a bomb, None
// gives nothing, and the other two give one each. The free flag passes to each bonus: "!" marks
// those that are not free, here the two from BombAndRocket.
TEST(Levels, StartBoostsBecomeBonuses) {
    using enum EStartAndFailBoostsType;
    StartBonusLevelMech mech;
    mech.startBoostsInfos = {{BombAndRocket, false}, {None, true}, {ColorBomb, true}, {DoubleJet, true}};
    std::string text;
    for (const StartBonus& bonus : mech.EnumerateSimpleBonuses()) text += bonus.Text() + (bonus.isFree ? " " : "! ");
    EXPECT_EQ(text, "SpawnTile(line)! SpawnTile(bomb)! SpawnTile(color-bomb) DoubleJet ");
    // Moves is no simple bonus, and the enumeration throws for it instead of leaving it out.
    mech.startBoostsInfos = {{Moves, true}};
    M3Exception::ResetFirstError();
    EXPECT_THROW(mech.EnumerateSimpleBonuses(), M3Exception);
}

TEST(Levels, PortalsLeadToTheirOtherEnd) {
    const PortalLevelMech::Portal portal{{{0, 0}, GridDir::DOWN}, {{2, 2}, GridDir::UP}};
    EXPECT_EQ(portal.GetAnotherGateway(portal.gateway1Layout), portal.gateway2Layout);
    EXPECT_EQ(portal.GetAnotherGateway(portal.gateway2Layout), portal.gateway1Layout);
    // The cell is that of the first gateway but the direction is not, so position and direction
    // must both match. A layout that belongs to neither end throws.
    M3Exception::ResetFirstError();
    EXPECT_THROW(portal.GetAnotherGateway({{0, 0}, GridDir::UP}), M3Exception);
}

/// Loads a round, too, where the file can be read at all.
bool TryPlay(std::string_view text) {
    // The round is declared after the level and so is destroyed before it, also when an error
    // skips round.Clear().
    Level level;
    LevelRound round;
    try {
        Import(level, text);
        // Only a round whose Load answers 0 is updated. Any other answer still counts as readable,
        // since the result is true unless an error is thrown.
        if (round.Load(level) == 0) round.Update(100);
        round.Clear();
        return true;
    } catch (const Base::Error&) {
        return false;
    }
}

/// Whatever a download or a bad disk makes of a file, it is a level or an error.
TEST(LevelFormats, SurviveAnyDamage) {
    // The order matters: the first 11 characters are the digits and the minus, which are all that
    // may replace a digit. The others are mostly JSON punctuation, which is likely to break the
    // syntax.
    constexpr std::string_view ALPHABET = "0123456789-{}[],:\"\\ .eE";
    Base::Log::SetConsole(false);
    // Turns the console back on however the test ends, so that later tests still log to it.
    const Base::ScopeGuard showLog([] { Base::Log::SetConsole(true); });
    // The fixed seed gives the same damage in each run, so a failure can be repeated.
    Base::Random random(2024);
    int readable = 0;
    for (const std::string& name : LevelFileNames("formats")) {
        const std::string text = ReadLevelFile("formats/" + name + ".json");
        for (int round = 0; round < 400; ++round) {
            std::string damaged = text;
            // Every fourth round first cuts the file short, possibly to nothing. The loop below
            // therefore checks for empty text before it picks a place.
            if (round % 4 == 0)
                damaged.resize(static_cast<std::size_t>(random.Range(0, static_cast<int>(text.size()))));
            // The upper bound of Range is exclusive, as its use for indices below requires, so
            // this changes one to three characters.
            for (int i = random.Range(1, 4); i > 0 && !damaged.empty(); --i) {
                const auto place = static_cast<std::size_t>(random.Range(0, static_cast<int>(damaged.size())));
                // Digits for digits keep most files readable, so that the damage gets as far as the readers.
                const bool isDigit = std::isdigit(static_cast<unsigned char>(damaged[place])) != 0;
                // A digit takes one of the indices 0 to 10, so a 7 can become 0 to 9 or a minus.
                // Any other character can become anything in the alphabet.
                damaged[place] = ALPHABET[static_cast<std::size_t>(
                    random.Range(0, isDigit ? 11 : static_cast<int>(ALPHABET.size())))];
            }
            // Counts the files that still gave a level. Only Base::Error is caught in TryPlay, so
            // any other exception leaves the loop and fails the test.
            readable += TryPlay(damaged);
        }
    }
    // Without this the test would also pass if the parser refused each damaged text and no block
    // reader ever saw one.
    EXPECT_GT(readable, 500);
}

// The needed version follows from the content, not just from the version given: a cookie block of
// version 44 needs 44 with "goal" but only 28 with "isGoalAll". The two goals in the table need 76
// and the four need 81. An answer of 0 names no reader version, as for the bomb.
TEST(LevelFormats, NeedNoNewerReaderThanTheirContent) {
    struct {
        int mechId, version;
        const char* data;
        int needed;
    } CASES[] = {
        {MechId::COOKIE, 44, R"({"goal":1})", 44},
        {MechId::COOKIE, 44, R"({"isGoalAll":true})", 28},
        {MechId::SIMPLE_TILE, 44, R"({"noTiles":[3]})", 20},
        {MechId::BOMB, 50, R"({"tiles":[]})", 0},
        {MechId::GOAL, 81, R"({"goals":[{"a":1},{"a":2}]})", 76},
        {MechId::GOAL, 81, R"({"goals":[{},{},{},{}]})", 81},
        {MechId::WATER, 21, R"({"goalDir":1})", 20},
        {MechId::TV, 48, R"({"tvs":[{"p":1},{"hpcl":[2]}]})", 48},
        {MechId::JAM, 74, "{}", 74},
    };
    for (const auto& [mechId, version, data, needed] : CASES)
        EXPECT_EQ(GetMinRequiredVersion(mechId, version, Base::Json::Parse(data)), needed) << mechId << " " << data;

    // What it answers can be read.
    for (const MechDescriptor& mech : Mechs()) {
        // A mech without level data has no readers to ask about.
        if (!mech.levelData) continue;
        for (const BlockReader& reader : mech.levelData->readers) {
            // An empty object stands for a block that uses no fields. The answer must be 0 or the
            // version of one of the mech's own readers, since a number between two versions would
            // name a reader that does not exist.
            const int needed = GetMinRequiredVersion(mech.id, reader.version, Base::Json::Object());
            EXPECT_TRUE(needed == 0 || std::ranges::find(mech.levelData->readers, needed, &BlockReader::version) !=
                                           mech.levelData->readers.end())
                << mech.name << " " << reader.version;
        }
    }
}
