#pragma once
#include "game/player/library/CharacterLibraries.h"

/// The places of the story and what stands in them.
namespace Quillmont::Game {

struct LocationLibItem final : Core::BaseLibItem {
    std::string name; ///< for the makers
    std::string gameName, locationDescription;
    int npc = 0; ///< whose place it is
    int bundle = 0;

    NpcLibItem* Npc() const;
    Core::BundleLibItem* AssetBundle() const;
    bool IsActiveInNavigation() const; ///< the story is or was here
    bool IsComplete() const;           ///< the story was here
    void Fields(Base::JsonFields& f);
};

/// Part of a location.
struct RoomLibItem final : Core::BaseLibItem {
    std::string title;
    std::string name; ///< of its scene
    int quest = 0;    ///< that opens it
    int location = 0;
    int initialStateBundleId = 0;

    Core::BundleLibItem* GetInitialBundle() const;
    void Fields(Base::JsonFields& f);
};

struct DecorLibItem final : Core::BaseLibItem {
    std::string scenePath; ///< where it stands in its location
    int room = 0;
    std::string name;
    std::string animation; ///< "bouncing", "highlighting" or none
    float zoom = 0;        ///< of the camera in cutscenes; 0: as it is

    LocationLibItem* Location() const;
    std::string AssetPath() const { return "Assets/Artdes/" + scenePath; }
    /// The picture of one of its looks.
    void GetSpriteForPreview(const std::string& state, ESpriteType type, const OnSprite& onDone,
                             bool notLoadingSpriteIsValid = false) const;
    void Fields(Base::JsonFields& f);
};

/// One look of a decor.
struct DecorSkinLibItem : SkinLibItem {
    std::string title;
    std::string systemId; ///< the state of the decor that shows it
    std::string systemName;
    int decorId = 0;
    int bundleId = 0;
    bool defaultDecor = false;

    DecorLibItem* Decor() const;
    bool IsOwned() const override;
    void Fields(Base::JsonFields& f);
};

struct DecorTypeLibItem final : Core::BaseLibItem {
    std::string fileName;
    void Fields(Base::JsonFields& f);
};

class LocationLibrary final : public Core::BaseItemListLibrary<LocationLibrary, LocationLibItem> {
public:
    LocationLibrary();
    /// Where the story begins.
    LocationLibItem* GetDefaultLocation();
};

class RoomLibrary final : public Core::BaseItemListLibrary<RoomLibrary, RoomLibItem> {
public:
    static constexpr int GARDEN_1_ROOM_ID = 7;

    RoomLibrary();
    RoomLibItem* GetItemByName(std::string_view name);
};

class DecorLibrary final : public Core::BaseItemListLibrary<DecorLibrary, DecorLibItem> {
public:
    DecorLibrary();
    /// Case is ignored.
    DecorLibItem* GetItemByScenePath(std::string_view path);

protected:
    void OnClear() override { _byScenePath.clear(); }
    bool SupportsValidation() const override { return true; }
    bool TestItemsAreValid(std::span<DecorLibItem> items) override;

private:
    std::unordered_map<std::string, DecorLibItem*> _byScenePath;
};

class DecorSkinLibrary final : public Core::BaseItemListLibrary<DecorSkinLibrary, DecorSkinLibItem> {
public:
    using Skins = std::vector<DecorSkinLibItem*>;

    DecorSkinLibrary();
    using BaseItemListLibrary::GetItem;
    /// Case is ignored.
    DecorSkinLibItem* GetItem(int decorId, std::string_view state);
    /// None for a decor that does not exist.
    const Skins& EnumerateItemsForDecor(int decorId);
    Skins EnumerateDefaultSkinsForDecor(int decorId);
    /// Tells when there is no such skin.
    static Core::BundleLibItem* FindBundleById(int decorId, std::string_view state);

protected:
    void OnClear() override { _byDecor.clear(); }
    bool SupportsValidation() const override { return true; }

private:
    std::unordered_map<int, Skins> _byDecor;
};

class DecorTypeLibrary final : public Core::BaseItemListLibrary<DecorTypeLibrary, DecorTypeLibItem> {
public:
    DecorTypeLibrary();
};

} // namespace Quillmont::Game
