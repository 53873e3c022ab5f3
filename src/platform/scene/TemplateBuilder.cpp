/*
 * Turns the text of a template or scene into a tree of objects. Build makes or copies each node
 * and applies its keys from the root down, creating components on the way but only queueing their
 * fields; once the tree stands, the queue is worked off. _node, _component and _field follow the
 * reading: Place puts them into error texts and Object resolves relative paths from _node, so they
 * have to be set before a reader or Fail is called. The first error ends the build by an
 * exception.
 */
#include "platform/scene/TemplateBuilder.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/TreeCopy.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

struct AnchorWord {
    std::string_view word;
    Vec2 min, max;
};
// y counts upwards, so the top is 1. Equal min and max tie the rectangle to a point; where they
// differ, that axis stretches with the parent: "top-stretch" runs from (0, 1) to (1, 1), the full
// width along the upper edge. "center-stretch" spans the width at half height, "stretch-center"
// the height at half width.
constexpr AnchorWord ANCHOR_WORDS[] = {
    {"center", {0.5f, 0.5f}, {0.5f, 0.5f}},
    {"stretch", {0, 0}, {1, 1}},
    {"top", {0.5f, 1}, {0.5f, 1}},
    {"bottom", {0.5f, 0}, {0.5f, 0}},
    {"left", {0, 0.5f}, {0, 0.5f}},
    {"right", {1, 0.5f}, {1, 0.5f}},
    {"top-left", {0, 1}, {0, 1}},
    {"top-right", {1, 1}, {1, 1}},
    {"bottom-left", {0, 0}, {0, 0}},
    {"bottom-right", {1, 0}, {1, 0}},
    {"top-stretch", {0, 1}, {1, 1}},
    {"bottom-stretch", {0, 0}, {1, 0}},
    {"left-stretch", {0, 0}, {0, 1}},
    {"right-stretch", {1, 0}, {1, 1}},
    {"center-stretch", {0, 0.5f}, {1, 0.5f}},
    {"stretch-center", {0.5f, 0}, {0.5f, 1}},
};

std::string PathOf(const SceneObject& object) {
    const Transform* parent = object.GetTransform().Parent();
    return parent ? PathOf(parent->Owner()) + "/" + object.Name() : object.Name();
}

} // namespace

void TemplateBuilder::Build(const Base::Json& text) {
    if (!text.IsObject()) Fail("a template is an object of keys");
    if (const Base::Json* roots = text.Find("roots")) {
        for (const Base::Json& node : roots->Items()) {
            _made._roots.push_back(MakeNode(node, node["template"].AsText(), false));
            Apply(node, *_made._roots.back());
        }
    } else {
        _made._roots.push_back(MakeNode(text, text["extends"].AsText(), false));
        // The title replaces a name that MakeNode took from the text or from the base.
        _made._roots.front()->SetName(std::string(TitleOf(_made.Name())));
        Apply(text, *_made._roots.front());
    }
    if (_made._roots.empty()) Fail("a scene needs a root");
    for (const PendingFields& pending : _pending) ReadFields(pending);
}

// A node without a base becomes a UI object when its parent is one or when it has a "rect". With a
// base, the copied prototype decides the kind, and its name stays unless the node gives another.
std::unique_ptr<SceneObject> TemplateBuilder::MakeNode(const Base::Json& node, const std::string& base,
                                                       bool isBelowUi) {
    std::unique_ptr<SceneObject> made;
    if (base.empty()) {
        const bool isUi = isBelowUi || node.Has("rect");
        made.reset(new SceneObject("", isUi ? SceneObject::EKind::Ui : SceneObject::EKind::Plain));
    } else {
        made =
            TreeCopy::Of(std::static_pointer_cast<const Template>(FindAsset(EAssetKind::Template, base))->Prototype());
    }
    if (const Base::Json* name = node.Find("name")) made->SetName(FieldReaders::Text(*name, *this));
    return made;
}

void TemplateBuilder::Apply(const Base::Json& node, SceneObject& object) {
    for (const auto& [key, value] : node.Members()) {
        // Set again for each key, because applying "children" or "components" leaves these on a
        // child or on the last component.
        _node = &object;
        _component.clear();
        _field = key;
        ApplyKey(key, value, object);
    }
}

void TemplateBuilder::ApplyKey(const std::string& key, const Base::Json& value, SceneObject& object) {
    Transform& transform = object.GetTransform();
    if (key == "name" || key == "extends" || key == "template") return;
    if (key == "rect") ApplyRect(value, object);
    else if (key == "position") transform.SetLocalPosition(FieldReaders::Three(value, *this));
    else if (key == "angles")
        transform.SetLocalAngles(value.IsNumber() ? Vec3(0, 0, static_cast<float>(value.AsDouble()))
                                                  : FieldReaders::Three(value, *this));
    else if (key == "scale") {
        const float all = static_cast<float>(value.AsDouble());
        Vec3 scale = value.IsNumber() ? Vec3(all, all, all) : FieldReaders::Three(value, *this);
        // Two numbers mean a flat scale: 2 gives (2, 2, 2), but [2, 3] gives (2, 3, 1).
        if (value.Items().size() == 2) scale.z = 1;
        transform.SetLocalScale(scale);
    } else if (key == "active") object._active = FieldReaders::Bool(value, *this);
    else if (key == "layer") object.SetRenderLayer(static_cast<int>(FieldReaders::Whole(value, *this)));
    else if (key == "components") ApplyComponents(value, object);
    else if (key == "children") ApplyChildren(value, object);
    else Fail("unknown key");
}

void TemplateBuilder::ApplyRect(const Base::Json& rect, SceneObject& object) {
    if (!object.TryRect()) Fail("the node is no UI node");
    UiRect& to = object.GetRect();
    for (const auto& [key, value] : rect.Members()) {
        _field = "rect." + key;
        if (key == "pivot") to.SetPivot(FieldReaders::Two(value, *this));
        else if (key == "anchors") {
            ApplyAnchors(value, to);
            // An explicit size or explicit offsets settle the size delta after the loop, so no
            // default is needed.
            if (rect.Has("size") || rect.Has("offsets")) continue;
            const Vec2 area = to.AnchorMax() - to.AnchorMin(); // a stretched side fills its area unless told otherwise
            // With "top-stretch" the area is (1, 0): the width's delta becomes 0, while the height
            // keeps its present delta, which is 100 in a new rectangle.
            to.SetSizeDelta({area.x == 0 ? to.SizeDelta().x : 0, area.y == 0 ? to.SizeDelta().y : 0});
        } else if (key != "position" && key != "size" && key != "offsets") Fail("unknown key");
    }
    // These depend on pivot and anchors, so they come after them whatever their order in the text.
    _field = "rect";
    if (const Base::Json* size = rect.Find("size")) to.SetSizeDelta(FieldReaders::Two(*size, *this));
    if (const Base::Json* position = rect.Find("position")) to.SetAnchoredPosition(FieldReaders::Two(*position, *this));
    // Offsets come last and fix both size delta and position, so they win over "size" and
    // "position". They are insets from the anchors, hence the minus signs: [10, 20, 30, 40] with
    // "stretch" in a parent of 200 x 100 leaves 160 x 40.
    if (const Base::Json* offsets = rect.Find("offsets")) {
        const auto [left, bottom, right, top] = FieldReaders::Four(*offsets, *this);
        to.SetOffsetMin({left, bottom});
        to.SetOffsetMax({-right, -top});
    }
}

void TemplateBuilder::ApplyAnchors(const Base::Json& anchors, UiRect& rect) {
    if (!anchors.IsText()) {
        const auto [minX, minY, maxX, maxY] = FieldReaders::Four(anchors, *this);
        return rect.SetAnchors({minX, minY}, {maxX, maxY});
    }
    const auto found = std::ranges::find(ANCHOR_WORDS, anchors.AsText(), &AnchorWord::word);
    if (found == std::end(ANCHOR_WORDS)) Fail("unknown anchors \"" + anchors.AsText() + "\"");
    rect.SetAnchors(found->min, found->max);
}

void TemplateBuilder::ApplyComponents(const Base::Json& components, SceneObject& object) {
    for (const auto& [title, fields] : components.Members()) {
        _component = title;
        _field.clear();
        const std::size_t mark = title.find('#');
        // Without a "#", mark is npos and substr takes the whole title.
        const ComponentType* type = ComponentTypes::Find(std::string_view(title).substr(0, mark));
        if (!type) Fail("there is no such component class");
        // A missing number means the first component of the class; text that is no number becomes
        // 0 and is refused below.
        const int number = mark == std::string::npos ? 1 : Base::ParseInt(title.substr(mark + 1)).value_or(0);
        if (number < 1) Fail("a number from 1 on is expected after \"#\"");
        Component* component = FindNth(object, *type, number);
        // An inherited component is found and only changed. "#2" on an object that has one of the
        // class attaches a second.
        if (!component) component = &object.Attach(type->Create());
        // Only a pointer to the fields is queued, so the text has to stay alive until Build has
        // read them.
        _pending.push_back({&object, component, title, &fields});
    }
}

// The number is counted down on exact matches of the type only, as && skips the decrement for
// others: with 2, the first match leaves 1 and the second reaches 0 and is returned.
Component* TemplateBuilder::FindNth(const SceneObject& object, const ComponentType& type, int number) {
    for (const auto& component : object.Components())
        if (&component->Type() == &type && --number == 0) return component.get();
    return nullptr;
}

void TemplateBuilder::ApplyChildren(const Base::Json& children, SceneObject& object) {
    for (const Base::Json& node : children.Items()) {
        // The previous child's Apply moved these on; errors found before this child exists are
        // reported at its parent.
        _node = &object;
        _component.clear();
        _field = "children";
        const std::string& base = node["template"].AsText();
        const std::string& name = node["name"].AsText();
        if (name.empty() && base.empty()) Fail("a child needs a name");
        // A name that is already there, inherited from the base or made earlier in this text,
        // means changing that child. A node with only a template always adds a new one, under the
        // prototype's name.
        SceneObject* child = name.empty() ? nullptr : object.FindChild(name);
        if (node["remove"].AsBool()) {
            if (!child) Fail("there is no child \"" + name + "\" to remove");
            // The child is unlinked from its parent before it is deleted, so no pointer to it
            // stays among the siblings.
            child->Leave();
            delete child;
            continue;
        }
        if (child && !base.empty()) Fail("there is a child \"" + name + "\" already");
        if (!child) {
            child = MakeNode(node, base, object.TryRect() != nullptr).release();
            child->Enter(&object.GetTransform(), nullptr);
            // The rectangle is arranged in its parent before its own keys are applied, since
            // anchors and sizes are worked out from the parent's rectangle.
            child->GetTransform().OnParentSet();
        }
        Apply(node, *child);
    }
}

void TemplateBuilder::ReadFields(const PendingFields& pending) {
    // References in the fields are relative to this object, so _node must be back on it.
    _node = pending.object;
    _component = pending.title;
    for (const auto& [name, value] : pending.fields->Members()) {
        _field = name;
        if (name == "enabled") {
            // Written straight to the member: the object is a prototype under construction, with
            // nothing to call back.
            pending.component->_enabled = FieldReaders::Bool(value, *this);
            continue;
        }
        const ComponentType::Field* field = pending.component->Type().FindField(name);
        if (!field) Fail("there is no such field");
        field->read(*pending.component, value, *this);
    }
}

// Climbs or jumps to a starting node first, then leaves the rest of the path to FindChild. An
// empty rest means the starting node itself.
SceneObject* TemplateBuilder::Object(std::string_view path) {
    const std::string_view whole = path;
    const Transform* at = &_node->GetTransform();
    if (path.starts_with('/')) {
        path.remove_prefix(1);
        if (_made._roots.size() > 1) { // of a scene: the first name is that of a root
            const std::string_view name = path.substr(0, path.find('/'));
            const auto root = std::find_if(_made._roots.begin(), _made._roots.end(),
                                           [name](const auto& r) { return r->Name() == name; });
            if (root == _made._roots.end()) Fail("there is no node \"" + std::string(whole) + "\"");
            at = &(*root)->GetTransform();
            // "/Lock/Icon" leaves "Icon" to be looked up below the root "Lock". "/Lock" has no
            // second slash, so the cut is limited to its length and the root itself is found. With
            // a single root, the path starts below it instead.
            path.remove_prefix(std::min(path.size(), name.size() + 1));
        } else {
            while (at->Parent()) at = at->Parent();
        }
    }
    while (at && path.starts_with("..")) {
        at = at->Parent();
        // Takes off ".." with its slash; a final ".." has only two characters left. "../../Lock"
        // climbs twice and leaves "Lock". Climbing above the root makes at null, which ends in the
        // error below.
        path.remove_prefix(std::min<std::size_t>(path.size(), 3));
    }
    SceneObject* found = !at ? nullptr : path.empty() ? &at->Owner() : at->Owner().FindChild(path);
    if (!found) Fail("there is no node \"" + std::string(whole) + "\"");
    return found;
}

std::shared_ptr<Asset> TemplateBuilder::FindAsset(EAssetKind kind, std::string_view name) {
    if (auto found = _assets.Find(kind, name)) return found;
    Fail("there is no " + std::string(NameOf(kind)) + " named \"" + std::string(name) + "\"");
}

// Parts that are not set are left out. A field follows its component after a dot, as in
// "Title#2.text", and otherwise stands alone after a comma, as in ", rect.size".
std::string TemplateBuilder::Place() const {
    std::string place = "template " + _made.Name();
    if (_node) place += ", node " + PathOf(*_node);
    if (!_component.empty()) place += ", " + _component;
    if (!_field.empty()) place += (_component.empty() ? ", " : ".") + _field;
    return place;
}

} // namespace Quillmont::Platform
