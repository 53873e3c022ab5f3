#pragma once
#include "platform/scene/SceneObject.h"

namespace Quillmont::Platform {

/// Calls the components: keeps what is active, enabled and awake in line with the callbacks they have heard, and hands
/// out the steps of a frame. Only the scene and the loop use it.
class SceneRunner {
public:
    static void RunStarts();
    static void RunFrames();
    static void RunLateFrames();
    /// Answers whether any rectangle had another size.
    static bool ReportRects();
    static void ReportPause(bool paused);
    static void ReportFocus(bool focused);
    static void ReportQuit();
    /// The memory of what was destroyed since the last frame.
    static void FreeDestroyed();
    static int ObjectCount(); ///< of the scenes; prototypes of templates do not count

private:
    friend class Component;
    friend class SceneObject;
    friend class Scenes;

    using Components = std::vector<Component*>;

    /// After the switches of `root` or of something above changed: wakes, enables and disables what lies below.
    static void SwitchTree(SceneObject& root, bool active);
    /// Lists the components concerned, and of objects with routines the transforms.
    static void FlipTree(SceneObject& root, bool active, Components& changed, Components& hosts);
    static void Settle(Component& component);
    static void Wake(Component& component);
    static void Register(Component& component);
    static void Unregister(Component& component);
    static void Destroy(SceneObject& root);
    static void Destroy(Component& component);
    static void End(Component& component);

    template<class... Args>
    static void Call(Component& component, const char* name, void (Component::*callback)(Args...), Args... args);
    template<class... Args>
    static void CallEverywhere(const char* name, void (Component::*callback)(Args...), Args... args);
};

} // namespace Quillmont::Platform
