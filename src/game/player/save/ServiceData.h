#pragma once
#include "base/Json.h"

namespace Quillmont::Game {

enum class EAdsPlace : std::int32_t;

namespace Save {

/// Something that is paid by watching ads.
struct AdTransaction {
    std::string id;
    int price = 0; ///< ads
    int watchedAds = 0;

    void Fields(Base::JsonFields& f);
    bool operator==(const AdTransaction&) const = default;
};

struct AdsInfo {
    EAdsPlace place{};
    int showCount = 0; ///< today
    int showAdLastTimeStamp = 0;

    void Fields(Base::JsonFields& f);
    bool operator==(const AdsInfo&) const = default;
};

struct AdsData {
    std::vector<AdsInfo> ads;    ///< one for each place
    int showAdLastTimeStamp = 0; ///< seconds, at any place
    int lastDayTimestamp = 0;
    int startLevelBoostId = 0; ///< offered for an ad; 0 for none
    int failLivesShowCount = 0, showroomFailLivesShowCount = 0;

    void Fields(Base::JsonFields& f);
    bool operator==(const AdsData&) const = default;
};

struct RateUsData {
    int lastShowStamp = 0;
    int rating = 0;
    std::string completedBuildVersion;
    int completeStamp = 0;
    std::vector<int> nativeShows; ///< when the store's own window was asked for
    int lastShowSessionId = 0;
    int rewardToAddId = 0; ///< owed to the player; 0 for none

    void Fields(Base::JsonFields& f);
    bool operator==(const RateUsData&) const = default;
};

struct FakeMailInfo {
    int fakeMailLibItemId = 0;
    int platformLibItemId = 0;
    std::string userId; ///< of the friend

    void Fields(Base::JsonFields& f);
    bool operator==(const FakeMailInfo&) const = default;
};

struct FakeMailData {
    std::int64_t lastGenerateTime = 0; ///< server time in milliseconds
    std::vector<FakeMailInfo> fakeMailInfo;

    void Fields(Base::JsonFields& f);
    bool operator==(const FakeMailData&) const = default;
};

struct OkGiftData {
    std::uint64_t lastGenerateTime = 0; ///< server time in milliseconds
    int currentGiftCount = 0;
    std::vector<std::string> exceptedUids; ///< friends who had theirs today

    void Fields(Base::JsonFields& f);
    bool operator==(const OkGiftData&) const = default;
};

} // namespace Save
} // namespace Quillmont::Game
