#pragma once
#include "engine/mechs/flow/TutorialMech.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

/// The steps that a level itself teaches. It only tells how far they are: the game's lessons show what to do.
class TutorialMechView final : public MechViewOf<TutorialMech>, public ITutorialMechListener, public IM3Updatable {
public:
    using MechViewOf::MechViewOf;

    Event<> ReadyForInteractionEvent; ///< the board rests, and a step waits for its move
    Event<> StepFinishedEvent;
    /// None of the steps that are left is played.
    void TrySkipAllMechSteps();

    void OnTutorialReadyForInteraction() override { ReadyForInteractionEvent(); }
    void OnTutorialShowHider() override {}
    void OnTutorialHideHider() override {}
    void OnTutorialStartAnyKeyTracking() override { _skipUpdateOnce = true; }
    void OnTutorialStopAnyKeyTracking() override {}
    void OnTutorialStepFinished() override { StepFinishedEvent(); }

private:
    void PerformLoad() override;
    /// A touch anywhere answers steps that only show something. The one that began such a step does not count.
    void UpdateM3() override;

    bool _skipUpdateOnce = false;
};

} // namespace Quillmont::Game::M3
