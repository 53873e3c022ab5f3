/*
 * Maps events and stickers to their JSON keys. An event is read from the outside in: its own
 * fields first, then the nested event data, which in turn reads its level rewards, pages, decors
 * and gacha rewards through their own Fields. One EventData serves all kinds of event, so it lists
 * the keys of every kind side by side.
 */
#include "game/player/library/EventLibraries.h"

namespace Quillmont::Game {

void EventLibItem::Drop::Fields(Base::JsonFields& f) { f("drop", drop); }
void EventLibItem::BattlePassDecors::Fields(Base::JsonFields& f) { f("decorSkins", decorSkins)("price", price); }
void EventLibItem::GachaReward::Fields(Base::JsonFields& f) { f("weight", weight)("drop", drop)("rare", rare); }
void EventLibItem::EventData::StickerAlbumPage::Fields(Base::JsonFields& f) {
    f("stickers", stickers)("pageDrop", pageDrop);
}

EventLibrary::EventLibrary() : BaseItemListLibrary("event", false) {}
StickerLibrary::StickerLibrary() : BaseItemListLibrary("stickers", false) {}

void EventLibItem::MysteryCaseRangeRewards::Fields(Base::JsonFields& f) {
    f("firstLevel", firstLevel)("finalLevel", finalLevel)("guaranteedRewardLevel", guaranteedRewardLevel);
    f("chanceWinning", chanceWinning)("reward", reward);
}

// The strings are the keys in the document, so renaming a member is harmless but changing a string
// cuts it off from its data. Case differs between neighbours: "beeScoreMatch" but
// "BeeScoreSpinner".
void EventLibItem::EventData::Fields(Base::JsonFields& f) {
    f("type", type)("begin", begin)("end", end)("duration", duration)("durationInDays", durationInDays);
    f("iteration", iteration)("iterationInDays", iterationInDays)("startOnLevel", startOnLevel);
    f("lifeRecoveryTime", lifeRecoveryTime)("levelRewards", levelRewards)("finalReward", finalReward);
    f("collectItem", collectItem)("timeToNewSticker", timeToNewSticker)("pages", pages);
    f("battlePassType", battlePassType)("decors", decors)("mainColor", mainColor)("bannerColor", bannerColor);
    f("borderColor", borderColor)("dialog", dialog)("scoreToLaunch", scoreToLaunch)("beeScoreMatch", beeScoreMatch);
    f("BeeScoreSpinner", BeeScoreSpinner)("activeForHard", activeForHard)("rewards", rewards)("cooldown", cooldown);
    f("rateCurrency", rateCurrency);
}

// The base call comes first and handles the fields that all library items share; what follows
// belongs to events alone.
void EventLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("title", title)("startDescription", startDescription)("targeting", targeting)("event", event);
    f("incompatibility", incompatibility)("uiBundle", uiBundle)("artBundle", artBundle)("arrayDrop", arrayDrop);
    f("dropConditions", dropConditions)("centralDecor", centralDecor);
}

void StickerLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("name", name)("weight", weight);
}

} // namespace Quillmont::Game
