#pragma once
#include "engine/mechs/flow/TutorialMech.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

/// Shows the steps of a level: the board lies in the dark but for the cells that matter, and a hand makes the move.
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
    void OnTutorialStepFinished() override;

private:
    void PerformLoad() override;
    void UpdateM3() override;
    /// A touch anywhere answers steps that only show something. The one that began such a step does not count.
    void AnswerTouch();

    void ShowStep();
    void HideStep();
    void Light(GridCell pos);
    /// Again and again from one cell to the other.
    void PointAt(GridCell from, GridCell to);
    /// It comes, presses, draws the tile along, and lets go. `time` from 0 to 1.
    void PlaceHand(GridCell from, GridCell to, float time);

    std::vector<TileRef> _lit; ///< above the dark
    M3GfxAnimation* _hider = nullptr;
    M3GfxAnimation* _hand = nullptr;
    Tween _handMove;
    bool _isShown = false;
    bool _skipUpdateOnce = false;
};

} // namespace Quillmont::Game::M3
