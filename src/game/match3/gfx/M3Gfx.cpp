/*
 * Makes the graphics blocks of a screen when a round first needs them, fills them for a round and
 * asks them for tile pictures. TryInitAllBlocks has to come before PopulateAllBlocks, which walks
 * just the blocks that are in the list. Blocks stay there when a later round lacks their mech.
 */
#include "base/Text.h"
#include "game/match3/gfx/SharedGfx.h"
#include "game/match3/views/HintView.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {

struct M3Gfx::Block {
    int mechId; ///< NONE for what every round needs
    std::unique_ptr<M3GfxBlock> gfx;
};

// Defined here because the vector needs the full Block, which the header merely declares.
M3Gfx::M3Gfx() = default;
M3Gfx::~M3Gfx() = default;

void M3Gfx::TryInitAllBlocks(LevelRound& round) {
    if (_blocks.empty()) {
        _blocks.push_back({MechId::NONE, MakeGfx<SharedGfx>()});
        _blocks.push_back({MechId::NONE, MakeGfx<HintGfx>()});
    }
    for (const MechViewRow& row : MechViews()) {
        const bool isThere =
            std::any_of(_blocks.begin(), _blocks.end(), [&](const Block& b) { return b.mechId == row.mechId; });
        if (!isThere && row.kind && row.kind->createGfx && round.HasMech(row.mechId))
            _blocks.push_back({row.mechId, row.kind->createGfx()});
    }
}

void M3Gfx::PopulateAllBlocks(LevelRound& round) {
    // Blocks kept from earlier rounds are passed over when this round lacks their mech.
    for (const Block& block : _blocks)
        if (block.mechId == MechId::NONE || round.HasMech(block.mechId)) block.gfx->Populate(round);
}

SceneObject& M3Gfx::CreateTileVariantImage(TileVariant tileVariant, Transform& parent) {
    for (const Block& block : _blocks) {
        if (block.mechId != tileVariant.parentMechId) continue;
        if (SceneObject* image = block.gfx->TryCreateTileVariantImage(tileVariant, parent)) return *image;
    }
    throw Base::Error(Base::Format("Failed to create image for tile variant: {0}", tileVariant.Text()));
}

} // namespace Quillmont::Game::M3
