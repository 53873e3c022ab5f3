/*
 * Decides whether the player fits a list of targeting rules. Check looks the list up in _results
 * by its number and otherwise runs MatchesAll, which passes the data of each rule to Matches; that
 * compares it with the save, the settings and the device through the helpers above it. An unset
 * condition, written as an empty text or list, 0 or -1 depending on the field, asks for nothing. A
 * flush clears _results, but the version result stays for the life of the object.
 */
#include "game/player/rules/Targeting.h"
#include "base/Text.h"
#include "core/config/Testers.h"
#include "core/logging/Debug.h"
#include "core/util/TimeUtil.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/library/QuestLibraries.h"
#include "game/player/rules/DateText.h"
#include "game/player/save/PlayerData.h"
#include "platform/device/Device.h"
#include <ranges>

namespace Quillmont::Game {
namespace {

using Core::Debug;
using Core::TimeUtil;
using Platform::Device;

bool IsWithin(const auto& range, auto value) {
    // One bound of -1 lifts the other too; otherwise both ends belong to the range.
    return range.min == -1 || range.max == -1 || (range.min <= value && value <= range.max);
}

/// An empty list asks for nothing.
bool AnyOf(const auto& list, auto matches) { return list.empty() || std::ranges::any_of(list, matches); }

bool Contains(const auto& list, const auto& value) { return std::ranges::find(list, value) != list.end(); }

template<class T>
T& Need(T* item, std::string_view message, int id) {
    // Turns a missing library item into an error that names its id, so callers can go on with a
    // reference.
    if (!item) throw Base::Error(Base::Format(message, id));
    return *item;
}

// The version of the program.

std::vector<int> ParseVersion(std::string_view text, int whenEmpty) {
    // The substitute lets an absent bound act as an open side of a comparison.
    if (text.empty()) return {whenEmpty};
    std::vector<int> parts;
    for (const std::string& part : Base::Split(text, '.')) {
        const auto number = Base::ParseInt(part);
        if (!number) throw Base::Error("version '" + std::string(text) + "' has a part that is no number");
        parts.push_back(*number);
    }
    return parts;
}

/// By the parts that both have: 1.2 equals 1.2.5.
std::weak_ordering Compare(const std::vector<int>& a, const std::vector<int>& b) {
    // Parts compare as numbers, so 1.10 is above 1.9. An upper bound of 1.2 also admits 1.2.5,
    // since the third part has no counterpart.
    for (std::size_t i = 0; i < a.size() && i < b.size(); ++i)
        if (a[i] != b[i]) return a[i] <=> b[i];
    return std::weak_ordering::equivalent;
}

// Dates

bool IsToday(const TargetingDate& date) {
    // Both ends are needed for a limit; one alone is ignored.
    if (date.start.empty() || date.end.empty()) return true;
    const std::int64_t now = TimeUtil::GetTimestampInMilliseconds();
    // Cut down to midnight UTC, so an end of 2026-05-31 still covers that whole day. A start of
    // 2026-05-31T18:30 is first reached on the day after.
    const std::int64_t today = now - now % (std::int64_t(TimeUtil::SECONDS_PER_DAY) * 1000);
    return ParseDateText(date.start) <= today && today <= ParseDateText(date.end);
}

bool HasRegistered(const TargetingRegisterDateInterval& interval, std::int64_t stamp) {
    if (interval.min.empty() || interval.max.empty() || stamp == 0) return true;
    // Here the exact moment counts, in milliseconds. A maximum of 2026-05-31 therefore ends at the
    // midnight that begins that day, unlike in IsToday.
    return ParseDateText(interval.min) <= stamp && stamp <= ParseDateText(interval.max);
}

// The story

bool HasQuest(const TargetingQuest& quest, const Save::PlayerData& save) {
    if (quest.startQuest == 0) return true;
    const auto isCompleted = [&](const Save::QuestData& quests) {
        return std::ranges::any_of(quests.completedQuests,
                                   [&](const auto& item) { return item.id == quest.startQuest; });
    };
    // The quest may have been completed in either story.
    if (!isCompleted(save.quests) && !isCompleted(save.hubQuests)) return false;
    // Any duration other than 0 means the same: the match lasts until the story leaves the chapter
    // of that quest.
    if (quest.duration == 0) return true;
    QuestChapterLibrary& chapters = QuestChapterLibrary::Get();
    const QuestChapterLibItem* chapter = chapters.GetByQuest(quest.startQuest);
    if (!chapter) return true;
    // Each story counts its own chapters, so the order must come from the one the chapter belongs
    // to. For a chapter of order 4, a current order of 4 matches and 5 does not.
    const Save::QuestData& line = chapter->hubChapter ? save.hubQuests : save.quests;
    return line.currentChapterOrder <= chapters.GetItemOrder(*chapter);
}

// What the player has

bool LacksDecorSkin(int skinId, const Save::PlayerData& save) {
    if (skinId == 0) return true;
    // An id that the library does not know throws instead of counting as lacking; LacksNamedThings
    // catches this, Check lets it through.
    const auto& skin = Need(DecorSkinLibrary::Get().GetItem(skinId), "В админке нет декор-скина id {0}", skinId);
    const auto& decor = Need(skin.Decor(), "В админке нет декора для скина id {0}", skinId);
    const auto& items = save.decorData.decorItems;
    const auto item = std::ranges::find(items, decor.scenePath, &Save::DecorItem::decorPath);
    // A decor without a saved item has no skins yet, so the skin is lacking.
    return item == items.end() || !std::ranges::any_of(item->skins, [&](const std::string& owned) {
               return Base::EqualsIgnoreCase(owned, skin.systemId);
           });
}

bool LacksNpcSkin(int skinId, const Save::PlayerData& save) {
    if (skinId == 0) return true;
    // Called only for its error on an unknown id; the item itself is not needed.
    Need(NpcSkinLibrary::Get().GetItem(skinId), "В админке нет npc-скина id {0}", skinId);
    // A skin counts as owned if any character has it in either list.
    return std::ranges::none_of(save.npcData.npcs, [&](const Save::NpcStateItem& npc) {
        return Contains(npc.availableSkins, skinId) || Contains(npc.paidSkins, skinId);
    });
}

bool LacksThings(const TargetingData& data, const Save::PlayerData& save) {
    const auto lacksSkin = [&](const TargetingDecorSkin& skin) { return LacksDecorSkin(skin.decorSkin, save); };
    return LacksDecorSkin(data.decorSkin, save) && std::ranges::all_of(data.decorSkins, lacksSkin) &&
           LacksNpcSkin(data.npcSkinUnavailable, save);
}

int HardMoney(const Save::PlayerData& save) {
    constexpr int HARD_ID = 2;
    const auto& counts = save.moneyData.currencyCounts;
    // A currency without a record counts as 0.
    const auto hard = std::ranges::find(counts, HARD_ID, &Save::CurrencyCounts::currencyId);
    return hard == counts.end() ? 0 : hard->count;
}

int BoostCount(const Save::PlayerData& save) {
    int count = 0;
    for (const Save::BoostItem& boost : save.boostData.boosts) count += boost.count;
    return count;
}

// What the player has paid

bool HasPaidLongAgo(int hours, const Save::BillingData& billing) {
    // Without payments there is nothing to wait for. This also keeps an empty list from the search
    // for the latest payment, which needs at least one item.
    if (hours == -1 || billing.items.empty()) return true;
    constexpr std::int64_t HOUR = std::int64_t(TimeUtil::SECONDS_PER_HOUR) * 1000;
    const std::int64_t last = std::ranges::max(billing.items, {}, &Save::BillingItem::timestamp).timestamp;
    // Only full hours count: after 2 hours and 59 minutes a demand of 3 still fails.
    return (TimeUtil::GetTimestampInMilliseconds() - last) / HOUR >= hours;
}

bool HasBought(int bankId, const Save::BillingData& billing) {
    return Contains(billing.items | std::views::transform(&Save::BillingItem::bankId), bankId);
}

// Where the player came from

bool MatchesCampaign(const TargetingData& data, const std::string& campaign) {
    // A player whose campaign is unknown passes, whatever the rule names.
    if (data.afCampaign.empty() || campaign.empty()) return true;
    const std::string lower = Base::ToLower(campaign);
    // One part found anywhere in the campaign is enough, without regard to case: "promo,summer"
    // matches "EU_Summer_1".
    return std::ranges::any_of(Base::Split(data.afCampaign, ','), [&](const std::string& part) {
        return lower.find(Base::ToLower(part)) != std::string::npos;
    });
}

bool MatchesAttribution(const TargetingData& data, const Save::PlayerData& save,
                        const Save::PlayerAppsFlyerHack& hack) {
    // Without an attribution in the rule its campaign is not looked at either.
    if (data.afAttribution.empty()) return true;
    // The saved values count unless the substitute is available and tester overrides are on. A
    // save without attribution is taken as organic.
    if (!hack.isAvailable || !Core::Testers::OverridesCount())
        return data.afAttribution == (save.afAttribution.empty() ? "organic" : save.afAttribution) &&
               MatchesCampaign(data, save.afCampaign);
    Debug::Log("Check hack AppsFlyer target");
    if (data.afAttribution != (hack.organic ? "organic" : "paid")) return false;
    if (data.afCampaign.empty() || hack.campaign.empty()) return true;
    const bool matches = MatchesCampaign(data, hack.campaign);
    Debug::Log(matches ? "Check hack AppsFlyer target success" : "Check hack AppsFlyer target fail");
    return matches;
}

// Battle passes

bool MatchesPasses(const TargetingData& data) {
    // The passes are fetched only when a rule asks for one.
    if (data.activeBattlePass == 0 && data.bpTimeLeft.timeLeft < 1 && data.bpLevel.minBPLevel == -1) return true;
    const IRunningPasses* game = IRunningPasses::TryGet();
    const auto passes = game ? game->RunningPasses() : std::vector<IRunningPasses::Pass>();
    // A pass that is not running fails the condition, and without a game to ask the list is empty,
    // so every condition fails.
    const auto isRunning = [&](int id, auto matches) {
        const auto pass = std::ranges::find(passes, id, &IRunningPasses::Pass::id);
        return pass != passes.end() && matches(*pass);
    };
    // The three conditions are independent and may name different passes. The time is an upper
    // limit: 3600 matches a pass with 1800 seconds left, not one with 7200.
    return (data.activeBattlePass == 0 || isRunning(data.activeBattlePass, [](const auto&) { return true; })) &&
           (data.bpTimeLeft.timeLeft < 1 ||
            isRunning(data.bpTimeLeft.battlePass,
                      [&](const auto& pass) { return pass.timeLeft <= data.bpTimeLeft.timeLeft; })) &&
           (data.bpLevel.minBPLevel == -1 || isRunning(data.bpLevel.battlePass, [&](const auto& pass) {
                return data.bpLevel.minBPLevel <= pass.stage && pass.stage <= data.bpLevel.maxBPLevel;
            }));
}

} // namespace

bool Player::CheckTargeting(const TargetingRules& rules) { return _targeting->Check(rules); }

Targeting::Targeting(Player& player) : _player(player) {
    // Answers depend on the save, so without this they would outlive the data they came from.
    player.OnFlush.Add(Bind(this, [this] { _results.clear(); }));
}

bool Targeting::Check(const TargetingRules& rules) {
    if (rules.empty()) return true;
    // The entry is made as false before the rules are examined, so an error on the way leaves that
    // answer behind. Nothing called by MatchesAll may add to or clear _results, because the
    // iterator is used afterwards.
    const auto [result, isNew] = _results.try_emplace(rules.Number(), false);
    if (isNew) result->second = MatchesAll(rules);
    return result->second;
}

bool Targeting::LacksNamedThings(const TargetingRules& rules, const Save::PlayerData& save) {
    // A rule without data names nothing and so cannot fail.
    const auto lacks = [&](const ResponseTargeting& rule) { return !rule.data || LacksThings(*rule.data, save); };
    try {
        return std::ranges::all_of(rules, lacks);
    } catch (const Base::Error&) {
        return true; // a thing that the library has lost is nobody's
    }
}

bool Targeting::MatchesAll(const TargetingRules& rules) {
    static const TargetingData ANYBODY;
    for (const ResponseTargeting& rule : rules) {
        const TargetingData& data = rule.data ? *rule.data : ANYBODY;
        // Ends the whole list with a match: later rules are not examined, while a mismatch in an
        // earlier one has already decided.
        if (data.all) return true;
        if (!Matches(data)) return false;
    }
    return true;
}

/// In this order: what comes first may spare the rest, and whatever fault is in it.
bool Targeting::Matches(const TargetingData& data) {
    const Save::PlayerData& save = _player.GetData();
    const SettingsController& settings = *_player.Settings;
    const Device::Program& program = Device::GetProgram();
    const int memory = Device::GetFacts().memoryMegabytes, level = static_cast<int>(save.levels.currentLevelOrder);
    // In seconds and shifted by the saved offset; only the days since the last ad use it, the date
    // checks above read the clock themselves.
    const std::int64_t now = TimeUtil::GetTimestamp() + save.timeHack;

    // The conditions are joined by and, with unset ones passing. The day in a row is the saved
    // index plus 1, so index 0 is day 1. For accessible levels the distance to the last level
    // counts: with last level 100 and level 90, a demand of 10 matches and 11 does not.
    return MatchesVersion(data.appVersion) && IsToday(data.date) &&
           HasRegistered(data.registerDateInterval, settings.RegisterStamp) && IsWithin(data.level, level) &&
           (data.chapter == 0 || save.quests.currentChapterOrder >= data.chapter) &&
           IsWithin(data.countPaid, static_cast<int>(save.billing.items.size())) && HasQuest(data.quest, save) &&
           LacksThings(data, save) && IsWithin(data.paidMax, save.billing.maxV2) &&
           IsWithin(data.paidTotal, save.billing.paidV2) && HasPaidLongAgo(data.timeSinceLastPayment, save.billing) &&
           IsWithin(data.balance, HardMoney(save)) && IsWithin(data.totalBoostsCount, BoostCount(save)) &&
           IsWithin(data.daysGone, save.daysGone) && IsWithin(data.daysInARow, save.dailyBonus.currentDayIndex + 1) &&
           IsWithin(data.levelsFailedInARow, static_cast<int>(save.levels.failStreak)) &&
           AnyOf(data.localeList, [&](const auto& entry) { return entry.locale == settings.Locale(); }) &&
           (data.lastChapter.min == 0 || save.quests.currentChapterOrder >= data.lastChapter.min) &&
           AnyOf(data.platform, [&](const auto& entry) { return entry.platform == program.platform; }) &&
           AnyOf(data.systemLanguage,
                 [](const auto& entry) {
                     return Base::EqualsIgnoreCase(entry.systemLanguage, Device::LanguageName());
                 }) &&
           AnyOf(data.country,
                 [&](const auto& entry) { return Base::EqualsIgnoreCase(entry.country, settings.Country); }) &&
           (data.previousRating == -1 || data.previousRating == save.rateUsData.rating) &&
           AnyOf(data.registerMask,
                 [&](const auto& entry) {
                     // Compares the last decimal digits: a mask of 25 matches 1025 but not 1052.
                     // As the mask is a number, it cannot ask for a leading zero, so 5 matches
                     // both 05 and 15.
                     return std::to_string(save.registerStamp).ends_with(std::to_string(entry.registerMask));
                 }) &&
           (data.accessibleLevels == 0 ||
            std::int64_t(ControlLibrary::Client()->lastLevel) - level >= data.accessibleLevels) &&
           IsWithin(data.adsDaysGone, (now - save.adsData.showAdLastTimeStamp) / TimeUtil::SECONDS_PER_DAY) &&
           IsWithin(data.deviceRam, memory) && MatchesAttribution(data, save, _player.PlayerAppsFlyerHack()) &&
           program.sdkVersion >= data.androidSdkVersion &&
           !Contains(data.excludeAndroidSdkVersions |
                         std::views::transform(&TargetingExcludeAndroidSdkVersion::version),
                     program.sdkVersion) &&
           memory >= data.systemMemorySize && MatchesPasses(data) &&
           (data.boughtBankId == 0 || HasBought(data.boughtBankId, save.billing)) &&
           (data.notBoughtBankId == 0 || !HasBought(data.notBoughtBankId, save.billing));
}

bool Targeting::MatchesVersion(const TargetingAppVersion& bounds) {
    // Returns before the stored result is read or set, so rules without bounds neither use nor fix
    // it.
    if (bounds.min.empty() && bounds.max.empty()) return true;
    if (!_versionResult) {
        const Device::Program& program = Device::GetProgram();
        // The version code becomes the last part: 1.4.2 with code 310 gives 1.4.2.310. A bound of
        // 1.4.2 ignores it, one with four parts can tell builds apart.
        const auto version = ParseVersion(program.version + "." + std::to_string(program.versionCode), 0);
        // An empty bound becomes the smallest or largest int, and its single part settles that
        // side at the first number.
        _versionResult = Compare(version, ParseVersion(bounds.min, std::numeric_limits<int>::min())) >= 0 &&
                         Compare(version, ParseVersion(bounds.max, std::numeric_limits<int>::max())) <= 0;
    }
    return *_versionResult;
}

} // namespace Quillmont::Game
