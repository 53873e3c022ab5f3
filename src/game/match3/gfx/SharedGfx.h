#pragma once
#include "game/match3/gfx/M3GfxBlock.h"

namespace Quillmont::Game::M3 {

/// What several elements show.
class SharedGfx final : public MechGfx<SharedGfx> {
public:
    void Populate(LevelRound& round) override;

    /// A cell lights up, as when a wave runs over it; more faintly when many do at once.
    void ShowCellHighlightFx(GridCell cell, float delay = 0, float speedCoef = 1);
    M3GfxAnimation& GetWhiteCellFrame(Transform& parent) { return _whiteCellFramePool.GetInstance(parent); }
    M3GfxAnimation& GetRocketExplosion(Transform& parent) { return _rocketFinalExplosionsPool.GetInstance(parent); }
    M3GfxAnimation& GetColoredExplosion(int colorId, Transform& parent) {
        return _coloredExplosionPools.GetInstance(colorId, parent);
    }

    /// Of effects that a tile leaves behind; black for one without any.
    Color GetFxColorByTile(const Tile& tile) const;
    static Color GetFxColor(int colorId);

    const M3Sprite& DefaultShadowSprite() const { return _defaultShadowSprite; }
    /// What TryCreateTileVariantImage gives for a kind with one picture.
    SceneObject& CreateTileImage(const M3Sprite& sprite, Transform& parent) const;
    SceneObject& CreateTileContent(Transform& parent) const { return _tileContentPrefab.Clone(parent); }

private:
    bool IsOneOfMany();

    ByAnimatorM3GfxAnimationPool _whiteCellFramePool{"Shared_WhiteCellFrame"};
    float _firstOfWave = 0; ///< when the cells that shine now began, in milliseconds of the level
    int _shiningCells = 0;
    ByActivationM3GfxAnimationPool _rocketFinalExplosionsPool{"Shared_FinalExplosion", 0.5f};
    M3ColorPools<ByActivationM3GfxAnimationPool> _coloredExplosionPools{[](int colorId) {
        return std::make_unique<ByActivationM3GfxAnimationPool>(WithColorName("Shared_ColoredExplosion-", colorId),
                                                                0.5f);
    }};
    M3Sprite _defaultShadowSprite = GetSprite("shared-default-shadow");
    M3GfxTemplate _tileImagePrefab{"Shared_TileImage"};
    M3GfxTemplate _tileContentPrefab{"Shared_TileContent"};
};

} // namespace Quillmont::Game::M3
