#pragma once
#include "engine/mechs/boosts/JetHitCellMarker.h"
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// The cells that an effect reaches.
class AffectedCells {
public:
    static constexpr std::size_t MAX_COUNT = 21;

    /// None, beyond the board, is left out.
    void Add(BoardCell* cell) {
        if (cell) _cells[_count++] = cell;
    }
    BoardCell* const* begin() const { return _cells.data(); }
    BoardCell* const* end() const { return _cells.data() + _count; }

private:
    std::array<BoardCell*, MAX_COUNT> _cells;
    std::size_t _count = 0;
};

/// Decides what a jet does where it lands.
struct IJetFinishController {
    virtual void PerformJetFinalEffect(BoardCell& targetCell, MechApi& api) = 0;
    virtual AffectedCells EnumerateAffectedCells(BoardCell& centerCell) const = 0;
};

/// Finds the cell where a jet helps most. It asks the round goals, then all that hinders, for marks, and weighs them;
/// what other jets already aim at counts as taken.
class JetTargetChoice {
public:
    struct Seeker {
        const IParquetCarryProcess& flight;
        const IJetFinishController& finishController;
        BoardCell* destCell; ///< where it has just arrived, or none
        bool isTimeUp;       ///< it waits no longer
    };
    /// A cell, or a time to wait for a better one.
    struct Result {
        BoardCell* cell;
        int timeout = 0;
    };

    void Load(MechApi& api);
    /// At most one draw.
    Result ChooseDestCellOrTimeout(const Seeker& seeker);

private:
    void GatherMarks(const IParquetCarryProcess& flight);
    void UpdateCellRanks(const IJetFinishController& finishController);
    int GetTimeoutForBetterVariants() const;
    BoardCell* TrySelectBestRankedFreeVariant();
    BoardCell* TrySelectRandomFreeVariantWithFixedTile();
    template<class Test>
    BoardCell* SelectRandomCell(int count, Test isVariant);

    MechApi* _api = nullptr;
    std::vector<JetCell> _jetCells;
    JetHitCellMarkers _markers;
};

} // namespace Quillmont::Match3
