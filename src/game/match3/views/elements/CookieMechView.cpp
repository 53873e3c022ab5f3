/*
 * Draws cookie tiles and what a hit does to them. The mech view hears of hits from the engine,
 * asks the view of a tile above level 1 to show its damage, and adds the crumbs itself. Tile views
 * borrow their animations from the pools of the shared graphics object, and a broken cookie plays
 * its end outside the tile. Idle and tap states are named after the level that the tile has at
 * that moment, so no copy of the level is kept here.
 */
#include "engine/mechs/tiles/CookieMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/M3TimeLineScheduler.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {
namespace {

class CookieMechGfx final : public MechGfx<CookieMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Cookie_Element"};
    ByActivationM3GfxAnimationPool blowFx{"Cookie_BlowFx", 0.5f}, tapFx{"Cookie_TapFx", 0.2f};
    std::vector<M3Sprite> sprites = GetSprites("cookie-", 1, CookieRules::LEVEL_COUNT);

    /// Damaged files have cookies of other levels; they look like the nearest.
    static int ShownLevel(int level) { return std::clamp(level, 1, CookieRules::LEVEL_COUNT); }
    // Levels count from 1 and the sprites from 0, so level 2 gives index 1. A damaged level 0 is
    // raised to 1 and gives index 0, which keeps the index from wrapping below zero.
    const M3Sprite& SpriteOf(int level) const { return sprites[static_cast<std::size_t>(ShownLevel(level) - 1)]; }
    void Populate(LevelRound& round) override {
        elements.Populate(static_cast<int>(round.FindMech<CookieMech>()->Tiles().size()) + 5);
        blowFx.Populate(8);
        tapFx.Populate(3);
    }
    SceneObject* TryCreateTileVariantImage(TileVariant tileVariant, Transform& parent) override {
        return &SharedGfx::Get().CreateTileImage(SpriteOf(tileVariant.subId), parent);
    }
};

class CookieTileView final : public OneAnimTileView<LevelTile>, public ITappedTileView {
public:
    void ShowAppear(float) override { ShowIdle(); }
    void ShowIdle() override {
        TileView::ShowIdle();
        if (_mainAnim) _mainAnim->GotoAndStop(State("Idle"));
    }
    void ShowSecondLevelBlow() {
        // The level is read again when this state ends, so ShowIdle settles on the picture for the
        // level the tile has by then.
        if (_mainAnim) _mainAnim->PlayOnce("hp2Destroy", [this] { ShowIdle(); });
        PlayLevelClip("cookie_destroy");
    }
    void ShowTapEffect() override {
        ShowBurst(CookieMechGfx::Get().tapFx.GetInstance(Layers().explosion.fx),
                  BoardView::GetLocalPosition(GetTile().Pos(), 0.5f, 0.5f));
        if (_mainAnim) _mainAnim->PlayOnce(State("Tap"), [this] { ShowIdle(); });
        PlayLevelClip("cookie_tap");
    }
    void ShowBlow() override {
        // The field is emptied first, so a later ShowIdle or tap does not touch an animation that
        // is on its way back to its pool.
        if (M3GfxAnimation* anim = std::exchange(_mainAnim, nullptr)) {
            // It leaves the content of the tile so that it can go on playing when the tile's view
            // is gone.
            BoardView::TransferToTileLayer(anim->Display());
            anim->PlayOnceAndRelease("hp1Destroy");
        }
        PlayLevelClip("cookie_destroy");
    }

private:
    void PerformLoad() override { _mainAnim = &CookieMechGfx::Get().elements.GetInstance(Content()); }
    void PerformFreeze() override { ShowIdle(); }
    std::string State(const char* what) const {
        return Base::Format("hp{0}{1}", CookieMechGfx::ShownLevel(GetTile().level), what);
    }
};

/// Cookies lose their icing first, then break; what a goal wants flies to it whole.
class CookieMechView final : public MechViewOf<CookieMech>,
                             public ITileElementListener<LevelTile>,
                             public ISpriteGoalFlyView,
                             public ITileFxColorProvideMechView {
public:
    using MechViewOf::MechViewOf;

    void OnHit(LevelTile& tile) override {
        constexpr float CRUMBS_DELAY = 0.1f;
        if (tile.level > 1) {
            if (auto* view = TilesView::Get().GetTileViewAs<CookieTileView>(&tile)) view->ShowSecondLevelBlow();
            // A tile may have no fixed cell; then the nearest one takes the crumbs.
            ShowCrumbs(tile.fixedCell ? tile.fixedCell->Pos() : tile.NearestGridCell());
        } else if (const Goal* goal = _mech.MainGoal(); !goal || goal->IsComplete()) {
            // The cell is copied now, because the tile may be gone when this runs 0.1 seconds
            // later. While the goal still wants cookies, the last hit brings no crumbs.
            M3TimeLineScheduler::Get().AddAction(CRUMBS_DELAY, [pos = tile.NearestGridCell()] { ShowCrumbs(pos); });
        }
    }

    Goal* FindGoalForTileFly(Tile&) override { return _mech.MainGoal(); }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return CookieMechGfx::Get().SpriteOf(1); }
    M3Sprite GetSpriteForGoalElement(const GoalElement& element) override {
        return CookieMechGfx::Get().SpriteOf(static_cast<const LevelTile*>(std::get<const Tile*>(element))->level);
    }
    Color GetFxColorByTile(const Tile&) const override { return {1, 0.953f, 0.741f}; }

private:
    void PerformLoad() override { ListenTo(_mech.listener, *this); }
    static void ShowCrumbs(GridCell pos) {
        ShowBurst(CookieMechGfx::Get().blowFx.GetInstance(Layers().explosion.fx), BoardView::GetCellCenter(pos));
    }
};

} // namespace

extern const MechViewKind COOKIE_VIEW = MechViewKindOf<CookieMechView, CookieMechGfx, CookieTileView>;

} // namespace Quillmont::Game::M3
