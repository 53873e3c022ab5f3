/*
 * Shows lollipop tiles, gray while they are plain, and how they take on a colour, burst or get
 * matched. The start of a colouring is passed on as a level change; the tile view lays the new
 * picture over the old one, plays the change and ends in its idle state, where Settle makes the
 * new colour the main picture. ShowBlow and ShowMatch both end in Burst, which takes the animation
 * away from the view, so later calls find nothing to change.
 */
#include "engine/mechs/tiles/LollipopMech.h"
#include "game/match3/views/elements/TileElementView.h"

namespace Quillmont::Game::M3 {
namespace {

class LollipopMechGfx final : public MechGfx<LollipopMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Lollipop_Element"};
    M3Sprite goal = GetSprite("lollipop.png");

    /// Colour 0 is a plain one.
    const M3Sprite& SpriteOf(int colorId) const { return colorId > 0 ? _sprites[colorId] : _plainSprite; }
    // A colour that is still being taken on counts before the present one: with target 4 the tile
    // is shown in 4 whatever its ColorId, and with target 0 its own colour shows. A plain tile
    // gives 0 in either case.
    static int ShownColorId(const LollipopTile& tile) {
        return tile.IsPlain() ? 0 : tile.targetColorId ? tile.targetColorId : tile.ColorId();
    }
    void ShowColorization(int colorId, Vec3 place) {
        ShowBurst(_colorizationFx.GetInstance(colorId, Layers().explosion.fx), place);
    }
    void ShowBlow(int colorId, Vec3 place, float delay) {
        Transform& layer = Layers().explosion.fx;
        ShowBurst(colorId > 0 ? _blowFx.GetInstance(colorId, layer) : _plainBlowFx.GetInstance(layer), place, delay);
    }
    void Populate(LevelRound& round) override {
        // Five more than the round has now: 12 lollipops ask for 17 elements.
        elements.Populate(static_cast<int>(round.FindMech<LollipopMech>()->Tiles().size()) + 5);
        _colorizationFx.Populate(4);
        _blowFx.Populate(4);
        _plainBlowFx.Populate(4);
    }
    SceneObject* TryCreateTileVariantImage(TileVariant tileVariant, Transform& parent) override {
        return &SharedGfx::Get().CreateTileImage(SpriteOf(tileVariant.subId), parent);
    }

private:
    using Pool = ByActivationM3GfxAnimationPool;
    M3ColorSprites _sprites = GetColorSprites("lollipop-");
    M3Sprite _plainSprite = GetSprite("lollipop-gray");
    M3ColorPools<Pool> _colorizationFx{
        [](int colorId) { return std::make_unique<Pool>(WithColorName("Lollipop_ColorizationFx-", colorId), 1.0f); }};
    M3ColorPools<Pool> _blowFx{
        [](int colorId) { return std::make_unique<Pool>(WithColorName("Lollipop_BlowFx-", colorId), 1.0f); }};
    Pool _plainBlowFx{"Lollipop_BlowFx-gray", 1};
};

/// On its body lie the picture that it has, and the one that it gets.
class LollipopTileView final : public ColoredTileView<OneAnimTileView<LollipopTile>>, public ITappedTileView {
public:
    void ShowAppear(float speed) override {
        Settle();
        ColoredTileView::ShowAppear(speed);
    }
    void ShowIdle() override {
        Settle();
        ColoredTileView::ShowIdle();
    }
    /// It has taken on a colour.
    void ShowLevelChange() {
        if (!_mainAnim) return;
        const int colorId = GetTile().targetColorId;
        // Part 0 keeps the old picture during the clip. ShowIdle then calls Settle, which gives
        // part 0 the new colour too.
        PartOf(*_mainAnim, 1).SetSprite(LollipopMechGfx::Get().SpriteOf(colorId));
        _mainAnim->PlayOnce("colorize", [this] { ShowIdle(); });
        LollipopMechGfx::Get().ShowColorization(colorId, ContentDisplay().Position());
        PlayLevelClip("Candy_change_color");
    }
    void ShowTapEffect() override {
        AddScaleImpulse(1.2f, -1.2f);
        PlayLevelClip("Candy_tap");
    }
    void ShowBlow() override { Burst(LollipopMechGfx::ShownColorId(GetTile()), 0); }
    void SaveDataForShowMatch(int index) override {
        ColoredTileView::SaveDataForShowMatch(index);
        // Kept for ShowMatch, which does not ask the tile again. This has to run first, or the
        // burst would take the colour saved before, at first 0 for gray.
        _savedColorId = LollipopMechGfx::ShownColorId(GetTile());
    }
    void ShowMatch(float delay) override { Burst(_savedColorId, delay); }

private:
    void PerformLoad() override {
        _mainAnim = &LollipopMechGfx::Get().elements.GetInstance(Content());
        Settle();
        _mainAnim->GotoAndStop("idle");
    }
    void PerformFreeze() override {
        Settle();
        ColoredTileView::PerformFreeze();
    }
    /// It looks as its tile is now, whatever it was just turning into.
    void Settle() {
        // Without an animation, as after a burst, or without a tile there is nothing to settle,
        // and the last picture stays.
        if (!_mainAnim || !TryGetTile()) return;
        PartOf(*_mainAnim, 0).SetSprite(LollipopMechGfx::Get().SpriteOf(LollipopMechGfx::ShownColorId(GetTile())));
    }
    void Burst(int colorId, float delay) {
        // Emptying _mainAnim makes a second burst do nothing, so the animation is released once.
        M3GfxAnimation* anim = std::exchange(_mainAnim, nullptr);
        if (!anim) return;
        PartOf(*anim, 0).SetSprite(LollipopMechGfx::Get().SpriteOf(colorId));
        // Taken out of the view's content, so that it can play on when the view is gone. The
        // effect needs the position in the new layer, so it is read after the move.
        BoardView::TransferToTileLayer(anim->Display());
        LollipopMechGfx::Get().ShowBlow(colorId, anim->Display().LocalPosition(), delay);
        // Ends a colouring that is under way; the tile then stands still until the delay is over.
        anim->GotoAndStop("idle");
        anim->PlayOnceAndRelease("off", 1, 0, delay);
        PlayLevelClip("Candy_destroy");
    }

    int _savedColorId = 0;
};

/// Lollipops take on the colour of a match beside them.
class LollipopMechView final
    : public TileElementMechView<LollipopMech, LollipopMechGfx, LollipopTileView, LollipopTile>,
      public ITileFxColorProvideMechView {
public:
    using TileElementMechView::TileElementMechView;

    void OnLollipopColorizationStarted(LollipopTile& lollipop) override { OnLevelChanged(lollipop); }
    // Nothing to do: the tile view settles by itself when its own clip ends.
    void OnLollipopColorizationFinished(LollipopTile&) override {}
    M3Sprite GetSpriteForGoalElement(const GoalElement& element) override {
        // The element must hold a tile, or std::get throws, and that tile must be a lollipop for
        // the cast to hold.
        const auto& tile = static_cast<const LollipopTile&>(*std::get<const Tile*>(element));
        return LollipopMechGfx::Get().SpriteOf(LollipopMechGfx::ShownColorId(tile));
    }
    // The same light gray for every tile, about 217 of 255 in each channel.
    Color GetFxColorByTile(const Tile&) const override { return {0.851f, 0.851f, 0.851f}; }
};

} // namespace

extern const MechViewKind LOLLIPOP_VIEW = MechViewKindOf<LollipopMechView, LollipopMechGfx, LollipopTileView>;

} // namespace Quillmont::Game::M3
