/*
 * Follows one step from its creation until it is done or has lost its place. What the step points
 * at is left to an object controller, which may be absent; most questions are passed on to it.
 * `Update` must run every frame, as it notices a change of screen, lets the object controller look
 * around and, for a step without an action, looks for a touch. A step with an action ends by the
 * event of its object controller instead.
 */
#include "game/tutorial/TutorialStepController.h"
#include "base/Text.h"
#include "game/meta/story/dialogues/GameDialogueManager.h"
#include "game/shell/IGameScreens.h"
#include "game/ui/windows/AlertWindows.h"
#include "platform/input/Input.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

/// Where the player is; empty on the way to another place.
std::string CurrentScreen() {
    const auto* screens = IGameScreens::TryGet();
    if (!screens) return "home";
    const BaseScreen* screen = screens->CurrentScreen();
    return screen && screen->IsWorking() ? screen->Name() : std::string();
}

} // namespace

TutorialStepController::TutorialStepController(const TutorialStepLibItem& step, TutorialTools& tools) : _step(step) {
    // A step in `m3Mode` takes its object from the board, whatever `typeId` says.
    const TutorialObject target = step.m3Mode ? TutorialObject::Match3Step : step.object.typeId;
    // The screen is noted before anything is loaded, as the one that the step belongs to.
    LookAtScreen();
    if (target != TutorialObject::None) {
        _objectController = TutorialObjectControllerFactory::CreateController(target);
        // Refused before loading, because tracking relies on the event of the object controller to
        // end such a step.
        if (step.actionMode && !_objectController->HasAction())
            throw Base::Error(Base::Format("{0} is not inherits TutorialActionObjectController!", NameOf(target)));
        _objectController->Load(step.object.params, tools);
    }
    // `IsReadyForInteraction` later asks about this very window.
    _confirmWindow = ConfirmWindow::CurrentInstance();
}

TutorialStepController::~TutorialStepController() { TryStopFinalizeActionTracking(); }

// --- Where it stands

void TutorialStepController::Update() {
    LookAtScreen();
    // Once gone, a step stays gone, and its object is not looked at again.
    if (_objectController && !_isGone) {
        _objectController->Look();
        _isGone = _objectController->IsGone();
    }
    if (_finalizeActionTrackingInProgress && !_step.actionMode) LookForTouch();
}

void TutorialStepController::LookAtScreen() {
    const std::string screen = CurrentScreen();
    // A step that is created on the way takes the first screen that is reached. After that any
    // difference counts, even the empty name: from "home" to nothing is already gone.
    if (_screen.empty()) _screen = screen;
    else if (screen != _screen) _isGone = true;
}

bool TutorialStepController::IsReadyForInteraction() const {
    using State = Ui::BaseWindow::WindowState;
    // A window that is closing no longer holds the step up.
    const bool isAsked =
        _confirmWindow && (_confirmWindow->State() == State::Opening || _confirmWindow->State() == State::Open);
    const auto* dialogues = GameDialogueManager::TryGet();
    const bool isSpokenTo = dialogues && dialogues->HasActiveDialogue(); // it lies above what the step points at
    return !isAsked && !isSpokenTo && (!_objectController || _objectController->IsReadyForInteraction());
}

std::vector<TutorialHiderHole> TutorialStepController::EnumerateHolesForHider() const {
    return _objectController ? _objectController->EnumerateHolesForHider() : std::vector<TutorialHiderHole>();
}

std::vector<const UiRect*> TutorialStepController::EnumerateKeptFree() const {
    return _objectController ? _objectController->EnumerateKeptFree() : std::vector<const UiRect*>();
}

std::vector<SceneObject*> TutorialStepController::EnumerateNeededGuiObjectsForAction() const {
    if (!_step.actionMode) return {};
    return _objectController->EnumerateNeededGuiObjectsForAction();
}

bool TutorialStepController::NeedsNonGuiAreaInteraction() const {
    return _step.actionMode && _objectController->NeedsNonGuiAreaForAction();
}

// --- What is shown

void TutorialStepController::ShowGfx(Base::Action<> onDone) {
    // With nothing to point at, the caller goes on at once.
    if (_objectController) _objectController->ShowArrow(std::move(onDone));
    else onDone();
}

void TutorialStepController::TryHideGfx() {
    if (_objectController) _objectController->TryHideArrow();
}

// --- What it waits for

void TutorialStepController::StartFinalizeActionTracking() {
    if (std::exchange(_finalizeActionTrackingInProgress, true)) return;
    if (!_step.actionMode) {
        _needFrameSkip = Input::AnythingWentDown(); // the touch that ended the last step says nothing about this one
        return;
    }
    // Subscribed before the tracking starts, so that an action which is done right away is heard
    // too.
    _actionDone = _objectController->ActionDoneEvent.Subscribe(Base::Bind(this, [this] { FinalizeActionDoneEvent(); }));
    _objectController->StartActionTracking();
}

void TutorialStepController::TryStopFinalizeActionTracking() {
    if (!std::exchange(_finalizeActionTrackingInProgress, false)) return;
    // The subscription goes first: nothing that happens while tracking stops can end the step.
    _actionDone.Reset();
    if (_objectController) _objectController->TryStopActionTracking();
}

void TutorialStepController::LookForTouch() {
    // The mark is cleared by the first look even while clicks are not listened to, so it never
    // swallows a later touch.
    if (std::exchange(_needFrameSkip, false) || !_canListenClick) return;
    if (Input::AnythingWentDown()) FinalizeActionDoneEvent();
}

// The order matters: first no action can count any more, then the arrow goes, and only then is the
// object controller told. Without one, stopping the tracking is all.
void TutorialStepController::Abort() {
    TryStopFinalizeActionTracking();
    if (!_objectController) return;
    _objectController->TryHideArrow();
    _objectController->Abort();
}

} // namespace Quillmont::Game
