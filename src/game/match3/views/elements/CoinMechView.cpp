/*
 * Shows coins that glint from time to time and sends them to their goal. The idle event generator
 * drives the glint: it starts with ShowAppear, pauses for a tap or a freeze, and stops when the
 * view is cleared. For the goal flight the mech view takes the coin's present place and gives the
 * tile view back at once. The listener set in PerformLoad adds one coin to the panel for each
 * harvest.
 */
#include "engine/mechs/tiles/CoinMech.h"
#include "game/match3/screen/IdleEventGenerator.h"
#include "game/match3/views/GoalMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {
namespace {

class CoinMechGfx final : public MechGfx<CoinMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Coin_Coin"};
    ByActivationM3GfxAnimationPool starFx{"Coin_StarFx", 1.5f};
    M3Sprite sprite = GetSprite("coin-coin"), goalSprite = GetSprite("coin.png");

    void Populate(LevelRound& round) override {
        // Coins and stars get the same number, so that all coins can glint together: 12 coins make
        // 17 of both.
        const int coinCount = static_cast<int>(round.FindMech<CoinMech>()->Tiles().size()) + 5;
        elements.Populate(coinCount);
        starFx.Populate(coinCount);
    }
    SceneObject* TryCreateTileVariantImage(TileVariant, Transform& parent) override {
        return &SharedGfx::Get().CreateTileImage(sprite, parent);
    }
};

/// Glints now and then.
class CoinTileView final : public OneAnimTileView<Tile>, public ITappedTileView, public IIdleEventHandler {
public:
    void ShowAppear(float) override { _idleEvents.ActivateWithProgress(); }
    void ShowIdle() override { TileView::ShowIdle(); }
    void ShowBlow() override {} // it leaves for its goal
    void ShowTapEffect() override {
        constexpr float CROSSFADE = 0.2f;
        // Tap and glint both play on _mainAnim, so a glint would cut the tap short. The callback
        // starts the generator again once the tap has played out.
        _idleEvents.Deactivate();
        _mainAnim->PlayOnce(
            "tap", [this] { _idleEvents.Activate(); }, 1, CROSSFADE);
    }
    void HandleIdleEvent() override {
        _mainAnim->PlayOnce("idle");
        CoinMechGfx::Get().starFx.GetInstance(_mainAnim->Display()).PlayOnceAndRelease();
    }
    Vec3 CoinPosition() const { return _mainAnim->Display().Child(0).Position(); }

private:
    void PerformLoad() override {
        _mainAnim = &CoinMechGfx::Get().elements.GetInstance(Content());
        _mainAnim->GotoAndStop("stay");
    }
    void PerformClear() override {
        // The generator stops before the base clears the animation, because HandleIdleEvent plays
        // on _mainAnim.
        _idleEvents.Deactivate();
        OneAnimTileView::PerformClear();
    }
    void PerformFreeze() override {
        _idleEvents.Deactivate();
        _mainAnim->GotoAndStop("stay");
    }
    void PerformUnfreeze() override { _idleEvents.ActivateWithProgress(); }

    IdleEventGenerator _idleEvents{*this, 6, 10};
};

class CoinMechView final : public MechViewOf<CoinMech>,
                           public ICoinMechListener,
                           public ISpriteGoalFlyView,
                           public ICustomGoalFlyView,
                           public ITileFxColorProvideMechView {
public:
    using MechViewOf::MechViewOf;

    void OnCoinHarvested(Tile&) override { ILevelHud::Get().ConditionPanel().AddMagicTimeCoins(1); }
    Goal* FindGoalForTileFly(Tile&) override { return _mech.MainGoal(); }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return CoinMechGfx::Get().goalSprite; }
    M3Sprite GetSpriteForGoalElement(const GoalElement&) override { return CoinMechGfx::Get().goalSprite; }
    void PerformCustomGoalFlyForTileAndReleaseTileView(TileView& tileView, Goal& targetGoal) override {
        _goalMechView->PrepareToStartMoveSingleElement(targetGoal);
        // The place is read through the animation of the tile view, so this has to come before
        // Release. The coin has no closing clip to wait for, so the start directly follows the
        // preparation.
        _goalMechView->StartPreparedMoveSingleElement(static_cast<CoinTileView&>(tileView).CoinPosition(), targetGoal);
        tileView.Release();
    }
    Color GetFxColorByTile(const Tile&) const override { return {1, 0.875f, 0.071f}; }

private:
    void PerformLoad() override { ListenTo(_mech.listener, *this); }
    // The goal flight uses _goalMechView as it is, so it must not run before this.
    void PerformPostLoad() override { _goalMechView = LevelRoundView::Get().GetMechView<GoalMechView>(); }
    GoalMechView* _goalMechView = nullptr;
};

} // namespace

extern const MechViewKind COIN_VIEW = MechViewKindOf<CoinMechView, CoinMechGfx, CoinTileView>;

} // namespace Quillmont::Game::M3
