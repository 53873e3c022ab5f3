/*
 * Binds the targeting conditions to their JSON keys, numbers the lists of rules and tells whether
 * a list holds conditions. A Fields method pairs keys with members, and nested conditions bring a
 * Fields of their own, so TargetingData hands over whole structs and vectors and ResponseTargeting
 * its optional data. Whether a player matches is not decided here.
 */
#include "game/player/library/ResponseTargeting.h"
#include <algorithm>
#include <atomic>

namespace Quillmont::Game {

void TargetingAppVersion::Fields(Base::JsonFields& f) { f("min", min)("max", max); }
void TargetingQuest::Fields(Base::JsonFields& f) { f("startQuest", startQuest)("duration", duration); }
void TargetingLocaleList::Fields(Base::JsonFields& f) { f("locale", locale); }
void TargetingChapter::Fields(Base::JsonFields& f) { f("min", min); }
void TargetingPlatform::Fields(Base::JsonFields& f) { f("platform", platform); }
void TargetingDate::Fields(Base::JsonFields& f) { f("start", start)("end", end); }
void TargetingSystemLanguage::Fields(Base::JsonFields& f) { f("systemLanguage", systemLanguage); }
void TargetingCountry::Fields(Base::JsonFields& f) { f("country", country); }
void TargetingRegisterMask::Fields(Base::JsonFields& f) { f("registerMask", registerMask); }
void TargetingRegisterDateInterval::Fields(Base::JsonFields& f) { f("min", min)("max", max); }
void TargetingExcludeAndroidSdkVersion::Fields(Base::JsonFields& f) { f("version", version); }
void TargetingDecorSkin::Fields(Base::JsonFields& f) { f("decorSkin", decorSkin); }
void TargetingBattlePassTimeLeft::Fields(Base::JsonFields& f) { f("battlePass", battlePass)("timeLeft", timeLeft); }
void TargetingBattlePassLevel::Fields(Base::JsonFields& f) {
    f("battlePass", battlePass)("minBPLevel", minBPLevel)("maxBPLevel", maxBPLevel);
}
void ResponseTargeting::Fields(Base::JsonFields& f) { f("data", data); }

// A new condition needs its key here as well as its member in the struct; without the key it keeps
// its default, whatever the document says.
void TargetingData::Fields(Base::JsonFields& f) {
    f("all", all)("level", level)("appVersion", appVersion)("payer", payer)("chapter", chapter)("decorSkin", decorSkin);
    f("countPaid", countPaid)("quest", quest)("paidMax", paidMax)("paidTotal", paidTotal);
    f("timeSinceLastPayment", timeSinceLastPayment)("daysGone", daysGone)("daysInARow", daysInARow);
    f("balance", balance)("levelsFailedInARow", levelsFailedInARow)("totalBoostsCount", totalBoostsCount);
    f("localeList", localeList)("lastChapter", lastChapter)("platform", platform)("date", date);
    f("systemLanguage", systemLanguage)("previousRating", previousRating)("country", country);
    f("registerMask", registerMask)("accessibleLevels", accessibleLevels)("adsDaysGone", adsDaysGone);
    f("deviceRam", deviceRam)("afAttribution", afAttribution)("afCampaign", afCampaign);
    f("androidSdkVersion", androidSdkVersion)("systemMemorySize", systemMemorySize);
    f("registerDateInterval", registerDateInterval)("npcSkinUnavailable", npcSkinUnavailable);
    f("excludeAndroidSdkVersions", excludeAndroidSdkVersions)("decorSkins", decorSkins);
    f("activeBattlePass", activeBattlePass)("bpTimeLeft", bpTimeLeft)("bpLevel", bpLevel);
    f("boughtBankId", boughtBankId)("notBoughtBankId", notBoughtBankId);
}

// Counts before it answers, so the first list gets 1 and 0 is not handed out. Copying list 1 gives
// the copy 2; moving list 1 instead leaves the new list with 1 and the emptied one with 2.
std::uint64_t TargetingRules::UniqueNumber::Next() {
    static std::atomic<std::uint64_t> last = 0; // documents may be read on a worker
    return ++last;
}

// Looks at whether data is there, not at what it says. An empty list is default, and so is one
// whose entries all lack data; an entry with data counts as filled in even if its conditions all
// stand at their defaults.
bool ResponseTargetingHelper::IsDefault(const TargetingRules& rules) {
    return std::ranges::none_of(rules, [](const ResponseTargeting& rule) { return rule.data.has_value(); });
}

} // namespace Quillmont::Game
