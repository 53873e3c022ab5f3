/*
 * Stores shader properties as a list of names and values, and builds materials from it. Lookups go
 * through Find, and the typed getters fall back to a default when the name or the kind does not
 * match. Parse checks names against the defaults of the shader, so a misspelt property fails on
 * loading.
 */
#include "platform/draw/Material.h"
#include "base/Error.h"
#include "platform/draw/Shaders.h"

namespace Quillmont::Platform {

// Searches from the front. The pointer leads into the list, so adding or removing a value can
// invalidate it.
const MaterialValues::Value* MaterialValues::Find(std::string_view property) const {
    for (const auto& [name, value] : _values)
        if (name == property) return &value;
    return nullptr;
}

void MaterialValues::Set(std::string_view property, Value value) {
    // The cast is sound because this method is not const, so neither is the list. A new value may
    // be of another kind than the old one.
    if (const Value* old = Find(property)) const_cast<Value&>(*old) = std::move(value);
    else _values.emplace_back(property, std::move(value));
}

void MaterialValues::Remove(std::string_view property) {
    std::erase_if(_values, [property](const auto& entry) { return entry.first == property; });
}

float MaterialValues::GetFloat(std::string_view property, float none) const {
    const Value* value = Find(property);
    const float* number = value ? std::get_if<float>(value) : nullptr;
    return number ? *number : none;
}

int MaterialValues::GetInt(std::string_view property, int none) const {
    // Whole numbers are kept as floats: exact up to 16777216, beyond that they may round. A stored
    // 2.7 comes back as 2.
    return static_cast<int>(GetFloat(property, static_cast<float>(none)));
}

Color MaterialValues::GetColor(std::string_view property, Color none) const {
    const Value* value = Find(property);
    const Color* color = value ? std::get_if<Color>(value) : nullptr;
    return color ? *color : none;
}

std::shared_ptr<const Texture> MaterialValues::GetTexture(std::string_view property) const {
    const Value* value = Find(property);
    const auto* texture = value ? std::get_if<std::shared_ptr<const Texture>>(value) : nullptr;
    return texture ? *texture : nullptr;
}

Material::Material(std::string name, std::string_view shader) : Asset(std::move(name)), _shader(Shaders::Find(shader)) {
    // Keeps `_shader` a valid index, which ShaderName and Parse rely on without checking.
    if (_shader < 0) throw Base::Error("no such shader: " + std::string(shader));
}

const char* Material::ShaderName() const { return Shaders::All()[static_cast<std::size_t>(_shader)].name; }

std::shared_ptr<Material> Material::Copy() const {
    auto copy = std::make_shared<Material>(Name(), ShaderName());
    // Assigns only the values; name and shader were given to the constructor. Textures are shared
    // with the original, not duplicated.
    static_cast<MaterialValues&>(*copy) = *this;
    return copy;
}

std::shared_ptr<Material> Material::Parse(const std::string& name, const Base::Json& text, IAssetSource& assets) {
    const Base::Json* shader = text.Find("shader");
    if (!shader || !shader->IsText()) throw Base::Error("material " + name + " names no shader");
    auto material = std::make_shared<Material>(name, shader->AsText());
    const MaterialValues& defaults = Shaders::All()[static_cast<std::size_t>(material->_shader)].defaults;
    for (const auto& [property, value] : text.Members()) {
        if (property == "shader") continue;
        // `_StencilComp` is accepted for every shader, even when its defaults do not list it.
        if (property != "_StencilComp" && !defaults.Has(property))
            throw Base::Error("material " + name + ": the shader has no property " + property);
        // The order decides the kind: "#803020" is text that reads as a colour, and only text that
        // does not is looked up as a texture.
        if (value.IsNumber()) material->SetFloat(property, static_cast<float>(value.AsDouble()));
        else if (const auto color = value.IsText() ? ParseHexColor(value.AsText()) : std::nullopt)
            material->SetColor(property, *color);
        else if (value.IsText()) material->SetTexture(property, assets.Get<Texture>(value.AsText()));
        else throw Base::Error("material " + name + ": no value for " + property);
    }
    return material;
}

} // namespace Quillmont::Platform
