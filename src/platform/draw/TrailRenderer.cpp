/*
 * Records where enabled objects have been and draws that path as a ribbon. AdvanceAll ages the
 * points of the enabled trails and adds or moves the newest one. Draw then has TraceLine cut and
 * smooth the track, gives the result widths and colors, and builds the mesh. The track runs from
 * oldest to newest, while the traced line and the ribbon run from head to tail.
 */
#include "platform/draw/TrailRenderer.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Transform.h"

namespace Quillmont::Platform {
namespace {

std::vector<TrailRenderer*>& Live() {
    static std::vector<TrailRenderer*> live;
    return live;
}

} // namespace

DECLARE_COMPONENT(TrailRenderer, Renderer) {
    type.Field("lifetime", &TrailRenderer::_lifetime)
        .Field("startWidth", &TrailRenderer::_startWidth)
        .Field("endWidth", &TrailRenderer::_endWidth)
        .Field("softness", &TrailRenderer::_softness)
        .Field("taper", &TrailRenderer::_taper)
        .Field("step", &TrailRenderer::_step)
        .Field("colors", &TrailRenderer::_colors)
        .Field("emitting", &TrailRenderer::_emitting)
        .Field("adds", &TrailRenderer::_adds);
}

void TrailRenderer::SetWidth(float start, float end) {
    _startWidth = start;
    _endWidth = end;
}

void TrailRenderer::OnEnabled() {
    Live().push_back(this);
    // Without this, a trail enabled again elsewhere would draw a line from its old place.
    _track.clear();
}

void TrailRenderer::OnDisabled() { std::erase(Live(), this); }

void TrailRenderer::AdvanceAll() {
    for (TrailRenderer* trail : Live()) trail->Advance(Time::Step());
}

void TrailRenderer::Advance(float seconds) {
    for (Point& point : _track) point.age += seconds;
    const Matrix& place = GetTransform().ToWorld();
    if (_emitting) {
        // The newest point moves with the object until it is a step away from the one before.
        const std::size_t count = _track.size();
        // The step grows with the object: 0.05 at a scale of 2 asks for a distance of 0.1.
        const float step = _step * place.x.Length();
        const bool isNear = count > 1 && (_track[count - 2].place - place.origin).Length() < step;
        if (isNear) _track.back() = {place.origin, 0};
        else if (count == 0 || _track.back().place != place.origin) _track.push_back({place.origin, 0});
    }
    // One point beyond the end of its life gives the tail its direction.
    std::size_t gone = 0;
    while (gone + 1 < _track.size() && _track[gone + 1].age >= _lifetime) ++gone;
    // The last remaining point has no successor to be judged by. On an empty track the sizes
    // differ, so nothing is read.
    if (gone + 1 == _track.size() && _track[gone].age >= _lifetime) ++gone;
    _track.erase(_track.begin(), _track.begin() + static_cast<std::ptrdiff_t>(gone));
}

void TrailRenderer::TraceLine() {
    constexpr float STRAIGHT = 0.99f; // cosine of the turn that nobody sees
    _line.clear();
    for (std::size_t i = _track.size(); i-- > 0;) {
        if (i + 1 < _track.size() && _track[i + 1].age >= _lifetime) break;
        Point point = _track[i];
        if (point.age > _lifetime) { // the tail ends between two points
            // A younger point exists here, because Draw returns early when the newest one has
            // expired.
            const Point& younger = _track[i + 1];
            // With a lifetime of 0.5, a younger age of 0.4 and an older one of 0.6, the tail ends
            // halfway between them.
            const float share = (_lifetime - younger.age) / (point.age - younger.age);
            point = {Lerp(younger.place, point.place, share), _lifetime};
        }
        // Points at the same place have no direction between them, and Draw divides by the length
        // of the first segment.
        if (!_line.empty() && _line.back().place == point.place) continue;
        _line.push_back(point);
    }
    // Where a fast object turns, its few places are corners: two points between them make a bend.
    const std::size_t count = _line.size();
    _corners.swap(_line);
    _line.clear();
    for (std::size_t i = 0; i < count; ++i) {
        const Point& from = _corners[i];
        _line.push_back(from);
        if (i + 1 == count) break;
        const Point& to = _corners[i + 1];
        const Vec3 before = _corners[i > 0 ? i - 1 : 0].place, after = _corners[std::min(i + 2, count - 1)].place;
        const Vec3 way = to.place - from.place, in = to.place - before, out = after - from.place;
        // Compares the cosine without dividing, so a length of zero does no harm.
        if (Dot(in, out) >= STRAIGHT * in.Length() * out.Length()) continue;
        for (const float t : {1 / 3.0f, 2 / 3.0f}) {
            const float t2 = t * t, t3 = t2 * t;
            // A cubic through both points, with half of in and half of out as its tangents. At a
            // third of the way the weights are 7/27 for way, 2/27 for in and -1/27 for out.
            const Vec3 place =
                from.place + way * (3 * t2 - 2 * t3) + in * ((t3 - 2 * t2 + t) / 2) + out * ((t3 - t2) / 2);
            _line.push_back({place, std::lerp(from.age, to.age, t)});
        }
    }
}

void TrailRenderer::Draw(Painter& painter) {
    if (_track.size() < 2 || _track.back().age >= _lifetime) return;
    const float scale = GetTransform().ToWorld().x.Length();
    TraceLine();
    _ribbon.clear();
    for (const Point& point : _line) {
        const float share = point.age / _lifetime;
        const Color color = _colors.At(share);
        _ribbon.push_back({point.place, (_startWidth + (_endWidth - _startWidth) * share) * scale,
                           _adds ? PackedColor::Adding(color) : PackedColor(color)});
    }
    float length = 0;
    // Walks from the tail, whose width becomes 0; a quarter into the taper a point keeps a quarter
    // of its width. With a taper of 0 the loop ends before it could divide by it.
    for (std::size_t i = _ribbon.size(); i-- > 0 && length < _taper * scale;) {
        _ribbon[i].width *= length / (_taper * scale);
        if (i > 0) length += (_ribbon[i].place - _ribbon[i - 1].place).Length();
    }
    if (_ribbon.size() < 2) return;
    // A faint point ahead makes the head soft.
    const Vec3 way = _ribbon[0].place - _ribbon[1].place;
    RibbonPoint ahead = _ribbon[0];
    ahead.place += way * (ahead.width / 2 / way.Length());
    ahead.width /= 2;
    ahead.color = PackedColor(Color{0, 0, 0, 0});
    _ribbon.insert(_ribbon.begin(), ahead);
    _mesh.Clear();
    AddRibbon(_mesh, _ribbon, false, std::max(_softness * _startWidth * scale, painter.PixelSize()));
    painter.Draw(_mesh, Matrix(), nullptr);
}

} // namespace Quillmont::Platform
