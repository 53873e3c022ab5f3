/*
 * Runs the combos that start with a jet: two jets launch three, and a jet with a line or bomb
 * carries that effect to its target. Both read what they need from the two tiles first, schedule
 * the launches, and kill the tiles last. The second combo also acts as the jet's finish
 * controller, so the flight calls back into it to learn which cells it will affect and to set off
 * the carried boost. Each process ends itself with SetIsDone.
 */
#include "engine/mechs/boosts/JetCombos.h"
#include "engine/mechs/boosts/BombMech.h"
#include "engine/mechs/boosts/JetMech.h"
#include "engine/mechs/boosts/LineMech.h"

namespace Quillmont::Match3 {

// --- Two jets

void DoubleJetComboProcess::PerformStart() {
    // The cells are locked until 600 ms, past the first launch at 550. The combo ends at 820,
    // after the last launch at 760, so all three jets leave while it is still listed.
    constexpr int CELL_LOCK_TIME = 600, DONE_DELAY = 820;
    Tile &fromTile = *FromCell().fixedTile, &toTile = *ToCell().fixedTile;
    if (Listener()) Listener()->OnDoubleJetComboProcessStarted(fromTile, toTile);
    AddTemporaryLock(CELL_LOCK_TIME);
    LaunchJetAfter(550, toTile, true);
    LaunchJetAfter(660, toTile, false);
    LaunchJetAfter(760, toTile, false);
    Api().ScheduleAction(DONE_DELAY, [this] { SetIsDone(); });
    // Only now, because the launches above have read their options from toTile and the listener
    // has been given both tiles.
    KillBoostTile(&toTile);
    KillBoostTile(&fromTile);
}

void DoubleJetComboProcess::LaunchJetAfter(int delay, Tile& sourceTile, bool makeQuadStartHits) {
    JetMech& jetMech = *Api().FindMech<JetMech>();
    // Fetched at once rather than inside the action, since the source tile is killed long before
    // the delay is over. The action keeps a reference, so the options must stay alive until then.
    auto& options = static_cast<JetBoostEffectOptions&>(*jetMech.GetEffectOptions(sourceTile, nullptr));
    options.start = makeQuadStartHits ? EJetStart::Quad : EJetStart::Empty;
    options.includeEpicenterInProcess = makeQuadStartHits;
    Api().ScheduleAction(delay, [&jetMech, &options] { jetMech.TriggerBoostEffect(options); });
}

// --- A jet and a line or a bomb

void JetAndBoostTileComboProcess::PerformStart() {
    constexpr int CELL_LOCK_TIME = 500, BLOW_DELAY = 450;
    JetMech& jetMech = *Api().FindMech<JetMech>();
    // Either cell may hold the jet, as the test accepts both orders. Pairs of two jets or with a
    // colour bomb have been taken by earlier combos.
    Tile* jetTile = SelectTileFromStartCells(MechId::JET);
    Tile* boostTile = SelectAnotherTileFromStartCells(jetTile);
    _boostMechId = boostTile->ParentMechId();
    _boostEffectOptions = boostTile->BoostMech()->GetEffectOptions(*boostTile, nullptr);
    auto& jetOptions = static_cast<JetBoostEffectOptions&>(*jetMech.GetEffectOptions(*jetTile, nullptr));
    // The jet starts from the cell swapped to, even if its tile lies in the other one.
    jetOptions.epicenterPos = ToCell().Pos();
    jetOptions.includeEpicenterInProcess = true;
    // Makes the flight ask this process for the affected cells and for the final effect, so the
    // process has to stay out of its pool until the jet lands.
    jetOptions.finishController = this;
    AddTemporaryLock(CELL_LOCK_TIME);
    if (Listener()) Listener()->OnJetAndBoostTileComboProcessStarted(*FromCell().fixedTile, *ToCell().fixedTile);
    Api().ScheduleAction(BLOW_DELAY, [&jetMech, &jetOptions] { jetMech.TriggerBoostEffect(jetOptions); });
    KillBoostTile(boostTile);
    KillBoostTile(jetTile);
}

void JetAndBoostTileComboProcess::PerformJetFinalEffect(BoardCell& targetCell, MechApi& api) {
    constexpr int CELL_LOCK_TIME = 200, BOOST_TRIGGER_DELAY = 150;
    // The options were read at the start, around the old tile. They are moved to the landing cell
    // here, with this combo as parent.
    _boostEffectOptions->Init(targetCell.Pos(), this);
    TellCellHit(targetCell);
    // The lock of 200 ms outlasts the 150 ms until the boost goes off, so the cell is still locked
    // at that moment.
    api.AddTemporaryCellLock(targetCell, CELL_LOCK_TIME);
    api.ScheduleAction(BOOST_TRIGGER_DELAY, [this, &targetCell] { TriggerBoostEffect(targetCell); });
}

void JetAndBoostTileComboProcess::TriggerBoostEffect(BoardCell& targetCell) {
    Api().HitMech().HitOneCellOnly(targetCell, EHitStrength::Strong, 0, 0);
    Api().FindMech<IBoostTileMech>(_boostMechId)->TriggerBoostEffect(*_boostEffectOptions);
    // Has to be last: it gives this process back to its pool, and the calls above still use its
    // members.
    SetIsDone();
}

AffectedCells JetAndBoostTileComboProcess::EnumerateAffectedCells(BoardCell& centerCell) const {
    AffectedCells cells;
    if (_boostMechId == MechId::LINE) {
        constexpr int REACH = 10;
        cells.Add(&centerCell);
        const bool isHor =
            static_cast<const LineBoostEffectOptions&>(*_boostEffectOptions).lineOrient == GridOrient::HOR;
        const GridVector step = isHor ? GridVector{0, 1} : GridVector{1, 0};
        // Goes outwards in pairs: for a horizontal line, i = 1 gives the cells one column to the
        // left and right. With the centre that makes at most 21 positions.
        for (int i = 1; i <= REACH; ++i)
            for (const GridVector offset : {step * -i, step * i})
                cells.Add(Api().GetBoardCell(centerCell.Pos() + offset));
    } else if (_boostMechId == MechId::BOMB) {
        // Reads the offsets of the bomb's own wave, so what the jet aims at follows any change
        // made there.
        for (const GridVector offset : BombWaveProcess::OFFSETS)
            cells.Add(Api().GetBoardCell(centerCell.Pos() + offset));
    } else throw M3Exception("JetAndBoostTileComboProcess", "unknown boost");
    return cells;
}

} // namespace Quillmont::Match3
