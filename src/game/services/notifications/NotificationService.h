#pragma once
#include "base/Instance.h"
#include "game/services/notifications/AndroidNotificationCenter.h"

namespace Quillmont::Game {

/// Calls the player back: when the game goes to the background it leaves messages for later, and takes back those that
/// were not shown when the player returns.
class NotificationService final : public Base::Instance<NotificationService> {
public:
    NotificationService();

    void RunNotificationsLines();
    void CancelNotificationsLines();
    /// Leaves it with the others when the game goes to the background.
    void ScheduleNotification(AndroidNotification notification) {
        _pendingNotifications.push_back(std::move(notification));
    }
    static void CancelNotification(int id);

private:
    static constexpr const char *CHANNEL_ID = "CommonGameChannel", *SAVE_KEY = "notification_id";

    static void ReportLog();
    /// One of the library's texts of that kind. A time that has passed leaves it out.
    void AddLine(const std::string& identifier, std::int64_t delay, const std::string& icon);
    void AddLives();
    void AddPass();
    void Schedule();

    std::vector<AndroidNotification> _pendingNotifications;
};

} // namespace Quillmont::Game
