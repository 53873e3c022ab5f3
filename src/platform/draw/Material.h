#pragma once
#include "base/Json.h"
#include "platform/draw/Texture.h"
#include <variant>

namespace Quillmont::Platform {

/// Numbers, colours and textures by the name of a shader's property.
class MaterialValues {
public:
    using Value = std::variant<float, Color, std::shared_ptr<const Texture>>;

    void SetFloat(std::string_view property, float value) { Set(property, value); }
    void SetInt(std::string_view property, int value) { Set(property, static_cast<float>(value)); }
    void SetColor(std::string_view property, Color value) { Set(property, value); }
    void SetTexture(std::string_view property, std::shared_ptr<const Texture> value) {
        Set(property, std::move(value));
    }

    /// The given default where nothing, or something of another kind, was set.
    float GetFloat(std::string_view property, float none = 0) const;
    int GetInt(std::string_view property, int none = 0) const;
    Color GetColor(std::string_view property, Color none = {}) const;
    std::shared_ptr<const Texture> GetTexture(std::string_view property) const;

    bool Has(std::string_view property) const { return Find(property) != nullptr; }
    void Remove(std::string_view property);
    void Clear() { _values.clear(); }
    bool IsEmpty() const { return _values.empty(); }
    const std::vector<std::pair<std::string, Value>>& All() const { return _values; }
    bool operator==(const MaterialValues&) const = default;

    void Set(std::string_view property, Value value);
    const Value* Find(std::string_view property) const; ///< null when it was not set

private:
    std::vector<std::pair<std::string, Value>> _values;
};

/// How something is drawn: a shader by name and values for its properties. Shaders.h lists the shaders. Whoever wants
/// values of its own takes a `Copy`, or sets overrides on its renderer.
class Material final : public Asset, public MaterialValues {
public:
    static constexpr EAssetKind KIND = EAssetKind::Material;

    /// Throws when there is no such shader.
    Material(std::string name, std::string_view shader);
    /// {"shader": "Text", "_OutlineWidth": 0.1, "_OutlineColor": "#803020"}
    static std::shared_ptr<Material> Parse(const std::string& name, const Base::Json& text, IAssetSource& assets);
    std::shared_ptr<Material> Copy() const;

    const char* ShaderName() const;
    int Shader() const { return _shader; }

private:
    int _shader = 0;
};

} // namespace Quillmont::Platform
