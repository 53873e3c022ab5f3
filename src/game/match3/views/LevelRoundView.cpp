/*
 * Creates the views for the mechs of a round, takes them through loading and disposal, and passes
 * the round's events on to the hints and the progression view. The views are owned here, while the
 * lists of interfaces only point into them. Load and Clear form a pair around the shared
 * scheduler, juggler, tween manager and pools.
 */
#include "game/match3/views/LevelRoundView.h"
#include "base/Text.h"
#include "game/match3/views/InputMechView.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/ProgressionMechView.h"
#include "game/shell/AppAudio.h"

namespace Quillmont::Game::M3 {

void LevelRoundView::Load() {
    // Set before anything else, so that Clear still tidies up when a later step throws.
    _isLoaded = true;
    M3TimeLineScheduler::Get().Activate();
    M3Juggler::Get().Activate();
    M3TweenManager::Get().Activate();
    // A mech without a registered kind gets no view, so lookups by id or class may return null.
    for (const auto& mech : _levelRound.AllMechs())
        if (const MechViewKind* kind = FindMechViewKind(mech->Id()); kind)
            _mechViews.push_back(kind->createView(*mech));
    _tileMobilityAffectMechViews = GetMechViewsOfType<ITileMobilityAffectMechView>();
    _boardView.Load(_levelRound);

    for (const auto& view : _mechViews) view->Load();
    InputMechView* input = GetMechView<InputMechView>();
    // PostLoad starts only after the last Load, so a view can rely on the others being loaded.
    // Input comes last.
    for (const auto& view : _mechViews)
        if (view.get() != input) view->PostLoad();
    if (input) input->PostLoad();

    _hintView.Load();
    // The listener is not set yet, so a board that is already stable has to start the hints here.
    if (_levelRound.AreAllMechIsStable()) _hintView.Activate();
    _levelRound.listener = this;
    // Applies a lock chosen before loading, when there was no input view to receive it.
    SetInteractionsLocked(_lockedForMethods);
    AppAudio::StopMusic(true);
    if (AppAudio* audio = AppAudio::TryGet()) audio->PlayBgm("level_background");
}

void LevelRoundView::Clear(bool clearAllPools) {
    if (!std::exchange(_isLoaded, false)) return;
    // Hints and views give up their pooled objects first; only then are the pools emptied.
    _hintView.Clear();
    for (const auto& view : _mechViews) view->Dispose();
    _tileMobilityAffectMechViews.clear();
    _mechViews.clear();
    _boardView.Clear();
    _levelRound.listener = nullptr;
    if (clearAllPools) M3Pools::Get().DisposeAllInstancesOfAllPools();
    else M3Pools::Get().ReleaseAllInstancesOfAllPools();
    M3TimeLineScheduler::Get().ClearAndDeactivate();
    M3Juggler::Get().ClearAndDeactivate();
    M3TweenManager::Get().ClearAndDeactivate();
}

void LevelRoundView::SetInteractionsLocked(bool isLocked) {
    _lockedForMethods = isLocked;
    if (InputMechView* input = GetMechView<InputMechView>()) input->SetInteractionsAllowed(!isLocked);
}

MechView* LevelRoundView::FindMechView(int mechId) const {
    for (const auto& view : _mechViews)
        if (view->BaseMech().Id() == mechId) return view.get();
    return nullptr;
}

IGoalAffectMechView& LevelRoundView::GetGoalAffectMechView(int mechId) const {
    const MechView* view = FindMechView(mechId);
    if (!view) throw Base::Error("mech view not found!");
    if (auto* found = FindMechView<IGoalAffectMechView>(mechId)) return *found;
    throw Base::Error(Base::Format("{0} does not implements IGoalAffectMechView!", Base::TypeName(typeid(*view))));
}

bool LevelRoundView::IsPosUnhidden(GridCell pos) const {
    const BoardCell* cell = GetBoardCell(pos);
    return cell && cell->IsUnhidden();
}

bool LevelRoundView::TestTileMobilityAllowedAtCell(const BoardCell& targetCell) const {
    // With no such views the result is true, and a single refusal is enough to hold the tile.
    return std::all_of(_tileMobilityAffectMechViews.begin(), _tileMobilityAffectMechViews.end(),
                       [&](const auto* view) { return view->AllowsTileMobilityAtCell(targetCell); });
}

void LevelRoundView::OnAllMechStabilized() {
    if (Api().TurnMech().TurnsCountBalance().IsComplete() || Api().GoalMech().TestAllRoundGoalsCompleted()) return;
    _hintView.Activate();
}

void LevelRoundView::AbortProgression() {
    if (auto* progression = GetMechView<ProgressionMechView>()) progression->AbortCurrentProcesses();
}

} // namespace Quillmont::Game::M3
