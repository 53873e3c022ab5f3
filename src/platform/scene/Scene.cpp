/*
 * Keeps the list of open scenes and moves root objects in and out of them. List is the way to that
 * list and opens an empty scene when it finds none, so Active can rely on a front entry. A load
 * waits for a template from Assets, then opens a scene and lets the template fill it; an unload
 * closes its scene within the call. Closing destroys the roots, whose memory stands until
 * SceneRunner::FreeDestroyed.
 */
#include "platform/scene/Scene.h"
#include "platform/assets/Assets.h"
#include "platform/scene/SceneRunner.h"
#include "platform/scene/Template.h"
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

Scene& Scenes::Active() {
    const auto& scenes = List();
    const auto active = std::ranges::find_if(scenes, [](const auto& scene) { return scene->_isActive; });
    // No scene is flagged before the first SetActive, or after the flagged one was closed; the
    // oldest open scene then stands in.
    return active == scenes.end() ? *scenes.front() : **active;
}

void Scenes::SetActive(Scene& scene) {
    for (const auto& other : List()) other->_isActive = other.get() == &scene;
}

std::shared_ptr<AsyncOperation> Scenes::LoadAdditive(const std::string& name) {
    struct Loading final : AsyncOperation {
        float Progress() const override {
            const auto running = request.lock();
            return running && !IsDone() ? running->Progress() : AsyncOperation::Progress();
        }
        std::weak_ptr<const AssetRequest> request;
    };
    const auto operation = std::make_shared<Loading>();
    const auto request = Assets::FindAsync(EAssetKind::Template, name);
    operation->request = request;
    // The callback takes the request as a plain pointer: a shared one, held by the request's own
    // callback, would keep the request alive through itself.
    request->WhenDone([operation, name, request = request.get()] {
        std::string fault = request->Fault();
        if (fault.empty() && !request->result) fault = "there is no scene named " + name;
        if (fault.empty()) {
            Scene& scene = Open(List(), std::string(TitleOf(name)));
            std::static_pointer_cast<const Template>(request->result)->InstantiateInto(scene);
        }
        operation->Finish(std::move(fault));
    });
    return operation;
}

std::shared_ptr<AsyncOperation> Scenes::Unload(const std::string& name) {
    auto operation = std::make_shared<AsyncOperation>();
    const Scene* scene = Find(name);
    if (scene) Close(*scene);
    // After Close the pointer only tells whether a scene was found and must not be read through.
    operation->Finish(scene ? "" : "there is no scene named " + name);
    return operation;
}

Scene* Scenes::Find(std::string_view name) {
    for (const auto& scene : List())
        if (scene->_name == name) return scene.get();
    return nullptr;
}

bool Scenes::IsLoaded(std::string_view name) { return Find(name) != nullptr; }

void Scenes::KeepForever(SceneObject& root) {
    if (root.IsDestroyed()) throw Base::Error("object is being destroyed: " + root.Name());
    if (root.GetTransform().Parent()) throw Base::Error("only roots can be kept: " + root.Name());
    Scene* kept = Find(KEPT_SCENE);
    if (!kept) kept = &Open(List(), KEPT_SCENE);
    // Leave must come first, as it uses the old scene pointer that Enter overwrites. Neither calls
    // a component, so the object stays as active as it was.
    root.Leave();
    root.Enter(nullptr, kept);
}

// Searches scene by scene and, within each, root by root and depth first. A branch that is
// switched off is skipped whole.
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

void Scenes::Close(const Scene& scene) {
    const auto place = std::ranges::find_if(List(), [&scene](const auto& other) { return other.get() == &scene; });
    const std::unique_ptr<Scene> closed = std::move(*place); // callbacks may close others, and look for this one
    List().erase(place);
    // The list is read anew each round because callbacks may add or remove roots. Destroy returns
    // at once for a root already being destroyed, so the Leave after it is what guarantees that
    // the list shrinks; for others it finds nothing left to do.
    while (!closed->_roots.empty()) {
        SceneObject& root = *closed->_roots.back();
        root.Destroy();
        root.Leave(); // one whose own end closes the scene is still there
    }
}

void Scenes::Reset() {
    while (List().size() > 1 || !List().front()->_roots.empty()) Close(*List().front());
    // Runs before the list is cleared, while a scene is still there for destructors that ask for
    // one. The next call of List then opens a new first scene.
    SceneRunner::FreeDestroyed();
    List().clear();
}

} // namespace Quillmont::Platform
