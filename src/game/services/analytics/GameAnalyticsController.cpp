/*
 * Turns what happens in the game into records and passes them to the one shared
 * `AnalyticsController`. Ads and the economy reach it through hooks: `Attach` subscribes to the
 * events of the ads controller, and `AttachEconomy` installs a log that the economy code calls.
 * Each hook builds a record, fills in what the constructor could not know and ends in `LogEvent`.
 * Fields must be set before that call, since the text of a record is made once and then kept.
 */
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "game/player/economy/IEconomyLog.h"
#include "game/player/library/BankLibraries.h"
#include "game/services/analytics/LevelRecords.h"
#include "game/services/analytics/MetaRecords.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game {

using namespace Records;

// The channel of the record serves as the mask, so a combined value can reach several services.
void GameAnalyticsController::LogEvent(GameEventData& record) {
    _analytics.LogEvent(static_cast<int>(record.BroadcastChannel), record);
}

void GameAnalyticsController::LogBankEvent(std::string_view place, const PurchaseDetails& purchase,
                                           const BankLibItem& pack, std::string_view subtype) {
    // Empty for a place that has no payment record, and then nothing is sent.
    std::optional<PaymentsData> payment = PaymentAt(place, subtype);
    if (!payment) return;
    payment->Fill(purchase, pack);
    LogEvent(*payment);
}

void GameAnalyticsController::LogOfferActivityEvent(std::string_view place, int offerType, std::string_view type,
                                                    int bankId) {
    LogEvent(OfferActivityMeta(place, type, offerType, bankId));
}

void GameAnalyticsController::LogAdsEvent(const GameAdsController::Report& report, const ShowAdResult& result) {
    // Builds a fresh record for each name, because name and channel are fixed once a record is
    // made.
    const auto log = [&](std::string_view name, EBroadcastChannel channel) {
        AdsData data(name, report.place, result.AdType, Platform::NameOf(result.Status), channel);
        if (report.drops) data.SetReward(*report.drops);
        LogEvent(data);
    };
    log(GameEventName::Ads, EBroadcastChannel::Default);
    // Without a reward the general record is the whole report. With one, a started ad sends
    // `AdWatching` besides and an available one `AdImpression`, so such a result gives two
    // records.
    if (!report.drops) return;
    if (result.Status == EAdStatus::Started) log(GameEventName::AdWatching, EBroadcastChannel::Firebase);
    if (result.Status == EAdStatus::Available) log(GameEventName::AdImpression, EBroadcastChannel::Firebase);
}

void GameAnalyticsController::LogAdsPaidEvent(const GameAdsController::Report& report, const PaidAdResult& result) {
    // One paid impression makes two records: one of its own kind, and a general ads record that
    // carries the same revenue.
    LogEvent(PaidAdData(report.place, result.AdType, result.Status, result.AdRevenue));
    AdsData data(GameEventName::Ads, report.place, result.AdType, Platform::NameOf(result.Status));
    data.revenue = result.AdRevenue;
    if (report.drops) data.SetReward(*report.drops);
    LogEvent(data);
}

namespace {

// Holds no state; its methods translate calls of the economy into records and send them through
// the static controller.
class EconomyLog final : public IEconomyLog {
    void DropChanged(const Change& change) const override {
        MetaData data(GameEventName::DropChangedMeta, change.type);
        data.Trade(0).At(change.place);
        data.soft_update = change.soft;
        data.hard_update = change.hard;
        data.life_update = change.life;
        GameAnalyticsController::LogEvent(data);
    }
    void Bought(const Sale& sale) const override {
        // A sale need not have a pack; its id and type are then reported as 0.
        MetaData data = DropChangedMetaData(sale.place, sale.type, sale.change, sale.pack ? sale.pack->id : 0,
                                            sale.pack ? static_cast<int>(sale.pack->type) : 0);
        data.status = sale.status;
        data.step = static_cast<std::uint32_t>(sale.step);
        GameAnalyticsController::LogEvent(data);
    }
    /// No payment goes unreported: places without a record of their own belong to the home.
    void Paid(const BankLibItem& pack, std::string_view place, std::string_view reason) const override {
        PurchaseDetails details;
        details.localizedPrice = AppPurchasingUtil::GetStoreLocalizedPriceNumber(pack);
        // The call of `PaymentAt` here only tests whether the place has a record. `LogBankEvent`
        // asks again with the reason as subtype and fills that one.
        GameAnalyticsController::LogBankEvent(PaymentAt(place, {}) ? place : GamePlaceTag::MainLocation, details, pack,
                                              reason);
    }
    void LevelCompleted(const LevelStatistics& statistics, std::uint32_t magicTimeSkipped) const override {
        GameAnalyticsController::LogEvent(CompleteLevelData(statistics, magicTimeSkipped));
    }
    void LevelFailed(const LevelStatistics& statistics) const override {
        GameAnalyticsController::LogEvent(FailedLevelData(statistics));
    }
    void DailyBonusAvailable(int libItemId, int day) const override {
        GameAnalyticsController::LogEvent(DailyBonusMetaData(libItemId, "available", "daily_reward", day));
    }
};

} // namespace

void GameAnalyticsController::AttachEconomy() { IEconomyLog::Set(std::make_shared<EconomyLog>()); }

void GameAnalyticsController::Attach(GameAdsController& ads) {
    // Both handlers are static functions, so the subscriptions depend on no object of this class.
    ads.OnAdResult.Add(&LogAdsEvent);
    ads.OnAdPaid.Add(&LogAdsPaidEvent);
}

} // namespace Quillmont::Game
