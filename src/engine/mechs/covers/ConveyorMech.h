#pragma once
#include "base/OrderedMap.h"
#include "engine/core/Level.h"
#include "engine/mechs/shared/AfterTurn.h"

namespace Quillmont::Match3 {

class ConveyorLevelMech : public BaseLevelMech {
public:
    enum class EColor { Blue, Red };
    struct Cell {
        GridCell pos;
        // Where the belt enters and leaves, when the cell before or after it is no neighbour.
        std::optional<GridDir> inDir, outDir;
    };
    struct Conveyor {
        std::vector<Cell> cells; ///< in the direction of travel; after the last one comes the first
        EColor color;
    };
    std::vector<Conveyor> conveyors;
};

struct ConveyorCell {
    BoardCell* boardCell;
    const ConveyorCell* next;
    const ConveyorCell* previous;
    std::optional<GridDir> inDir, outDir;
};

struct Conveyor {
    std::vector<ConveyorCell> cells;
    ConveyorLevelMech::EColor color;
};

struct IConveyorMechListener {
    virtual void OnConveyorMove() = 0; ///< all that will move is known
    virtual void OnMoveDone() = 0;
};

/// Belts carry all that lies on them on by a cell after each turn, once the board has come to rest.
class ConveyorMech final : public BaseMech,
                           public ITileHitAffectMech,
                           public AfterTurn<ConveyorMech>,
                           public IStabilizableMech,
                           public IProgressionReactMech,
                           public INearbyPosActionTemporaryAffectMech,
                           public IGrassSpawnAffectMech {
public:
    static constexpr int ID = MechId::CONVEYOR;
    IConveyorMechListener* listener = nullptr;
    Base::Event<> ConveyorsMoveEvent;

    /// An element in a cell, as the mech knows it that lets it ride.
    struct MovableElement {
        IConveyorMovingReactMech* mech;
        void* element;
    };
    const std::vector<Conveyor>& Conveyors() const { return _conveyors; }
    const Base::OrderedMap<const ConveyorCell*, Tile*>& MovingTiles() const { return _movingTiles; }
    /// The first that rides in each cell. Where an element stands in place of a tile, all that is wrapped around it.
    const Base::OrderedMap<const ConveyorCell*, std::vector<MovableElement>>& MovingElements() const {
        return _movingElements;
    }

    void Load(Level& level) override;
    int StabilizationReactOrder() const override { return StabilizationOrder::CONVEYOR; }
    void ActAfterTurn();
    void ReactOnProgressionPageChanged() override { ForgetTurn(); }
    bool IsStable() const override { return _isStable; }

    bool TestAllowsTileHit(const Tile&) const override { return !_isMoving; }
    bool BlocksNearbyPosActionTemporary(const Tile&, const BoardCell&, const BoardCell&) const override {
        return _isMoving;
    }
    bool BlocksNearbyPosActionFromCellTemporary(const Tile&, const BoardCell&) const override { return _isMoving; }
    bool AllowsGrassSpawnAtCell(const BoardCell& cell) const override { return !_beltCells.Contains(cell); }

private:
    void PrepareMove();
    void PrepareMove(const Conveyor& conveyor);
    std::vector<MovableElement> FindElements(const BoardCell& cell) const;
    void StopCellsBehind(const Conveyor& conveyor);
    void Stop(const ConveyorCell& cell);
    void Move();
    void FinishMove();

    std::vector<Conveyor> _conveyors;
    CellSet _beltCells;
    Base::OrderedMap<const ConveyorCell*, Tile*> _movingTiles;
    Base::OrderedMap<const ConveyorCell*, std::vector<MovableElement>> _movingElements;
    CellSet _changedCells, _emptyCells, _stoppedCells;
    bool _isMoving = false;
    bool _isStable = true; ///< a little longer than it moves: until tiles may fall again
    std::span<IConveyorMovingAffectMech* const> _affectMechs;
    std::span<IConveyorMovingReactMech* const> _reactMechs;
};

} // namespace Quillmont::Match3
