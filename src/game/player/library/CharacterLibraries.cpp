/*
 * Binds the JSON keys of characters, body parts and skins, and works out which skins are owned,
 * can be offered or fit a given part. Items refer to each other by number, and small accessors
 * look those numbers up in the other libraries. Ownership comes from the player's state, while
 * lookups by character go through an index that is filled on first use and emptied by OnClear.
 */
#include "game/player/library/CharacterLibraries.h"
#include "base/Text.h"
#include "game/player/Player.h"
#include "game/player/economy/NpcController.h"
#include "game/player/library/ScenePaths.h"
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game {

NpcLibrary::NpcLibrary() : BaseItemListLibrary("npc", false) {}
NpcBodyPartLibrary::NpcBodyPartLibrary() : BaseItemListLibrary("npcBodyPart", true) {}
NpcSkinLibrary::NpcSkinLibrary() : BaseItemListLibrary("npcSkins", true) {}

void SkinLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("paidSettings", paidSettings);
}

// Each kind of skin brings its own rule through the virtual IsOwned. Targeting is checked last,
// only for skins that are paid and not yet owned.
bool SkinLibItem::IsAvailablePaid() const {
    return !IsOwned() && IsPaid() && Player::Get().CheckTargeting(paidSettings.Targeting());
}
// Together with IsAvailablePaidNotAds this splits the offers in two: a skin that passes
// IsAvailablePaid is in one or the other.
bool SkinLibItem::IsAvailableAds() const {
    return IsAvailablePaid() && paidSettings.PaidType() == PaidSettings::EPaidType::Ads;
}
bool SkinLibItem::IsAvailablePaidNotAds() const {
    return IsAvailablePaid() && paidSettings.PaidType() != PaidSettings::EPaidType::Ads;
}

void NpcLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("title", title)("bundle", bundle)("scenePath", scenePath)("trashIdleQuest", trashIdleQuest)("emotion", emotion);
    f("name", name);
}

Core::BundleLibItem* NpcLibItem::BaseAssetBundle() const { return Core::BundleLibrary::Get().GetItem(bundle); }

void NpcBodyPartLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("name", name)("conflictsWith", conflictsWith);
}

void NpcSkinLibItem::Fields(Base::JsonFields& f) {
    SkinLibItem::Fields(f);
    f("title", title)("systemId", systemId)("name", name)("defaultSkin", defaultSkin)("trashSkin", trashSkin);
    f("dontShow", dontShow)("npcBodyPart", npcBodyPart)("npc", npc)("bundle", bundle);
}

// A default skin reports false here, so callers that care must also ask IsDefault. With npc 0 the
// skin counts as owned as soon as one character in the save has it.
bool NpcSkinLibItem::IsOwned() const {
    if (defaultSkin) return false;
    if (npc != 0) return Player::Get().Npc->HasSkin(npc, id, true);
    return std::ranges::any_of(Player::Get().GetData().npcData.npcs, [this](const Save::NpcStateItem& person) {
        return Player::Get().Npc->HasSkin(person.id, id, true);
    });
}

NpcBodyPartLibItem* NpcSkinLibItem::NpcBodyPartLibItem() const {
    return NpcBodyPartLibrary::Get().GetItem(npcBodyPart);
}
NpcLibItem* NpcSkinLibItem::NpcLibItem() const { return NpcLibrary::Get().GetItem(npc); }
Core::BundleLibItem* NpcSkinLibItem::AssetBundle() const { return Core::BundleLibrary::Get().GetItem(bundle); }

void NpcSkinLibItem::GetSpriteForPreview(const std::string& bodyPartName, ESpriteType type, const OnSprite& onDone,
                                         bool notLoadingSpriteIsValid) const {
    const Core::BundleLibItem* bundle = AssetBundle();
    if (!bundle) {
        Core::Debug::LogErrorFormat("No bundle found for npcSkinLibItem {0}", id);
        // The callback still runs, with null, before this method returns, so callers must accept a
        // null sprite.
        return onDone(nullptr);
    }
    // "hair" becomes "hair_preview.png" for a preview; for another type the name stays "hair".
    const std::string name = bodyPartName + (type == ESpriteType::Preview ? "_preview.png" : "");
    LoadPreview(*bundle, name, Base::Format("Sprite for npc skin with npcSkinLibItem {0} -  is loading", id),
                Base::Format("нет картинки {0} для скина id {1}, id бандла {2}", name, id, bundle->id),
                notLoadingSpriteIsValid, onDone);
}

NpcLibItem* NpcLibrary::GetItemByPath(std::string_view path) {
    for (NpcLibItem& npc : EnumerateItems())
        if (Base::EqualsIgnoreCase(npc.scenePath, path)) return &npc;
    return nullptr;
}

bool NpcLibrary::TestItemsAreValid(std::span<NpcLibItem> items) {
    return HaveDistinctScenePaths(items, "Дублируется scenePath в npcId={0} и npcId={1}");
}

// HAIR (5) gives Makeup and COAT (15) gives Wardrobe, while 20 is in neither list and throws. A
// new part must therefore join one of the lists.
DressingType NpcBodyPartLibrary::GetDressingType(int bodyPartId) {
    if (std::ranges::find(WARDROBE_PARTS, bodyPartId) != WARDROBE_PARTS.end()) return DressingType::Wardrobe;
    if (std::ranges::find(MAKE_UP_PARTS, bodyPartId) != MAKE_UP_PARTS.end()) return DressingType::Makeup;
    throw Base::Error("NpcBodyPartLibrary -> GetDressingType: NpcBodyPart not includes in _WARDROBE_PARTS or "
                      "_MAKE_UP_PARTS");
}

const NpcSkinLibrary::Skins& NpcSkinLibrary::OfNpc(int npcId) {
    // The index keeps pointers into the library's items, so it must be cleared whenever they are.
    // A character without skins gets an empty list through operator[].
    if (_byNpc.empty())
        for (NpcSkinLibItem& skin : EnumerateItems()) _byNpc[skin.npc].push_back(&skin);
    return _byNpc[npcId];
}

NpcSkinLibrary::Skins NpcSkinLibrary::EnumerateItemsForNpcAndBodyPart(int npcId, int bodyPartId) {
    constexpr int ANYBODY = 0;
    Skins skins;
    // Merging needs both lists in id order already: shared ids 2 and 7 with own id 4 give 2, 4, 7.
    // When anybody is asked for, the second list is empty, or shared skins would appear twice.
    std::ranges::merge(OfNpc(ANYBODY), npcId == ANYBODY ? Skins() : OfNpc(npcId), std::back_inserter(skins), {},
                       &NpcSkinLibItem::id, &NpcSkinLibItem::id);
    std::erase_if(skins, [bodyPartId](const NpcSkinLibItem* skin) { return skin->npcBodyPart != bodyPartId; });
    return skins;
}

NpcSkinLibrary::Skins NpcSkinLibrary::EnumerateTrashItemsForNpc(int npcId) {
    // A copy, so that erasing leaves the index whole. Skins shared by everybody are not added
    // here.
    Skins skins = OfNpc(npcId);
    std::erase_if(skins, [](const NpcSkinLibItem* skin) { return !skin->trashSkin; });
    return skins;
}

NpcSkinLibItem* NpcSkinLibrary::GetItemByBundle(const Core::BundleLibItem& bundle) {
    for (NpcSkinLibItem& skin : EnumerateItems())
        if (skin.bundle == bundle.id) return &skin;
    return nullptr;
}

} // namespace Quillmont::Game
