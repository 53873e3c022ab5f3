#include "platform/scene/ComponentType.h"
#include "platform/RegisterComponents.h"
#include "platform/scene/Component.h"

namespace Quillmont::Platform {
namespace {

struct Registry {
    std::vector<const ComponentType*> all;
    std::unordered_map<std::string_view, const ComponentType*> byName;
    bool hasOwn = false;
};

Registry& Shared() {
    static Registry registry;
    if (!registry.hasOwn) {
        registry.hasOwn = true;
        RegisterComponents();
    }
    return registry;
}

} // namespace

bool ComponentType::Is(const ComponentType& other) const {
    for (const ComponentType* at = this; at; at = at->_parent)
        if (at == &other) return true;
    return false;
}

std::unique_ptr<Component> ComponentType::Create() const {
    if (!_create) throw Base::Error("component class cannot be created: " + _name);
    return _create();
}

const ComponentType::Field* ComponentType::FindField(std::string_view name) const {
    for (const ComponentType* at = this; at; at = at->_parent)
        for (const Field& field : at->_fields)
            if (field.name == name) return &field;
    return nullptr;
}

const ComponentType::Operation* ComponentType::FindOperation(std::string_view name) const {
    for (const ComponentType* at = this; at; at = at->_parent)
        for (const auto& [own, operation] : at->_operations)
            if (own == name) return &operation;
    return nullptr;
}

void ComponentTypes::Add(const ComponentType& type) {
    Registry& registry = Shared();
    const auto [found, isNew] = registry.byName.emplace(type.Name(), &type);
    if (isNew) registry.all.push_back(&type);
    else if (found->second != &type) throw Base::Error("two component classes are named " + type.Name());
}

const ComponentType* ComponentTypes::Find(std::string_view name) {
    const auto& byName = Shared().byName;
    const auto found = byName.find(name);
    return found == byName.end() ? nullptr : found->second;
}

const std::vector<const ComponentType*>& ComponentTypes::All() { return Shared().all; }

} // namespace Quillmont::Platform
