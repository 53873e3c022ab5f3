#pragma once
#include "core/library/BundleLibrary.h"
#include "game/player/economy/PaidSettings.h"
#include "game/player/library/SkinPreviews.h"

/// The people of the story and what they can wear.
namespace Quillmont::Game {

/// One look of somebody or something. Some are paid for, with money or with advertisements.
struct SkinLibItem : Core::BaseLibItem {
    PaidSettings paidSettings;

    virtual bool IsOwned() const = 0;
    virtual bool IsDefault() const { return false; }
    bool IsPaid() const { return paidSettings.isPaid; }
    // Whether the player may get it so.
    bool IsAvailablePaid() const;
    bool IsAvailableAds() const;
    bool IsAvailablePaidNotAds() const;

    void Fields(Base::JsonFields& f);
};

struct NpcLibItem final : Core::BaseLibItem {
    std::string title;
    int bundle = 0;
    std::string scenePath; ///< where they stand in their location
    int trashIdleQuest = 0;
    std::vector<std::string> emotion;
    std::string name; ///< for the makers

    Core::BundleLibItem* BaseAssetBundle() const;
    void Fields(Base::JsonFields& f);
};

struct NpcBodyPartLibItem final : Core::BaseLibItem {
    std::string name;
    std::vector<int> conflictsWith; ///< parts that are not worn together with it
    void Fields(Base::JsonFields& f);
};

struct NpcSkinLibItem final : SkinLibItem {
    std::string title, systemId, name;
    bool defaultSkin = false; ///< worn when nothing else is
    bool trashSkin = false;   ///< of the untidy look
    bool dontShow = false;    ///< not among those that players own
    int npcBodyPart = 0;
    int npc = 0; ///< 0: anybody
    int bundle = 0;

    bool IsOwned() const override;
    bool IsDefault() const override { return defaultSkin; }
    Game::NpcBodyPartLibItem* NpcBodyPartLibItem() const;
    Game::NpcLibItem* NpcLibItem() const;
    Core::BundleLibItem* AssetBundle() const;
    /// The picture of a part of the body that it covers.
    void GetSpriteForPreview(const std::string& bodyPartName, ESpriteType type, const OnSprite& onDone,
                             bool notLoadingSpriteIsValid = false) const;
    void Fields(Base::JsonFields& f);
};

class NpcLibrary final : public Core::BaseItemListLibrary<NpcLibrary, NpcLibItem> {
public:
    static constexpr int MAIN_NPC_ID = 1;

    NpcLibrary();
    /// Case is ignored.
    NpcLibItem* GetItemByPath(std::string_view path);

protected:
    bool SupportsValidation() const override { return true; }
    bool TestItemsAreValid(std::span<NpcLibItem> items) override;
};

/// Where players choose a part.
enum class DressingType : std::int32_t { Wardrobe = 0, Makeup = 1 };

class NpcBodyPartLibrary final : public Core::BaseItemListLibrary<NpcBodyPartLibrary, NpcBodyPartLibItem> {
public:
    static constexpr int TSHORT = 1, TROUSERS = 2, DRESS = 3, SHOES = 4, HAIR = 5, BROWS = 6, LIPS = 7, GLASSES = 8,
                         EARRINGS = 9, NECKLACE = 10, BRACELET = 11, BLUSH = 12, BEARD = 13, MOUSTACHE = 14, COAT = 15,
                         HAIR_COLOR = 16, EYESHADOW = 17, FACE = 18, HANDS = 19, EXTRA1 = 21, EXTRA2 = 22, EXTRA3 = 23,
                         EYE_COLOR = 24;
    // In the order in which they are offered.
    static constexpr std::array WARDROBE_PARTS{TSHORT, TROUSERS, DRESS,  SHOES,  BRACELET, COAT,
                                               FACE,   HANDS,    EXTRA1, EXTRA2, EXTRA3};
    static constexpr std::array MAKE_UP_PARTS{HAIR,  BROWS,     LIPS,       GLASSES,   EARRINGS, NECKLACE,
                                              BLUSH, EYESHADOW, HAIR_COLOR, EYE_COLOR, BEARD,    MOUSTACHE};

    NpcBodyPartLibrary();
    static DressingType GetDressingType(int bodyPartId); ///< fails for an unknown part
};

class NpcSkinLibrary final : public Core::BaseItemListLibrary<NpcSkinLibrary, NpcSkinLibItem> {
public:
    using Skins = std::vector<NpcSkinLibItem*>;

    NpcSkinLibrary();
    Skins EnumerateItemsForNpcAndBodyPart(int npcId, int bodyPartId);
    Skins EnumerateTrashItemsForNpc(int npcId);
    NpcSkinLibItem* GetItemByBundle(const Core::BundleLibItem& bundle);

protected:
    void OnClear() override { _byNpc.clear(); }

private:
    const Skins& OfNpc(int npcId);
    std::unordered_map<int, Skins> _byNpc;
};

} // namespace Quillmont::Game
