/*
 * Listens to the engine's two-boost combos and plays the meeting of the two tiles: pictures,
 * bursts, sounds and shakes. Each start handler first takes the pictures off both tile views,
 * which makes the handler responsible for them. From there a picture is either released when its
 * tween or animation ends, or handed to the jet view, which lets it fly on. The handlers return at
 * once; everything later runs from tween callbacks and scheduled actions, so those capture the
 * pooled animations themselves and not the handler's locals.
 */
#include "engine/mechs/boosts/ComboMech.h"
#include "engine/mechs/boosts/LineMech.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/TweenM3Animations.h"
#include "game/match3/views/BoardMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/boosts/ColorBombMechView.h"
#include "game/match3/views/boosts/ComboMechsGfx.h"
#include "game/match3/views/boosts/JetMechView.h"

namespace Quillmont::Game::M3 {

namespace {

constexpr float COMBO_SHAKE_STRENGTH = 0.23f, COMBO_SHAKE_DURATION = 0.4f;

/// Shows how two boost tiles meet and become something bigger; the views of lines, bombs, jets and petards show what
/// comes of it. The pictures are taken off both tiles at once, so that these leave the board unseen.
class ComboMechView final : public MechViewOf<ComboMech>,
                            public IDoubleBombComboListener,
                            public IDoubleLineComboListener,
                            public ILineAndBombComboListener,
                            public IDoubleJetComboListener,
                            public IJetAndBoostTileComboListener,
                            public IDoubleColorBombComboListener,
                            public IColorBombAndBoostTileComboListener {
public:
    using MechViewOf::MechViewOf;

    void OnDoubleBombComboProcessStarted(Tile& fromTile, Tile& toTile) override;
    void OnDoubleBombWaveProcessHitCell(BoardCell& cell) override {
        SharedGfx::Get().ShowCellHighlightFx(cell.Pos(), 0.6f);
    }
    void OnDoubleLineComboProcessStarted(Tile& fromTile, Tile& toTile) override;
    void OnLineAndBombComboProcessStarted(Tile& fromTile, Tile& toTile) override;
    void OnDoubleJetComboProcessStarted(Tile& fromTile, Tile& toTile) override;
    void OnJetAndBoostTileComboProcessStarted(Tile& fromTile, Tile& toTile) override;
    void OnBlowProcessStarted(ComboProcess& process) override;
    // A cell that is not enabled gets no highlight here, whereas the wave handler above highlights
    // whatever cell it is given.
    void OnCellHint(BoardCell& cell) override {
        if (cell.IsEnabled()) SharedGfx::Get().ShowCellHighlightFx(cell.Pos(), 0.2f);
    }
    void OnBombAndBoostTileProcessStarted(ColorBombAndBoostTileComboProcess& process) override;
    void OnColorBombAndBoostTileProcessProjectileStart(Tile& targetTile, int startDelay, int flyDuration,
                                                       BoardCell& startCell) override {
        FlyPetardAfter(startDelay, targetTile, flyDuration, startCell);
    }
    // Comes once the combo has made a boost tile, so that its view can show how it appears.
    void OnGeneratedBoostTile(Tile& boostTile) override;
    void OnCompleteAnim(ColorBombAndBoostTileComboProcess&) override {}

private:
    void PerformLoad() override;
    void PerformPostLoad() override { _jetMechView = LevelRoundView::Get().GetMechView<JetMechView>(); }

    // Borrowed from the round view, not owned. Both jet handlers use it without a check, so it has
    // to be set before the first jet combo starts.
    JetMechView* _jetMechView = nullptr;
};

/// The pictures of the two tiles, taken off their views. The target's lies above its neighbours.
struct ComboPair {
    M3GfxAnimation& from;
    M3GfxAnimation& to;
    GridDir dir;
    Vec3 place; ///< where they meet

    // Only the axis counts: a swap to the left or right gives 0 degrees, one up or down gives 90,
    // so one burst picture serves all four directions.
    float SwapAngle() const { return dir.Orient() == GridOrient::VER ? 90.0f : 0.0f; }
    void ShowBurstOf(ByActivationM3GfxAnimationPool& pool, float delay, float angle) const {
        ShowBurst(pool.GetInstance(Layers().explosion.fx), place, delay, angle);
    }
    /// They dance around each other, and are gone.
    void Dance() const {
        // The callback captures the two animations rather than this pair, because the pair is a
        // local of the handler and is gone long before the dance ends.
        TweenM3Animations::DoCombo(from.Display(), to.Display(), dir, [&from = from, &to = to] {
            from.Release();
            to.Release();
        });
    }
};

// The view gives up its picture here, so take it once per tile and then release it or pass it on.
// The result is dereferenced and cast unchecked: the tile needs a view that still holds a picture,
// and that picture must be an M3GfxAnimation.
M3GfxAnimation& TakePicture(const Tile& tile) {
    return static_cast<M3GfxAnimation&>(*TilesView::Get().GetTileViewByModel(&tile)->DisconnectAndGetView());
}

ComboPair TakePictures(const Tile& fromTile, const Tile& toTile) {
    M3GfxAnimation &from = TakePicture(fromTile), &to = TakePicture(toTile);
    BoardView::TransferToTileLayer(from.Display());
    BoardView::TransferToLayer(to.Display(), Layers().highFig);
    // The meeting place is read after the transfer, so it is the target's local position within
    // the high layer. The double jet handler tweens the other picture to this same point.
    return {from, to, GridDir::FromTo(fromTile.NearestGridCell(), toTile.NearestGridCell()),
            to.Display().LocalPosition()};
}

// The shakes of this view differ only in their delay; strength and duration are shared.
void ShakeAfter(float delay) {
    LevelRoundView::Get().GetMechView<BoardMechView>()->TriggerShakeAfter(delay, COMBO_SHAKE_STRENGTH,
                                                                          COMBO_SHAKE_DURATION);
}

void Shrink(Transform& display, float scale, float duration) {
    M3TweenManager::Get().AddTween(Tweens::Scale(display, scale, duration).SetDebugText("ComboMechView::Shrink"));
}

} // namespace

extern const MechViewKind COMBO_VIEW = MechViewKindOf<ComboMechView, ComboMechsGfx>;

// Each combo has its own listener, so a new combo needs both its interface on the class and a line
// here; without the line its handler is not called.
void ComboMechView::PerformLoad() {
    ListenTo(_mech.GetCombo<DoubleBombCombo>().listener, *this);
    ListenTo(_mech.GetCombo<DoubleLineCombo>().listener, *this);
    ListenTo(_mech.GetCombo<LineAndBombCombo>().listener, *this);
    ListenTo(_mech.GetCombo<DoubleJetCombo>().listener, *this);
    ListenTo(_mech.GetCombo<JetAndBoostTileCombo>().listener, *this);
    ListenTo(_mech.GetCombo<DoubleColorBombCombo>().listener, *this);
    ListenTo(_mech.GetCombo<ColorBombAndBoostTileCombo>().listener, *this);
}

// --- Lines and bombs

void ComboMechView::OnDoubleBombComboProcessStarted(Tile& fromTile, Tile& toTile) {
    constexpr float HIT_TIME = 0.8f;
    const ComboPair pair = TakePictures(fromTile, toTile);
    pair.ShowBurstOf(ComboMechsGfx::Get().doubleBombExplosion, 0.25f, pair.SwapAngle());
    pair.Dance();
    PlayLevelClip("spinner_1");
    // The bang is timed apart from the dance: the sound comes at 0.8 s and the shake 0.2 s after
    // it, about 1 s after the start.
    M3TimeLineScheduler::Get().AddAction(HIT_TIME, [] {
        PlayLevelClip("bomb");
        ShakeAfter(0.2f);
    });
}

void ComboMechView::OnDoubleLineComboProcessStarted(Tile& fromTile, Tile& toTile) {
    const ComboPair pair = TakePictures(fromTile, toTile);
    pair.ShowBurstOf(ComboMechsGfx::Get().doubleLineExplosion, 0.25f, pair.SwapAngle());
    pair.Dance();
}

void ComboMechView::OnLineAndBombComboProcessStarted(Tile& fromTile, Tile& toTile) {
    // Either tile may be the line. If the moved one is not, the target must be, which is why the
    // second cast goes unchecked.
    const auto* line = dynamic_cast<const LineTile*>(&fromTile);
    if (!line) line = static_cast<const LineTile*>(&toTile);
    // The two later bursts are always at right angles to each other. A horizontal line gives 90
    // degrees at 0.47 s and then 90 - 90 = 0 at 0.84 s; a vertical one gives 0 and then 90.
    const float firstAngle = line->orient == GridOrient::HOR ? 90 : 0;
    ComboMechsGfx& gfx = ComboMechsGfx::Get();
    const ComboPair pair = TakePictures(fromTile, toTile);
    pair.ShowBurstOf(gfx.lineAndBombExplosion1, 0.25f, pair.SwapAngle());
    pair.ShowBurstOf(gfx.lineAndBombExplosion2, 0.47f, firstAngle);
    pair.ShowBurstOf(gfx.lineAndBombExplosion2, 0.84f, 90 - firstAngle);
    pair.Dance();
}

// --- Jets

void ComboMechView::OnDoubleJetComboProcessStarted(Tile& fromTile, Tile& toTile) {
    constexpr float MEETING_TIME = 0.5f;
    ComboMechsGfx& gfx = ComboMechsGfx::Get();
    const ComboPair pair = TakePictures(fromTile, toTile);
    pair.ShowBurstOf(gfx.doubleJetExplosion, MEETING_TIME, pair.SwapAngle());
    pair.ShowBurstOf(gfx.jetMatchAdd, 0, 0);
    // Both bees are registered for the target's cell, since flights find their waiting bee by
    // start cell. The pictures are not released here: they now belong to the flights that pick
    // them up.
    _jetMechView->RegisterFlight(pair.from, toTile.NearestGridCell());
    _jetMechView->RegisterFlight(pair.to, toTile.NearestGridCell());
    pair.to.PlayOnce("beeMatchBee");

    Transform& display = pair.from.Display();
    Sequence sequence = M3TweenManager::Get().GetNewSequence();
    // The moving bee shrinks to nothing while it slides onto the other, stays unseen from 0.5 s to
    // 0.58 s and is back at full size by 0.68 s. The last step matters because the same picture
    // then flies, and would otherwise stay invisible.
    sequence.Insert(0, Tweens::Move(display, pair.place, MEETING_TIME))
        .Insert(0, Tweens::Scale(display, 0, MEETING_TIME))
        .Insert(0.58f, Tweens::Scale(display, 1, 0.1f))
        .SetEase(EEase::InSine)
        .SetDebugText("DoubleJetComboMechView::OnDoubleJetComboProcessStarted");
    ILevelGame::Get().Book().AddBee(2);
}

void ComboMechView::OnJetAndBoostTileComboProcessStarted(Tile& fromTile, Tile& toTile) {
    constexpr float MEETING_TIME = 0.5f;
    // Either tile may be the jet, so two pairs of roles are kept apart: bee and partner say what a
    // picture is, mover and waiter say which one travels.
    const bool jetMoves = fromTile.ParentMechId() == MechId::JET;
    const Tile &jetTile = jetMoves ? fromTile : toTile, &partnerTile = jetMoves ? toTile : fromTile;
    // Has to come before the picture is taken, while the view still holds the bee it animates.
    TilesView::Get().GetTileViewAs<JetTileView>(&jetTile)->ShowMeeting();
    M3GfxAnimation &bee = TakePicture(jetTile), &partner = TakePicture(partnerTile);
    BoardView::TransferToLayer(bee.Display(), Layers().highFig);
    BoardView::TransferToTileLayer(partner.Display());
    // The partner goes along as cargo, so the flight releases it together with the bee. The flight
    // starts from the target's cell whichever of the two moved.
    _jetMechView->RegisterFlight(bee, toTile.NearestGridCell(), &partner);

    Transform &mover = (jetMoves ? bee : partner).Display(), &waiter = (jetMoves ? partner : bee).Display();
    const Vec3 place = waiter.Position();
    ShowBurst(ComboMechsGfx::Get().jetMatchAdd.GetInstance(Layers().explosion.fx), place);
    ShowBurst(JetMechGfx::Get().crossExplosions.GetInstance(Layers().explosion.fx), place, 0.4f);
    const auto hangBelowBee = [&bee, &partner] {
        constexpr Vec3 BELOW{-0.19f, -0.62f};
        // Done only when the move has ended: from then on the partner is a child of the bee and
        // follows it without tweens of its own. Hung earlier, it would be dragged along or shift
        // the meeting place.
        partner.Display().SetParent(&bee.Display(), false);
        partner.Display().SetLocalPosition(BELOW);
    };
    TweenM3Animations::DoMoveTo(mover, place, MEETING_TIME, hangBelowBee)
        .SetEase(EEase::InCubic)
        .SetDebugText("JetAndBoostTileComboMechView::OnJetAndBoostTileComboProcessStarted");
    Shrink(partner.Display(), 0.6f, MEETING_TIME);
}

// --- Colour bombs

void ComboMechView::OnBlowProcessStarted(ComboProcess& process) {
    // The float divisor matters: 31 / 30 in integers would be 1, not about 1.03 s.
    constexpr float MEETING_TIME = 31 / 30.0f;
    const BoardCell &fromCell = process.FromCell(), &toCell = process.ToCell();
    // Empties the view's firework and dereferences the result, so both cells must hold a colour
    // bomb whose firework has not been taken yet.
    const auto take = [](const BoardCell& cell) {
        return *TilesView::Get().GetTileViewAs<ColorBombTileView>(cell.fixedTile)->DisconnectFirework();
    };
    Firework first = take(fromCell), second = take(toCell);
    const GridDir dir = GridDir::FromTo(fromCell.Pos(), toCell.Pos());
    // The swap animation has two fixed slots, child 0 and child 1, and one animation per axis
    // serves both directions. For a swap from column 4 to column 3 the direction is left, so the
    // box from column 3 becomes first and goes into child 0.
    if (dir == GridDir::LEFT || dir == GridDir::DOWN) std::swap(first, second); // the left or the lower one is first

    ComboMechsGfx& gfx = ComboMechsGfx::Get();
    auto& swapPool = dir.Orient() == GridOrient::VER ? gfx.doubleColorBombVerSwap : gfx.doubleColorBombHorSwap;
    M3GfxAnimation& swap = swapPool.GetInstance(Layers().highFig);
    const Vec3 target = BoardView::GetCellCenter(toCell.Pos());
    // Halfway between the two cell centres, on their common border. The swap starts here and
    // drifts half a cell to the target while the boxes change places inside it.
    const Vec3 edge = (BoardView::GetCellCenter(fromCell.Pos()) + target) / 2;
    swap.Display().SetLocalPosition(edge);
    first.box->Display().SetParent(&swap.Display().Child(0), false);
    second.box->Display().SetParent(&swap.Display().Child(1), false);
    swap.PlayOnce("swap");
    // Captures by reference, which holds only because it is called within this handler; the onDone
    // it is given is stored by the tween and must own what it needs.
    const auto moveToTarget = [&](M3GfxAnimation& anim, Action<> onDone = {}) {
        TweenM3Animations::DoMoveTo(anim.Display(), target, MEETING_TIME, std::move(onDone))
            .SetEase(EEase::Linear)
            .SetDebugText("DoubleColorBombComboView::OnBlowProcessStarted1");
    };
    // The fireworks are captured by value, as they are only sets of pointers and the locals end
    // with the handler. Nothing goes off here: the boxes and petards just return to their pools.
    moveToTarget(swap, [first, second, &swap] {
        first.Release();
        second.Release();
        swap.Release();
    });

    M3GfxAnimation& burst = gfx.doubleColorBombExplosion.GetInstance(Layers().explosion.fx);
    ShowBurst(burst, edge, 0.1f);
    // The burst makes the same move over the same time, so it stays centred on the swap.
    moveToTarget(burst);
    PlayLevelClip("spinner_1");
    ShakeAfter(1.5f);
}

void ComboMechView::OnBombAndBoostTileProcessStarted(ColorBombAndBoostTileComboProcess& process) {
    constexpr float MEETING_TIME = 0.3f, MATCH_TIME = 0.25f;
    const Tile &colorBombTile = *process.SourceTile(), &boostTile = *process.TargetTile();
    M3GfxAnimation& boost = TakePicture(boostTile);
    const Firework firework = *TilesView::Get().GetTileViewAs<ColorBombTileView>(&colorBombTile)->DisconnectFirework();
    Transform &box = firework.box->Display(), &boostDisplay = boost.Display();
    BoardView::TransferToLayer(box, Layers().highFig);

    // Whichever tile was dragged moves onto the one that waits. The boost picture shrinks and is
    // released at the end of the move in both cases, while the firework lives on.
    const bool boostMoves = process.FromCell().fixedTile == &boostTile;
    Transform &mover = boostMoves ? boostDisplay : box, &waiter = boostMoves ? box : boostDisplay;
    TweenM3Animations::DoMoveTo(mover, waiter.Position(), MEETING_TIME, [&boost] { boost.Release(); })
        .SetEase(EEase::InCubic)
        .SetDebugText("ColorBombAndBoostTileComboMechView::OnBombAndBoostTileProcesStarted");
    Shrink(boostDisplay, 0.7f, MEETING_TIME);

    ShowBurst(ComboMechsGfx::Get().colorBombAndBoostMatch.GetInstance(Layers().explosion.fx), waiter.Position(),
              MATCH_TIME);
    // Starts 0.05 s before the move ends, so the box is already spinning as the boost vanishes.
    // The firework is copied into both callbacks, and FireAndRelease finally gives it back to the
    // pools.
    M3TimeLineScheduler::Get().AddAction(MATCH_TIME, [firework] {
        PlayLevelClip("spinner_1");
        firework.box->PlayOnce("spinnerMatchBombBee", [firework] { firework.FireAndRelease(); });
    });
    ShakeAfter(2);
}

void ComboMechView::OnGeneratedBoostTile(Tile& boostTile) {
    // A view that cannot show a spawn yields null and is skipped; the sound plays all the same.
    if (auto* view = TilesView::Get().GetTileViewAs<ISpawnableTileView>(&boostTile)) view->ShowColorBombSpawn();
    PlayLevelClip("spinner_2");
}

} // namespace Quillmont::Game::M3
