/*
 * Reads ice elements with their levels, places them on the board and clears them away, keeping the
 * goal and gravity informed.
 */
#include "engine/mechs/covers/IceMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

class IceLevelMech : public BaseLevelMech {
public:
    struct IceElement {
        GridCell pos;
        int level;
    };
    std::vector<IceElement> iceElements;
};

void Read(IceLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& element : block.List("elems"))
        mech.iceElements.push_back({block.ToCell(element["p"]), LevelBlock::ToInt(element["l"])});
}

// The first two entries also read a goal for all of "elems"; the later ones read only the ice.
constexpr BlockReader READERS[] = {{31, ReadBlock<Read>, ReadGoalById<AddGoalForAll<"elems">>},
                                   {44, ReadBlock<Read>, ReadGoalByFlag<AddGoalForAll<"elems">>},
                                   {55, ReadBlock<Read>},
                                   {73, ReadBlock<Read>}};

} // namespace

extern const MechKind ICE_MECH = MechKindOf<IceMech>;
extern const LevelDataKind ICE_DATA{MakeLevelMech<IceLevelMech>, READERS};

void IceMech::Load(Level& level) {
    for (const auto& element : level.GetMech<IceLevelMech>().iceElements) AddElement(element.pos, element.level);
}

int IceMech::TryPostLoad(Level&) {
    _goal.PostLoad();
    StartFineCount();
    return LevelLoadingResultCode::OK;
}

// Takes off all layers that are left: ice of level 3 counts as one element and three steps. The
// cell is still read after the element has left it. Gravity is updated last, once the ice no
// longer holds the tile.
void IceMech::RemoveElement(IceElement& element) {
    TakeOutOfCell(element);
    if (listener) listener->OnDestroyed(element);
    _goal.AddOne();
    _goal.AddSteps(element.level);
    Api().OnGravityRouteAffected(*element.cell);
    Api().OnFixTilesInCellAffected(*element.cell);
    UpdateGravityAround(*element.cell);
}

} // namespace Quillmont::Match3
