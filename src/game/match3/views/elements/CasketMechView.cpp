/*
 * Shows caskets that open level by level and may hold a ring for the goal. Their picture is made
 * from the tile's level and ring at the time of the call, so a change of level swaps in a newly
 * dressed animation. When a casket with a ring is collected, its animation is cut from the tile's
 * view and plays on alone, then the ring flies off from where it is. A casket without a ring just
 * blows.
 */
#include "engine/mechs/tiles/CasketMech.h"
#include "game/match3/views/GoalMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/elements/TileElementView.h"

namespace Quillmont::Game::M3 {
namespace {

class CasketMechGfx final : public MechGfx<CasketMechGfx> {
public:
    static constexpr int LEVEL_COUNT = 3;
    ByAnimatorM3GfxAnimationPool elements{"Casket_Element"};
    ByActivationM3GfxAnimationPool tapeFx{"Casket_TapeFx", 1};
    M3Sprite goal = GetSprite("casket.png"); ///< the ring

    /// An open one shows whether it holds a ring.
    M3GfxAnimation& GetCasket(const CasketTile& tile, Transform& parent) {
        M3GfxAnimation& casket = elements.GetInstance(parent);
        // Level 3 takes sprite index 2. A level outside 1 to 3 takes the nearest sprite, but the
        // ring below wants exactly 1.
        const int level = std::clamp(tile.level, 1, LEVEL_COUNT);
        PartOf(casket, 0).SetSprite(_sprites[static_cast<std::size_t>(level - 1)]);
        // Set both ways, as an animation from the pool may still show the ring of another casket.
        RingOf(casket).Owner().SetActive(level == 1 && tile.hasRing);
        return casket;
    }
    static Transform& RingOf(const M3GfxAnimation& casket) { return casket.Display().Child(0).Child(1); }
    void Populate(LevelRound& round) override {
        elements.Populate(static_cast<int>(round.FindMech<CasketMech>()->Tiles().size()) + 5);
        tapeFx.Populate(5);
    }

private:
    std::vector<M3Sprite> _sprites = GetSprites("casket-", 1, LEVEL_COUNT);
};

class CasketTileView final : public StirringTileView<CasketTile> {
public:
    CasketTileView() : StirringTileView({"casket_tap", "casket_hit"}) {}

    // Call it once the tile has its new level, because GetCasket() reads the level from the tile.
    void ShowLevelChange() {
        constexpr float TAPE_DELAY = 0.3f;
        CasketMechGfx& gfx = CasketMechGfx::Get();
        ShowExchange(gfx.GetCasket(GetTile(), Content()));
        ShowBurst(gfx.tapeFx.GetInstance(Layers().explosion.fx),
                  BoardView::GetLocalPosition(GetTile().Pos(), 0.3f, 0.5f), TAPE_DELAY);
    }
    /// The ring leaves when the casket is gone.
    void ShowBlowAndFlyToGoal(GoalMechView& goals, Goal& goal) {
        if (!GetTile().hasRing || !_mainAnim) return ShowBlow();
        // Announced after the check above, so that each announced flight has a callback that
        // starts it.
        goals.PrepareToStartMoveSingleElement(goal);
        // The animation has to leave the view here, since the mech view releases the tile's view
        // right after this call. The ring is a part of the casket, so the callback reads its
        // position before it releases the casket.
        auto* casket = static_cast<M3GfxAnimation*>(DisconnectAndGetView());
        BoardView::TransferToTileLayer(casket->Display());
        casket->PlayOnce("giveRing", [casket, &goals, &goal] {
            goals.StartPreparedMoveSingleElement(CasketMechGfx::RingOf(*casket).Position(), goal);
            casket->Release();
        });
        PlayHitSound();
    }
    /// Only those stir that have something to show for it.
    void HandleIdleEvent() override {
        const int level = GetTile().level;
        // Level 3 and level 1 with a ring pass; level 2 and an empty level 1 stay still.
        if (level == CasketMechGfx::LEVEL_COUNT || (level == 1 && GetTile().hasRing))
            StirringTileView::HandleIdleEvent();
    }

private:
    void PerformLoad() override {
        _mainAnim = &CasketMechGfx::Get().GetCasket(GetTile(), Content());
        _mainAnim->GotoAndStop("idle");
    }
};

/// Caskets open bit by bit. What flies to the goal is the ring, if there is one inside.
class CasketMechView final : public TileElementMechView<CasketMech, CasketMechGfx, CasketTileView, CasketTile>,
                             public ICustomGoalFlyView,
                             public ITileFxColorProvideMechView {
public:
    using TileElementMechView::TileElementMechView;

    void PerformCustomGoalFlyForTileAndReleaseTileView(TileView& tileView, Goal& targetGoal) override {
        static_cast<CasketTileView&>(tileView).ShowBlowAndFlyToGoal(*_goalMechView, targetGoal);
        tileView.Release();
    }
    Color GetFxColorByTile(const Tile&) const override { return {1, 0.439f, 0.486f}; }

private:
    void PerformPostLoad() override { _goalMechView = LevelRoundView::Get().GetMechView<GoalMechView>(); }
    GoalMechView* _goalMechView = nullptr;
};

} // namespace

extern const MechViewKind CASKET_VIEW = MechViewKindOf<CasketMechView, CasketMechGfx, CasketTileView>;

} // namespace Quillmont::Game::M3
