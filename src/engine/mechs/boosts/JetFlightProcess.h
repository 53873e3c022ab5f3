#pragma once
#include "engine/mechs/boosts/BaseBoostTileMech.h"
#include "engine/mechs/boosts/JetTargetChoice.h"

namespace Quillmont::Match3 {

class JetMech;

/// What a jet hits around the cell it leaves.
enum class EJetStart : std::uint8_t {
    Empty,
    Plus, ///< the four neighbours
    Quad  ///< the eight cells around
};

class JetBoostEffectOptions final : public BoostEffectOptions {
public:
    void Init(GridCell newEpicenterPos, const IParquetCarryProcess* newParentParquetCarryProcess) override;

    EJetStart start = EJetStart::Plus;
    IJetFinishController* finishController = nullptr; ///< none for a single hit on the target
    bool createdByColorBombCombo = false;             ///< only for the view
};

/// One jet in the air. It wanders a little, chooses a target and flies there; if it would no longer choose it then, it
/// turns to another.
class JetFlightProcess final : public IBoostTileMechProcess {
public:
    void Load(JetMech& mech, BoardCell& startCell, const JetBoostEffectOptions& options);
    void Start();
    void Release() override;

    BoardCell& StartCell() const override { return *_startCell; }
    BoardCell* DestCell() const { return _destCell; } ///< none until it has chosen, and while it waits
    IJetFinishController& FinishController() const { return *_finishController; }
    bool IsCreatedByColorBombCombo() const { return _isCreatedByColorBombCombo; }
    const IParquetCarryProcess* ParentParquetCarryProcess() const override { return _parentParquetCarryProcess; }

private:
    using Step = void (JetFlightProcess::*)();

    GridPoint GenerateInitialTargetPoint();
    GridPoint GenerateTemporaryTargetPoint();
    void StartFlight(GridPoint from, GridPoint to, Step onDone, bool isTemporary, float speedCoef);
    void StartTemporaryFlightForTimeout();
    void OnTemporaryFlightDone();
    void OnFlightDoneOrTimeoutDone();
    void AimAt(BoardCell& cell, int delta);

    JetMech* _mech = nullptr;
    BoardCell* _startCell = nullptr;
    BoardCell* _destCell = nullptr;
    IJetFinishController* _finishController = nullptr;
    const IParquetCarryProcess* _parentParquetCarryProcess = nullptr;
    bool _isCreatedByColorBombCombo = false;
    int _startStamp = 0;
    int _maxTotalDuration = 0; ///< then it waits no longer for a better target
    int _timeout = 0;          ///< still to be waited
    GridPoint _flightFromPoint;
    GridPoint _flightToPoint;
    int _flightDuration = 0;
};

} // namespace Quillmont::Match3
