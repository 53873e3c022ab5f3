/*
 * Wraps cells in gifts with a number of layers and keeps the goal that counts the flowers in them.
 * Level data becomes gifts in Load, while TryPostLoad hands out the flowers still wanted, hides
 * tiles under thick gifts and starts the goal's count. From then on hits, removal and robots meet
 * in RevealTile and TakeOff, which free the tile first and the cell after it. The page and jet
 * methods read the same gifts to say what is still needed and where a hit would help.
 */
#include "engine/mechs/covers/GiftMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/shared/HiddenTiles.h"

namespace Quillmont::Match3 {
namespace {

// Read casts the number in "f" straight to this type, so the values are part of the level format.
// A number beyond 2 would equal neither On nor Random, and Load would treat it as no flower.
enum class GiftFlowerMode { Off = 0, On = 1, Random = 2 };

class GiftLevelMech : public BaseLevelMech {
public:
    struct Gift {
        GridCell pos;
        int level;
        GiftFlowerMode flowerMode;
    };
    std::vector<Gift> gifts;
};

void Read(GiftLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& gift : block.List("gifts"))
        mech.gifts.push_back({block.ToCell(gift["p"]), LevelBlock::ToInt(gift["l"]),
                              static_cast<GiftFlowerMode>(LevelBlock::ToInt(gift["f"]))});
}
// Here "f" is a plain yes or no, so Random can't come up and no cell gets a flower mark.
void ReadV29(GiftLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& gift : block.List("gifts"))
        mech.gifts.push_back({block.ToCell(gift["p"]), LevelBlock::ToInt(gift["l"]),
                              gift["f"].AsBool() ? GiftFlowerMode::On : GiftFlowerMode::Off});
}

// The caller passes the test for "f", because that field is a boolean for one reader and a number
// for the others.
void AddGoalForFlowers(LegacyGoals& goals, const LevelBlock& block, bool (*hasFlower)(const Base::Json& flower)) {
    const auto count =
        std::ranges::count_if(block.List("gifts"), [&](const Base::Json& gift) { return hasFlower(gift["f"]); });
    goals.Add(static_cast<int>(count), 0, true);
}
void AddGoal(LegacyGoals& goals, const LevelBlock& block) {
    if (!block["isGoalAll"].AsBool()) return goals.Add(block.Int("goalCount"), 0, false);
    // Only a sure flower counts, not a random one: gifts with "f" of 1, 2, 0 and 1 make a goal of
    // 2.
    AddGoalForFlowers(goals, block, [](const Base::Json& flower) { return LevelBlock::ToInt(flower) == 1; });
}
void ReadGoalV29(LegacyGoals& goals, const LevelBlock& block) {
    if (block.Int("goalId") > 0)
        AddGoalForFlowers(goals, block, [](const Base::Json& flower) { return flower.AsBool(); });
}

// The first entry alone uses the boolean readers. The last one has no goal reader, so no goal is
// taken from the gift block there.
constexpr BlockReader READERS[] = {{29, ReadBlock<ReadV29>, ReadGoalV29},
                                   {42, ReadBlock<Read>, ReadGoalById<AddGoal>},
                                   {44, ReadBlock<Read>, ReadGoalByFlag<AddGoal>},
                                   {55, ReadBlock<Read>}};

} // namespace

extern const MechKind GIFT_MECH = MechKindOf<GiftMech>;
extern const LevelDataKind GIFT_DATA{MakeLevelMech<GiftLevelMech>, READERS};

void GiftMech::Load(Level& level) {
    for (const GiftLevelMech::Gift& data : level.GetMech<GiftLevelMech>().gifts) {
        Gift& gift = AddElement(data.pos, data.level);
        gift.hasFlower = data.flowerMode == GiftFlowerMode::On;
        // Only the place is noted here. How many marks turn into flowers depends on the goals,
        // which TryPostLoad looks at later.
        if (data.flowerMode == GiftFlowerMode::Random) _flowerMarkCells.push_back(gift.cell);
    }
}

// --- Flowers

int GiftMech::FlowerCount() const {
    return static_cast<int>(std::ranges::count_if(Elements(), [](const Gift* gift) { return gift->hasFlower; }));
}

int GiftMech::MissingFlowerCount() const {
    int count = 0;
    // Goals of other mechs are passed over. Starting from 0 keeps the result from going negative:
    // with 4 flowers, goals of 3 and 7 give the larger of -1 and 3, so 3 are missing.
    for (const Goal* goal : Api().GoalMech().Goals())
        if (&goal->ProviderMech() == this) count = std::max(count, goal->progress.TotalCount() - FlowerCount());
    return count;
}

int GiftMech::TryGenerateExtraFlowers() {
    const auto count = static_cast<std::size_t>(MissingFlowerCount());
    if (count == 0) return LevelLoadingResultCode::OK;
    if (count > _flowerMarkCells.size()) return LevelLoadingResultCode::NOT_ENOUGH_FLOWER_MARKS;
    // Shuffling and then taking the first ones picks random cells without picking one twice. The
    // size check above must come first, as the span may not be longer than the list.
    Api().Random().ShuffleList(_flowerMarkCells);
    for (const BoardCell* cell : std::span(_flowerMarkCells).first(count)) {
        // A flower takes the place of a tile, so a marked cell that already has one is an error in
        // the level.
        if (cell->fixedTile) throw M3Exception(*this, "cell must be free of tiles!");
        FindElement(*cell)->hasFlower = true;
    }
    return LevelLoadingResultCode::OK;
}

/// By a box, which hides it already, or as the envelope of one that robots take off before the gift.
bool GiftMech::IsHeldByElement(const Tile& tile) const {
    return !tile.isOnBoard || Api().TestCellTileSlotOccupied(*tile.fixedCell);
}

/// Flowers first, since simple tiles wait to hear where they lie; gifts close only over what has its place.
int GiftMech::TryPostLoad(Level&) {
    // This method can end with NOT_READY and be called again, so the flag keeps the flowers from
    // being dealt out twice. It is also what KnowsCellsWithoutSimpleTiles reports.
    if (!_areFlowersGenerated) {
        const int code = TryGenerateExtraFlowers();
        if (code != LevelLoadingResultCode::OK) return code;
        _areFlowersGenerated = true;
    }
    if (!Api().IsPostLoaded(MechId::SIMPLE_TILE) || !Api().IsPostLoaded(MechId::BUBBLE))
        return LevelLoadingResultCode::NOT_READY;
    if (MissingFlowerCount() > static_cast<int>(_flowerMarkCells.size()))
        return LevelLoadingResultCode::NOT_ENOUGH_GIFT_FLOWERS;
    for (Gift* gift : Elements()) {
        Tile* tile = gift->cell->fixedTile;
        // Thin gifts leave their tile in sight, a cell may be empty, and a tile that something
        // else holds is left to its holder.
        if (!IsHiding(*gift) || !tile || IsHeldByElement(*tile)) continue;
        gift->innerTile = tile;
        Api().HideTile(*tile);
    }
    _goal.PostLoad();
    // The fine count goes by layers, and only those of gifts with a flower. Flowers at levels 3
    // and 1 beside a plain gift of level 4 give a total of 4, which matches the steps added by
    // hits and in TakeOff.
    if (_goal.AsksForAll(FlowerCount())) {
        int total = 0;
        for (const Gift* gift : Elements()) total += gift->hasFlower ? gift->level : 0;
        _goal.StartFineCount(total);
    }
    return LevelLoadingResultCode::OK;
}

// --- Hits

void GiftMech::ReactOnElementHit(Gift& gift, const Hit&) {
    // At level 3 this hit makes the gift too thin to hide anything, so the tile comes out before
    // the level drops to 2.
    if (gift.level == MIN_HIDING_LEVEL) RevealTile(gift);
    if (gift.level < 2) TakeOff(gift);
    else {
        --gift.level;
        if (listener) listener->OnLevelChanged(gift);
        // One step for each layer; TakeOff adds the rest. A flower gift of level 4 gives three
        // steps here and one at the end.
        if (gift.hasFlower) _goal.AddSteps(1);
    }
    // A tile just revealed or freed may now complete a match. The gift's cell is still read after
    // TakeOff, so taking it out must leave that pointer in place.
    Api().MatchMech().RecheckMatchAtCell(*gift.cell);
}

// Takes the whole gift at once, whatever its level. TakeOff then adds all remaining layers as
// steps, so the fine count still comes out even.
void GiftMech::RemoveElement(Gift& gift) {
    RevealTile(gift);
    TakeOff(gift);
    Api().MatchMech().RecheckMatchAtCell(*gift.cell);
}

/// The robot takes the tile along before it could match.
bool GiftMech::ReactOnRobotMove(BoardCell&, BoardCell& to) {
    Gift* gift = FindElement(to);
    if (!gift) return false;
    RevealTile(*gift);
    TakeOff(*gift);
    return true;
}

/// It stays in the gift's hold, so nobody is told.
void GiftMech::RevealTile(Gift& gift) {
    // The pointer is cleared as it is read, so a second call, or one for a gift that hides
    // nothing, does nothing.
    if (Tile* tile = std::exchange(gift.innerTile, nullptr)) Api().RevealTile(*tile, *gift.cell, true, true);
}

void GiftMech::TakeOff(Gift& gift) {
    TakeOutOfCell(gift);
    if (listener) listener->OnDestroyed(gift);
    if (gift.hasFlower) {
        _goal.AddOne();
        _goal.AddSteps(gift.level);
    }
    Api().OnGravityRouteAffected(*gift.cell);
    Api().OnFixTilesInCellAffected(*gift.cell);
    Api().GravityMech().UpdateStateInCell(*gift.cell);
    UpdateGravityAround(*gift.cell);
}

void GiftMech::OnElementMoved(Gift& gift) {
    // The hidden tile has to follow the gift, or it would later be revealed in a cell it was not
    // moved to.
    if (gift.innerTile) MoveHiddenTile(Api(), *gift.innerTile, *gift.cell);
    CellElementMech::OnElementMoved(gift);
}

void GiftMech::FixElementsInCellsForConveyor(std::span<const Move> moves) {
    std::vector<MovedGift> movedGifts;
    // The former cells are noted before the base class handles the move, and listeners hear of the
    // pairs only after it.
    for (const Move& move : moves) movedGifts.push_back({static_cast<Gift*>(move.element)->cell, move.newCell});
    Rider::FixElementsInCellsForConveyor(moves);
    ElementsMovedToCells.Raise(movedGifts);
}

// --- Pages and jets

/// What is in a thick gift may still be needed.
bool GiftMech::AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect& currentPageArea,
                                                          const GridRect& nextPageArea) const {
    return std::ranges::none_of(Elements(), [&](const Gift* gift) {
        return (gift->hasFlower || IsHiding(*gift)) && IsLeftBehind(gift->cell->Pos(), currentPageArea, nextPageArea);
    });
}

bool GiftMech::AllowsProgressionPageSwitchByTileGeneration(const TileKinds& tiles, const GridRect& currentPageArea,
                                                           const GridRect& nextPageArea) const {
    return std::ranges::none_of(Elements(), [&](const Gift* gift) {
        return IsLeftBehind(gift->cell->Pos(), currentPageArea, nextPageArea) &&
               TestHidesTileOfKind(gift->innerTile, tiles);
    });
}

void GiftMech::MarkToReveal(IJetHitCellMarker& marker, const Gift& gift) const {
    // Counts the hits until the tile shows, not until the gift is gone: level 3 needs 1, level 4
    // needs 2.
    JetUtil::TryMarkHitCellsForVisibleCellHitReaction(marker, Api(), *gift.cell, *this,
                                                      gift.level - MIN_HIDING_LEVEL + 1);
}

void GiftMech::MarkJetHitCellsForPossibleTileGeneration(IJetHitCellMarker& marker, const TileKinds&, bool) {
    for (const Gift* gift : Elements())
        if (IsHiding(*gift)) MarkToReveal(marker, *gift);
}

void GiftMech::MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal&) {
    constexpr int HIDING_GIFT_PRIORITY = 10;
    IJetHitCellMarker& searchMarker = marker.MarkerForSearch();
    for (const Gift* gift : Elements()) {
        // A thick gift is marked through the search marker, with or without a flower, because of
        // what it may hide. The priority is raised and lowered around each one so that later marks
        // don't inherit it.
        if (IsHiding(*gift)) {
            searchMarker.IncrementPriority(HIDING_GIFT_PRIORITY);
            MarkToReveal(searchMarker, *gift);
            searchMarker.DecrementPriority(HIDING_GIFT_PRIORITY);
        } else if (gift->hasFlower) MarkOne(marker, *gift);
    }
    JetUtil::MarkHitCellsForProbableTileSlotUnhides(marker, Api());
}

} // namespace Quillmont::Match3
