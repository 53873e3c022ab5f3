/*
 * Checks which moves come of touches on one fixed level. Finger starts the level, turns board
 * cells into screen points and sends taps and strokes through the stage's driver; Moves then reads
 * the round's replay log back as text. A table pairs each touch with the text expected, where an
 * empty string means that no move was logged.
 */
#include "engine/core/ReplayText.h"
#include "game/match3/LevelStage.h"
#include "game/match3/views/InputMechView.h"
#include <gtest/gtest.h>

namespace Quillmont::Game::M3 {
namespace {

// The first number is the row, counted downwards, and the second the column: RIGHT adds one to the
// column, ABOVE takes one from the row.
constexpr GridCell TILE{8, 4}, RIGHT{8, 5}, ABOVE{7, 4}, FAR{8, 7}, ROCKET{1, 0};

/// What fingers do on a level, and the moves that come of it.
struct Finger {
    Finger() {
        EXPECT_EQ(stage.Play("demo/combo.json", 3), "");
        EXPECT_TRUE(stage.AwaitPlay());
    }
    static Vec2 On(GridCell cell, Vec2 pixelsAside = {}) { return InputMechView::GetScreenPoint(cell) + pixelsAside; }
    void Tap(GridCell cell, float pause = 0.2f) {
        stage.driver.Tap(On(cell));
        stage.driver.RunFor(pause);
    }
    void Swipe(Vec2 from, Vec2 to, float seconds = 0.1f) {
        stage.driver.Swipe(from, to, seconds);
        stage.driver.RunFor(0.3f);
    }
    std::string Moves() {
        std::string moves;
        for (const InputActionLogItem& item : stage.screen.Round().GetReplay().inputActionLogItems)
            moves += ToText(item.action) + ";";
        return moves;
    }
    LevelStage stage;
};

TEST(InputView, TouchesBecomeMoves) {
    // Half a cell is some 58 pixels here: from there the finger enters the neighbour at once.
    const Vec2 edge{54, 0};
    const struct {
        const char* what;
        std::function<void(Finger&)> touch;
        const char* moves;
    } cases[] = {
        {"a drag", [](Finger& f) { f.Swipe(f.On(TILE), f.On(RIGHT)); }, "swap (8,4) -> (8,5);"},
        {"too short to be one",
         [&](Finger& f) {
             // From 54 pixels aside, 9 more end at 63 and 11 more at 65. Both are past the border
             // at 58, so the length of the stroke decides.
             f.Swipe(f.On(TILE, edge), f.On(TILE, edge + Vec2{9, 0}));
         },
         ""},
        {"just long enough",
         [&](Finger& f) {
             f.Swipe(f.On(TILE, edge), f.On(TILE, edge + Vec2{11, 0}));
         },
         "swap (8,4) -> (8,5);"},
        {"over several cells at once",
         [](Finger& f) {
             // The finger jumps six rows up and one column right in no time; the tile still moves
             // one cell, along the longer way.
             f.Swipe(f.On(TILE), f.On({2, 5}), 0);
         },
         "swap (8,4) -> (7,4);"},
        {"off the board",
         [](Finger& f) {
             f.Swipe(f.On(TILE), f.On(TILE) - Vec2{0, 150});
         },
         ""},
        {"two taps",
         [](Finger& f) {
             f.Tap(TILE, 3); // an ordinary tile stays chosen
             f.Tap(ABOVE);
         },
         "swap (8,4) -> (7,4);"},
        {"two taps far apart",
         [](Finger& f) {
             f.Tap(TILE);
             f.Tap(FAR);
         },
         ""},
        {"a double tap on a boost tile",
         [](Finger& f) {
             f.Tap(ROCKET);
             f.Tap(ROCKET);
         },
         "boost trigger at (1,0);"},
        {"the second one too late",
         [](Finger& f) {
             // With the usual 0.2 seconds between them the taps would make a pair.
             f.Tap(ROCKET, 2.1f);
             f.Tap(ROCKET);
         },
         ""},
        {"a lock in between",
         [](Finger& f) {
             f.Tap(TILE);
             auto& input = *LevelRoundView::Get().GetMechView<InputMechView>();
             // The lock drops the chosen tile, so RIGHT, though next to TILE, finds nothing to
             // swap with after RemoveLock.
             input.AddLock();
             f.Tap(ABOVE);
             input.RemoveLock();
             f.Tap(RIGHT);
         },
         ""},
        {"a tap that makes a rocket",
         [](Finger& f) {
             auto& input = *LevelRoundView::Get().GetMechView<InputMechView>();
             input.EnableDebugTileTransform(EDbgTransformMode::LineVer);
             f.Tap(TILE);
             input.DisableDebugTileTransform();
             f.Tap(FAR);
         },
         "dbg spawn line tile (ver) at (8,4);"},
    };
    for (const auto& c : cases) {
        // A new level for each case, since the log would otherwise hold the moves of the cases
        // before.
        Finger finger;
        c.touch(finger);
        EXPECT_EQ(finger.Moves(), c.moves) << c.what;
    }
}

} // namespace
} // namespace Quillmont::Game::M3
