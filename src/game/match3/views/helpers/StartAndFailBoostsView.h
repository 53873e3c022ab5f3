#pragma once
#include "engine/mechs/flow/StartBonusMech.h"
#include "game/match3/gfx/M3GfxBlock.h"
#include "game/match3/views/helpers/BagView.h"

namespace Quillmont::Game::M3 {

class StartAndFailBoostsMechGfx final : public MechGfx<StartAndFailBoostsMechGfx> {
public:
    ByActivationM3GfxAnimationPool boostAppearFx{"StartBonus_SpawnFx", 2.2f}, bagFx{"StartBonus_BagFx", 1},
        bagDropUiFx{"StartBonus_BagDropUiFx", 1};
    M3GfxImagePool bagDrops{"StartBonus_BagDrop"}, bagDropsUi{"StartBonus_BagDropUi"};
    void Populate(LevelRound&) override { boostAppearFx.Populate(3); }

    void ShowBoostAppearFx(GridCell pos);
    M3GfxAnimation& GetBag(int winStreakLevel, bool isDouble, Transform& parent);

private:
    std::map<std::string, ByAnimatorM3GfxAnimationPool> _bags; ///< by their templates
};

/// Boost tiles that nobody made by a match: chosen before the level, bought to go on, or won by a streak.
class StartAndFailBoostsView final : public MechViewOf<StartBonusMech>, public IStartBonusMechListener {
public:
    using MechViewOf::MechViewOf;

    /// A boost tile comes out of nothing.
    static void OnBoostSpawn(const BoardCell& cell, Tile& boostTile);

    void OnKillTileForSpawnPlace(BoardCell& cell, Tile& tile, int spawnBoostMechId) override;
    void OnStartBoostSpawn(BoardCell& cell, Tile& boostTile) override;
    void OnAddTurns(int addTurnCount) override;
    void OnBeginWinStreakActivations() override { _winStreakActivationsInProgress = true; }
    void OnEndWinStreakActivations() override;

private:
    void PerformLoad() override { ListenTo(_mech.listener, *this); }
    void PerformClear() override { _bagView.Clear(); }

    bool _winStreakActivationsInProgress = false;
    BagView _bagView;
};

} // namespace Quillmont::Game::M3
