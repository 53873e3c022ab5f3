#include "game/meta/story/CutscenePaths.h"
#include "base/Text.h"
#include "platform/scene/Scene.h"

namespace Quillmont::Game {

using namespace Platform;

SceneObject* CutscenePaths::FindBelow(const SceneObject& object, const std::string& part) {
    return part.starts_with('*') ? object.FindDescendant(part.substr(1)) : object.FindChild(part);
}

SceneObject* CutscenePaths::FindActive(const std::string& path) {
    SceneObject* found = nullptr;
    for (const std::string& part : Base::Split(path, '/')) {
        found = found ? FindBelow(*found, part) : Scenes::FindObject(part);
        if (!found || !found->IsActiveInHierarchy()) return nullptr;
    }
    return found;
}

std::string CutscenePaths::WithPresentModel(const std::string& path) {
    std::vector<std::string> parts = Base::Split(path, '/');
    if (path.find(CHARACTERS) == std::string::npos || parts.size() < 3) return path;
    const SceneObject* character = Scenes::FindObject(parts[1]);
    if (character && character->GetTransform().ChildCount() > 0)
        parts[2] = character->GetTransform().Child(0).Owner().Name();
    return Base::Join(parts, "/");
}

} // namespace Quillmont::Game
