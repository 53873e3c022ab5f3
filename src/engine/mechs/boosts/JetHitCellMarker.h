#pragma once
#include "engine/rules/BoardCell.h"
#include "engine/rules/interfaces/BoostInterfaces.h"

namespace Quillmont::Match3 {

/// What the jets know of a cell.
struct JetCell {
    // The marks of the present choice.
    int goalAdvantageMarkCount = 0;
    int goalSearchMarkCount = 0;
    int hindranceRemovalMarkCount = 0;
    int hindranceRemovalSearchMarkCount = 0;
    int hitCount = 0; ///< how many hits it can use; 0 without a mark
    int rank = 0;

    int aimMarkCount = 0; ///< how many flights are under way to it; outlives the choices

    bool IsFreeVariant() const { return aimMarkCount < hitCount; }
};

/// Counts the marks for one purpose in the cells of the page. Whoever marks for a later step, or for a place where
/// something may turn up, does it on the marker for search.
class JetHitCellMarker final : public IJetHitCellMarker {
public:
    explicit JetHitCellMarker(int JetCell::*counter, JetHitCellMarker* markerForSearch = nullptr)
        : _counter(counter), _markerForSearch(markerForSearch ? *markerForSearch : *this) {}
    JetHitCellMarker(const JetHitCellMarker&) = delete;

    /// Before each choice; the marker for search starts afresh with it. The counts in the cells are the jets' own.
    void Reset(const IParquetCarryProcess* parquetCarryProcess);
    /// The shortest time within which a target may appear; 0 when none will.
    int Timeout() const { return _timeout; }

    void MarkHitCell(BoardCell* cell, int hitCount) override;
    void AddTimeout(int timeout) override;
    IJetHitCellMarker& MarkerForSearch() override { return _markerForSearch; }
    void IncrementPriority(int value) override { _extraPriority += value; }
    void DecrementPriority(int value) override { _extraPriority -= value; }
    const IParquetCarryProcess* ParquetCarryProcess() const override { return _parquetCarryProcess; }

private:
    int JetCell::*const _counter;
    JetHitCellMarker& _markerForSearch;
    const IParquetCarryProcess* _parquetCarryProcess = nullptr;
    int _timeout = 0;
    int _extraPriority = 0;
};

/// The four markers of a jet's choice.
struct JetHitCellMarkers {
    JetHitCellMarker forGoalSearch{&JetCell::goalSearchMarkCount};
    JetHitCellMarker forGoalAdvantage{&JetCell::goalAdvantageMarkCount, &forGoalSearch};
    JetHitCellMarker forHindranceRemovalSearch{&JetCell::hindranceRemovalSearchMarkCount};
    JetHitCellMarker forHindranceRemoval{&JetCell::hindranceRemovalMarkCount, &forHindranceRemovalSearch};
};

} // namespace Quillmont::Match3
