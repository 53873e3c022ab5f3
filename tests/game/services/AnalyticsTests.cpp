/*
 * Checks how analytics records are batched, sent, kept on disk and filled in. Server notes the
 * batches it accepts, and its two flags make it refuse or give no reply at all. The fixture sets
 * it and a forced connection before a service joins; the tests then log through the static
 * GameAnalyticsController and compare batch sizes or fields. Pausing the loop makes the service
 * write waiting records to its file, and Reset followed by Join plays the start of the next game.
 */
#include "game/player/PlayerFixture.h"
#include "game/player/economy/IEconomyLog.h"
#include "game/player/library/BankLibraries.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/LevelRecords.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/services/analytics/QuillmontAnalyticsService.h"
#include "platform/net/Reachability.h"

using namespace Quillmont;
using namespace Quillmont::Game;
using namespace Quillmont::Game::Records;

namespace {

struct Server final : IStatisticsServer {
    void Send(const std::string& records, Base::Action<bool> onDone) override {
        // Silent means that onDone is not called at all, as when a reply is lost. A refusal does
        // call it, with false. Only accepted batches are kept.
        if (isSilent) return;
        if (answers) batches.push_back(Base::Json::Parse(records));
        onDone(answers);
    }
    bool answers = true, isSilent = false;
    std::vector<Base::Json> batches;
};

class AnalyticsTest : public PlayerTest {
protected:
    AnalyticsTest() {
        StartPlayer();
        // Server and connection are in place before Join, because a service may send what an
        // earlier game left as soon as it joins.
        IStatisticsServer::Set(server);
        Platform::Reachability::SetForced(Platform::EReachability::Local);
        Join();
    }
    ~AnalyticsTest() override {
        // All three are static and outlive the fixture, so the next test would inherit them.
        GameAnalyticsController::Reset();
        IStatisticsServer::Set(nullptr);
        Platform::Reachability::SetForced(std::nullopt);
    }
    static void Join() { GameAnalyticsController::AddService(std::make_unique<QuillmontAnalyticsService>()); }
    std::vector<std::size_t> BatchSizes() const {
        std::vector<std::size_t> sizes;
        for (const Base::Json& batch : server->batches) sizes.push_back(batch.Items().size());
        return sizes;
    }
    std::shared_ptr<Server> server = std::make_shared<Server>();
};

} // namespace

TEST_F(AnalyticsTest, RecordsLeaveInBatchesAndUrgentOnesAtOnce) {
    for (int i = 0; i < 7; ++i) GameAnalyticsController::LogEvent(TownMeta());
    GameAnalyticsController::LogEvent(SessionsData("start"));
    // The session record overtakes the seven waiting ones and goes alone, before a frame has
    // passed. The seven then leave as 5 and 2, one batch in each stretch of 32 frames.
    EXPECT_EQ(BatchSizes(), (std::vector<std::size_t>{1}));
    Frames(32);
    EXPECT_EQ(BatchSizes(), (std::vector<std::size_t>{1, 5}));
    Frames(32);
    EXPECT_EQ(BatchSizes(), (std::vector<std::size_t>{1, 5, 2}));
    const Base::Json& record = server->batches[1][0];
    EXPECT_EQ(record["table"].AsText(), "meta");
    EXPECT_EQ(record["data"]["type"].AsText(), "town");
    EXPECT_EQ(record["data"]["level"].AsInt(), 1);
    EXPECT_EQ(record["data"].Members().front().first, "date");
}

TEST_F(AnalyticsTest, WhatCouldNotBeSentSurvivesTheGame) {
    RateUsWindowData review;
    // The text holds the very mark that separates records in the file, so a plain split on it
    // would tear this record apart.
    review.review = "nice {,} game";
    server->answers = false;
    GameAnalyticsController::LogEvent(review);
    GameAnalyticsController::LogEvent(SessionsData("start"));
    Frames(32);
    server->isSilent = true;
    GameAnalyticsController::LogEvent(SessionsData("return"));
    // By now two records have been refused and one is unanswered. The pause writes them down, and
    // the next service sends all three in one batch as it joins.
    Platform::Loop::SetPaused(true);
    Platform::Loop::SetPaused(false);
    GameAnalyticsController::Reset();

    server->isSilent = false;
    server->answers = true;
    Join();
    ASSERT_EQ(BatchSizes(), (std::vector<std::size_t>{3}));
    std::set<std::string> reviews;
    for (const Base::Json& record : server->batches[0].Items()) reviews.insert(record["data"]["review"].AsText());
    EXPECT_TRUE(reviews.contains("nice {,} game"));
}

TEST_F(AnalyticsTest, WithoutAServerOnlyTheNewestStay) {
    constexpr std::size_t MOST = QuillmontAnalyticsService::MOST_PENDING;
    std::string file;
    for (std::size_t i = 0; i < MOST + 10; ++i)
        file += (i ? std::string(QuillmontAnalyticsService::SEPARATOR) : "") + std::to_string(i);
    const std::string path = folder.Path() + "/" + QuillmontAnalyticsService::FILE_NAME;
    // The running service goes first, so that it cannot write over the prepared file. The numbers
    // serve as records: 0 to MOST + 9 go in, the ten oldest drop out and 10 comes first.
    GameAnalyticsController::Reset();
    Platform::Files::Write(path, file);
    server->answers = false;
    Join();
    Platform::Loop::SetPaused(true);
    Platform::Loop::SetPaused(false);
    const std::string left = Platform::Files::Read(path);
    EXPECT_TRUE(left.starts_with("10{,}11{,}")) << left.substr(0, 40);
    EXPECT_TRUE(left.ends_with("{,}" + std::to_string(MOST + 9)));
}

TEST_F(AnalyticsTest, OfflineRecordsWaitForTheNetwork) {
    Platform::Reachability::SetForced(Platform::EReachability::None);
    GameAnalyticsController::LogEvent(SessionsData("start"));
    Frames(40);
    EXPECT_TRUE(server->batches.empty());
    Platform::Reachability::SetForced(Platform::EReachability::Local);
    Frames(40);
    EXPECT_EQ(BatchSizes(), (std::vector<std::size_t>{1}));
}

/// A server that was away, or had no session yet, gets everything as soon as it takes something; and each record once.
TEST_F(AnalyticsTest, WhatWaitedFollowsTheFirstThatArrives) {
    server->answers = false;
    // Five of these go out and are refused; the other two have not been tried when the pause
    // comes. The urgent record is the first to be accepted, and all seven follow within 70 frames.
    for (int i = 0; i < 7; ++i) GameAnalyticsController::LogEvent(DailyBonusMetaData(i, "available", "", 0));
    Frames(32);
    Platform::Loop::SetPaused(true); // notes those that still wait for their first time
    Platform::Loop::SetPaused(false);
    server->answers = true;
    GameAnalyticsController::LogEvent(SessionsData("return"));
    Frames(70);
    // A multiset keeps doubles, so a record sent both from memory and from the file would show.
    std::multiset<std::string> types;
    for (const Base::Json& batch : server->batches)
        for (const Base::Json& record : batch.Items()) types.insert(record["data"]["type"].AsText());
    EXPECT_EQ(types, (std::multiset<std::string>{"daily_0", "daily_1", "daily_2", "daily_3", "daily_4", "daily_5",
                                                 "daily_6", "return"}));
}

TEST_F(AnalyticsTest, LevelRecordsStandWithoutALevel) {
    LevelData data = FailedLevelData({.lose_by_shuffle = true});
    const Base::Json record = Base::Json::Parse(data.GetJson())["data"];
    EXPECT_EQ(record["status"].AsText(), "error");
    // With no level to describe, the array still has its full length, with -1000 in its last
    // place, while event_currency_gain is left out altogether.
    ASSERT_EQ(record["cond_array"].Items().size(), 52u);
    EXPECT_EQ(record["cond_array"][51].AsInt(), -1000);
    EXPECT_TRUE(record.Has("token_collected"));
    EXPECT_FALSE(record.Has("event_currency_gain"));
}

TEST_F(AnalyticsTest, PaymentsAreKnownByTheirPlace) {
    struct Case {
        const char *tag, *name, *type, *place;
    };
    const Case cases[] = {{"start_level", "START_LEVEL_IN_APP", "", "start_level"},
                          {"bank", "BATTLE_PASS_IN_APP", "battlepass", "bank"},
                          {"bpw_meta", "BATTLE_PASS_SHORT_IN_APP", "bpw", "meta"}};
    for (const Case& c : cases) {
        // The place is not always the tag: bpw_meta gives the type bpw and the place meta. A tag
        // without a payment record, such as quest_window, gives nothing.
        const auto payment = PaymentAt(c.tag, "x");
        ASSERT_TRUE(payment) << c.tag;
        EXPECT_EQ(std::string(payment->Name) + payment->type + payment->place, std::string(c.name) + c.type + c.place);
    }
    EXPECT_FALSE(PaymentAt("quest_window", ""));
}

TEST_F(AnalyticsTest, EachPaymentIsReportedAtOnce) {
    GameAnalyticsController::AttachEconomy();
    BankLibItem pack;
    pack.id = 31;
    pack.usdPrice = 4.99f;
    IEconomyLog::Get().Paid(pack, "lives_window", "");
    IEconomyLog::Get().Paid(pack, "special_offer", "manual"); // has no record of its own
    IEconomyLog::Set(nullptr);
    ASSERT_EQ(BatchSizes(), (std::vector<std::size_t>{1, 1}));
    EXPECT_EQ(server->batches[0][0]["data"]["place"].AsText(), "lives_window");
    const Base::Json& payment = server->batches[1][0]["data"];
    EXPECT_EQ(payment["place"].AsText() + " " + payment["subtype"].AsText(), "main_location manual");
    // 4.99f widened to double is about 4.98999977, so this holds only if the price is written in
    // its short decimal form.
    EXPECT_DOUBLE_EQ(payment["gross"].AsDouble(), 4.99);
}

TEST_F(AnalyticsTest, AdvertisementsAreNamedInSmallLetters) {
    struct Case {
        EAdType type;
        const char* name;
    };
    // REWARDED_OR_INTERSTITIAL comes out as its number, 5, where AppOpen gives its name. The place
    // is put in small letters too.
    for (const auto& [type, name] : {Case{EAdType::AppOpen, "appopen"}, Case{REWARDED_OR_INTERSTITIAL, "5"}}) {
        AdsData data(GameEventName::Ads, "Lvl_start", type, "not_ads");
        EXPECT_EQ(data.place + " " + data.type, std::string("lvl_start ") + name);
    }
}

TEST_F(AnalyticsTest, AMaskReachesAllWhoseBitsItHolds) {
    // Counts through a reference, so the counters are declared before the controller that owns the
    // services.
    struct Listener : AnalyticsService {
        Listener(EBroadcastChannel channel, int& count) : channel(channel), count(count) {}
        bool IsInitialized() const override { return true; }
        EBroadcastChannel BroadcastChannel() const override { return channel; }
        void Initialize() override {}
        void HandleCustom(GameEventData&) override { ++count; }
        EBroadcastChannel channel;
        int& count;
    };
    struct Facebook final : Listener {
        using Listener::Listener;
    };
    struct Engine final : Listener {
        using Listener::Listener;
    };
    struct Firebase final : Listener {
        using Listener::Listener;
    };
    int facebook = 0, engine = 0, firebase = 0;
    AnalyticsController services;
    services.AddService(std::make_unique<Facebook>(EBroadcastChannel::Facebook, facebook));
    services.AddService(std::make_unique<Engine>(EBroadcastChannel::Engine, engine));
    services.AddService(std::make_unique<Firebase>(EBroadcastChannel::Firebase, firebase));
    // A second service of a class already added. The total for Firebase must still equal those of
    // the others, which were added once.
    services.AddService(std::make_unique<Firebase>(EBroadcastChannel::Firebase, firebase));
    MetaData record = TownMeta();
    for (const int mask : {1, 22, 296}) services.LogEvent(mask, record);
    EXPECT_EQ(facebook, 2);
    EXPECT_EQ(engine, 2);
    EXPECT_EQ(firebase, 2);
}
