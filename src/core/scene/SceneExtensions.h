#pragma once
#include "platform/scene/Scene.h"
#include <string>
#include <string_view>
#include <vector>

namespace Quillmont::Core {

/// Paths in the hierarchy, as cutscenes store them.
namespace Extensions {

/// The names from the top of the hierarchy down to the object, joined by "/".
std::string GetScenePath(const Platform::SceneObject& object);

/// "Room/Decor" is the object with that path; pieces that nobody bears are passed over. "Room/Decor/*Lamp" is every
/// active object named Lamp in the subtree of the one before. A path without "/" finds nothing.
std::vector<Platform::Transform*> FindTransformInScene(std::string_view path);

/// What stands behind the last marker; empty when there is none.
std::string After(std::string_view text, std::string_view marker);

} // namespace Extensions

class ComponentUtility {
public:
    /// The first active component of that class, or a new one that outlives its scene on an object of that name.
    template<class C>
    static C& FindOrCreateDontDestroyable(const std::string& name) {
        if (C* found = Platform::Scenes::FindComponent<C>()) return *found;
        Platform::SceneObject& object = Platform::SceneObject::Create(name);
        Platform::Scenes::KeepForever(object);
        return object.Add<C>();
    }
};

class UiCanvasHelper {
public:
    /// From the middle of the canvas to where the main camera shows a world position.
    static Platform::Vec2 WorldToCanvasPoint(const Platform::UiRect& canvas, Platform::Vec3 position);
};

/// The films that may come with the game.
class StartVideoHelper {
public:
    static constexpr const char* GeneralName = "StartVideo.mp4";
    static constexpr const char* VerticalName = "VerticalStartVideo.mp4";
    static constexpr const char* HorizontalName = "HorizontalStartVideo.mp4";
    static std::string RawVideoPath();
};

} // namespace Quillmont::Core
