/*
 * Reads the jam cells of a level, lays them as a cell layer and ties them to a goal. The goal is
 * set up in TryPostLoad, after Load has laid the jam.
 */
#include "engine/mechs/covers/JamMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

class JamLevelMech : public BaseLevelMech {
public:
    std::vector<GridCell> jamCells;
};

void Read(JamLevelMech& mech, const LevelBlock& block) { mech.jamCells = block.Cells("jamCells"); }

constexpr BlockReader READERS[] = {{74, ReadBlock<Read>}};

} // namespace

extern const MechKind JAM_MECH = MechKindOf<JamMech>;
extern const LevelDataKind JAM_DATA{MakeLevelMech<JamLevelMech>, READERS};

void JamMech::Load(Level& level) { LoadLayer(level.GetMech<JamLevelMech>().jamCells); }

int JamMech::TryPostLoad(Level&) {
    _goal.PostLoad();
    return LevelLoadingResultCode::OK;
}

bool JamMech::AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect& currentPageArea,
                                                         const GridRect& nextPageArea) const {
    // Jam blocks the switch only if the next page would leave its cell behind; with no jam at all,
    // the switch is allowed.
    return std::ranges::none_of(
        JamCells(), [&](const BoardCell* cell) { return IsLeftBehind(cell->Pos(), currentPageArea, nextPageArea); });
}

} // namespace Quillmont::Match3
