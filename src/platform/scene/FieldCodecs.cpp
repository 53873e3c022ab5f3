#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {

CloneMap::~CloneMap() {
    for (const std::uint32_t slot : _slots) RefTable::_slots[slot].copy = nullptr;
}

void CloneMap::Add(const Referable& original, Referable& copy) {
    RefTable::_slots[original._slot].copy = &copy;
    _slots.push_back(original._slot);
}

Referable* CloneMap::Find(const Referable& original) { return RefTable::At(original._slot).copy; }

void TemplateReader::Fail(const std::string& text) { throw Base::Error(Place() + ": " + text); }

namespace FieldReaders {

double Number(const Base::Json& json, TemplateReader& reader) {
    if (!json.IsNumber()) reader.Fail("a number is expected");
    return json.AsDouble();
}

std::int64_t Whole(const Base::Json& json, TemplateReader& reader) {
    if (json.Kind() != Base::Json::EKind::Int) reader.Fail("a whole number is expected");
    return json.AsInt();
}

bool Bool(const Base::Json& json, TemplateReader& reader) {
    if (json.Kind() != Base::Json::EKind::Bool) reader.Fail("true or false is expected");
    return json.AsBool();
}

const std::string& Text(const Base::Json& json, TemplateReader& reader) {
    if (!json.IsText()) reader.Fail("a text is expected");
    return json.AsText();
}

Vec2 Two(const Base::Json& json, TemplateReader& reader) {
    if (json.Items().size() != 2) reader.Fail("two numbers are expected");
    return {static_cast<float>(Number(json[0], reader)), static_cast<float>(Number(json[1], reader))};
}

Vec3 Three(const Base::Json& json, TemplateReader& reader) {
    if (json.Items().size() == 2) return Two(json, reader);
    if (json.Items().size() != 3) reader.Fail("two or three numbers are expected");
    return {static_cast<float>(Number(json[0], reader)), static_cast<float>(Number(json[1], reader)),
            static_cast<float>(Number(json[2], reader))};
}

std::array<float, 4> Four(const Base::Json& json, TemplateReader& reader) {
    if (json.Items().size() != 4) reader.Fail("four numbers are expected");
    const auto part = [&](std::size_t index) { return static_cast<float>(Number(json[index], reader)); };
    return {part(0), part(1), part(2), part(3)};
}

Color Paint(const Base::Json& json, TemplateReader& reader) {
    const std::optional<Color> color = ParseHexColor(Text(json, reader));
    if (!color) reader.Fail("a colour like \"#rrggbb\" or \"#rrggbbaa\" is expected");
    return *color;
}

EventArg Arg(const Base::Json& json, TemplateReader& reader) {
    switch (json.Kind()) {
    case Base::Json::EKind::Null:
        return {};
    case Base::Json::EKind::Int:
        return static_cast<int>(json.AsInt());
    case Base::Json::EKind::Double:
        return static_cast<float>(json.AsDouble());
    case Base::Json::EKind::Text:
        return json.AsText();
    default:
        reader.Fail("a number or a text is expected");
    }
}

SceneObject* Object(const Base::Json& json, TemplateReader& reader) {
    return json.IsNull() ? nullptr : reader.Object(Text(json, reader));
}

Component* PartOf(SceneObject& object, const ComponentType& type, TemplateReader& reader) {
    if (object.GetTransform().Type().Is(type)) return &object.GetTransform();
    for (const auto& component : object.Components())
        if (component->Type().Is(type)) return component.get();
    reader.Fail("there is no " + type.Name() + " on \"" + object.Name() + "\"");
}

} // namespace FieldReaders

void BoundCall::operator()() const {
    if (Component* component = _component.TryGet()) (*_operation)(*component, _arg);
}

void FieldCodec<BoundCall>::Read(BoundCall& to, const Base::Json& json, TemplateReader& reader) {
    const std::string& call = FieldReaders::Text(json["call"], reader);
    SceneObject* object = reader.Object(json["node"].AsText());
    to._arg = FieldReaders::Arg(json["arg"], reader);
    for (const auto& component : object->Components()) {
        to._operation = component->Type().FindOperation(call);
        if (!to._operation) continue;
        to._component = component.get();
        return;
    }
    reader.Fail("no component of \"" + object->Name() + "\" has the operation \"" + call + "\"");
}

} // namespace Quillmont::Platform
