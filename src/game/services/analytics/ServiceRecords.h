#pragma once
#include "game/services/ads/AdsPlaces.h"
#include "game/services/analytics/GameEventData.h"

/// Advertisements, payments, lessons, notifications, visits, downloads, ratings.
namespace Quillmont::Game {
struct BankLibItem;
struct Drops;
} // namespace Quillmont::Game

namespace Quillmont::Game::Records {

/// What happened with an advertisement. Names are written in small letters.
struct AdsData : GameEventData {
    AdsData(std::string_view name, std::string_view place, EAdType type, std::string_view status,
            EBroadcastChannel channel = EBroadcastChannel::Default);

    std::string place, type, status;
    int boost_by_ads_spinner = 0, boost_by_ads_rocket_bomb = 0, boost_by_ads_bee = 0, boost_by_ads_hammer = 0,
        boost_by_ads_maul = 0, boost_by_ads_glove = 0;
    int life_by_ads = 0, hard_by_ads = 0;
    AdRevenueData revenue;
    std::string mediation; ///< the network in use

    void SetReward(const Drops& drops);

protected:
    void OwnFields(Base::JsonFields& f) override;
};

/// What an advertisement earned, for the service that follows where players come from.
struct PaidAdData : GameEventData {
    PaidAdData(std::string_view place, EAdType type, EAdStatus status, const AdRevenueData& revenue);

    std::string status, place, type;
    AdRevenueData revenue;

protected:
    void OwnFields(Base::JsonFields& f) override;
};

/// What the store tells of a purchase.
struct PurchaseDetails {
    std::string transactionId, purchaseToken, isoCurrencyCode, purchaseId;
    float localizedPrice = 0;
    std::string purchaseData, signature; ///< the store's receipt
};

struct PaymentsData : GameEventData {
    PaymentsData(std::string_view name, std::string_view type, std::string_view place);

    std::string type, subtype, transaction_id;
    std::uint32_t bank_id = 0;
    std::int16_t bank_id_type = 0;
    double net = 0, gross = 0; ///< US dollars
    std::string place;
    int duration_left = 0;
    std::string product_id, purchase_token;
    float localizedPrice = 0;
    std::string local_gross_currency, purchase_id;
    PurchaseDetails purchase; ///< not sent to the own server

    void Fill(const PurchaseDetails& details, const BankLibItem& pack);

protected:
    void OwnFields(Base::JsonFields& f) override;
};
/// None for a place where nothing is sold. `place` is a GamePlaceTag.
std::optional<PaymentsData> PaymentAt(std::string_view place, std::string_view subtype);

struct TutorialData : GameEventData {
    TutorialData(std::string_view name, std::string_view type, std::string_view status, std::uint32_t step)
        : GameEventData(name, "tutorial"), type(type), status(status), step(step) {}
    std::string type, status;
    std::uint32_t step;

protected:
    void OwnFields(Base::JsonFields& f) override { f("type", type)("status", status)("step", step); }
};
TutorialData StartTutorialData(std::uint32_t step);
TutorialData CompleteTutorialData(std::uint32_t step);
TutorialData FailTutorialData(std::uint32_t step);
TutorialData SkipVideoTutorialData(std::uint32_t step);
TutorialData WatchindVideoTutorialData(std::uint32_t step);

struct NotificationData : GameEventData {
    NotificationData(std::string_view name, std::string_view type, int id)
        : GameEventData(name, "notifications"), type(type), id(id) {}
    std::string type;
    int id;

protected:
    void OwnFields(Base::JsonFields& f) override { f("type", type)("id", id); }
};
NotificationData SendNotificationData(int id);
NotificationData ClickNotificationData(int id);

/// A visit of the player: "start", "return" or "active".
struct SessionsData : GameEventData {
    explicit SessionsData(std::string_view type);
    std::string type;
    std::uint32_t battle_pass = 0, bpw = 0;

protected:
    void OwnFields(Base::JsonFields& f) override { f("type", type)("battle_pass", battle_pass)("bpw", bpw); }
};

struct DownloadsBundlesData : GameEventData {
    /// `type` is "start" or "in_session", `status` "complete" or "failed".
    DownloadsBundlesData(std::string_view type, int bundleId, std::uint32_t size, std::string_view status,
                         std::uint32_t downloadTime);
    std::string type;
    std::uint32_t bundle_id, bundle_size;
    std::string status;
    std::uint32_t download_time;

protected:
    void OwnFields(Base::JsonFields& f) override;
};

/// A step of the start, with the seconds since the program began.
struct LoadGameData : GameEventData {
    explicit LoadGameData(std::string_view type);
    std::string type;
    std::int64_t time;

protected:
    void OwnFields(Base::JsonFields& f) override { f("type", type)("time", time); }
};

struct RateUsWindowData : GameEventData {
    RateUsWindowData()
        : GameEventData(GameEventName::RateUsWindowMeta, "rating_window", EBroadcastChannel::Quillmont) {}
    std::string action;
    std::uint16_t window_id = 0;
    std::string window_type;
    std::uint16_t window_drop_id = 0;
    std::string trigger_type, trigger_value;
    std::uint8_t rating = 0;
    std::string review;

protected:
    void OwnFields(Base::JsonFields& f) override;
};

} // namespace Quillmont::Game::Records
