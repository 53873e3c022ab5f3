/*
 * Shows the plain coloured tile, with sprites and pools of ready objects shared by all its views
 * and sorted by colour. A view borrows one element in PerformLoad and either gives it back in
 * PerformClear or hands it over for good, as Burst does when the tile goes. A second animation,
 * the former one, may stand in front of the element for a while. Whatever needs the element itself
 * calls CompleteTransformation first, so the two are not on show together. The mech view books the
 * killed tiles and picks goal pictures from the same sprites.
 */
#include "game/match3/views/SimpleTileView.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {

extern const MechViewKind SIMPLE_TILE_VIEW = MechViewKindOf<SimpleTileMechView, SimpleTileMechGfx, SimpleTileView, 20>;

// Both members build one pool per colour when asked for it, and the sprite or paint is set on the
// clone. An instance therefore belongs to its colour, and a tile that changes colour needs another
// instance. The lambdas for elements keep `this`, so this object must stay where it is as long as
// the pools live.
SimpleTileMechGfx::SimpleTileMechGfx()
    : _elementPools([this](int colorId) {
          return std::make_unique<ByAnimatorM3GfxAnimationPool>(
              "SimpleTile_Element", [this, colorId](SceneObject& clone) {
                  clone.FindInChildren<SpriteRenderer>(true)->SetSprite(_tileSprites[colorId]);
              });
      }),
      _blowFxPools([](int colorId) {
          const std::vector<M3Sprite> pieces = GetSprites(WithColorName("simpleTile-ps-", colorId) + "-", 1, 5);
          const Color light = SharedGfx::GetFxColor(colorId) * 0.6f + Color{} * 0.4f;
          // Pieces and colour are captured by value, because the pool keeps this function after
          // the factory has returned.
          const auto paint = [pieces, light](SceneObject& clone) {
              auto& sprites = clone.FindInChildren<ParticleSystem>(true)->settings.sprites;
              sprites.assign(pieces.begin(), pieces.end());
              for (SpriteRenderer* flash : clone.FindAllInChildren<SpriteRenderer>(true)) flash->SetColor(light);
          };
          return std::make_unique<ByActivationM3GfxAnimationPool>("SimpleTile_BlowFx", 1, paint);
      }) {}

void SimpleTileMechGfx::Populate(LevelRound&) {
    _elementPools.Populate(16);
    _blowFxPools.Populate(6);
}

void SimpleTileMechGfx::ShowBlowFx(int colorId, Vec3 place, float delay) {
    ShowBurst(_blowFxPools.GetInstance(colorId, Layers().explosion.fx), place, delay);
}

SceneObject* SimpleTileMechGfx::TryCreateTileVariantImage(TileVariant tileVariant, Transform& parent) {
    return &SharedGfx::Get().CreateTileImage(_tileSprites[tileVariant.subId], parent);
}

void SimpleTileView::PerformLoad() {
    _mainAnim = &SimpleTileMechGfx::Get().GetElement(GetTile().ColorId(), Content());
    _mainAnim->GotoAndStop("idle");
}

// Ending an earlier transformation first gives its animation back before the pointer is
// overwritten. The tile's own element is only switched off, so it is ready the moment the former
// one ends.
void SimpleTileView::ShowTransformationFrom(M3GfxAnimation& former, std::string_view stateName) {
    CompleteTransformation();
    _formerAnim = &former;
    former.Display().SetParent(&Content(), false);
    former.Display().SetLocalPosition({});
    _mainAnim->Display().Owner().SetActive(false);
    former.PlayOnce(stateName, [this] { CompleteTransformation(); });
}

// Taking the pointer out first makes a second call do nothing, so the animation is released once,
// whether its end or an interruption comes first. It uses _mainAnim unchecked, so it has to run
// before that is given away.
void SimpleTileView::CompleteTransformation() {
    M3GfxAnimation* former = std::exchange(_formerAnim, nullptr);
    if (!former) return;
    former->Release();
    _mainAnim->Display().Owner().SetActive(true);
    _mainAnim->GotoAndStop("idle");
}

// The base would play "appear" and then call ShowIdle, which ends the transformation, so nothing
// is started while one runs.
void SimpleTileView::ShowAppear(float speed) {
    if (!_formerAnim) OneAnimTileView::ShowAppear(speed);
}

void SimpleTileView::ShowIdle() {
    CompleteTransformation();
    OneAnimTileView::ShowIdle();
}

void SimpleTileView::PerformFreeze() {
    CompleteTransformation();
    OneAnimTileView::PerformFreeze();
}

// The transformation ends first, while _mainAnim is still there; the base then releases that. The
// flag is reset because the view will serve other tiles.
void SimpleTileView::PerformClear() {
    CompleteTransformation();
    _isCellHighlightedForMegaBoost = false;
    OneAnimTileView::PerformClear();
}

// The caller now owns the animation and has to release it. Null means that it was taken before.
M3GfxAnimation* SimpleTileView::UnlinkMainAnimForEmergence() {
    CompleteTransformation();
    return std::exchange(_mainAnim, nullptr);
}

// The view itself goes up, and a second element of the same colour takes its place below. That one
// belongs to no view, so the caller must see to its release.
M3GfxAnimation& SimpleTileView::LiftForMegaBoost(std::string_view stateName) {
    CompleteTransformation();
    BoardView::TransferToLayer(Display(), Layers().aboveHider);
    _mainAnim->PlayOnce(stateName);
    M3GfxAnimation& below = SimpleTileMechGfx::Get().GetElement(GetTile().ColorId(), Layers().fig2);
    below.Display().SetPosition(Display().Position());
    below.GotoAndStop("idle");
    return below;
}

void SimpleTileView::PlayFromCellMegaBoostAppear(bool fastMode) {
    M3GfxAnimation& below = LiftForMegaBoost(fastMode ? "appear" : "megaBoostAppearTopLayer");
    if (fastMode) M3TimeLineScheduler::Get().AddAction(0.19f, [&below] { below.Release(); });
    else below.PlayOnceAndRelease("megaBoostAppearBotLayer");
    // Tells PlayOtherCellMegaBoostAppear that this tile is lifted already, so it is not lifted
    // twice.
    _isCellHighlightedForMegaBoost = true;
}

void SimpleTileView::PlayFromCellMegaBoostAppearAlphaOnly() {
    M3GfxAnimation& below = LiftForMegaBoost("megaBoostAppearTopLayerAlphaOnly");
    M3TimeLineScheduler::Get().AddAction(0.25f, [&below] { below.Release(); });
}

void SimpleTileView::PlayOtherCellMegaBoostAppear() {
    if (!std::exchange(_isCellHighlightedForMegaBoost, false)) PlayFromCellMegaBoostAppearAlphaOnly();
    // Half a second later the view may serve another tile or none, hence the comparison. The test
    // for null matters too: a tile that is gone and an empty view would otherwise count as equal.
    M3TimeLineScheduler::Get().AddAction(0.5f, [this, tile = TileRef(TryGetTile())] {
        if (_mainAnim && tile.Get() && tile.Get() == TryGetTile()) _mainAnim->PlayLoopFromPos("megaBoostPulsation", 0);
    });
}

void SimpleTileView::ShowBlowInColor(int colorId) { Burst(colorId, 1, 0.1f); }

// Without an element, for instance after an earlier burst, nothing happens. The element leaves the
// view before it plays, so the view can be reused meanwhile. Its local position is read after the
// change of layer, when it no longer refers to Content().
void SimpleTileView::Burst(int colorId, float speed, float piecesDelay) {
    M3GfxAnimation* anim = UnlinkMainAnimForEmergence();
    if (!anim) return;
    BoardView::TransferToTileLayer(anim->Display());
    SimpleTileMechGfx::Get().ShowBlowFx(colorId, anim->Display().LocalPosition(), piecesDelay);
    anim->PlayOnceAndRelease("match", speed);
}

// Must run while the tile is still loaded; ShowMatch then uses the saved colour and does not ask
// the tile.
void SimpleTileView::SaveDataForShowMatch(int index) {
    _savedIndex = index;
    _savedColorId = GetTile().ColorId();
}

void SimpleTileView::ShowMatch(float) {
    constexpr float SPEED = 1.7f; // out of the way of what falls after it
    Burst(_savedColorId, SPEED, 0);
}

// Elements are pooled by colour, so the old one goes back and one from the pool of the new colour
// is taken. It stands in "idle" at once, without "appear".
void SimpleTileView::UpdateContentColor() {
    PerformClear();
    PerformLoad();
}

void SimpleTileView::ShowTapEffect() { AddScaleImpulse(1.4f, -1.4f); }

void SimpleTileMechView::OnKillTile(Tile& tile) { ILevelGame::Get().Book().AddGem(tile.ColorId(), 1); }

// The sub id serves as colour index, as it does for tile variants in TryCreateTileVariantImage.
M3Sprite SimpleTileMechView::GetSpriteForGoalPanel(const Goal& goal) {
    return SimpleTileMechGfx::Get().GetTileSprite(goal.SubId());
}

M3Sprite SimpleTileMechView::GetSpriteForGoalElement(const GoalElement& element) {
    return SimpleTileMechGfx::Get().GetTileSprite(std::get<const Tile*>(element)->ColorId());
}

} // namespace Quillmont::Game::M3
