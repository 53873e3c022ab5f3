#pragma once
#include "engine/mechs/gravity/GravityCell.h"
#include "engine/mechs/moves/PortalLevelMech.h"

namespace Quillmont::Match3 {

class PortalMech;

/// How far a tile has fallen after some time, in cells and milliseconds: it speeds up evenly until it is as fast as
/// tiles get. Every step is rounded to single precision; arrival times rest on the last bit.
class GravityKinematics {
public:
    /// A speed of 0 takes the game's own speed and acceleration.
    void Setup(float maxVel, float acc);
    float CalcPassedDistByPassedTime(float totalTime) const;
    float CalcPassedTimeByPassedDist(float totalDist) const {
        const auto cells = static_cast<std::size_t>(totalDist);
        const bool isKnown = cells < _timesByCells.size() && static_cast<float>(cells) == totalDist;
        return isKnown ? _timesByCells[cells] : CalcTime(totalDist);
    }

private:
    float CalcTime(float totalDist) const;

    std::array<float, 16> _timesByCells{}; ///< nearly all falls go straight
    float _maxVel = 0;
    float _acc = 0;
    float _accPhaseTime = 0;
    float _accDiv2 = 0;
    float _accPhaseDist = 0;
};

/// The fall of one tile, from cell to cell. It waits for the moment at which the tile will have covered its present
/// step; whoever wants to know where the tile is in between asks for it. A tile that goes on without a stop keeps its
/// speed, and one from a generator may join a fall that began earlier.
class GravityMoveProcess {
public:
    static constexpr int START_NOW = -1;

    /// `fromCell` is none for a tile that comes in from outside the board.
    void Load(GravityMech& mech, Tile& tileToMove, GravityCell* fromCell, GravityCell& destCell, int fallStartTime);
    void ProlongToCell(GravityCell& nextDestCell);
    /// What it still waits for will do nothing.
    void Forget() { _loadId = 0; }

    void RefreshTilePos();
    /// Any time serves, also between two milliseconds.
    GridPoint GetExpectedTilePosition(float levelRoundPassedTime) const;

    Tile* tile = nullptr;
    GravityCell* fromCell = nullptr;
    GravityCell* destCell = nullptr;
    GridDir direction = GridDir::ZERO; ///< of the first step
    float TargetDist() const { return _targetDist; }
    bool IsPortal() const { return _portal != nullptr; }

private:
    void StartPlainPhase(GridVectorF delta, float dist);
    void StartPortalPhase();
    void FindPortal(const GravityCell* from, const GravityCell& to);
    void PerformTargetDistReachedStep();
    void PerformPortalMidStep();
    void SetPassedTime();
    /// When the fall will have covered so many cells; never inside the call.
    template<void (GravityMoveProcess::*Step)()>
    void ScheduleAtDist(float dist);

    GravityMech* _mech = nullptr;
    const PortalLevelMech::Portal* _portal = nullptr; ///< the one that the present step crosses
    int _loadId = 0;
    int _startTime = 0;
    int _passedTime = 0;
    float _targetDist = 0;
    float _completeDist = 0;
    GridPoint _phaseStartPoint;
    GridVectorF _phaseDelta;
    float _phaseDist = 0;
};

} // namespace Quillmont::Match3
