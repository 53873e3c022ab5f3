#pragma once
#include "platform/draw/Camera.h"

namespace Quillmont::Game {

/// How far one can look around in a place. Sides that the scene does not set are its objects "Left", "Right", "Top" and
/// "Bottom".
class CameraBounds final : public Platform::Component {
    COMPONENT(CameraBounds)
public:
    Platform::Ref<Platform::Transform> Left, Right, Top, Bottom;
    std::vector<float> rests; ///< where the place looks best, from left to right; none: where the bounds stand

    /// Half the height of the largest view that shows nothing beyond them.
    float LargestSize(const Platform::Camera& camera) const;
    /// What is to be added to the camera's position, in parts of its view, so that it shows nothing beyond them. In a
    /// view that is too large the left and the lower side win.
    Platform::Vec2 Correction(const Platform::Camera& camera) const;
    /// Moves the camera by that; false when it may stay.
    bool Clamp(Platform::Camera& camera) const;
    /// Makes the view smaller, too, when it must be: wide screens see more than cutscenes ask for.
    void Fit(Platform::Camera& camera) const;
    /// The nearest point from which a view of that size shows nothing beyond them.
    Platform::Vec3 Inside(Platform::Vec3 position, float size, float aspect) const;
    /// From where the place around that point looks best.
    Platform::Vec3 Rest(float x) const;

private:
    void OnAwake() override;
};

/// A camera that shows nothing beyond them, wherever a cutscene sends it.
class BoundedCamera final : public Platform::Component {
    COMPONENT(BoundedCamera)
private:
    void OnAwake() override { WantFrames(false, true); }
    void OnLateFrame() override { Fit(); }
    void OnDisabled() override { Fit(); } ///< others go to where it stands
    void Fit();

    Platform::Ref<CameraBounds> _bounds;
};

} // namespace Quillmont::Game
