#pragma once
#include <string>

namespace Quillmont::Game {

/// What support wants to know of whoever asks for help.
struct Omnidesk {
    std::string locale, playerId, platform, project, device, build;

    std::string GetMailBody(const std::string& prefix) const;
    /// Of the page for those who have no program for letters.
    std::string GetRequestURL() const;
};

struct GameFeedback {
    /// The number that players see, or before there is one that of the installation. Letters and reports name this:
    /// with the id of the account anybody could speak for the player.
    static std::string PlayerNumber();
    /// A letter to support, begun with the prefix, in the player's own program.
    static void Open(const std::string& mailBodyPrefix);
    static void OpenPrivacyPolicy(); ///< in the browser
};

} // namespace Quillmont::Game
