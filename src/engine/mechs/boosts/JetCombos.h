#pragma once
#include "engine/mechs/boosts/ComboProcess.h"
#include "engine/mechs/boosts/JetFlightProcess.h"

namespace Quillmont::Match3 {

struct IDoubleJetComboListener {
    virtual void OnDoubleJetComboProcessStarted(Tile& fromTile, Tile& toTile) = 0;
};

/// Three jets, the first with more hits at its start.
class DoubleJetComboProcess final : public ComboProcessOf<DoubleJetComboProcess> {
public:
    using IListener = IDoubleJetComboListener;
    static bool TestTileTypesAcceptableForStart(int mechId1, int mechId2) {
        return mechId1 == MechId::JET && mechId2 == MechId::JET;
    }

private:
    void PerformStart() override;
    void LaunchJetAfter(int delay, Tile& sourceTile, bool makeQuadStartHits);
};

struct IJetAndBoostTileComboListener {
    virtual void OnJetAndBoostTileComboProcessStarted(Tile& fromTile, Tile& toTile) = 0;
};

/// A jet that carries a line or a bomb and sets it off where it lands.
class JetAndBoostTileComboProcess final : public ComboProcessOf<JetAndBoostTileComboProcess>,
                                          public IJetFinishController {
public:
    using IListener = IJetAndBoostTileComboListener;
    /// Other combos of a jet are asked first.
    static bool TestTileTypesAcceptableForStart(int mechId1, int mechId2) {
        return mechId1 == MechId::JET || mechId2 == MechId::JET;
    }

    /// The board goes on while the jet flies.
    bool HoldsCell(const BoardCell&) const override { return false; }
    void PerformJetFinalEffect(BoardCell& targetCell, MechApi& api) override;
    AffectedCells EnumerateAffectedCells(BoardCell& centerCell) const override;

private:
    void PerformStart() override;
    void TriggerBoostEffect(BoardCell& targetCell);

    int _boostMechId = 0;
    BoostEffectOptions* _boostEffectOptions = nullptr;
};

} // namespace Quillmont::Match3
