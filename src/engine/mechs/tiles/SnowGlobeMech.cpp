/*
 * Reads globes from level data, gives each one its look and lets damaged ones recover. A hit that
 * lowers a globe sets isDamagedOnTurn, and ActAfterTurn uses up that flag before the globe can
 * mend.
 */
#include "engine/mechs/tiles/SnowGlobeMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(ElementTileLevelMech& mech, const LevelBlock& block) { mech.Read(block, "globes"); }

constexpr BlockReader READERS[] = {{83, ReadBlock<Read>}};

} // namespace

extern const MechKind SNOW_GLOBE_MECH = MechKindOf<SnowGlobeMech>;
extern const LevelDataKind SNOW_GLOBE_DATA{MakeLevelMech<ElementTileLevelMech>, READERS};

void SnowGlobeMech::SetUp(SnowGlobeTile& globe, const Element& element) {
    // A variation of 0 means the data names no look, so one is drawn at random.
    globe.variation = element.variation ? element.variation : Api().Random().GetInt(1, SnowGlobeRules::VARIATION_COUNT);
}

void SnowGlobeMech::ActAfterTurn() {
    for (SnowGlobeTile* globe : _stock) {
        if (globe->isDamagedOnTurn) {
            // A globe hit from 3 to 2 stays at 2 after this turn; if the next turn spares it, it
            // goes back to 3.
            globe->isDamagedOnTurn = false;
        } else if (MayMend(*globe)) {
            ++globe->level;
            if (listener) listener->OnLevelChanged(*globe);
        }
    }
}

bool SnowGlobeMech::MayMend(const SnowGlobeTile& globe) const {
    if (!globe.isOnBoard || globe.level >= SnowGlobeRules::LEVEL_COUNT) return false;
    const BoardCell* cell = globe.fixedCell;
    // A globe with no fixed cell has nothing that could hide or block it, so it may mend.
    return !cell || (Api().TestActivityAllowedAtCell(*cell) && cell->IsUnhidden());
}

} // namespace Quillmont::Match3
