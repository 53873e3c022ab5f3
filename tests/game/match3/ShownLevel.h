/*
 * Checks for tests that run a match-3 level together with its views, comparing what the scene
 * shows with what the round's model holds. They reach the level through shared objects such as
 * LevelRoundView and TilesView, so it has to be loaded before they are called. The tile and panel
 * checks need a board at rest, while the replay check plays the same moves in a second round
 * without views. The last check unloads the stage, so it has to come after the others.
 */
#pragma once
#include "engine/mechs/StandardListeners.h"
#include "engine/mechs/flow/GoalMech.h"
#include "engine/rules/ReplayController.h"
#include "engine/rules/RoundDigest.h"
#include "game/match3/LevelStage.h"
#include "game/match3/screen/LevelPreparation.h"
#include "platform/scene/Scene.h"
#include "platform/ui/Label.h"
#include <gtest/gtest.h>

/// What holds for every level on screen.
namespace Quillmont::Game::M3 {

// Both lookups are dereferenced directly, so the panel has to be in the scene with this path below
// it.
inline SceneObject& ConditionPanelObject() {
    return *Scenes::FindObject("LevelConditionPanel")->FindChild("Safe/Place/Sheet");
}
/// 0 when it is hidden or empty.
inline int ShownNumber(const SceneObject& parent, const char* path) {
    const SceneObject& object = *parent.FindChild(path);
    const std::string text(object.Get<Label>().Text());
    // A hidden label counts as 0 whatever text it still holds. A visible one has to begin with a
    // number, or std::stoi throws.
    return object.IsActiveInHierarchy() && !text.empty() ? std::stoi(text) : 0;
}
inline int ShownTurns() { return ShownNumber(ConditionPanelObject(), "Moves/Number/Text"); }

/// While no tile moves.
inline void ExpectTilesStandInTheirCells() {
    const auto& tiles = LevelRoundView::Get().Api().BoardTiles();
    // Equal counts, together with a view found for each tile below, leave no room for a view whose
    // tile has gone.
    EXPECT_EQ(TilesView::Get().Count(), tiles.size());
    for (const Tile* tile : tiles) {
        const TileView* view = TilesView::Get().GetTileViewByModel(tile);
        ASSERT_TRUE(view) << tile->Text();
        const Vec3 offset = view->Display().LocalPosition() - BoardView::GetCellCenter(tile->fixedCell->Pos());
        EXPECT_LT(offset.Length(), 1e-4f) << tile->Text();
        EXPECT_EQ(view->Display().LocalScale().XY(), Vec2(1, 1)) << tile->Text();
        EXPECT_TRUE(view->Display().Owner().IsActiveInHierarchy()) << tile->Text();
    }
}

/// Turns and goals, while nothing flies to their panels.
inline void ExpectPanelsShowWhatIsLeft() {
    const LevelRoundView& round = LevelRoundView::Get();
    // A balance below zero is compared as 0, which is also what a hidden or empty label gives.
    EXPECT_EQ(ShownTurns(), std::max(0, round.Api().TurnMech().TurnsCountBalance().LeftCount()));
    const auto& items = ConditionPanelObject().FindChild("Numbers")->GetTransform().Children();
    const auto& goals = round.GetMech<GoalMech>()->RoundGoals();
    // Goals and panel children are paired by index, so their order has to match. The assertion
    // also keeps items[i] in range.
    ASSERT_EQ(items.size(), goals.size());
    for (std::size_t i = 0; i < goals.size(); ++i) {
        const M3CountRelation& progress = goals[i]->progress;
        // A Collect goal shows what has been gathered so far, other goals what is still missing.
        const bool isCollected = goals[i]->Mode() == EGoalMode::Collect;
        EXPECT_EQ(ShownNumber(items[i]->Owner(), "Count/Text"),
                  isCollected ? progress.CurrentCount() : progress.LeftCount());
    }
}

/// Views only watch: its moves make the same round without them, at any moment.
inline void ExpectTheSameWithoutViews(Match3Screen& screen) {
    LevelRound& shown = screen.Round();
    Level level;
    LevelPreparation::PrepareLevel(level, *screen.Params().importer, screen.Params());
    // Playback gets a Replay object of its own, made from the shown round's moves up to now.
    level.replay.LoadForPlayback(std::make_shared<Replay>(shown.GetReplay()));
    LevelRound alone;
    StandardListeners listeners;
    ASSERT_EQ(alone.Load(level), 0);
    listeners.Join(alone);
    // One update covers the whole passed time, however many frames the shown round took for it, so
    // the result must not depend on the step. The listeners have to join before it, or they would
    // miss the moves.
    alone.Update(shown.PassedTime());
    EXPECT_EQ(GetRoundDigest(alone.Api()), GetRoundDigest(shown.Api()));
}

/// Leaves the level, at any moment.
inline void ExpectNothingLeft(LevelStage& stage) {
    stage.screen.Unload();
    ASSERT_EQ(M3Pools::Get().UsedCount(), 0);
    ASSERT_EQ(RoundInteractions::Get().LockCount(), 0);
    ASSERT_EQ(TilesView::Get().Count(), 0u);
    ASSERT_EQ(stage.driver.FaultCount(), 0);
}

} // namespace Quillmont::Game::M3
