/*
 * Shows a coffee cup through its levels, with steam while it holds coffee, and covers it when it
 * goes. _mainAnim is the cup and _steam hangs on it, so the steam is given back before the cup is
 * cleared or taken. ShowContents sets the frame that fits the level, and idle, tap and blow start
 * from it. For a blow or a goal flight TakeCup cuts the cup loose from the tile view, and the
 * callbacks of the cup carry on alone.
 */
#include "base/Random.h"
#include "engine/mechs/tiles/CoffeeMech.h"
#include "game/match3/views/GoalMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/elements/TileElementView.h"

namespace Quillmont::Game::M3 {
namespace {

class CoffeeMechGfx final : public MechGfx<CoffeeMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool cups{"Coffee_Cup"};
    ByActivationM3GfxAnimationPool splashFx{"Coffee_SplashFx", 0.6f};
    M3GfxParticleSystemPool steam{"Coffee_SteamFx", 1};
    std::vector<M3Sprite> sprites = GetSprites("coffee-", 1, CoffeeRules::LEVEL_COUNT);
    M3Sprite goal = GetSprite("coffee.png");

    // A level of 0 still shows as 1, which keeps the clip names and the sprite index in range.
    static int ShownLevel(int level) { return std::clamp(level, 1, CoffeeRules::LEVEL_COUNT); }
    void Populate(LevelRound& round) override {
        const int count = static_cast<int>(round.FindMech<CoffeeMech>()->Tiles().size()) + 5;
        cups.Populate(count);
        steam.Populate(count);
        splashFx.Populate(4);
    }
    SceneObject* TryCreateTileVariantImage(TileVariant tileVariant, Transform& parent) override {
        const auto place = static_cast<std::size_t>(ShownLevel(tileVariant.subId) - 1);
        return &SharedGfx::Get().CreateTileImage(sprites[place], parent);
    }
};

/// Empty, full and steaming, in a sleeve; when it goes it gets its cover.
class CoffeeTileView final : public OneAnimTileView<LevelTile>, public ITappedTileView {
public:
    void ShowAppear(float) override {}
    void ShowIdle() override {
        TileView::ShowIdle();
        ShowContents();
    }
    void ShowTapEffect() override {
        // A tap may come while a switch still plays, so the frame of the present level is set
        // first.
        ShowContents();
        if (_mainAnim) _mainAnim->PlayOnce(Base::Random::Shared().Range(0, 2) ? "tap1" : "tap2");
        PlayLevelClip("coffee_tap");
    }
    void ShowLevelChange() {
        const int level = GetTile().level;
        if (_mainAnim) _mainAnim->PlayOnce("switch" + std::to_string(CoffeeMechGfx::ShownLevel(level)));
        // The splash belongs to the first step below the top level: with three levels it shows on
        // reaching 2, not on reaching 1.
        if (level == CoffeeRules::LEVEL_COUNT - 1)
            ShowBurst(CoffeeMechGfx::Get().splashFx.GetInstance(Layers().explosion.fx),
                      BoardView::GetLocalPosition(GetTile().Pos(), 0.25f, 0.5f));
        TryAddSteam();
        PlayLevelClip("coffee_hit");
    }
    void ShowBlow() override {
        if (M3GfxAnimation* cup = TakeCup()) cup->PlayOnce("cover", [cup] { cup->PlayOnceAndRelease("off"); });
    }
    /// It leaves once it is covered.
    void ShowBlowAndFlyToGoal(GoalMechView& goals, Goal& goal) {
        M3GfxAnimation* cup = TakeCup();
        // Without a cup it returns before the prepare call, so no move is prepared that nothing
        // would start.
        if (!cup) return;
        goals.PrepareToStartMoveSingleElement(goal);
        // The tile view is released while the cover still closes, so the lambda takes the cup and
        // not this. goals and goal are held by reference and have to outlive the animation. The
        // place is read before the cup goes back.
        cup->PlayOnce("cover", [cup, &goals, &goal] {
            goals.StartPreparedMoveSingleElement(cup->Display().Child(0).Position(), goal);
            cup->Release();
        });
    }
    M3PoolableGo* DisconnectAndGetView() override {
        ReleaseSteam();
        return OneAnimTileView::DisconnectAndGetView();
    }

private:
    void PerformLoad() override {
        _mainAnim = &CoffeeMechGfx::Get().cups.GetInstance(Content());
        ShowIdle();
        TryAddSteam();
    }
    void PerformClear() override {
        ReleaseSteam();
        OneAnimTileView::PerformClear();
    }
    void PerformFreeze() override {
        ShowIdle();
        if (_steam) _steam->Reset();
    }
    void PerformUnfreeze() override {
        if (_steam) _steam->Play();
    }

    /// At once, also when it was just being filled.
    void ShowContents() {
        if (_mainAnim) _mainAnim->GotoAndStop("hp" + std::to_string(CoffeeMechGfx::ShownLevel(GetTile().level)));
    }
    M3GfxAnimation* TakeCup() {
        PlayLevelClip("coffee_cover");
        ShowContents();
        ReleaseSteam();
        // After the exchange the tile view no longer knows the cup, and the caller has to see to
        // its release. ShowContents comes earlier because it works through _mainAnim, and
        // ReleaseSteam because the steam is a child of the cup and would travel with it.
        M3GfxAnimation* cup = std::exchange(_mainAnim, nullptr);
        if (cup) BoardView::TransferToExplosionLayer(cup->Display(), Layers().explosion.fig1);
        return cup;
    }
    void TryAddSteam() {
        // It can be called after each change: steam that is there stays, and the top level gets
        // none. With three levels, 3 has no steam while 2 and 1 have it.
        if (_steam || !_mainAnim || GetTile().level >= CoffeeRules::LEVEL_COUNT) return;
        _steam = &CoffeeMechGfx::Get().steam.GetInstance(_mainAnim->Display());
        _steam->Display().SetLocalPosition({0, 0.28f, 0});
        _steam->Play();
    }
    void ReleaseSteam() {
        if (M3GfxParticleSystem* steam = std::exchange(_steam, nullptr)) steam->Release();
    }

    M3GfxParticleSystem* _steam = nullptr;
};

class CoffeeMechView final : public TileElementMechView<CoffeeMech, CoffeeMechGfx, CoffeeTileView>,
                             public ICustomGoalFlyView,
                             public ITileFxColorProvideMechView {
public:
    using TileElementMechView::TileElementMechView;

    void PerformCustomGoalFlyForTileAndReleaseTileView(TileView& tileView, Goal& targetGoal) override {
        static_cast<CoffeeTileView&>(tileView).ShowBlowAndFlyToGoal(*_goalMechView, targetGoal);
        tileView.Release();
    }
    Color GetFxColorByTile(const Tile&) const override { return {0.8f, 0.565f, 0.314f}; }

private:
    void PerformPostLoad() override { _goalMechView = LevelRoundView::Get().GetMechView<GoalMechView>(); }
    GoalMechView* _goalMechView = nullptr;
};

} // namespace

extern const MechViewKind COFFEE_VIEW = MechViewKindOf<CoffeeMechView, CoffeeMechGfx, CoffeeTileView>;

} // namespace Quillmont::Game::M3
