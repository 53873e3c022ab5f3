#include "game/people/Swing.h"
#include <algorithm>
#include <cmath>

namespace Quillmont::Game {

using Platform::Rect;
using Platform::Vec2;
using Platform::Vertex;

namespace {

constexpr float STEP = 1 / 60.0f, ELSEWHERE = 0.4f; ///< seconds; metres in one frame
constexpr float FARTHEST = 0.3f;                    ///< radians that a link may turn

} // namespace

/// Steps of one length, so that it moves alike however long frames are.
void Swing::Advance(float seconds, Vec2 place) {
    if (seconds <= 0) return;
    const Vec2 way = _place ? place - *_place : Vec2{};
    if (!isOn || !_place || way.Length() > ELSEWHERE) {
        _links = {};
        _velocity = 0;
        _place = place;
        return;
    }
    _place = place;
    _rest += seconds;
    const float velocity = way.x / seconds, acceleration = (velocity - _velocity) / std::max(seconds, STEP);
    _velocity = velocity;
    for (; _rest >= STEP; _rest -= STEP) Step(acceleration);
}

void Swing::Step(float acceleration) {
    float above = 0;
    for (Link& link : _links) {
        const float pull = -acceleration * _cloth.reach + (above - link.angle) * _cloth.stiffness / 2;
        link.speed += (pull - link.angle * _cloth.stiffness - link.speed * _cloth.damping) * STEP;
        link.angle = std::clamp(link.angle + link.speed * STEP, -FARTHEST, FARTHEST);
        above = link.angle;
    }
}

bool Swing::IsAtRest() const {
    constexpr float UNSEEN = 0.002f;
    return std::ranges::all_of(_links, [](const Link& link) { return std::abs(link.angle) < UNSEEN; });
}

void Swing::Bend(Rect place, Rect uv, Platform::Mesh& mesh) const {
    constexpr int ROWS = LINKS + 1;
    const float length = std::max(-place.y, 0.0f) / LINKS;
    for (int row = 0; row <= ROWS; ++row) {
        const float part = static_cast<float>(row) / ROWS, y = place.YMax() - place.height * part;
        Vec2 middle{0, std::max(y, 0.0f)};
        float angle = 0, below = std::max(-y, 0.0f);
        for (std::size_t i = 0; i < LINKS && below > 0; ++i, below -= length) {
            angle += _links[i].angle;
            middle += Vec2{std::sin(angle), -std::cos(angle)} * std::min(below, length);
        }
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
