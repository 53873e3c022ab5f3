#pragma once
#include "game/tutorial/objects/TutorialObjectController.h"
#include "ui/framework/windows/BaseWindow.h"

namespace Quillmont::Game {

/// One step while it plays: whether it can be shown yet, and when the player has done what it asks for.
class TutorialStepController final : public Base::Trackable {
public:
    /// Throws when the step asks for an action that nobody would notice.
    TutorialStepController(const TutorialStepLibItem& step, TutorialTools& tools);
    ~TutorialStepController();

    const TutorialStepLibItem& Step() const { return _step; }
    /// In each frame. Throws when the target turns out to be impossible.
    void Update();
    bool IsReadyForInteraction() const;
    /// What it is about has closed, or the player has left the place where it was.
    bool IsGone() const { return _isGone; }

    bool NeedsInteractionLocker() const { return _step.hiderEnabled || _step.actionMode; }
    std::vector<TutorialHiderHole> EnumerateHolesForHider() const;
    std::vector<const Platform::UiRect*> EnumerateKeptFree() const;
    std::vector<Platform::SceneObject*> EnumerateNeededGuiObjectsForAction() const;
    bool NeedsNonGuiAreaInteraction() const;

    void ShowGfx(Base::Action<> onDone);
    void TryHideGfx();

    Base::Event<> FinalizeActionDoneEvent;
    void StartFinalizeActionTracking();
    void TryStopFinalizeActionTracking();
    // Whether a touch may end a step that waits for any.
    void LockClick() { _canListenClick = false; }
    void UnlockClick() { _canListenClick = true; }

    void Abort();

private:
    void LookAtScreen();
    void LookForTouch();

    const TutorialStepLibItem& _step;
    std::unique_ptr<TutorialObjectController> _objectController; ///< none for a step that only says something
    std::string _screen;                                         ///< where the player was first seen to be
    Platform::Ref<Ui::BaseWindow> _confirmWindow;                ///< a question that the player answers first
    Base::Subscription _actionDone;
    bool _isGone = false;
    bool _finalizeActionTrackingInProgress = false, _needFrameSkip = false, _canListenClick = true;
};

} // namespace Quillmont::Game
