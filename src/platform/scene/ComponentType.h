#pragma once
#include "base/Callback.h"
#include "base/Json.h"
#include "platform/scene/Ref.h"
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

namespace Quillmont::Platform {

class Component;
class SceneObject;
class TemplateReader; ///< resolves paths, assets and texts while a template is built; see Template.h

/// Where copies go while a tree is cloned: what pointed into the original points into the copy.
class CloneMap {
public:
    CloneMap() = default;
    CloneMap(const CloneMap&) = delete;
    CloneMap& operator=(const CloneMap&) = delete;
    ~CloneMap();
    void Add(const Referable& original, Referable& copy);
    /// The reference itself when it points elsewhere.
    template<class T>
    Ref<T> operator()(const Ref<T>& original) const {
        const T* target = original.TryGet();
        Referable* copy = target ? Find(*target) : nullptr;
        return copy ? Ref<T>(static_cast<T*>(copy)) : original;
    }

private:
    static Referable* Find(const Referable& original);
    std::vector<std::uint32_t> _slots;
};

/// How one type of field is read from a template, and how what was copied into a clone is made to point into it:
///
///     static void Read(T& field, const Base::Json& json, TemplateReader& reader);
///     static void Redirect(T& copied, const CloneMap& map);
///
/// Plain values, enumerations, texts, vectors, colours, assets, references, bound calls, records and lists of all these
/// are there; include FieldCodecs.h where fields are declared, and specialise it for more types.
template<class T>
struct FieldCodec;

/// What a clip event or a UI event may hand to an operation named in a template.
using EventArg = std::variant<std::monostate, int, float, std::string>;

/// One declaration per component class: loads templates, clones, names the class in logs, lists the operations that
/// clips, signals and buttons may call by name.
class ComponentType {
public:
    struct Field {
        std::string name;
        std::function<void(Component&, const Base::Json&, TemplateReader&)> read;
        std::function<void(const Component& from, Component& to, const CloneMap&)> clone;
    };
    using Operation = std::function<void(Component&, const EventArg&)>;

    const std::string& Name() const { return _name; }
    const ComponentType* Parent() const { return _parent; }
    bool Is(const ComponentType& other) const;
    std::unique_ptr<Component> Create() const; ///< throws for an abstract class
    /// Own fields and those of the parents.
    const Field* FindField(std::string_view name) const;
    const Operation* FindOperation(std::string_view name) const;
    const std::vector<Field>& Fields() const { return _fields; }

    template<class C>
    class Declaration;

    /// Used by DECLARE_COMPONENT.
    template<class C, class Parent>
    static ComponentType Make(const char* name, void (*declare)(Declaration<C>&));

private:
    std::string _name;
    const ComponentType* _parent = nullptr;
    std::function<std::unique_ptr<Component>()> _create;
    std::vector<Field> _fields;
    std::vector<std::pair<std::string, Operation>> _operations;
};

/// Written in the .cpp file of the component:
///
///     DECLARE_COMPONENT(Button, Graphic) {
///         type.Field("target", &Button::_target).Field("interactable", &Button::_interactable);
///         type.Operation("Press", &Button::Press);
///     }
template<class C>
class ComponentType::Declaration {
public:
    explicit Declaration(ComponentType& type) : _type(type) {}

    template<class T, class Owner>
    Declaration& Field(std::string name, T Owner::*member) {
        _type._fields.push_back({std::move(name),
                                 [member](Component& to, const Base::Json& json, TemplateReader& reader) {
                                     FieldCodec<T>::Read(static_cast<C&>(to).*member, json, reader);
                                 },
                                 [member](const Component& from, Component& to, const CloneMap& map) {
                                     static_cast<C&>(to).*member = static_cast<const C&>(from).*member;
                                     FieldCodec<T>::Redirect(static_cast<C&>(to).*member, map);
                                 }});
        return *this;
    }

    template<class Owner>
    Declaration& Operation(std::string name, void (Owner::*operation)()) {
        return Add(std::move(name), [operation](C& c, const EventArg&) { (c.*operation)(); });
    }
    template<class Owner>
    Declaration& Operation(std::string name, void (Owner::*operation)(int)) {
        return Add(std::move(name), [operation](C& c, const EventArg& arg) {
            const int* value = std::get_if<int>(&arg);
            (c.*operation)(value ? *value : 0);
        });
    }
    template<class Owner>
    Declaration& Operation(std::string name, void (Owner::*operation)(const std::string&)) {
        return Add(std::move(name), [operation](C& c, const EventArg& arg) {
            static const std::string NONE;
            const std::string* value = std::get_if<std::string>(&arg);
            (c.*operation)(value ? *value : NONE);
        });
    }

private:
    template<class F>
    Declaration& Add(std::string name, F call) {
        _type._operations.emplace_back(std::move(name),
                                       [call](Component& c, const EventArg& arg) { call(static_cast<C&>(c), arg); });
        return *this;
    }
    ComponentType& _type;
};

/// All component classes that templates may name. One explicit list per floor fills it at start: `Platform`,
/// `Ui` and the game each have one `RegisterComponents`.
class ComponentTypes {
public:
    static void Add(const ComponentType& type);
    static const ComponentType* Find(std::string_view name);
    static const std::vector<const ComponentType*>& All();
};

template<class C, class Parent>
ComponentType ComponentType::Make(const char* name, void (*declare)(Declaration<C>&)) {
    ComponentType type;
    type._name = name;
    if constexpr (!std::is_same_v<C, Parent>) type._parent = &Parent::StaticType();
    if constexpr (!std::is_abstract_v<C> && std::is_default_constructible_v<C>)
        type._create = [] { return std::unique_ptr<Component>(std::make_unique<C>()); };
    Declaration<C> declaration(type);
    declare(declaration);
    return type;
}

} // namespace Quillmont::Platform

/// First thing in the class body of a component.
#define COMPONENT(Class)                                                                                               \
public:                                                                                                                \
    static const ::Quillmont::Platform::ComponentType& StaticType();                                                   \
    const ::Quillmont::Platform::ComponentType& Type() const override { return StaticType(); }                         \
                                                                                                                       \
private:                                                                                                               \
    static void DeclareFields(::Quillmont::Platform::ComponentType::Declaration<Class>& type);

/// In the .cpp file, followed by the body that declares fields and operations. Parent is a component class; use
/// `Component` when there is none.
#define DECLARE_COMPONENT(Class, Parent)                                                                               \
    const ::Quillmont::Platform::ComponentType& Class::StaticType() {                                                  \
        static const auto type =                                                                                       \
            ::Quillmont::Platform::ComponentType::Make<Class, Parent>(#Class, &Class::DeclareFields);                  \
        return type;                                                                                                   \
    }                                                                                                                  \
    void Class::DeclareFields([[maybe_unused]] ::Quillmont::Platform::ComponentType::Declaration<Class>& type)
