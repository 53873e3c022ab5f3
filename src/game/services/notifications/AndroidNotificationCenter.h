#pragma once
#include "platform/math/Color.h"
#include <string>
#include <vector>

namespace Quillmont::Game {

/// A message that the device shows later, whether the game runs or not. Texts may be empty.
struct AndroidNotification {
    int Id = 0;
    std::string ChannelId, Title, TextContent;
    std::string SmallIcon, LargeIcon; ///< names in the program's package
    int TimeToWait = 0;               ///< seconds from now
    int ShowInterval = 0;
    bool EnableLog = false;   ///< the game hears at its next start what became of it
    bool NoClearFlag = false; ///< the player can't wipe it away
    Platform::Color Color;

    // A layout of the package in place of the device's own, and the names of what stands in it.
    bool UseCustomSmallView = false, UseTextWithCustomSmallView = false, UseLargeIconWithCustomSmallView = false;
    std::string SmallView, SmallViewBackground, SmallViewBackgroundElement, SmallViewIconElement, SmallViewTitleElement,
        SmallViewDescriptionElement;
};

enum class EImportance { None = 0, Low = 2, Default = 3, High = 4 };

/// Players may switch the messages of a channel off together.
struct AndroidNotificationChannel {
    std::string Id, Name;
    EImportance Importance = EImportance::Default;
    bool EnableLights = true, EnableVibration = true;
    std::vector<int> VibrationPattern{100, 200, 300, 400, 500, 400, 300, 200, 400}; ///< milliseconds
};

/// Puts the game's messages into the words of the device.
struct AndroidNotificationCenter {
    static void RegisterChannel(const AndroidNotificationChannel& channel); ///< throws without an id or a name
    static void ScheduleNotification(const AndroidNotification& notification);
};

} // namespace Quillmont::Game
