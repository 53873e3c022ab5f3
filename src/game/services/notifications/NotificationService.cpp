#include "game/services/notifications/NotificationService.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/util/QMExtension.h"
#include "core/util/TimeUtil.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/economy/DailyBonusController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/RewardLibraries.h"
#include "game/player/save/GameStorage.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Game {

using Core::Debug;
using Core::TimeUtil;
using Platform::Notifications;

namespace {

constexpr std::uint32_t COLOR = 0x013AA9C3;

} // namespace

NotificationService::NotificationService() {
    ReportLog();
    Notifications::Get().RegisterChannel(CHANNEL_ID, "Game channel", Notifications::EImportance::Low);
    CancelNotificationsLines();
}

void NotificationService::ReportLog() {
    for (const std::string& entry : Notifications::Get().TakeLog()) {
        Debug::Log("[NotificationService]: Recieved notification - " + entry);
        const std::vector<std::string> parts = Base::Split(entry, '.');
        const auto id = parts.size() == 2 ? Base::ParseInt(parts[1]) : std::nullopt;
        if (!id) continue;
        if (parts[0] == "send") GameAnalyticsController::LogEvent(Records::SendNotificationData(*id));
        else if (parts[0] == "click") GameAnalyticsController::LogEvent(Records::ClickNotificationData(*id));
    }
}

void NotificationService::RunNotificationsLines() {
    const Player* player = Player::TryGet();
    if (!player || !player->Settings || !player->Settings->IsNotificationsEnabled()) return;
    AddLives();
    for (const int days : {2, 3, 5, 7, 14, 30})
        AddLine(Base::Format("offline.{0}d", days), std::int64_t(days) * TimeUtil::SECONDS_PER_DAY, "meta");
    if (player->DailyBonus && player->DailyBonus->CanShowNotification()) // a day after it could be taken
        AddLine("dailyBonus.nextDay", player->DailyBonus->TimeToTakeDay() + TimeUtil::SECONDS_PER_DAY, "meta");
    Schedule();
}

void NotificationService::AddLives() {
    const LiveController* lives = Player::Get().Lives;
    const ControlClient* client = ControlLibrary::Client();
    if (!lives || lives->IsFull() || !client) return;
    const std::int64_t others = lives->CountToFull() - 1;
    AddLine("lives.respawn", lives->GetTimeToAutoIncrement(false) + others * client->lives.autoIncrementTime, "live");
}

void NotificationService::AddLine(const std::string& identifier, std::int64_t delay, const std::string& icon) {
    const NotificationLibItem* item = NotificationLibrary::Get().GetItemByIdentifier(identifier);
    const auto* text = item ? Core::QMExtension::GetRandomElement(item->text) : nullptr;
    if (!text || delay < 0) return;
    _pendingNotifications.push_back({text->uniqId, CHANNEL_ID, text->title, text->message, icon + "_w", icon,
                                     static_cast<int>(delay), item->clearFlag, COLOR});
}

/// What was scheduled is noted, whatever happens to the rest: else nobody could take it back.
void NotificationService::Schedule() {
    std::vector<std::string> ids;
    for (const auto& notification : std::exchange(_pendingNotifications, {})) {
        const bool isScheduled = Platform::Loop::Guard("notification", [&] {
            const std::int64_t showTime = TimeUtil::GetLocalTimestamp() + notification.timeToWait;
            Debug::LogFormat("Try to schedule notification id {0}, show time = {1}", notification.id,
                             TimeUtil::GetDateTimeFormat(showTime, false, "{2}/{1}/{0} {3}:{4}:{5}"));
            Notifications::Get().Schedule(notification);
        });
        if (isScheduled) ids.push_back(Base::ToText(notification.id));
    }
    if (!ids.empty()) GameStorage::Local().Save(SAVE_KEY, Base::Join(ids, ","));
}

void NotificationService::CancelNotificationsLines() {
    Notifications::Get().CancelDisplayed();
    GameStorage::Local().Load(SAVE_KEY, [](const auto& stored) {
        for (const std::string& text : Base::Split(stored.Data.value_or(""), ','))
            if (const auto id = Base::ParseInt(text)) Notifications::Get().CancelPending(*id);
    });
    GameStorage::Local().Remove(SAVE_KEY);
}

} // namespace Quillmont::Game
