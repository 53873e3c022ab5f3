/*
 * Copies stored or live object trees into the hierarchy, linking each copy in before RefreshActive
 * can wake it, so that what wakes already finds its parent or scene.
 */
#include "platform/scene/Template.h"
#include "platform/scene/TemplateBuilder.h"
#include "platform/scene/TreeCopy.h"

namespace Quillmont::Platform {

Template::~Template() = default;

std::shared_ptr<Template> Template::Parse(const std::string& name, const Base::Json& text, IAssetSource& assets) {
    auto made = std::shared_ptr<Template>(new Template(name));
    TemplateBuilder(*made, assets).Build(text);
    return made;
}

SceneObject& Template::Instantiate(Transform* parent) const { return Clone(Prototype(), parent); }

SceneObject& Template::Clone(const SceneObject& original, Transform* parent) {
    if (parent && parent->Owner().IsDestroyed())
        throw Base::Error("object is being destroyed: " + parent->Owner().Name());
    SceneObject* copy = TreeCopy::Of(original).release();
    copy->Enter(parent, nullptr);
    // A rectangle takes its size and place from the new parent before anything wakes.
    copy->GetTransform().OnParentSet();
    copy->RefreshActive();
    return *copy;
}

void Template::InstantiateInto(Scene& scene) const {
    std::vector<Ref<SceneObject>> made;
    for (auto& copy : TreeCopy::Of(_roots)) {
        made.emplace_back(copy.get());
        copy.release()->Enter(nullptr, &scene);
    }
    // Waking one root may destroy another, so the roots are watched through Ref and skipped when
    // gone.
    for (const Ref<SceneObject>& root : made)
        if (root) root->RefreshActive();
}

} // namespace Quillmont::Platform
