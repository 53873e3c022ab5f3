/*
 * Loads caskets, shares out rings among them and counts the ringed ones that break towards the
 * goal. Load must come before TryPostLoad, which needs the full stock to see how many rings are
 * missing. During play a hit takes off one level or, at the last one, destroys the casket. Jets
 * and page switches go by the same two values, level and ring.
 */
#include "engine/mechs/tiles/CasketMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/mechs/tiles/CasketLevelMech.h"

namespace Quillmont::Match3 {
namespace {

using ERingMode = CasketLevelMech::ERingMode;

void Read(CasketLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& casket : block.List("caskets")) {
        const int ringMode = LevelBlock::ToInt(casket["r"]);
        // Checked before the cast, which would turn any number into a mode without complaint.
        if (ringMode < 0 || ringMode > static_cast<int>(ERingMode::Random)) block.Refuse("unknown ring mode");
        mech.caskets.push_back(
            {block.ToCell(casket["p"]), LevelBlock::ToInt(casket["l"]), static_cast<ERingMode>(ringMode)});
    }
}

constexpr BlockReader READERS[] = {{58, ReadBlock<Read>}};

} // namespace

extern const MechKind CASKET_MECH = MechKindOf<CasketMech>;
extern const LevelDataKind CASKET_DATA{MakeLevelMech<CasketLevelMech>, READERS};

void CasketMech::Load(Level& level) {
    _stock.Load(_stock.NO_LIMIT, _stock.NO_LIMIT);
    for (const CasketLevelMech::Casket& data : level.GetMech<CasketLevelMech>().caskets) {
        CasketTile& casket = Api().CreateTile<CasketTile>(*this, false, false, 0);
        casket.level = data.level;
        casket.hasRing = data.ringMode == ERingMode::On;
        _stock.Add(casket);
        Api().LoadTileInCell(casket, data.pos);
        // These start without a ring and wait for TryPostLoad, when the need of the goals can be
        // compared with the rings already set.
        if (data.ringMode == ERingMode::Random) _ringMarkedCaskets.push_back(&casket);
    }
}

int CasketMech::TryPostLoad(Level&) {
    if (!Api().GoalMech().HasGoalOfProvider(*this)) return LevelLoadingResultCode::CASKET_GOAL_NOT_FOUND;
    // Goals of 5 and 3 with 2 rings set leave 3 to hand out. This must come before AsksForAll
    // below, which needs the final number of rings.
    if (!TryHandOutRings(GreatestGoalCount() - RingCount())) return LevelLoadingResultCode::NOT_ENOUGH_RING_MARKS;
    _stock.PostLoad();
    _goal.PostLoad();
    if (_goal.AsksForAll(RingCount())) {
        int levelSum = 0;
        // Only ringed caskets count: ringed ones of levels 3 and 1 beside a ringless one of level
        // 4 make 4.
        for (const CasketTile* casket : _stock) levelSum += casket->hasRing ? casket->level : 0;
        _goal.StartFineCount(levelSum);
    }
    return LevelLoadingResultCode::OK;
}

int CasketMech::RingCount() const {
    return static_cast<int>(std::ranges::count_if(_stock, [](const CasketTile* casket) { return casket->hasRing; }));
}

int CasketMech::GreatestGoalCount() const {
    int count = 0;
    for (const Goal* goal : Api().GoalMech().Goals())
        if (&goal->ProviderMech() == this) count = std::max(count, goal->progress.TotalCount());
    return count;
}

/// Chance is asked only when a ring is missing.
bool CasketMech::TryHandOutRings(int count) {
    if (count <= 0) return true;
    // Fails before any ring is given, so there is no partial handout.
    if (static_cast<int>(_ringMarkedCaskets.size()) < count) return false;
    Api().Random().ShuffleList(_ringMarkedCaskets);
    for (int i = 0; i < count; ++i) _ringMarkedCaskets[static_cast<std::size_t>(i)]->hasRing = true;
    return true;
}

void CasketMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    if (hit.IsHypo()) return;
    auto& casket = static_cast<CasketTile&>(tile);
    // Add and Remove must stay paired around the whole change; the early return above comes before
    // both.
    _instability.Add();
    // A casket of level 3 goes to 2, then to 1, and the third hit destroys it.
    if (casket.level < 2) {
        Destroy(casket);
    } else {
        --casket.level;
        if (listener) listener->OnLevelChanged(casket);
        CountSteps(casket, 1);
    }
    _instability.Remove();
}

void CasketMech::Destroy(CasketTile& casket) {
    // Read before the kill, so that the goal count below does not rest on the tile afterwards.
    const bool hadRing = casket.hasRing;
    KillTile(casket, hadRing ? 600 : 50);
    if (hadRing) _goal.AddOne();
}

/// An empty casket that is about to break holds nobody back.
bool CasketMech::AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect& currentPageArea,
                                                            const GridRect& nextPageArea) const {
    const bool leavesCasket = std::ranges::any_of(_stock, [&](const CasketTile* casket) {
        // A casket above level 1 counts even without a ring; at level 1 only the ring decides.
        return casket->isOnBoard && (casket->hasRing || casket->level > 1) &&
               IsLeftBehind(casket->NearestGridCell(), currentPageArea, nextPageArea);
    });
    return !leavesCasket && Api().AllowsProgressionPageSwitchByTileGenerators({ID}, currentPageArea, nextPageArea);
}

/// What a closed casket holds is not to be seen, so jets only search there.
void CasketMech::MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal&) {
    constexpr int SEARCH_PRIORITY = 10;
    IJetHitCellMarker& searchMarker = marker.MarkerForSearch();
    for (const CasketTile* casket : _stock) {
        if (casket->level > 1) {
            // Raised only around this one marking and lowered again, so that the search marker
            // leaves each round of the loop with its priority as before.
            searchMarker.IncrementPriority(SEARCH_PRIORITY);
            // Marks just the hits that bring it down to level 1: two for level 3. From then on the
            // branch below marks one more, on the main marker, if there is a ring.
            JetUtil::TryMarkHitCellsForVisibleTileHitReaction(searchMarker, Api(), *casket, casket->level - 1);
            searchMarker.DecrementPriority(SEARCH_PRIORITY);
        } else if (casket->hasRing) {
            JetUtil::TryMarkHitCellsForVisibleTileHitReaction(marker, Api(), *casket, 1);
        }
    }
    JetUtil::MarkHitCellsForProbableTileSlotUnhides(marker, Api());
}

} // namespace Quillmont::Match3
