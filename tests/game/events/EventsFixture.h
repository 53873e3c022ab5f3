/*
 * Writes one library with an album, cases, jars, a dip and daily presents, and starts the events,
 * the presents and the ads anew from it. The constructor waits until the ads and the four events
 * are ready, so a derived test can open them straight away. Crystals are kept in two books: start
 * plus reported, which Accounts adds up from the analytics records, on one side and Gems() on the
 * other. What is set globally here is taken back in the destructor, so that the next test finds
 * nothing of it.
 */
#pragma once
#include "game/events/EventAnswers.h"
#include "game/meta/home/FeatureBundles.h"
#include "game/player/economy/DailyBonusController.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/events/CollectionEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/GachaEventController.h"
#include "game/player/events/MysteryCaseEventController.h"
#include "game/player/events/StickerAlbumEventController.h"
#include "game/player/save/PlayerData.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/ui/HudFixture.h"
#include "game/ui/rewards/RewardOverlay.h"
#include "platform/net/Reachability.h"
#include <regex>
#include <thread>

namespace Quillmont::Game {

/// A player whom all events are open to, with films as the test wants them. What the reports say of crystals is
/// counted: it must be what the player has.
class EventsTest : public HudTest {
protected:
    using Ads = GameAdsController::AdsSwitcherStateType;
    static constexpr int DAY = 24 * 3600;

    /// `more`: rows for lists of the library.
    explicit EventsTest(std::string_view more = "{}") {
        // These come before the library is loaded and anything is started, so that all that
        // follows finds the test's bundles, clock and answers in place.
        IBundles::Set(std::make_shared<FeatureBundles>());
        IGameClock::Set(clock);
        EventAnswers::Give();
        Platform::Reachability::SetForced(Platform::EReachability::Local);
        libraries.Load(Library(more));
        player->SetData(player->GetData());
        // The events are let go and read the player's data again under the new library. Init comes
        // last, when that data is there.
        player->Events->Dispose();
        player->Events->ReloadData(player->GetData());
        player->Events->Init();
        player->DailyBonus->Init();
        player->Ads->Dispose();
        player->Ads->Init();
        player->Ads->SwitcherState = Ads::SkipAds;
        GameAnalyticsController::AddService(std::make_unique<Accounts>(reported));
        // EXPECT and not ASSERT, which returns and so cannot be used in a constructor. If a wait
        // fails, that is recorded and the test body still runs.
        EXPECT_TRUE(WaitFor([this] { return player->Ads->CanShowAdsNow(EAdsPlace::Mystery_Case).IsAvailable(); }));
        EXPECT_TRUE(WaitFor([this] { return player->Events->MysteryCaseEvent().IsReadyToShow(); }));
        EXPECT_TRUE(WaitFor([this] { return player->Events->CollectionEvent().IsReadyToShow(); }));
        EXPECT_TRUE(WaitFor([this] { return player->Events->GachaEvent().IsReadyToShow(); }));
        EXPECT_TRUE(WaitFor([this] { return player->Events->StickerAlbumEvent().IsReadyToShow(); }));
        // Read after the waits, when everything has started. With 20 crystals here and one record
        // of 3 later, Gems() has to be 23.
        start = Gems();
    }
    ~EventsTest() override {
        // Done in the destructor's body, while reported still exists, because Accounts writes to
        // it through a reference.
        GameAnalyticsController::Reset();
        EventAnswers::TakeBack();
        Platform::Reachability::SetForced(std::nullopt);
        IGameClock::Set(nullptr);
        IBundles::Set(nullptr);
    }

    int Gems() const { return player->Money->GetHardCount(); }
    /// Until what was won has flown.
    void TapRewards() {
        // An overlay has to be up already: if none is, the loop ends at once and just the last
        // second passes.
        for (int i = 0; i < 60 && hud->HasActiveOverlays(); ++i) {
            if (auto* overlay = layers[3]->Owner().FindInChildren<RewardOverlay>()) overlay->OnHideTriggered();
            Run(0.5f);
        }
        Run(1);
    }

    class Clock final : public IGameClock {
        std::int64_t Now() const override { return now; }

    public:
        // Moves only when a test changes it, so a timer that depends on it runs out when the test
        // says so.
        std::int64_t now = 1'767'225'600;
    };
    std::shared_ptr<Clock> clock = std::make_shared<Clock>();
    int start = 0, reported = 0; ///< crystals

private:
    class Accounts final : public AnalyticsService {
    public:
        explicit Accounts(int& gems) : _gems(gems) {}
        bool IsInitialized() const override { return true; }
        EBroadcastChannel BroadcastChannel() const override { return EBroadcastChannel::Default; }
        void Initialize() override {}
        void HandleCustom(Records::GameEventData& record) override {
            // Records arrive as their base type; the cast gives null for those that are not
            // MetaData, and they are passed over.
            if (const auto* data = dynamic_cast<const Records::MetaData*>(&record)) _gems += data->hard_update;
        }

    private:
        int& _gems;
    };

    /// The small story with three steps of cases, three jars, three days, a lucky dip and an album. <5> stands for five
    /// crystals.
    static std::string Library(std::string_view more) {
        // This is not JSON yet. STEP1, PICTURE1, DIP and <5> are short forms, and the text can be
        // parsed only after the four replacements below have written them out.
        static constexpr const char* EVENTS = R"({
            "control":{"client":{"dailyBonusWindowBundle":3,"lives":{"max":5,"autoIncrementTime":1800},
                "admob":{"adUnitIdRewarded":"r"},"yandexmobile":{"adUnitIdRewarded":"r"}}},
            "bundle":[{"id":1,"title":"event-attic"},{"id":2,"title":"event-jars"},{"id":3,"title":"daily-bonus"},{"id":4,"title":"event-dip"},{"id":5,"title":"event-album"}],
            "advTargeting":[{"id":1,"type":4,"maxViewCount":999,"order":1},{"id":2,"type":23,"maxViewCount":999,"order":1},
                {"id":3,"type":32,"maxViewCount":999,"order":1}],
            "market":[{"id":11,"price":<11>},{"id":12,"price":<12>},{"id":13,"price":<13>},{"id":14,"price":<14>},{"id":15,"price":<15>},{"id":16,"price":<5>},
                {"id":21,"price":[{"id":1,"data":{"currency":[{"currencyID":7,"count":3}]}}]}],
            "daily":[{"id":1,"priority":1,"durationInDays":10,"repeat":true,"days":[{"dayDrop":<1>},{"dayDrop":<10>},{"dayDrop":<100>}]}],
            "stickers":[PICTURE1,PICTURE2,PICTURE3,PICTURE4,PICTURE5,PICTURE6],
            "event":[
                {"id":3,"title":"Album","uiBundle":5,"artBundle":5,"event":{"type":"stickerAlbum","startOnLevel":1,"duration":900000,"iteration":90000,
                    "timeToNewSticker":240,"pages":[{"stickers":[1,2,3,4,5,6],"pageDrop":[{"drop":<4>}]}]},"arrayDrop":[{"drop":<40>}]},
                {"id":1,"title":"Boxes","uiBundle":1,"artBundle":1,"event":{"type":"mysteryCase","startOnLevel":1,"duration":90000,"iteration":90000,
                    "lifeRecoveryTime":3600,"finalReward":<500>,"levelRewards":[STEP1,STEP2,STEP3]}},
                {"id":2,"title":"Jars","startDescription":"Pick","uiBundle":2,"artBundle":2,"event":{"type":"collectibleEvent","startOnLevel":1,
                    "duration":90000,"iteration":90000,"collectItem":1},"dropConditions":[10,20,30],"arrayDrop":[{"drop":<1>},{"drop":<2>},{"drop":<3>}]},
                {"id":7,"title":"Dip","uiBundle":4,"artBundle":4,"event":{"type":"gacha","startOnLevel":1,"duration":90000,"iteration":90000,"rateCurrency":10,
                    "rewards":[DIP,DIP,DIP,DIP,DIP,DIP,DIP,DIP,DIP,DIP,DIP,DIP,DIP]}}]})";
        // $1 is the character behind STEP. It is both the first and the final level, so STEP2
        // covers level 2 alone.
        static constexpr const char* STEP =
            R"({"firstLevel":$1,"finalLevel":$1,"guaranteedRewardLevel":1,"chanceWinning":0.6,"reward":[
            {"id":8,"data":{"weight":1,"currencyCategory":[{"currencyID":2,"count":3,"weight":1}]}},
            {"id":8,"data":{"weight":1,"currencyCategory":[{"currencyID":1,"count":50,"weight":1}]}},
            {"id":10,"data":{"weight":1,"infLivesCategory":[{"duration":15,"weight":1}]}}]})";
        std::string events = std::regex_replace(std::string(EVENTS), std::regex("STEP(.)"), STEP);
        events = std::regex_replace(events, std::regex("PICTURE(.)"), R"({"id":$1,"name":"sunflower","weight":1})");
        // The search minds the case, so the title Dip stays as it is.
        events = std::regex_replace(events, std::regex("DIP"), R"({"weight":1,"drop":<2>})");
        // Has to come after DIP, whose text brings in a <2> of its own. <10> becomes a drop of
        // currency 2 with the count 10; the one market price in currency 7 is therefore written
        // out in full.
        events = std::regex_replace(events, std::regex("<(\\d+)>"),
                                    R"([{"id":1,"data":{"currency":[{"currencyID":2,"count":$1}]}}])");
        Base::Json story = Base::Json::Parse(SMALL_STORY);
        const Base::Json own = Base::Json::Parse(events);
        // Set puts a whole list in the place of the story's own, so no rows of the small story are
        // mixed with these. Lists not named here stay.
        for (const auto& [name, value] : own.Members()) story.Set(name, value);
        const Base::Json added = Base::Json::Parse(more);
        for (const auto& [name, rows] : added.Members()) {
            // Rows of more are put behind those already there, and a name that has no list yet
            // starts with an empty one. One market row given by a test becomes the eighth, after
            // the seven above. These rows have not gone through the replacements, so a short form
            // such as <5> cannot be used in them.
            Base::Json list = story[name].IsArray() ? story[name] : Base::Json::Array();
            list.Items().insert(list.Items().end(), rows.Items().begin(), rows.Items().end());
            story.Set(name, std::move(list));
        }
        return story.Write();
    }
};

} // namespace Quillmont::Game
