#pragma once
#include "engine/mechs/flow/TutorialLevelMech.h"
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

struct ITutorialMechListener {
    virtual void OnTutorialReadyForInteraction() = 0;
    virtual void OnTutorialShowHider() = 0;
    virtual void OnTutorialHideHider() = 0;
    virtual void OnTutorialStartAnyKeyTracking() = 0;
    virtual void OnTutorialStopAnyKeyTracking() = 0;
    virtual void OnTutorialStepFinished() = 0;
};

/// Leads the player through the steps of a level: each waits until the board rests, allows only the move that it shows,
/// and ends with it.
class TutorialMech final : public BaseMech,
                           public ITutorialMech,
                           public IStabilizationReactMech,
                           public IInputListenMech,
                           public IStabilizableMech {
public:
    static constexpr int ID = MechId::TUTORIAL;
    using Step = TutorialLevelMech::Step;
    ITutorialMechListener* listener = nullptr;

    void Load(Level& level) override;
    int StartOrder() const override { return StartOrder::TUTORIAL; }
    void Start() override { TryStartNextStep(); }
    void Dispose() override { StopTracking(); }
    void KeepState(StateKeeper& keeper) override;

    int StabilizationReactOrder() const override { return StabilizationOrder::TUTORIAL; }
    void ReactOnSystemStabilization() override;
    void OnInputActionExecuted(const InputAction& action) override;
    bool IsStable() const override { return true; }

    bool IsActive() const override { return _playingStep != nullptr; }
    bool IsDone() const override { return _nextStepIndex >= _steps.size(); }
    void SkipAll() override;
    bool TestAllowsNearbyPosAction(const BoardCell& from, const BoardCell& to) const override;
    bool TestCellIsGoodForNearbyPosAction(const BoardCell& from) const override;
    bool TestAllowsBoostAction(GridCell atPos) const override;
    bool TestAllowsBoostAction() const;
    bool TestAllowsDblTapAction(GridCell atPos) const override;

    const Step* PlayingStep() const { return _playingStep; }
    bool IsReadyForInteraction() const { return _isReady; }
    bool HiderIsActive() const { return _hiderIsActive; }
    bool AnyKeyTrackingInProgress() const { return _isTrackingAnyKey; }

private:
    void TryStartNextStep();
    void ShowStep();
    void FinishStep();
    void StopTracking();
    bool IsFinishedBy(const InputAction& action) const;

    std::vector<Step> _steps;
    std::size_t _nextStepIndex = 0;
    const Step* _playingStep = nullptr;
    bool _isReady = false; ///< the playing step is shown
    bool _hiderIsActive = false;
    bool _isTrackingAnyKey = false;
};

} // namespace Quillmont::Match3
