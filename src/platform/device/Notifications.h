#pragma once
#include <memory>
#include <string>
#include <vector>

namespace Quillmont::Base {
class Json;
}

namespace Quillmont::Platform {

/// Messages that the device shows while the game does not run. This one shows none: it keeps what it is given in
/// "Notifications.json" in the data folder, so that one can read what would come when.
class Notifications {
public:
    virtual ~Notifications() = default;

    /// Players switch whole channels off. The pattern is in milliseconds.
    virtual void RegisterChannel(const std::string& id, const std::string& name, int importance, bool lights,
                                 bool vibration, const std::vector<int>& vibrationPattern);
    /// An object; of its members the device needs "id" and "timeToWait", in seconds.
    virtual void ScheduleNotification(const Base::Json& extras);
    virtual void CancelPendingNotification(int id);
    virtual void CancelDisplayedNotifications();
    /// What became of those with "enableLog" since it was last asked: "send.ID" for one that was shown, "click.ID" for
    /// one that was tapped.
    virtual std::vector<std::string> GetData();
    /// Ends a row of calls: a device that keeps a list writes it down once.
    virtual void Save();

    static Notifications& Get();
    static void Set(std::unique_ptr<Notifications> other); ///< none: the stand-in again
};

} // namespace Quillmont::Platform
