/*
 * Asks for a connection first and for an advertisement second, so a player who is offline gets the
 * internet window. `onClosed` goes to whichever window opens, and is not called when the answer is
 * true.
 */
#include "game/ui/windows/CanWatchAd.h"
#include "core/util/InternetChecker.h"
#include "game/player/Player.h"
#include "game/services/ads/GameAdsController.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/shell/windows/MessageWindows.h"

namespace Quillmont::Game {

bool CanWatchAd(EAdsPlace place, Base::Action<> onClosed, std::string logPlace) {
    if (!Core::InternetChecker::IsConnectionAvailable()) {
        OpenInternetAlertWindow(std::move(onClosed), false);
        return false;
    }
    if (Player::Get().Ads->CanShowAdsNow(place, true).IsAvailable()) return true;
    OpenNoAdsWindow(place, std::move(logPlace), std::move(onClosed), false);
    return false;
}

} // namespace Quillmont::Game
