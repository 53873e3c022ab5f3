/*
 * Links the places of the story: a skin belongs to a decor, a decor to a room, a room to a
 * location, and each link is a number looked up in the other library. Progress and ownership are
 * not stored in the items but asked of the player's quests and decor. Searches by scene path and
 * by decor use indexes that are built at the first request and dropped in OnClear, since they hold
 * pointers to the items.
 */
#include "game/player/library/HomeLibraries.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/economy/DecorController.h"
#include "game/player/library/QuestLibraries.h"
#include "game/player/library/ScenePaths.h"
#include "game/player/quests/QuestController.h"

namespace Quillmont::Game {

LocationLibrary::LocationLibrary() : BaseItemListLibrary("location", false) {}
RoomLibrary::RoomLibrary() : BaseItemListLibrary("room", false) {}
DecorLibrary::DecorLibrary() : BaseItemListLibrary("decor", false) {}
DecorSkinLibrary::DecorSkinLibrary() : BaseItemListLibrary("decorSkins", false) {}
DecorTypeLibrary::DecorTypeLibrary() : BaseItemListLibrary("decorType", false) {}

void LocationLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("name", name)("gameName", gameName)("locationDescription", locationDescription)("npc", npc)("bundle", bundle);
}

NpcLibItem* LocationLibItem::Npc() const { return NpcLibrary::Get().GetItem(npc); }
Core::BundleLibItem* LocationLibItem::AssetBundle() const { return Core::BundleLibrary::Get().GetItem(bundle); }

bool LocationLibItem::IsActiveInNavigation() const {
    const QuestChapterLibItem* current = Player::Get().Quests->CurrentChapter();
    return (current && current->location == id) || IsComplete();
}

// Finds the first chapter set in this location and looks for its id among the completed ones. A
// location without a chapter is never complete.
bool LocationLibItem::IsComplete() const {
    const QuestController& quests = *Player::Get().Quests;
    const auto chapter = std::ranges::find(quests.Chapters(), id, &QuestChapterLibItem::location);
    return chapter != quests.Chapters().end() &&
           std::ranges::find(quests.CompletedChapters(), (*chapter)->id) != quests.CompletedChapters().end();
}

void RoomLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("title", title)("name", name)("quest", quest)("location", location);
    f("initialStateBundleId", initialStateBundleId);
}

Core::BundleLibItem* RoomLibItem::GetInitialBundle() const {
    return Core::BundleLibrary::Get().GetItem(initialStateBundleId);
}

void DecorLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("scenePath", scenePath)("room", room)("name", name)("animation", animation)("zoom", zoom);
}

// Goes by way of the room, so a decor whose room is unknown has no location.
LocationLibItem* DecorLibItem::Location() const {
    const RoomLibItem* item = RoomLibrary::Get().GetItem(room);
    return item ? LocationLibrary::Get().GetItem(item->location) : nullptr;
}

// State "red" with type Preview asks the bundle for "red_preview.png" in the folder of the decor.
// Without a bundle the callback is called with null before this method returns.
void DecorLibItem::GetSpriteForPreview(const std::string& state, ESpriteType type, const OnSprite& onDone,
                                       bool notLoadingSpriteIsValid) const {
    const Core::BundleLibItem* bundle = DecorSkinLibrary::FindBundleById(id, state);
    if (!bundle) {
        Core::Debug::LogError("No bundle found for object with systemId: " + state);
        return onDone(nullptr);
    }
    const std::string name = state + (type == ESpriteType::Preview ? "_preview.png"
                                      : type == ESpriteType::Card  ? "_card.png"
                                                                   : "");
    LoadPreview(
        *bundle, AssetPath() + "/" + name,
        Base::Format("Sprite for decor with decorLibItemId {0} and systemId {1} -  is loading", id, state),
        Base::Format("нет картинки {0} для декора id {1}, systemId {2}, id бандла {3}", name, id, state, bundle->id),
        notLoadingSpriteIsValid, onDone);
}

void DecorSkinLibItem::Fields(Base::JsonFields& f) {
    SkinLibItem::Fields(f);
    f("title", title)("systemId", systemId)("systemName", systemName)("decorId", decorId)("bundleId", bundleId);
    f("defaultDecor", defaultDecor);
}

DecorLibItem* DecorSkinLibItem::Decor() const { return DecorLibrary::Get().GetItem(decorId); }

// Ownership is kept by scene path and system id, not by the id of the skin, so changing either in
// the data detaches skins that players already have. A skin without a decor counts as not owned.
bool DecorSkinLibItem::IsOwned() const {
    const DecorLibItem* decor = Decor();
    return decor && Player::Get().Decor->HasSkin(decor->scenePath, systemId);
}

void DecorTypeLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("fileName", fileName);
}

// The first chapter decides, so there is no default location while the chapters are not loaded.
LocationLibItem* LocationLibrary::GetDefaultLocation() {
    const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByOrder(0, false);
    return chapter ? GetItem(chapter->location) : nullptr;
}

RoomLibItem* RoomLibrary::GetItemByName(std::string_view name) {
    // This name is tied to a fixed id and answered without looking at the names in the data. Other
    // names must match exactly, case included.
    if (name == "Garden_1") return GetItem(GARDEN_1_ROOM_ID);
    for (RoomLibItem& room : EnumerateItems())
        if (room.name == name) return &room;
    return nullptr;
}

// Both the keys and the request are put in lower case, which is what makes the search ignore case.
// Decors without a path are left out of the index.
DecorLibItem* DecorLibrary::GetItemByScenePath(std::string_view path) {
    if (_byScenePath.empty())
        for (DecorLibItem& decor : EnumerateItems()) {
            if (decor.scenePath.empty()) continue;
            // On a duplicate path emplace keeps the entry that is there, so the first decor wins
            // and the later one is only reported.
            const auto [first, isNew] = _byScenePath.emplace(Base::ToLower(decor.scenePath), &decor);
            if (!isNew)
                Core::Debug::LogErrorFormat("Дублируется scenePath в decorId={0} и decorId={1}", decor.id,
                                            first->second->id);
        }
    const auto found = _byScenePath.find(Base::ToLower(path));
    return found == _byScenePath.end() ? nullptr : found->second;
}

// Works on the whole list because a duplicate cannot be seen from one item alone.
bool DecorLibrary::TestItemsAreValid(std::span<DecorLibItem> items) {
    return HaveDistinctScenePaths(items, "Дублируется scenePath в decorId={0} и decorId={1}");
}

DecorSkinLibItem* DecorSkinLibrary::GetItem(int decorId, std::string_view state) {
    // Skins without a system id are skipped, so an empty state never finds one.
    for (DecorSkinLibItem* skin : EnumerateItemsForDecor(decorId))
        if (!skin->systemId.empty() && Base::EqualsIgnoreCase(skin->systemId, state)) return skin;
    return nullptr;
}

// Skins whose decor is not found are left out of the index, so the decors have to be loaded before
// the first call. The reference points into the index, or to the shared empty list, and must not
// be kept beyond OnClear.
const DecorSkinLibrary::Skins& DecorSkinLibrary::EnumerateItemsForDecor(int decorId) {
    static const Skins NONE;
    if (_byDecor.empty())
        for (DecorSkinLibItem& skin : EnumerateItems())
            if (skin.Decor()) _byDecor[skin.decorId].push_back(&skin);
    const auto found = _byDecor.find(decorId);
    return found == _byDecor.end() ? NONE : found->second;
}

DecorSkinLibrary::Skins DecorSkinLibrary::EnumerateDefaultSkinsForDecor(int decorId) {
    // A copy, because the filter below would otherwise remove skins from the index.
    Skins skins = EnumerateItemsForDecor(decorId);
    std::erase_if(skins, [](const DecorSkinLibItem* skin) { return !skin->defaultDecor; });
    return skins;
}

// Only a missing skin is logged here; when the skin exists but its bundle does not, the caller has
// to report it.
Core::BundleLibItem* DecorSkinLibrary::FindBundleById(int decorId, std::string_view state) {
    if (const DecorSkinLibItem* skin = Get().GetItem(decorId, state))
        return Core::BundleLibrary::Get().GetItem(skin->bundleId);
    Core::Debug::LogErrorFormat("Для декора id={0} нет скина {1}", decorId, state);
    return nullptr;
}

} // namespace Quillmont::Game
