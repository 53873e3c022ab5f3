/*
 * Keeps one record in the save for each character: what it has, what was paid for and what it
 * wears, each as a list of skin ids. The part of the body is not saved with a skin but looked up
 * in the library each time. `_npcData` points to the data given to ReloadData, so that call comes
 * first and nothing here works after Clear. Most calls go through GetNpc, which adds a missing
 * record, so even a question can lengthen the list and tell listeners.
 */
#include "game/player/economy/NpcController.h"
#include "core/logging/Debug.h"
#include "game/player/library/CharacterLibraries.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

NpcSkinLibItem* SkinItem(int skinId) { return NpcSkinLibrary::Get().GetItem(skinId); }

bool Contains(const std::vector<int>& skins, int skinId) { return std::ranges::find(skins, skinId) != skins.end(); }

// An id that the library does not know belongs to no part, so such a skin in the save is passed
// over when a part is searched.
bool IsOfPart(int skinId, int bodyPartId) {
    const NpcSkinLibItem* skin = SkinItem(skinId);
    return skin && skin->npcBodyPart == bodyPartId;
}

} // namespace

void NpcController::ReloadData(Save::PlayerData& data) { _npcData = &data.npcData; }

// The pointers lead into the saved list itself. They hold until GetNpc adds a record, as the
// vector may then move.
std::vector<const Save::NpcStateItem*> NpcController::GetActiveNpcs() const {
    std::vector<const Save::NpcStateItem*> active;
    for (const Save::NpcStateItem& npc : _npcData->npcs)
        if (npc.enabled) active.push_back(&npc);
    return active;
}

Save::NpcStateItem& NpcController::GetNpc(int npcId) {
    auto& npcs = _npcData->npcs;
    if (const auto found = std::ranges::find(npcs, npcId, &Save::NpcStateItem::id); found != npcs.end()) return *found;
    const NpcLibItem* person = NpcLibrary::Get().GetItem(npcId);
    // Thrown before the list is touched, so an unknown id leaves no half-made record in the save.
    if (!person) throw Base::Error("NpcController: no npc " + std::to_string(npcId));
    Save::NpcStateItem npc{npcId, person->scenePath, {}, {}, {}, false};
    SetTrashSkins(npc);
    npcs.push_back(std::move(npc));
    DispatchInternalDataChanged();
    return npcs.back();
}

Save::NpcStateItem* NpcController::GetNpc(std::string_view scenePath) {
    const NpcLibItem* person = NpcLibrary::Get().GetItemByPath(scenePath);
    return person ? &GetNpc(person->id) : nullptr;
}

// Appends only what is not worn yet, so a second call adds nothing. It tells no listeners; the
// callers here do that once the record is complete.
void NpcController::SetTrashSkins(Save::NpcStateItem& npc) {
    for (const NpcSkinLibItem* skin : NpcSkinLibrary::Get().EnumerateTrashItemsForNpc(npc.id))
        if (!Contains(npc.selectedSkins, skin->id)) npc.selectedSkins.push_back(skin->id);
}

int NpcController::OwnerOf(const NpcSkinLibItem& skin) { return skin.npc ? skin.npc : NpcLibrary::MAIN_NPC_ID; }

void NpcController::SetSkin(int npcId, int skinId) {
    const NpcSkinLibItem* skin = SkinItem(skinId);
    if (!skin) return;
    // A default skin is not stored as worn: an empty part stands for it. Conflicts need no look
    // here, since nothing is put on.
    if (skin->defaultSkin) return UnselectSkinByPart(npcId, skin->npcBodyPart);
    if (SelectedSkin(npcId, skinId)) return;
    SelectSkin(npcId, skinId);
    // Conflicts are read from the part of the new skin only. A part that lists this one, but is
    // not listed here, stays dressed.
    if (const NpcBodyPartLibItem* part = skin->NpcBodyPartLibItem())
        for (const int other : part->conflictsWith)
            if (SelectedSkinByPart(npcId, other)) UnselectSkinByPart(npcId, other);
}

void NpcController::SelectSkin(int npcId, int skinId) {
    const NpcSkinLibItem* skin = SkinItem(skinId);
    if (!skin) return;
    auto& selected = GetNpc(npcId).selectedSkins;
    // GetSkinByPart asks for the same record again. It exists by now, so no record is added and
    // `selected` stays valid.
    if (const int worn = GetSkinByPart(npcId, skin->npcBodyPart)) std::erase(selected, worn);
    selected.push_back(skinId);
    DispatchInternalDataChanged();
}

void NpcController::UnselectSkin(int npcId, int skinId) {
    std::erase(GetNpc(npcId).selectedSkins, skinId);
    DispatchInternalDataChanged();
}

void NpcController::UnselectSkinByPart(int npcId, int bodyPartId) {
    // With nothing worn there, 0 is passed on as the skin. No worn skin is removed, yet listeners
    // are told all the same.
    UnselectSkin(npcId, GetSkinByPart(npcId, bodyPartId));
}

bool NpcController::SelectedSkin(int npcId, int skinId) { return Contains(GetNpc(npcId).selectedSkins, skinId); }

// The first match in the order of the list wins, and later skins of the same part are not seen.
int NpcController::GetSkinByPart(int npcId, int bodyPartId) {
    const auto& selected = GetNpc(npcId).selectedSkins;
    const auto found = std::ranges::find_if(selected, [=](int id) { return IsOfPart(id, bodyPartId); });
    return found == selected.end() ? 0 : *found;
}

void NpcController::AddSkin(int npcId, int skinId) {
    const NpcSkinLibItem* skin = SkinItem(skinId);
    // Default, untidy and hidden skins are refused silently, before GetNpc could make a record.
    if (!skin || skin->defaultSkin || skin->trashSkin || skin->dontShow) return;
    auto& available = GetNpc(npcId).availableSkins;
    if (!Contains(available, skinId)) available.push_back(skinId);
    DispatchInternalDataChanged();
}

// Unlike AddSkin it does not ask the library, so any id is kept. The list is separate, which lets
// RemoveSkins leave paid skins alone.
void NpcController::AddPaidSkin(int npcId, int skinId) {
    auto& paid = GetNpc(npcId).paidSkins;
    if (!Contains(paid, skinId)) paid.push_back(skinId);
    DispatchInternalDataChanged();
}

// Touches only the list of unpaid skins: one that is worn stays on, and one that was also paid for
// stays owned.
void NpcController::RemoveSkin(int npcId, int skinId) {
    std::erase(GetNpc(npcId).availableSkins, skinId);
    DispatchInternalDataChanged();
}

void NpcController::RemoveSkins(int npcId) {
    Save::NpcStateItem& npc = GetNpc(npcId);
    npc.availableSkins.clear();
    npc.selectedSkins.clear();
    // The untidy look went with the worn list, so it is put back as for a new record.
    SetTrashSkins(npc);
    DispatchInternalDataChanged();
}

// A skin that is in both lists comes twice.
std::vector<int> NpcController::GetAllSkins(const Save::NpcStateItem& npc, bool includePaid) {
    std::vector<int> all = npc.availableSkins;
    if (includePaid) all.insert(all.end(), npc.paidSkins.begin(), npc.paidSkins.end());
    return all;
}

bool NpcController::HasSkin(int npcId, int skinId, bool includePaid) {
    const Save::NpcStateItem& npc = GetNpc(npcId);
    return Contains(npc.availableSkins, skinId) || (includePaid && Contains(npc.paidSkins, skinId));
}

bool NpcController::HasSkinByPart(int npcId, int bodyPartId, bool includePaid) {
    for (const int id : GetAllSkins(GetNpc(npcId), includePaid)) {
        // An unknown skin is logged and the search goes on, so one outdated id does not hide the
        // owned skins behind it.
        if (!SkinItem(id)) Core::Debug::LogErrorFormat("Скин {0} выключен в админке", id);
        else if (IsOfPart(id, bodyPartId)) return id > 0;
    }
    return false;
}

std::vector<int> NpcController::GetNotDefaultSkins(int npcId, bool includePaid) {
    std::vector<int> skins = GetAllSkins(GetNpc(npcId), includePaid);
    // Works on a copy: unknown ids are left out of the answer but remain in the save.
    std::erase_if(skins, [](int id) {
        const NpcSkinLibItem* skin = SkinItem(id);
        if (!skin)
            Core::Debug::LogErrorFormat("Npc skin id={0} not found in the library, but the user has it in the save",
                                        id);
        return !skin || skin->defaultSkin;
    });
    return skins;
}

} // namespace Quillmont::Game
