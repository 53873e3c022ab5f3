#pragma once
#include "platform/scene/SceneObject.h"

namespace Quillmont::Platform {

class Camera;

/// What a player sees of the scene, for whoever plays without eyes.
class ScreenView {
public:
    /// Where an object is on the screen, in pixels from the lower left; empty when it has no size or no camera shows
    /// it.
    static Rect RectOf(const SceneObject& object);
    /// One line for each active object that can be seen or touched: name, rectangle from the upper left, what it is and
    /// what it says.
    static std::string List();

private:
    static const Camera* CameraOf(const SceneObject& object);
    static std::vector<Vec3> CornersOf(const SceneObject& object);
    static bool IsVisible(const SceneObject& object);
    static std::string WordsOf(const SceneObject& object);
};

} // namespace Quillmont::Platform
