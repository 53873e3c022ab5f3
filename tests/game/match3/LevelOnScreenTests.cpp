#include "engine/rules/ReplayController.h"
#include "engine/rules/RoundDigest.h"
#include "game/match3/LevelStage.h"
#include <gtest/gtest.h>

namespace Quillmont::Game::M3 {
namespace {

TEST(LevelOnScreen, EveryTileHasOneViewInItsPlace) {
    LevelStage stage({.seed = 5});
    stage.screen.Load(stage.LevelFrom("main/001.json"));
    stage.driver.RunFor(3);
    const MechApi& api = stage.screen.Round().Api();
    EXPECT_EQ(TilesView::Get().Count(), api.BoardTiles().size());
    for (const Tile* tile : api.BoardTiles()) {
        const Vec3 place = TilesView::Get().GetTileViewByModel(tile)->Display().LocalPosition();
        EXPECT_EQ(place, BoardView::GetCellCenter(tile->fixedCell->Pos()));
    }
    stage.screen.Unload();
    EXPECT_EQ(M3Pools::Get().UsedCount(), 0);
    EXPECT_EQ(RoundInteractions::Get().LockCount(), 0);
    EXPECT_EQ(stage.driver.FaultCount(), 0);
}

} // namespace
} // namespace Quillmont::Game::M3
