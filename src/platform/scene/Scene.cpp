#include "platform/scene/Scene.h"
#include "platform/scene/SceneRunner.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

constexpr const char* FIRST_SCENE = "Main";
constexpr const char* KEPT_SCENE = "Kept";

} // namespace

std::vector<std::unique_ptr<Scene>>& Scenes::List() {
    static auto* scenes = new std::vector<std::unique_ptr<Scene>>;
    if (scenes->empty()) Open(*scenes, FIRST_SCENE);
    return *scenes;
}

Scene& Scenes::Open(std::vector<std::unique_ptr<Scene>>& scenes, std::string name) {
    scenes.push_back(std::make_unique<Scene>());
    scenes.back()->_name = std::move(name);
    return *scenes.back();
}

const std::vector<std::unique_ptr<Scene>>& Scenes::All() { return List(); }

Scene& Scenes::Active() { return *List().front(); }

Scene* Scenes::Find(std::string_view name) {
    for (const auto& scene : List())
        if (scene->_name == name) return scene.get();
    return nullptr;
}

bool Scenes::IsLoaded(std::string_view name) { return Find(name) != nullptr; }

void Scenes::KeepForever(SceneObject& root) {
    if (root.GetTransform().Parent()) throw Base::Error("only roots can be kept: " + root.Name());
    Scene* kept = Find(KEPT_SCENE);
    if (!kept) kept = &Open(List(), KEPT_SCENE);
    root.Leave();
    root.Enter(nullptr, kept);
}

SceneObject* Scenes::FindObject(std::string_view name) {
    SceneObject* found = nullptr;
    for (const auto& scene : List())
        for (SceneObject* root : scene->_roots)
            if (root->Walk(false, [&](const SceneObject& object) {
                    if (object.Name() != name) return false;
                    found = const_cast<SceneObject*>(&object);
                    return true;
                }))
                return found;
    return nullptr;
}

void Scenes::DestroyRoots(Scene& scene) {
    while (!scene._roots.empty()) scene._roots.back()->Destroy();
}

void Scenes::Reset() {
    for (std::size_t i = 0; i < List().size(); ++i) DestroyRoots(*List()[i]);
    SceneRunner::FreeDestroyed();
    List().clear();
}

} // namespace Quillmont::Platform
