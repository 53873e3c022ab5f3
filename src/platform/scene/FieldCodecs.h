#pragma once
#include "platform/assets/Asset.h"
#include "platform/math/Color.h"
#include "platform/math/Vector.h"
#include "platform/scene/EnumNames.h"
#include "platform/scene/Template.h"
#include <array>
#include <optional>

namespace Quillmont::Platform {

/// Fields without references: nothing to do after a copy.
template<class T>
struct PlainCodec {
    static void Redirect(T&, const CloneMap&) {}
};

/// The readers that need no template; each fails with what it expected.
namespace FieldReaders {
double Number(const Base::Json& json, TemplateReader& reader);
std::int64_t Whole(const Base::Json& json, TemplateReader& reader);
bool Bool(const Base::Json& json, TemplateReader& reader);
const std::string& Text(const Base::Json& json, TemplateReader& reader);
Vec2 Two(const Base::Json& json, TemplateReader& reader);
Vec3 Three(const Base::Json& json, TemplateReader& reader);
std::array<float, 4> Four(const Base::Json& json, TemplateReader& reader);
Color Paint(const Base::Json& json, TemplateReader& reader);
EventArg Arg(const Base::Json& json, TemplateReader& reader);
/// Null when the field is empty.
SceneObject* Object(const Base::Json& json, TemplateReader& reader);
Component* PartOf(SceneObject& object, const ComponentType& type, TemplateReader& reader);
} // namespace FieldReaders

template<>
struct FieldCodec<bool> : PlainCodec<bool> {
    static void Read(bool& to, const Base::Json& json, TemplateReader& r) { to = FieldReaders::Bool(json, r); }
};

template<std::integral T>
struct FieldCodec<T> : PlainCodec<T> {
    static void Read(T& to, const Base::Json& json, TemplateReader& r) {
        const std::int64_t value = FieldReaders::Whole(json, r);
        to = static_cast<T>(value);
        if (static_cast<std::int64_t>(to) != value) r.Fail("number is out of range");
    }
};

template<std::floating_point T>
struct FieldCodec<T> : PlainCodec<T> {
    static void Read(T& to, const Base::Json& json, TemplateReader& r) {
        to = static_cast<T>(FieldReaders::Number(json, r));
    }
};

template<>
struct FieldCodec<std::string> : PlainCodec<std::string> {
    static void Read(std::string& to, const Base::Json& json, TemplateReader& r) { to = FieldReaders::Text(json, r); }
};

template<>
struct FieldCodec<Vec2> : PlainCodec<Vec2> {
    static void Read(Vec2& to, const Base::Json& json, TemplateReader& r) { to = FieldReaders::Two(json, r); }
};

template<>
struct FieldCodec<Vec3> : PlainCodec<Vec3> {
    static void Read(Vec3& to, const Base::Json& json, TemplateReader& r) { to = FieldReaders::Three(json, r); }
};

/// [x, y, width, height].
template<>
struct FieldCodec<Rect> : PlainCodec<Rect> {
    static void Read(Rect& to, const Base::Json& json, TemplateReader& r) {
        const auto [x, y, width, height] = FieldReaders::Four(json, r);
        to = {x, y, width, height};
    }
};

template<>
struct FieldCodec<Color> : PlainCodec<Color> {
    static void Read(Color& to, const Base::Json& json, TemplateReader& r) { to = FieldReaders::Paint(json, r); }
};

/// By name, without the case.
template<class T>
requires std::is_enum_v<T>
struct FieldCodec<T> : PlainCodec<T> {
    static void Read(T& to, const Base::Json& json, TemplateReader& r) {
        const std::string& name = FieldReaders::Text(json, r);
        const std::optional<T> found = FindEnum<T>(name);
        if (!found) r.Fail("unknown value \"" + name + "\"");
        to = *found;
    }
};

/// An asset by name; an empty text is none.
template<class A>
requires std::is_base_of_v<Asset, A>
struct FieldCodec<std::shared_ptr<A>> : PlainCodec<std::shared_ptr<A>> {
    static void Read(std::shared_ptr<A>& to, const Base::Json& json, TemplateReader& r) {
        const std::string& name = FieldReaders::Text(json, r);
        using Kind = std::remove_const_t<A>;
        to = name.empty() ? nullptr : std::static_pointer_cast<Kind>(r.FindAsset(Kind::KIND, name));
    }
};

template<>
struct FieldCodec<Ref<SceneObject>> {
    static void Read(Ref<SceneObject>& to, const Base::Json& json, TemplateReader& r) {
        to = FieldReaders::Object(json, r);
    }
    static void Redirect(Ref<SceneObject>& copied, const CloneMap& map) { copied = map(copied); }
};

template<std::derived_from<Component> C>
struct FieldCodec<Ref<C>> {
    static void Read(Ref<C>& to, const Base::Json& json, TemplateReader& r) {
        SceneObject* object = FieldReaders::Object(json, r);
        to = object ? static_cast<C*>(FieldReaders::PartOf(*object, C::StaticType(), r)) : nullptr;
    }
    static void Redirect(Ref<C>& copied, const CloneMap& map) { copied = map(copied); }
};

/// Null is nothing.
template<class T>
struct FieldCodec<std::optional<T>> {
    static void Read(std::optional<T>& to, const Base::Json& json, TemplateReader& r) {
        if (json.IsNull()) to.reset();
        else FieldCodec<T>::Read(to.emplace(), json, r);
    }
    static void Redirect(std::optional<T>& copied, const CloneMap& map) {
        if (copied) FieldCodec<T>::Redirect(*copied, map);
    }
};

template<class T>
struct FieldCodec<std::vector<T>> {
    static void Read(std::vector<T>& to, const Base::Json& json, TemplateReader& r) {
        if (!json.IsArray()) r.Fail("a list is expected");
        to.clear();
        to.reserve(json.Items().size());
        for (const Base::Json& item : json.Items()) FieldCodec<T>::Read(to.emplace_back(), item, r);
    }
    static void Redirect(std::vector<T>& copied, const CloneMap& map) {
        for (T& item : copied) FieldCodec<T>::Redirect(item, map);
    }
};

/// Walks the fields of a record that stands inside a component:
///
///     struct Row {
///         Ref<Label> label;
///         int count = 0;
///         void Fields(RecordFields& f) { f("label", label)("count", count); }
///     };
class RecordFields {
public:
    RecordFields(const Base::Json& json, TemplateReader& reader) : _json(&json), _reader(&reader) {}
    explicit RecordFields(const CloneMap& map) : _map(&map) {}

    template<class T>
    RecordFields& operator()(std::string_view name, T& field) {
        if (_map) FieldCodec<T>::Redirect(field, *_map);
        else if (const Base::Json* json = _json->Find(name)) {
            ++_found;
            FieldCodec<T>::Read(field, *json, *_reader);
        }
        return *this;
    }
    bool MetAll() const { return _found == _json->Members().size(); }

private:
    const Base::Json* _json = nullptr;
    TemplateReader* _reader = nullptr;
    const CloneMap* _map = nullptr;
    std::size_t _found = 0;
};

template<class T>
requires requires(T& record, RecordFields& fields) { record.Fields(fields); }
struct FieldCodec<T> {
    static void Read(T& to, const Base::Json& json, TemplateReader& r) {
        if (!json.IsObject()) r.Fail("a record is expected");
        RecordFields fields(json, r);
        to.Fields(fields);
        if (!fields.MetAll()) r.Fail("unknown field in a record: " + json.Write());
    }
    static void Redirect(T& copied, const CloneMap& map) {
        RecordFields fields(map);
        copied.Fields(fields);
    }
};

/// An operation of a component, bound in a template: {"node": "path", "call": "Operation", "arg": 1}.
class BoundCall {
public:
    /// Does nothing once the component is gone.
    void operator()() const;

private:
    friend struct FieldCodec<BoundCall>;
    Ref<Component> _component;
    const ComponentType::Operation* _operation = nullptr;
    EventArg _arg;
};

template<>
struct FieldCodec<BoundCall> {
    static void Read(BoundCall& to, const Base::Json& json, TemplateReader& reader);
    static void Redirect(BoundCall& copied, const CloneMap& map) { copied._component = map(copied._component); }
};

} // namespace Quillmont::Platform
