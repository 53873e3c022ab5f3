/*
 * Shows a burst and a spawn animation as soon as the bonus mech reports a new boost tile. The view
 * only listens and passes the tile to the gfx block, which owns the effects.
 */
#include "game/match3/views/helpers/StartBonusMechView.h"
#include "engine/mechs/flow/StartBonusMech.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {

void StartBonusMechGfx::ShowSpawnFx(GridCell pos) {
    ShowBurst(spawnFx.GetInstance(Layers().explosion.fx), BoardView::GetCellCenter(pos));
}

void StartBonusMechGfx::ShowBoostSpawn(const BoardCell& cell, Tile& boostTile) {
    ShowSpawnFx(cell.Pos());
    // A tile whose view can't play a spawn animation gets the burst alone.
    if (auto* view = TilesView::Get().GetTileViewAs<ISpawnableTileView>(&boostTile)) view->ShowStartSpawn();
}

namespace {

class StartBonusMechView final : public MechViewOf<StartBonusMech>, public IStartBonusMechListener {
public:
    using MechViewOf::MechViewOf;

    void OnKillTileForSpawnPlace(BoardCell&, Tile&, int) override {}
    void OnStartBoostSpawn(BoardCell& cell, Tile& boostTile) override {
        StartBonusMechGfx::Get().ShowBoostSpawn(cell, boostTile);
    }
    void OnAddTurns(int) override {}
    // Win streak boosts get no staging of their own here: they come through OnStartBoostSpawn and
    // appear one by one like the others.
    void OnBeginWinStreakActivations() override {}
    void OnEndWinStreakActivations() override {}

private:
    void PerformLoad() override { ListenTo(_mech.listener, *this); }
};

} // namespace

extern const MechViewKind START_BONUS_VIEW = MechViewKindOf<StartBonusMechView, StartBonusMechGfx>;

} // namespace Quillmont::Game::M3
