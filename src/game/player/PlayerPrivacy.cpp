/*
 * Asks whether the user may be tracked and whether ads may be chosen for them. Where no question
 * is due, onDone is called at once; otherwise it follows the answer. Answers may come on any
 * thread and are carried to the main one before they touch the player.
 */
#include "core/logging/Debug.h"
#include "game/player/IPlayerGame.h"
#include "game/player/Player.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game {
namespace {

constexpr double FIRST_SYSTEM_THAT_ASKS = 14.5;

/// The services of the system answer on threads of their own.
void RunOnMainThread(std::function<void()> action) {
    if (Platform::Loop::IsMainThread()) action();
    else Platform::Loop::Post(std::move(action));
}

} // namespace

void Player::RequestTrackingAuthorization(Base::Action<> onDone) {
    const IPlayerGame& game = IPlayerGame::Get();
    if (!game.HasTrackingQuestion()) return onDone();
    const double version = game.SystemVersion();
    Core::Debug::LogFormat("AskIDFAWindowShowed floatVersionVal:{0}", version);
    const ControlClient* control = ControlLibrary::Client();
    const bool othersAsk = control && (control->idfa.rewardEnabled || control->idfa.noRewardWindowEnabled);
    // Version 14.4 goes straight on; 14.5 asks, unless that was done before or the control
    // settings leave it to others.
    if (version < FIRST_SYSTEM_THAT_ASKS || _data->idfaRequested || othersAsk) return onDone();
    const Base::Action<> note = Bind(this, [this, onDone] {
        SetIDFARequested();
        onDone();
    });
    game.RequestTrackingAuthorization([note] { RunOnMainThread(note); });
}

void Player::RequestConsentInformation(Base::Action<> onDone) {
    const IPlayerGame& game = IPlayerGame::Get();
    // Without permission to track, the stored consent stays as it was, false at first. An earlier
    // tracking request must be answered by now for its result to count here.
    if (game.HasTrackingQuestion() && !game.IsTrackingAuthorized()) return onDone();
    const Base::Action<bool> note = Bind(this, [this, onDone](bool consent) {
        _isUserConsentObtained = consent;
        onDone();
    });
    const ControlClient* control = ControlLibrary::Client();
    game.RequestConsent(control ? control->consentTestDevices : std::vector<std::string>(),
                        [note](bool consent) { RunOnMainThread([note, consent] { note(consent); }); });
}

} // namespace Quillmont::Game
