/*
 * Moves one bee picture along each leg the engine announces. Load places the bee and gives it a
 * first heading; OnFlightStart then plans a left and a right turn from the current place and
 * heading, keeps one, and UpdateM3 draws the bee on it by elapsed time. Since each plan starts
 * from the heading the last one left behind, successive legs join without a jerk. Load must come
 * before the first leg, as everything else uses the bee unchecked.
 */
#include "game/match3/views/boosts/JetFlyProcessView.h"
#include "base/Random.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/M3EngineUpdater.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/ProgressionMechView.h"
#include <numbers>

namespace Quillmont::Game::M3 {

namespace {

constexpr float PI = std::numbers::pi_v<float>, PI_2 = 2 * PI, PI_DIV_2 = PI / 2, DEGREES = 180 / PI;

// Corrects by one turn at most, so the input must lie less than a turn outside the range: -90
// degrees becomes 270.
float Normalized(float angle) { return angle < 0 ? angle + PI_2 : angle >= PI_2 ? angle - PI_2 : angle; }

Vec2 Direction(float angle) { return {std::cos(angle), std::sin(angle)}; }

float AngleOf(Vec2 way) { return std::atan2(way.y, way.x); }

/// In units; the settings count in cells.
float RandomRadius() {
    constexpr float MIN_RADIUS = 1, MAX_RADIUS = 2, LEAST = 0.0000001f;
    const LevelSettings& settings = ILevelGame::Get().Settings();
    // The settings count only as a pair: with a minimum of 1.5 and a maximum of 0, both are
    // dropped and the range is 1 to 2 cells.
    const bool isSet = settings.m3JetFlightMinRadius > LEAST && settings.m3JetFlightMaxRadius > LEAST;
    return BoardView::CELL_SIZE * Base::Random::Shared().Range(isSet ? settings.m3JetFlightMinRadius : MIN_RADIUS,
                                                               isSet ? settings.m3JetFlightMaxRadius : MAX_RADIUS);
}

/// The rectangle hangs down from its y.
bool IsCircleInside(const Rect& area, Vec2 center, float radius) {
    // With y = 10 and a height of 4 the area spans 6 to 10, so a circle of radius 1 fits for
    // centres from 7 to 9.
    return center.x - radius >= area.x && center.x + radius <= area.x + area.width &&
           center.y - radius >= area.y - area.height && center.y + radius <= area.y;
}

} // namespace

Vec2 JetFlyProcessView::FlightPlan::PointOnCircle(float angle) const {
    return circleCenterPos + Direction(angle) * circleRadius;
}

void JetFlyProcessView::Load(M3GfxAnimation& jetAnim, M3GfxAnimation* cargo, GridCell startCell) {
    _jetAnim = &jetAnim;
    _cargo = cargo;
    jetAnim.Display().SetParent(&Layers().explosion.fig1);
    jetAnim.Display().SetLocalPosition(BoardView::GetCellCenter(startCell));
    jetAnim.PlayLoop("fly");
    // About 73.3 degrees, which leaves the picture almost unturned; the first leg starts its arc
    // from this heading.
    SetHeading(AngleOf({0.3f, 1}));
}

void JetFlyProcessView::ClearForPool() {
    // Leaves the juggler first, so that no update runs without a bee. The cargo is released before
    // the bee it may hang from, and clearing the pointers keeps a second call from releasing
    // anything twice.
    if (IsInJuggler()) M3Juggler::Get().Remove(*this);
    if (M3GfxAnimation* cargo = std::exchange(_cargo, nullptr)) cargo->Release();
    if (M3GfxAnimation* jetAnim = std::exchange(_jetAnim, nullptr)) jetAnim->Release();
}

float JetFlyProcessView::Heading() const {
    return Normalized((_jetAnim->Display().LocalAngles().z + BEE_ANGLE_CORRECTION) / DEGREES);
}

void JetFlyProcessView::SetHeading(float radians) {
    // Heading undoes this: a heading of 90 degrees turns the picture by 90 - 73 = 17, and reading
    // it back adds the 73 again.
    _jetAnim->Display().SetLocalAngles({0, 0, radians * DEGREES - BEE_ANGLE_CORRECTION});
}

void JetFlyProcessView::OnFlightStart(GridPoint toPoint, int duration) {
    _flightStartTime = static_cast<float>(LevelRoundView::Get().Api().LevelRoundPassedTime());
    // Must be set before the plans are made, since GetFlightPlan reads it.
    _flightTargetPos = BoardView::GetLocalPosition(toPoint).XY();
    const float heading = Heading();
    const auto right = GetFlightPlan(static_cast<float>(duration), heading, -1);
    const auto left = GetFlightPlan(static_cast<float>(duration), heading, 1);
    // The wider turn looks better. The circles lie on both sides of the bee, so the target is never inside both.
    if (right && (!left || right->SweptAngle() > left->SweptAngle())) _currentFlightPlan = *right;
    else if (left) _currentFlightPlan = *left;
    if (!IsInJuggler()) M3Juggler::Get().Add(*this);
    // Puts the bee on the new plan at once instead of at the next tick.
    UpdateM3();
}

std::optional<JetFlyProcessView::FlightPlan> JetFlyProcessView::GetFlightPlan(float duration, float heading,
                                                                              float turnSign) const {
    constexpr float SHRINKING = 0.7f;
    const Vec2 start = _jetAnim->Display().LocalPosition().XY();
    FlightPlan plan;
    plan.turnSign = turnSign;
    plan.circleRadius = RandomRadius();
    const auto placeCenter = [&] {
        // The centre lies one radius to the side of the bee, at right angles to its heading, so
        // the arc begins in the direction the bee already flies. It depends on the radius and must
        // be placed anew when that changes.
        plan.circleCenterPos = start + Direction(heading + turnSign * PI_DIV_2) * plan.circleRadius;
    };
    placeCenter();
    const Rect& page = LevelRoundView::Get().GetMechView<ProgressionMechView>()->CurrentPageAreaRect();
    if (!IsCircleInside(page, plan.circleCenterPos, plan.circleRadius)) {
        // Shrinks once only: a radius of 2 becomes 1.4, and the smaller circle is not tested
        // again.
        plan.circleRadius *= SHRINKING;
        placeCenter();
    }
    const Vec2 toTarget = _flightTargetPos - plan.circleCenterPos;
    const float distance = toTarget.Length();
    if (plan.circleRadius > distance) return std::nullopt;

    // To where the tangent leaves the circle for the target; a short turn makes a loop first.
    plan.circleStartAngle = Normalized(heading - turnSign * PI_DIV_2);
    // Angle at the centre between the target and the tangent point. With radius 1 and distance 2
    // the arcsine is 30 degrees, so the bee leaves the circle 60 degrees before the target's
    // direction. The check above keeps the arcsine's argument at 1 or less.
    const float turn = turnSign * (PI_DIV_2 - std::asin(plan.circleRadius / distance));
    plan.circleEndAngle = Normalized(AngleOf(toTarget)) - turn;
    const auto sweep = [&] { return (plan.circleEndAngle - plan.circleStartAngle) * turnSign; };
    // The sweep is measured in the turning direction and must end up at a quarter turn or more.
    // Counter-clockwise from 300 to 20 degrees gives -280, then 80 after one added turn; that is
    // still under 90, so another turn makes it 440.
    if (sweep() < 0) plan.circleEndAngle += turnSign * PI_2;
    if (sweep() < PI_DIV_2) plan.circleEndAngle += turnSign * PI_2;

    plan.straightFromPos = plan.PointOnCircle(plan.circleEndAngle);
    const float circleLength = plan.circleRadius * sweep();
    const float length = circleLength + (_flightTargetPos - plan.straightFromPos).Length();
    // Time is split by length, which keeps the speed the same on both parts: an arc of 3 and a
    // straight of 1 in 800 ms take 600 and 200.
    plan.circleDuration = duration * circleLength / length;
    plan.straightDuration = duration - plan.circleDuration;
    return plan;
}

void JetFlyProcessView::UpdateM3() {
    const FlightPlan& plan = _currentFlightPlan;
    const float time = M3EngineUpdater::Get().passedTime - _flightStartTime;
    // Stops at 1 once the arc is done, so the heading stays on the tangent, which is also the
    // direction of the straight part.
    const float circleShare = plan.circleDuration > 0 ? std::clamp(time / plan.circleDuration, 0.0f, 1.0f) : 1;
    const float angle = std::lerp(plan.circleStartAngle, plan.circleEndAngle, circleShare);
    SetHeading(angle + plan.turnSign * PI_DIV_2);
    Vec2 place = plan.PointOnCircle(angle);
    if (time > plan.circleDuration) {
        // Capped at 1, so a late update leaves the bee on the target instead of beyond it.
        const float share =
            plan.straightDuration > 0 ? std::min((time - plan.circleDuration) / plan.straightDuration, 1.0f) : 1;
        place = plan.straightFromPos + (_flightTargetPos - plan.straightFromPos) * share;
    }
    _jetAnim->Display().SetLocalPosition(place);
}

} // namespace Quillmont::Game::M3
