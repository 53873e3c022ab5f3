#pragma once
#include "platform/animation/Animator.h"
#include "platform/animation/Timeline.h"
#include "platform/assets/DataAsset.h"
#include "platform/draw/Material.h"
#include "platform/draw/RenderTexture.h"
#include "platform/draw/Sprite.h"
#include "platform/scene/Template.h"
#include "platform/text/Font.h"

namespace Quillmont::Game {

/// The one access to what a bundle holds. Either everything, or all atlases, is loaded ahead, and then all of it can be
/// had at once; or single things are asked for and come later. What does not exist throws unless `nullResultAllowed`.
class IAssetFactory {
public:
    using AssetRef = std::shared_ptr<Platform::Asset>;
    using Done = Base::Action<>;
    template<class T>
    using OnAsset = Base::Action<std::shared_ptr<T>>;
    virtual ~IAssetFactory() = default;

    virtual const std::string& Name() const = 0; ///< for people: no key
    virtual bool BundleIsLoading() const = 0;
    virtual bool BundleIsReady() const = 0;
    virtual bool BundleIsError() const = 0;
    virtual void HandleOnBundleReady(const Done& listener) = 0;
    /// Hears of the next failure only. After the first one another attempt is on its way.
    virtual void HandleOnBundleError(const Done& listener) = 0;

    virtual void PreloadAllAssets(const Done& onDone) = 0;
    virtual void PreloadAllAtlases(const Done& onDone) = 0;

    virtual AssetRef GetAsset(Platform::EAssetKind kind, const std::string& name, bool nullResultAllowed) = 0;
    virtual std::vector<std::shared_ptr<Platform::Sprite>> GetMultiSprites(const std::string& rootSpriteName,
                                                                           bool nullResultAllowed = false) = 0;
    virtual void GetAssetAsync(Platform::EAssetKind kind, const std::string& name,
                               const OnAsset<Platform::Asset>& onDone, bool nullResultAllowed) = 0;

    virtual Platform::SceneObject* InstantiateObject(const std::string& name, Platform::Transform* parent,
                                                     bool nullResultAllowed) = 0;
    virtual void InstantiateObjectAsync(const std::string& name, const Base::Action<Platform::SceneObject*>& onDone,
                                        Platform::Transform* parent, bool nullResultAllowed) = 0;

    /// Sprite, Texture, Timeline, Material, Font, Template, RenderTexture, AnimatorController, Clip.
    template<class T>
    std::shared_ptr<T> Get(const std::string& name, bool nullResultAllowed = false) {
        return std::static_pointer_cast<T>(GetAsset(T::KIND, name, nullResultAllowed));
    }
    /// Those, and Atlas and DataAsset.
    template<class T>
    void GetAsync(const std::string& name, const OnAsset<T>& onDone, bool nullResultAllowed = false) {
        GetAssetAsync(
            T::KIND, name, [onDone](AssetRef asset) { onDone(std::static_pointer_cast<T>(std::move(asset))); },
            nullResultAllowed);
    }
    /// The copy's component; null only where the template may be missing.
    template<class C>
    C* InstantiateObject(const std::string& name, Platform::Transform* parent, bool nullResultAllowed = false) {
        Platform::SceneObject* copy = InstantiateObject(name, parent, nullResultAllowed);
        return copy ? &copy->Get<C>() : nullptr;
    }
};

} // namespace Quillmont::Game
