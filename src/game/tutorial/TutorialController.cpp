/*
 * Plays the steps of lessons one at a time. A trigger starts a step, which goes through the phases
 * Waiting, Showing, Tracking and Hiding; Update moves it on or ends it, and the processes for
 * showing and hiding report back through callbacks. Once a finished step is hidden, the next step
 * of its chain may start; if none does, the chain is saved under its first step. An aborted step
 * is hidden too, but starts no other.
 */
#include "game/tutorial/TutorialController.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/logging/Syslog.h"
#include "core/process/ConditionalProcess.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/helpers/TutorialMechView.h"
#include "game/player/Player.h"
#include "game/player/economy/FinishedLessons.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/ServiceRecords.h"
#include "game/shell/ITestMachine.h"
#include "game/shell/Skipper.h"
#include "platform/assets/Assets.h"
#include "platform/device/Screen.h"
#include "platform/input/Input.h"
#include "platform/loop/Time.h"
#include "platform/scene/Template.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game {

using Base::Bind;
using Core::Process;

namespace {

/// Without a lesson nobody would show what the level waits for.
void SkipStepsOfLevel() {
    const auto* round = M3::LevelRoundView::TryGet();
    auto* view = round && round->IsLoaded() ? round->GetMechView<M3::TutorialMechView>() : nullptr;
    if (view) view->TrySkipAllMechSteps();
}

/// Makers of levels try them without a player.
bool IsClosed(const TutorialStepLibItem& step) {
    const Player* player = Player::TryGet();
    return player && player->Tutorial->IsStepClosed(step.id);
}

/// These come again with each try of their level.
bool ComesAgain(TutorialTrigger trigger) {
    return trigger == TutorialTrigger::Match3UsualLevelStarted ||
           trigger == TutorialTrigger::LevelStartWinOpenForStartBoosts;
}

} // namespace

// --- Made once

void TutorialController::CheckStep(const TutorialStepLibItem& step) {
    const auto fail = [&step](std::string_view what) {
        throw Base::Error(Base::Format("Tutorial step (id{0}) requires {1}", step.id, what));
    };
    // An m3-mode counts as a target, so such a step needs neither an object nor a text.
    const bool hasTarget = step.object.typeId != TutorialObject::None || step.m3Mode;
    if (step.trigger.typeId == TutorialTrigger::None) fail("a trigger!");
    if (step.actionMode && !hasTarget) fail("target object or m3-mode for action!");
    if (!hasTarget && step.bubble.text.empty()) fail("message or target object or m3-mode for show!");
}

void TutorialController::Init() {
    _interactionLocker = std::make_unique<TutorialInteractionLocker>();
    // When lessons are off the list stays empty, yet the views below are still made.
    if (ENABLED)
        for (const TutorialStepLibItem& step : TutorialStepLibrary::Get().EnumerateItems()) {
            CheckStep(step);
            // The list keeps pointers to the library's items, so these must stay where they are
            // while the controller lives.
            _steps.push_back({&step, TutorialTriggerControllerFactory::CreateController(step.trigger)});
        }
    _hider = std::make_unique<TutorialHider>(_layer.Area());
    _bubble = Platform::Assets::Get<Platform::Template>("TutorialBubble")->Instantiate<TutorialBubble>(&_layer.Area());
    _bubble->ForceHide();
    _skipHintText = Platform::Assets::Get<Platform::Template>("SkipHintText")->Instantiate(&_layer.Area());
    _skipHintText->Get<Platform::Label>().SetText(LocaleLibrary::Text("tutorial.tapToSkip"));
    _skipHintText->SetActive(false);
    // Update counts this down only while Tracking, so the screen is fitted on the second such
    // frame. A change during Showing waits until then.
    _screenChanged = Platform::Screen::Changed().Subscribe(Bind(this, [this] { _framesTillFit = 2; }));
}

TutorialController::~TutorialController() {
    // Comes first, as ending a step still uses the bubble, the arrows and the hider.
    EndAtOnce();
    if (_bubble) _bubble->Owner().Destroy();
    if (_skipHintText) _skipHintText->Destroy();
}

// --- Steps begin and follow each other

void TutorialController::ActivateTrigger(TutorialTrigger trigger) {
    // A trigger that comes during a step is dropped, not kept for later.
    if (!ENABLED || IsPlaying()) return;
    // The first step that matches wins, in the order of the library. For triggers that come again
    // it does not matter whether the step is closed.
    for (const Lesson& lesson : _steps)
        if (lesson.step->trigger.typeId == trigger && lesson.trigger->TestActivationAllowed() &&
            (ComesAgain(trigger) || !IsClosed(*lesson.step)))
            return StartStepPlaying(*lesson.step);
}

void TutorialController::StartStepPlaying(const TutorialStepLibItem& step) {
    if (IsPlaying()) throw Base::Error("error!");
    Core::Syslog::LogInfo(Base::Format("Tutorial: step id{0}: start playing", step.id));
    try {
        // Made before anything is registered: if it throws, there is no handler to take back, and
        // only the level has to be freed from waiting.
        _playingStepController = std::make_unique<TutorialStepController>(step, _tools);
    } catch (const std::exception& error) {
        Core::Debug::LogException(error);
        return SkipStepsOfLevel();
    }
    _phase = EPhase::Waiting;
    _trackedTime = 0;
    _playingStepIsOutOfTime = false;
    _playingStepController->FinalizeActionDoneEvent.Add(Bind(this, &TutorialController::FinishStepPlaying));
    Skipper::AddSkipHandler(Bind(this, &TutorialController::ForceAbortTutorialPlaying),
                            Skipper::SkipHandlerTagType::SkipTutorial);
    Core::Juggler::AddUpdateHandler(*this);
    // A step that is ready is shown at once; otherwise Update asks again each frame.
    if (_playingStepController->IsReadyForInteraction()) ShowStepGfx();
}

void TutorialController::Update() {
    const auto isStuck = [this] {
        // An aborted process will not report that it is done, so Update has to notice it and end
        // the step.
        return _currentGfxProcess && _currentGfxProcess->CurrentState() == Process::State::Aborted;
    };
    // Hiding has nothing left to wait for if its process was aborted, so the rest is cleared
    // without animation.
    if (_phase == EPhase::Hiding) return isStuck() ? EndAtOnce() : void();
    TutorialStepController& step = *_playingStepController;
    try {
        step.Update();
    } catch (const std::exception& error) {
        Core::Debug::LogException(error);
        return AbortPlaying();
    }
    // Compares addresses before `step` is used again, because its own Update may have finished the
    // step and dropped the controller.
    if (_playingStepController.get() != &step || _phase == EPhase::Hiding) return; // a touch has ended it
    // One thing happens per frame, and a vanished target comes before all else. A fit that falls
    // due takes the place of the time check in that frame.
    if (step.IsGone() || isStuck()) AbortPlaying();
    else if (_phase == EPhase::Waiting && step.IsReadyForInteraction()) ShowStepGfx();
    else if (_phase == EPhase::Tracking && _framesTillFit > 0 && --_framesTillFit == 0) FitScreen();
    else if (_phase == EPhase::Tracking && TIMEOUT_ENABLED) LookAtTime();
}

void TutorialController::LookAtTime() {
    // Once time is up, any press ends the lesson, not only the one the step asks for.
    if (_playingStepIsOutOfTime) return Platform::Input::AnythingWentDown() ? ForceAbortTutorialPlaying() : void();
    const int timeout = ControlLibrary::Client()->tutorial.timeout;
    // Real time, not slowed by the game's time scale. A timeout of 0 or less means that the step
    // waits without limit.
    _trackedTime += Platform::Time::UnscaledStep();
    if (timeout <= 0 || _trackedTime < static_cast<float>(timeout)) return;
    LogStep("timeout");
    _playingStepIsOutOfTime = true;
    _skipHintText->SetActive(true);
    _skipHintText->GetTransform().SetAsLast();
}

const TutorialStepLibItem& TutorialController::GetChainInitialStep(const TutorialStepLibItem& step) {
    constexpr int MOST_MOVES = 1000;
    const TutorialStepLibItem* first = &step;
    // Walks back through the steps whose finish triggers the next. If 12 follows 11, 11 follows
    // 10, and 10 starts with a level, the answer is 10. A missing or unreadable id throws, and a
    // circle is caught after 1000 moves.
    for (int moves = 0; first->trigger.typeId == TutorialTrigger::TutorialStepFinished; ++moves) {
        if (moves >= MOST_MOVES) throw Base::Error("cyclic step triggering detected!");
        const auto id = Base::ParseInt(first->trigger.params);
        first = id ? TutorialStepLibrary::Get().GetItem(*id) : nullptr;
        if (!first) throw Base::Error("unexpected error!");
    }
    return *first;
}

void TutorialController::SaveStepChainComplete(const TutorialStepLibItem& step) {
    // Only the first step is closed: the later ones start from a finished step, so a closed
    // beginning keeps the whole chain from starting.
    if (Player::TryGet()) Player::Get().Tutorial->CloseStep(GetChainInitialStep(step).id);
}

// --- One step

void TutorialController::ShowStepGfx() {
    LogStep("show gfx");
    _phase = EPhase::Showing;
    _framesTillFit = 0;
    // Everything is locked while things appear; OnShowGfxProcessDone opens what the step needs.
    ActivateInteractionLocker(true);
    const TutorialStepLibItem& step = _playingStepController->Step();
    auto process = std::make_shared<Core::ConditionalProcess>();
    _currentGfxProcess = process;
    const auto add = [&](void (TutorialController::*show)(Done)) { return process->AddAsyncAction(Bind(this, show)); };
    std::optional<Core::ConditionalItem> dark;
    if (step.hiderEnabled) dark = add(&TutorialController::ShowHider);
    auto pointer = add(&TutorialController::ShowPointer);
    // The dark has to be there before the pointer and the bubble, which do not wait for each
    // other. Without a hider both may start at once.
    if (dark) pointer.AddRequirements({*dark});
    if (!step.bubble.text.empty()) {
        auto bubble = add(&TutorialController::ShowTextBubble);
        if (dark) bubble.AddRequirements({*dark});
    }
    process->Execute(Bind(this, &TutorialController::OnShowGfxProcessDone));
}

void TutorialController::ShowHider(Done onDone) {
    _hider->Show(_playingStepController->EnumerateHolesForHider(), std::move(onDone));
}

/// What the step is about may have closed since the last frame. Nothing more is shown then, and the next frame ends it.
bool TutorialController::HasTargetGone() {
    _playingStepController->Update();
    return _playingStepController->IsGone();
}

void TutorialController::ShowPointer(Done onDone) {
    // If the target is gone, `onDone` is not called on purpose: the process stays incomplete and
    // tracking cannot begin before Update aborts the step.
    if (!HasTargetGone()) _playingStepController->ShowGfx(std::move(onDone));
}

void TutorialController::ShowTextBubble(Done onDone) {
    if (HasTargetGone()) return;
    _bubble->Show(_playingStepController->Step().bubble, BubbleMustKeep(), std::move(onDone));
}

TutorialBubble::Rects TutorialController::BubbleMustKeep() const {
    TutorialBubble::Rects kept;
    // The holes go first, because the bubble chooses its speaker's side by the first rectangle.
    for (const TutorialHiderHole& hole : _playingStepController->EnumerateHolesForHider())
        kept.push_back(hole.canvasRect);
    for (const Platform::UiRect* object : _playingStepController->EnumerateKeptFree())
        kept.push_back(_layer.RectOf(*object));
    for (const Platform::Rect& pointer : _tools.Covered()) kept.push_back(pointer);
    return kept;
}

void TutorialController::OnShowGfxProcessDone() {
    if (HasTargetGone()) return;
    const TutorialStepLibItem& step = _playingStepController->Step();
    _currentGfxProcess.reset();
    // Set before the tracking starts, since FinishStepPlaying ignores an action done in any other
    // phase.
    _phase = EPhase::Tracking;
    LockForPlayer();
    GameAnalyticsController::LogEvent(Records::StartTutorialData(static_cast<std::uint32_t>(step.id)));
    LogStep("start action tracking");
    _playingStepController->StartFinalizeActionTracking();
    ITestMachine::Get().Tutorial(step.trigger.typeId);
}

/// Things stand elsewhere on a screen that was turned. Where a list has lost its place, the lesson comes again.
void TutorialController::FitScreen() {
    const TutorialStepLibItem& step = _playingStepController->Step();
    const auto holes = _playingStepController->EnumerateHolesForHider();
    const auto isInSight = [screen = _layer.Area().LocalRect()](const TutorialHiderHole& hole) {
        return screen.Contains(hole.canvasRect.Center());
    };
    // One hole with its middle on the layer is enough to go on. This abort does not close the
    // chain, which is why the lesson can start again.
    if (!holes.empty() && std::ranges::none_of(holes, isInSight)) return AbortPlaying();
    LockForPlayer(); // another part of a list may be in sight
    if (step.hiderEnabled) ShowHider(nullptr);
    // The old pointer and arrows go before new ones are made, and the bubble is arranged last
    // because it must avoid what the new ones cover. No process runs here, so nobody waits for the
    // callbacks.
    _playingStepController->TryHideGfx();
    _tools.arrows.ForceRemoveAllArrows();
    ShowPointer(nullptr);
    if (!step.bubble.text.empty()) _bubble->Arrange(step.bubble, BubbleMustKeep());
}

void TutorialController::FinishStepPlaying() {
    // Lets the end run once: HideGfx leaves this phase, so a second report of the same action does
    // nothing.
    if (_phase != EPhase::Tracking) return;
    const TutorialStepLibItem& step = _playingStepController->Step();
    GameAnalyticsController::LogEvent(Records::CompleteTutorialData(static_cast<std::uint32_t>(step.id)));
    HideGfx(Bind(this, &TutorialController::OnHideGfxProcessDone));
}

/// Nothing can be touched until all has gone. The dark goes last.
void TutorialController::HideGfx(Done onDone) {
    LogStep("hide gfx");
    // Set first, so that a call of AbortPlaying or FinishStepPlaying from here on returns without
    // starting a second hiding.
    _phase = EPhase::Hiding;
    _skipHintText->SetActive(false);
    // Has to name the same method and tag as when it was added in StartStepPlaying.
    Skipper::RemoveSkipHandler(Bind(this, &TutorialController::ForceAbortTutorialPlaying),
                               Skipper::SkipHandlerTagType::SkipTutorial);
    _playingStepController->TryStopFinalizeActionTracking();
    // The lock made for the player leaves gaps for the action; it is taken down before the full
    // one goes up.
    _interactionLocker->Deactivate();
    ActivateInteractionLocker(true);
    auto process = std::make_shared<Core::ConditionalProcess>();
    _currentGfxProcess = process;
    auto bubble = process->AddAsyncAction(Bind(this, [this](Done done) { _bubble->Hide(std::move(done)); }));
    auto pointer = process->AddSyncAction(Bind(this, [this] { _playingStepController->TryHideGfx(); }));
    auto arrows =
        process->AddAsyncAction(Bind(this, [this](Done done) { _tools.arrows.RemoveAllArrows(std::move(done)); }));
    auto hand = process->AddSyncAction(Bind(this, [this] { _tools.hand.HideHand(); }));
    process->AddSyncAction(Bind(this, [this] { _hider->TryHide(); })).AddRequirements({bubble, pointer, arrows, hand});
    process->Execute(std::move(onDone));
}

void TutorialController::OnHideGfxProcessDone() {
    // The reference is used after DropStep has destroyed the controller, so it must point at the
    // library's item and not into the controller.
    const TutorialStepLibItem& step = _playingStepController->Step();
    LogStep("finish playing");
    DropStep();
    // Set before the trigger below, so that the steps tested there can be matched against this
    // one.
    _lastFinishedStep = &step;
    // A lesson that ran out of time does not go on to its next step, even if the action was done
    // in the end.
    if (!_playingStepIsOutOfTime) ActivateTrigger(TutorialTrigger::TutorialStepFinished);
    // The next step has begun, so the lesson is not over. Of the chain 10, 11, 12, only the end of
    // 12 gets past here and closes 10.
    if (IsPlaying()) return;
    SkipStepsOfLevel(); // that no step of the lesson speaks of
    SaveStepChainComplete(step);
}

void TutorialController::DropStep() {
    // Leaves the graphics and the skip handler alone: the callers have to deal with those
    // themselves.
    _currentGfxProcess.reset();
    _interactionLocker->Deactivate();
    Core::Juggler::RemoveUpdateHandler(*this);
    _playingStepController.reset();
}

// --- One step ends early

void TutorialController::ForceAbortTutorialPlaying() {
    if (!ENABLED || !IsPlaying()) return;
    LogStep("abort");
    // Taken before the abort, which drops the controller at once if the step is still Waiting.
    const TutorialStepLibItem& step = _playingStepController->Step();
    AbortPlaying();
    // A lesson broken off this way counts as done and is closed, unlike one that ends through
    // AbortPlaying alone.
    SaveStepChainComplete(step);
}

void TutorialController::AbortPlaying() {
    if (!IsPlaying() || _phase == EPhase::Hiding) return;
    // Stops a showing that is still under way, before HideGfx puts its own process in its place.
    if (_currentGfxProcess) _currentGfxProcess->KillIfIncomplete();
    if (_phase == EPhase::Waiting) EndAtOnce(); // nothing can be seen yet
    else HideGfx(Bind(this, &TutorialController::EndAborted));
}

void TutorialController::EndAborted() {
    // Needs the controller, which DropStep destroys.
    _playingStepController->Abort();
    DropStep();
    SkipStepsOfLevel();
}

void TutorialController::EndAtOnce() {
    // Serves where no animation can be waited for: in the destructor, after an aborted hiding, and
    // for a step that was not shown yet. So everything below is removed directly.
    if (!IsPlaying()) return;
    Skipper::RemoveSkipHandler(Bind(this, &TutorialController::ForceAbortTutorialPlaying),
                               Skipper::SkipHandlerTagType::SkipTutorial);
    if (_currentGfxProcess) _currentGfxProcess->KillIfIncomplete();
    EndAborted();
    if (_bubble) _bubble->ForceHide();
    _tools.arrows.ForceRemoveAllArrows();
    _tools.hand.HideHand();
    _hider->TryHide();
}

// --- Touches

/// All but what the step asks for.
void TutorialController::LockForPlayer() {
    _interactionLocker->Deactivate();
    // A step that needs no lock leaves the whole screen open to touches.
    if (_playingStepController->NeedsInteractionLocker()) ActivateInteractionLocker(false);
}

void TutorialController::ActivateInteractionLocker(bool lockAll) {
    if (!lockAll) {
        // The exceptions are named before the lock goes up, so it is not active without them.
        for (const Platform::SceneObject* object : _playingStepController->EnumerateNeededGuiObjectsForAction())
            _interactionLocker->AddExcludedGuiObject(*object);
        if (_playingStepController->NeedsNonGuiAreaInteraction()) _interactionLocker->SetNonGuiAreaExcluded();
    }
    _interactionLocker->Activate();
}

std::vector<Platform::SceneObject*> TutorialController::AwaitedObjects() const {
    if (!AwaitsPlayer()) return {};
    return _playingStepController->EnumerateNeededGuiObjectsForAction();
}

void TutorialController::LockClick() {
    // Does nothing between lessons, so callers need not ask first.
    if (IsPlaying()) _playingStepController->LockClick();
}

void TutorialController::UnlockClick() {
    if (IsPlaying()) _playingStepController->UnlockClick();
}

void TutorialController::LogStep(const char* message) const {
    // Reads the step from its controller, so it has to be called before DropStep.
    Core::Syslog::LogInfo(Base::Format("Tutorial: step id{0}: {1}", _playingStepController->Step().id, message));
}

} // namespace Quillmont::Game
