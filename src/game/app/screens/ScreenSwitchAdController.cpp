/*
 * Turns the reason set for the next curtains into an ad place, shows an ad there if one can be
 * shown, and calls back when the show is over. TryShowAd either answers at once or keeps the
 * callback until OnCompletedShowAd hears a final status and passes on to FinalizeShow. The flag
 * _showInProgress links them: it admits one show at a time, and results that come while none runs
 * are dropped.
 */
#include "game/app/screens/ScreenSwitchAdController.h"
#include "core/util/InternetChecker.h"
#include "game/player/Player.h"
#include "game/player/library/ControlLibrary.h"
#include "game/services/ads/GameAdsController.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;

EAdsPlace ScreenSwitchAdController::GetAdsPlaceBySwitchType(SwitchType type) {
    switch (type) {
    case SwitchType::Transition:
        return EAdsPlace::Curtains_interstitial;
    case SwitchType::Start:
        return EAdsPlace::Curtains_interstitial_start;
    case SwitchType::Restart:
        return EAdsPlace::Curtains_interstitial_restart;
    case SwitchType::Win: {
        const ControlClient* client = ControlLibrary::Client();
        // Without a loaded client config the targeting cannot be asked, and the plain win place is
        // used.
        return client && Player::Get().CheckTargeting(client->interstitialWinAltTargeting)
                   ? EAdsPlace::Curtains_interstitial_win_alt
                   : EAdsPlace::Curtains_interstitial_win;
    }
    case SwitchType::Lose:
        return EAdsPlace::Curtains_interstitial_lose;
    case SwitchType::Banner:
        return EAdsPlace::MainBanner;
    case SwitchType::NoAd:
        break;
    }
    return EAdsPlace::None;
}

const char* ScreenSwitchAdController::GetAdsLogPlaceBySwitchType(SwitchType type) {
    switch (type) {
    case SwitchType::Transition:
        return "transition_curtains";
    case SwitchType::Start:
        return "start_curtains";
    case SwitchType::Restart:
        return "restart_curtains";
    case SwitchType::Win:
        return "win_curtains";
    case SwitchType::Lose:
        return "lose_curtains";
    case SwitchType::Banner:
        return "main_banner";
    case SwitchType::NoAd:
        break;
    }
    return "";
}

bool ScreenSwitchAdController::CanShowAd(EAdsPlace place) {
    const Player* player = Player::TryGet();
    return player && player->Ads && player->Ads->CanShowAdsNow(place).IsAvailable() &&
           Core::InternetChecker::IsConnectionAvailable();
}

void ScreenSwitchAdController::TryShowAd(Action<> onDone) {
    // Taken and reset before anything below can throw or return, so a Win that led to no ad does
    // not carry over to the next curtains.
    const SwitchType type = std::exchange(_currentSwitchType, SwitchType::Transition);
    if (_isDisposed) throw Base::Error("controller is disposed!");
    if (_showInProgress) throw Base::Error("ad show already in progress!");
    const EAdsPlace place = GetAdsPlaceBySwitchType(type);
    if (type == SwitchType::NoAd || !CanShowAd(place)) return onDone();
    _currentOnShowDoneHandler = std::move(onDone);
    _showInProgress = true;
    const bool isBanner = type == SwitchType::Banner; // stays while the game goes on
    Player::Get().Ads->ShowAd(place, {}, isBanner ? nullptr : Bind(this, &ScreenSwitchAdController::OnCompletedShowAd),
                              GetAdsLogPlaceBySwitchType(type));
    // A banner has no end to wait for, so no callback goes to ShowAd. It is reported as watched at
    // once, or else the curtains would stay closed.
    if (isBanner) OnCompletedShowAd({EAdType::Banner, EAdStatus::Watched});
}

void ScreenSwitchAdController::OnCompletedShowAd(const ShowAdResult& adResult) {
    if (_isDisposed || !_showInProgress) return;
    if (adResult.Status == EAdStatus::Failed || adResult.Status == EAdStatus::Skipped ||
        adResult.Status == EAdStatus::Watched)
        FinalizeShow();
}

void ScreenSwitchAdController::FinalizeShow() {
    // The flag is down and the handler moved out before the call, so the callback may itself start
    // the next show.
    _showInProgress = false;
    std::exchange(_currentOnShowDoneHandler, nullptr)();
}

void ScreenSwitchAdController::Dispose() {
    _currentOnShowDoneHandler = nullptr;
    _showInProgress = false;
    _isDisposed = true;
    ReleaseInstance();
}

} // namespace Quillmont::Game
