/*
 * Reads the list of hollow cells from the level data and hands it to the shared cell layer when
 * the level loads; all further behaviour comes from that base class and the header.
 */
#include "engine/mechs/covers/HollowMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

class HollowLevelMech : public BaseLevelMech {
public:
    std::vector<GridCell> hollowCells;
};

void Read(HollowLevelMech& mech, const LevelBlock& block) { mech.hollowCells = block.Cells("hollowCells"); }

constexpr BlockReader READERS[] = {{28, ReadBlock<Read>}};

} // namespace

extern const MechKind HOLLOW_MECH = MechKindOf<HollowMech>;
extern const LevelDataKind HOLLOW_DATA{MakeLevelMech<HollowLevelMech>, READERS};

void HollowMech::Load(Level& level) { LoadLayer(level.GetMech<HollowLevelMech>().hollowCells); }

} // namespace Quillmont::Match3
