#pragma once
#include "engine/mechs/boosts/JetMech.h"
#include "game/match3/gfx/M3GfxAnimation.h"

namespace Quillmont::Game::M3 {

/// Draws one bee in the air. The engine names the end and the time of each leg; the bee turns along an arc, then flies
/// straight, at one speed, and is there when the leg ends.
class JetFlyProcessView final : public M3Poolable, public IM3Updatable {
public:
    /// Takes the bee over, and what it carries, if anything.
    void Load(M3GfxAnimation& jetAnim, M3GfxAnimation* cargo, GridCell startCell);
    void OnFlightStart(GridPoint toPoint, int duration);
    void UpdateM3() override;

private:
    /// The bee picture looks this way when it is not turned.
    static constexpr float BEE_ANGLE_CORRECTION = 73;

    struct FlightPlan {
        float circleStartAngle = 0, circleEndAngle = 0; ///< radians, counter-clockwise; the end may lie a turn away
        Vec2 circleCenterPos;
        float circleRadius = 0;
        float circleDuration = 0, straightDuration = 0; ///< milliseconds
        float turnSign = 1;                             ///< 1 counter-clockwise, -1 clockwise
        Vec2 straightFromPos;

        float SweptAngle() const { return std::abs(circleEndAngle - circleStartAngle); }
        Vec2 PointOnCircle(float angle) const;
    };
    /// None when the target lies inside the circle.
    std::optional<FlightPlan> GetFlightPlan(float duration, float heading, float turnSign) const;
    void ClearForPool() override;
    float Heading() const;
    void SetHeading(float radians);

    M3GfxAnimation* _jetAnim = nullptr;
    M3GfxAnimation* _cargo = nullptr;
    float _flightStartTime = 0; ///< by the engine's clock
    Vec2 _flightTargetPos;
    FlightPlan _currentFlightPlan;
};

} // namespace Quillmont::Game::M3
