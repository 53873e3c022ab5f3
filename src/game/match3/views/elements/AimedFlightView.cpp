/*
 * Moves a shot tile to its target cell and swaps it with the tile there, in stages chosen by the
 * engine clock. `UpdateM3` runs leaving, flying, landing and growing in that order, and each stage
 * is worked out from the time passed, not from frame steps. One long frame can therefore go
 * through several stages at once. `Finish` must be called to end it: it catches up, links the view
 * to its model and cleans up.
 */
#include "game/match3/views/elements/AimedFlightView.h"
#include "game/match3/screen/M3EngineUpdater.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/helpers/StartAndFailBoostsView.h"
#include "platform/draw/TrailRenderer.h"

namespace Quillmont::Game::M3 {

namespace {

/// How long before its end the flight is over, and what was there has gone.
constexpr float AFTER_LANDING = 550, NEW_TILE_TIME = 200, OLD_TILE_TIME = AFTER_LANDING - NEW_TILE_TIME;

} // namespace

// Flight, origin, manner and trail pool are kept by reference and must outlive this view. A
// duration of 1500 ms gives a landing at 950 and a new tile from 1300 on, with 350 ms in between
// for the old one to shrink.
AimedFlightView::AimedFlightView(const AimedFlight& flight, IAimedFlightOrigin& origin, const AimedFlightManner& manner,
                                 M3GfxImagePool& trails)
    : _flight(flight),
      _origin(origin),
      _manner(manner),
      _trails(trails),
      _landTime(static_cast<float>(flight.duration) - AFTER_LANDING),
      _newTileTime(static_cast<float>(flight.duration) - NEW_TILE_TIME),
      _end(BoardView::GetCellCenter(flight.destCell->Pos())) {
    M3Juggler::Get().Add(*this);
}

void AimedFlightView::UpdateM3() {
    const float time = M3EngineUpdater::Get().passedTime - static_cast<float>(_flight.startTime);
    if (time < _manner.leaveTime) return;
    // A null `_tileView` means that the tile has not left yet.
    if (!_tileView) Leave();
    if (time < _landTime) return Fly(time);
    if (!_hasLanded) Land();
    // Falls from 1 to 0: 175 ms after the landing it is 0.5. At zero the old view is released and
    // forgotten, so this happens once.
    const float oldTileLeft = 1 - (time - _landTime) / OLD_TILE_TIME;
    if (_oldTileView && oldTileLeft > 0) _oldTileView->Display().SetLocalScale({oldTileLeft, oldTileLeft, 1});
    else if (_oldTileView) std::exchange(_oldTileView, nullptr)->Release();
    if (time >= _newTileTime) ShowNewTile(time);
}

void AimedFlightView::Leave() {
    _tileView = &_origin.TakeTile(_flight);
    Transform& display = _tileView->Display();
    BoardView::TransferToExplosionLayer(display, Layers().explosion.fig1);
    display.SetLocalAngles({});
    // Read after the change of layer, so that start and end are in the same space.
    _start = display.LocalPosition();
    _startScale = display.LocalScale();
    _trail = &_trails.GetInstance(display);
    auto* line = _trail->Display().Owner().Find<TrailRenderer>();
    line->Clear();
    Gradient colors = line->Colors();
    colors.SetAllColors(SharedGfx::Get().GetFxColorByTile(*_flight.transferringTile));
    line->SetColors(std::move(colors));
}

void AimedFlightView::Fly(float time) {
    constexpr float PEAK = 2.0f / 3;
    const float flown = time - _manner.leaveTime, duration = _landTime - _manner.leaveTime, share = flown / duration;
    Vec3 place = _start + (_end - _start) * Ease(_manner.ease).At(share);
    // At least 1 ms, so that a rise as long as the flight does not lead to a division by zero.
    const float sinkTime = std::max(1.0f, duration - _manner.riseTime);
    // The bow is added to the straight way. With height 2, a rise of 300 ms and a flight of 800
    // ms, it is 2 at 300 ms and, halfway down at 550 ms, still 1.5.
    place.y +=
        _manner.height * (flown < _manner.riseTime ? Ease(EEase::OutQuad).At(flown / _manner.riseTime)
                                                   : 1 - Ease(EEase::InQuad).At((flown - _manner.riseTime) / sinkTime));
    const float size = share < PEAK ? std::lerp(1.0f, _manner.peakScale, share / PEAK)
                                    : std::lerp(_manner.peakScale, _manner.endScale, (share - PEAK) / (1 - PEAK));
    const Vec3 scale = _startScale + (Vec3{1, 1, 1} - _startScale) * Ease(EEase::OutQuad).At(share);
    _tileView->Display().SetLocalPosition(place);
    _tileView->Display().SetLocalScale({scale.x * size, scale.y * size, 1});
}

/// It is not seen until what was there has gone.
void AimedFlightView::Land() {
    _hasLanded = true;
    Transform& display = _tileView->Display();
    display.SetLocalPosition(_end);
    // The trail is a child of the tile and would vanish with it when the scale goes to zero below.
    BoardView::TransferToExplosionLayer(_trail->Display(), Layers().explosion.fig1);
    display.SetLocalScale({0, 0, 1});
    StartAndFailBoostsMechGfx::Get().ShowBoostAppearFx(_flight.destCell->Pos());
    Tile* oldTile = _flight.destTile.Get();
    // Once unlinked, the old view is this object's to shrink and release, whatever becomes of its
    // model.
    if (oldTile && TilesView::Get().GetTileViewByModel(oldTile))
        _oldTileView = &TilesView::Get().UnlinkTileView(*oldTile);
}

void AimedFlightView::ShowNewTile(float time) {
    const float size = Ease(EEase::OutBack).At(std::min(1.0f, (time - _newTileTime) / NEW_TILE_TIME));
    _tileView->Display().SetLocalScale({size, size, 1});
}

void AimedFlightView::Finish() {
    // If the last frame came before the landing, this still unlinks the old view before the new
    // one is linked. The clock must have passed `leaveTime`, which is when the tile and trail used
    // below are set.
    UpdateM3();
    M3Juggler::Get().Remove(*this);
    if (_oldTileView) std::exchange(_oldTileView, nullptr)->Release();
    _trail->Release();
    Transform& display = _tileView->Display();
    BoardView::TransferToLayer(display, Layers().fig1);
    display.SetLocalPosition(_end);
    display.SetLocalScale({1, 1, 1});
    TilesView::Get().LinkTileView(*_flight.transferringTile, *_tileView);
    _tileView->RemovePositionUpdatingLock();
}

} // namespace Quillmont::Game::M3
