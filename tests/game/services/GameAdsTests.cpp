/*
 * Runs the ads controller of a started player against a scripted network and asks when a place may
 * show an ad and which shows count. The fixture loads a library, writes the network's plan and
 * sets the clock before it starts the player, so that the controller finds them in place. Watch
 * then plays one ad by turning frames until a final status is heard. Plan and clock are static,
 * hence the clean-up of the plan in the destructor.
 */
#include "game/player/PlayerFixture.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/ads/networks/StandInNetwork.h"
#include <thread>

using namespace Quillmont;
using namespace Quillmont::Game;

namespace {

constexpr std::int64_t NOON = 1'700'049'600'000; ///< UTC milliseconds

class GameAdsTest : public PlayerTest {
protected:
    GameAdsTest() {
        Load(LIBRARY);
        StandInNetwork::Plan() = {.next = {},
                                  .otherwise = EAdOutcome::Watched,
                                  .shortestDelay = 0,
                                  .longestDelay = 0.0002f,
                                  .failures = 0,
                                  .card = nullptr};
        SetTime(NOON);
        StartPlayer();
        ads = player->Ads;
    }
    ~GameAdsTest() override {
        player.reset();
        StandInNetwork::Plan() = {};
    }

    static void SetTime(std::int64_t utc) { Platform::Time::SetUtcMilliseconds(utc); }
    // Sleeps between frames so that answers from other threads can come in: 2000 rounds of 200
    // microseconds give at least 0.4 seconds. The condition is asked once more at the end, so it
    // must bear being called again.
    void RunUntil(const std::function<bool()>& isDone) {
        for (int i = 0; i < 2000 && !isDone(); ++i) {
            Frames(1);
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        ASSERT_TRUE(isDone());
    }
    EAdStatus Watch(EAdsPlace place) {
        std::vector<EAdStatus> heard;
        ads->ShowAd(place, {}, [&](const ShowAdResult& result) { heard.push_back(result.Status); });
        // Started is not a result, so the wait goes on until something else is the last status
        // heard.
        RunUntil([&] { return !heard.empty() && heard.back() != EAdStatus::Started; });
        return heard.back();
    }

    static constexpr const char* LIBRARY = R"({
        "control": {"client": {"admob": {"adUnitIdRewarded": "r", "adUnitIdInterstitial": "i"},
                               "yandexmobile": {"adUnitIdRewarded": "r", "adUnitIdInterstitial": "i"}}},
        "advTargeting": [
            {"id": 1, "type": 1, "maxViewCount": 2, "order": 1, "cooldown": 60, "drop": [{"type": 1, "ids": [2], "counts": [5]}]},
            {"id": 2, "type": 1, "maxViewCount": 9, "order": 1, "cooldown": 0},
            {"id": 3, "type": 17, "maxViewCount": 0, "order": 0},
            {"id": 4, "type": 18, "maxViewCount": 5, "order": 0}]})";
    GameAdsController* ads = nullptr;
};

} // namespace

TEST_F(GameAdsTest, APlaceHasItsRuleItsLimitAndItsPause) {
    RunUntil([&] { return ads->IsAdLoaded(EAdType::Rewarded) && ads->IsAdLoaded(EAdType::Interstitial); });
    // Items 1 and 2 share type 1 and order 1; the first of them is expected to rule the place.
    EXPECT_EQ(GameAdsController::GetLibItem(EAdsPlace::Bank)->id, 1);
    EXPECT_FALSE(ads->CanShowAdsEver(EAdsPlace::Lives));
    EXPECT_FALSE(ads->CanShowAdsNow(EAdsPlace::Curtains_interstitial).IsAvailable());
    EXPECT_EQ(ads->GetExactAdType(EAdsPlace::Curtains_interstitial_start), EAdType::Interstitial);
    EXPECT_EQ(ads->GetExactAdType(EAdsPlace::Bank), EAdType::Rewarded);

    EXPECT_EQ(Watch(EAdsPlace::Bank), EAdStatus::Watched);
    EXPECT_EQ(ads->GetShowsCount(EAdsPlace::Bank), 1);
    // With no ad loaded, the refusal below could have another cause than the pause. The pause of
    // 60 seconds still holds at exactly 60 and is over at 61.
    RunUntil([&] { return ads->IsAdLoaded(EAdType::Rewarded); });
    SetTime(NOON + 60'000);
    EXPECT_FALSE(ads->CanShowAdsNow(EAdsPlace::Bank).IsAvailable());
    SetTime(NOON + 61'000);
    EXPECT_TRUE(ads->CanShowAdsNow(EAdsPlace::Bank).IsAvailable());
    // One watched and one added make 2, the item's maxViewCount, so the place closes though the
    // pause is over.
    ads->AddShowCount(EAdsPlace::Bank, 1);
    EXPECT_FALSE(ads->CanShowAdsNow(EAdsPlace::Bank).IsAvailable());
    SetTime(NOON + 12 * 3'600'000 + 1000); // past midnight
    Frames(1);
    EXPECT_EQ(ads->GetShowsCount(EAdsPlace::Bank), 0);
    ads->AddShowCount(EAdsPlace::Bank, -5);
    EXPECT_EQ(ads->GetShowsCount(EAdsPlace::Bank), 0);
}

TEST_F(GameAdsTest, LimitsHoldForASaveThatComesLater) {
    Save::PlayerData fromServer;
    fromServer.gotInitialData = true;
    player->SetData(fromServer);
    // Fetched anew, as the data may have brought another controller with it.
    ads = player->Ads;
    ads->AddShowCount(EAdsPlace::Bank, 2);
    EXPECT_TRUE(ads->IsMaxShowsReached(EAdsPlace::Bank));
}

TEST_F(GameAdsTest, OnlyAnAdThatWasWatchedCounts) {
    using State = GameAdsController::AdsSwitcherStateType;
    RunUntil([&] { return ads->IsAdLoaded(EAdType::Rewarded); });
    StandInNetwork::Plan().next = {EAdOutcome::Skipped};
    EXPECT_EQ(Watch(EAdsPlace::Bank), EAdStatus::Watched); // was loaded before
    RunUntil([&] { return ads->IsAdLoaded(EAdType::Rewarded) || StandInNetwork::Plan().next.empty(); });
    ads->SwitcherState = State::SkipAds;
    EXPECT_EQ(Watch(EAdsPlace::Bank), EAdStatus::Skipped);
    // The skipped ad leaves the count at 1, and the forced success below brings it to 2.
    EXPECT_EQ(ads->GetShowsCount(EAdsPlace::Bank), 1);
    ads->SwitcherState = State::AlwaysSuccess;
    EXPECT_EQ(Watch(EAdsPlace::Bank), EAdStatus::Watched);
    EXPECT_EQ(ads->GetShowsCount(EAdsPlace::Bank), 2);
    ads->SwitcherState = State::NoAds;
    EXPECT_FALSE(ads->IsAdLoaded(EAdType::Rewarded));
}
