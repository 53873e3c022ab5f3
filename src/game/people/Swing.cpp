/*
 * Simulates a hanging thing as a chain of links, each a damped spring whose angle counts from the
 * link above. Advance turns the movement of the bone into a sideways acceleration and feeds it to
 * Step in equal slices of time. KeepOutOf then corrects the angles and belongs after Advance,
 * whose steps move them again; Bend only reads them to shape the mesh.
 */
#include "game/people/Swing.h"
#include "platform/scene/FieldCodecs.h"
#include <algorithm>
#include <cmath>

namespace Quillmont::Game {

using Platform::Rect;
using Platform::Vec2;
using Platform::Vertex;

namespace {

constexpr float STEP = 1 / 60.0f, ELSEWHERE = 0.4f; ///< seconds; metres in one frame
constexpr float FARTHEST = 0.3f;                    ///< radians that a link may turn
constexpr float ROUNDING = 0.01f;                   ///< frames of a sixtieth are steps

} // namespace

void Swing::Fabric::Fields(Platform::RecordFields& f) { f("reach", reach)("stiffness", stiffness)("damping", damping); }

/// Steps of one length, so that it moves alike however long frames are.
void Swing::Advance(float seconds, Vec2 place) {
    if (seconds <= 0) return;
    const Vec2 way = _place ? place - *_place : Vec2{};
    if (!isOn || !_place || way.Length() > ELSEWHERE) {
        _links = {};
        _velocity = _push = 0;
        _place = place;
        return;
    }
    _place = place;
    _rest += seconds;
    // Changes of velocity add up over frames too short for a step, so none is lost before the next
    // one.
    _push += way.x / seconds - _velocity;
    _velocity = way.x / seconds;
    // The small addition lets a frame of a sixtieth count as a step although its sum falls just
    // short; the remainder may then dip slightly below zero.
    const int steps = static_cast<int>(_rest / STEP + ROUNDING);
    if (steps == 0) return;
    // Spreads the change over the steps: from rest, 0.06 m in 0.05 s is 1.2 m/s, and over three
    // steps an acceleration of 24.
    const float acceleration = std::exchange(_push, 0.0f) / (static_cast<float>(steps) * STEP);
    for (int i = 0; i < steps; ++i) Step(acceleration);
    _rest -= static_cast<float>(steps) * STEP;
}

void Swing::Step(float acceleration) {
    float above = 0;
    for (Link& link : _links) {
        // The minus makes links trail behind the bone. `above` already holds this step's angle of
        // the upper link, which draws this one along.
        const float pull = -acceleration * _fabric.reach + (above - link.angle) * _fabric.stiffness / 2;
        link.speed += (pull - link.angle * _fabric.stiffness - link.speed * _fabric.damping) * STEP;
        link.angle = std::clamp(link.angle + link.speed * STEP, -FARTHEST, FARTHEST);
        above = link.angle;
    }
}

void Swing::KeepOutOf(const Limb& limb, float length) {
    const float link = length / LINKS;
    const Vec2 way = limb.to - limb.from;
    Vec2 tip;
    float angle = 0;
    for (Link& each : _links) {
        if (!isOn || link <= 0) return;
        angle += each.angle;
        tip += Vec2{std::sin(angle), -std::cos(angle)} * link;
        // The nearest point of the limb to the link's lower end; the tiny minimum avoids dividing
        // by zero when both ends of the limb coincide.
        const float along = std::clamp(Dot(tip - limb.from, way) / std::max(Dot(way, way), 1e-6f), 0.0f, 1.0f);
        const Vec2 away = tip - (limb.from + way * along);
        const float inside = limb.radius - away.Length();
        if (inside <= 0) continue;
        const float push = std::copysign(inside, away.x);
        // A sideways shift divided by the link's length is about the turn in radians: 0.01 m on a
        // link of 0.1 m gives 0.1. The speed is dropped so that it does not swing straight back
        // in.
        each = {std::clamp(each.angle + push / link, -FARTHEST, FARTHEST), 0};
        tip.x += push;
    }
}

bool Swing::IsAtRest() const {
    constexpr float UNSEEN = 0.002f;
    return std::ranges::all_of(_links, [](const Link& link) { return std::abs(link.angle) < UNSEEN; });
}

void Swing::Bend(Rect place, Rect uv, Platform::Mesh& mesh) const {
    constexpr int ROWS = LINKS + 1;
    const float length = std::max(-place.y, 0.0f) / LINKS;
    // Rows above the bone stay straight; lower ones walk down the links as far as their depth.
    // With 0.1 m above the bone and 0.5 m below, row 3 lies 0.2 m down, at the end of the second
    // link.
    for (int row = 0; row <= ROWS; ++row) {
        const float part = static_cast<float>(row) / ROWS, y = place.YMax() - place.height * part;
        Vec2 middle{0, std::max(y, 0.0f)};
        float angle = 0, below = std::max(-y, 0.0f);
        for (std::size_t i = 0; i < LINKS && below > 0; ++i, below -= length) {
            angle += _links[i].angle;
            middle += Vec2{std::sin(angle), -std::cos(angle)} * std::min(below, length);
        }
        // At right angles to the last link walked, so the width is kept in a bend.
        const Vec2 across{std::cos(angle), std::sin(angle)};
        const Vec2 left = middle + across * place.x, right = middle + across * place.XMax();
        const float v = uv.YMax() - uv.height * part;
        const Vertex ends[] = {{{left.x, left.y, 0}, {uv.x, v}}, {{right.x, right.y, 0}, {uv.XMax(), v}}};
        const std::uint16_t next = mesh.AddVertices(ends);
        if (row == 0) continue;
        const auto corner = [next](int back) { return static_cast<std::uint16_t>(next + back); };
        mesh.AddTriangle(corner(-2), corner(-1), corner(1));
        mesh.AddTriangle(corner(-2), corner(1), corner(0));
    }
}

} // namespace Quillmont::Game
