/*
 * Carries the picture of a tile along a bent path to its collector and makes it hop near the end.
 * The cargo becomes a child of the carrier: the path moves the carrier, while the hop moves and
 * scales the cargo, so the two motions add up and do not disturb each other. End stops both and
 * closes the use of the object.
 */
#include "game/match3/views/elements/CollectorFlight.h"
#include "base/Random.h"
#include "game/match3/gfx/BoardLayers.h"
#include "game/match3/screen/TweenM3Animations.h"
#include "game/match3/views/BoardView.h"

namespace Quillmont::Game::M3 {

CollectorFlight::CollectorFlight(M3GfxAnimation& cargo, M3GfxImage& carrier, Vec3 target, float duration)
    : _cargo(&cargo), _carrier(&carrier), _duration(duration) {
    Transform &load = cargo.Display(), &wagon = carrier.Display();
    BoardView::TransferToExplosionLayer(load, Layers().explosion.fig1);
    wagon.SetParent(load.Parent(), false);
    wagon.SetLocalPosition(load.LocalPosition());
    load.SetParent(&wagon, false);
    load.SetLocalPosition({});

    // target has to be in the coordinates of the carrier's parent, like start.
    const Vec2 start = wagon.LocalPosition().XY(), way = target.XY() - start;
    const float distance = way.Length();
    const Vec2 dir = distance > 0.00001f ? way / distance : Vec2{};
    // To the side the curve is flat, from below it swings out, from above it comes in a wide bend.
    constexpr float STEEPEST = 45, STEEPEST_FROM = 2.9866667f, ACROSS = 135, WIDE = 4.48f;
    const bool isSideways = std::abs(way.x) >= std::abs(way.y), isUpwards = way.y >= 0;
    float angle = isUpwards ? ACROSS : -ACROSS, reach = isUpwards ? distance / 2 : WIDE;
    if (isSideways) {
        reach = distance / 3;
        // The bend grows with the distance: 4.48 gives a reach of about 1.49 and an angle of
        // -22.5, and from 8.96 on it is the full -45.
        angle = -STEEPEST * std::min(1.0f, reach / STEEPEST_FROM);
    }
    _hopCoef = isSideways ? 1 : 0.5f;
    constexpr float UPRIGHT = 0.1f;
    // Ways to the left turn the angle over, so that left and right flights bend to the same
    // vertical side. Nearly upright ones pick their side by chance.
    if (dir.x < -UPRIGHT || (dir.x < UPRIGHT && Base::Random::Shared().Range(0.0f, 1.0f) < 0.5f)) angle = -angle;

    // The end point comes first, then the control points beside start and target. The path begins
    // where the carrier lies.
    const std::array<Vec3, 3> curve = {target, start + TweenM3Animations::Rotate(dir, angle) * reach,
                                       target.XY() + TweenM3Animations::Rotate(dir * -1, -angle) * reach};
    M3TweenManager::Get().AddTween(Tweens::Path(wagon, curve, duration, {.kind = EPathKind::CubicBezier, .local = true})
                                       .SetEase(isSideways || isUpwards ? EEase::InOutQuad : EEase::InOutSine)
                                       .SetDebugText("CollectorFlight"));
}

void CollectorFlight::AddHop(float time, const Hop& hop) {
    constexpr float RISE_SHARE = 0.6f;
    // In a flight of 1 with a time of 0.5, the cargo rises from 0.5 to 0.8 and is down at 1. A hop
    // longer than the flight starts at 0 and ends after it.
    const float start = std::max(0.0f, _duration - time), rise = time * RISE_SHARE, fall = time - rise;
    Transform& load = _cargo->Display();
    Sequence sequence = M3TweenManager::Get().GetNewSequence();
    sequence.Insert(start, Tweens::MoveLocalY(load, hop.height, rise).SetEase(EEase::InOutQuad))
        .Insert(start + rise, Tweens::MoveLocalY(load, hop.end, fall).SetEase(hop.fall))
        .Insert(start + rise, Tweens::Scale(load, hop.endScale, fall).SetEase(EEase::InQuad));
}

void CollectorFlight::End() {
    // The tweens stop first, or they could move the pooled objects in their next use. The cargo
    // goes back before the carrier it hangs on.
    Tweens::KillTarget(_cargo->Display());
    Tweens::KillTarget(_carrier->Display());
    _cargo->Release();
    _carrier->Release();
}

} // namespace Quillmont::Game::M3
