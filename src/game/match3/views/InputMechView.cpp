/*
 * Reads the pointer events of an update and turns them into actions for the input mech. OnDown
 * notes where the press began and chooses a state; TryDragSwap and OnUp read that state and end
 * the gesture in a swap, a triggered boost tile, a lasting selection or nothing. SwitchToIdleState
 * is the common way back and runs before an action is triggered, so whatever the action sets off
 * finds no half-finished gesture here.
 */
#include "game/match3/views/InputMechView.h"
#include "engine/core/M3Math.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/BoardCamera.h"
#include "game/match3/screen/RoundInteractions.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"
#include "platform/input/Input.h"
#include "platform/loop/Time.h"
#include "platform/ui/EventSystem.h"

namespace Quillmont::Game::M3 {

class InputMechGfx final : public MechGfx<InputMechGfx> {
public:
    // One instance is prepared, as the view holds no more than one selection at a time.
    ByAnimatorM3GfxAnimationPool cellSelection{"Input_CellSelection"};
    void Populate(LevelRound&) override { cellSelection.Populate(1); }
};

namespace {

// The table is indexed by the mode, so its order must follow EDbgTransformMode: Jet is 3 and picks
// MechId::JET. Both line modes share one id and differ only in orientation.
InputAction GetDebugTransformAction(EDbgTransformMode mode, GridCell pos) {
    constexpr int MECH_IDS[] = {0, MechId::COLOR_BOMB, MechId::BOMB, MechId::JET, MechId::LINE, MechId::LINE};
    const GridOrient orient = mode == EDbgTransformMode::LineHor   ? GridOrient::HOR
                              : mode == EDbgTransformMode::LineVer ? GridOrient::VER
                                                                   : GridOrient::NONE;
    return {.id = InputActionId::DBG_SPAWN_BOOST_TILE,
            .pos = pos,
            .value = MECH_IDS[static_cast<int>(mode)],
            .orient = orient};
}

} // namespace

// A const at namespace scope is visible only in its own source file unless it is declared extern.
extern const MechViewKind INPUT_VIEW = MechViewKindOf<InputMechView, InputMechGfx>;

void InputMechView::PerformLoad() {
    M3Juggler::Get().Add(*this);
    // Once interactions are forbidden, events are no longer read and the release of a held finger
    // would be missed, so the gesture is dropped at once.
    Keep(RoundInteractions::Get().ForbiddenEvent.Subscribe(Bind(this, &InputMechView::SwitchToIdleState)));
}

void InputMechView::PerformPostLoad() {
    _tappedMechViews = LevelRoundView::Get().GetMechViewsOfType<ITappedMechView>();
    // The stable sort keeps views of equal order in the sequence in which the round view lists
    // them.
    std::stable_sort(_tappedMechViews.begin(), _tappedMechViews.end(),
                     [](auto* a, auto* b) { return a->TapEffectOrder() < b->TapEffectOrder(); });
}

void InputMechView::SetInteractionsAllowed(bool allowed) {
    if (std::exchange(_interactionsAllowed, allowed) && !allowed) SwitchToIdleState();
}

void InputMechView::AddLock() {
    if (++_lockCount == 1) SwitchToIdleState();
}

// Needs an earlier AddLock; the throw keeps the count from falling below zero, where IsListening
// would stay false.
void InputMechView::RemoveLock() {
    if (_lockCount == 0) throw Base::Error("lock count error!");
    --_lockCount;
}

bool InputMechView::IsListening() const {
    return _lockCount == 0 && _interactionsAllowed && !LevelRoundView::Get().Round().IsReplayPlaybackMode() &&
           RoundInteractions::Get().M3RoundInteractionsAllowed() && TilesView::Get().floatingAnimCount < 1;
}

void InputMechView::UpdateM3() {
    if (!IsListening()) return;
    // A start of 0 means that no boost tile is selected. The timeout also drops a boost tile that
    // is still being pressed.
    if (_selectionTimerStart > 0 && Time::UnscaledNow() >= _selectionTimerStart + BOOST_TILE_ACTIVATION_TIMEOUT)
        SwitchToIdleState();
    // A short tap may go down and up within one frame.
    for (const InputEvent& event : Input::Events()) {
        if (event.finger != 0 || event.button != 0) continue;
        switch (event.kind) {
        case InputEvent::EKind::Down:
            if (EventSystem::IsOn() && !EventSystem::IsOverUi(event.position)) OnDown(event.position);
            break;
        case InputEvent::EKind::Move:
            if (Input::IsButtonHeld()) TryDragSwap(event.position); // it may have been let go while nobody listened
            break;
        case InputEvent::EKind::Up:
            OnUp(event.position);
            break;
        case InputEvent::EKind::Cancel:
            SwitchToIdleState();
            break;
        default:
            break;
        }
    }
}

// A press next to the selected cell only prepares the swap, which waits for the release or a drag.
// With (2,3) selected, a press on (2,4) does that, while one on (5,5) moves the selection there.
void InputMechView::OnDown(Vec2 point) {
    ILevelHud& hud = ILevelHud::Get();
    for (ILevelPanel* panel : hud.Panels()) panel->OnMatch3Input();
    _downPoint = point;
    _down = GetBoardPoint(point);
    _dragStarted = false;

    const GridCell pos = _down.cell;
    const bool isValid = TestPosIsValidForAction(pos, false);
    // The looser test lets an empty cell be the target of a swap, though it can't be selected
    // itself.
    if (_state == EState::Selected && TestPosIsValidForAction(pos, true)) {
        if (pos == _selectedPos) {
            // Only a boost tile reacts to the second tap; another tile simply stays selected.
            _state = TestPosHasBoostTile(pos) ? EState::SelectedAndDownAgain : EState::SelectedAndDown;
            return;
        }
        if (pos.IsAdjTo(_selectedPos)) {
            _state = EState::SelectedAndAdjacentDown;
            return;
        }
        // Also stops the timer of a boost tile selected before, which SelectPos would leave
        // running for an ordinary tile.
        ClearSelection();
        if (!isValid) return SwitchToIdleState();
    } else if (!isValid) {
        SwitchToIdleState();
        return TryShowTapEffect(_down);
    }
    SelectPos(pos);
    _state = EState::SelectedAndDown;
}

void InputMechView::OnUp(Vec2 point) {
    // The drag is tried once more here, because a quick swipe may cross into another cell with no
    // move event that shows it.
    if (_state == EState::Idle || _state == EState::Selected || TryDragSwap(point)) return;
    if (_state == EState::SelectedAndDownAgain) {
        const GridCell pos = _selectedPos;
        SwitchToIdleState();
        _mech.TryTriggerAction({.id = InputActionId::BOOST_TILE_TRIGGER, .pos = pos});
    } else if (_state == EState::SelectedAndAdjacentDown) {
        Swap(_selectedPos, _down.cell);
    } else if (_transformMode != EDbgTransformMode::Disable) {
        SwitchToIdleState();
        _mech.TryTriggerAction(GetDebugTransformAction(_transformMode, _down.cell));
    } else {
        _state = EState::Selected;
        TryShowTapEffect(_down);
    }
}

// Returns true when the gesture is used up, by a swap or by giving up. Once passed, the threshold
// stays passed even if the finger comes back, but as long as it is over the cell where it went
// down, the release still counts as a tap.
bool InputMechView::TryDragSwap(Vec2 point) {
    if (_state == EState::Idle || _state == EState::Selected) return false;
    const Vec2 way = point - _downPoint;
    _dragStarted = _dragStarted || way.Length() >= DRAG_START_THRESHOLD;
    if (!_dragStarted) return false;
    const GridCell from = _down.cell, over = GetBoardPoint(point).cell;
    if (over == from) return false;
    GridCell to = over;
    if (!over.IsAdjTo(from)) { // a fast finger: the neighbour on its way
        const auto sign = [](int x) { return (x > 0) - (x < 0); };
        // The longer way on the screen picks the axis. From (2,2) to (3,5) with a mostly
        // horizontal way, the column moves by sign(3) and the target is (2,3).
        to = std::abs(way.x) >= std::abs(way.y) ? GridCell{from.row, from.col + sign(over.col - from.col)}
                                                : GridCell{from.row + sign(over.row - from.row), from.col};
    }
    // Both branches leave the view idle, so one press makes one swap at most, however far the
    // finger goes on.
    if (TestPosIsValidForAction(to, true)) Swap(from, to);
    else SwitchToIdleState();
    return true;
}

void InputMechView::Swap(GridCell from, GridCell to) {
    SwitchToIdleState();
    _mech.TryTriggerAction({.id = InputActionId::NEARBY_POS, .pos = from, .toPos = to});
}

// With emptyCellAllowed the cell itself is not looked at, so the mech alone decides, even about a
// position without a cell.
bool InputMechView::TestPosIsValidForAction(GridCell pos, bool emptyCellAllowed) const {
    const BoardCell* cell = LevelRoundView::Get().GetBoardCell(pos);
    return (emptyCellAllowed || (cell && cell->fixedTile)) && _mech.TestPosIsGoodForSomeAction(pos);
}

bool InputMechView::TestPosHasBoostTile(GridCell pos) const {
    const BoardCell* cell = LevelRoundView::Get().GetBoardCell(pos);
    return cell && cell->fixedTile && cell->fixedTile->BoostMech();
}

void InputMechView::SelectPos(GridCell pos) {
    _selectedPos = pos;
    if (!_selectionAnim) {
        _selectionAnim = &InputMechGfx::Get().cellSelection.GetInstance(Layers().back);
        _selectionAnim->PlayLoop("idle");
    }
    _selectionAnim->Display().SetLocalPosition(GetFramePlace(pos));
    if (TestPosHasBoostTile(pos)) _selectionTimerStart = Time::UnscaledNow();
}

void InputMechView::ClearSelection() {
    if (M3GfxAnimation* selection = std::exchange(_selectionAnim, nullptr)) selection->Release();
    _selectionTimerStart = 0;
}

void InputMechView::SwitchToIdleState() {
    _state = EState::Idle;
    _dragStarted = false;
    ClearSelection();
}

// Rows grow downwards while world y grows upwards, hence the minus. Rounding down instead of
// towards zero matters outside the board: row -0.3 gives -1 and not the first row.
InputMechView::BoardPoint InputMechView::GetBoardPoint(Vec2 screenPoint) {
    const Vec3 world = BoardCamera::Get().GetCamera().ScreenToWorld(screenPoint);
    const GridPoint point{-world.y / BoardView::CELL_SIZE, world.x / BoardView::CELL_SIZE};
    return {{M3Math::Floor(point.row), M3Math::Floor(point.col)}, point};
}

Vec3 InputMechView::GetFramePlace(GridCell cell) { return BoardView::GetLocalPosition(cell, 0.475f, 0.5f); }

Vec2 InputMechView::GetScreenPoint(GridCell cell) {
    return BoardCamera::Get().GetCamera().WorldToScreen(BoardView::GetCellCenter(cell)).XY();
}

// Views under the tile are asked first, and one that answers ends the search before the tile gets
// its turn.
void InputMechView::TryShowTapEffect(const BoardPoint& at) {
    LevelRoundView& round = LevelRoundView::Get();
    BoardCell* cell = round.GetBoardCell(at.cell);
    if (!cell) return;
    for (ITappedMechView* view : _tappedMechViews)
        if (view->TapEffectOrder() == ITappedMechView::UNDER_TILE && view->TryShowTapEffectAtCell(*cell, at.point))
            return;
    // The tile's own effect does not end the search, so one of the views below may answer as well.
    if (auto* tile = TilesView::Get().GetTileViewAs<ITappedTileView>(cell->fixedTile);
        tile && round.TestTileMobilityAllowedAtCell(*cell))
        tile->ShowTapEffect();
    for (ITappedMechView* view : _tappedMechViews)
        if (view->TryShowTapEffectAtCell(*cell, at.point)) return;
}

} // namespace Quillmont::Game::M3
