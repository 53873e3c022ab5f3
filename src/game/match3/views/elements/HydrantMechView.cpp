/*
 * Shows hydrants with their outlets and gauges, and the water that shoots out of them. Loading
 * takes a body and a gauge from the pools for each hydrant and keeps both by hydrant; the engine's
 * events then look them up there. A hit moves the gauge, while a strike starts two delayed steps,
 * first the rays and then the draining. Rays and drops are taken from their pools for one strike
 * and are not kept.
 */
#include "engine/mechs/blockers/HydrantMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {
namespace {

class HydrantMechGfx final : public MechGfx<HydrantMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool hydrants{"Hydrant_Hydrant"}, fillBars{"Hydrant_FillBar"},
        waterRays{"Hydrant_WaterRay"};
    ByActivationM3GfxAnimationPool waterRayFx{"Hydrant_WaterRayFx", 1.7f};

    void Populate(LevelRound& round) override {
        // Upper limit for what is made ahead. Four hydrants with four outlets each would need 16
        // rays, and 12 are made.
        constexpr std::size_t MOST = 12;
        std::size_t outletCount = 0;
        for (const Hydrant* hydrant : round.FindMech<HydrantMech>()->Hydrants())
            outletCount += hydrant->outletDirs.size();
        const int count = static_cast<int>(std::min(outletCount, MOST));
        waterRays.Populate(count);
        waterRayFx.Populate(count);
    }
};

/// A gauge on the hydrant rises with every hit. When it is full, water shoots out of all outlets; the engine lets it
/// run over the board.
class HydrantMechView final : public MechViewOf<HydrantMech>, public IHydrantMechListener, public ITappedMechView {
public:
    using MechViewOf::MechViewOf;

    void OnHydrantTriggered(Hydrant& hydrant) override {
        const Shown& shown = _hydrants.at(&hydrant);
        // The charge picks the clip: a charge of 2 plays "up2" and the hydrant's "tap", a charge
        // of 3 plays "up3" and "activ". A clip has to exist for each charge that the engine
        // reports.
        shown.fillBar->PlayOnce(Base::Format("up{0}", hydrant.chargeCount), {}, 1, CROSSFADE);
        shown.anim->PlayOnce(hydrant.chargeCount < FULL ? "tap" : "activ", {}, 1, CROSSFADE);
        PlayLevelClip("hydrant_hit");
    }
    void OnHydrantStrike(Hydrant& hydrant) override {
        constexpr float WATER_DELAY = 0.9f, DRAIN_DELAY = 1;
        // The gauge starts to sink after 1 s, a tenth of a second after the water comes out.
        _hydrants.at(&hydrant).fillBar->PlayOnce("down0", {}, 1, CROSSFADE, DRAIN_DELAY);
        // The hydrant is captured by reference and its outlets are read when the action runs, so
        // it has to live at least 0.9 s longer.
        M3TimeLineScheduler::Get().AddAction(WATER_DELAY, [&hydrant] { ShowWaterRays(hydrant); });
    }
    void OnHydrantWaveProcessStarted(BoardCell&, HydrantWaveProcess&) override {}
    void OnHydrantWaveProcessDone(HydrantWaveProcess&, BoardCell&) override {}
    void OnHydrantWaveProcessHitCell(BoardCell& cell, GridDir) override {
        constexpr float DELAY = 0.4f;
        if (cell.IsEnabled()) SharedGfx::Get().ShowCellHighlightFx(cell.Pos(), DELAY);
    }

    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override {
        const auto* hydrant = tapCell.Find<Hydrant>();
        if (!hydrant) return false;
        _hydrants.at(hydrant).anim->PlayOnce("tap", {}, 1, CROSSFADE);
        PlayLevelClip("hydrant_tap");
        return true;
    }

private:
    static constexpr int FULL = 3;
    static constexpr float CROSSFADE = 0.2f;
    struct Shown {
        M3GfxAnimation *anim, *fillBar;
    };

    void PerformLoad() override {
        HydrantMechGfx& gfx = HydrantMechGfx::Get();
        for (const Hydrant* hydrant : _mech.Hydrants()) {
            M3GfxAnimation& anim = gfx.hydrants.GetInstance(Layers().fig2);
            anim.Display().SetLocalPosition(BoardView::GetCellCenter(hydrant->cell->Pos()));
            anim.GotoAndStop("stay");
            const Transform& body = anim.Display().Child(0);
            for (const GridDir dir : GridDir::MAIN_4_DIRS) {
                const bool isOpen = std::ranges::find(hydrant->outletDirs, dir) != hydrant->outletDirs.end();
                // The outlets are the first four children of the body, in the order of the
                // direction ids, which start at 1. A direction with id 3 therefore switches child
                // 2.
                body.Child(dir.Id() - 1).Owner().SetActive(isOpen);
            }
            M3GfxAnimation& fillBar = gfx.fillBars.GetInstance(anim.Display().Child(0));
            fillBar.GotoAndStop("up1"); // it begins empty
            _hydrants.emplace(hydrant, Shown{&anim, &fillBar});
        }
        ListenTo(_mech.listener, *this);
    }

    static void ShowWaterRays(const Hydrant& hydrant) {
        struct Outlet {
            Vec3 offset;
            float angle, scaleX; ///< of a ray that is drawn for the right
        };
        // Ordered by direction id, like the outlets of the body. The ray is mirrored first and
        // turned afterwards: in the second entry the scale of -1 makes it point left, and the turn
        // by 90 degrees then makes it point down, which fits its offset of -0.32.
        static constexpr std::array<Outlet, 4> OUTLETS = {
            {{{0.62f, 0.02f}, 0, 1}, {{0, -0.32f}, 90, -1}, {{-0.62f, 0.02f}, 0, -1}, {{0, 0.5f}, 90, 1}}};
        HydrantMechGfx& gfx = HydrantMechGfx::Get();
        for (const GridDir dir : hydrant.outletDirs) {
            const Outlet& outlet = OUTLETS[static_cast<std::size_t>(dir.Id() - 1)];
            const Vec3 place = BoardView::GetCellCenter(hydrant.cell->Pos()) + outlet.offset;
            M3GfxAnimation& ray = gfx.waterRays.GetInstance(Layers().fig2);
            ray.Display().SetLocalPosition(place);
            ray.Display().SetLocalAngles({0, 0, outlet.angle});
            M3GfxAnimation& drops = gfx.waterRayFx.GetInstance(Layers().explosion.fx);
            // The drops are mirrored like the ray, and get their angle from ShowBurst below.
            for (const M3GfxAnimation* part : {&ray, &drops}) part->Display().SetLocalScale({outlet.scaleX, 1, 1});
            ray.PlayOnceAndRelease("splash");
            ShowBurst(drops, place, 0, outlet.angle);
        }
        PlayLevelClip("hydrant_water");
    }

    // Filled at loading and not changed later, so at() finds any hydrant that the mech listed
    // then, and throws for another one.
    std::map<const Hydrant*, Shown> _hydrants;
};

} // namespace

extern const MechViewKind HYDRANT_VIEW = MechViewKindOf<HydrantMechView, HydrantMechGfx>;

} // namespace Quillmont::Game::M3
