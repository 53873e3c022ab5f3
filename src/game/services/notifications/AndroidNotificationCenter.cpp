/*
 * Checks and translates the game's channels and messages before handing them to the device's
 * notification interface. A channel goes over as separate values, a message as one Json object
 * built by CreateNotificationIntent. Nothing is stored here, and a message names its channel only
 * by id, without a check that it was registered.
 */
#include "game/services/notifications/AndroidNotificationCenter.h"
#include "base/Error.h"
#include "base/Json.h"
#include "platform/device/Notifications.h"
#include <algorithm>
#include <cmath>

namespace Quillmont::Game {

using Base::Json;

namespace {

/// Alpha, red, green and blue, a byte each, in the device's 32 bits with a sign.
int PackColor(const Platform::Color& color) {
    // Each round moves the earlier bytes up by eight bits, so alpha ends on top and blue at the
    // bottom. Opaque red gives 0xFFFF0000, which is -65536 as a signed int. Channels are clamped
    // first, because a value above 1 would spill into its neighbour's byte.
    std::uint32_t packed = 0;
    for (const float channel : {color.a, color.r, color.g, color.b})
        packed = packed << 8 | static_cast<std::uint32_t>(std::nearbyint(std::clamp(channel, 0.0f, 1.0f) * 255));
    return static_cast<int>(packed);
}

Json CreateNotificationIntent(const AndroidNotification& notification) {
    // An empty text becomes a default Json value and not an empty string; the key itself stays in
    // the object.
    const auto text = [](const std::string& text) { return text.empty() ? Json() : Json(text); };
    Json intent = Json::Object();
    intent.Members() = {
        {"id", notification.Id},
        {"channelId", text(notification.ChannelId)},
        {"title", text(notification.Title)},
        {"textContent", text(notification.TextContent)},
        {"smallIcon", text(notification.SmallIcon)},
        {"largeIcon", text(notification.LargeIcon)},
        {"timeToWait", notification.TimeToWait},
        {"showInterval", notification.ShowInterval},
        {"enableLog", notification.EnableLog},
        {"noClearFlag", notification.NoClearFlag},
        {"color", PackColor(notification.Color)},
        {"useCustomSmallView", notification.UseCustomSmallView},
        {"useTextWithCustomSmallView", notification.UseTextWithCustomSmallView},
        {"useLargeIconWithCustomSmallView", notification.UseLargeIconWithCustomSmallView},
        {"smallView", text(notification.SmallView)},
        {"smallViewBackground", text(notification.SmallViewBackground)},
        {"smallViewBackgroundElement", text(notification.SmallViewBackgroundElement)},
        {"smallViewIconElement", text(notification.SmallViewIconElement)},
        {"smallViewTitleElement", text(notification.SmallViewTitleElement)},
        {"smallViewDescriptionElement", text(notification.SmallViewDescriptionElement)},
    };
    return intent;
}

} // namespace

void AndroidNotificationCenter::RegisterChannel(const AndroidNotificationChannel& channel) {
    // Both checks come before the device is called, so a refused channel leaves nothing half
    // registered.
    if (channel.Id.empty()) throw Base::Error("Cannot register notification channel, the channel Id is not set");
    if (channel.Name.empty()) throw Base::Error("Cannot register notification channel, the channel Name is not set");
    // The enum has a gap at 1, and a cast can bring in any number. Whatever is not in this list is
    // registered as Default, which is 3.
    constexpr EImportance KNOWN[] = {EImportance::None, EImportance::Low, EImportance::Default, EImportance::High};
    const bool isKnown = std::ranges::find(KNOWN, channel.Importance) != std::end(KNOWN);
    Platform::Notifications::Get().RegisterChannel(
        channel.Id, channel.Name, static_cast<int>(isKnown ? channel.Importance : EImportance::Default),
        channel.EnableLights, channel.EnableVibration, channel.VibrationPattern);
}

void AndroidNotificationCenter::ScheduleNotification(const AndroidNotification& notification) {
    Platform::Notifications::Get().ScheduleNotification(CreateNotificationIntent(notification));
}

} // namespace Quillmont::Game
