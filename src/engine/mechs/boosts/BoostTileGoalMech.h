#pragma once
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// Counts the boost tiles that are used, for goals of one kind of them and of any kind.
class BoostTileGoalMech final : public BaseMech, public IGoalProvideMech {
public:
    static constexpr int ID = MechId::BOOST_TILE_GOAL;
    static constexpr int ANY_BOOST = 0; ///< sub id of a goal; others are the ids of the boost mechs

    void OnGoalActionDone(int boostMechId);

    int GoalPriority() const override { return 7; }
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect&,
                                                    const GridRect&) const override {
        return true;
    }
    const M3CountRelation* GetAccurateRoundGoalProgress(int goalSubId) const override;
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal& goal) override;
};

} // namespace Quillmont::Match3
