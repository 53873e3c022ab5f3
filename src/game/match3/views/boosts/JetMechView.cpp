/*
 * Leads bees from their tiles into flights and shows how those end. A destroyed jet tile, or a
 * combo, registers its bee as waiting at a cell; when the engine starts a flight there, TakeBee
 * hands that bee to a pooled flight view, which is found again by its process for each leg and for
 * the end. Per process the calls must therefore come as start, legs, end. Bees that no flight
 * claims are released after a short wait.
 */
#include "game/match3/views/boosts/JetMechView.h"
#include "game/match3/screen/BoardCamera.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/boosts/ComboMechsGfx.h"
#include "game/match3/views/boosts/MegaBoostMechView.h"

namespace Quillmont::Game::M3 {

extern const MechViewKind JET_VIEW = MechViewKindOf<JetMechView, JetMechGfx, JetTileView, 16>;

void JetMechGfx::Populate(LevelRound&) {
    elements.Populate(16);
    crossExplosions.Populate(5);
    doubleFlights.Populate(1);
}

void JetMechView::PerformLoad() {
    constexpr int FLIGHTS = 15;
    _flyProcessViewPool.Populate(FLIGHTS);
    ListenTo(_mech.listener, *this);
}

void JetMechView::PerformPostLoad() { _megaBoostMechView = LevelRoundView::Get().GetMechView<MegaBoostMechView>(); }

TileDestruction JetMechView::TryShowDestroyTile(Tile& tile) {
    auto* view = TilesView::Get().GetTileViewAs<JetTileView>(&tile);
    // Without a view or a picture the tile is reported as not handled, and nothing is registered.
    auto* bee = view ? static_cast<M3GfxAnimation*>(view->DisconnectAndGetView()) : nullptr;
    if (!bee) return {};
    BoardView::TransferToExplosionLayer(bee->Display(), Layers().explosion.fig1);
    RegisterFlight(*bee, tile.NearestGridCell());
    ShowBurst(JetMechGfx::Get().crossExplosions.GetInstance(Layers().explosion.fx),
              BoardView::GetLocalPosition(tile.Pos(), 0.5f, 0.5f), 0.1f);
    // Its flight starts at once, unless something crushed the tile without setting it off.
    M3TimeLineScheduler::Get().AddAction(0.05f, [this, bee] { ReleaseIfStillWaiting(*bee); });
    return {.isHandled = true};
}

void JetMechView::ReleaseIfStillWaiting(const M3GfxAnimation& bee) {
    // Searches by picture, not by cell. If a flight has taken the bee, its entry is gone and
    // nothing happens, so a bee in the air is never released from here.
    const auto found = std::find_if(_waitingBees.begin(), _waitingBees.end(),
                                    [&](const WaitingBee& waiting) { return waiting.anim == &bee; });
    if (found == _waitingBees.end()) return;
    found->anim->Release();
    _waitingBees.erase(found);
}

JetMechView::WaitingBee JetMechView::TakeBee(GridCell startCell) {
    const auto found = std::find_if(_waitingBees.begin(), _waitingBees.end(),
                                    [&](const WaitingBee& bee) { return bee.startCell == startCell; });
    // A flight with no waiting bee gets a fresh one from the pool, without cargo.
    if (found == _waitingBees.end())
        return {&JetMechGfx::Get().elements.GetInstance(Layers().explosion.fig1), nullptr, startCell};
    // Copied before the erase, which invalidates the iterator. Erasing also means that two bees
    // waiting at one cell, as after a double jet, go to two different flights.
    const WaitingBee bee = *found;
    _waitingBees.erase(found);
    return bee;
}

void JetMechView::OnJetProcessStart(JetFlightProcess& process) {
    const GridCell startCell = process.StartCell().Pos();
    JetFlyProcessView& flight = _flyProcessViewPool.GetInstance();
    _flyProcessViewsByModel[&process] = &flight;
    const WaitingBee bee = TakeBee(startCell);
    flight.Load(*bee.anim, bee.cargo, startCell);
    PlayLevelClip("bee");
    ILevelGame::Get().Book().AddBee(1);
}

void JetMechView::OnJetProcessFlightStart(JetFlightProcess& process, GridPoint toPoint, int duration, bool) {
    // Throws if the process was never started or has already ended.
    _flyProcessViewsByModel.at(&process)->OnFlightStart(toPoint, duration);
}

void JetMechView::OnJetProcessEnd(JetFlightProcess& process) {
    // Takes the entry out and returns its flight view to the pool in one step; the process must
    // still be in the map.
    _flyProcessViewsByModel.extract(&process).mapped()->Release();
    const Vec3 place = BoardView::GetCellCenter(process.DestCell()->Pos());
    ShowBurst(SharedGfx::Get().GetRocketExplosion(Layers().explosion.fx), place);
    PlayLevelClip("bee_end");
    _megaBoostMechView->StartSparkleCurveFly(place, process.IsCreatedByColorBombCombo());
}

void JetMechView::OnJetLaunchHits(EJetStart start, BoardCell& startCell) {
    if (start == EJetStart::Empty) return;
    // Any start other than Empty and Plus gets the double jet burst.
    auto& pool = start == EJetStart::Plus ? JetMechGfx::Get().crossExplosions : ComboMechsGfx::Get().doubleJetExplosion;
    ShowBurst(pool.GetInstance(Layers().explosion.fx), BoardView::GetCellCenter(startCell.Pos()));
}

void JetMechView::OnDoubleJetFlightActivate() {
    M3GfxAnimation& bees = JetMechGfx::Get().doubleFlights.GetInstance(Layers().explosion.fx);
    bees.Display().SetLocalPosition(BoardCamera::Get().Middle());
    PlayLevelClip("bee");
    // These bees belong to no flight process, so the animation's own end plays the sound and
    // releases them.
    bees.PlayOnce([&bees] {
        PlayLevelClip("bee_end");
        bees.Release();
    });
}

} // namespace Quillmont::Game::M3
