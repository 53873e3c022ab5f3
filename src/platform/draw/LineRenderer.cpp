/*
 * Turns a list of points into a ribbon mesh and hands it to the painter. The setters only store
 * values and raise a flag. The next draw then rebuilds the ribbon and the mesh from it, and later
 * draws reuse them until the flag is raised again or the fade width differs.
 */
#include "platform/draw/LineRenderer.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Transform.h"

namespace Quillmont::Platform {

DECLARE_COMPONENT(LineRenderer, Renderer) {
    type.Field("points", &LineRenderer::_points)
        .Field("startWidth", &LineRenderer::_startWidth)
        .Field("endWidth", &LineRenderer::_endWidth)
        .Field("startColor", &LineRenderer::_startColor)
        .Field("endColor", &LineRenderer::_endColor)
        .Field("closed", &LineRenderer::_closed);
}

void LineRenderer::SetPoints(std::vector<Vec3> points) {
    _points = std::move(points);
    _changed = true;
}

void LineRenderer::SetClosed(bool closed) {
    _closed = closed;
    _changed = true;
}

void LineRenderer::SetWidth(float start, float end) {
    _startWidth = start;
    _endWidth = end;
    _changed = true;
}

void LineRenderer::SetColors(Color start, Color end) {
    _startColor = start;
    _endColor = end;
    _changed = true;
}

void LineRenderer::Draw(Painter& painter) {
    const Matrix& place = GetTransform().ToWorld();
    // Dividing by the length of the transformed x axis undoes the scale: a pixel size of 0.01 at
    // scale 2 gives 0.005. The lower bound avoids dividing by zero at scale 0.
    const float fade = painter.PixelSize() / std::max(place.x.Length(), 1e-6f);
    if (std::exchange(_changed, false) || fade != _fade) {
        _fade = fade;
        _ribbon.clear();
        // At least 1, so that a single point does not divide by zero.
        const float last = static_cast<float>(std::max<std::size_t>(_points.size(), 2) - 1);
        for (const Vec3& point : _points) {
            // Only neighbours are compared, so a line may still cross a place twice.
            if (!_ribbon.empty() && _ribbon.back().place == point) continue;
            const float share = static_cast<float>(_ribbon.size()) / last;
            _ribbon.push_back(
                {point, _startWidth + (_endWidth - _startWidth) * share, Lerp(_startColor, _endColor, share)});
        }
        _mesh.Clear();
        AddRibbon(_mesh, _ribbon, _closed, fade);
    }
    painter.Draw(_mesh, place, nullptr);
}

} // namespace Quillmont::Platform
