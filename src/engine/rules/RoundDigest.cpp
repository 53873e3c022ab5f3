/*
 * Condenses a round into one number for comparison, and describes in text what keeps it busy or is
 * inconsistent once it rests. The digest hashes values in a fixed sequence, so the order of tiles
 * and goals counts as much as their contents. The fault search goes over the cells and then the
 * tiles, because a broken link between the two may show from one side only.
 */
#include "engine/rules/RoundDigest.h"
#include "base/Text.h"
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {
namespace {

/// FNV-1a over 64-bit words.
class Digest {
public:
    void Add(std::int64_t value) { _value = (_value ^ static_cast<std::uint64_t>(value)) * 0x100000001B3u; }
    // Hashes the exact bits, with no tolerance: positions that differ only in the last bit give
    // different digests.
    void Add(float value) { Add(std::int64_t{std::bit_cast<std::int32_t>(value)}); }
    void Add(const M3CountRelation& count) {
        Add(count.CurrentCount());
        Add(count.TotalCount());
    }
    void Add(int value) { Add(std::int64_t{value}); }
    // Multiplication carries differences only towards higher bits, so the upper half is folded
    // into the lower one.
    std::uint64_t Value() const { return _value ^ (_value >> 32); }

private:
    std::uint64_t _value = 0xCBF29CE484222325u;
};

} // namespace

std::uint64_t GetRoundDigest(MechApi& api) {
    Digest digest;
    digest.Add(api.LevelRoundPassedTime());
    digest.Add(api.Random().CurrentSeed());
    for (const Tile* tile : api.BoardTiles()) {
        digest.Add(tile->Id());
        digest.Add(tile->ColorId());
        digest.Add(tile->Pos().row);
        digest.Add(tile->Pos().col);
        // -1 stands for a tile that is in no cell.
        digest.Add(tile->fixedCell ? tile->fixedCell->Index() : -1);
    }
    digest.Add(api.TurnMech().TurnsCountBalance());
    for (const M3CountRelation& progress : api.GoalMech().RoundGoalProgress()) digest.Add(progress);
    return digest.Value();
}

std::string ListBusyMechs(const MechApi& api) {
    std::vector<std::string> names;
    for (const IStabilizableMech* mech : api.GetMechsOfType<IStabilizableMech>())
        if (!mech->IsStable()) names.emplace_back(dynamic_cast<const BaseMech&>(*mech).Name());
    return names.empty() ? "none" : Base::Join(names, ", ");
}

bool HasBuriedTile(const MechApi& api, const BoardCell& cell) {
    return cell.fixedTile && cell.fixedTile->ParentMechId() != MechId::ENVELOPE && api.TestCellTileSlotOccupied(cell);
}

std::string FindFaultsAtRest(MechApi& api) {
    std::string faults;
    const auto report = [&faults](const auto& thing, std::string_view fault) {
        faults += thing.Text() + " " + std::string(fault) + "\n";
    };
    for (const BoardCell& cell : api.BoardCells()) {
        if (cell.tileFixLockCount != 0) report(cell, "has tile fix locks");
        if (cell.tileMovingLockCount != 0) report(cell, "has tile moving locks");
        // Only a negative count is reported, meaning more releases than locks; a positive one may
        // remain at rest.
        if (cell.matchingLockCount < 0) report(cell, "has lost a matching lock");
        if (cell.matchMark != 0 || cell.matchMark2 != 0) report(cell, "has match marks");
        if (cell.fixedTile && cell.fixedTile->fixedCell != &cell) report(cell, "holds a tile that lies elsewhere");
        if (cell.fixedTile && !cell.IsEnabled()) report(cell, "is out of play and holds a tile");
        if (HasBuriedTile(api, cell)) report(cell, "holds a tile where an element stands");
        // Compares two views of the same object: the mech finds it by cell, and the object lists
        // its own cells, which must include that cell.
        for (const IMultiCellObjectOwnMech* mech : api.GetMechsOfType<IMultiCellObjectOwnMech>())
            if (const IMultiCellObject* object = mech->GetMultiCellObjectAtCell(cell))
                if (const auto own = object->EnumerateOwnCells(); std::ranges::find(own, &cell) == own.end())
                    report(cell, "belongs to an object that stands elsewhere");
    }
    for (const Tile* tile : api.BoardTiles()) {
        if (tile->IsInPool()) report(*tile, "is on the board and in its pool");
        // Completes the check made from the cells: if two tiles point to one cell, the cell agrees
        // with the tile it holds, and only the other tile is reported here.
        if (!tile->fixedCell) report(*tile, "lies in no cell");
        else if (tile->fixedCell->fixedTile != tile) report(*tile, "lies in a cell that does not hold it");
        if (tile->hitLockCount != 0) report(*tile, "has hit locks");
        if (tile->movingLockCount < 0 || tile->colorLockCount < 0) report(*tile, "has lost a lock");
    }
    return faults;
}

} // namespace Quillmont::Match3
