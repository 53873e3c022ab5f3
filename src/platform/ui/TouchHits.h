#pragma once
#include "platform/scene/SceneObject.h"
#include <optional>

namespace Quillmont::Platform {

class Camera;

/// A graphic under a point of the screen.
struct TouchHit {
    SceneObject* object = nullptr;
    Vec3 world;
    Camera* camera = nullptr;
};

/// What a touch meets in the user interface: the reverse of what was drawn, cut by masks, groups, filters and flags as
/// they are at this moment.
class TouchHits {
public:
    static std::optional<TouchHit> Front(Vec2 point); ///< in pixels from the lower left
    static std::vector<TouchHit> All(Vec2 point);     ///< from front to back
};

} // namespace Quillmont::Platform
