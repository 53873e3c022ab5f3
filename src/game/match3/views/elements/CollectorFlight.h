#pragma once
#include "game/match3/gfx/M3GfxObjects.h"
#include "platform/tween/Ease.h"

namespace Quillmont::Game::M3 {

/// The picture of a tile on its way to the object that collects it. A carrier takes it along a curve; before it arrives
/// it hops on the carrier.
class CollectorFlight {
public:
    struct Hop {
        float height;
        float end; ///< the height at which it stays
        EEase fall = EEase::InQuad;
        float endScale = 1;
    };

    /// The carrier is empty, and lies anywhere.
    CollectorFlight(M3GfxAnimation& cargo, M3GfxImage& carrier, Vec3 target, float duration);

    M3GfxAnimation& Cargo() const { return *_cargo; }
    Vec3 Place() const { return _carrier->Display().LocalPosition(); }
    /// Less for those that come from above or below.
    float HopCoef() const { return _hopCoef; }
    /// It takes the last `time` seconds of the flight.
    void AddHop(float time, const Hop& hop);
    /// Both go back to their pools.
    void End();

private:
    M3GfxAnimation* _cargo;
    M3GfxImage* _carrier;
    float _duration;
    float _hopCoef = 1;
};

} // namespace Quillmont::Game::M3
