#pragma once
#include "base/Instance.h"
#include "core/process/Process.h"
#include "game/ui/friends/FriendsController.h"
#include "game/ui/friends/MailController.h"

namespace Quillmont::Game {

/// The player among friends, from the start of the game to its end or restart.
class PlayerSocial final : public Base::Instance<PlayerSocial>, public Base::Trackable {
public:
    PlayerSocial();

    /// When the player has been loaded. Whoever wants the friends waits for their own event: they may never come.
    std::shared_ptr<Core::Process> CreateSubcontrollersSetupProcess();

    FriendsController Friends;
    MailController Mail{Friends};
    User SocialPlayerData; ///< who the player is there
};

} // namespace Quillmont::Game
