#pragma once
#include "engine/mechs/flow/ProgressionMech.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

/// Shows the page of the board that is played. A level begins with a look at the board, from its last page to the
/// first; meanwhile nobody can play.
class ProgressionMechView final : public MechViewOf<ProgressionMech>, public IProgressionMechListener {
public:
    using MechViewOf::MechViewOf;

    /// Of the page that is played, on the board.
    const Rect& CurrentPageAreaRect() const { return _currentPageAreaRect; }
    /// The round is left or won at once: the camera stops, and play is held no longer.
    void AbortCurrentProcesses();

    void OnPageSwitchingTryStart() override {}
    void OnPageSwitchingStart() override;
    void OnPageSwitchingFinish() override {}
    void OnPageSwitchingTryFinish() override;

private:
    static constexpr float PAGE_TIME = 3;

    void PerformLoad() override;
    void PerformClear() override { AbortCurrentProcesses(); }
    void PreStartCameraMove();
    enum class EProcess { None, Start, PageSwitch };
    /// Each holds one lock of the screen.
    void Begin(EProcess process);
    void End();
    void AllowStart();

    Rect _currentPageAreaRect;
    Tween _cameraMoving;
    EProcess _process = EProcess::None;
};

} // namespace Quillmont::Game::M3
