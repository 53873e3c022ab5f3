/*
 * Opens a letter to support, or the privacy page, in a program outside the game. Open gathers the
 * player's locale and number with the platform, device and build in an Omnidesk, whose mail body
 * then goes into a mail address. GetRequestURL turns the same data into an address on the support
 * site.
 */
#include "game/services/support/GameFeedback.h"
#include "base/Text.h"
#include "core/config/ConfigurationData.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/services/device/OperatingSystem.h"
#include "platform/device/Outside.h"
#include "platform/net/WebForm.h"

namespace Quillmont::Game {
namespace {

/// Programs for letters would show a plus sign.
std::string EscapeForMail(const std::string& text) { return Base::Replace(Platform::EscapeUrl(text), "+", "%20"); }

} // namespace

std::string Omnidesk::GetMailBody(const std::string& prefix) const {
    const std::string line = "_____________";
    // Eight lines in all: the player's prefix and five named values between two rules. The project
    // is left out here, though GetRequestURL sends it.
    const std::string lines[] = {line,
                                 prefix,
                                 "Locale=" + locale,
                                 "PlatformId=" + playerId,
                                 "Platform=" + platform,
                                 "Device=" + device,
                                 "Build=" + build,
                                 line};
    return Base::Join(lines, "\n");
}

std::string Omnidesk::GetRequestURL() const {
    return "https://" + Core::ConfigurationData::Instance().Support().SiteHost() +
           "/site/support.index/?locale=" + locale + "&platformId=" + playerId + "&platform=" + platform +
           "&project=" + project + "&device=" + device + "&build=" + build + "&mobile=1";
}

std::string GameFeedback::PlayerNumber() {
    const SettingsController& settings = *Player::Get().Settings;
    // An id of 0 counts as none, and the internal id is used instead; an id of 42 gives "42".
    return settings.Id() == 0 ? settings.InternalId() : Base::ToText(settings.Id());
}

void GameFeedback::Open(const std::string& mailBodyPrefix) {
    const Player& player = Player::Get();
    const Core::ConfigurationData& configuration = Core::ConfigurationData::Instance();
    // The values are matched to the fields by position, so a change in the order of Omnidesk's
    // fields has to be made here too.
    const Omnidesk data{Base::ToLower(player.Settings->Locale()), PlayerNumber(),
                        OperatingSystem::ExternalPlatformName(),  configuration.ProjectName(),
                        OperatingSystem::DeviceModel(),           OperatingSystem::GameVersion()};
    // Subject and body are escaped one by one, before they are joined. The body holds line breaks
    // and "=", and its prefix may hold "&", which would otherwise be read as the start of another
    // mail field.
    Platform::Outside::Get().OpenUrl("mailto:" + configuration.Support().MailAddress() +
                                     "?subject=" + EscapeForMail("Maple Grove") +
                                     "&body=" + EscapeForMail(data.GetMailBody(mailBodyPrefix)));
}

void GameFeedback::OpenPrivacyPolicy() {
    Platform::Outside::Get().OpenUrl("https://" + Core::ConfigurationData::Instance().Support().SiteHost() +
                                     "/privacy");
}

} // namespace Quillmont::Game
