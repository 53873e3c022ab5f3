#pragma once
#include "base/Event.h"
#include "platform/loop/AsyncOperation.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Platform {

class Template;

/// A tree of objects that is loaded and unloaded as one. There is always at least one; objects made without a parent
/// join the active one.
class Scene {
public:
    const std::string& Name() const { return _name; }
    /// In order; without those that were moved below another object.
    const std::vector<SceneObject*>& Roots() const { return _roots; }

private:
    friend class Scenes;
    friend class SceneObject;
    friend class Transform;
    std::string _name;
    std::vector<SceneObject*> _roots;
    bool _isActive = false;
};

class Scenes {
public:
    /// A scene is a template with several roots; its objects keep the fields set there.
    static std::shared_ptr<AsyncOperation> LoadAdditive(const std::string& name);
    static std::shared_ptr<AsyncOperation> Unload(const std::string& name);
    static bool IsLoaded(std::string_view name);
    static Scene* Find(std::string_view name);
    /// Where objects made without a parent go.
    static Scene& Active();
    static void SetActive(Scene& scene);
    static const std::vector<std::unique_ptr<Scene>>& All();
    /// Lives on when its scene is unloaded.
    static void KeepForever(SceneObject& root);

    /// The first active object with this name anywhere.
    static SceneObject* FindObject(std::string_view name);
    template<class C>
    static C* FindComponent(bool alsoInactive = false) {
        for (const auto& scene : All())
            for (const SceneObject* root : scene->Roots())
                if (C* found = root->FindInChildren<C>(alsoInactive)) return found;
        return nullptr;
    }
    /// Destroys everything and starts with one empty scene; tests and the driver call it.
    static void Reset();

private:
    static std::vector<std::unique_ptr<Scene>>& List();
    static Scene& Open(std::vector<std::unique_ptr<Scene>>& scenes, std::string name);
    static void Close(const Scene& scene);
};

} // namespace Quillmont::Platform
