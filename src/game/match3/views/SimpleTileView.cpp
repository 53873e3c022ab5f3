#include "game/match3/views/SimpleTileView.h"
#include "base/Random.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {

extern const MechViewKind SIMPLE_TILE_VIEW = MechViewKindOf<SimpleTileMechView, SimpleTileMechGfx, SimpleTileView, 20>;

SimpleTileMechGfx::SimpleTileMechGfx()
    : _elementPools([this](int colorId) {
          return std::make_unique<ByAnimatorM3GfxAnimationPool>(
              "SimpleTile_Element", [this, colorId](SceneObject& clone) {
                  clone.FindInChildren<SpriteRenderer>(true)->SetSprite(_tileSprites[colorId]);
              });
      }),
      _blowFxPools([](int colorId) {
          const std::vector<M3Sprite> pieces = GetSprites(WithColorName("simpleTile-ps-", colorId) + "-", 1, 5);
          return std::make_unique<ByActivationM3GfxAnimationPool>("SimpleTile_BlowFx", 1, [pieces](SceneObject& clone) {
              auto& sprites = clone.FindInChildren<ParticleSystem>(true)->settings.sprites;
              sprites.assign(pieces.begin(), pieces.end());
          });
      }) {}

void SimpleTileMechGfx::Populate(LevelRound&) {
    _elementPools.Populate(16);
    _blowFxPools.Populate(6);
}

void SimpleTileMechGfx::ShowBlowFx(int colorId, Vec3 place, float delay) {
    M3GfxAnimation& fx = _blowFxPools.GetInstance(colorId, Layers().explosion.fx);
    fx.Display().SetLocalPosition(place);
    fx.PlayOnceAndRelease(delay);
}

SceneObject* SimpleTileMechGfx::TryCreateTileVariantImage(TileVariant tileVariant, Transform& parent) {
    if (tileVariant.parentMechId != MechId::SIMPLE_TILE) return nullptr;
    return &SharedGfx::Get().CreateTileImage(_tileSprites[tileVariant.subId], parent);
}

void SimpleTileView::PerformLoad() {
    _mainAnim = &SimpleTileMechGfx::Get().GetElement(GetTile().ColorId(), Content());
    _mainAnim->GotoAndStop("idle");
}

void SimpleTileView::ShowBlowInColor(int colorId) {
    M3GfxAnimation* anim = std::exchange(_mainAnim, nullptr);
    if (!anim) return;
    BoardView::TransferToTileLayer(anim->Display());
    SimpleTileMechGfx::Get().ShowBlowFx(colorId, anim->Display().LocalPosition(), 0.1f);
    anim->PlayOnceAndRelease("match");
}

void SimpleTileView::SaveDataForShowMatch(int index) {
    _savedIndex = index;
    _savedColorId = GetTile().ColorId();
    _savedPos = GetTile().Pos();
}

void SimpleTileView::ShowMatch(float) {
    SimpleTileMechGfx::Get().ShowBlowFx(_savedColorId, BoardView::GetLocalPosition(_savedPos, 0.5f, 0.5f));
    PerformClear();
}

void SimpleTileView::UpdateContentColor() {
    PerformClear();
    PerformLoad();
}

void SimpleTileView::ShowTapEffect() { AddScaleImpulse(0.6f, -0.6f); }

void SimpleTileMechView::OnKillTile(Tile& tile) { ILevelGame::Get().AddKilledTile(tile.ColorId()); }

M3Sprite SimpleTileMechView::GetSpriteForGoalPanel(const Goal& goal) {
    return SimpleTileMechGfx::Get().GetTileSprite(goal.SubId());
}

GoalPicture SimpleTileMechView::GetPictureForGoalElement(const Tile& tile) {
    return {.sprite = SimpleTileMechGfx::Get().GetTileSprite(tile.ColorId())};
}

} // namespace Quillmont::Game::M3
