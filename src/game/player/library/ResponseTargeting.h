#pragma once
#include "base/Json.h"
#include <optional>

namespace Quillmont::Game {

/// Both bounds count as inside. One of them at -1 switches the whole condition off.
template<class T>
struct TargetingRange {
    T min = -1, max = -1;
    void Fields(Base::JsonFields& f) { f("min", min)("max", max); }
};

struct TargetingAppVersion {
    std::string min, max;
    void Fields(Base::JsonFields& f);
};

struct TargetingQuest {
    int startQuest = 0, duration = 0;
    void Fields(Base::JsonFields& f);
};

struct TargetingLocaleList {
    std::string locale;
    void Fields(Base::JsonFields& f);
};

struct TargetingChapter {
    int min = 0;
    void Fields(Base::JsonFields& f);
};

struct TargetingPlatform {
    std::string platform;
    void Fields(Base::JsonFields& f);
};

struct TargetingDate {
    std::string start, end;
    void Fields(Base::JsonFields& f);
};

struct TargetingSystemLanguage {
    std::string systemLanguage;
    void Fields(Base::JsonFields& f);
};

struct TargetingCountry {
    std::string country;
    void Fields(Base::JsonFields& f);
};

struct TargetingRegisterMask {
    int registerMask = 0;
    void Fields(Base::JsonFields& f);
};

struct TargetingRegisterDateInterval {
    std::string min, max;
    void Fields(Base::JsonFields& f);
};

struct TargetingExcludeAndroidSdkVersion {
    int version = 0;
    void Fields(Base::JsonFields& f);
};

struct TargetingDecorSkin {
    int decorSkin = 0;
    void Fields(Base::JsonFields& f);
};

struct TargetingBattlePassTimeLeft {
    int battlePass = 0, timeLeft = 0;
    void Fields(Base::JsonFields& f);
};

struct TargetingBattlePassLevel {
    int battlePass = 0, minBPLevel = -1, maxBPLevel = -1;
    void Fields(Base::JsonFields& f);
};

/// The conditions of one entry. As it is made, it asks for nothing.
struct TargetingData {
    bool all = false; ///< everyone, whatever the rest says
    TargetingRange<int> level;
    TargetingAppVersion appVersion;
    bool payer = false;
    int chapter = 0;
    int decorSkin = 0;
    TargetingRange<int> countPaid;
    TargetingQuest quest;
    TargetingRange<double> paidMax, paidTotal;
    int timeSinceLastPayment = -1; ///< hours
    TargetingRange<int> daysGone, daysInARow, balance, levelsFailedInARow, totalBoostsCount;
    std::vector<TargetingLocaleList> localeList;
    TargetingChapter lastChapter;
    std::vector<TargetingPlatform> platform;
    TargetingDate date;
    std::vector<TargetingSystemLanguage> systemLanguage;
    int previousRating = -1;
    std::vector<TargetingCountry> country;
    std::vector<TargetingRegisterMask> registerMask;
    int accessibleLevels = 0;
    TargetingRange<int> adsDaysGone;
    TargetingRange<int> deviceRam; ///< megabytes
    std::string afAttribution;
    std::string afCampaign; ///< parts, with commas between them
    int androidSdkVersion = 0;
    int systemMemorySize = 0; ///< megabytes
    TargetingRegisterDateInterval registerDateInterval;
    int npcSkinUnavailable = 0;
    std::vector<TargetingExcludeAndroidSdkVersion> excludeAndroidSdkVersions;
    std::vector<TargetingDecorSkin> decorSkins;
    int activeBattlePass = 0;
    TargetingBattlePassTimeLeft bpTimeLeft;
    TargetingBattlePassLevel bpLevel;
    int boughtBankId = 0, notBoughtBankId = 0;

    void Fields(Base::JsonFields& f);
};

struct ResponseTargeting {
    std::optional<TargetingData> data;
    void Fields(Base::JsonFields& f);
};

/// To whom something applies: players who match every entry, and everyone when there is none. What was found out about
/// a list of rules is remembered by its number, which no other list ever has.
class TargetingRules : public std::vector<ResponseTargeting> {
public:
    using std::vector<ResponseTargeting>::vector;
    std::uint64_t Number() const { return _number.value; }

private:
    /// A copy is another list; what moves away takes its number along.
    struct UniqueNumber {
        UniqueNumber() : value(Next()) {}
        UniqueNumber(const UniqueNumber&) : UniqueNumber() {}
        UniqueNumber(UniqueNumber&& other) noexcept : value(std::exchange(other.value, Next())) {}
        UniqueNumber& operator=(const UniqueNumber&) {
            value = Next();
            return *this;
        }
        UniqueNumber& operator=(UniqueNumber&& other) noexcept {
            value = std::exchange(other.value, Next());
            return *this;
        }
        static std::uint64_t Next();
        std::uint64_t value;
    };
    UniqueNumber _number;
};

namespace ResponseTargetingHelper {
/// Whether nobody ever filled in the rules.
bool IsDefault(const TargetingRules& rules);
} // namespace ResponseTargetingHelper

} // namespace Quillmont::Game
