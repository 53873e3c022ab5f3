/*
 * Gives bombs their picture and tile view, and shows the blast when the mech reports a wave. Tile
 * animations and explosions come from two pools in BombMechGfx, and BoostTileView decides how the
 * tile stirs and bursts. The blast is started by the mech's listener calls, not by the tile view.
 */
#include "engine/mechs/boosts/BombMech.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/BoardMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/boosts/BoostTileView.h"

namespace Quillmont::Game::M3 {

namespace {

class BombMechGfx final : public MechGfx<BombMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Bomb_Element"};
    ByActivationM3GfxAnimationPool explosions{"Bomb_Explosion", 1.55f};

    void Populate(LevelRound&) override {
        elements.Populate(16);
        explosions.Populate(16);
    }
    SceneObject* TryCreateTileVariantImage(TileVariant, Transform& parent) override {
        return &SharedGfx::Get().CreateTileImage(_imageSprite, parent);
    }

private:
    M3Sprite _imageSprite = GetSprite("bomb");
};

class BombTileView final : public BoostTileView<BombTile> {
    // BoostTileView plays what is stored here and skips its animations while the pointer is null,
    // so this must be set before the tile can show anything.
    void PerformLoad() override { _mainAnim = &BombMechGfx::Get().elements.GetInstance(Content()); }
};

/// Shows how a bomb goes off: one blast, and the board shakes.
class BombMechView final : public MechViewOf<BombMech>, public IBombMechListener, public ITileFxColorProvideMechView {
public:
    using MechViewOf::MechViewOf;

    void OnBombWaveStarted(BoardCell& epicenter) override {
        // The burst lives in the explosion layer, not in the tile's content, and nobody here keeps
        // it: ShowBurst has it released after playing.
        ShowBurst(BombMechGfx::Get().explosions.GetInstance(Layers().explosion.fx),
                  BoardView::GetCellCenter(epicenter.Pos()));
        PlayLevelClip("bomb");
        ILevelGame::Get().Book().AddBomb(1);
        LevelRoundView::Get().GetMechView<BoardMechView>()->TriggerShakeAfter(0.1f, 0.2f, 0.3f);
    }
    // Called cell by cell, so the highlights spread at the pace of the mech's wave.
    void OnBombWaveProcessHitCell(BoardCell& cell) override { SharedGfx::Get().ShowCellHighlightFx(cell.Pos(), 0.5f); }
    Color GetFxColorByTile(const Tile&) const override { return {0.314f, 0.588f, 0.894f}; }

private:
    void PerformLoad() override { ListenTo(_mech.listener, *this); }
};

} // namespace

extern const MechViewKind BOMB_VIEW = MechViewKindOf<BombMechView, BombMechGfx, BombTileView, 16>;

} // namespace Quillmont::Game::M3
