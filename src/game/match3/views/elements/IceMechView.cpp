/*
 * Shows ice over tiles and holds the tiles below still while it lasts. Tiles are frozen after
 * loading and released when their ice is destroyed. Whichever clip plays in between, for a crack
 * or a ride on a conveyor, its end leads back to the idle look, which depends on the level and the
 * cell. Hits also throw splinters from a pool.
 */
#include "engine/mechs/covers/IceMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/ElementMechView.h"

namespace Quillmont::Game::M3 {
namespace {

class IceMechGfx final : public MechGfx<IceMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Ice_Element"};
    ByActivationM3GfxAnimationPool splinters{"Ice_Effect", 1};

    void Populate(LevelRound& round) override {
        constexpr int MOST = 16;
        // One for each piece of ice up to 16, so 20 pieces still give 16.
        splinters.Populate(std::min(static_cast<int>(round.FindMech<IceMech>()->Elements().size()), MOST));
    }
};

/// Full ice shimmers, cracked ice stands still, and the tile in it does too.
class IceMechView final : public ElementMechView<IceMech>, public TileCover<IceElement>, public IGoalAffectMechView {
public:
    using ElementMechView::ElementMechView;

    void OnLevelChanged(IceElement& ice) override {
        // Only the step down to level 1 changes the picture. A hit that leaves a higher level
        // shows splinters alone, and the shimmer goes on.
        if (ice.level == 1) AnimOf(ice).PlayOnce("changeState", [this, &ice] { ShowIdle(ice, AnimOf(ice)); });
        ShowSplinters(ice);
    }
    void OnDestroyed(IceElement& ice) override {
        TilesView::Get().UnfreezeTileInCell(*ice.cell, true);
        ShowEnd(ice, Layers().fig1, "destroy");
        ShowSplinters(ice);
    }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("ice-full-back"); }

private:
    M3GfxAnimation& MakePicture(const IceElement& ice) override {
        M3GfxAnimation& anim = IceMechGfx::Get().elements.GetInstance(Layers().fig1);
        ShowIdle(ice, anim);
        return anim;
    }
    void PerformPostLoad() override {
        for (const IceElement* ice : _mech.Elements()) TilesView::Get().FreezeTileInCell(*ice->cell);
    }
    bool ShowTap(const IceElement&, GridPoint) override {
        PlayLevelClip("ice_tap");
        return true;
    }
    void ShowRide(const IceElement& ice, M3GfxAnimation& anim) override {
        // The cell is read again when the clip ends, so the shimmer fits the place where the ice
        // is by then.
        anim.PlayOnce(ice.level > 1 ? "conveyorFull" : "conveyorHalf", [this, &ice, &anim] { ShowIdle(ice, anim); });
    }

    /// The light runs over the board from corner to corner.
    static void ShowIdle(const IceElement& ice, M3GfxAnimation& anim) {
        constexpr int PHASES = 8;
        const GridCell pos = ice.cell->Pos();
        const int phase = (pos.row + pos.col) % PHASES;
        // Each diagonal lags an eighth of the loop behind the one before. Row 2, column 3 has
        // phase 5 and starts at 3/8 of the loop; one column further the phase is 6 and the start
        // 2/8.
        if (ice.level > 1) anim.PlayLoopFromPos("idleFull", static_cast<float>(PHASES - phase) / PHASES);
        else anim.GotoAndStop("idleHalf");
    }
    static void ShowSplinters(const IceElement& ice) {
        ShowBurst(IceMechGfx::Get().splinters.GetInstance(Layers().explosion.fx), PlaceOf(ice));
        PlayLevelClip("ice_destroy");
    }
};

} // namespace

extern const MechViewKind ICE_VIEW = MechViewKindOf<IceMechView, IceMechGfx>;

} // namespace Quillmont::Game::M3
