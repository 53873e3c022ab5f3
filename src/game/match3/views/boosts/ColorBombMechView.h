#pragma once
#include "engine/mechs/boosts/ColorBombMech.h"
#include "game/match3/gfx/M3GfxBlock.h"
#include "game/match3/views/TileView.h"

namespace Quillmont::Game::M3 {

class ColorBombMechGfx final : public MechGfx<ColorBombMechGfx> {
public:
    static constexpr int PETARD_VARIATIONS = 4;

    M3GfxAnimation& GetElement(Transform& parent) { return _colorBombTileViewPool.GetInstance(parent); }
    /// With its fuse lit when it flies.
    M3GfxAnimation& GetPetard(int variationIndex, Transform& parent, bool flies);

    void Populate(LevelRound&) override;
    SceneObject* TryCreateTileVariantImage(TileVariant variant, Transform& parent) override;

private:
    ByAnimatorM3GfxAnimationPool _colorBombTileViewPool{"ColorBomb_Tile"};
    ByAnimatorM3GfxAnimationPool _colorBombPetardPool{"ColorBomb_Petard"};
    std::vector<M3Sprite> _petardHeadSprites = GetSprites("colorBomb-petardHead-", 1, PETARD_VARIATIONS);
    M3Sprite _imageSprite = GetSprite("firework-icon");
};

/// A firework box and the petards that stand in it. They move as one.
struct Firework {
    M3GfxAnimation* box = nullptr;
    std::array<M3GfxAnimation*, ColorBombMechGfx::PETARD_VARIATIONS> petards{};

    template<class F>
    void ForEachPart(F f) const {
        for (M3GfxAnimation* petard : petards) f(*petard);
        f(*box);
    }
    /// Goes off in its place; when its last petard has left, it returns to the pools.
    void FireAndRelease() const;
    void Release() const {
        ForEachPart([](M3GfxAnimation& part) { part.Release(); });
    }
};

class ColorBombTileView final : public TileViewOf<ColorBombTile>, public ISpawnableTileView {
public:
    void ShowAppear(float) override { ShowIdle(); }
    void ShowIdle() override;
    void ShowStartSpawn() override;
    void ShowMatchSpawn() override;
    void ShowColorBombSpawn() override {}
    void ShowBlow() override;
    M3PoolableGo* DisconnectAndGetView() override;
    /// The whole of it, for whoever shows how it goes; none when it is taken.
    std::optional<Firework> DisconnectFirework() { return std::exchange(_firework, std::nullopt); }

private:
    void PerformLoad() override;
    void PerformClear() override;
    void PerformFreeze() override;
    void PerformUnfreeze() override { PlayIdle(); }
    void EnumerateCurrentContentSpriteRenderers(std::vector<SpriteRenderer*>& sprites) const override;
    void PlayIdle();
    void PlayBeforeIdle(std::string_view stateName, float delay);

    std::optional<Firework> _firework;
};

/// A petard leaves the cell and comes down on the tile after so many seconds, when the engine hits it.
void FlyPetard(const Tile& targetTile, float duration, GridCell startCell);
/// The same later, unless the tile has died by then. In milliseconds, as the engine tells.
void FlyPetardAfter(int startDelay, Tile& targetTile, int flyDuration, const BoardCell& startCell);

} // namespace Quillmont::Game::M3
