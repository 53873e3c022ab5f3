#pragma once
#include "platform/scene/SceneObject.h"

namespace Quillmont::Platform {

/// Copies of objects with all below them and the references among them, outside any scene and unwoken.
class TreeCopy {
public:
    /// All roots are copied as one, so that references between them hold.
    static std::vector<std::unique_ptr<SceneObject>> Of(const std::vector<std::unique_ptr<SceneObject>>& roots);
    static std::unique_ptr<SceneObject> Of(const SceneObject& original);

private:
    using Pair = std::pair<const Component*, Component*>;
    static std::unique_ptr<SceneObject> CopyNode(const SceneObject& from, CloneMap& map, std::vector<Pair>& pairs);
    static void CopyFields(const std::vector<Pair>& pairs, const CloneMap& map);
};

} // namespace Quillmont::Platform
