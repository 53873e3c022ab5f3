/*
 * Turns each report of the events into one analytics record and sends it through
 * GameAnalyticsController. Nothing is stored or held back between calls. The sticker reports share
 * LogSticker, while the others build their record in place.
 */
#include "game/events/EventsLog.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/services/analytics/ServiceRecords.h"

namespace Quillmont::Game {
namespace {

// The type is cast to a source by its number, so StickerType and EStickerSource have to keep
// matching values.
void LogSticker(Records::EStickerStatus status, StickerType type, int count) {
    GameAnalyticsController::LogEvent(
        Records::StickerAlbumMetaData(status, static_cast<Records::EStickerSource>(type), count, 0));
}

} // namespace

void EventsLog::EventsChanged() const { GameAnalyticsController::LogEvent(Records::SessionsData("active")); }
void EventsLog::TokenEventStarted() const {
    GameAnalyticsController::LogEvent(Records::StartEventMetaData("token_on_gem"));
}
void EventsLog::MegaBoostStarted() const {
    GameAnalyticsController::LogEvent(Records::MegaBoostMetaData("event_start"));
}
void EventsLog::GachaChanged(bool begins) const {
    GameAnalyticsController::LogEvent(Records::GachaMeta(begins ? "start" : "end", 0, 0));
}

void EventsLog::RewardClaimed(const Reward& reward, const Drops& drops) const {
    // The record is made from place, type and drops first; status and step are then set on top,
    // and the record is moved into the call.
    Records::MetaData record = Records::DropChangedMetaData(reward.place, reward.type, drops);
    record.status = "claim";
    record.step = static_cast<std::uint32_t>(reward.step);
    GameAnalyticsController::LogEvent(std::move(record));
}

void EventsLog::OfferMissed(BankType type, int bankId) const {
    GameAnalyticsController::LogOfferActivityEvent("", static_cast<int>(type), "bank_miss", bankId);
}

void EventsLog::StickerAlbumStarted() const { LogSticker(Records::EStickerStatus::Start, StickerType::Regular, 0); }
// Only here does the sticker type vary; start and claim are reported as Regular.
void EventsLog::StickerWon(StickerType type, int won) const { LogSticker(Records::EStickerStatus::Get, type, won); }
void EventsLog::StickerPasted(int pasted) const {
    LogSticker(Records::EStickerStatus::Claim, StickerType::Regular, pasted);
}

} // namespace Quillmont::Game
