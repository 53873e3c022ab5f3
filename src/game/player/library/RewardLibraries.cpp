/*
 * Binds rewards, daily rows and notifications to their JSON keys and searches the rewards and
 * notifications. The searches go through the items in library order and answer with pointers to
 * them, not copies.
 */
#include "game/player/library/RewardLibraries.h"
#include "game/player/Player.h"

namespace Quillmont::Game {

void DailyLibItem::Day::Fields(Base::JsonFields& f) { f("dayDrop", dayDrop); }
void NotificationLibItem::NotificationText::Fields(Base::JsonFields& f) {
    f("uniqId", uniqId)("title", title)("message", message);
}

RewardLibrary::RewardLibrary() : BaseItemListLibrary("reward", false) {}
DailyLibrary::DailyLibrary() : BaseItemListLibrary("daily", false) {}
NotificationLibrary::NotificationLibrary() : BaseItemListLibrary("notificationMobile", false) {}

// The base has to bind its own fields too; without that call they would be left out. The other two
// items do the same.
void RewardLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("title", title)("text1", text1)("text2", text2)("targeting", targeting)("type", type)("drop", drop);
}

void DailyLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("typeId", typeId)("priority", priority)("days", days)("targeting", targeting)("repeat", repeat);
    f("durationInDays", durationInDays);
}

void NotificationLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("name", name)("text", text)("priority", priority)("clearFlag", clearFlag);
}

std::vector<RewardLibItem*> RewardLibrary::GetItemsByType(std::string_view type) {
    std::vector<RewardLibItem*> items;
    for (RewardLibItem& item : EnumerateItems())
        if (item.type == type) items.push_back(&item);
    return items;
}

// Library order decides: if the second and the third item of a type both suit the player, the
// second is given. Null when no item has the type or none suits.
RewardLibItem* RewardLibrary::GetItemByTargeting(std::string_view type) {
    for (RewardLibItem* item : GetItemsByType(type))
        if (Player::Get().CheckTargeting(item->targeting)) return item;
    return nullptr;
}

// Names are compared exactly, and the earlier of two equal ones wins. Null when there is none.
NotificationLibItem* NotificationLibrary::GetItemByIdentifier(std::string_view name) {
    for (NotificationLibItem& item : EnumerateItems())
        if (item.name == name) return &item;
    return nullptr;
}

} // namespace Quillmont::Game
