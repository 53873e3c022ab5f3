/*
 * Declares a renderer that keeps its ribbon and mesh between draws and marks them stale when a
 * setter is called.
 */
#pragma once
#include "platform/draw/Renderer.h"
#include "platform/draw/Ribbon.h"

namespace Quillmont::Platform {

/// A smooth line through points.
class LineRenderer final : public Renderer {
    COMPONENT(LineRenderer)
public:
    const std::vector<Vec3>& Points() const { return _points; }
    void SetPoints(std::vector<Vec3> points);
    bool IsClosed() const { return _closed; }
    void SetClosed(bool closed);
    void SetWidth(float start, float end);
    void SetColors(Color start, Color end);

private:
    void Draw(Painter& painter) override;

    std::vector<Vec3> _points;
    float _startWidth = 0.1f, _endWidth = 0.1f;
    Color _startColor, _endColor;
    // `_changed` starts true so that the first draw builds the mesh.
    bool _closed = false, _changed = true;
    // The fade that the present mesh was built with; another scale or pixel size makes Draw build
    // anew.
    float _fade = 0;
    std::vector<RibbonPoint> _ribbon;
    Mesh _mesh;
};

} // namespace Quillmont::Platform
