#pragma once
#include "game/player/PlayerSubcontroller.h"
#include "game/player/save/HomeData.h"

namespace Quillmont::Game {

struct DecorSkinLibItem;

/// What the player owns and has chosen for each place of the home. A place is known by its path in the scene, whatever
/// the case of its letters. Asking about a place makes its record.
class DecorController final : public PlayerSubcontroller {
public:
    void ReloadData(Save::PlayerData& data) override;
    void Clear() override { _decorData = nullptr; }
    void Init() override {}
    void Dispose() override { Clear(); }

    /// Valid until the next place is asked about.
    Save::DecorItem& GetOrCreateDecorItem(std::string_view scenePath);

    const std::string& GetState(std::string_view scenePath) { return GetOrCreateDecorItem(scenePath).state; }
    void SetState(std::string_view scenePath, const std::string& state);
    bool IsLocked(std::string_view scenePath); ///< no variant was chosen
    /// Whether a thing of this name is a state or a variant: "State_2", "Var_1".
    static bool IsLook(std::string_view name);

    const std::vector<std::string>& GetSkins(std::string_view scenePath) {
        return GetOrCreateDecorItem(scenePath).skins;
    }
    void AddSkin(std::string_view scenePath, const std::string& skin);
    bool HasSkin(std::string_view scenePath, std::string_view skin);
    bool HasAnySkin(std::string_view scenePath) { return !GetSkins(scenePath).empty(); }
    void AddSeenSkin(std::string_view scenePath, const std::string& skin);
    bool HasSeenSkin(std::string_view scenePath, std::string_view skin);
    void RemoveSkins(); ///< of all places, with everything else about them
    std::vector<const Save::DecorItem*> GetDecorsByRoom(std::string_view roomPath) const;

    const std::vector<Save::PendingItem>& PendingDecors() const { return _decorData->pendingDecors; }
    void SetPendingItemShowed(int index);
    /// Also leaves only one for each decor.
    void RemovePendingDecor(int decorSkinId);

    /// Shows a skin that was won.
    void TrySetDecorFromDrop(const DecorSkinLibItem& skin);

private:
    void AddOnce(std::vector<std::string>& skins, const std::string& skin);

    Save::DecorData* _decorData = nullptr;
};

} // namespace Quillmont::Game
