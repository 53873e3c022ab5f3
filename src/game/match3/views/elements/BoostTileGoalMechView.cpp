/*
 * Gives boost tile goals their picture in the goal panel: the sprite's name is built from the
 * sub-id of the goal, so 3 asks for "boostTile_3", and loading has nothing to do.
 */
#include "base/Text.h"
#include "engine/mechs/boosts/BoostTileGoalMech.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {
namespace {

class BoostTileGoalMechView final : public MechViewOf<BoostTileGoalMech>, public IGoalAffectMechView {
public:
    using MechViewOf::MechViewOf;
    M3Sprite GetSpriteForGoalPanel(const Goal& goal) override {
        return GetSprite(Base::Format("boostTile_{0}", goal.SubId()));
    }

private:
    void PerformLoad() override {}
};

} // namespace

extern const MechViewKind BOOST_TILE_GOAL_VIEW = MechViewKindOf<BoostTileGoalMechView>;

} // namespace Quillmont::Game::M3
