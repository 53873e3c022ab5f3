/*
 * Describes the player's home as saved: its decor, its characters and the player's avatar.
 * DecorData and NpcData are the containers, and their items carry the details. Every struct can
 * list its fields for JSON and be compared member by member.
 */
#pragma once
#include "base/Json.h"

namespace Quillmont::Game::Save {

struct DecorItem {
    std::string decorPath;          ///< in the scene
    std::string state;              ///< the chosen state or skin
    std::vector<std::string> skins; ///< owned
    std::vector<std::string> seenSkins;

    void Fields(Base::JsonFields& f);
    // Vectors compare in order, so the same skins in another order make two items unequal.
    bool operator==(const DecorItem&) const = default;
};

// Known by a number, while a DecorItem is known by its path; nothing in these structs links the
// two.
struct PendingItem {
    int id = 0;
    bool isShowed = false;
    bool isPaid = false;

    void Fields(Base::JsonFields& f);
    bool operator==(const PendingItem&) const = default;
};

struct DecorData {
    std::vector<DecorItem> decorItems;
    std::vector<PendingItem> pendingDecors;

    void Fields(Base::JsonFields& f);
    bool operator==(const DecorData&) const = default;
};

struct NpcStateItem {
    int id = 0;
    std::string npcPath;
    std::vector<int> selectedSkins;
    std::vector<int> availableSkins; ///< owned; with the paid ones they are all that the character has
    std::vector<int> paidSkins;
    bool enabled = false;

    void Fields(Base::JsonFields& f);
    bool operator==(const NpcStateItem&) const = default;
};

struct NpcData {
    std::vector<NpcStateItem> npcs;

    void Fields(Base::JsonFields& f);
    bool operator==(const NpcData&) const = default;
};

// The explicit numbers keep their meaning when a type is added in between.
enum class EAvatarType : std::int32_t { Male = 0, Female = 1, Facebook = 2, Image = 3 };

struct AvatarData {
    std::string nickname;
    EAvatarType avatarType = EAvatarType::Male;
    int avatarLibItemId = 0; ///< for an image

    void Fields(Base::JsonFields& f);
    bool operator==(const AvatarData&) const = default;
};

} // namespace Quillmont::Game::Save
