#pragma once
#include "platform/draw/Camera.h"
#include "platform/input/ITouchable.h"
#include "platform/scene/Component.h"
#include <optional>

namespace Quillmont::Platform {

/// A shape in the scene that can be touched. Touches that meet no user interface go to the nearest one that a camera
/// with `SceneTouches` sees; components on its object or above it hear them like those of a canvas.
class HitArea : public Component, public ITouchable {
    COMPONENT(HitArea)
public:
    /// How far along the ray it is met; the ray's direction is as long as its unit of distance.
    std::optional<float> DistanceOn(const Ray& ray) const;
    bool IsHitBy(const Ray& ray, float longest) const;

    bool IsTouchable() const override; ///< seen by a camera with `SceneTouches`

    Vec3 Center() const; ///< in the world
    Vec3 Size() const;

    /// All that are active.
    static const std::vector<HitArea*>& All();

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    virtual std::optional<float> Meet(const Ray& local) const = 0;
    virtual std::pair<Vec3, Vec3> LocalBounds() const = 0; ///< the lowest and the highest corner
};

class BoxArea final : public HitArea {
    COMPONENT(BoxArea)
public:
    /// In local units; a depth of 0 is a flat one.
    void SetBox(Vec3 center, Vec3 size);

protected:
    std::optional<float> Meet(const Ray& local) const override;
    std::pair<Vec3, Vec3> LocalBounds() const override { return {_center - _size / 2, _center + _size / 2}; }

private:
    Vec3 _center, _size{1, 1, 0};
};

/// Flat, of any outline.
class PolygonArea final : public HitArea {
    COMPONENT(PolygonArea)
public:
    void SetPoints(std::vector<Vec2> points) { _points = std::move(points); }

protected:
    std::optional<float> Meet(const Ray& local) const override;
    std::pair<Vec3, Vec3> LocalBounds() const override;

private:
    std::vector<Vec2> _points;
};

/// Beside a camera: what it sees of the scene can be touched. Switched off, the scene hears nothing.
class SceneTouches final : public Component {
    COMPONENT(SceneTouches)
public:
    struct Hit {
        HitArea* area = nullptr;
        Vec3 world;
        Camera* camera = nullptr;
    };
    static std::optional<Hit> Front(Vec2 point); ///< in pixels from the lower left
};

} // namespace Quillmont::Platform
