/*
 * Makes the looks of one place and switches between them. A look's name picks its bundle, the
 * bundle gives a template, and the template becomes an inactive child, kept in _variants until
 * ChangeDecorVariant turns it on. Loading is asynchronous, so a look has to be loaded before it
 * can be seen; RestoreDecor does both, with the name that GetStateToLoad works out.
 * InstantiateVariants gets many looks ready for choosing, and FreeUnusedResources later keeps just
 * the current one. Callbacks check a life token first, since the place may die while a bundle is
 * on its way.
 */
#include "game/meta/home/SceneDecor.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/process/SerialProcess.h"
#include "game/meta/home/DecorLanding.h"
#include "game/meta/home/SceneDecorController.h"
#include "game/meta/home/SceneDecorShowAnimationController.h"
#include "game/player/Player.h"
#include "game/player/economy/DecorController.h"
#include "game/player/quests/QuestController.h"
#include "platform/input/HitArea.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using Base::EqualsIgnoreCase;
using Core::Debug;
using Animations = SceneDecorShowAnimationController;

DECLARE_COMPONENT(SceneDecor, Component) {
    type.Field("scenePath", &SceneDecor::_scenePath)
        .Field("assetPath", &SceneDecor::_assetPath)
        .Field("setupPath", &SceneDecor::_setupPath)
        .Field("bundlePathPrefix", &SceneDecor::_bundlePathPrefix)
        .Field("bubbleIco", &SceneDecor::_bubbleIco)
        .Field("bubblePlace", &SceneDecor::_bubblePlace);
}

// The place stays hidden while its look is being loaded; SceneDecorController::Activate turns it
// on.
void SceneDecor::Init() { Deactivate(); }

const DecorLibItem* SceneDecor::GetDecorLibItem() const { return DecorLibrary::Get().GetItemByScenePath(_scenePath); }

std::optional<int> SceneDecor::LibraryId() const {
    const DecorLibItem* item = GetDecorLibItem();
    return item ? std::optional(item->id) : std::nullopt;
}

bool SceneDecor::CheckDecorItemsContainsDecor() const {
    const Player* player = Player::TryGet();
    return player && player->Decor && player->Decor->HasAnySkin(_scenePath);
}

std::vector<const DecorSkinLibItem*> SceneDecor::OfferedSkins() const {
    std::vector<const DecorSkinLibItem*> offered;
    for (const DecorSkinLibItem* skin : DecorSkinLibrary::Get().EnumerateItemsForDecor(LibraryId().value_or(0)))
        if (skin->IsOwned() || skin->IsAvailableAds() || skin->IsAvailablePaidNotAds()) offered.push_back(skin);
    return offered;
}

void SceneDecor::TryUnlock() {
    // The lock opens one way: once off, it stays off, even if the player's skins are removed
    // later. Until then ChangeDecorVariant asks again with each change of look.
    if (_isLocked && CheckDecorItemsContainsDecor()) _isLocked = false;
}

// "State_2" and "state_1" are states, "Var_1" is not. The answer decides which bundle GetBundle
// looks for and whether InstantiateDecor holds on to it.
bool SceneDecor::IsState(const std::string& name) { return Base::ToLower(name).find("state") != std::string::npos; }

// Which one is to be seen.

std::string SceneDecor::GetStateToLoad() const {
    // The record is asked first, the quest of this place second. A saved "Var_2" is returned at
    // once if the library knows that skin. An empty record, "State_1" or an unknown name goes on
    // to the quest below, and without a completed quest the place shows State_1.
    const Player& player = Player::Get();
    const DecorLibItem* item = GetDecorLibItem();
    std::string name = player.Decor->GetState(_scenePath);
    if (name.empty()) name = DEFAULT_STATE;
    const auto isSkin = [&](const std::string& skin) {
        return item && DecorSkinLibrary::Get().GetItem(item->id, skin) != nullptr;
    };
    if (!IsState(name) && !isSkin(name)) name.clear();
    if (!name.empty() && name != DEFAULT_STATE) return name;

    const QuestLibItem* quest = QuestLibrary::Get().GetQuestByDecorPath(_scenePath);
    const auto* completed = quest && player.Quests ? player.Quests->FindCompletedQuest(quest->id) : nullptr;
    if (!completed || !item) return DEFAULT_STATE;
    name = completed->selectedVariantName.empty() ? DEFAULT_VAR_STATE : completed->selectedVariantName;
    // The quest's choice is written back, so the next call finds it in the record. A choice that
    // the library lacks is not written: Var_1 is returned for now, and the search is made again
    // next time.
    if (isSkin(name)) {
        player.Decor->SetState(_scenePath, name);
        return name;
    }
    Debug::LogError("SceneDecorController -> RestoreDefaultDecor: saved decor variant: " + name +
                    " not found in  available decor " + _scenePath + " states!");
    return DEFAULT_VAR_STATE;
}

void SceneDecor::RestoreDecor(Done onDone) {
    if (Loop::IsQuitting()) return Debug::Log("SceneDecor return on RestoreDecor");
    const std::string name = GetStateToLoad();
    // The two flags make a failed bundle raise HasErrorOnRestoreDecor and let the held skin
    // bundles go once loading has ended. The name is worked out once and used again after loading,
    // so the look that was loaded is the one that is shown.
    LoadDecorVariant(name, true, true, [this, life = LifeToken(), name, onDone] {
        if (life.expired()) return onDone();
        // A try without its bundle has left the name, and nothing to be seen.
        if (const SceneObject* variant = FindVariant(name); variant && !variant->IsActive())
            _currentVariantName.clear();
        ChangeDecorVariant(name, true, false);
        onDone();
    });
}

// Making them.

const Core::BundleLibItem* SceneDecor::GetBundleLibItem(const std::string& type) const {
    return Core::BundleLibrary::Get().GetBundleByName(_bundlePathPrefix + type, true);
}

const Core::BundleLibItem* SceneDecor::GetBundle(const std::string& variant) const {
    const DecorLibItem* item = GetDecorLibItem();
    // States share the place's one "base" bundle, so "State_1" and "State_2" lead to the same
    // item, while a skin is looked up by its decor's id. The two messages below tell whether the
    // library knows the decor at all.
    const Core::BundleLibItem* bundle = IsState(variant) ? GetBundleLibItem("base")
                                        : item           ? DecorSkinLibrary::FindBundleById(item->id, variant)
                                                         : nullptr;
    if (bundle) return bundle;
    if (item) Debug::LogErrorFormat("decor skin has no bundle: {0} {1}, decor {2}", _scenePath, variant, item->id);
    else Debug::LogErrorFormat("the library has no decor for {0}, which is asked for {1}", _scenePath, variant);
    return nullptr;
}

SceneObject* SceneDecor::FindVariant(const std::string& name) const {
    for (const Ref<SceneObject>& variant : _variants)
        if (variant && EqualsIgnoreCase(variant->Name(), name)) return variant.TryGet();
    return nullptr;
}

void SceneDecor::LoadDecorVariant(const std::string& name, bool handleError, bool unloadFactory, Done onDone) {
    if (FindVariant(name)) return onDone();
    InstantiateDecor(name, handleError, [this, life = LifeToken(), unloadFactory, onDone] {
        // This drops every skin bundle the place holds, not just the one opened for this call.
        if (unloadFactory && !life.expired()) _bundles.clear();
        onDone();
    });
}

void SceneDecor::InstantiateDecor(const std::string& name, bool handleError, Done onDone) {
    const Core::BundleLibItem* item = GetBundle(name);
    if (!item) return onDone();
    PlaceBundles::Get().Open(*item, [=, this, life = LifeToken()](const PlaceBundles::BundleRef& bundle) {
        // Members are out of bounds once the token has expired. Each way out still calls onDone,
        // because the processes that load looks wait for it before they go on.
        if (life.expired()) return onDone();
        if (!bundle) {
            if (handleError) {
                Debug::LogWarning("LoadDecorVariant ALERT: decor. bundle: " + item->title);
                // The flag is shared by all places, and CheckBundlesError reads it after the whole
                // restore. With handleError off a failure leaves no look and raises no alert.
                SceneDecorController::HasErrorOnRestoreDecor = true;
            }
            return onDone();
        }
        if (!IsState(name)) _bundles.push_back(bundle);
        const auto request = bundle->FindAsync(EAssetKind::Template, _assetPath + "/" + name);
        // The captured bundle stays open for the callback even if another load clears _bundles in
        // the meantime. For a state this is the only hold that is taken here.
        request->WhenDone([=, this, request = request.get(), keep = bundle] {
            if (!life.expired() && request->result) AddVariant(name, request->result);
            onDone();
        });
    });
}

/// Two may have asked for the same one.
void SceneDecor::AddVariant(const std::string& name, const std::shared_ptr<Asset>& made) {
    if (FindVariant(name)) return;
    SceneObject& variant = std::static_pointer_cast<const Template>(made)->Instantiate(&GetTransform());
    // A new look starts inactive, so it does not appear beside the one being shown. Below, its
    // first letter is raised, "var_1" becoming "Var_1", which needs a name that is not empty.
    variant.SetActive(false);
    std::string title = name;
    title.front() = Base::ToUpper(title.substr(0, 1)).front();
    variant.SetName(title);
    _variants.emplace_back(variant);
}

void SceneDecor::InstantiateVariants(Done onDone) {
    const auto fault = [this](const char* what) {
        Debug::LogErrorFormat("MG-14147: {0} for decor {1}", what, _scenePath);
    };
    const DecorLibItem* item = GetDecorLibItem();
    if (!item) {
        fault("DecorLib is null");
        return onDone();
    }
    std::vector<std::string> names = Player::Get().Decor->GetSkins(_scenePath);
    const auto isThere = [&names](const std::string& name) {
        return std::any_of(names.begin(), names.end(), [&](const auto& n) { return EqualsIgnoreCase(n, name); });
    };
    // Skins for sale join the owned ones unless they are there already. With "Var_1" owned and
    // Var_1 and Var_2 for sale, the list becomes "Var_1", "var_2".
    for (const DecorSkinLibItem* skin : DecorSkinLibrary::Get().EnumerateItemsForDecor(item->id))
        if (skin->IsAvailablePaid() && !isThere(skin->systemId)) names.push_back(Base::ToLower(skin->systemId));

    const auto process = std::make_shared<Core::SerialProcess>();
    // Looks are loaded one after another, and one that fails still calls done, so the rest follow.
    // The bundles are not let go between steps; they stay in _bundles until FreeUnusedResources or
    // a later restore clears them.
    for (const std::string& name : names)
        process->AddAsyncAction([this, life = LifeToken(), name](Done done) {
            if (life.expired()) done();
            else LoadDecorVariant(name, false, false, std::move(done));
        });
    process->Execute(std::move(onDone));
}

// Showing one of them.

void SceneDecor::HideAllVariants() {
    for (const Ref<SceneObject>& variant : _variants)
        if (variant) variant->SetActive(false);
}

void SceneDecor::ChangeDecorVariant(const std::string& name, bool enableSelected, bool showAnimation) {
    // Asking for the current look again changes nothing, even if HideAllVariants has hidden it;
    // ShowSetAnim can turn it on again. The name is recorded before the look is sought, so a look
    // that is not loaded becomes current with nothing visible.
    if (!_currentVariantName.empty() && EqualsIgnoreCase(_currentVariantName, name)) return;
    _currentVariantName = name;
    TryUnlock();
    HideAllVariants();
    SceneObject* variant = enableSelected ? FindVariant(name) : nullptr;
    if (!variant) return;
    variant->SetActive(true);
    const DecorLibItem* item = GetDecorLibItem();
    if (showAnimation && item) {
        Animations::Get().TryAnimateShow(*item, *variant);
        Animations::Get().AnimateHighlighting(*variant);
        LandDecor(*variant);
    } else Animations::Get().Kill();
}

void SceneDecor::ShowSetAnim() {
    SceneObject* variant = FindVariant(_currentVariantName);
    if (!variant) return;
    variant->SetActive(true);
    if (const DecorLibItem* item = GetDecorLibItem()) Animations::Get().TryAnimateShow(*item, *variant);
    HideHighlight();
    SparkleDecor(*variant);
}

void SceneDecor::ShowHighlight(const std::string& name) {
    if (SceneObject* variant = FindVariant(name)) Animations::Get().AnimateHighlighting(*variant);
}

void SceneDecor::HideHighlight() { Animations::Get().StopHighlighting(); }

void SceneDecor::FreeUnusedResources() {
    SceneObject* current = FindVariant(_currentVariantName);
    // The current look is found before anything is destroyed, and it is spared by pointer, not by
    // name. If it was never loaded, all the others go and the list ends up empty.
    for (const Ref<SceneObject>& variant : _variants)
        if (variant && variant.TryGet() != current) variant->Destroy();
    _variants.clear();
    if (current) _variants.emplace_back(*current);
    _bundles.clear();
}

void SceneDecor::UpdateCurrentVariant() {
    for (const Transform* child : GetTransform().Children()) {
        SceneObject& variant = child->Owner();
        const std::string& name = variant.Name();
        if (!DecorController::IsLook(name)) continue; // a scene shows things that are none
        // The first active child with another look's name wins. If State_1 is current and State_2
        // has been turned on, State_2 becomes current and is saved, so the next restore shows it
        // too. It also joins _variants, since HideAllVariants can hide only what is in that list.
        if (!variant.IsActive() || EqualsIgnoreCase(name, _currentVariantName)) continue;
        _currentVariantName = name;
        Player::Get().Decor->SetState(_scenePath, name);
        if (FindVariant(name) != &variant) _variants.emplace_back(variant);
        return;
    }
}

// Where it is.

Transform& SceneDecor::Bubble() const {
    if (_bubblePlace) return *_bubblePlace;
    SceneObject* helper = Owner().FindDescendant(HELPER);
    return helper ? helper->GetTransform() : GetTransform();
}

std::optional<Vec3> SceneDecor::GetPosition(const SceneObject& object) {
    std::optional<Vec3> place;
    // A helper below the object settles the place, and sprites are not looked at then.
    object.Walk(false, [&place](const SceneObject& o) {
        if (o.Name() != HELPER) return false;
        place = o.GetTransform().Position();
        return true;
    });
    if (place) return place;
    for (const SpriteRenderer* renderer : object.FindAllInChildren<SpriteRenderer>()) {
        const Vec3 at = renderer->GetTransform().Position();
        // Each sprite is averaged with the result so far, so the order counts: x of 0, 4 and 8
        // gives 2, then 5.
        place = place ? (*place + at) / 2 : at;
    }
    return place;
}

Vec3 SceneDecor::GetCenterBoundsPosition(const SceneObject& object, Vec3 place) {
    const auto* box = object.FindInChildren<BoxArea>(true);
    const Vec3 middle = box ? box->Center() : GetPosition(object).value_or(object.GetTransform().Position());
    // The object's own origin need not be its middle, so the distance between them is added. With
    // the origin at x 10, the middle at 12 and the place at 0, the result is -2, which brings the
    // middle to 0.
    return place + object.GetTransform().Position() - middle;
}

void SceneDecor::GetDecorForPreview(int skinId, Transform& parent, OnObject onDone) {
    constexpr int UI_LAYER = 5;
    const DecorSkinLibItem* skin = DecorSkinLibrary::Get().GetItem(skinId);
    const DecorLibItem* decor = skin ? skin->Decor() : nullptr;
    const Core::BundleLibItem* item = decor ? DecorSkinLibrary::FindBundleById(decor->id, skin->systemId) : nullptr;
    const auto missing = [skinId, onDone] {
        Debug::LogWarningFormat("Decor with skinLibItemId {0} is null", skinId);
        onDone(nullptr);
    };
    if (!item) return missing();
    const std::string name = decor->AssetPath() + "/" + skin->systemId + "_prv",
                      title = item->title + "/" + skin->systemId;
    // The parent is held as a reference because the window may close before the bundle opens; the
    // caller then gets null, as it does for an unknown skin.
    PlaceBundles::Get().Open(*item, [=, parent = Ref<Transform>(parent)](const PlaceBundles::BundleRef& bundle) {
        const auto made = bundle ? bundle->Find<Template>(name) : nullptr;
        if (!made || !parent) return missing();
        SceneObject& object = made->Instantiate(parent.TryGet());
        object.SetName(title);
        // The middle is measured on the finished object, so this has to come after it was made
        // under its parent.
        object.GetTransform().SetPosition(GetCenterBoundsPosition(object, parent->Position()));
        object.SetRenderLayer(UI_LAYER);
        onDone(&object);
    });
}

} // namespace Quillmont::Game
