/*
 * Shows jellies, which are coloured tiles in a coat that changes with the level. While levels
 * remain, a hit plays on the tile's own view and the coat is changed a little later. The last hit
 * takes the picture out of that view and holds it until the next tile view is added. If that is a
 * simple tile, it goes on with the picture, so the change from jelly to tile has no break;
 * otherwise the picture is released.
 */
#include "engine/mechs/tiles/JellyMech.h"
#include "game/match3/views/SimpleTileView.h"
#include "game/match3/views/elements/TileElementView.h"

namespace Quillmont::Game::M3 {
namespace {

class JellyMechGfx final : public MechGfx<JellyMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool jellies{"Jelly_Jelly"};

    void SetLook(const SceneObject& jelly, int level, int colorId) const {
        const Transform& body = jelly.GetTransform().Child(0);
        // Levels count from 1 and coats from 0, so level 2 takes the second coat. A level of 0 is
        // treated as 1, and one that is too high gets the last coat.
        const auto place = static_cast<std::size_t>(std::clamp(level, 1, JellyRules::LEVEL_COUNT) - 1);
        // The inner child wears the sprite of an ordinary tile of the same colour, the outer one
        // the coat.
        body.Child(0).Owner().Find<SpriteRenderer>()->SetSprite(SimpleTileMechGfx::Get().GetTileSprite(colorId));
        body.Child(1).Owner().Find<SpriteRenderer>()->SetSprite(_coats[place][colorId]);
    }
    void ShowParts(int colorId, Vec3 place) {
        constexpr float DELAY = 0.25f;
        ShowBurst(_partFx.GetInstance(colorId, Layers().explosion.fx), place, DELAY);
    }
    void Populate(LevelRound& round) override {
        jellies.Populate(static_cast<int>(round.FindMech<JellyMech>()->Tiles().size()) + 5);
        _partFx.Populate(4);
    }
    SceneObject* TryCreateTileVariantImage(TileVariant tileVariant, Transform& parent) override {
        const ElementTileLevelMech::Element variant = JellyRules::GetVariant(tileVariant.subId);
        SceneObject& image = _image.Clone(parent);
        // The colour is read unchecked, so each jelly variant has to name one.
        SetLook(image, variant.level, *variant.colorId);
        return &image;
    }

private:
    using Pool = ByActivationM3GfxAnimationPool;
    M3GfxTemplate _image{"Jelly_Jelly"};
    std::array<M3ColorSprites, JellyRules::LEVEL_COUNT> _coats = {GetColorSprites("jelly-coat1-"),
                                                                  GetColorSprites("jelly-coat2-")};
    M3ColorPools<Pool> _partFx{
        [](int colorId) { return std::make_unique<Pool>(WithColorName("Jelly_PartFx-", colorId), 1.0f); }};
};

/// A tile in its coat. What is left of it in the end belongs to an ordinary tile, which takes over the picture.
class JellyTileView final : public ColoredTileView<StirringTileView<LevelTile>> {
public:
    JellyTileView() : ColoredTileView({"jelly_tap", "jelly_hit"}, 15, 25) {}

    void ShowLevelChange() {
        constexpr float COAT_DELAY = 0.333f;
        PlayBetweenStirs("hit");
        PlayHitSound();
        JellyMechGfx::Get().ShowParts(GetTile().ColorId(), BoardView::GetLocalPosition(GetTile().Pos(), 0.4f, 0.5f));
        // Within 0.333 s the tile may die or the view may be given another tile. The look changes
        // only if the tile is alive and still belongs to this view.
        M3TimeLineScheduler::Get().AddAction(COAT_DELAY, [this, tile = TileRef(GetTile())] {
            if (tile.Get() && tile.Get() == TryGetTile()) ShowLook();
        });
    }
    void UpdateContentColor() override { ShowLook(); }
    // Nothing here, as JellyMechView::OnHit shows the parts and plays the sound of the last hit.
    void ShowBlow() override {}

private:
    void PerformLoad() override {
        _mainAnim = &JellyMechGfx::Get().jellies.GetInstance(Content());
        _mainAnim->GotoAndStop("idle");
        ShowLook();
    }
    void ShowLook() {
        // The colour may be updated while there is no picture yet; PerformLoad then sets the look
        // itself.
        if (_mainAnim) JellyMechGfx::Get().SetLook(_mainAnim->Display().Owner(), GetTile().level, GetTile().ColorId());
    }
};

class JellyMechView final : public MechViewOf<JellyMech>,
                            public ITileElementListener<LevelTile>,
                            public IGoalAffectMechView {
public:
    using MechViewOf::MechViewOf;

    void OnLevelChanged(LevelTile& jelly) override {
        if (auto* view = TilesView::Get().GetTileViewAs<JellyTileView>(&jelly)) view->ShowLevelChange();
    }
    /// After the last one the next tile to come is the one that was inside.
    void OnHit(LevelTile& jelly) override {
        // Only a jelly at its last level gives up its picture. With level 2 or more the view stays
        // null and nothing happens here.
        auto* view = jelly.level < 2 ? TilesView::Get().GetTileViewAs<JellyTileView>(&jelly) : nullptr;
        if (!view) return;
        // The tile view has let go of the picture, so this class must hand it on or release it.
        // There is room for one only, so the inner tile has to appear before another jelly loses
        // its last coat.
        _bareJelly = static_cast<M3GfxAnimation*>(view->DisconnectAndGetView());
        JellyMechGfx::Get().ShowParts(jelly.ColorId(), BoardView::GetLocalPosition(jelly.Pos(), 0.5f, 0.5f));
        PlayLevelClip("jelly_hit");
    }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("jelly.png"); }

private:
    void PerformLoad() override {
        ListenTo(_mech.listener, *this);
        Keep(TilesView::Get().TileViewAddedEvent.Subscribe(Bind(this, &JellyMechView::OnTileViewAdded)));
    }
    void OnTileViewAdded(Tile&, TileView& view) {
        // Emptied first, so only the next view to be added gets the picture. Tile views that come
        // at other times find null and are left alone.
        M3GfxAnimation* jelly = std::exchange(_bareJelly, nullptr);
        if (!jelly) return;
        if (auto* simple = dynamic_cast<SimpleTileView*>(&view)) simple->ShowTransformationFrom(*jelly, "final-hit");
        else jelly->Release();
    }

    M3GfxAnimation* _bareJelly = nullptr;
};

} // namespace

extern const MechViewKind JELLY_VIEW = MechViewKindOf<JellyMechView, JellyMechGfx, JellyTileView>;

} // namespace Quillmont::Game::M3
