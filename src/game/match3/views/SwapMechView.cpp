/*
 * Animates the exchange of two tiles and throws sparks between their cells. When a swap starts,
 * one sequence is built for both tiles and stored under the address of its process; when the
 * process finishes, the sequence is looked up and brought to its end if it still runs. The views
 * thus stand in their new cells by the time the engine goes on, even if the animation lagged
 * behind.
 */
#include "game/match3/views/SwapMechView.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"
#include "platform/particles/ParticleSystem.h"

namespace Quillmont::Game::M3 {

class SwapMechGfx final : public MechGfx<SwapMechGfx> {
public:
    ByActivationM3GfxAnimationPool fx{"Swap_Fx", 0.6f};
    void Populate(LevelRound&) override { fx.Populate(3); }
};

extern const MechViewKind SWAP_VIEW = MechViewKindOf<SwapMechView, SwapMechGfx>;

namespace {

// Runs at the end of the sequence, so the tile is looked up only then; one without a view is
// passed over.
void PushBack(const TileRef& tile, GridDir dir) {
    if (TileView* view = TilesView::Get().GetTileViewByModel(tile.Get()))
        view->AddImpulse(dir, PulsatorSettings::SWAP_BACK_VEL);
}

/// Sparks fly off a tile in its own colour, a little lighter.
void Paint(const Transform& spray, const Tile* tile) {
    const Color color = tile ? SharedGfx::Get().GetFxColorByTile(*tile) : Color{0, 0, 0};
    // Black stands for "no colour": a missing tile gives 0 + 0 + 0 and gets the warm default tint.
    const bool hasColor = color.r + color.g + color.b > 0;
    spray.Owner().Get<ParticleSystem>().settings.color =
        hasColor ? color * 0.7f + Color{} * 0.3f : Color{1, 0.9f, 0.7f};
}

} // namespace

// The wobble of a back swap is appended, so it follows the moves that AddTile inserted. The tile
// from the first cell is pushed along the way, the other one against it.
void SwapMechView::OnSwapProcessStarted(SwapProcess& process, bool isBackSwap) {
    Sequence sequence = M3TweenManager::Get().GetNewSequence();
    AddTile(sequence, process.fromTile, process, true);
    AddTile(sequence, process.toTile, process, false);
    if (isBackSwap) {
        const GridDir dir = GridDir::FromTo(process.fromCell->Pos(), process.toCell->Pos());
        sequence.AppendCallback([from = TileRef(process.fromTile), to = TileRef(process.toTile), dir] {
            PushBack(from, dir);
            PushBack(to, dir.BackDir());
        });
    }
    ShowFx(process);
    _animationsByProcess.emplace_back(&process, sequence);
    PlayLevelClip("swap", 0.8f);
}

// The front tile goes from fromCell to toCell, the other the opposite way. A duration of 200 gives
// a time of 0.2 s: the move takes all of it, while the scale reaches 1.1 or 0.91 at 0.1 s and is
// back at 1 at 0.2 s. A tile without a view adds nothing.
void SwapMechView::AddTile(Sequence& sequence, Tile* tile, const SwapProcess& process, bool isFront) const {
    TileView* view = TilesView::Get().GetTileViewByModel(tile);
    if (!view) return;
    const BoardCell& from = isFront ? *process.fromCell : *process.toCell;
    const BoardCell& to = isFront ? *process.toCell : *process.fromCell;
    const float time = static_cast<float>(process.duration) / 1000, half = time * 0.5f;
    const float midScale = isFront ? 1.1f : 0.91f;
    Transform& display = view->Display();
    if (isFront) {
        const bool isAboveHider = from.hasMegaBoostMark;
        display.SetParent(isAboveHider ? &Layers().aboveHider : &Layers().highFig);
        display.SetLocalPosition(BoardView::GetCellCenter(from.Pos()));
        // The tile returns to the common layer only if it is still in the one chosen here, since
        // something else may have moved it meanwhile. One above the hider stays there.
        sequence.InsertCallback(time, [display = Ref<Transform>(display), isAboveHider] {
            if (display && !isAboveHider && display->Parent() == &Layers().highFig) display->SetParent(&Layers().fig1);
        });
    }
    sequence.Insert(0, Tweens::MoveLocal(display, BoardView::GetCellCenter(to.Pos()), time).SetEase(EEase::InQuad))
        .Insert(0, Tweens::Scale(display, {midScale, midScale, 1}, half).SetEase(EEase::InQuad))
        .Insert(half, Tweens::Scale(display, {1, 1, 1}, time - half).SetEase(EEase::OutQuad));
}

// The burst sits halfway between the cells; child 0 takes the colour of the first tile, child 1
// that of the second. The last argument turns it along the way: x = 1 gives 0, x = -1 gives 180, y
// = 1 gives 90 and y = -1 gives 270.
void SwapMechView::ShowFx(const SwapProcess& process) const {
    const GridCell from = process.fromCell->Pos(), to = process.toCell->Pos();
    const Vec3 way = BoardView::GetVectorFromDir(GridDir::FromTo(from, to));
    Transform& layer = process.fromCell->hasMegaBoostMark ? Layers().aboveHider : Layers().explosion.fx;
    M3GfxAnimation& sparks = SwapMechGfx::Get().fx.GetInstance(layer);
    Paint(sparks.Display().Child(0), process.fromTile);
    Paint(sparks.Display().Child(1), process.toTile);
    ShowBurst(sparks, Lerp(BoardView::GetCellCenter(from), BoardView::GetCellCenter(to), 0.5f), 0,
              way.x != 0   ? 90 - 90 * way.x
              : way.y != 0 ? 180 - 90 * way.y
                           : 0);
}

void SwapMechView::OnSwapProcessFinished(SwapProcess& process) {
    const auto found = std::find_if(_animationsByProcess.begin(), _animationsByProcess.end(),
                                    [&](const auto& entry) { return entry.first == &process; });
    if (found == _animationsByProcess.end()) return;
    // The handle is copied and the entry erased before Complete, so nothing that Complete sets off
    // meets a finished process in the list or upsets the iterator.
    Sequence sequence = found->second;
    _animationsByProcess.erase(found);
    if (!sequence.IsComplete()) sequence.Complete();
}

} // namespace Quillmont::Game::M3
