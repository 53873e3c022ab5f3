#include "engine/core/Level.h"
#include "engine/mechs/flow/ProgressionLevelMech.h"
#include "engine/rules/MechApi.h"

/// Mechs that every round has and that are not built yet: they show their faces and do nothing. Whoever builds one
/// takes its line out of here and defines the same MechKind beside its rules.
namespace Quillmont::Match3 {
namespace {

template<int Number, class... Faces>
class StandIn final : public BaseMech, public Faces... {
public:
    static constexpr int ID = Number;
};

class ProgressionStandIn final : public BaseMech, public IProgressionMech {
public:
    static constexpr int ID = MechId::PROGRESSION;
    void Load(Level& level) override { _pages = level.GetMech<ProgressionLevelMech>().pages; }
    std::span<const GridRect> Pages() const override { return _pages; }

private:
    std::vector<GridRect> _pages;
};

class SimpleTileStandIn final : public BaseMech, public ISimpleTileMech {
public:
    static constexpr int ID = MechId::SIMPLE_TILE;
    Tile& CreateTile(bool hasColor, int colorId) override {
        return Api().CreateTile<Tile>(*this, true, hasColor, colorId);
    }
};

} // namespace

extern const MechKind BOOST_ACTION_MECH = MechKindOf<StandIn<MechId::BOOST_ACTION, IBoostActionMech>>;
extern const MechKind COLOR_BOMB_MECH = MechKindOf<StandIn<MechId::COLOR_BOMB>>;
extern const MechKind COMBO_MECH = MechKindOf<StandIn<MechId::COMBO>>;
extern const MechKind EVENT_TOKEN_MECH = MechKindOf<StandIn<MechId::EVENT_TOKEN>>;
extern const MechKind FAIL_PROLONG_MECH = MechKindOf<StandIn<MechId::FAIL_PROLONG, IFailProlongMech>>;
extern const MechKind FINISH_MECH = MechKindOf<StandIn<MechId::FINISH, IFinishMech>>;
extern const MechKind GENERATOR_MECH = MechKindOf<StandIn<MechId::GENERATOR, IGeneratorMech>>;
extern const MechKind GOAL_MECH = MechKindOf<StandIn<MechId::GOAL, IGoalMech>>;
extern const MechKind JET_MECH = MechKindOf<StandIn<MechId::JET>>;
extern const MechKind MAGIC_TIME_MECH = MechKindOf<StandIn<MechId::MAGIC_TIME, IMagicTimeMech>>;
extern const MechKind MEGA_BOOST_MECH = MechKindOf<StandIn<MechId::MEGA_BOOST, IMegaBoostMech>>;
extern const MechKind PAINTER_MECH = MechKindOf<StandIn<MechId::PAINTER, IPainterMech>>;
extern const MechKind PROGRESSION_MECH = MechKindOf<ProgressionStandIn>;
extern const MechKind SIMPLE_TILE_MECH = MechKindOf<SimpleTileStandIn>;
extern const MechKind START_BONUS_MECH = MechKindOf<StandIn<MechId::START_BONUS, IStartBonusMech>>;

} // namespace Quillmont::Match3
