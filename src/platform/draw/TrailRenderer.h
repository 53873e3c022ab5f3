#pragma once
#include "platform/draw/Gradient.h"
#include "platform/draw/Renderer.h"
#include "platform/draw/Ribbon.h"

namespace Quillmont::Platform {

/// The track of a moving object: narrower and fainter with age. Lengths are scaled by the object, so that a trail in a
/// canvas has canvas units.
class TrailRenderer final : public Renderer {
    COMPONENT(TrailRenderer)
public:
    /// Forgets the track; whoever moves a used object to a new start calls it.
    void Clear() { _track.clear(); }
    bool IsEmitting() const { return _emitting; }
    void SetEmitting(bool emitting) { _emitting = emitting; }
    float Lifetime() const { return _lifetime; }
    void SetLifetime(float seconds) { _lifetime = seconds; }
    void SetWidth(float start, float end);
    /// From the head to the tail.
    const Gradient& Colors() const { return _colors; }
    void SetColors(Gradient colors) { _colors = std::move(colors); }

    /// Called by the loop when everything has its place for this frame.
    static void AdvanceAll();

private:
    struct Point {
        Vec3 place;
        float age;
    };
    void OnEnabled() override;
    void OnDisabled() override;
    void Advance(float seconds);
    void Draw(Painter& painter) override;
    /// Its live part from the head to the tail, as a smooth curve.
    void TraceLine();

    float _lifetime = 0.5f, _startWidth = 0.2f, _endWidth = 0;
    float _softness = 0.5f; ///< share of the width over which its edges fade
    float _taper = 0;       ///< way from its tail over which it grows to its width
    float _step = 0.05f;    ///< shorter ways make no new point
    Gradient _colors;
    bool _emitting = true;
    bool _adds = false;                 ///< adds its light to what lies below
    std::vector<Point> _track;          ///< oldest first; the last one is where the object was last
    std::vector<Point> _line, _corners; ///< kept for their room
    std::vector<RibbonPoint> _ribbon;
    Mesh _mesh;
};

} // namespace Quillmont::Platform
