/*
 * Fills boxes with lollipops at loading, and throws them at targets on the board when a box is
 * removed. The colours of a box are settled in Load and its tiles are made from them in
 * TryPostLoad, so both lists have the same length until the throw. The last part tells page
 * switches and jets which lollipops are still to come, from boxes or in flight.
 */
#include "engine/mechs/transfer/LollipopBoxMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/tiles/LollipopMech.h"
#include "engine/mechs/transfer/ShooterLevelMech.h"

namespace Quillmont::Match3 {

extern const MechKind LOLLIPOP_BOX_MECH = MechKindOf<LollipopBoxMech>;

namespace {

// Colour ids below 1 share sub-id 0: -1 and 0 both give 0, while 3 stays 3.
int SubIdOf(int itemColorId) { return std::max(itemColorId, 0); }

bool HoldsAny(const LollipopBox& box, const TileKinds& lollipops) {
    return std::ranges::any_of(box.itemColorIds, [&](int colorId) {
        return lollipops.Include({MechId::LOLLIPOP, SubIdOf(colorId)});
    });
}

} // namespace

// --- Loading

void LollipopBoxMech::Load(Level& level) {
    _aiming.Load(Api());
    const std::span<const int> levelColorIds = Api().GeneratorMech().GeneratableColorIds();
    for (const LollipopBoxLevelMech::Box& data : level.GetMech<LollipopBoxLevelMech>().boxes) {
        LollipopBox& box = AddElement(data.pos, data.level);
        // A colour of 0 in the level data means a random one of the level; one below 0 is kept,
        // and stands for a plain lollipop.
        for (const int colorId : data.itemColors)
            box.itemColorIds.push_back(colorId == 0 ? Api().Random().ChooseFromList(levelColorIds) : colorId);
        box.aimingArea.Load(Api(), data.marks.preferred, data.marks.prohibited, {&box.cell, 1});
    }
}

int LollipopBoxMech::TryPostLoad(Level&) {
    // All boxes are checked before any tile is made, so a level that is refused here has made no
    // lollipops.
    for (const LollipopBox* box : Elements())
        if (box->itemColorIds.empty()) return LevelLoadingResultCode::EMPTY_LOLLIPOP_BOX_FOUND;
    for (const LollipopBox* box : Elements())
        if (!box->aimingArea.HasCells()) return LevelLoadingResultCode::INVALID_LOLLIPOP_BOX_MARKS_FOUND;
    auto* lollipopMech = Api().FindMech<LollipopMech>();
    if (!lollipopMech) throw M3Exception(*this, "the level has no lollipops");
    for (LollipopBox* box : Elements())
        for (const int colorId : box->itemColorIds)
            box->itemTiles.push_back(&lollipopMech->GetTileForGenerationSource(SubIdOf(colorId)));
    _goal.PostLoad();
    StartFineCount();
    return LevelLoadingResultCode::OK;
}

// --- Hits

void LollipopBoxMech::RemoveElement(LollipopBox& box) {
    // The order matters: the lollipops start from the box's cell, so they are thrown before the
    // box is taken out of it.
    constexpr int CELL_LOCK_TIME = 450;
    BoardCell& cell = *box.cell;
    Api().AddTemporaryCellLock(cell, CELL_LOCK_TIME);
    ThrowLollipops(box);
    TakeOutOfCell(box);
    if (listener) listener->OnDestroyed(box);
    _goal.AddOne();
    // Whatever level the box still has goes into the fine count, so that a box removed early
    // leaves no steps open.
    _goal.AddSteps(box.level);
    // Holds the cell while its slot is reported free.
    Api().AddCellLock(cell);
    Api().OnCellTileSlotUnoccupied(cell);
    Api().RemoveCellLock(cell);
}

/// A lollipop without a target stays in the box, and is lost with it.
void LollipopBoxMech::ThrowLollipops(LollipopBox& box) {
    constexpr TransferCoefs COEFS{59.291885f, 1440.7081f};
    for (int i = 0; i < static_cast<int>(box.itemColorIds.size()); ++i) {
        // Searched anew for each lollipop, after the flight before it has started. A tile is taken
        // from the box only once a target is found: if one of three searches fails, two fly and
        // one stays.
        const auto target = _aiming.FindTarget(Api(), box.aimingArea);
        if (!target) continue;
        Tile* lollipop = box.itemTiles.back();
        box.itemTiles.pop_back();
        StartFlight(
            {.origin = &box, .startPoint = box.cell->Pos().CenterPoint(), .transferringTile = lollipop, .itemIndex = i},
            *target, COEFS);
    }
}

// --- What it may still bring

bool LollipopBoxMech::AllowsProgressionPageSwitchByTileGeneration(const TileKinds& tiles,
                                                                  const GridRect& currentPageArea,
                                                                  const GridRect& nextPageArea) const {
    // A box holds the page back if it would be left behind and has at least one of the wanted
    // lollipops.
    return std::ranges::none_of(Elements(), [&](const LollipopBox* box) {
        const GridCell pos = box->cell->Pos();
        return IsLeftBehind(pos, currentPageArea, nextPageArea) && HoldsAny(*box, tiles);
    });
}

/// Whoever looks for certain colours gets them with the next hit only.
void LollipopBoxMech::MarkJetHitCellsForVisibleTileGeneration(IJetHitCellMarker& marker,
                                                              const TileKinds& expectedTiles) {
    if (expectedTiles.parentMechId != MechId::LOLLIPOP) return;
    // If any lollipop will do, each box is marked at whatever level; for certain ones it must be
    // at its last level and hold one of them.
    for (const LollipopBox* box : Elements())
        if (expectedTiles.IsEverySubId() || (box->level < 2 && HoldsAny(*box, expectedTiles))) MarkOne(marker, *box);
    // Wanted lollipops already in the air add one timeout, however many there are.
    if (std::ranges::any_of(Flights(), [&](const AimedFlight* flight) {
            const auto& lollipop = static_cast<const LollipopTile&>(*flight->transferringTile);
            return expectedTiles.Include({MechId::LOLLIPOP, LollipopRules::GetSubId(lollipop)});
        }))
        marker.AddTimeout(JetUtil::MOVING_TILE_TIMEOUT);
}

} // namespace Quillmont::Match3
