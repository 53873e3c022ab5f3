/*
 * Starts the friends first and the mail after them. The setup process loads the friends from the
 * player's data, and once they report that they are initialized, the mail is loaded from the same
 * data and started. Changes inside the mail save the player.
 */
#include "game/ui/friends/PlayerSocial.h"
#include "core/process/ConditionalProcess.h"
#include "core/process/ProcessFactory.h"
#include "game/player/Player.h"
#include "game/player/library/ControlLibrary.h"

namespace Quillmont::Game {

PlayerSocial::PlayerSocial() {
    Mail.OnInternalDataChanged.Add([] { Player::Get().SaveData(); });
    // Subscribed in the constructor, before the setup process can call Init, so the event can't be
    // missed.
    Friends.OnInitialized.Add(Bind(this, [this] {
        Mail.ReloadData(Player::Get().GetData());
        Mail.Init();
    }));
}

std::shared_ptr<Core::Process> PlayerSocial::CreateSubcontrollersSetupProcess() {
    const ControlClient* control = ControlLibrary::Client();
    // With virality off the process is empty: neither friends nor mail is started from here.
    if (!control || !control->showVirality) return Core::ProcessFactory::CreateEmpty();
    auto process = std::make_shared<Core::ConditionalProcess>(true, "PlayerSocial.CreateSubcontrollersSetupProcess");
    auto player = process->AddSyncAction([] {}).SetDebugTag("socialPlayerData");
    auto friends = process
                       ->AddSyncAction(Bind(this,
                                            [this] {
                                                Friends.ReloadData(Player::Get().GetData());
                                                Friends.Init();
                                            }))
                       .SetDebugTag("friendsController");
    friends.AddRequirements({player});
    return process;
}

} // namespace Quillmont::Game
