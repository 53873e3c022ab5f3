/*
 * Grows grass of one or two levels in cells, lets strong hits mow it and counts each patch mown
 * towards the goal. Load lays the grass of the level, and TrySpawnMaxLevelElementAtCell adds more
 * during play where the mechs found in Load allow it. New patches extend the goal and removed ones
 * are counted, so the two must stay in step. Elements come from a pool and may not be used once
 * released.
 */
#include "engine/mechs/covers/GrassMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

class GrassLevelMech : public BaseLevelMech {
public:
    struct Element {
        GridCell pos;
        int level;
    };
    std::vector<Element> elements;
};

void Read(GrassLevelMech& mech, const LevelBlock& block) {
    for (const GridCell pos : block.Cells("elements1")) mech.elements.push_back({pos, 1});
    for (const GridCell pos : block.Cells("elements2")) mech.elements.push_back({pos, 2});
}

constexpr BlockReader READERS[] = {{71, ReadBlock<Read>}};

} // namespace

extern const MechKind GRASS_MECH = MechKindOf<GrassMech>;
extern const LevelDataKind GRASS_DATA{MakeLevelMech<GrassLevelMech>, READERS};

void GrassMech::Load(Level& level) {
    // This may be null, which is why the jet marking below tests it.
    _grassSackMech = Api().FindMech<IHinderingMech>(MechId::GRASS_SACK);
    _grassSpawnAffectMechs = Api().GetMechsOfType<IGrassSpawnAffectMech>();
    for (const auto& element : level.GetMech<GrassLevelMech>().elements) AddElement(element.pos, element.level);
}

int GrassMech::TryPostLoad(Level& level) {
    if (level.HasOptionalMech(MechId::PARQUET)) return LevelLoadingResultCode::GRASS_CONFLICTS_WITH_PARQUET;
    _goal.PostLoad();
    // The main goal is asked for only after the goals are set up; grass without one makes the
    // level fail to load.
    return MainGoal() ? LevelLoadingResultCode::OK : LevelLoadingResultCode::GRASS_GOAL_NOT_FOUND;
}

void GrassMech::ReactOnElementHit(GrassElement& element, const Hit& hit) {
    // Weak hits do nothing. A patch of level 2 takes two strong hits: the first lowers it to 1,
    // the second removes it.
    if (!hit.IsStrong()) return;
    if (element.level < 2) return RemoveElement(element);
    --element.level;
    if (listener) listener->OnLevelChanged(element);
}

void GrassMech::RemoveElement(GrassElement& element) {
    TakeOutOfCell(element);
    if (listener) listener->OnDestroyed(element);
    // The listener must hear of it before this, since the pool may hand the same memory to the
    // next patch.
    _pool.ReleaseItem(element);
    _goal.AddOne();
}

bool GrassMech::TestCellIsGoodForGrassSpawn(const BoardCell* cell) const {
    // The null test comes first, as everything after it reads the cell.
    return cell && cell->IsEnabled() && cell->IsOnActivePage() &&
           std::ranges::all_of(_grassSpawnAffectMechs,
                               [cell](const auto* mech) { return mech->AllowsGrassSpawnAtCell(*cell); });
}

void GrassMech::TrySpawnMaxLevelElementAtCell(BoardCell* cell) {
    if (!TestCellIsGoodForGrassSpawn(cell)) return;
    if (GrassElement* element = FindElement(*cell)) {
        if (element->level >= MAX_GRASS_LEVEL) return;
        // Grass that only grows back stays the same patch and is counted once when mown, so the
        // goal is not extended here.
        element->level = MAX_GRASS_LEVEL;
        if (listener) listener->OnLevelChanged(*element);
        return;
    }
    GrassElement& element = AddElement(cell->Pos(), MAX_GRASS_LEVEL);
    if (listener) listener->OnAdded(element);
    _goal.ExtendGoals();
}

/// A sack that bursts brings grass, so it is a target, too.
void GrassMech::MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal&) {
    MarkAll(marker, true);
    if (_grassSackMech) _grassSackMech->MarkJetHitCellsForHindranceRemoval(marker);
}

} // namespace Quillmont::Match3
