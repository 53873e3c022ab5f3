/*
 * Finds pictures for things that were won, either among the main assets or through bundles that
 * answer later. LoadDropPicture sends skins to their own preview loaders and takes all else from
 * MainPicture. Callbacks may run before the function returns, so callers have to be ready for
 * that.
 */
#include "game/ui/rewards/DropPictures.h"
#include "game/player/library/CharacterLibraries.h"
#include "game/player/library/HomeLibraries.h"
#include "platform/assets/Assets.h"
#include "platform/draw/Sprite.h"

namespace Quillmont::Game {
namespace {

using Picture = std::shared_ptr<const Platform::Sprite>;

constexpr std::string_view UNKNOWN = "icon-gift";

} // namespace

Picture MainPicture(std::string_view name) {
    // An empty name is not looked up but goes straight to the gift icon.
    Picture found = name.empty() ? nullptr : Platform::Assets::Find<Platform::Sprite>(name);
    return found ? found : Platform::Assets::Find<Platform::Sprite>(UNKNOWN);
}

void LoadBundlePicture(const Core::BundleLibItem* bundle, const std::string& name, OnSprite onDone) {
    // Without the picture service or a bundle the answer is null, given at once.
    auto* pictures = IBundlePictures::TryGet();
    if (pictures && bundle) pictures->LoadSprite(*bundle, name, std::move(onDone));
    else onDone(nullptr);
}

void LoadDropPicture(const DropItem& item, OnSprite onDone) {
    // Keeps its own copy of `onDone`, since the last line still needs the original. A skin whose
    // picture fails to load becomes a gift.
    const OnSprite onSkin = [onDone](Picture picture) { onDone(picture ? std::move(picture) : MainPicture(UNKNOWN)); };
    if (item.type == DropItem::DECOR_SKIN) {
        const DecorSkinLibItem* skin = DecorSkinLibrary::Get().GetItem(item.id);
        const DecorLibItem* decor = skin ? skin->Decor() : nullptr;
        if (decor) return decor->GetSpriteForPreview(skin->systemId, ESpriteType::Preview, onSkin);
    } else if (item.type == DropItem::WARDROBE_SKIN) {
        const NpcSkinLibItem* skin = NpcSkinLibrary::Get().GetItem(item.id);
        const NpcBodyPartLibItem* part = skin ? skin->NpcBodyPartLibItem() : nullptr;
        if (part) return skin->GetSpriteForPreview(part->name, ESpriteType::Preview, onSkin);
    }
    // Reached by plain items, and by skins whose library entry, decor or body part is missing. The
    // returns above keep `onDone` from being called twice.
    onDone(MainPicture(item.Picture()));
}

} // namespace Quillmont::Game
