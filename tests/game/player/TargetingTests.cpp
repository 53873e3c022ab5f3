/*
 * Checks which targeting rules match a player, for conditions on the save, the settings, the
 * device, the running passes and the date. A rule list is read from JSON and goes through the
 * player's CheckTargeting, or through a Targeting object of its own for versions. The fixture
 * fixes the clock, the device facts and the save, so that each condition has a known value to be
 * compared with. Further tests cover the order of entries, how long an answer is remembered, rules
 * that name missing things, and the reading of date texts.
 */
#include "core/config/Testers.h"
#include "game/player/PlayerFixture.h"
#include "game/player/library/GameLibraryController.h"
#include "game/player/rules/DateText.h"
#include "game/player/rules/Targeting.h"
#include "platform/device/Device.h"

using namespace Quillmont;
using namespace Quillmont::Game;
using Platform::Device;

namespace {

// Some entries exist for their gaps. Skin 13 belongs to decor 9, which is not listed, and "Var_1"
// differs in case from the "var_1" in the save, yet must count as owned. The last level is 40,
// which leaves 30 accessible levels to a player at level 10.
constexpr const char* LIBRARIES = R"({
    "control": {"client": {"lastLevel": 40}},
    "decor": [{"id": 1, "scenePath": "Rooms/Hall/Sofa"}],
    "decorSkins": [{"id": 11, "decorId": 1, "systemId": "Var_1"}, {"id": 12, "decorId": 1, "systemId": "var_2"},
                   {"id": 13, "decorId": 9}],
    "npcSkins": [{"id": 21}, {"id": 22}, {"id": 23}],
    "questChapter": [{"id": 1, "priority": 1, "quest": [1]}, {"id": 2, "priority": 2, "quest": [2]},
                     {"id": 3, "priority": 3, "quest": [3], "hubChapter": true}],
    "questRange": [{"id": 1, "quests": [{"questId": 101}]}, {"id": 2, "quests": [{"questId": 102}]},
                   {"id": 3, "quests": [{"questId": 103}]}],
    "quest": [{"id": 101}, {"id": 102}, {"id": 103}]
})";

// The numbers are those the cases compare with. The day index starts at 0, so 2 is the third day
// in a row. The boosts add up to 2 + 4 = 6. The balance is the 30 of currency 2, not the 500 of
// currency 1.
constexpr const char* SAVE = R"({
    "levels": {"currentLevelOrder": 10, "failStreak": 3}, "daysGone": 12, "dailyBonus": {"currentDayIndex": 2},
    "quests": {"currentChapterOrder": 1, "completedQuests": [{"id": 101}, {"id": 102}]},
    "hubQuests": {"completedQuests": [{"id": 103}]},
    "billing": {"items": [{"bankId": 5}, {"bankId": 6}], "maxV2": 4.99, "paidV2": 7.5},
    "decorData": {"decorItems": [{"decorPath": "Rooms/Hall/Sofa", "skins": ["var_1"]}]},
    "npcData": {"npcs": [{"id": 1, "availableSkins": [21], "paidSkins": [22]}]},
    "moneyData": {"currencyCounts": [{"currencyId": 1, "count": 500}, {"currencyId": 2, "count": 30}]},
    "boostData": {"boosts": [{"id": 1, "count": 2}, {"id": 2, "count": 4}]},
    "rateUsData": {"rating": 4}, "registerStamp": 1700000015, "afCampaign": "Spring_Sale", "afAttribution": "paid"
})";

// The brackets are added here, so a caller can join several entries with commas. An entry "{}" has
// no conditions.
TargetingRules Rules(const std::string& entries) { return Base::FromJson<TargetingRules>("[" + entries + "]"); }

} // namespace

/// A player in the middle of the story, who is looked at on the last day of May.
class TargetingTest : public PlayerTest, public IRunningPasses {
protected:
    TargetingTest() {
        // Eighteen o'clock on the last day shows that an end date includes its whole day: a range
        // that ends on 2026-05-31 still holds.
        const std::int64_t now = ParseDateText("2026-05-31T18:00");
        Platform::Time::SetUtcMilliseconds(now);
        Device::Facts device;
        device.memoryMegabytes = 4096;
        Device::SetFacts(device);
        Device::SetLanguage("de");
        Device::GetProgram() = {"1.2", 7, "and", 30};
        // The libraries must be there before the player is loaded. The save is then put in place
        // of the loaded one, so it has to come after LoadPlayer.
        Load(LIBRARIES);
        LoadPlayer();
        player->Settings->SetLocale("en");
        player->Settings->Country = "AT";
        player->Settings->RegisterStamp = ParseDateText("2026-05-01");
        player->GetData() = Base::FromJson<Save::PlayerData>(SAVE);
        // Ten hours and one millisecond ago: ten full hours have passed, eleven have not. This is
        // what timeSinceLastPayment 10 and 11 tell apart.
        player->GetData().billing.items[1].timestamp = now - 10 * 3'600'000 - 1;
        // This stamp is in seconds, unlike the payment's. Three days and five seconds ago counts
        // as three days gone, so a range from 4 fails.
        player->GetData().adsData.showAdLastTimeStamp = static_cast<int>(now / 1000 - 3 * 86400 - 5);
    }
    // Device state is global, so the next test would otherwise run on this invented phone.
    ~TargetingTest() override {
        Device::SetFacts(facts);
        Device::SetLanguage(language);
        Device::GetProgram() = program;
    }
    // One pass with id 7, 3600 left and level 4. The time in a condition is an upper limit: 3600
    // still holds, 3599 does not.
    std::vector<Pass> RunningPasses() const override { return {{7, 3600, 4}}; }

    // A new list is built for each call, so no remembered answer from an earlier check can slip
    // in, even when the save has changed between two calls.
    bool Matches(const std::string& conditions) {
        return player->CheckTargeting(Rules(R"({"data":)" + conditions + "}"));
    }

    // These are read before the constructor's body changes the device, and so hold the machine's
    // real values for the destructor.
    const Device::Facts facts = Device::GetFacts();
    const std::string language = Device::LanguageCode();
    const Device::Program program = Device::GetProgram();
};

// Each row has conditions that hold for the fixture's player and similar ones that fail, often
// just one step past the limit. Level 10, for example, fits 10 to 10 but not 11 to 20. A new
// condition needs a row here and, if the save has no value for it, an entry in SAVE.
TEST_F(TargetingTest, EveryConditionHoldsAndFails) {
    // Both ends of a range belong to it. Some ranges with a missing bound are not checked:
    // {"min":11} holds at level 10, and a date with only a future start holds today. The pass
    // level differs, as leaving out its maximum makes it fail at level 4. With "all" true the
    // other conditions are not looked at, so even chapter 99 passes, while "all" false changes
    // nothing.
    const struct {
        // Case is ignored for the language name, the country and the campaign, but not for the
        // locale, where "EN" fails against "en". A campaign list matches when one of its words is
        // part of the name, as "spring" is in "Spring_Sale", and it is only looked at together
        // with an attribution. A quest with duration 1 fails once another has been completed after
        // it: 102 holds, 101 does not. A paid npc skin counts as available, and a list of decor
        // skins fails if one of them is owned.
        const char *holds, *fails;
    } CASES[] = {
        {R"({"all":true,"chapter":99})", R"({"all":false,"chapter":99})"},
        {R"({"date":{"start":"2026-05-31","end":"2026-05-31"}})",
         R"({"date":{"start":"2026-06-01","end":"2026-07-01"}})"},
        {R"({"date":{"start":"2026-06-01"}})", R"({"date":{"start":"2026-05-01","end":"30.05.2026"}})"},
        {R"({"registerDateInterval":{"min":"2026-04-30","max":"2026-05-01 00:00"}})",
         R"({"registerDateInterval":{"min":"2026-05-01T00:01","max":"2026-05-02"}})"},
        {R"({"level":{"min":10,"max":10}})", R"({"level":{"min":11,"max":20}})"},
        {R"({"level":{"min":11}})", R"({"level":{"min":1,"max":9}})"},
        {R"({"chapter":1})", R"({"chapter":2})"},
        {R"({"countPaid":{"min":2,"max":5}})", R"({"countPaid":{"min":0,"max":1}})"},
        {R"({"quest":{"startQuest":101}})", R"({"quest":{"startQuest":104}})"},
        {R"({"quest":{"startQuest":102,"duration":1}})", R"({"quest":{"startQuest":101,"duration":1}})"},
        {R"({"quest":{"startQuest":103,"duration":1}})", R"({"quest":{"startQuest":105,"duration":1}})"},
        {R"({"decorSkin":12})", R"({"decorSkin":11})"},
        {R"({"decorSkins":[{"decorSkin":12}]})", R"({"decorSkins":[{"decorSkin":12},{"decorSkin":11}]})"},
        {R"({"npcSkinUnavailable":23})", R"({"npcSkinUnavailable":21})"},
        {R"({"npcSkinUnavailable":0})", R"({"npcSkinUnavailable":22})"},
        {R"({"paidMax":{"min":4.99,"max":5}})", R"({"paidMax":{"min":5,"max":9}})"},
        {R"({"paidTotal":{"min":7,"max":7.5}})", R"({"paidTotal":{"min":0,"max":7.4}})"},
        {R"({"timeSinceLastPayment":10})", R"({"timeSinceLastPayment":11})"},
        {R"({"balance":{"min":30,"max":30}})", R"({"balance":{"min":31,"max":1000}})"},
        {R"({"totalBoostsCount":{"min":6,"max":6}})", R"({"totalBoostsCount":{"min":0,"max":5}})"},
        {R"({"daysGone":{"min":12,"max":30}})", R"({"daysGone":{"min":13,"max":30}})"},
        {R"({"daysInARow":{"min":3,"max":3}})", R"({"daysInARow":{"min":2,"max":2}})"},
        {R"({"levelsFailedInARow":{"min":3,"max":9}})", R"({"levelsFailedInARow":{"min":4,"max":9}})"},
        {R"({"localeList":[{"locale":"ru"},{"locale":"en"}]})", R"({"localeList":[{"locale":"EN"}]})"},
        {R"({"lastChapter":{"min":1}})", R"({"lastChapter":{"min":2}})"},
        {R"({"platform":[{"platform":"and"}]})", R"({"platform":[{"platform":"ios"}]})"},
        {R"({"systemLanguage":[{"systemLanguage":"german"}]})", R"({"systemLanguage":[{"systemLanguage":"English"}]})"},
        {R"({"country":[{"country":"at"}]})", R"({"country":[{"country":"DE"}]})"},
        {R"({"previousRating":4})", R"({"previousRating":0})"},
        {R"({"registerMask":[{"registerMask":3},{"registerMask":15}]})", R"({"registerMask":[{"registerMask":25}]})"},
        {R"({"accessibleLevels":30})", R"({"accessibleLevels":31})"},
        {R"({"adsDaysGone":{"min":3,"max":3}})", R"({"adsDaysGone":{"min":4,"max":9}})"},
        {R"({"deviceRam":{"min":4000,"max":5000}})", R"({"deviceRam":{"min":0,"max":4000}})"},
        {R"({"afAttribution":"paid","afCampaign":"winter,spring"})",
         R"({"afAttribution":"paid","afCampaign":"winter"})"},
        {R"({"afCampaign":"winter"})", R"({"afAttribution":"organic"})"},
        {R"({"androidSdkVersion":30})", R"({"androidSdkVersion":31})"},
        {R"({"excludeAndroidSdkVersions":[{"version":29}]})", R"({"excludeAndroidSdkVersions":[{"version":30}]})"},
        {R"({"systemMemorySize":4096})", R"({"systemMemorySize":4097})"},
        {R"({"activeBattlePass":7})", R"({"activeBattlePass":8})"},
        {R"({"bpTimeLeft":{"battlePass":7,"timeLeft":3600}})", R"({"bpTimeLeft":{"battlePass":7,"timeLeft":3599}})"},
        {R"({"bpLevel":{"battlePass":7,"minBPLevel":4,"maxBPLevel":4}})",
         R"({"bpLevel":{"battlePass":7,"minBPLevel":4}})"},
        {R"({"boughtBankId":6})", R"({"boughtBankId":7})"},
        {R"({"notBoughtBankId":7})", R"({"notBoughtBankId":5})"},
        {R"({"payer":true})", R"({"level":{"min":0,"max":0}})"},
    };
    for (const auto& [holds, fails] : CASES) {
        EXPECT_TRUE(Matches(holds)) << holds;
        EXPECT_FALSE(Matches(fails)) << fails;
    }
}

TEST_F(TargetingTest, TheFirstVersionComparisonDecidesAllOthers) {
    const struct {
        const char *min, *max;
        // The program is version 1.2 with build 7 and is compared as 1.2.7. Only parts that the
        // bound has are compared, so a maximum of 1.2 lets it pass, and a fourth part is ignored.
        // Parts are numbers, not text, which puts 1.10 above 1.2.
        bool matches;
    } CASES[] = {{"1.2.7", "", true}, {"1.2.7.5", "", true}, {"1.2.8", "", false}, {"", "1.1.9", false},
                 {"", "1.2", true},   {"1", "1", true},      {"1.10", "", false},  {"0.9", "2", true}};
    for (const auto& [min, max, matches] : CASES) {
        // A new object for each row, because it remembers the result of its first version
        // comparison. The bounds 0.1 and 9 would give true and false on their own, yet both must
        // repeat the row's result.
        Targeting targeting(*player);
        const std::string bounds =
            std::string(R"({"data":{"appVersion":{"min":")") + min + R"(","max":")" + max + "\"}}}";
        EXPECT_EQ(targeting.Check(Rules(bounds)), matches) << bounds;
        EXPECT_EQ(targeting.Check(Rules(R"({"data":{"appVersion":{"min":"0.1"}}})")), matches);
        EXPECT_EQ(targeting.Check(Rules(R"({"data":{"appVersion":{"min":"9"}}})")), matches);
    }
    // A part that is no number is an error, not a mismatch.
    EXPECT_THROW(Matches(R"({"appVersion":{"min":"1.x"}})"), Base::Error);
}

TEST_F(TargetingTest, AllEntriesMustMatchUntilOneIsForEverybody) {
    EXPECT_TRUE(player->CheckTargeting({}));
    EXPECT_TRUE(player->CheckTargeting(Rules("{}")));
    const std::string fails = R"({"data":{"chapter":9}})", everybody = R"({"data":{"all":true}})";
    // Entries are checked in order. The failing one decides before the one for everybody is
    // reached, and the other way round the check ends early with true. An entry without data
    // passes but does not end the check, so the failing one after it still counts.
    EXPECT_FALSE(player->CheckTargeting(Rules(fails + "," + everybody)));
    EXPECT_TRUE(player->CheckTargeting(Rules(everybody + "," + fails)));
    EXPECT_FALSE(player->CheckTargeting(Rules("{}," + fails)));
}

TEST_F(TargetingTest, AnswersHoldUntilTheSaveIsWritten) {
    TargetingRules rules = Rules(R"({"data":{"level":{"min":10,"max":10}}})");
    EXPECT_TRUE(player->CheckTargeting(rules));
    player->GetData().levels.currentLevelOrder = 11;
    // The level no longer fits, but this list already has its answer. A copy is checked anew and
    // fails. Writing the save drops the remembered answers, so the first list is then checked
    // against level 11.
    EXPECT_TRUE(player->CheckTargeting(rules));
    EXPECT_FALSE(player->CheckTargeting(TargetingRules(rules))); // another list
    player->ForcedSave();
    EXPECT_FALSE(player->CheckTargeting(rules));
    // A moved list takes its answer along: it was false at level 11 and stays false, although the
    // level is back at 10.
    const TargetingRules moved = std::move(rules);
    player->GetData().levels.currentLevelOrder = 10;
    EXPECT_FALSE(player->CheckTargeting(moved));
}

// The first check throws and names what is missing, and the text is compared to the letter. The
// same list then simply does not match, so a broken rule is reported once and not each time it is
// asked about.
TEST_F(TargetingTest, RulesAboutMissingThingsFailAndMatchNobody) {
    for (const auto& [conditions, message] :
         {std::pair(R"({"data":{"decorSkin":99}})", "В админке нет декор-скина id 99"),
          std::pair(R"({"data":{"decorSkin":13}})", "В админке нет декора для скина id 13"),
          std::pair(R"({"data":{"npcSkinUnavailable":9}})", "В админке нет npc-скина id 9")}) {
        const TargetingRules rules = Rules(conditions);
        try {
            player->CheckTargeting(rules);
            ADD_FAILURE() << conditions;
        } catch (const Base::Error& error) {
            EXPECT_EQ(error.Message(), message);
        }
        EXPECT_FALSE(player->CheckTargeting(rules));
    }
}

TEST_F(TargetingTest, TestersPlayUnderAnotherAttribution) {
    player->PlayerAppsFlyerHack().isAvailable = true;
    player->PlayerAppsFlyerHack().campaign = "Summer";
    // Setting the other attribution is not enough, so the real one, paid and "Spring_Sale", still
    // holds here. After the confirmation and the restart the player counts as organic with the
    // campaign "Summer", which "sum" matches and "spring" does not.
    EXPECT_TRUE(Matches(R"({"afAttribution":"paid","afCampaign":"spring"})")); // nobody has confirmed an admin
    Core::Testers::ConfirmAdmin();
    Core::Testers::NoteRestart();
    EXPECT_TRUE(Matches(R"({"afAttribution":"organic"})"));
    EXPECT_FALSE(Matches(R"({"afAttribution":"paid"})"));
    EXPECT_TRUE(Matches(R"({"afAttribution":"organic","afCampaign":"spring,sum"})"));
    EXPECT_FALSE(Matches(R"({"afAttribution":"organic","afCampaign":"spring"})"));
    // The testers' state is global and would otherwise reach the tests that follow.
    Core::Testers::Reset();
}

// Points are read as day.month.year and slashes as month/day/year, so 02.01.1970 and 1/2/1970 are
// the same day. A text without a zone is UTC. An offset is taken off: 01:00:00.250 at +01:00 is a
// quarter of a second past midnight, and 23:30 at -00:30 is the next midnight.
TEST(DateText, IsReadInOneWayOnEveryDevice) {
    constexpr std::int64_t MINUTE = 60'000, DAY = 1440 * MINUTE;
    for (const auto& [text, expected] :
         {std::pair("1970-01-02", DAY), std::pair("02.01.1970", DAY), std::pair("1/2/1970", DAY),
          std::pair("1970-01-02T00:01Z", DAY + MINUTE), std::pair("1970-01-02 01:00:00.250+01:00", DAY + 250),
          std::pair("1970-01-01T23:30-00:30", DAY)})
        EXPECT_EQ(ParseDateText(text), expected) << text;
    // Refused rather than guessed: a day that the month doesn't have, a missing day, a T without a
    // time, trailing text, a year too large, and mixed separators.
    for (const char* text :
         {"", "tomorrow", "2026-02-30", "2026-05", "2026-05-31T", "2026-05-31x", "99999999999-1-1", "2026-05/31"})
        EXPECT_THROW(ParseDateText(text), Base::Error) << text;
}
