#pragma once
#include "engine/mechs/moves/InputMech.h"
#include "game/match3/views/MechView.h"
#include "platform/draw/Camera.h"

namespace Quillmont::Game::M3 {

enum class EDbgTransformMode { Disable, ColorBomb, Bomb, Jet, LineHor, LineVer };

/// Turns touches on the board into moves: a drag or two taps swap neighbours, two taps on a boost tile set it off. The
/// engine decides what is allowed; what can't be moved answers to the tap.
class InputMechView final : public MechViewOf<InputMech>, public IM3Updatable {
public:
    using MechViewOf::MechViewOf;

    void SetInteractionsAllowed(bool allowed);
    /// While there is any, touches do nothing.
    void AddLock();
    void RemoveLock();
    int LockCount() const { return _lockCount; }

    struct BoardPoint {
        GridCell cell;
        GridPoint point;
    };
    /// What lies under a point of the screen, also outside the board.
    static BoardPoint GetBoardPoint(Vec2 screenPoint);
    /// Where to touch a cell.
    static Vec2 GetScreenPoint(GridCell cell);
    /// Of the frame around a chosen cell.
    static Vec3 GetFramePlace(GridCell cell);
    void TryShowTapEffect(const BoardPoint& at);

    /// For debugging: a tap turns the tile into a boost tile.
    void EnableDebugTileTransform(EDbgTransformMode mode) { _transformMode = mode; }
    void DisableDebugTileTransform() { _transformMode = EDbgTransformMode::Disable; }

private:
    enum class EState { Idle, SelectedAndDown, Selected, SelectedAndDownAgain, SelectedAndAdjacentDown };
    static constexpr float DRAG_START_THRESHOLD = 10;          ///< pixels
    static constexpr double BOOST_TILE_ACTIVATION_TIMEOUT = 2; ///< seconds

    void PerformLoad() override;
    void PerformPostLoad() override;
    void PerformClear() override { SwitchToIdleState(); }
    void UpdateM3() override;
    bool IsListening() const;

    void OnDown(Vec2 point);
    void OnUp(Vec2 point);
    bool TryDragSwap(Vec2 point);
    bool TestPosIsValidForAction(GridCell pos, bool emptyCellAllowed) const;
    bool TestPosHasBoostTile(GridCell pos) const;
    void SelectPos(GridCell pos);
    void ClearSelection();
    void SwitchToIdleState();
    void Swap(GridCell from, GridCell to);

    EState _state = EState::Idle;
    M3GfxAnimation* _selectionAnim = nullptr;
    std::vector<ITappedMechView*> _tappedMechViews; ///< by their order
    GridCell _selectedPos;
    Vec2 _downPoint;
    BoardPoint _down;
    bool _dragStarted = false;
    double _selectionTimerStart = 0; ///< of boost tiles only
    int _lockCount = 0;
    bool _interactionsAllowed = false;
    EDbgTransformMode _transformMode = EDbgTransformMode::Disable;
};

} // namespace Quillmont::Game::M3
