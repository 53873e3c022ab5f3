#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Quillmont::Platform {

/// Messages that the device shows while the game does not run. This one shows none: it keeps what it is given in
/// "Notifications.json" in the data folder, so that one can read what would come when.
class Notifications {
public:
    enum class EImportance { None = 0, Low = 2, Default = 3, High = 4 };

    struct Notification {
        int id = 0;
        std::string channelId, title, textContent;
        std::string smallIcon, largeIcon; ///< names in the program's package
        int timeToWait = 0;               ///< seconds from now
        bool noClearFlag = false;         ///< the player can't wipe it away
        std::uint32_t color = 0;          ///< alpha, red, green and blue, a byte each
    };

    virtual ~Notifications() = default;
    /// Players switch whole channels off. Throws without an id or a name.
    virtual void RegisterChannel(const std::string& id, const std::string& name, EImportance importance);
    virtual void Schedule(const Notification& notification);
    virtual void CancelPending(int id);
    virtual void CancelDisplayed();
    /// What became of them since it was last asked: "send.ID" for one that was shown, "click.ID" for one that was
    /// tapped.
    virtual std::vector<std::string> TakeLog();

    static Notifications& Get();
    static void Set(std::unique_ptr<Notifications> other); ///< none: the stand-in again
};

} // namespace Quillmont::Platform
