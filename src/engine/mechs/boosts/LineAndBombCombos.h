/*
 * Declares the processes for the combos that lines and bombs make with each other, each with a
 * listener of its own. The static tests decide by mech ids which process takes a pair, and no pair
 * passes two of them. PerformStart begins the effect, and the other private methods do their work
 * later, from scheduled actions.
 */
#pragma once
#include "engine/mechs/boosts/ComboProcess.h"

namespace Quillmont::Match3 {

struct IDoubleLineComboListener {
    // Called before the tiles are killed, while both are still in their cells.
    virtual void OnDoubleLineComboProcessStarted(Tile& fromTile, Tile& toTile) = 0;
};

/// A cross of two lines.
class DoubleLineComboProcess final : public ComboProcessOf<DoubleLineComboProcess> {
public:
    using IListener = IDoubleLineComboListener;
    static bool TestTileTypesAcceptableForStart(int mechId1, int mechId2) {
        return mechId1 == MechId::LINE && mechId2 == MechId::LINE;
    }

private:
    void PerformStart() override;
    void TriggerCrossEffect(GridOrient mainOrient);
    void TriggerLineEffect(GridOrient orient, bool includeEpicenter);
};

struct ILineAndBombComboListener {
    virtual void OnLineAndBombComboProcessStarted(Tile& fromTile, Tile& toTile) = 0;
};

/// Three lines side by side, then three across them.
class LineAndBombComboProcess final : public ComboProcessOf<LineAndBombComboProcess> {
public:
    using IListener = ILineAndBombComboListener;
    // Takes the pair in either order, so the process cannot assume which cell holds the line.
    static bool TestTileTypesAcceptableForStart(int mechId1, int mechId2) {
        return (mechId1 == MechId::LINE && mechId2 == MechId::BOMB) ||
               (mechId1 == MechId::BOMB && mechId2 == MechId::LINE);
    }

private:
    void PerformStart() override;
    void LaunchEffectsBatch(GridOrient orient);
};

struct IDoubleBombComboListener {
    virtual void OnDoubleBombComboProcessStarted(Tile& fromTile, Tile& toTile) = 0;
    // Called after the hit, and not for disabled cells.
    virtual void OnDoubleBombWaveProcessHitCell(BoardCell& cell) = 0;
};

/// A wave over all cells up to four steps away, without the four tips.
class DoubleBombComboProcess final : public ComboProcessOf<DoubleBombComboProcess> {
public:
    using IListener = IDoubleBombComboListener;
    static bool TestTileTypesAcceptableForStart(int mechId1, int mechId2) {
        return mechId1 == MechId::BOMB && mechId2 == MechId::BOMB;
    }
    void Release() override;

private:
    void PerformStart() override;
    void PerformFirstStep();
    void PerformAnotherStep();
    void TryAddPosToFrontier(GridCell pos);
    void PerformCellHit(GridCell pos);

    // The centre is step one, so the count is 4 while the fourth ring is worked out and 5 when the
    // wave ends.
    int _doneStepCount = 0;
    // Holds the centre and each position taken into a ring, disabled cells included: at most 41 -
    // 4 = 37.
    std::vector<GridCell> _alreadyVisitedPositions;
    std::vector<GridCell> _lastStepFrontierPositions;
    // Filled and emptied within one step.
    std::vector<GridCell> _currentStepFrontierPositions;
    HitWave _hitWave;
};

} // namespace Quillmont::Match3
