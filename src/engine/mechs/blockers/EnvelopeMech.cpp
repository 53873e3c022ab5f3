/*
 * Runs boxes with a stack of envelopes, whose top one lies in the cell as a fixed tile that can be
 * matched. The last entry of envelopeColorIds is the top. A hit only claims an envelope: it lowers
 * the level, raises tempProcessCount and schedules RemoveTopEnvelope, which pops the entry, counts
 * it and puts the next tile in place. While a box is on the board its level and tempProcessCount
 * therefore add up to the envelopes in the list. Robots and forced removal skip the waiting and
 * settle all at once.
 */
#include "engine/mechs/blockers/EnvelopeMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/tiles/GeneratorLevelMech.h"

namespace Quillmont::Match3 {
namespace {

class EnvelopeLevelMech : public BaseLevelMech {
public:
    // Load unpacks the members by position, so their order matters.
    struct Box {
        GridCell pos;
        std::vector<std::optional<int>> envelopeColorIds;
    };
    std::vector<Box> boxes;
    bool altModeEnabled = false;
};

void Read(EnvelopeLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& data : block.List("boxes")) {
        EnvelopeLevelMech::Box& box = mech.boxes.emplace_back(block.ToCell(data["p"]));
        for (const Base::Json& colorId : data["clrs"].Items()) box.envelopeColorIds.push_back(block.ToColorId(colorId));
        // Load and the hits read the last entry of the list, so there must be at least one.
        if (box.envelopeColorIds.empty()) block.Refuse("a box without envelopes");
    }
}
void ReadV73(EnvelopeLevelMech& mech, const LevelBlock& block) {
    Read(mech, block);
    // Read leaves this mode off, so it can only be turned on here.
    mech.altModeEnabled = block.Int("altMode") == 1;
}

void AddGoal(LegacyGoals& goals, const LevelBlock& block) {
    int envelopeCount = 0;
    // Each envelope counts, not each box: boxes with 3 and 2 envelopes make a goal of 5.
    for (const Base::Json& box : block.List("boxes")) envelopeCount += static_cast<int>(box["clrs"].Items().size());
    goals.Add(envelopeCount, 0, true);
}

constexpr BlockReader READERS[] = {{39, ReadBlock<Read>, ReadGoalById<AddGoal>},
                                   {44, ReadBlock<Read>, ReadGoalByFlag<AddGoal>},
                                   {55, ReadBlock<Read>},
                                   {73, ReadBlock<ReadV73>}};

} // namespace

extern const MechKind ENVELOPE_MECH = MechKindOf<EnvelopeMech>;
extern const LevelDataKind ENVELOPE_DATA{MakeLevelMech<EnvelopeLevelMech>, READERS};

// --- Loading

void EnvelopeMech::Load(Level& level) {
    _robotMech = Api().FindMech<IRobotMech>();
    const auto& data = level.GetMech<EnvelopeLevelMech>();
    const std::vector<int>& levelColorIds = level.GetMech<GeneratorLevelMech>().generatableColorIds; // loads later
    for (const auto& [pos, colorIds] : data.boxes) {
        EnvelopeBox& box = AddElement(pos, static_cast<int>(colorIds.size()));
        for (const std::optional<int>& colorId : colorIds) {
            // Compared by address, since several envelopes may have the same colour; the loop
            // variable must stay a reference for this.
            const bool isTop = &colorId == &colorIds.back(); // the painter paints it
            // An unset colour below the top is drawn now. On top it becomes 0 until
            // ReactOnTilePainted stores the painted one.
            box.envelopeColorIds.push_back(colorId ? *colorId
                                           : isTop ? 0
                                                   : Api().Random().ChooseFromList(levelColorIds));
        }
    }
    _altModeEnabled = data.altModeEnabled;
    for (EnvelopeBox* box : Elements()) {
        Api().LoadTileInCell(CreateEnvelopeTile(box->envelopeColorIds.back()), box->cell->Pos());
        LockMatching(*box);
    }
}

int EnvelopeMech::TryPostLoad(Level&) {
    _goal.PostLoad();
    return LevelLoadingResultCode::OK;
}

Tile& EnvelopeMech::CreateEnvelopeTile(int colorId) {
    // A colour of 0 stands for a tile not yet painted, so colorId > 0 is false for it.
    Tile& tile = Api().CreateTile<Tile>(*this, true, colorId > 0, colorId);
    Api().AddTileMovingLock(tile);
    return tile;
}

void EnvelopeMech::ReactOnTilePainted(Tile& tile) {
    // Keeps the list in step with the tile, as hits are compared with the list's colour. Tiles not
    // fixed in a cell, or in one without a box, are passed over.
    if (EnvelopeBox* box = tile.fixedCell ? FindElement(*tile.fixedCell) : nullptr)
        box->envelopeColorIds.back() = tile.ColorId();
}

void EnvelopeMech::LockMatching(EnvelopeBox& box) {
    if (!_altModeEnabled) return;
    Api().AddMatchingAtCellLock(*box.cell);
    // The locked cell is remembered apart from box.cell, which is a different one after a move.
    box.matchLockedCell = box.cell;
}

void EnvelopeMech::UnlockMatching(EnvelopeBox& box) {
    // The exchange clears the memory, so a second call, or one without the mode, removes no lock.
    if (BoardCell* cell = std::exchange(box.matchLockedCell, nullptr)) Api().RemoveMatchingAtCellLock(*cell);
}

void EnvelopeMech::OnElementMoved(EnvelopeBox& box) {
    UnlockMatching(box);
    LockMatching(box);
    CellElementMech::OnElementMoved(box);
}

// --- Hits

bool EnvelopeMech::AcceptsHits(const BoardCell& cell) const {
    const EnvelopeBox* box = FindElement(cell);
    // At level 0 all envelopes are claimed and the box only waits for its last removal; such a box
    // takes no more hits.
    return box && box->level > 0 && Api().HitMech().TestTileHitAllowed(cell.fixedTile);
}

void EnvelopeMech::ReactOnCellHit(BoardCell& cell, Hit& hit) {
    if (!AcceptsHits(cell)) return;
    hit.Stop();
    // A hypothetical hit is stopped like a real one but claims nothing.
    if (!hit.IsHypo()) ReactOnElementHit(*FindElement(cell), hit);
}

/// Several strong hits take several envelopes, one shortly after the other.
void EnvelopeMech::ReactOnElementHit(EnvelopeBox& box, const Hit& hit) {
    constexpr int MIN_TIME_FROM_HIT_TILL_ENVELOPE_REMOVAL = 133, MIN_TIME_BETWEEN_SAME_BOX_ENVELOPE_REMOVALS = 100;
    // Until the scheduled removal the last entry is still the claimed envelope, so a hit by colour
    // would be compared with the wrong one. Strong hits ask for no colour and may claim the next
    // at once.
    if (!hit.IsStrong() && (box.tempProcessCount > 0 || hit.ColorId() != box.envelopeColorIds.back())) return;
    --box.level;
    if (listener) listener->OnLevelChanged(box);
    // The claimed envelope's tile stays in the cell until its removal, so its colour is locked for
    // that time.
    Api().AddTileColorLock(*box.cell->fixedTile);
    const int now = Api().LevelRoundPassedTime();
    // The later of two bounds: 133 after the hit, and 100 after the previous removal. With a
    // removal set for 1133, a hit at 1010 gives max(1143, 1233) = 1233, a delay of 223.
    box.lastEnvelopeRemovalTime = std::max(now + MIN_TIME_FROM_HIT_TILL_ENVELOPE_REMOVAL,
                                           box.lastEnvelopeRemovalTime + MIN_TIME_BETWEEN_SAME_BOX_ENVELOPE_REMOVALS);
    ++box.tempProcessCount;
    Api().ScheduleAction(box.lastEnvelopeRemovalTime - now, [this, &box] { RemoveTopEnvelope(box); });
}

void EnvelopeMech::RemoveTopEnvelope(EnvelopeBox& box) {
    --box.tempProcessCount;
    // A forced removal may have come in between. It has counted the claimed envelopes already, so
    // counting here would do so twice.
    if (!box.IsOnBoard()) return;
    if (listener) listener->OnBoxEnvelopeRemove(box, static_cast<int>(box.envelopeColorIds.size()) - 1);
    box.envelopeColorIds.pop_back();
    _goal.AddOne();
    if (box.envelopeColorIds.empty()) return TakeBoxOffBoard(box, false);
    // Another claimed envelope is about to go, so no tile is made for it; the last pending removal
    // puts in the new one.
    if (box.tempProcessCount > 0) return;
    Api().KillTile(*box.cell->fixedTile, true);
    Tile& tile = CreateEnvelopeTile(box.envelopeColorIds.back());
    Api().AddTileOnBoard(tile);
    Api().FixTileInCell(tile, *box.cell);
    if (_robotMech) _robotMech->OnReactorReadyStateChanged();
}

void EnvelopeMech::RemoveElement(EnvelopeBox& box) {
    // Adds the unclaimed envelopes and those claimed but still waiting: with 4 envelopes and one
    // hit pending that is 3 + 1 = 4. Level 0 also makes AcceptsHits refuse the box.
    _goal.Add(std::exchange(box.level, 0) + box.tempProcessCount);
    box.envelopeColorIds.clear();
    TakeBoxOffBoard(box, true);
}

void EnvelopeMech::TakeBoxOffBoard(EnvelopeBox& box, bool isForced) {
    constexpr int AFTER_BOX_DESTROY_CELL_LOCK_TIME = 450;
    BoardCell& cell = *box.cell;
    Api().AddTemporaryCellLock(cell, AFTER_BOX_DESTROY_CELL_LOCK_TIME);
    // The tile is the box's own top envelope, so it goes with the box in both modes.
    Api().KillTile(*cell.fixedTile, true);
    TakeOutOfCell(box);
    if (listener && isForced) listener->OnBoxDestroyedInForceMode(box);
    if (listener && !isForced) listener->OnDestroyed(box);
    UnlockMatching(box);
    // Comes after the tile, the box and its match lock are gone, so that the slot is really free
    // when reported.
    Api().OnCellTileSlotUnoccupied(cell);
    if (_robotMech) _robotMech->OnReactorReadyStateChanged();
}

// --- Robots

bool EnvelopeMech::IsReadyToReactOnRobotMove(const BoardCell&, const BoardCell& to) const {
    // A box whose tile is still locked against hits makes the robot wait; cells that this mech
    // does not close are no obstacle.
    return !Closes(to) || !to.fixedTile || to.fixedTile->hitLockCount < 1;
}

bool EnvelopeMech::ReactOnRobotMove(BoardCell&, BoardCell& to) {
    if (!Closes(to)) return false;
    // The robot takes the whole stack, and the goal gets all remaining envelopes at once.
    RemoveElement(*FindElement(to));
    return true;
}

} // namespace Quillmont::Match3
