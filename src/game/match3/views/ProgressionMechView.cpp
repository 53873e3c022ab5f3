/*
 * Moves the camera over the pages of the board and locks play meanwhile. Loading begins the Start
 * process, which AllowStart ends after the tour of the pages or a short delay; a page switch
 * begins its own process, which ends when the camera arrives. _process tells whether a lock is
 * held, so a running process must be ended before the next Begin.
 */
#include "game/match3/views/ProgressionMechView.h"
#include "game/match3/screen/BoardCamera.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/screen/RoundInteractions.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"
#include "game/shell/Skipper.h"

namespace Quillmont::Game::M3 {

extern const MechViewKind PROGRESSION_VIEW = MechViewKindOf<ProgressionMechView>;

void ProgressionMechView::PerformLoad() {
    ListenTo(_mech.listener, *this);
    // Called by hand, as no page switch has set the rectangle of the first page yet.
    OnPageSwitchingTryFinish();
    const auto pages = _mech.Pages();
    Begin(EProcess::Start);
    BoardCamera::Get().SetPageMaskEnabled(pages.size() > 1);
    if (pages.size() > 1) {
        BoardCamera::Get().LookAt(pages.back().CenterPoint());
        return PreStartCameraMove();
    }
    BoardCamera::Get().LookAt(LevelRoundView::Get().Api().BoardArea().CenterPoint());
    const float beforeStartDelay = LevelRoundView::Get().Round().HasMech(MechId::WATER) ? 2 : 1;
    M3TimeLineScheduler::Get().AddAction(beforeStartDelay, [this] { AllowStart(); });
}

// Goes from the last page to the first: three pages give the indexes 2, 1, 0, take 9 in all and
// play the clip after the first two moves. The index is tested before it is lowered, so the
// unsigned value stops the loop at 0.
void ProgressionMechView::PreStartCameraMove() {
    const auto pages = _mech.Pages();
    Sequence sequence = M3TweenManager::Get().GetNewSequence();
    // The first move leads to where the camera is: time to look at the page.
    for (std::size_t i = pages.size(); i-- > 0;) {
        sequence.Append(BoardCamera::Get().MoveTo(pages[i].CenterPoint(), PAGE_TIME));
        if (i > 0) sequence.AppendCallback([] { PlayLevelClip("shift"); });
    }
    sequence.OnComplete(Bind(this, &ProgressionMechView::AllowStart));
    _cameraMoving = sequence;
}

void ProgressionMechView::AllowStart() {
    // The delayed action may still arrive after a page switch or an abort has ended the start; it
    // must not then allow the bonuses or end another process.
    if (_process != EProcess::Start) return;
    End();
    LevelRoundView::Get().Round().AllowStartBonuses();
    if (auto* screen = Match3Screen::TryGet()) // which takes it back when the round ends
        Skipper::AddSkipHandler(Bind(screen, &Match3Screen::TryWinLevelForDebug), Skipper::SkipHandlerTagType::TryWin);
}

void ProgressionMechView::OnPageSwitchingStart() {
    // The look at the board, when the first page is done already, or the way to a page that a long frame has passed.
    _cameraMoving.Kill();
    // Does the work of a start that was cut short, and nothing otherwise. The End after it gives
    // back the lock of a page switch that is still under way.
    AllowStart();
    End();
    Begin(EProcess::PageSwitch);
    _cameraMoving = BoardCamera::Get().MoveTo(_mech.NextPageArea().CenterPoint(), PAGE_TIME);
    _cameraMoving.OnComplete(Bind(this, &ProgressionMechView::End));
    M3TweenManager::Get().AddTween(_cameraMoving);
    PlayLevelClip("shift");
}

void ProgressionMechView::OnPageSwitchingTryFinish() {
    _currentPageAreaRect = BoardView::GetLocalRect(_mech.CurrentPageArea());
}

void ProgressionMechView::AbortCurrentProcesses() {
    _cameraMoving.Kill();
    End();
}

void ProgressionMechView::Begin(EProcess process) {
    _process = process;
    RoundInteractions::Get().AddM3RoundInteractionsLock();
}

void ProgressionMechView::End() {
    // Gives back a lock only if one was held, so a second End in a row does no harm to the count.
    if (std::exchange(_process, EProcess::None) != EProcess::None)
        RoundInteractions::Get().RemoveM3RoundInteractionsLock();
}

} // namespace Quillmont::Game::M3
