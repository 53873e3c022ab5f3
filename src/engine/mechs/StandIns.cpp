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

} // namespace

extern const MechKind BOOST_ACTION_MECH = MechKindOf<StandIn<MechId::BOOST_ACTION, IBoostActionMech>>;
extern const MechKind EVENT_TOKEN_MECH = MechKindOf<StandIn<MechId::EVENT_TOKEN, IEventTokenMech>>;
extern const MechKind FAIL_PROLONG_MECH = MechKindOf<StandIn<MechId::FAIL_PROLONG, IFailProlongMech>>;
extern const MechKind FINISH_MECH = MechKindOf<StandIn<MechId::FINISH, IFinishMech>>;
extern const MechKind MAGIC_TIME_MECH = MechKindOf<StandIn<MechId::MAGIC_TIME, IMagicTimeMech>>;
extern const MechKind MEGA_BOOST_MECH = MechKindOf<StandIn<MechId::MEGA_BOOST, IMegaBoostMech>>;
extern const MechKind START_BONUS_MECH = MechKindOf<StandIn<MechId::START_BONUS, IStartBonusMech>>;

} // namespace Quillmont::Match3
