#pragma once
#include "game/match3/gfx/M3ColorItemSet.h"

namespace Quillmont::Game::M3 {

/// The pictures and effects of one element, as pools and sprites in its fields. It is made for the first round that has
/// the element, and kept as long as the screen.
class M3GfxBlock {
public:
    M3GfxBlock() = default;
    M3GfxBlock(const M3GfxBlock&) = delete;
    M3GfxBlock& operator=(const M3GfxBlock&) = delete;
    virtual ~M3GfxBlock() = default;

    /// Before each round that has the element: makes what will be needed, so that nothing is made while people play.
    virtual void Populate(LevelRound&) {}
    /// For elements that generators can drop: a still picture of such a tile of this mech.
    virtual SceneObject* TryCreateTileVariantImage(TileVariant, Transform& /*parent*/) { return nullptr; }
};

/// A block that its views reach by name: `CookieMechGfx::Get()`.
template<class Block>
class MechGfx : public M3GfxBlock, public Base::Instance<Block> {};

/// All blocks of a screen.
class M3Gfx final : public Base::Instance<M3Gfx> {
public:
    M3Gfx();
    ~M3Gfx();

    /// Makes the blocks that the round needs and that are not there yet.
    void TryInitAllBlocks(LevelRound& round);
    void PopulateAllBlocks(LevelRound& round);
    /// Throws when no block knows the kind.
    SceneObject& CreateTileVariantImage(TileVariant tileVariant, Transform& parent);

private:
    struct Block;
    std::vector<Block> _blocks; ///< in the order in which rounds needed them
};

} // namespace Quillmont::Game::M3
