#pragma once
#include "platform/scene/Template.h"

namespace Quillmont::Platform {

/// Builds the prototype of a template from its text: first the tree, then the fields, whose references may point
/// anywhere in it.
class TemplateBuilder final : public TemplateReader {
public:
    TemplateBuilder(Template& made, IAssetSource& assets) : _made(made), _assets(assets) {}
    void Build(const Base::Json& text);

    SceneObject* Object(std::string_view path) override;
    std::shared_ptr<Asset> FindAsset(EAssetKind kind, std::string_view name) override;

private:
    struct PendingFields {
        SceneObject* object;
        Component* component;
        std::string title;
        const Base::Json* fields;
    };

    std::string Place() const override;
    std::unique_ptr<SceneObject> MakeNode(const Base::Json& node, const std::string& base, bool isBelowUi);
    void Apply(const Base::Json& node, SceneObject& object);
    void ApplyKey(const std::string& key, const Base::Json& value, SceneObject& object);
    void ApplyRect(const Base::Json& rect, SceneObject& object);
    void ApplyAnchors(const Base::Json& anchors, UiRect& rect);
    void ApplyComponents(const Base::Json& components, SceneObject& object);
    void ApplyChildren(const Base::Json& children, SceneObject& object);
    void ReadFields(const PendingFields& pending);
    static Component* FindNth(const SceneObject& object, const ComponentType& type, int number);

    Template& _made;
    IAssetSource& _assets;
    std::vector<PendingFields> _pending;
    const SceneObject* _node = nullptr; ///< what is being read, for error texts and relative paths
    std::string _component, _field;
};

} // namespace Quillmont::Platform
