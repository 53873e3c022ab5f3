/*
 * Keeps one record per place of the home, with its chosen state, owned skins and seen skins, and
 * beside them a list of pending decor skins. Lookups go through GetOrCreateDecorItem, which
 * compares paths without regard to case and adds an empty record when none fits. Changes are made
 * in the save itself and then announced with DispatchInternalDataChanged. ReloadData must come
 * first, since the methods work on the save it points to.
 */
#include "game/player/economy/DecorController.h"
#include "base/Text.h"
#include "game/player/economy/IEconomyGame.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>
#include <set>

namespace Quillmont::Game {
namespace {

bool Contains(const std::vector<std::string>& skins, std::string_view skin) {
    return std::ranges::find(skins, skin) != skins.end();
}

/// 0 when the library has no such skin.
int DecorOf(int skinId) {
    const DecorSkinLibItem* skin = DecorSkinLibrary::Get().GetItem(skinId);
    return skin ? skin->decorId : 0;
}

} // namespace

void DecorController::ReloadData(Save::PlayerData& data) { _decorData = &data.decorData; }

Save::DecorItem& DecorController::GetOrCreateDecorItem(std::string_view scenePath) {
    for (Save::DecorItem& item : _decorData->decorItems)
        if (Base::EqualsIgnoreCase(item.decorPath, scenePath)) return item;
    // The new record keeps the path as first spelled. Growing the vector may move the others, so
    // references taken earlier no longer hold.
    return _decorData->decorItems.emplace_back(Save::DecorItem{std::string(scenePath), {}, {}, {}});
}

void DecorController::SetState(std::string_view scenePath, const std::string& state) {
    GetOrCreateDecorItem(scenePath).state = state;
    DispatchInternalDataChanged();
}

bool DecorController::IsLocked(std::string_view scenePath) {
    const std::string& state = GetState(scenePath);
    // A place just created has an empty state and counts as locked, as does "State_1"; "Var_2"
    // does not.
    return state.find("Var_") == std::string::npos && state.find("var_") == std::string::npos;
}

bool DecorController::IsLook(std::string_view name) {
    // Split at the first underscore: "Var_1" gives "Var" and 1, while "My_Var_1" fails because
    // what follows "My" is not a number.
    const std::size_t mark = name.find('_');
    if (mark == name.npos || !Base::ParseInt(name.substr(mark + 1))) return false;
    const std::string_view kind = name.substr(0, mark);
    return Base::EqualsIgnoreCase(kind, "State") || Base::EqualsIgnoreCase(kind, "Var");
}

void DecorController::AddOnce(std::vector<std::string>& skins, const std::string& skin) {
    // A skin already there returns early, so nothing is announced when nothing changed.
    if (Contains(skins, skin)) return;
    skins.push_back(skin);
    DispatchInternalDataChanged();
}

void DecorController::AddSkin(std::string_view scenePath, const std::string& skin) {
    AddOnce(GetOrCreateDecorItem(scenePath).skins, skin);
}

bool DecorController::HasSkin(std::string_view scenePath, std::string_view skin) {
    return Contains(GetSkins(scenePath), skin);
}

void DecorController::AddSeenSkin(std::string_view scenePath, const std::string& skin) {
    AddOnce(GetOrCreateDecorItem(scenePath).seenSkins, skin);
}

bool DecorController::HasSeenSkin(std::string_view scenePath, std::string_view skin) {
    return Contains(GetOrCreateDecorItem(scenePath).seenSkins, skin);
}

void DecorController::RemoveSkins() {
    // The pending decors are a separate list and stay.
    _decorData->decorItems.clear();
    DispatchInternalDataChanged();
}

std::vector<const Save::DecorItem*> DecorController::GetDecorsByRoom(std::string_view roomPath) const {
    std::vector<const Save::DecorItem*> decors;
    for (const Save::DecorItem& item : _decorData->decorItems)
        if (item.decorPath.find(roomPath) != std::string::npos) decors.push_back(&item);
    return decors;
}

void DecorController::SetPendingItemShowed(int index) {
    // The index is a position in PendingDecors, not a skin id as in RemovePendingDecor; at throws
    // when it is out of range.
    Save::PendingItem& item = _decorData->pendingDecors.at(static_cast<std::size_t>(index));
    item = {item.id, true, false};
    DispatchInternalDataChanged();
}

void DecorController::RemovePendingDecor(int decorSkinId) {
    auto& pending = _decorData->pendingDecors;
    // The named skin must go before duplicates are dropped. With skins 11 and 12 of one decor,
    // removing 11 leaves 12; the other way round, 12 would go as a duplicate and then 11 as well,
    // leaving none.
    if (const auto found = std::ranges::find(pending, decorSkinId, &Save::PendingItem::id); found != pending.end())
        pending.erase(found);
    std::set<int> met;
    // The first skin met for a decor stays. The set is captured by reference so that copies of the
    // predicate share it.
    std::erase_if(pending, [&met](const Save::PendingItem& item) { return !met.insert(DecorOf(item.id)).second; });
    DispatchInternalDataChanged();
}

void DecorController::TrySetDecorFromDrop(const DecorSkinLibItem& skin) {
    const DecorLibItem* decor = skin.Decor();
    if (!decor) return;
    // The state is saved when ShowDecor calls back, not before. Path and state are copied into the
    // callback, since the skin may be gone by then.
    IEconomyGame::Get().ShowDecor(*decor, skin.systemId,
                                  Bind(this, [this, path = decor->scenePath, state = skin.systemId] {
                                      // Clear may have run in the meantime, and then there is no
                                      // save to write to.
                                      if (_decorData) SetState(path, state);
                                  }));
}

} // namespace Quillmont::Game
