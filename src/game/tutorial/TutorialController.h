#pragma once
#include "core/process/Process.h"
#include "core/scheduler/Juggler.h"
#include "game/tutorial/TutorialBubble.h"
#include "game/tutorial/TutorialInteractionLocker.h"
#include "game/tutorial/TutorialLayer.h"
#include "game/tutorial/TutorialStepController.h"
#include "game/tutorial/TutorialTriggers.h"
#include <optional>

namespace Quillmont::Game {

/// Teaches the game one thing at a time. Lessons are records of the library: each step begins at a moment that the game
/// tells, shows what it is about, and goes as soon as the player has done it; a step may follow another. There is one
/// controller from the start of the game to its end or restart, and it does nothing while no step plays.
class TutorialController final : public Base::Instance<TutorialController>,
                                 public Base::Trackable,
                                 private Core::IUpdateHandler {
public:
    inline static bool ENABLED = true;
    /// Whether a step that takes longer than the control library says may be left with any touch.
    inline static bool TIMEOUT_ENABLED = false;

    explicit TutorialController(Platform::UiRect& layer) : _layer(layer) {}
    ~TutorialController();

    /// Takes the steps from the library. Throws for one that could never be played.
    void Init();
    static void CheckStep(const TutorialStepLibItem& step);

    /// A moment at which a lesson may begin: the first step that waits for it does, unless one plays already.
    void ActivateTrigger(TutorialTrigger trigger);
    /// This step now, whatever it waits for. None may be playing.
    void StartStepPlaying(const TutorialStepLibItem& step);

    bool IsPlaying() const { return _playingStepController != nullptr; }
    const TutorialStepLibItem* PlayingStep() const { return IsPlaying() ? &_playingStepController->Step() : nullptr; }
    const TutorialStepLibItem* LastFinishedStep() const { return _lastFinishedStep; }
    bool PlayingStepIsOutOfTime() const { return _playingStepIsOutOfTime; }
    bool IsLockingAll() const { return _interactionLocker && _interactionLocker->IsLockingAll(); }
    bool IsLockingAllGui() const { return _interactionLocker && _interactionLocker->IsLockingAllGui(); }

    /// All is shown, and it is the player's turn.
    bool AwaitsPlayer() const { return IsPlaying() && _phase == EPhase::Tracking; }
    const TutorialHider& Hider() const { return *_hider; }
    /// What the player is asked to touch now; none while any touch will do, or one on the board.
    std::vector<Platform::SceneObject*> AwaitedObjects() const;

    // For what is busy: no touch ends the step meanwhile.
    void LockClick();
    void UnlockClick();

    /// For testers: the lesson is over, and does not come again.
    void ForceAbortTutorialPlaying();
    /// The step is over; its lesson comes again.
    void AbortPlaying();

private:
    using Done = Base::Action<>;
    struct Lesson {
        const TutorialStepLibItem* step;
        std::unique_ptr<TutorialTriggerController> trigger;
    };
    enum class EPhase : std::uint8_t { Waiting, Showing, Tracking, Hiding };

    void Update() override;
    void ShowStepGfx();
    bool HasTargetGone();
    void ShowHider(Done onDone);
    void ShowPointer(Done onDone);
    void ShowTextBubble(Done onDone);
    void OnShowGfxProcessDone();
    void FinishStepPlaying();
    void OnHideGfxProcessDone();
    void HideGfx(Done onDone);
    void EndAborted();
    void DropStep();
    void EndAtOnce();
    void FitScreen();
    void LookAtTime();
    TutorialBubble::Rects BubbleMustKeep() const;

    void LockForPlayer();
    void ActivateInteractionLocker(bool lockAll);
    void LogStep(const char* message) const;
    static const TutorialStepLibItem& GetChainInitialStep(const TutorialStepLibItem& step);
    static void SaveStepChainComplete(const TutorialStepLibItem& step);

    TutorialLayer _layer;
    TutorialTools _tools;
    std::vector<Lesson> _steps;
    std::unique_ptr<TutorialInteractionLocker> _interactionLocker;
    std::unique_ptr<TutorialHider> _hider;
    Platform::Ref<TutorialBubble> _bubble;
    Platform::Ref<Platform::SceneObject> _skipHintText; ///< seen when a step is out of time

    std::unique_ptr<TutorialStepController> _playingStepController;
    EPhase _phase = EPhase::Waiting;
    std::shared_ptr<Core::Process> _currentGfxProcess;
    const TutorialStepLibItem* _lastFinishedStep = nullptr;
    int _framesTillFit = 0; ///< after the screen has turned
    float _trackedTime = 0; ///< how long the playing step has waited for the player
    bool _playingStepIsOutOfTime = false;
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game
