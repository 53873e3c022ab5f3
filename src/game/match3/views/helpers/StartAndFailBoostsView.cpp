/*
 * Shows the boost tiles that the bonus mech puts on the board. Normally a tile appears at once
 * with a burst, but between the begin and end of win streak activations the callbacks only store
 * their data in _bagView, which plays it all when the end is reported.
 */
#include "game/match3/views/helpers/StartAndFailBoostsView.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {

extern const MechViewKind START_BONUS_VIEW = MechViewKindOf<StartAndFailBoostsView, StartAndFailBoostsMechGfx>;

void StartAndFailBoostsMechGfx::ShowBoostAppearFx(GridCell pos) {
    ShowBurst(boostAppearFx.GetInstance(Layers().explosion.fx), BoardView::GetCellCenter(pos));
}

M3GfxAnimation& StartAndFailBoostsMechGfx::GetBag(int winStreakLevel, bool isDouble, Transform& parent) {
    constexpr int LARGEST = 5;
    // Level 0 takes bag 1 and level 7 takes bag 5. Only the largest has a double form: level 7
    // gives "StartBonus_Bag5_X2", level 3 stays "StartBonus_Bag3".
    const int level = std::clamp(winStreakLevel, 1, LARGEST);
    const std::string name = Base::Format("StartBonus_Bag{0}{1}", level, isDouble && level == LARGEST ? "_X2" : "");
    // A pool is made when its name is first asked for and found again later.
    return _bags.try_emplace(name, name).first->second.GetInstance(parent);
}

void StartAndFailBoostsView::OnBoostSpawn(const BoardCell& cell, Tile& boostTile) {
    StartAndFailBoostsMechGfx::Get().ShowBoostAppearFx(cell.Pos());
    if (auto* view = TilesView::Get().GetTileViewAs<ISpawnableTileView>(&boostTile)) view->ShowStartSpawn();
}

void StartAndFailBoostsView::OnKillTileForSpawnPlace(BoardCell&, Tile& tile, int spawnBoostMechId) {
    if (_winStreakActivationsInProgress) _bagView.AddKilledTile(tile, spawnBoostMechId);
}

void StartAndFailBoostsView::OnStartBoostSpawn(BoardCell& cell, Tile& boostTile) {
    if (_winStreakActivationsInProgress) _bagView.AddBoost(cell, boostTile);
    else OnBoostSpawn(cell, boostTile);
}

void StartAndFailBoostsView::OnAddTurns(int addTurnCount) {
    if (_winStreakActivationsInProgress) _bagView.AddTurns(addTurnCount);
}

void StartAndFailBoostsView::OnEndWinStreakActivations() {
    // Lowered first, so boosts that spawn from now on appear directly.
    _winStreakActivationsInProgress = false;
    _bagView.Show();
}

} // namespace Quillmont::Game::M3
