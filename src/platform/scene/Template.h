#pragma once
#include "platform/assets/Asset.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Platform {

/// A tree of objects, ready to be cloned. It is built once from its text into objects that never wake; cloning copies
/// plain data, parses nothing and looks nothing up. docs/templates.md describes the text.
class Template final : public Asset {
public:
    static constexpr EAssetKind KIND = EAssetKind::Template;

    /// Throws with the node's path and the field for everything that is wrong with the text.
    static std::shared_ptr<Template> Parse(const std::string& name, const Base::Json& text, IAssetSource& assets);
    ~Template() override;

    /// The copy bears the template's name and keeps its local values below `parent`. One stored switched off stays
    /// unwoken.
    SceneObject& Instantiate(Transform* parent = nullptr) const;
    template<class C>
    C& Instantiate(Transform* parent = nullptr) const {
        Prototype().Get<C>(); // throws before anything is made
        return Instantiate(parent).template Get<C>();
    }
    /// Its roots as those of a scene; all are there before the first one wakes.
    void InstantiateInto(Scene& scene) const;

    const SceneObject& Prototype() const { return *_roots.front(); }

    /// A copy of any live object, as a template would make one.
    static SceneObject& Clone(const SceneObject& original, Transform* parent);

private:
    friend class TemplateBuilder;
    using Asset::Asset;
    std::vector<std::unique_ptr<SceneObject>> _roots;
};

/// What the codecs of fields may ask while a template is built.
class TemplateReader {
public:
    virtual ~TemplateReader() = default;
    /// A path is relative to the node that holds the field: "", "Content/Title", "../Lock"; "/Name" starts at the root.
    virtual SceneObject* Object(std::string_view path) = 0;
    /// By kind and name; throws when it does not exist.
    virtual std::shared_ptr<Asset> FindAsset(EAssetKind kind, std::string_view name) = 0;
    /// Throws with the place of the field.
    [[noreturn]] void Fail(const std::string& text);

protected:
    virtual std::string Place() const = 0; ///< template, node, component and field
};

} // namespace Quillmont::Platform
