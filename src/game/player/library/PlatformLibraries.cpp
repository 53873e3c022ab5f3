/*
 * Binds avatars, letters, platform actions and rating windows to their JSON names, and picks
 * entries that suit the player. For a rating window, an item must first have a trigger that fits
 * the current level, then pass all its targeting rules; the lowest order wins. Buying an avatar
 * and showing a rating window both depend on the state of Player, so their answers can change
 * between calls.
 */
#include "game/player/library/PlatformLibraries.h"
#include "base/Random.h"
#include "base/Text.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"

namespace Quillmont::Game {

void PlatformActionLibItem::DropList::Fields(Base::JsonFields& f) { f("limit", limit)("drop", drop); }
void PlatformActionLibItem::PlatformParam::Fields(Base::JsonFields& f) {
    f("message", message)("targeting", targeting)("dropList", dropList);
}
void PlatformActionLibItem::PlatformItem::Fields(Base::JsonFields& f) { f("type", type)("param", param); }
void RateUsWindowLibItem::ShowTargetingData::Fields(Base::JsonFields& f) { f("targeting", targeting); }
void RateUsWindowLibItem::ShowTriggerData::Fields(Base::JsonFields& f) {
    f("triggerType", triggerType)("value", value);
}

AvatarsLibrary::AvatarsLibrary() : BaseItemListLibrary("avatars", false) {}
FakeMailLibrary::FakeMailLibrary() : BaseItemListLibrary("fakeMail", false) {}
PlatformActionLibrary::PlatformActionLibrary() : BaseItemListLibrary("platformAction", false) {}
RateUsWindowLibrary::RateUsWindowLibrary() : BaseItemListLibrary("rateWindow", false) {}

void AvatarsLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("gameName", gameName)("uiBundle", uiBundle)("def", def)("paidSettings", paidSettings)("skin", skin);
}

void FakeMailLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("textBody", textBody)("textButton", textButton)("platformAction", platformAction);
}

void PlatformActionLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("action", action);
}

void RateUsWindowLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("windowType", windowType)("drops", drops)("showTargeting", showTargeting)("showTrigger", showTrigger);
    f("goodRatingAction", goodRatingAction)("badRatingAction", badRatingAction)("order", order);
    f("goodRatingMinValue", goodRatingMinValue)("positiveLink", positiveLink)("negativeLink", negativeLink);
}

// An avatar that is not paid is never available in this sense, whatever its targeting says.
bool AvatarsLibItem::IsAvailable() const { return IsPaid() && Player::Get().CheckTargeting(paidSettings.Targeting()); }

const AvatarsLibItem& AvatarsLibrary::GetRandomAvatar() {
    const auto items = EnumerateItems();
    if (items.empty()) throw Base::Error("Avatars list is empty!");
    // With 5 avatars the valid indices are 0 to 4, so this relies on Range leaving out its upper
    // end. The check above keeps an empty list from getting here.
    return items[static_cast<std::size_t>(Base::Random::Shared().Range(0, ItemCount()))];
}

/// No other moments than won levels are known. Their value is the order of the level that comes next.
const RateUsWindowLibItem::ShowTriggerData*
RateUsWindowLibItem::GetSuitableTriggerData(std::string_view triggerType) const {
    if (triggerType != "winLevel") return nullptr;
    const std::uint32_t level = Player::Get().Levels->CurrentLevelOrder();
    const auto found = std::ranges::find_if(showTrigger, [&](const ShowTriggerData& trigger) {
        // The value is text: "7" fits when the level order is 7. Text that is no number counts as
        // 0. The comparison is by value across signed and unsigned, so a negative number never
        // fits.
        return trigger.triggerType == triggerType && std::cmp_equal(Base::ParseInt(trigger.value).value_or(0), level);
    });
    return found == showTrigger.end() ? nullptr : &*found;
}

const RateUsWindowLibItem* RateUsWindowLibrary::GetSuitableItem(std::string_view triggerType) {
    const RateUsWindowLibItem* best = nullptr;
    for (const RateUsWindowLibItem& item : EnumerateItems()) {
        // Because of >=, the first of several items with equal order stays: of orders 3, 1, 1 the
        // second item is returned if all suit. An item without a fitting trigger never becomes the
        // best, however low its order.
        if ((best && item.order >= best->order) || !item.GetSuitableTriggerData(triggerType)) continue;
        const auto matches = [](const RateUsWindowLibItem::ShowTargetingData& entry) {
            return Player::Get().CheckTargeting(entry.targeting);
        };
        // An item with no targeting entries suits everybody, whereas one with no triggers was
        // already passed over above.
        if (std::ranges::all_of(item.showTargeting, matches)) best = &item;
    }
    return best;
}

} // namespace Quillmont::Game
