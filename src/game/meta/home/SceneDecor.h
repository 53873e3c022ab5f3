#pragma once
#include "game/meta/home/PlaceBundles.h"
#include "game/meta/story/IStoryGame.h"
#include "game/player/library/HomeLibraries.h"
#include "platform/draw/Sprite.h"
#include "platform/ui/PointerEvents.h"

namespace Quillmont::Game {

/// A place for one thing. Its looks are its children, made from bundles when they are needed: states ("State_1") come
/// with the place and show what was there before, skins ("Var_1") are what players choose. One of them is seen.
class SceneDecor final : public Platform::Component, public Platform::IPressHandler, public ISceneDecor {
    COMPONENT(SceneDecor)
public:
    using Done = Base::Action<>;
    using OnObject = Base::Action<Platform::SceneObject*>;
    static constexpr const char* DEFAULT_STATE = "State_1";
    static constexpr const char* DEFAULT_VAR_STATE = "Var_1";
    static constexpr const char* TRASH_PREFIX = "State_";
    static constexpr const char* VARIANT_PREFIX = "Var_";
    static constexpr const char* HELPER = "Setup_helper";

    Base::Event<SceneDecor&, const Platform::PointerEvent&> OnPointerDownEvent, OnPointerUpEvent;

    void Init();
    void Activate() { Owner().SetActive(true); }
    void Deactivate() { Owner().SetActive(false); }

    const std::string& ScenePath() const { return _scenePath; }
    std::string AssetPath() const override { return _assetPath; }
    std::optional<int> LibraryId() const override;
    std::string StatesBundle() const override { return _bundlePathPrefix + "base"; }
    /// None when the library has no such decor.
    const DecorLibItem* GetDecorLibItem() const;
    const std::shared_ptr<const Platform::Sprite>& BubbleIco() const { return _bubbleIco; }
    Platform::Transform& Bubble() const; ///< where its bubble hangs

    const std::string& CurrentVariantName() const { return _currentVariantName; }
    bool IsLocked() const { return _isLocked; } ///< until the player owns a skin of it
    void TryUnlock();
    bool CheckDecorItemsContainsDecor() const;
    /// What players choose among: what they own, and what they may get.
    std::vector<const DecorSkinLibItem*> OfferedSkins() const;

    /// What is to be seen by the player's record; a quest that was completed without it puts it right.
    std::string GetStateToLoad() const;
    // All of these call back once, whatever happens.
    void RestoreDecor(Done onDone);
    void LoadDecorVariant(const std::string& name, bool handleError, bool unloadFactory, Done onDone);
    void InstantiateVariants(Done onDone); ///< all that the player owns or may buy

    void ChangeDecorVariant(const std::string& name, bool enableSelected, bool showAnimation);
    void HideAllVariants();
    void ShowSetAnim(); ///< it was chosen for good
    void ShowHighlight() { ShowHighlight(_currentVariantName); }
    void ShowHighlight(const std::string& name);
    static void HideHighlight();
    Platform::SceneObject* GetVariantForHighlight() const { return FindVariant(_currentVariantName); }
    void FreeUnusedResources();
    /// A cutscene has switched another one on.
    void UpdateCurrentVariant();

    /// Of what is seen. None when nothing has a place.
    std::optional<Platform::Vec3> GetPosition() const { return GetPosition(Owner()); }
    static std::optional<Platform::Vec3> GetPosition(const Platform::SceneObject& object);
    /// Where to put an object so that its middle lies there.
    static Platform::Vec3 GetCenterBoundsPosition(const Platform::SceneObject& object, Platform::Vec3 place);

    /// A skin by itself, for windows; its middle lies on the parent. None when it cannot be had.
    static void GetDecorForPreview(int skinId, Platform::Transform& parent, OnObject onDone);

    const Core::BundleLibItem* GetBundle(const std::string& variant) const;
    /// One of the place, such as "base", which holds its states. None when the library has no such bundle.
    const Core::BundleLibItem* GetBundleLibItem(const std::string& type) const;

private:
    void OnPointerDown(const Platform::PointerEvent& event) override { OnPointerDownEvent.Raise(*this, event); }
    void OnPointerUp(const Platform::PointerEvent& event) override { OnPointerUpEvent.Raise(*this, event); }

    static bool IsState(const std::string& name);
    Platform::SceneObject* FindVariant(const std::string& name) const;
    void InstantiateDecor(const std::string& name, bool handleError, Done onDone);
    void AddVariant(const std::string& name, const std::shared_ptr<Platform::Asset>& made);

    std::string _scenePath, _assetPath, _setupPath, _bundlePathPrefix;
    std::shared_ptr<const Platform::Sprite> _bubbleIco;
    Platform::Ref<Platform::Transform> _bubblePlace;

    std::vector<Platform::Ref<Platform::SceneObject>> _variants;
    std::string _currentVariantName;
    bool _isLocked = true;
    std::vector<PlaceBundles::BundleRef> _bundles; ///< of skins that are being chosen
};

} // namespace Quillmont::Game
