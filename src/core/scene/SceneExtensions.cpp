/*
 * Turns scene objects into slash-separated paths and back, maps world positions onto a canvas and
 * names the video folder.
 */
#include "core/scene/SceneExtensions.h"
#include "base/Text.h"
#include "platform/draw/Camera.h"
#include "platform/files/Files.h"

namespace Quillmont::Core {

using Platform::SceneObject;
using Platform::Transform;

std::string Extensions::GetScenePath(const SceneObject& object) {
    std::string path = object.Name();
    for (const Transform* at = object.GetTransform().Parent(); at; at = at->Parent())
        path = at->Owner().Name() + "/" + path;
    return path;
}

std::vector<Transform*> Extensions::FindTransformInScene(std::string_view path) {
    const std::vector<std::string> pieces = Base::Split(path, '/');
    if (pieces.size() < 2) return {};
    SceneObject* current = nullptr;
    for (const std::string& piece : pieces) {
        SceneObject* next = current ? current->FindChild(piece) : Platform::Scenes::FindObject(piece);
        if (next) current = next;
    }
    if (!current) return {};
    // A path that ends in "*" gives an empty target too, and so yields the object itself.
    const std::string target = After(path, "*");
    if (target.empty()) return {&current->GetTransform()};
    std::vector<Transform*> found;
    current->Walk(false, [&](const SceneObject& object) {
        if (object.Name() == target) found.push_back(&object.GetTransform());
        return false;
    });
    return found;
}

std::string Extensions::After(std::string_view text, std::string_view marker) {
    // The last marker counts: "a*b*c" with "*" gives "c".
    const std::size_t at = text.rfind(marker);
    return at == text.npos ? std::string() : std::string(text.substr(at + marker.size()));
}

Platform::Vec2 UiCanvasHelper::WorldToCanvasPoint(const Platform::UiRect& canvas, Platform::Vec3 position) {
    const Platform::Camera* camera = Platform::Camera::Main();
    if (!camera) throw Base::Error("no main camera");
    // A viewport point of (0.75, 0.5) on a canvas of 1000 by 600 gives (250, 0).
    return (camera->WorldToViewport(position).XY() - Platform::Vec2{0.5f, 0.5f}) * canvas.SizeDelta();
}

std::string StartVideoHelper::RawVideoPath() { return Platform::Files::ShippedFolder() + "/Videos"; }

} // namespace Quillmont::Core
