/*
 * Builds the records that analytics events carry, from advertisements and payments to tutorials,
 * sessions, downloads and the rating window. A constructor or a small factory function gives a
 * record its event name, its group and, for advertisements, its channel. SetReward and Fill add
 * what is known later, and OwnFields hands the values to the JSON writer under their keys. Values
 * are copied when these are called, so the filling has to come before the writing.
 */
#include "game/services/analytics/ServiceRecords.h"
#include "base/Text.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "game/player/economy/Drops.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/ControlLibrary.h"
#include "game/services/ads/GameAdsController.h"
#include "platform/loop/Time.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game::Records {

using Base::ToLower;
using Platform::NameOf;

// In the initializers the names in brackets are the parameters, not the members. The mediator is
// the one current at construction; a later change does not reach the record.
AdsData::AdsData(std::string_view name, std::string_view place, EAdType type, std::string_view status,
                 EBroadcastChannel channel)
    : GameEventData(name, "ads", channel),
      place(ToLower(place)),
      type(ToLower(ToText(type))),
      status(ToLower(status)),
      mediation(NameOf(GameAdsController::CurrentMediator)) {}

void AdsData::SetReward(const Drops& drops) {
    // The order must be that of INVENTORY_BOOST_IDS, which needs at least six entries: i = 2 puts
    // the count for its third id into boost_by_ads_bee. A swap would still compile, but count
    // boosts under the wrong names.
    int* const boosts[] = {&boost_by_ads_spinner, &boost_by_ads_rocket_bomb, &boost_by_ads_bee,
                           &boost_by_ads_hammer,  &boost_by_ads_maul,        &boost_by_ads_glove};
    for (std::size_t i = 0; i < std::size(boosts); ++i) *boosts[i] = drops.GetBoostDropCount(INVENTORY_BOOST_IDS[i]);
    hard_by_ads = drops.GetMoneyDropByCurrencyId(2).value;
    life_by_ads = drops.lives.value;
}

void AdsData::OwnFields(Base::JsonFields& f) {
    f("place", place)("type", type)("status", status)("boost_by_ads_spinner", boost_by_ads_spinner);
    f("boost_by_ads_rocket_bomb", boost_by_ads_rocket_bomb)("boost_by_ads_bee", boost_by_ads_bee);
    f("boost_by_ads_hammer", boost_by_ads_hammer)("boost_by_ads_maul", boost_by_ads_maul);
    f("boost_by_ads_glove", boost_by_ads_glove)("life_by_ads", life_by_ads)("hard_by_ads", hard_by_ads);
    f("ad_value", revenue.ad_value)("ad_micro_value", revenue.ad_micro_value)("ad_precision", revenue.ad_precision);
    f("ad_currency", revenue.ad_currency)("ad_network", revenue.ad_network)("mediation", mediation);
}

// Bound to the AppsFlyer channel; the service for the game's own server passes over this event by
// its name.
PaidAdData::PaidAdData(std::string_view place, EAdType type, EAdStatus status, const AdRevenueData& revenue)
    : GameEventData(GameEventName::PaidAd, "ads", EBroadcastChannel::AppsFlyer),
      status(ToLower(NameOf(status))),
      place(ToLower(place)),
      type(ToLower(NameOf(type))),
      revenue(revenue) {}

// Shorter than what AdsData writes: ad_micro_value, the mediation and the rewards do not go out.
void PaidAdData::OwnFields(Base::JsonFields& f) {
    f("status", status)("place", place)("type", type)("ad_value", revenue.ad_value);
    f("ad_precision", revenue.ad_precision)("ad_currency", revenue.ad_currency)("ad_network", revenue.ad_network);
}

PaymentsData::PaymentsData(std::string_view name, std::string_view type, std::string_view place)
    : GameEventData(name, "payments"), type(type), place(place) {}

// Takes over the details of the purchase and the pack that was bought. It leaves type, subtype,
// place and duration_left as they are, so a caller has to set those apart from this.
void PaymentsData::Fill(const PurchaseDetails& details, const BankLibItem& pack) {
    purchase = details;
    transaction_id = details.transactionId;
    bank_id = static_cast<std::uint32_t>(pack.id);
    bank_id_type = static_cast<std::int16_t>(pack.type);
    product_id = pack.identificator;
    gross = AppPurchasingUtil::UsdPrice(pack);
    // Needs the gross from the line before. With a gross of 10 and a share of 0.7, net is 7;
    // without a client it keeps its earlier value.
    if (const ControlClient* client = ControlLibrary::Client()) net = gross * client->netMarketRevenue;
    purchase_token = details.purchaseToken;
    localizedPrice = details.localizedPrice;
    local_gross_currency = details.isoCurrencyCode;
    purchase_id = details.purchaseId;
}

// The member purchase is not written as a whole, only the fields that Fill copied from it. The
// localized price goes out under two keys, localizedPrice and local_gross_value, which therefore
// agree.
void PaymentsData::OwnFields(Base::JsonFields& f) {
    f("type", type)("subtype", subtype)("transaction_id", transaction_id)("bank_id", bank_id);
    f("bank_id_type", bank_id_type)("net", net)("gross", gross)("place", place)("duration_left", duration_left);
    f("product_id", product_id)("purchase_token", purchase_token)("localizedPrice", localizedPrice);
    f("local_gross_value", localizedPrice)("local_gross_currency", local_gross_currency)("purchase_id", purchase_id);
}

// Finds the event for the place of a payment, first in the table and then among the places of the
// two passes. A place in neither gives nullopt, which the caller must check before use.
std::optional<PaymentsData> PaymentAt(std::string_view place, std::string_view subtype) {
    struct Row {
        std::string_view place, name, type;
    };
    static constexpr Row ROWS[] = {
        {GamePlaceTag::MainLocation, GameEventName::MainLocationInApp, "meta"},
        {GamePlaceTag::StartLevel, GameEventName::StartLevelInApp, ""},
        {GamePlaceTag::InsideLevel, GameEventName::InsideLevelInApp, "level"},
        {GamePlaceTag::FailLevel, GameEventName::FailLevelInApp, "level"},
        {GamePlaceTag::LivesWindow, GameEventName::LivesWindowInApp, "meta"},
        {GamePlaceTag::MysteryCase, GameEventName::MysteryCaseInApp, "meta"},
        {"quest_book", GameEventName::QuestWindowInApp, "meta"},
    };
    for (const Row& row : ROWS) {
        if (row.place != place) continue;
        PaymentsData data(row.name, row.type, place);
        // The subtype counts for this place alone; for the others it is dropped and the field
        // keeps its default.
        if (place == GamePlaceTag::MainLocation) data.subtype = subtype;
        return data;
    }
    // Those of the short pass have the same places behind a mark.
    static constexpr std::string_view MARK = "bpw_";
    static constexpr std::string_view PASS_PLACES[] = {"bank",        "meta",       "session_start",
                                                       "event_start", "level_auto", "failed"};
    // The mark is cut off before the search and stays off in the record. If no row matched,
    // "bpw_failed" and "failed" both give the place "failed", and only the event name and the type
    // tell them apart.
    const bool isShort = place.starts_with(MARK);
    if (isShort) place.remove_prefix(MARK.size());
    if (std::ranges::find(PASS_PLACES, place) == std::end(PASS_PLACES)) return std::nullopt;
    return isShort ? PaymentsData(GameEventName::BattlePassShortInApp, "bpw", place)
                   : PaymentsData(GameEventName::BattlePassInApp, "battlepass", place);
}

TutorialData StartTutorialData(std::uint32_t step) { return {GameEventName::StartTutorial, "tutorial", "start", step}; }
TutorialData CompleteTutorialData(std::uint32_t step) {
    return {GameEventName::CompleteTutorial, "tutorial", "complete", step};
}
TutorialData FailTutorialData(std::uint32_t step) { return {GameEventName::FailTutorial, "tutorial", "fail", step}; }
// Videos share the record type of the tutorial steps, but with "video" in place of "tutorial".
TutorialData SkipVideoTutorialData(std::uint32_t step) { return {GameEventName::SkipVideo, "video", "skipped", step}; }
TutorialData WatchindVideoTutorialData(std::uint32_t step) {
    return {GameEventName::WatchingVideo, "video", "watched", step};
}
NotificationData SendNotificationData(int id) { return {GameEventName::SendNotification, "send", id}; }
NotificationData ClickNotificationData(int id) { return {GameEventName::ClickNotification, "click", id}; }

// Both flags are worked out once, with 0 as no pass; ids that change afterwards do not change
// them.
SessionsData::SessionsData(std::string_view type)
    : GameEventData(GameEventName::Sessions, "sessions"),
      type(type),
      battle_pass(battlepass_id != 0),
      bpw(bpw_id != 0) {}

// The id becomes unsigned here, so -1 would go out as 4294967295.
DownloadsBundlesData::DownloadsBundlesData(std::string_view type, int bundleId, std::uint32_t size,
                                           std::string_view status, std::uint32_t downloadTime)
    : GameEventData(GameEventName::DownloadsBundlesData, "downloads_bundles"),
      type(type),
      bundle_id(static_cast<std::uint32_t>(bundleId)),
      bundle_size(size),
      status(status),
      download_time(downloadTime) {}

void DownloadsBundlesData::OwnFields(Base::JsonFields& f) {
    f("type", type)("bundle_id", bundle_id)("bundle_size", bundle_size)("status", status);
    f("download_time", download_time);
}

// The cast cuts off any fraction of the clock's value: 12.9 becomes 12.
LoadGameData::LoadGameData(std::string_view type)
    : GameEventData(GameEventName::LoadGame, "load_game_client"),
      type(type),
      time(static_cast<std::int64_t>(Platform::Time::RealNow())) {}

// Nothing is checked or left out here: an empty review is handed on like a full one.
void RateUsWindowData::OwnFields(Base::JsonFields& f) {
    f("action", action)("window_id", window_id)("window_type", window_type)("window_drop_id", window_drop_id);
    f("trigger_type", trigger_type)("trigger_value", trigger_value)("rating", rating)("review", review);
}

} // namespace Quillmont::Game::Records
