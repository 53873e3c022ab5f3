#pragma once
#include "engine/mechs/tiles/SimpleTileMech.h"
#include "game/match3/views/MechView.h"
#include "game/match3/views/TileView.h"

namespace Quillmont::Game::M3 {

class SimpleTileMechGfx final : public MechGfx<SimpleTileMechGfx> {
public:
    SimpleTileMechGfx();
    void Populate(LevelRound& round) override;
    SceneObject* TryCreateTileVariantImage(TileVariant tileVariant, Transform& parent) override;

    M3GfxAnimation& GetElement(int colorId, Transform& parent) { return _elementPools.GetInstance(colorId, parent); }
    /// The pieces of a tile of that colour fly apart at that place.
    void ShowBlowFx(int colorId, Vec3 place, float delay = 0);
    const M3Sprite& GetTileSprite(int colorId) const { return _tileSprites[colorId]; }

private:
    M3ColorSprites _tileSprites = GetColorSprites("simpleTile-");
    M3ColorPools<ByAnimatorM3GfxAnimationPool> _elementPools;
    M3ColorPools<ByActivationM3GfxAnimationPool> _blowFxPools;
};

/// An ordinary tile in its colour.
class SimpleTileView final : public OneAnimTileView<Tile>, public IColoredTileView, public ITappedTileView {
public:
    void ShowBlow() override { ShowBlowInColor(GetTile().ColorId()); }
    /// Something else takes its place; the pieces are of that colour.
    void ShowBlowInColor(int colorId);

    void SaveDataForShowMatch(int index) override;
    int SavedForShowMatchIndex() const override { return _savedIndex; }
    void ShowMatch(float delay) override;
    M3GfxAnimation* UnlinkMainAnimForEmergence() override;
    M3PoolableGo* DisconnectAndGetView() override { return UnlinkMainAnimForEmergence(); }
    void UpdateContentColor() override;
    void ForceShuffleComplete() override { UpdateContentColor(); }
    void ShowTapEffect() override;
    void ShowAppear(float speed) override;
    void ShowIdle() override;

    /// It was something else before: that plays its last state once, then the tile stands in its place. Whatever
    /// happens to the tile ends it at once.
    void ShowTransformationFrom(M3GfxAnimation& former, std::string_view stateName);

    // The mega boost lifts the tiles that it takes above the dark board; what is left below fades.
    void PlayFromCellMegaBoostAppear(bool fastMode);
    void PlayOtherCellMegaBoostAppear();

private:
    void PerformLoad() override;
    void PerformFreeze() override;
    void PerformClear() override;
    void CompleteTransformation();
    /// Swells and is gone, at that speed; its pieces fly after a delay.
    void Burst(int colorId, float speed, float piecesDelay);
    M3GfxAnimation& LiftForMegaBoost(std::string_view stateName);
    void PlayFromCellMegaBoostAppearAlphaOnly();

    M3GfxAnimation* _formerAnim = nullptr; ///< shown in place of the tile
    bool _isCellHighlightedForMegaBoost = false;
    int _savedIndex = 0, _savedColorId = 0;
};

/// Counts the tiles that go, and sends those that a goal wants to the panel.
class SimpleTileMechView final : public MechViewOf<SimpleTileMech>,
                                 public ISimpleTileMechListener,
                                 public ISpriteGoalFlyView {
public:
    using MechViewOf::MechViewOf;

    void OnKillTile(Tile& tile) override;
    M3Sprite GetSpriteForGoalPanel(const Goal& goal) override;
    Goal* FindGoalForTileFly(Tile& tile) override { return _mech.GetMainGoal(tile.ColorId()); }
    M3Sprite GetSpriteForGoalElement(const GoalElement& element) override;

private:
    void PerformLoad() override { ListenTo(_mech.listener, *this); }
};

} // namespace Quillmont::Game::M3
