/*
 * Passes game records on to outside analytics: Firebase, Facebook, an engine service and
 * AppsFlyer. Initialize starts the SDK, whose answer comes back through the platform loop; success
 * marks the service ready and runs OnReady. HandleCustom then tries a chain of set builders, each
 * returning nullopt for a record that is not of its kind, so the first match decides which
 * parameters are sent. AppsFlyer also waits for the player's mobile id before it starts, and
 * handles attribution, purchases and ad revenue. The plain IAnalyticsSdk methods log, answer at
 * once or do nothing.
 */
#include "game/services/analytics/OutsideServices.h"
#include "base/Log.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/logging/LogText.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/LevelLibraries.h"
#include "game/player/save/CrashValues.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/analytics/LevelRecords.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/services/analytics/ServiceRecords.h"
#include "game/services/support/GameFeedback.h"
#include "platform/loop/Loop.h"
#include <algorithm>

namespace Quillmont::Game {

using namespace Records;
using Base::ToText;
namespace Event = GameEventName;

// Reports success at once, since an empty text means no fault. The user id is not used.
void IAnalyticsSdk::Start(const std::string&, std::function<void(std::string)> onDone) { onDone({}); }

// Sends nothing and writes one log line instead. A purchase at 4.99 USD ends in "would get
// purchase price=4.99 currency=USD".
void IAnalyticsSdk::LogEvent(std::string_view name, const Parameters& parameters) {
    std::string text = Base::Format("{0} would get {1}", _name, name);
    for (const auto& [key, value] : parameters) text += " " + key + "=" + value;
    Base::Log::Info(text);
}

// Flattens the revenue into plain parameters, with the additional ones last and in their own
// order, and goes through LogEvent.
void IAnalyticsSdk::LogAdRevenue(const AdRevenue& revenue) {
    Parameters all{{"network", revenue.network},
                   {"mediation", ToText(revenue.mediation)},
                   {"revenue", ToText(revenue.revenue)},
                   {"currency", revenue.currency}};
    all.insert(all.end(), revenue.more.begin(), revenue.more.end());
    LogEvent("ad revenue", all);
}

void IAnalyticsSdk::LogPurchase(const Purchase& purchase) {
    LogEvent("purchase", {{"price", purchase.price}, {"currency", purchase.currency}});
}

void IAnalyticsSdk::SetCrashValue(const std::string&, const std::string&) {}
void IAnalyticsSdk::SetCrashUserId(const std::string&) {}
// Answers during the call with an empty JSON object, so a service that waits for attribution still
// gets its answer.
void IAnalyticsSdk::AskAttribution(AttributionListener listener) { listener.onConversionDataSuccess("{}"); }

// Without a player or his settings the SDK is started with an empty user id.
void OutsideService::Initialize() {
    const Player* player = Player::TryGet();
    const std::string userId = player && player->Settings ? GameFeedback::PlayerNumber() : "";
    _sdk->Start(userId, [this, life = LifeToken()](std::string fault) {
        // The SDK may answer at any time and perhaps on another thread, so the work is posted to
        // the loop. The fault is moved into the task, which owns it until it runs.
        Platform::Loop::Post([this, life, fault = std::move(fault)] {
            // Checked inside the task and not before posting, because the service may be destroyed
            // while the task waits. Nothing of the object may be touched above this line.
            if (life.expired()) return;
            // After a fault _isReady is left unset and OnReady does not run; the fault is only
            // logged.
            if (!fault.empty()) return Core::Debug::LogError(FaultText() + fault);
            _isReady = true;
            OnReady();
        });
    });
}

// Takes a record only if it is a LevelData and also named as a start, failure or completion. Other
// level records, such as those of boosts, share the type, so the type alone would let them
// through.
std::optional<IAnalyticsSdk::Parameters> OutsideService::LevelSet(const GameEventData& record, bool withNames) {
    const auto* level = dynamic_cast<const LevelData*>(&record);
    const bool isKnown =
        record.Name == Event::StartLevel || record.Name == Event::FailedLevel || record.Name == Event::CompleteLevel;
    if (!level || !isKnown) return std::nullopt;
    Parameters set{{"library", level->library}, {"level_id", ToText(level->level_id)}};
    if (withNames) {
        set.emplace_back("level_name", level->level_name);
        set.emplace_back("level_preprod", ToText(level->level_preprod));
    }
    set.emplace_back("type", level->type);
    // The subtype is sent for levels of type "event" alone; for others the key is absent, not
    // empty.
    if (level->type == "event") set.emplace_back("subtype", level->subtype);
    return set;
}

// Accepts a notification under any event name, but a MetaData only for the start or finish of a
// cutscene. In a start record the duration, first tap and tap count are still 0, and they are sent
// as such.
std::optional<IAnalyticsSdk::Parameters> OutsideService::StorySet(const GameEventData& record) {
    if (const auto* note = dynamic_cast<const NotificationData*>(&record))
        return Parameters{{"library", note->library}, {"id", ToText(note->id)}};
    const auto* scene = dynamic_cast<const MetaData*>(&record);
    if (!scene || (record.Name != Event::StartCutsceneMeta && record.Name != Event::FinishCutsceneMeta))
        return std::nullopt;
    return Parameters{{"library", scene->library},
                      {"scene_id", ToText(scene->scene_id)},
                      {"timeline_name", scene->timeline_name},
                      {"scene_duration", ToText(scene->scene_duration)},
                      {"scene_first_tap", ToText(scene->scene_first_tap)},
                      {"tap_count", ToText(scene->tap_count)}};
}

std::optional<IAnalyticsSdk::Parameters> OutsideService::TutorialSet(const GameEventData& record) {
    const auto* lesson = dynamic_cast<const TutorialData*>(&record);
    if (!lesson || lesson->type != "tutorial") return std::nullopt; // films are for the own server only
    return Parameters{{"library", lesson->library}, {"step", ToText(lesson->step)}};
}

// Checks the type and not the event name, so a caller that wants only certain payments has to
// filter by name itself.
std::optional<IAnalyticsSdk::Parameters> OutsideService::PaymentSet(const GameEventData& record) {
    const auto* payment = dynamic_cast<const PaymentsData*>(&record);
    if (!payment) return std::nullopt;
    return Parameters{{"library", payment->library},
                      {"type", payment->type},
                      {"transaction_id", payment->transaction_id},
                      {"bank_id", ToText(payment->bank_id)},
                      {"net", ToText(payment->net)},
                      {"gross", ToText(payment->gross)}};
}

// The name is checked as well as the type, so AdsData under another event name is left out.
std::optional<IAnalyticsSdk::Parameters> OutsideService::AdRewardSet(const GameEventData& record) {
    const auto* ad = dynamic_cast<const AdsData*>(&record);
    if (!ad || (record.Name != Event::AdWatching && record.Name != Event::AdImpression)) return std::nullopt;
    return Parameters{{"library", ad->library},
                      {"place", ad->place},
                      {"boost_by_ads_spinner", ToText(ad->boost_by_ads_spinner)},
                      {"boost_by_ads_rocket_bomb", ToText(ad->boost_by_ads_rocket_bomb)},
                      {"boost_by_ads_bee", ToText(ad->boost_by_ads_bee)},
                      {"boost_by_ads_hammer", ToText(ad->boost_by_ads_hammer)},
                      {"boost_by_ads_maul", ToText(ad->boost_by_ads_maul)},
                      {"boost_by_ads_glove", ToText(ad->boost_by_ads_glove)},
                      {"hard_by_ads", ToText(ad->hard_by_ads)},
                      {"life_by_ads", ToText(ad->life_by_ads)}};
}

// Subscribes only now, because the SDK must have started before values are passed to it. The
// subscriptions are kept in members, so they belong to the service.
void FirebaseAnalyticsService::OnReady() {
    _values = CrashValues::OnValue().Subscribe(
        Bind(this, [this](const std::string& key, const std::string& value) { _sdk->SetCrashValue(key, value); }));
    _userId =
        CrashValues::OnUserId().Subscribe(Bind(this, [this](const std::string& id) { _sdk->SetCrashUserId(id); }));
    const Player* player = Player::TryGet(); // his number is told only when it changes
    // An id of 0 counts as not known yet and is not sent; the subscription above brings the real
    // one later.
    if (player && player->Settings && player->Settings->Id() != 0) _sdk->SetCrashUserId(ToText(player->Settings->Id()));
}

// Levels go out with their names here, unlike in the other services. Tutorials and payments match
// none of the three builders and are dropped.
void FirebaseAnalyticsService::HandleCustom(GameEventData& record) {
    auto set = LevelSet(record, true);
    if (!set) set = StorySet(record);
    if (!set) set = AdRewardSet(record);
    if (!set) return;
    // One level has an event of its own, by which campaigns are measured.
    constexpr std::uint32_t MEASURED_LEVEL_ID = 6;
    // Completing level 6 is sent under the event name with "_id6" appended. That replaces the
    // plain name, so a count of the plain event does not include this level.
    const bool isMeasured = record.Name == Event::CompleteLevel && record.level_id == MEASURED_LEVEL_ID;
    _sdk->LogEvent(isMeasured ? Base::Format("{0}_id{1}", record.Name, record.level_id) : std::string(record.Name),
                   *set);
}

// Does two separate things: first the level, tutorial or story event, then a purchase event for
// payments. A payment record passes through the first part even if no set was made.
void FacebookAnalyticsService::HandleCustom(GameEventData& record) {
    auto set = LevelSet(record);
    if (!set) set = TutorialSet(record);
    if (!set) set = StorySet(record);
    if (set) _sdk->LogEvent(record.Name, *set);

    const auto* payment = dynamic_cast<const PaymentsData*>(&record);
    if (!payment) return;
    // The position of a group makes the event name, so the groups must keep their order. Pack 7
    // stands in the third group, at index 2, and gives "PURCHASE_3". A pack in no group sends
    // nothing.
    static const std::vector<std::uint32_t> PACKS[] = {{41, 31},        {13, 1}, {32, 7}, {24, 53, 33, 2, 46, 48, 49},
                                                       {8, 47, 51, 45}, {14},    {3, 34}, {9}};
    // Returns at the first group that holds the pack, so a payment gives at most one event.
    // PaymentSet has a value here, because the cast above has already shown that the record is a
    // PaymentsData.
    for (std::size_t i = 0; i < std::size(PACKS); ++i)
        if (std::ranges::find(PACKS[i], payment->bank_id) != PACKS[i].end())
            return _sdk->LogEvent(Base::Format("PURCHASE_{0}", i + 1), *PaymentSet(record));
}

void EngineAnalyticsService::HandleCustom(GameEventData& record) {
    // PaymentSet accepts every payment, so this list of names is what limits the payments sent.
    static constexpr std::string_view PAYMENTS[] = {Event::StartLevelInApp,  Event::InsideLevelInApp,
                                                    Event::FailLevelInApp,   Event::MainLocationInApp,
                                                    Event::LivesWindowInApp, Event::QuestWindowInApp};
    auto set = LevelSet(record);
    if (!set) set = TutorialSet(record);
    if (!set) set = StorySet(record);
    if (!set && std::ranges::find(PAYMENTS, record.Name) != std::end(PAYMENTS)) set = PaymentSet(record);
    if (set) _sdk->LogEvent(record.Name, *set);
}

// The array is static, so the returned span still points to valid names after the call.
std::span<const std::string_view> AppsFlyerAnalyticsService::DefaultEvents() const {
    static constexpr std::string_view EVENTS[] = {Event::StartLevelInApp, Event::InsideLevelInApp,
                                                  Event::FailLevelInApp, Event::MainLocationInApp,
                                                  Event::LivesWindowInApp};
    return EVENTS;
}

// Starts the SDK only once the mobile id is known. If it is empty, the service subscribes to its
// change and runs this method again then. Without a player or settings it does not wait and goes
// straight on to the start.
void AppsFlyerAnalyticsService::Initialize() {
    Base::Log::Info("Initialize AppsFlyerAnalyticsService");
    const Player* player = Player::TryGet();
    if (player && player->Settings && player->Settings->MobileId().empty()) {
        Base::Log::Info("Can't initialize AppsFlyer playerId is empty!");
        _idChanged =
            player->Settings->OnMobileIdChanged.Subscribe(Bind(this, [this](const std::string&) { Initialize(); }));
        return;
    }
    // Ends the wait before the start, so that a later change of the id does not start the SDK a
    // second time.
    _idChanged.Reset();
    OutsideService::Initialize();
}

void AppsFlyerAnalyticsService::OnReady() {
    using Base::Log::Info;
    Info("Create AppsFlyerListener");
    Info("AppsFlyer unique install ID = " + _sdk->InstallId());
    // Wraps a handler for the listener: the answer is posted to the loop, logged under its tag,
    // and handled only if the service still lives. The text is captured by copy, since the
    // reference may not last until the task runs. Logging comes before the check because it uses
    // nothing of the service.
    const auto hear = [this, life = LifeToken()](const char* tag, auto handle) {
        return [=, this](const std::string& text) {
            Platform::Loop::Post([=, this] {
                Info(Base::Format("{0}: {1}", tag, Core::QuoteForLog(text)));
                if (!life.expired()) handle(text);
            });
        };
    };
    // The two app-open answers need no handling, but passing them through hear still puts them in
    // the log.
    const auto ignore = [](const std::string&) {};
    _sdk->AskAttribution(
        {hear("onConversionDataSuccess", [this](const std::string& data) { OnConversionDataSuccess(data); }),
         hear("onConversionDataFail", [this](const std::string& error) { OnConversionDataFail(error); }),
         hear("onAppOpenAttribution", ignore), hear("onAppOpenAttributionFailure", ignore)});
}

// One event shared by the whole program and created at the first call, so it does not end with a
// service object.
Base::Event<>& AppsFlyerAnalyticsService::OnAttributionReceived() {
    static Base::Event<> event;
    return event;
}

// Text that cannot be parsed is treated as an empty Json value, so the listeners are still told.
// An empty campaign marks the player as "organic", any other text as "paid".
void AppsFlyerAnalyticsService::OnConversionDataSuccess(const std::string& text) {
    Base::Log::Info("AppsFlyerListener-onConversionDataSuccess");
    const Base::Json data = Base::Json::TryParse(text).value_or(Base::Json());
    const std::string campaign = data["campaign"].AsText();
    if (Player* player = Player::TryGet()) {
        Base::Log::Info("AppsFlyerListener-onConversionDataSuccess-SetAfConversionData");
        player->SetAfConversionData(data["adset"].AsText(), campaign, campaign.empty() ? "organic" : "paid");
    }
    // Raised after the player has the data, so listeners can read it from him. It is raised even
    // when there is no player, and also after a failure, so waiting for it does not depend on the
    // outcome.
    OnAttributionReceived().Raise();
}

/// What is known of the player stays.
void AppsFlyerAnalyticsService::OnConversionDataFail(const std::string&) {
    Base::Log::Info("AppsFlyerListener-onConversionDataFail");
    OnAttributionReceived().Raise();
}

// Passes on payments that have a currency code; without one nothing is sent.
void AppsFlyerAnalyticsService::HandleDefault(GameEventData& record) {
    const auto* payment = dynamic_cast<const PaymentsData*>(&record);
    if (!payment || payment->purchase.isoCurrencyCode.empty()) return;
    // A text of three or more characters, such as "EUR", is taken as a code and sent with the
    // localized price. Anything shorter, such as "$", is sent as "USD" with the gross amount, so
    // price and currency must always be chosen together.
    const bool isCode = payment->purchase.isoCurrencyCode.size() > 2;
    _sdk->LogPurchase({payment->purchase.purchaseData,
                       payment->purchase.signature,
                       isCode ? ToText(payment->localizedPrice) : ToText(payment->gross),
                       isCode ? payment->purchase.isoCurrencyCode : "USD",
                       {{"af_content_type", payment->type}, {"af_content_id", ToText(payment->bank_id)}}});
}

// Handles paid ads and chosen level completions. A PaidAdData returns in its own branch in each
// case and does not reach the level part.
void AppsFlyerAnalyticsService::HandleCustom(GameEventData& record) {
    if (const auto* ad = dynamic_cast<const PaidAdData*>(&record)) {
        const EAdMediator mediator = GameAdsController::CurrentMediator;
        const bool isYandex = mediator == EAdMediator::YandexMobile || mediator == EAdMediator::WebYandex;
        // Revenue is passed on only for the Yandex mediators and AdMob; under any other mediator
        // the record is dropped.
        if (!isYandex && mediator != EAdMediator::AdMob) return;
        if (ad->revenue.ad_currency.empty() || ad->revenue.ad_precision.empty()) return;
        // The value arrives in millionths of the currency, so 2500000 is sent as 2.5. The
        // mediation number is 9 for both Yandex mediators and 1 for AdMob.
        return _sdk->LogAdRevenue({ad->revenue.ad_network,
                                   ad->revenue.ad_currency,
                                   isYandex ? 9 : 1,
                                   static_cast<float>(ad->revenue.ad_value) / 1000000.0f,
                                   {{"af_quantity", "1"}}});
    }
    const ControlClient* client = ControlLibrary::Client();
    // Without the control client or the level library there is nothing to choose levels by, so the
    // completion is not sent.
    if (record.Name != Event::CompleteLevel || !client || !LevelLibrary::TryGet()) return;
    const LevelLibItem* level = LevelLibrary::Get().GetItem(static_cast<int>(record.level_id));
    // The level is found by its id but chosen and named by its order: a level whose order is 20 is
    // sent as "Level_complete_20" if 20 is in the client's list.
    if (!level || std::ranges::find(client->appsflyerLogLevels, level->order) == client->appsflyerLogLevels.end())
        return;
    _sdk->LogEvent("Level_complete_" + ToText(level->order), {{"library", record.library}});
}

} // namespace Quillmont::Game
