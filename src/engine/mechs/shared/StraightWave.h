#pragma once
#include "engine/mechs/moves/Hit.h"
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// Hits that walk straight on from a cell, to the edge of the board or until something stops them: cells and the edges
/// between them in turn.
class StraightWave {
public:
    virtual ~StraightWave() = default;
    GridDir Direction() const { return _direction; }
    /// Where it is now; in the end, the last cell it came to.
    BoardCell& CurrentCell() const { return *_currentCell; }

    static constexpr int STEP_DELAY = 20;

protected:
    /// With `includeStartCell` the cell itself is hit first, a little earlier.
    void StartWave(MechApi& api, BoardCell& startCell, GridDir direction, bool isLine, bool includeStartCell);

    /// Cells it comes to, for views; then, when the cell is closed to tiles and about to be hit.
    virtual void OnReachedCell(BoardCell& cell) = 0;
    virtual void OnHitCell(BoardCell& cell) = 0;
    virtual void OnWaveDone() = 0;
    /// Whether the wave goes on. Derive to know that this very wave is hitting something.
    virtual bool MakeStep();

private:
    void PerformWaveStep();
    bool PerformCellHit();
    bool PerformDirectionHit();

    MechApi* _api = nullptr;
    BoardCell* _currentCell = nullptr;
    GridDir _direction;
    bool _isNextHitDirectional = false;
    HitWave _hitWave;
    GotHitTiles _gotHitTiles;
};

} // namespace Quillmont::Match3
