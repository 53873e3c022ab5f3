#pragma once
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// Puts a new tile into a cell in place of the one there. The caller starts the spawn and then takes the old tile away:
/// the moment it leaves, the new one stands there. Meanwhile the cell is locked.
class SpawnMech final : public BaseMech,
                        public ISpawnMech,
                        public ITileFixStateReactMech,
                        public IStabilizableMech,
                        public INearbyPosActionTemporaryAffectMech {
public:
    static constexpr int ID = MechId::SPAWN;

    BoardCell* TryFindCellToSpawnSomething(const CellSet* exceptCells, const CellSet* allowedOnlyCells) override;
    void StartSpawnProcess(Tile& tileToSpawn, BoardCell& targetCell) override;

    bool IsStable() const override { return _processes.empty(); }
    void OnTileFixedInCell(Tile&, BoardCell&) override {}
    void OnTileUnfixedFromCell(Tile& tile, BoardCell& cell) override;
    bool BlocksNearbyPosActionTemporary(const Tile& tile, const BoardCell& from, const BoardCell& to) const override;
    bool BlocksNearbyPosActionFromCellTemporary(const Tile&, const BoardCell&) const override { return false; }

private:
    struct SpawnProcess {
        Tile* tile;
        BoardCell* cell;
    };
    void Complete(std::size_t index);

    std::vector<SpawnProcess> _processes; ///< waiting for their cells, in the order in which they began
    std::vector<BoardCell*> _candidates;
};

} // namespace Quillmont::Match3
