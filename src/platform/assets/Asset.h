#pragma once
#include <memory>
#include <string>
#include <string_view>

namespace Quillmont::Platform {

enum class EAssetKind {
    Template,
    Sprite,
    Atlas,
    Texture,
    Material,
    Shader,
    Font,
    Clip,
    AnimatorController,
    Timeline,
    RenderTexture,
    AudioClip,
    AudioDatabase,
    Video,
    Data,
};

/// The name without folders and ending: "windows/Alert.json" is "Alert".
std::string_view TitleOf(std::string_view path);

/// Shared by everybody who shows or plays it; the memory goes with the last user. A bundle unloaded *with* its objects
/// marks its assets: they then draw and play nothing, harmlessly.
class Asset {
public:
    explicit Asset(std::string name = {}) : _name(std::move(name)) {}
    Asset(const Asset&) = delete;
    Asset& operator=(const Asset&) = delete;
    virtual ~Asset() = default;

    const std::string& Name() const { return _name; }
    bool IsUnloaded() const { return _unloaded; }
    void MarkUnloaded() { _unloaded = true; }

private:
    std::string _name;
    bool _unloaded = false;
};

/// Finds assets by kind and name. Case and ending are ignored; a name with folders must match the end of the asset's
/// path; a bare name that fits two assets is an error.
class IAssetSource {
public:
    virtual ~IAssetSource() = default;
    virtual std::shared_ptr<Asset> Find(EAssetKind kind, std::string_view name) = 0; ///< null when there is none

    template<class T>
    std::shared_ptr<T> Find(std::string_view name) {
        return std::static_pointer_cast<T>(Find(T::KIND, name));
    }
    template<class T>
    std::shared_ptr<T> Get(std::string_view name);
};

[[noreturn]] void ThrowMissingAsset(EAssetKind kind, std::string_view name);

template<class T>
std::shared_ptr<T> IAssetSource::Get(std::string_view name) {
    if (auto found = Find<T>(name)) return found;
    ThrowMissingAsset(T::KIND, name);
}

} // namespace Quillmont::Platform
