/*
 * Names the JSON keys of decor, characters and avatar. DecorData and NpcData list whole vectors,
 * whose elements have their own Fields.
 */
#include "game/player/save/HomeData.h"

namespace Quillmont::Game::Save {

void DecorItem::Fields(Base::JsonFields& f) {
    f("decorPath", decorPath)("state", state)("skins", skins)("seenSkins", seenSkins);
}

void PendingItem::Fields(Base::JsonFields& f) { f("id", id)("isShowed", isShowed)("isPaid", isPaid); }

void DecorData::Fields(Base::JsonFields& f) { f("decorItems", decorItems)("pendingDecors", pendingDecors); }

void NpcStateItem::Fields(Base::JsonFields& f) {
    // The three skin lists go under separate keys, so a change to one has to keep the others in
    // step by itself.
    f("id", id)("npcPath", npcPath)("selectedSkins", selectedSkins)("availableSkins", availableSkins);
    f("paidSkins", paidSkins)("enabled", enabled);
}

void NpcData::Fields(Base::JsonFields& f) { f("npcs", npcs); }

void AvatarData::Fields(Base::JsonFields& f) {
    f("nickname", nickname)("avatarType", avatarType)("avatarLibItemId", avatarLibItemId);
}

} // namespace Quillmont::Game::Save
