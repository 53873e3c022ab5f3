#pragma once
#include "engine/mechs/flow/GoalMech.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/views/GoalFlightAnimManager.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

/// What counts for a goal flies to its panel, whose number changes when it arrives. The engine has counted it long
/// before; this keeps both in step.
class GoalMechView final : public MechViewOf<GoalMech>, public IGoalMechListener, public ITileDestroyingMechView {
public:
    explicit GoalMechView(Match3::BaseMech& mech);

    /// Lets one thing fly from a place on the board. False when the goal wants no more.
    bool StartMoveSingleElement(Vec3 startPosition, Goal& goal, const GoalElement& element = {});
    /// For what leaves a little later: reserve when it is destroyed, start when its picture leaves.
    void PrepareToStartMoveSingleElement(Goal& goal);
    void StartPreparedMoveSingleElement(Vec3 startPosition, Goal& goal, const GoalElement& element = {});
    /// For views that show the progress in their own way: the next one that the engine tells is shown with Apply.
    void AddDeferredGoalUpdate(Goal& goal);
    void ApplyDeferredGoalUpdate(Goal& goal);

    /// Of all goals: what is in the air, reserved or deferred.
    int FlyingCount() const;

    int ViewDestroyOrder() const override { return ViewDestroyOrder::GOAL; }
    TileDestruction TryShowDestroyTile(Tile& tile) override;
    void OnRoundGoalProgressChanged(Goal& goal) override;
    void OnBeforeAllGoalsForcedCompleteForDebug() override { _forcedCompleteForDebug = true; }

private:
    static constexpr float COMPLETE_SHOW_DELAY = 0.3f;

    /// A round goal as people see it.
    struct ShownGoal {
        Goal* goal;
        IGoalFlyView* flyView;   ///< none when nothing flies for it
        int visualCount;         ///< the number on the panel
        int flyingCount = 0;     ///< in the air or reserved
        int countCorrection = 0; ///< progress that is shown later
        int deferredCount = 0;   ///< engine's news to pass over

        bool IsCollect() const { return goal->Mode() == EGoalMode::Collect; }
        int ActualCount() const { return IsCollect() ? goal->progress.CurrentCount() : goal->progress.LeftCount(); }
    };

    void PerformLoad() override;
    void PerformPostLoad() override;
    ShownGoal* Find(const Goal& goal);
    ILevelConditionItem& ItemOf(const ShownGoal& shown) const;
    void StartFlight(ShownGoal& shown, Vec3 boardPlace, const GoalElement& element, float shiftRandomFactor);
    void OnFlightToGoalComplete(const Goal& goal);
    void ShowActualCount(ShownGoal& shown);
    void UpdateCountAfterFlight(ShownGoal& shown);

    std::vector<ShownGoal> _goals;
    GoalFlightAnimManager _flights;
    bool _forcedCompleteForDebug = false;
};

} // namespace Quillmont::Game::M3
