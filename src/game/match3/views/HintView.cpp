/*
 * Waits while the board rests, then picks a move and shows it until the view is deactivated.
 * Activate starts the wait and UpdateM3 counts it down; ShowHint then spreads the Hint from
 * FindHint or FindBoostHint over tile views, flashes and outline, and lists what it touched so
 * that HideHint can undo it. Load has to come first, because the outline object it takes from the
 * pool is used later without a check.
 */
#include "game/match3/views/HintView.h"
#include "base/Random.h"
#include "engine/mechs/tiles/PainterMech.h"
#include "game/match3/screen/RoundInteractions.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MatchMechView.h"
#include "game/player/ILessons.h"
#include "platform/loop/Time.h"

namespace Quillmont::Game::M3 {

void HintView::Load() {
    _selectionFrame = &HintGfx::Get().frame.GetInstance(Layers().back);
    _selectionFrame->Display().Owner().SetActive(false);
    _isActive = _hintIsActive = false;
    _initialTimeout = INITIAL_TIMEOUT;
    M3Juggler::Get().Add(*this);
}

// Without a frame there is nothing to do, so a second call is harmless. Deactivate has to run
// while the frame is still held, since hiding a hint switches that frame off.
void HintView::Clear() {
    if (!_selectionFrame) return;
    if (IsInJuggler()) M3Juggler::Get().Remove(*this);
    Deactivate();
    _lastHintedTurnAction.reset();
    std::exchange(_selectionFrame, nullptr)->Release();
}

// A repeated call leaves the running delay alone; only the change from inactive to active starts
// it anew.
void HintView::Activate() {
    if (std::exchange(_isActive, true)) return;
    _leftTimeTillShow = BEFORE_SHOW_DELAY;
}

void HintView::Deactivate() {
    if (std::exchange(_isActive, false) && _hintIsActive) HideHint();
}

// The wait set by Load runs down even while the view is inactive. The second one pauses, and does
// not restart, while interactions are forbidden. With 2 for each, a board at rest since loading
// gets its hint after 4 at the earliest.
void HintView::UpdateM3() {
    if (_initialTimeout > 0) {
        _initialTimeout -= Time::Step();
        return;
    }
    // Nobody waits for a hint while the camera moves or a window is open.
    if (!_isActive || _hintIsActive || !RoundInteractions::Get().M3RoundInteractionsAllowed()) return;
    if (_leftTimeTillShow > 0) {
        _leftTimeTillShow -= Time::Step();
        return;
    }
    if (!ILessons::Get().IsTutorialPlaying()) ShowHint();
}

std::optional<HintView::Hint> HintView::FindBoostHint() {
    const LevelRoundView& round = LevelRoundView::Get();
    const auto turn = round.GetMech<PainterMech>()->CheckBoostSwapTriggerTurns(round.UnhiddenCells(), true);
    if (!turn.tile) return {};
    GridDir direction = turn.comboDirection;
    // Without a combo direction the hinted action names just the tile. The direction, picked at
    // random from the possible ones, then only tells which way to show it.
    if (direction == GridDir::ZERO) {
        std::vector<GridDir> possible;
        for (std::size_t i = 0; i < turn.directions.size(); ++i)
            if (turn.directions[i]) possible.push_back(GridDir::MAIN_4_DIRS[i]);
        if (possible.empty()) return {};
        direction =
            possible[static_cast<std::size_t>(Base::Random::Shared().Range(0, static_cast<int>(possible.size())))];
    }
    const GridCell from = turn.tile->NearestGridCell(), to = from.GetAdjCell(direction);
    const TurnAction action = turn.comboDirection == GridDir::ZERO ? TurnAction(turn.tile->Id()) : TurnAction(from, to);
    return Hint{{from, to}, turn.tile, direction, EFrameType::WithSpark, action};
}

std::optional<HintView::Hint> HintView::FindHint() {
    const auto best = LevelRoundView::Get().GetMechView<MatchMechView>()->GetBestMatchOnField();
    if (!best) return FindBoostHint();
    Hint hint;
    for (const BoardCell* cell : best->cells) hint.cells.push_back(cell->Pos());
    const GridCell from = best->tileToSwap->NearestGridCell(), to = best->cellToSwap->Pos();
    hint.tileToSwap = best->tileToSwap;
    hint.direction = GridDir::FromTo(from, to);
    hint.turnAction = TurnAction(from, to);
    hint.frameType = best->type.Shape() == EMatchShape::Row3 ? EFrameType::None : EFrameType::Simple;
    return hint;
}

void HintView::ShowHint() {
    // Set before the search, so that a search without result is not repeated on the next updates;
    // another try needs Deactivate and Activate.
    _hintIsActive = true;
    _lastHintedTurnAction.reset();
    std::optional<Hint> hint = FindHint();
    if (!hint) return;
    _lastHintedTurnAction = hint->turnAction;
    TilesView& tiles = TilesView::Get();
    if (TileView* view = tiles.GetTileViewByModel(hint->tileToSwap)) {
        view->ShowHintSwap(hint->direction);
        _hintedTileViews.push_back(view);
    }
    for (const GridCell cell : hint->cells) {
        TileView* view = tiles.GetTileViewInCell(*LevelRoundView::Get().GetBoardCell(cell));
        if (!view) continue;
        view->ShowHint();
        _hintedTileViews.push_back(view);
    }
    // The outline has to take in the cell that the tile moves to, which the match cells may lack.
    const GridCell target = hint->tileToSwap->NearestGridCell().GetAdjCell(hint->direction);
    if (std::find(hint->cells.begin(), hint->cells.end(), target) == hint->cells.end()) hint->cells.push_back(target);
    ShowFrame(hint->cells, hint->frameType);
}

// The last hinted action stays readable after this; the next ShowHint or Clear resets it.
void HintView::HideHint() {
    _hintIsActive = false;
    for (TileView* view : std::exchange(_hintedTileViews, {})) view->HideHint();
    HideFrame();
}

void HintView::ShowFrame(const std::vector<GridCell>& cells, EFrameType type) {
    if (type == EFrameType::None) return;
    for (const GridCell cell : cells) {
        M3GfxAnimation& flash = SharedGfx::Get().GetWhiteCellFrame(Layers().back);
        flash.Display().SetLocalPosition(BoardView::GetCellCenter(cell));
        _whiteCellsFrameAnims.push_back(&flash);
        // The last flash to end also takes the outline away, while the tile views are left alone
        // until HideHint.
        flash.PlayOnce("helpFrame", [this, &flash] {
            std::erase(_whiteCellsFrameAnims, &flash);
            flash.Release();
            if (_whiteCellsFrameAnims.empty()) HideFrame();
        });
    }
    if (type == EFrameType::WithSpark) ShowSpark(cells[0], cells[1]);
    SceneObject& frame = _selectionFrame->Display().Owner();
    frame.SetActive(true);
    frame.FindInChildren<LineRenderer>(true)->SetPoints(GetRoundedPathPoints(GetBoundPathNodesFromCells(cells)));
}

void HintView::ShowSpark(GridCell cell1, GridCell cell2) {
    auto& pool = cell1.row == cell2.row ? HintGfx::Get().horizontalSpark : HintGfx::Get().verticalSpark;
    ShowBurst(pool.GetInstance(Layers().back),
              Lerp(BoardView::GetCellCenter(cell1), BoardView::GetCellCenter(cell2), 0.5f));
}

void HintView::HideFrame() {
    for (M3GfxAnimation* flash : std::exchange(_whiteCellsFrameAnims, {})) flash->Release();
    _selectionFrame->Display().Owner().SetActive(false);
}

// Walks along the border with the shape on its right and keeps only the nodes where it turns. The
// cells must not be empty, and a group apart from the first cell is not traced. For the cells
// (0,0) and (0,1) the walk passes node (0,1) straight on and gives (0,0), (0,2), (1,2), (1,0).
std::vector<GridNode> HintView::GetBoundPathNodesFromCells(const std::vector<GridCell>& cells) {
    const auto has = [&cells](GridCell cell) { return std::find(cells.begin(), cells.end(), cell) != cells.end(); };
    const GridCell first = *std::min_element(
        cells.begin(), cells.end(), [](GridCell a, GridCell b) { return GridCell::CompareByRowCol(a, b) < 0; });
    const GridNode start = first.TopLeftNode();
    std::vector<GridNode> path{start};
    GridDir heading = GridDir::RIGHT;
    for (GridNode node = start.RightNode(); node != start; node = node.GetNextNode(heading)) {
        // This test comes first, so cells that touch only at a corner still end up in one outline.
        if (has(node.GetAdjCell(heading.Ccw45Dir()))) {
            path.push_back(node);
            heading = heading.Ccw90Dir();
        } else if (!has(node.GetAdjCell(heading.Cw45Dir()))) {
            path.push_back(node);
            heading = heading.Cw90Dir();
        }
    }
    return path;
}

// Cuts each corner by replacing its node with two points, one towards the previous node and one
// towards the next. Node (0,0) between (1,0) and (0,1) becomes (0.07,0) and (0,0.07) in rows and
// columns, so four nodes give eight points.
std::vector<Vec3> HintView::GetRoundedPathPoints(const std::vector<GridNode>& nodes) {
    std::vector<Vec3> points;
    const auto sign = [](int x) { return static_cast<float>((x > 0) - (x < 0)); };
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        const GridNode node = nodes[i];
        for (const GridNode other : {nodes[(i + nodes.size() - 1) % nodes.size()], nodes[(i + 1) % nodes.size()]})
            points.push_back(BoardView::GetLocalPosition(node, sign(other.row - node.row) * NODES_FRAME_CORNER_OFFSET,
                                                         sign(other.col - node.col) * NODES_FRAME_CORNER_OFFSET));
    }
    return points;
}

} // namespace Quillmont::Game::M3
