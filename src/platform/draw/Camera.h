#pragma once
#include "platform/draw/RenderTexture.h"
#include "platform/math/Matrix.h"
#include "platform/scene/Component.h"
#include <optional>

namespace Quillmont::Platform {

struct Ray {
    Vec3 origin, direction;
    Vec3 At(float distance) const { return origin + direction * distance; }
};

/// Looks along +z. Screen points are in pixels from the lower left, viewport points go from 0 to 1; their z is the
/// distance from the camera. Cameras draw in the order of their depth.
class Camera final : public Component {
    COMPONENT(Camera)
public:
    /// What a camera can take over from another one; all but the target.
    struct Settings {
        float size = 5;        ///< half the height of the view in world units
        float fieldOfView = 0; ///< degrees from bottom to top; 0 is a view without perspective
        float near = 0, far = 1000;
        Rect viewport{0, 0, 1, 1}; ///< part of the target
        float depth = 0;
        std::uint32_t layers = ~0u; ///< one bit for each render layer
        bool clears = false;
        Color clearColor{0, 0, 0, 1};
        /// For each pixel; more than 1 smooths edges that no picture softens. The screen takes the most that any of its
        /// cameras asks for, a texture has its own number.
        int samples = 1;
        void Fields(class RecordFields& fields);
    };
    Settings settings;

    float Size() const { return settings.size; }
    void SetSize(float size) { settings.size = size; }
    /// Width through height: that of the viewport on the target unless it was set.
    float Aspect() const;
    void SetAspect(std::optional<float> aspect) { _aspect = aspect; }

    /// Place, angles and settings of the other one.
    void CopyFrom(const Camera& other);

    /// None is the screen. With a released target it draws nothing.
    const std::shared_ptr<RenderTexture>& Target() const { return _target; }
    void SetTarget(std::shared_ptr<RenderTexture> target) { _target = std::move(target); }
    /// Draws once, now, also when it is switched off; what is laid out is in its place.
    void DrawNow();

    Rect PixelRect() const; ///< its viewport on the target
    Vec3 ScreenToWorld(Vec3 point) const;
    Vec3 WorldToScreen(Vec3 point) const;
    Vec3 ViewportToWorld(Vec3 point) const;
    Vec3 WorldToViewport(Vec3 point) const;
    Ray ScreenRay(Vec2 point) const;

    /// The first active one on an object named "MainCamera", else the first active one that draws to the screen.
    static Camera* Main();
    static const std::vector<Camera*>& All(); ///< the active ones, in drawing order

    /// World to clip space: x, y and what both are divided by.
    Matrix ToClip() const;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Vec3 ToView(Vec3 world) const;
    float HalfHeight(float distance) const;

    std::optional<float> _aspect;
    std::shared_ptr<RenderTexture> _target;
};

} // namespace Quillmont::Platform
