#pragma once
#include "platform/draw/Gradient.h"
#include "platform/draw/Renderer.h"
#include "platform/draw/Sprite.h"

namespace Quillmont::Platform {

/// A line of even or changing width through points, with round joints. The texture, if any, runs along it.
class LineRenderer final : public Renderer {
    COMPONENT(LineRenderer)
public:
    const std::vector<Vec3>& Points() const { return _points; }
    void SetPoints(std::vector<Vec3> points);
    void SetPoint(int index, Vec3 point);
    void SetClosed(bool closed);
    /// Whether points are of the world or of this object.
    void SetWorldSpace(bool world);
    void SetWidth(float start, float end);
    void SetColors(Color start, Color end);

private:
    void Draw(Painter& painter) override;

    std::vector<Vec3> _points;
    std::shared_ptr<const Texture> _texture;
    float _startWidth = 0.1f, _endWidth = 0.1f;
    Color _startColor, _endColor;
    bool _closed = false, _worldSpace = false, _changed = true;
    Mesh _mesh;
};

/// The track of a moving object: narrower and fainter with age. Also inside canvases, where widths are canvas units.
class TrailRenderer final : public Renderer {
    COMPONENT(TrailRenderer)
public:
    /// Forgets the track; whoever moves a used object to a new start calls it.
    void Clear();
    bool IsEmitting() const { return _emitting; }
    void SetEmitting(bool emitting) { _emitting = emitting; }
    float Lifetime() const { return _lifetime; }
    void SetLifetime(float seconds) { _lifetime = seconds; }
    const Gradient& Colors() const { return _colors; } ///< from the head to the tail
    void SetColors(Gradient colors) { _colors = std::move(colors); }

private:
    struct Point {
        Vec3 place;
        float age;
    };
    void OnEnabled() override;
    void OnLateFrame() override;
    void Draw(Painter& painter) override;

    float _lifetime = 0.5f, _minDistance = 0.05f, _startWidth = 0.2f, _endWidth = 0;
    Gradient _colors;
    std::shared_ptr<const Texture> _texture;
    bool _emitting = true, _adds = false;
    std::vector<Point> _track; ///< oldest first
    Mesh _mesh;
};

} // namespace Quillmont::Platform
