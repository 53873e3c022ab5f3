/*
 * Drives ad controllers and single ads over networks that the tests control, and checks when loads
 * are asked for and how shows end. The fixture is itself the factories, coroutine host, connection
 * checker and log that AdService carries, so a controller started with it calls back into the
 * test. HandNetwork holds a load until Answer is called, while the last test uses StandInNetwork
 * with random failures. Routines go through Core::Juggler, and the tests pass time by calling
 * Frames.
 */
#include "base/Random.h"
#include "core/CoreFixture.h"
#include "game/services/ads/AdsController.h"
#include "game/services/ads/networks/AdMob.h"
#include "game/services/ads/networks/StandInNetwork.h"
#include "game/services/ads/networks/YandexMobile.h"
#include "platform/loop/Time.h"
#include <thread>

using namespace Quillmont;
using namespace Quillmont::Game;

namespace {

/// A network that answers when the test says so.
class HandNetwork final : public IAdNetwork {
public:
    struct Ad final : INetworkAd {
        void SetHandlers(Handlers handlers) override { _handlers = std::move(handlers); }
        void Show() override { ++shows; }
        Handlers _handlers;
        int shows = 0;
    };
    struct Banner final : INetworkBanner {
        void SetHandlers(Handlers handlers) override { _handlers = std::move(handlers); }
        void Load() override {}
        void Show() override {}
        void Hide() override {}
        Platform::Vec2 PixelSize() const override { return {}; }
        Handlers _handlers;
    };

    void Initialize(std::function<void()> onDone) override { onDone(); }
    void SetTestDevices(std::vector<std::string>) override {}
    // Keeps only the newest handler, so Answer replies to the latest load. The noted time lets a
    // test measure the pause between two tries.
    void Load(EAdType type, const std::string&, LoadHandler onDone) override {
        asked.push_back({type, Platform::Time::Now()});
        _onDone = std::move(onDone);
    }
    std::unique_ptr<INetworkBanner> CreateBanner(const std::string&) override { return std::make_unique<Banner>(); }
    void SetConsent(const std::string&, const std::string&) override {}

    std::shared_ptr<Ad> Answer(bool isReady) {
        auto ad = isReady ? std::make_shared<Ad>() : nullptr;
        // The handler is taken out before it is called, so a load asked for from inside it can
        // store its own without being wiped afterwards. When isReady is false it gets a null ad.
        std::exchange(_onDone, nullptr)(ad, {});
        return ad;
    }

    std::vector<std::pair<EAdType, double>> asked; ///< with the time

private:
    LoadHandler _onDone;
};

struct Units final : AdUnitIdData {
    std::string GetUnitId(EAdType type) const override { return type == EAdType::AppOpen ? "" : "unit"; }
};

// Gives itself to AdService in all five roles, so controllers and ads made with it must be gone
// before the fixture is. In these tests they are locals of the test body, which end earlier.
class AdsTest : public Core::CoreTest,
                public IAdMediatorFactory,
                public IAdFactory,
                public IAdCoroutineHandler,
                public IAdNetworkChecker,
                public IAdLogHandler {
protected:
    AdsTest() { AdsController::GameData.UnitIds = std::make_shared<Units>(); }
    ~AdsTest() override { AdsController::GameData = {}; }

    // The mediator asked for is ignored: isSecond alone picks the wrapper around the shared
    // network, and networksMade tells how many were built.
    std::unique_ptr<IAdApi> Create(EAdMediator) override {
        ++networksMade;
        if (isSecond) return std::make_unique<YandexMobileApi>(network);
        return std::make_unique<AdMobApi>(network);
    }
    std::unique_ptr<BaseAd> GetAd(IAdApi& api, EAdType type, const AdService& service) override {
        switch (type) {
        case EAdType::Rewarded:
            if (isSecond) return std::make_unique<YandexMobileRewardAd>(api, service, *network);
            return std::make_unique<AdMobRewardAd>(api, service, *network);
        case EAdType::Interstitial:
            return std::make_unique<AdMobInterstitialAd>(api, service, *network);
        case EAdType::Banner:
            return std::make_unique<AdMobBannerAd>(api, service, *network);
        default:
            return std::make_unique<AdMobAppOpenAd>(api, service, *network);
        }
    }
    Platform::RoutineHandle StartCoroutine(Platform::Routine routine) override {
        return Core::Juggler::StartRoutine(std::move(routine));
    }
    void StopCoroutine(Platform::RoutineHandle routine) override { Core::Juggler::StopRoutine(routine); }
    bool IsConnectionAvailable() const override { return isOnline; }
    Base::Event<bool>& OnOnlineStatusChange() override {
        // Counts each time the event is fetched, whether to add or to remove a listener.
        ++listened;
        return onOnline;
    }
    void LogInfo(const std::string&) override {}
    void LogWarning(const std::string&) override {}

    void SetOnline(bool online) {
        // The flag changes first, so a listener that asks IsConnectionAvailable during the event
        // gets the new answer.
        isOnline = online;
        onOnline.Raise(online);
    }
    AdService Service() { return {EAdMediator::AdMob, this, this, this, this, this}; }
    void Start(AdsController& ads) { ads.InitAdsApi(Service(), "key", "player"); }
    std::vector<EAdType> Asked(const HandNetwork& hand) {
        std::vector<EAdType> types;
        for (const auto& [type, time] : hand.asked) types.push_back(type);
        return types;
    }

    std::shared_ptr<IAdNetwork> network;
    bool isSecond = true; // this one is made anew by each controller
    bool isOnline = true;
    int listened = 0, networksMade = 0;
    Base::Event<bool> onOnline;
};

} // namespace

TEST_F(AdsTest, LoadsOneAfterAnotherAndTriesAgainAfterTheCooldown) {
    const auto hand = std::make_shared<HandNetwork>();
    network = hand;
    AdsController ads;
    Start(ads);
    Frames(11);
    ASSERT_EQ(Asked(*hand), std::vector{EAdType::Rewarded});
    hand->Answer(false);
    Frames(12);
    ASSERT_EQ(Asked(*hand), (std::vector{EAdType::Rewarded, EAdType::Interstitial}));
    hand->Answer(true);
    Frames(580);
    EXPECT_EQ(hand->asked.size(), 2u);
    Frames(30);
    ASSERT_EQ(Asked(*hand), (std::vector{EAdType::Rewarded, EAdType::Interstitial, EAdType::Rewarded}));
    // Measured between the two requests for a rewarded ad, not from the failed answer. The
    // interstitial is loaded and is not asked for again in that time.
    EXPECT_NEAR(hand->asked[2].second - hand->asked[0].second, 61, 0.4);
    EXPECT_TRUE(ads.IsAdLoaded(EAdType::Interstitial));
    EXPECT_FALSE(ads.IsAdLoaded(EAdType::Rewarded));
}

TEST_F(AdsTest, LoadsWaitForTheNetwork) {
    const auto hand = std::make_shared<HandNetwork>();
    network = hand;
    isOnline = false;
    AdsController ads;
    Start(ads);
    Frames(50);
    EXPECT_TRUE(hand->asked.empty());
    SetOnline(true);
    Frames(12);
    EXPECT_EQ(hand->asked.size(), 1u);
}

/// It lives as long as the program, they do not.
TEST_F(AdsTest, ANetworkForgetsThoseWhoHaveLetItGo) {
    isOnline = false;
    network = std::make_shared<HandNetwork>();
    AdMobApi api(network);
    api.InitAdsApi(Service(), "key", "player");
    api.Clear();
    // Counting starts after the first Clear, so a fetch of the connection event by the second
    // Clear or by HideBanner would show.
    listened = 0;
    api.Clear();
    api.HideBanner();
    EXPECT_EQ(listened, 0);
}

TEST_F(AdsTest, ANetworkThatNeverStartedBeginsWithTheNextGame) {
    network = std::make_shared<HandNetwork>();
    isSecond = isOnline = false; // the first network stays for the next controller, once it has started
    // Each turn destroys its controller, and offline the network does not get started, so the
    // second controller has to build a new one: 1, then 2. With isSecond true that would happen
    // anyway and prove nothing.
    for (int game = 1; game <= 2; ++game) {
        AdsController ads;
        Start(ads);
        EXPECT_EQ(networksMade, game);
    }
}

TEST_F(AdsTest, ARefusedShowAnswersOnceOnTheNextFrame) {
    network = std::make_shared<HandNetwork>();
    AdsController ads;
    int answers = 0;
    // One show is asked for before the controller has started, the other before an ad has loaded.
    // Neither answers before ShowAd returns, and a total of exactly 2 rules out double answers.
    const auto count = [&](const ShowAdResult& result) { answers += result.Status == EAdStatus::Failed; };
    ads.ShowAd("Bank", EAdType::Rewarded, count, {});
    Start(ads);
    ads.ShowAd("Bank", EAdType::Rewarded, count, {});
    EXPECT_EQ(answers, 0);
    Frames(3);
    EXPECT_EQ(answers, 2);
}

TEST_F(AdsTest, ARewardIsWhatCountsWhenAnAdIsClosed) {
    struct Case {
        bool isSecond, earned, late;
        EAdStatus end;
    };
    // Late means that the reward comes one frame after the closing. The Yandex ad has then already
    // ended as Skipped, while the AdMob ad still takes the reward and ends as Watched.
    const Case cases[] = {{true, true, false, EAdStatus::Watched},   {true, false, false, EAdStatus::Skipped},
                          {true, true, true, EAdStatus::Skipped},    {false, true, false, EAdStatus::Watched},
                          {false, false, false, EAdStatus::Skipped}, {false, true, true, EAdStatus::Watched}};
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << c.isSecond << c.earned << c.late);
        const auto hand = std::make_shared<HandNetwork>();
        network = hand;
        isSecond = c.isSecond;
        const AdService service = Service();
        const auto api = Create(EAdMediator::AdMob);
        const auto ad = GetAd(*api, EAdType::Rewarded, service);
        std::vector<EAdStatus> heard;
        const auto hear = [&](const std::string&, const ShowAdResult& r) { heard.push_back(r.Status); };
        // One handler hears both events, so the list shows their order, and a second ending would
        // make it longer.
        ad->OnAdOpening.Add(hear);
        ad->OnAdClosed.Add(hear);
        ad->LoadAd({});
        const auto shown = hand->Answer(true);
        Frames(1);
        ad->ShowAd("Bank");
        shown->_handlers.opened();
        if (c.earned && !c.late) shown->_handlers.rewardEarned();
        shown->_handlers.closed();
        Frames(1, 0.02f);
        if (c.late) shown->_handlers.rewardEarned();
        Frames(10);
        EXPECT_EQ(heard, (std::vector{EAdStatus::Started, c.end}));
    }
}

TEST_F(AdsTest, ImpressionsAreReadFromTheirText) {
    const AdRevenueData paid = YandexMobileILRDData::Read(
        R"({"currency":"RUB","revenueUSD":"0.0025","precision":"exact","network":{"adapter":"a"}})");
    // 0.0025 dollars become 2500, so ad_value counts millionths. Text that is empty, cut short or
    // holds no number gives 0 instead of an exception.
    EXPECT_EQ(paid.ad_value, 2500);
    EXPECT_EQ(paid.ad_currency + paid.ad_precision + paid.ad_network, "RUBexacta");
    for (const char* text : {"", "{", R"({"revenueUSD":"much"})"})
        EXPECT_EQ(YandexMobileILRDData::Read(text).ad_value, 0);
}

/// Hours of ads from a network that fails, is slow, and loses its connection.
TEST_F(AdsTest, EachShowEndsOnceWhateverTheNetworkDoes) {
    // The plan is reached through a static function and outlives this test, so the last line sets
    // it back.
    AdPlan& plan = StandInNetwork::Plan();
    plan = {.next = {},
            .otherwise = EAdOutcome::Watched,
            .shortestDelay = 0,
            .longestDelay = 0.0005f,
            .failures = 0.2f,
            .card = nullptr};
    network = std::make_shared<StandInNetwork>("test");
    Base::Random random(5);
    AdsController ads;
    Start(ads);
    int started = 0, open = 0, watched = 0;
    std::map<EAdType, int> shown;
    for (int step = 0; step < 6000; ++step) {
        Frames(1, random.Range(0.01f, 0.1f) * 10);
        // Lets real time pass as well as frames, so that slow answers fall at varying places
        // between them.
        if (random.Range(0, 3) == 0) std::this_thread::sleep_for(std::chrono::microseconds(300));
        if (random.Range(0, 200) == 0) SetOnline(!isOnline);
        if (open) continue;
        for (const EAdType type : {EAdType::Rewarded, EAdType::Interstitial}) {
            if (!ads.IsAdLoaded(type)) continue;
            // Raised before the call, so that an answer given inside ShowAd would already find the
            // show counted.
            ++open;
            ads.ShowAd("Bank", type,
                       [&, type, isOver = false](const ShowAdResult& result) mutable {
                           // Each show has its own isOver, which mutable lets it change. Started
                           // leaves it false; after any other status a further call fails the
                           // test.
                           ASSERT_FALSE(isOver);
                           if (result.Status == EAdStatus::Started) return void(++started);
                           isOver = true;
                           --open;
                           ++shown[type];
                           watched += result.Status == EAdStatus::Watched;
                       },
                       {});
            break;
        }
    }
    SetOnline(true);
    for (int i = 0; i < 3000 && open; ++i) {
        Frames(1);
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    EXPECT_EQ(open, 0);
    // The plan ends shows as Watched, so each one that started must be watched, and a failed one
    // must not report a start.
    EXPECT_EQ(started, watched);
    EXPECT_GT(shown[EAdType::Rewarded], 20);
    EXPECT_GT(shown[EAdType::Interstitial], 20);
    plan = {};
}
