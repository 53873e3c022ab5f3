/*
 * Keeps a list of the tiles that carry bubbles and two counts: all bubbles ever made and those on
 * the active page. TryPostLoad places the starting bubbles once the simple tiles are ready, and
 * TryGenerateBubbleOnTile adds more while both counts allow it. When a tile from the list is about
 * to be killed, it leaves the list and the goal goes up. The page count follows tiles that enter
 * or leave the page and is rebuilt from the list when the page changes.
 */
#include "engine/mechs/covers/BubbleMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/shared/JetUtil.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {
namespace {

class BubbleLevelMech : public BaseLevelMech {
public:
    int maxTotalBubbles = 0;
    int maxBubblesOnBoard = 0;
    std::vector<GridCell> bubblePoses;
};

void Read(BubbleLevelMech& mech, const LevelBlock& block) {
    mech.maxTotalBubbles = block.Int("maxTotal");
    mech.maxBubblesOnBoard = block.Int("maxOnBoard");
    mech.bubblePoses = block.Cells("bubbles");
}

void AddGoal(LegacyGoals& goals, const LevelBlock& block) {
    const int count = block.Int("maxTotal");
    // The flag is true if the bubbles listed at the start are already the whole total. With a
    // total of 12 and 8 listed it is false, since 4 are still to be made.
    goals.Add(count, 0, count == static_cast<int>(block.List("bubbles").size()));
}

constexpr BlockReader READERS[] = {{20, ReadBlock<Read>, ReadGoalById<AddGoal>},
                                   {44, ReadBlock<Read>, ReadGoalByFlag<AddGoal>},
                                   {50, ReadBlock<Read>, ReadGoalByFlag<AddGoal>},
                                   {55, ReadBlock<Read>}};

} // namespace

extern const MechKind BUBBLE_MECH = MechKindOf<BubbleMech>;
extern const LevelDataKind BUBBLE_DATA{MakeLevelMech<BubbleLevelMech>, READERS};

void BubbleMech::Load(Level& level) {
    const auto& data = level.GetMech<BubbleLevelMech>();
    _creationProgress.Load(data.maxTotalBubbles);
    // A limit below 1 means no limit: 0 becomes the largest int, which the count will not reach in
    // play.
    _pageBalance.Load(data.maxBubblesOnBoard < 1 ? std::numeric_limits<int>::max() : data.maxBubblesOnBoard);
}

int BubbleMech::TryPostLoad(Level& level) {
    // Returns before anything has been changed, so the call can be repeated when the simple tiles
    // are there.
    if (!Api().IsPostLoaded(MechId::SIMPLE_TILE)) return LevelLoadingResultCode::NOT_READY;
    for (const GridCell pos : level.GetMech<BubbleLevelMech>().bubblePoses) {
        Tile* tile = Api().GetBoardCell(pos)->fixedTile;
        // A position listed twice gets one bubble, and a position without a suitable tile is
        // passed over in silence. Each bubble added here uses up part of the total.
        if (tile && !HasBubble(*tile) && TestBubbleSpawnOnTileSupported(*tile)) AddBubble(*tile);
    }
    // AddBubble leaves the page count alone, so the starting bubbles get into it through this
    // recount.
    ReactOnProgressionPageChanged();
    _goal.PostLoad();
    return LevelLoadingResultCode::OK;
}

bool BubbleMech::TestBubbleSpawnOnTileSupported(const Tile& tile) const {
    // The mech that owns the tile decides. If it does not implement IBubbleSupportMech, its tiles
    // get no bubbles.
    const auto* supportMech = Api().FindMech<IBubbleSupportMech>(tile.ParentMechId());
    return supportMech && supportMech->SupportsBubbleSpawnOnTile(tile);
}

/// It counts on the page once it has fallen there.
void BubbleMech::TryGenerateBubbleOnTile(Tile& tile) {
    if (TestBubbleSpawnOnTileSupported(tile) && !_creationProgress.IsComplete() && !_pageBalance.IsComplete())
        AddBubble(tile);
}

void BubbleMech::OnBeforeTileKill(Tile& tile, bool) {
    // The erase is also the test: zero removed means that the tile had no bubble, and neither goal
    // nor listener hears of it.
    if (std::erase(_bubbledTiles, &tile) == 0) return;
    _goal.AddOne();
    if (listener) listener->OnBubbleDestroy(tile);
}

// --- Pages and jets

void BubbleMech::OnTileLeftActivePage(Tile& tile) {
    if (!HasBubble(tile)) return;
    _pageBalance.Decrement();
    // Below zero, more bubbled tiles have left the page than were counted on it, so the
    // bookkeeping is broken and play must not go on with it.
    if (_pageBalance.CurrentCount() < 0) throw M3Exception(*this, "Нарушен учет пузырей на доске!");
}

void BubbleMech::ReactOnProgressionPageChanged() {
    // Starts again from zero and not from the old page's count. Bubbled tiles that have no near
    // cell, or one off the active page, are left out.
    _pageBalance.ResetCurrentCount();
    for (const Tile* tile : _bubbledTiles) {
        const BoardCell* cell = Api().GetNearestToTileCell(*tile);
        if (cell && cell->IsOnActivePage()) _pageBalance.Increment();
    }
}

bool BubbleMech::AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect& currentPageArea,
                                                            const GridRect& nextPageArea) const {
    // With no bubbles on the board none_of is true, so the switch is allowed.
    return std::ranges::none_of(_bubbledTiles, [&](const Tile* tile) {
        return IsLeftBehind(tile->NearestGridCell(), currentPageArea, nextPageArea);
    });
}

void BubbleMech::MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal&) {
    for (const Tile* tile : _bubbledTiles) JetUtil::TryMarkHitCellsForVisibleTileHitReaction(marker, Api(), *tile, 1);
    JetUtil::MarkHitCellsForVisibleTileGenerationOrProbableSearch(marker, Api(), {MechId::SIMPLE_TILE}, true);
}

void BubbleMech::KeepState(StateKeeper& keeper) {
    OneGoalMech::KeepState(keeper);
    // The list and both counts belong together: restoring one without the others would upset the
    // limits.
    keeper.Keep(_bubbledTiles, _creationProgress, _pageBalance);
}

} // namespace Quillmont::Match3
