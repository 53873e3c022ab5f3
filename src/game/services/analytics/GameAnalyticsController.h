#pragma once
#include "game/services/ads/GameAdsController.h"
#include "game/services/analytics/AnalyticsController.h"
#include "game/services/analytics/ServiceRecords.h"

namespace Quillmont::Game {

/// Where the game reports what happens: `GameAnalyticsController::LogEvent(Records::TownMeta())`. Until services have
/// joined, nobody listens.
class GameAnalyticsController {
public:
    static void AddService(std::unique_ptr<AnalyticsService> service) { _analytics.AddService(std::move(service)); }
    static void Reset() { _analytics = {}; } ///< for tests

    static void LogEvent(Records::GameEventData& record);
    static void LogEvent(Records::GameEventData&& record) { LogEvent(record); }

    /// A pack of the bank was bought at a place, a GamePlaceTag; elsewhere nothing is reported.
    static void LogBankEvent(std::string_view place, const Records::PurchaseDetails& purchase, const BankLibItem& pack,
                             std::string_view subtype = {});
    static void LogOfferActivityEvent(std::string_view place, int offerType, std::string_view type, int bankId);
    static void LogAdsEvent(const GameAdsController::Report& report, const ShowAdResult& result);
    static void LogAdsPaidEvent(const GameAdsController::Report& report, const PaidAdResult& result);

    /// What money, lives and levels report: from the moment at which the player is set up, which tells of the time
    /// since the last visit.
    static void AttachEconomy();
    static void Attach(GameAdsController& ads); ///< what advertisements report

private:
    inline static AnalyticsController _analytics;
};

} // namespace Quillmont::Game
