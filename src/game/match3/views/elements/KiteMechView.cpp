/*
 * Shows kites that change places with the tile above them, leave the board over its upper edge or
 * rise into it from a generator. While a swap or a birth runs, the views are locked against the
 * usual position updates and moved by tweens. The engine decides when such a move is over: its
 * finish event completes the tween and then lifts the lock. Swaps are kept by process and
 * generator marks by generator, so that later events find what the earlier ones began.
 */
#include "engine/mechs/tiles/KiteMech.h"
#include "game/match3/views/elements/TileElementView.h"

namespace Quillmont::Game::M3 {
namespace {

/// Every move of a kite ends shortly before the engine's.
constexpr float LIFT_DELAY = 0.2f, LIFT_TIME = 0.583f, MOVE_TIME = LIFT_DELAY + LIFT_TIME;

class KiteMechGfx final : public ColoredTileGfx<KiteMechGfx> {
public:
    KiteMechGfx() : ColoredTileGfx("Kite_Element", "kite-") {}
    ByActivationM3GfxAnimationPool landFx{"Kite_LandFx", 0.85f};
    ByAnimatorM3GfxAnimationPool chargedMarks{"Kite_GeneratorMark"};

    void Populate(LevelRound& round) override {
        const KiteMech& mech = *round.FindMech<KiteMech>();
        const int count = static_cast<int>(mech.Tiles().size()) + 5;
        elements.Populate(count);
        landFx.Populate(count);
        chargedMarks.Populate(std::min(static_cast<int>(mech.Generators().size()), 5));
    }
    void ShowLanding(Vec3 place) {
        M3GfxAnimation& wind = landFx.GetInstance(Layers().fig1);
        wind.Display().SetLocalScale({0.8f, 0.8f, 1});
        // The wind waits 0.2 + 0.583 = 0.783 s and so blows when the kite arrives.
        ShowBurst(wind, place, MOVE_TIME);
    }
};

class KiteTileView final : public ColoredElementTileView<KiteMechGfx> {
public:
    KiteTileView() : ColoredElementTileView({"kite_tap", "kite_rise"}) {}

    void ShowLiftUp() {
        PlayBetweenStirs("up");
        // Still counted from the old cell, where -0.5 is the middle of the cell above.
        KiteMechGfx::Get().ShowLanding(PlaceAt(-0.5f));
    }
    void ShowBorn() {
        // Without the lock a position update could pull the view to its cell during the tween.
        // FinishBorn lifts it.
        AddPositionUpdatingLock();
        _isBeingBorn = true;
        PlayBetweenStirs("up-in");
        // The kite starts 1.15 rows below the middle of its cell and rises to it.
        Display().SetLocalPosition(PlaceAt(1.65f));
        M3TweenManager::Get().AddTween(Tweens::MoveLocal(Display(), PlaceAt(0.5f), MOVE_TIME)
                                           .SetEase(EEase::OutSine)
                                           .SetDebugText("KiteTileView::ShowBorn"));
        KiteMechGfx::Get().ShowLanding(PlaceAt(0.5f));
    }
    void FinishBorn() {
        // Clears the flag as it reads it, so the lock is lifted once, even if the call comes twice
        // or without a birth.
        if (!std::exchange(_isBeingBorn, false)) return;
        // If the engine is faster than the tween, this puts the kite at its end before position
        // updates are allowed again.
        Tweens::CompleteTarget(Display());
        RemovePositionUpdatingLock();
    }
    /// Away over the upper edge.
    void ShowBoardLeaving() {
        constexpr float LEAVE_TIME = 0.8f;
        // The tile view gives up the picture here, so it can fly on without its tile. From now on
        // the end of the tween is what releases it, 0.2 + 0.8 = 1 s later.
        auto* kite = static_cast<M3GfxAnimation*>(DisconnectAndGetView());
        if (!kite) return;
        BoardView::TransferToTileLayer(kite->Display());
        kite->PlayOnce("up-out");
        M3TweenManager::Get().AddTween(Tweens::MoveLocal(kite->Display(), PlaceAt(-0.65f), LEAVE_TIME)
                                           .SetEase(EEase::InQuad)
                                           .SetDelay(LIFT_DELAY)
                                           .SetDebugText("KiteTileView::ShowBoardLeaving")
                                           .OnComplete([kite] { kite->Release(); }));
    }
    void HandleIdleEvent() override {
        // An idle clip would break into the one that shows the kite rising.
        if (!_isBeingBorn) ColoredElementTileView::HandleIdleEvent();
    }

private:
    void PerformClear() override {
        _isBeingBorn = false;
        ColoredElementTileView::PerformClear();
    }
    // Rows grow downwards from the upper edge of the tile's cell: 0 is that edge, 0.5 the middle
    // and 1 the lower edge.
    Vec3 PlaceAt(float deltaRow) const { return BoardView::GetLocalPosition(GetTile().Pos(), deltaRow, 0.5f); }

    bool _isBeingBorn = false;
};

/// Moves one of the two tiles that change places, until the engine does.
class SwappingTile {
public:
    // The tile or its view may be missing. The pointer then stays null, and the other methods do
    // nothing.
    explicit SwappingTile(const Tile* tile) : _view(TilesView::Get().GetTileViewByModel(tile)) {
        if (_view) _view->AddPositionUpdatingLock();
    }
    TileView* View() const { return _view; }

    void MoveTo(Vec3 end, EEase ease) {
        if (!_view) return;
        _tween = M3TweenManager::Get().AddTween(Tweens::MoveLocal(_view->Display(), end, LIFT_TIME)
                                                    .SetEase(ease)
                                                    .SetDelay(LIFT_DELAY)
                                                    .SetDebugText("KiteSwapProcessView::LoadAndStart1"));
    }
    /// It shrinks into one edge, and grows out of the other.
    void MoveThroughPortal(Vec3 portalIn, Vec3 portalOut, Vec3 end) {
        // Each half takes 0.583 / 2 = 0.2915 s. The tile shrinks from 0.2 s to 0.4915 s, jumps to
        // the other edge and grows until 0.783 s, so it ends together with a plain move.
        constexpr float HALF_TIME = LIFT_TIME / 2, LEAST_SCALE = 0.1f;
        if (!_view) return;
        Transform& display = _view->Display();
        const auto linear = [](Tween tween) {
            return tween.SetEase(EEase::Linear).SetDebugText("KiteSwapProcessView::CreateThroughPortalTileSwapTween1");
        };
        Sequence sequence = M3TweenManager::Get().GetNewSequence();
        // The steps overlap by their start times. The jump to the other edge is inserted before
        // the second move, which starts at the same moment and has to run from there.
        sequence.Insert(LIFT_DELAY, linear(Tweens::MoveLocal(display, portalIn, HALF_TIME)))
            .Insert(LIFT_DELAY, linear(Tweens::Scale(display, LEAST_SCALE, HALF_TIME)))
            .InsertCallback(LIFT_DELAY + HALF_TIME, [&display, portalOut] { display.SetLocalPosition(portalOut); })
            .Insert(LIFT_DELAY + HALF_TIME, linear(Tweens::MoveLocal(display, end, HALF_TIME)))
            .Insert(LIFT_DELAY + HALF_TIME, linear(Tweens::Scale(display, 1, HALF_TIME)));
        _tween = sequence;
    }
    void Finish() {
        if (!_view) return;
        // Completing puts the tile at its end before the lock is lifted. As the view is forgotten
        // in the same step, a second Finish or a Drop cannot lift the lock again.
        _tween.Complete();
        std::exchange(_view, nullptr)->RemovePositionUpdatingLock();
    }
    /// Its tile has died.
    void Drop() {
        if (!_view) return;
        // Unlike Finish, this stops the tween where it is, since a dead tile has no place to
        // reach.
        _tween.Kill();
        std::exchange(_view, nullptr)->RemovePositionUpdatingLock();
    }

private:
    TileView* _view;
    Tween _tween;
};

/// Kites climb by a cell after every turn.
class KiteMechView final : public MechViewOf<KiteMech>, public IKiteMechListener, public ITransformedSpriteGoalFlyView {
public:
    using MechViewOf::MechViewOf;

    void OnKiteSwapProcessStarted(const KiteSwapProcess& process) override {
        // Built inside the map, because the constructor takes the locks and a copy would lift them
        // a second time. A process that is already known keeps its entry and takes no new locks.
        Swap& swap = _swaps.try_emplace(&process, process).first->second;
        const GridCell from = process.fromCell->Pos(), to = process.toCell->Pos();
        const Vec3 fromCenter = BoardView::GetCellCenter(from), toCenter = BoardView::GetCellCenter(to);
        if (process.portalMode) {
            const Vec3 fromTop = BoardView::GetLocalPosition(from, 0, 0.5f),
                       toBottom = BoardView::GetLocalPosition(to, 1, 0.5f);
            // The kite leaves over the upper edge of its cell and comes in at the lower edge of
            // the other one, while the tile takes the same way back.
            swap.kite.MoveThroughPortal(fromTop, toBottom, toCenter);
            swap.tile.MoveThroughPortal(toBottom, fromTop, fromCenter);
        } else {
            // Only a kite with a view gets the lifting clip; the cast gives null for a missing
            // view too.
            if (auto* kite = dynamic_cast<KiteTileView*>(swap.kite.View())) kite->ShowLiftUp();
            swap.kite.MoveTo(toCenter, EEase::OutSine);
            swap.tile.MoveTo(fromCenter, EEase::Linear);
        }
        PlayLevelClip("kite_rise");
    }
    void OnKiteSwapProcessFinished(const KiteSwapProcess& process) override {
        const auto swap = _swaps.find(&process);
        if (swap == _swaps.end()) return;
        swap->second.kite.Finish();
        swap->second.tile.Finish();
        _swaps.erase(swap);
    }
    // The entry stays, because the other one of the pair is still moving. When the process
    // finishes, Finish passes over the one that was dropped.
    void OnKiteSwapProcessToTileLost(const KiteSwapProcess& process) override { _swaps.at(&process).tile.Drop(); }
    void OnKiteSwapProcessFromKiteLost(const KiteSwapProcess& process) override { _swaps.at(&process).kite.Drop(); }

    void OnKiteGeneratorCharged(const KiteGenerator& generator) override {
        M3GfxAnimation& mark = KiteMechGfx::Get().chargedMarks.GetInstance(Layers().fig1);
        mark.Display().SetLocalPosition(BoardView::GetCellCenter(generator.cell->Pos()));
        mark.PlayLoop("idle");
        _chargedMarks[&generator] = &mark;
    }
    void OnKiteGeneratorUncharged(const KiteGenerator& generator) override {
        // A generator may be uncharged without having a mark, and then nothing is shown.
        const auto mark = _chargedMarks.find(&generator);
        if (mark == _chargedMarks.end()) return;
        mark->second->PlayOnceAndRelease("off");
        _chargedMarks.erase(mark);
    }

    void OnKiteStartedBoardLeaving(Tile& kite) override {
        if (auto* view = TilesView::Get().GetTileViewAs<KiteTileView>(&kite)) view->ShowBoardLeaving();
    }
    void OnKiteBornStarted(Tile& kite, BoardCell&) override {
        if (auto* view = TilesView::Get().GetTileViewAs<KiteTileView>(&kite)) view->ShowBorn();
    }
    void OnKiteBornFinished(Tile& kite, BoardCell&) override {
        if (auto* view = TilesView::Get().GetTileViewAs<KiteTileView>(&kite)) view->FinishBorn();
    }

    Goal* FindGoalForTileFly(Tile&) override { return _mech.MainGoal(); }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("kite.png"); }
    M3Sprite GetSpriteForGoalElement(const GoalElement& element) override {
        // The element has to hold a tile here, whose colour picks the sprite.
        return KiteMechGfx::Get().sprites[std::get<const Tile*>(element)->ColorId()];
    }
    int GetSpriteRotationForGoalElement(const GoalElement&) override { return 13; }
    Vec2 GetSpritePivotForGoalElement(const GoalElement&) override { return {0.54f, 0.56f}; }

private:
    struct Swap {
        explicit Swap(const KiteSwapProcess& process) : kite(process.fromKite), tile(process.toTile) {}
        SwappingTile kite, tile;
    };
    void PerformLoad() override { ListenTo(_mech.listener, *this); }

    // The address of the process is the key, so it has to stay the same from start to finish.
    // Erasing an entry lifts no locks; Finish or Drop must come first.
    std::map<const KiteSwapProcess*, Swap> _swaps;
    std::map<const KiteGenerator*, M3GfxAnimation*> _chargedMarks;
};

} // namespace

extern const MechViewKind KITE_VIEW = MechViewKindOf<KiteMechView, KiteMechGfx, KiteTileView>;

} // namespace Quillmont::Game::M3
