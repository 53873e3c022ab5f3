/*
 * Shows a shuffle as pairs of tiles that slip towards each other and return with their new
 * content. OnShuffleStarted pairs them in _tiles, StartAnimations schedules ShowOut for each after
 * its delay, and the end of that leads to ShowIn. OnShuffleFinished completes the views and
 * empties the list.
 */
#include "game/match3/views/ShuffleMechView.h"
#include "base/Random.h"
#include "base/Text.h"
#include "engine/core/M3Exception.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/TweenM3Animations.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {

extern const MechViewKind SHUFFLE_VIEW = MechViewKindOf<ShuffleMechView>;

ShuffleMechView::TileShuffle* ShuffleMechView::Find(const Tile* tile) {
    const auto found = std::find_if(_tiles.begin(), _tiles.end(), [tile](const auto& s) { return s.tile == tile; });
    return found == _tiles.end() ? nullptr : &*found;
}

void ShuffleMechView::OnShuffleStarted(std::span<Tile* const> tiles) {
    constexpr float NOT_PAIRED = -1;
    Base::Random& random = Base::Random::Shared();
    _tiles.clear();
    for (Tile* tile : tiles) _tiles.push_back({tile, tile->fixedCell->Pos(), NOT_PAIRED});
    // The list is full before the pairing begins, because partners holds pointers into it that
    // would break if it grew.
    for (TileShuffle& shuffle : _tiles) {
        if (shuffle.delay != NOT_PAIRED) continue;
        // The delay also marks the tile as taken, since -1 lies outside its range. A tile with no
        // free neighbour keeps its own cell as the target and does not move.
        shuffle.delay = random.Range(0.0f, 0.2f);
        std::vector<TileShuffle*> partners;
        for (const BoardCell* cell : shuffle.tile->fixedCell->EnumerateAroundCells())
            if (TileShuffle* other = Find(cell->fixedTile); other && other->delay == NOT_PAIRED)
                partners.push_back(other);
        if (partners.empty()) continue;
        TileShuffle& partner = *partners[static_cast<std::size_t>(random.Range(0, static_cast<int>(partners.size())))];
        // Tiles at (2, 3) and (2, 4) now aim at each other's cells, and the shared delay makes
        // them set out together.
        std::swap(shuffle.swapCell, partner.swapCell);
        partner.delay = shuffle.delay;
    }
    ILevelHud::Get().PopupTexts().ShowNoMoves();
    M3TimeLineScheduler::Get().AddAction(BEFORE_START, [this] { StartAnimations(); });
}

void ShuffleMechView::StartAnimations() try {
    ILevelHud::Get().PopupTexts().ShowReshuffle();
    PlayLevelClip("shuffle");
    // The actions copy the target and hold a TileRef, so they do not depend on _tiles when they
    // run. The catch below covers only the scheduling; faults in ShowOut are wrapped there.
    for (const TileShuffle& shuffle : _tiles)
        M3TimeLineScheduler::Get().AddAction(shuffle.delay, [tile = TileRef(shuffle.tile), target = shuffle.swapCell] {
            if (TileView* view = TilesView::Get().GetTileViewByModel(tile.Get())) ShowOut(*view, target);
        });
} catch (const std::exception& fault) {
    throw M3Exception(_mech, "Shuffle StartAnimations error!", fault.what());
}

void ShuffleMechView::ShowOut(TileView& view, GridCell target) try {
    const GridCell home = view.TryGetTile()->NearestGridCell();
    // Out and back take half of ANIM_TIME each.
    if (target != home) TweenM3Animations::DoTweenMoveToHalfCellDistance(view.Display(), target, ANIM_TIME * 0.5f);
    view.ShowShuffleOut([&view, home] { ShowIn(view, home); });
} catch (const std::exception& fault) {
    throw M3Exception("ShuffleMechView", Base::Format("PerformShuffleOut error! {0}", fault.what()));
}

void ShuffleMechView::ShowIn(TileView& view, GridCell home) {
    // The colour changes at the turning point, between the way out and the way in.
    if (auto* colored = dynamic_cast<IColoredTileView*>(&view)) colored->UpdateContentColor();
    TweenM3Animations::DoTweenMoveToCell(view.Display(), home, ANIM_TIME * 0.5f);
    view.ShowShuffleIn();
}

void ShuffleMechView::OnShuffleFinished() {
    for (const TileShuffle& shuffle : _tiles) {
        auto* colored = TilesView::Get().GetTileViewAs<IColoredTileView>(shuffle.tile);
        // Every shuffled tile must have a coloured view here; one without it throws before the
        // list is emptied.
        if (!colored) throw M3Exception(_mech, "OnShuffleFinished error!", shuffle.tile->Text());
        colored->ForceShuffleComplete();
    }
    _tiles.clear();
}

// A failed shuffle shows nothing here; it is only noted in the level book.
void ShuffleMechView::OnShuffleFailed() { ILevelGame::Get().Book().SetLoseByShuffle(true); }

} // namespace Quillmont::Game::M3
