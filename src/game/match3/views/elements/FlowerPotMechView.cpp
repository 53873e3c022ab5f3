/*
 * Shows flowers that dance in their pots, fly to shelves and fill them. When a transfer starts,
 * the picture is taken from the pot and carried by a flight, which is kept by its target slot
 * until the engine reports the arrival; then the shelf's view shows the landing. A shelf that is
 * being removed reports places, and from each an icon grows and flies to the main goal if there is
 * one. Shelf views are made before listening begins, so the events can rely on them.
 */
#include "game/match3/views/GoalMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/elements/CollectorFlight.h"
#include "game/match3/views/elements/FlowerShelfView.h"

namespace Quillmont::Game::M3 {
namespace {

/// Flowers in pots dance, each in its own time.
class FlowerPotTileView final : public ColoredTileView<OneAnimTileView<Tile>>, public ITappedTileView {
public:
    void ShowAppear(float) override {}
    void ShowBlow() override {}
    void ShowIdle() override {
        TileView::ShowIdle();
        // Loading and unfreezing both come through here to start the dance again.
        if (_mainAnim) _mainAnim->PlayLoop("dance");
    }
    void ShowTapEffect() override {
        // The tap works on the scale and plays no state, so the dance is not replaced.
        AddScaleImpulse(1.2f, -1.2f);
        PlayLevelClip("flowerpot_tap");
    }

private:
    void PerformLoad() override {
        _mainAnim = &FlowerPotMechGfx::Get().GetElement(GetTile().ColorId(), Content());
        ShowIdle();
    }
    void PerformUnfreeze() override { ShowIdle(); }
};

/// Flowers fly from their pots to the shelves.
class FlowerPotMechView final : public MechViewOf<FlowerPotMech>,
                                public IFlowerPotMechListener,
                                public ISpriteGoalFlyView {
public:
    using MechViewOf::MechViewOf;

    void OnFlowerTransferringStarted(Tile& pot, TileSlot& targetSlot, int duration) override {
        constexpr float HOP_TIME = 0.6f, HOP_HEIGHT = 2.1f, END_SCALE = 0.6f;
        M3GfxAnimation* anim = TakePictureOf(pot);
        // No flight is stored then; OnFlowerTransferringFinished allows for that and still shows
        // the landing.
        if (!anim) return;
        anim->GotoAndStop("idle");
        CollectorFlight flight(*anim, FlowerPotMechGfx::Get().carriers.GetInstance(Layers().explosion.fig1),
                               BoardView::GetCellCenter(Shelf::CellOf(targetSlot).Pos()),
                               static_cast<float>(duration) / 1000);
        const float coef = flight.HopCoef();
        // The coefficient scales time and height together, which keeps the shape of the hop: 0.5
        // would give 0.3 seconds and a height of 1.05.
        flight.AddHop(coef * HOP_TIME, {.height = coef * HOP_HEIGHT, .end = 0, .endScale = END_SCALE});
        // The map gets a copy, so the hop has to be added before this. An entry already there
        // would not be replaced; the arrival erases it and so frees the slot for the next flight.
        _flights.emplace(&targetSlot, flight);
        PlayLevelClip("flowerpot_taked_start");
    }
    void OnFlowerTransferringFinished(TileSlot& slot) override {
        if (const auto flight = _flights.find(&slot); flight != _flights.end()) {
            flight->second.End();
            _flights.erase(flight);
        }
        // The keys are pointers to Shelf, hence the cast. PerformLoad makes a view for each
        // receiver, and at would throw for any other.
        _shelves.at(static_cast<const Shelf*>(slot.receiver)).ShowLanding(slot);
        PlayLevelClip("flowerpot_taked_end");
    }
    void OnFlowerShelfRemovalStarted(Shelf& shelf, int) override {
        _shelves.at(&shelf).StartRemoval([this](Vec3 place) { ShowFlyingIcon(place); });
    }
    // The entry stays in the map after the release; just the view is told to let go.
    void OnFlowerShelfRemoved(Shelf& shelf, bool) override { _shelves.at(&shelf).Release(); }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return FlowerPotMechGfx::Get().goal; }
    M3Sprite GetSpriteForGoalElement(const GoalElement&) override { return FlowerPotMechGfx::Get().goal; }

private:
    void PerformLoad() override {
        for (const Shelf* shelf : _mech.Receivers()) _shelves.try_emplace(shelf, *shelf);
        ListenTo(_mech.listener, *this);
    }
    void PerformPostLoad() override { _goalMechView = LevelRoundView::Get().GetMechView<GoalMechView>(); }

    /// It grows out of the shelf before it flies.
    void ShowFlyingIcon(Vec3 place) {
        constexpr float DELAY = 0.07f, GROW_TIME = 0.197f, START_SCALE = 0.3f, END_SCALE = 0.941f;
        // Without a goal there is neither an icon nor its burst.
        if (!_mech.MainGoal()) return;
        FlowerPotMechGfx& gfx = FlowerPotMechGfx::Get();
        ShowBurst(gfx.iconFx.GetInstance(Layers().explosion.fx), place);
        M3GfxImage& icon = gfx.icons.GetInstance(Layers().explosion.fx);
        icon.Display().SetLocalPosition(place);
        icon.Display().SetLocalScale({START_SCALE, START_SCALE, 1});
        // The icon waits 0.07 seconds and grows for 0.197, so the flight begins about 0.267
        // seconds after the burst.
        M3TweenManager::Get().AddTween(Tweens::Scale(icon.Display(), END_SCALE, GROW_TIME)
                                           .SetEase(EEase::Linear)
                                           .SetDelay(DELAY)
                                           .OnComplete([this, &icon, place] {
                                               icon.Release();
                                               // The icon has gone back to its pool, and the goal
                                               // view shows the flight from the same place, which
                                               // was copied into the callback.
                                               _goalMechView->StartMoveSingleElement(place, *_mech.MainGoal());
                                           }));
    }

    GoalMechView* _goalMechView = nullptr;
    std::map<const Shelf*, FlowerShelfView> _shelves;
    std::map<const TileSlot*, CollectorFlight> _flights; ///< by their slots
};

} // namespace

extern const MechViewKind FLOWER_POT_VIEW = MechViewKindOf<FlowerPotMechView, FlowerPotMechGfx, FlowerPotTileView>;

} // namespace Quillmont::Game::M3
