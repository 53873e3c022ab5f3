/*
 * Lists the JSON keys of the records for ads, rating, fake mail and gifts. The keys are literals:
 * a member can be renamed freely, while another key changes the format of the record.
 */
#include "game/player/save/ServiceData.h"

namespace Quillmont::Game::Save {

void AdTransaction::Fields(Base::JsonFields& f) { f("id", id)("price", price)("watchedAds", watchedAds); }

void AdsInfo::Fields(Base::JsonFields& f) {
    f("place", place)("showCount", showCount)("showAdLastTimeStamp", showAdLastTimeStamp);
}

// `showAdLastTimeStamp` is also a key of each entry in `ads`; the two do not clash, as the entries
// are objects of their own.
void AdsData::Fields(Base::JsonFields& f) {
    f("ads", ads)("showAdLastTimeStamp", showAdLastTimeStamp)("lastDayTimestamp", lastDayTimestamp);
    f("startLevelBoostId", startLevelBoostId)("failLivesShowCount", failLivesShowCount);
    f("showroomFailLivesShowCount", showroomFailLivesShowCount);
}

void RateUsData::Fields(Base::JsonFields& f) {
    f("lastShowStamp", lastShowStamp)("rating", rating)("completedBuildVersion", completedBuildVersion);
    f("completeStamp", completeStamp)("nativeShows", nativeShows)("lastShowSessionId", lastShowSessionId);
    f("rewardToAddId", rewardToAddId);
}

void FakeMailInfo::Fields(Base::JsonFields& f) {
    f("fakeMailLibItemId", fakeMailLibItemId)("platformLibItemId", platformLibItemId)("userId", userId);
}

void FakeMailData::Fields(Base::JsonFields& f) {
    f("lastGenerateTime", lastGenerateTime)("fakeMailInfo", fakeMailInfo);
}

// The time is unsigned here but signed in `FakeMailData`, though the key is the same.
void OkGiftData::Fields(Base::JsonFields& f) {
    f("lastGenerateTime", lastGenerateTime)("currentGiftCount", currentGiftCount)("exceptedUids", exceptedUids);
}

} // namespace Quillmont::Game::Save
