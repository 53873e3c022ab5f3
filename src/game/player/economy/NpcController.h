#pragma once
#include "game/player/PlayerSubcontroller.h"
#include "game/player/save/HomeData.h"

namespace Quillmont::Game {

struct NpcSkinLibItem;

/// What the people of the story own and wear. Asking about somebody makes the record.
class NpcController final : public PlayerSubcontroller {
public:
    void ReloadData(Save::PlayerData& data) override;
    void Clear() override { _npcData = nullptr; }
    void Init() override {}
    void Dispose() override { Clear(); }

    const std::vector<Save::NpcStateItem>& GetNpcs() const { return _npcData->npcs; }
    std::vector<const Save::NpcStateItem*> GetActiveNpcs() const;
    void UpdateNpcs() { DispatchInternalDataChanged(); }
    /// Valid until somebody new is asked about; fails for somebody whom the library does not know.
    Save::NpcStateItem& GetNpc(int npcId);
    Save::NpcStateItem* GetNpc(std::string_view scenePath); ///< null when nobody belongs there
    /// Puts the untidy look on, over what is worn.
    static void SetTrashSkins(Save::NpcStateItem& npc);
    /// Whose wardrobe a skin goes to that the player gets. What fits anybody hangs in that of the main character.
    static int OwnerOf(const NpcSkinLibItem& skin);

    /// Puts a skin on and takes off what does not go with it. A default one only takes off.
    void SetSkin(int npcId, int skinId);
    /// Takes the place of what is worn at that part of the body.
    void SelectSkin(int npcId, int skinId);
    void UnselectSkin(int npcId, int skinId);
    void UnselectSkinByPart(int npcId, int bodyPartId);
    bool SelectedSkin(int npcId, int skinId);
    int GetSkinByPart(int npcId, int bodyPartId); ///< what is worn there; 0: nothing
    bool SelectedSkinByPart(int npcId, int bodyPartId) { return GetSkinByPart(npcId, bodyPartId) > 0; }

    void AddSkin(int npcId, int skinId); ///< not one that nobody can own
    void AddPaidSkin(int npcId, int skinId);
    void RemoveSkin(int npcId, int skinId);
    void RemoveSkins(int npcId); ///< those that were not paid, and all that is worn
    static std::vector<int> GetAllSkins(const Save::NpcStateItem& npc, bool includePaid);
    bool HasSkin(int npcId, int skinId, bool includePaid);
    bool HasSkinByPart(int npcId, int bodyPartId, bool includePaid);
    std::vector<int> GetNotDefaultSkins(int npcId, bool includePaid);

private:
    Save::NpcData* _npcData = nullptr;
};

} // namespace Quillmont::Game
