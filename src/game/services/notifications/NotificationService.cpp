/*
 * Builds the messages that call the player back and keeps track of them across starts of the
 * program. RunNotificationsLines turns the player's state into delays in seconds, AddLine makes a
 * queued message of each, and Schedule hands the queue to the device and stores the ids.
 * CancelNotificationsLines reads those ids back and cancels them, so the stored list is what links
 * one run to the next.
 */
#include "game/services/notifications/NotificationService.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/util/QMExtension.h"
#include "core/util/TimeUtil.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/economy/DailyBonusController.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/LiveController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/RewardLibraries.h"
#include "game/player/passes/IHomePasses.h"
#include "game/player/save/GameStorageController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "platform/device/Notifications.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Game {

using Core::Debug;
using Core::TimeUtil;
using Platform::Notifications;

namespace {

constexpr std::int64_t DAY = TimeUtil::SECONDS_PER_DAY;
constexpr Platform::Color COLOR{58 / 255.0f, 169 / 255.0f, 195 / 255.0f, 1 / 255.0f};

} // namespace

// Messages left by an earlier run are cancelled here through the stored ids. The channel is
// registered before anything can be scheduled, since the lines made by AddLine name it.
NotificationService::NotificationService() {
    ReportLog();
    AndroidNotificationCenter::RegisterChannel({CHANNEL_ID, "Game channel", EImportance::Low});
    CancelNotificationsLines();
}

void NotificationService::ReportLog() {
    for (const std::string& entry : Notifications::Get().GetData()) {
        Debug::Log("[NotificationService]: Recieved notification - " + entry);
        // An entry looks like "send.12" or "click.12". Entries with another number of parts, or
        // without a number after the dot, are only written to the log, and so is an unknown first
        // word.
        const std::vector<std::string> parts = Base::Split(entry, '.');
        const auto id = parts.size() == 2 ? Base::ParseInt(parts[1]) : std::nullopt;
        if (!id) continue;
        if (parts[0] == "send") GameAnalyticsController::LogEvent(Records::SendNotificationData(*id));
        else if (parts[0] == "click") GameAnalyticsController::LogEvent(Records::ClickNotificationData(*id));
    }
}

void NotificationService::RunNotificationsLines() {
    const Player* player = Player::TryGet();
    // Leaving here also keeps messages queued through ScheduleNotification where they are, until a
    // later run gets past this check.
    if (!player || !player->Settings || !player->Settings->IsNotificationsEnabled()) return;
    AddLives();
    for (const int days : {2, 3, 5, 7, 14, 30}) AddLine(Base::Format("offline.{0}d", days), days * DAY, "meta");
    AddPass();
    if (player->DailyBonus && player->DailyBonus->CanShowNotification()) // a day after it could be taken
        AddLine("dailyBonus.nextDay", player->DailyBonus->TimeToTakeDay() + DAY, "meta");
    Schedule();
}

void NotificationService::AddLives() {
    const LiveController* lives = Player::Get().Lives;
    const ControlClient* client = ControlLibrary::Client();
    if (!lives || lives->IsFull() || !client) return;
    // The next life has its own remaining time, and the others take a full interval each. With
    // three missing, 600 seconds left and an interval of 1800, the delay is 600 + 2 * 1800 = 4200.
    const std::int64_t others = lives->CountToFull() - 1;
    AddLine("lives.respawn", lives->GetTimeToAutoIncrement(false) + others * client->lives.autoIncrementTime, "live");
}

void NotificationService::AddPass() {
    const IHomePass* pass = IHomePasses::Get().Pass(false);
    if (!pass || !pass->HasLevelsAhead()) return;
    const std::int64_t now = IGameClock::Get().ServerOrDeviceNow();
    // Stamps are absolute, so now is taken off to get a delay. For a pass that began three days
    // ago the start line comes out at minus two days and AddLine drops it; with five days to the
    // end, the end line is due in four.
    AddLine("battlepass.start", pass->StartStamp() + DAY - now, "coin");
    AddLine("battlepass.end", pass->EndStamp() - DAY - now, "coin");
    if (pass->LastTicketTime() == 0) return;
    // Counted from the last ticket: if that was five days ago, the line for 4 days is dropped, and
    // those for 8 and 15 days are due in three and ten days.
    for (const int days : {4, 8, 15})
        AddLine(Base::Format("battlepass.tickets.{0}d", days), pass->LastTicketTime() + days * DAY - now, "coin");
}

void NotificationService::AddLine(const std::string& identifier, std::int64_t delay, const std::string& icon) {
    const NotificationLibItem* item = NotificationLibrary::Get().GetItemByIdentifier(identifier);
    const auto* text = item ? Core::QMExtension::GetRandomElement(item->text) : nullptr;
    // Callers lean on this check and pass delays without testing whether the moment has gone by.
    // Zero is still accepted.
    if (!text || delay < 0) return;
    AndroidNotification notification;
    notification.Id = text->uniqId;
    notification.ChannelId = CHANNEL_ID;
    notification.Title = text->title;
    notification.TextContent = text->message;
    notification.SmallIcon = icon + "_w";
    notification.LargeIcon = icon;
    notification.TimeToWait = static_cast<int>(delay);
    notification.EnableLog = true;
    notification.NoClearFlag = item->clearFlag;
    notification.Color = COLOR;
    ScheduleNotification(std::move(notification));
}

/// What was scheduled is noted, whatever happens to the rest: else nobody could take it back.
void NotificationService::Schedule() {
    std::vector<std::string> ids;
    // The queue is emptied before the first message goes out, so the next run can't schedule the
    // same ones again.
    for (const auto& notification : std::exchange(_pendingNotifications, {})) {
        const bool isScheduled = Platform::Loop::Guard("notification", [&] {
            // The local time serves the log only; the device is given the delay in TimeToWait.
            const std::int64_t showTime = TimeUtil::GetLocalTimestamp() + notification.TimeToWait;
            Debug::LogFormat("Try to schedule notification id {0}, show time = {1}", notification.Id,
                             TimeUtil::GetDateTimeFormat(showTime, false, "{2}/{1}/{0} {3}:{4}:{5}"));
            AndroidNotificationCenter::ScheduleNotification(notification);
        });
        if (isScheduled) ids.push_back(Base::ToText(notification.Id));
    }
    Notifications::Get().Save();
    // The ids are stored as one text such as "12,40", the form that CancelNotificationsLines
    // splits again. If nothing was scheduled, the stored list is not touched.
    if (!ids.empty()) GameStorageController::LocalStorage().Save(SAVE_KEY, Base::Join(ids, ","));
}

void NotificationService::CancelNotification(int id) { Notifications::Get().CancelPendingNotification(id); }

void NotificationService::CancelNotificationsLines() {
    Notifications::Get().CancelDisplayedNotifications();
    GameStorageController::LocalStorage().Load(SAVE_KEY, [](const auto& stored) {
        // A missing list reads as empty text, and pieces that are not numbers are skipped, so a
        // first start cancels nothing.
        for (const std::string& text : Base::Split(stored.Data.value_or(""), ','))
            if (const auto id = Base::ParseInt(text)) CancelNotification(*id);
    });
    Notifications::Get().Save();
    GameStorageController::LocalStorage().Remove(SAVE_KEY);
}

} // namespace Quillmont::Game
