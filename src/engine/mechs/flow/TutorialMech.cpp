#include "engine/mechs/flow/TutorialMech.h"
#include "engine/core/Level.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

extern const MechKind TUTORIAL_MECH = MechKindOf<TutorialMech>;

void TutorialMech::Load(Level& level) {
    const auto& data = level.GetMech<TutorialLevelMech>();
    if (data.enabled) _steps = data.steps;
}

// --- Steps

void TutorialMech::TryStartNextStep() {
    if (IsDone()) return;
    _playingStep = &_steps[_nextStepIndex++];
    _isReady = Api().AreAllMechIsStable();
    if (_isReady) ShowStep();
}

void TutorialMech::ReactOnSystemStabilization() {
    if (!_playingStep || _isReady) return;
    _isReady = true;
    ShowStep();
    if (listener) listener->OnTutorialReadyForInteraction();
}

void TutorialMech::ShowStep() {
    const Step& step = *_playingStep;
    if (step.useHider) {
        _hiderIsActive = true;
        if (listener) listener->OnTutorialShowHider();
    }
    if (step.useHider || step.NeedSpecialAction())
        Api().InputMech().SetInteractionLocks(step.swapMarkPoses.empty(), step.boostMarkPoses.empty(),
                                              step.dblTapMarkPoses.empty());
    if (step.NeedSpecialAction()) return;
    _isTrackingAnyKey = true;
    if (listener) listener->OnTutorialStartAnyKeyTracking();
}

void TutorialMech::StopTracking() {
    if (std::exchange(_isTrackingAnyKey, false) && listener) listener->OnTutorialStopAnyKeyTracking();
}

void TutorialMech::FinishStep() {
    StopTracking();
    Api().InputMech().SetInteractionLocks(false, false, false);
    if (std::exchange(_hiderIsActive, false) && listener) listener->OnTutorialHideHider();
    _playingStep = nullptr;
    _isReady = false;
    TryStartNextStep();
    if (listener) listener->OnTutorialStepFinished();
    if (!_playingStep) HasBecomeStable();
}

void TutorialMech::SkipAll() {
    if (!_playingStep) return;
    _nextStepIndex = _steps.size();
    FinishStep();
}

void TutorialMech::OnInputActionExecuted(const InputAction& action) {
    if (_isReady && IsFinishedBy(action)) FinishStep();
}

bool TutorialMech::IsFinishedBy(const InputAction& action) const {
    switch (action.id) {
    case InputActionId::NEARBY_POS:
        return !_playingStep->swapMarkPoses.empty();
    case InputActionId::BOOST_TILE_TRIGGER:
        return !_playingStep->dblTapMarkPoses.empty();
    case InputActionId::HAMMER_BOOST:
    case InputActionId::MAUL_BOOST:
    case InputActionId::GLOVE_BOOST:
    case InputActionId::GLOVE_BOOST_FIRST_CELL:
        return !_playingStep->boostMarkPoses.empty();
    case InputActionId::ANY_KEY:
        return _isTrackingAnyKey;
    default:
        return false;
    }
}

// --- What the player may do meanwhile

bool TutorialMech::TestAllowsNearbyPosAction(const BoardCell& from, const BoardCell& to) const {
    if (!_playingStep) return true;
    const std::vector<GridCell>& marks = _playingStep->swapMarkPoses;
    if (!_isReady || marks.size() < 2) return false;
    return (from.Pos() == marks[0] && to.Pos() == marks[1]) || (from.Pos() == marks[1] && to.Pos() == marks[0]);
}

bool TutorialMech::TestCellIsGoodForNearbyPosAction(const BoardCell& from) const {
    if (!_playingStep) return true;
    const std::vector<GridCell>& marks = _playingStep->swapMarkPoses;
    return _isReady && std::find(marks.begin(), marks.end(), from.Pos()) != marks.end();
}

bool TutorialMech::TestAllowsBoostAction() const {
    return !_playingStep || (_isReady && !_playingStep->boostMarkPoses.empty());
}

bool TutorialMech::TestAllowsBoostAction(GridCell atPos) const {
    return !_playingStep || (TestAllowsBoostAction() && _playingStep->boostMarkPoses.back() == atPos);
}

bool TutorialMech::TestAllowsDblTapAction(GridCell atPos) const {
    if (!_playingStep) return true;
    const std::vector<GridCell>& marks = _playingStep->dblTapMarkPoses;
    return _isReady && !marks.empty() && marks.back() == atPos;
}

void TutorialMech::KeepState(StateKeeper& keeper) {
    keeper.Keep(_nextStepIndex, _playingStep, _isReady, _hiderIsActive, _isTrackingAnyKey);
}

} // namespace Quillmont::Match3
