#pragma once
#include "game/match3/gfx/M3GfxBlock.h"

namespace Quillmont::Game::M3 {

class StartBonusMechGfx final : public MechGfx<StartBonusMechGfx> {
public:
    ByActivationM3GfxAnimationPool spawnFx{"StartBonus_SpawnFx", 2.2f};
    void Populate(LevelRound&) override { spawnFx.Populate(3); }

    void ShowSpawnFx(GridCell pos);
    /// A boost tile comes out of nothing: brought along, bought, or earned.
    void ShowBoostSpawn(const BoardCell& cell, Tile& boostTile);
};

} // namespace Quillmont::Game::M3
