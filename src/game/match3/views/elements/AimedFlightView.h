#pragma once
#include "engine/mechs/shared/AimedFlight.h"
#include "game/match3/gfx/M3GfxObjects.h"
#include "game/match3/views/TileView.h"

namespace Quillmont::Game::M3 {

/// The object that has shot the tile.
struct IAimedFlightOrigin {
    /// Its view leaves the object now. Nobody else moves it until it has landed.
    virtual TileView& TakeTile(const AimedFlight& flight) = 0;
};

/// How the tiles of a kind of object fly. Times are milliseconds.
struct AimedFlightManner {
    float leaveTime; ///< from the shot on
    EEase ease;
    float height = 0; ///< of the bow, reached after `riseTime`
    float riseTime = 1;
    float peakScale = 1; ///< after two thirds of the way
    float endScale = 1;
};

/// A tile on its way to the cell where it takes the place of another. All follows the clock of the engine, so that it
/// is there when the engine says so, however long the frames are.
class AimedFlightView final : public IM3Updatable {
public:
    AimedFlightView(const AimedFlight& flight, IAimedFlightOrigin& origin, const AimedFlightManner& manner,
                    M3GfxImagePool& trails);
    /// The engine puts the tile into its cell.
    void Finish();

private:
    void UpdateM3() override;
    void Leave();
    void Fly(float time);
    void Land();
    void ShowNewTile(float time);

    const AimedFlight& _flight;
    IAimedFlightOrigin& _origin;
    const AimedFlightManner& _manner;
    M3GfxImagePool& _trails;
    const float _landTime, _newTileTime;
    TileView* _tileView = nullptr;
    TileView* _oldTileView = nullptr;
    M3GfxImage* _trail = nullptr;
    Vec3 _start, _end, _startScale;
    bool _hasLanded = false;
};

} // namespace Quillmont::Game::M3
