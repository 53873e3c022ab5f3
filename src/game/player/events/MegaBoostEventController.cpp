/*
 * Decides when a mega boost launch is free, which market item pays for the next one, and when the
 * event may end. The used free launch is kept in the save, while the count of bought ones lives in
 * memory and starts again at zero with Init.
 */
#include "game/player/events/MegaBoostEventController.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"
#include "game/player/events/IEventsGame.h"
#include "game/player/events/IEventsLog.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game {

Save::MegaBoostEventItem& MegaBoostEventController::Record(Save::PlayerData& data) const {
    return data.megaBoostEventItem;
}

void MegaBoostEventController::Init() {
    WithBundlesEventController::Init();
    ClearAttempCount();
}

bool MegaBoostEventController::IsTimeExpired() const {
    return WithBundlesEventController::IsTimeExpired() && !Player::Get().Levels->IsPlayingLevel();
}

bool MegaBoostEventController::TryOff(int serverTime) {
    return !Player::Get().Levels->IsPlayingLevel() && WithBundlesEventController::TryOff(serverTime);
}

void MegaBoostEventController::OnShowEventWindow() {
    // Reported only while the saved flag is unset, so it is read before the base handles the
    // showing.
    if (!EventSaveItem()->showedWindow) IEventsLog::Get().MegaBoostStarted();
    WithBundlesEventController::OnShowEventWindow();
}

bool MegaBoostEventController::Free() const {
    // With neither activeForHard nor any prospect of an advertisement, launches stay free even
    // after the first.
    return !DerivedSaveItem()->usedFreeAttempt ||
           (!ActiveForHard() && !IEventsGame::Get().CanEverWatchAdForMegaBoost());
}

const MarketLibItem* MegaBoostEventController::BuyAttemptMarketItem() const {
    // The count is added to the first id, so the ids must be consecutive; the third is the limit.
    return MarketLibrary::Get().GetItem(
        std::min(MarketLibrary::ID_MEGA_BOOST_ADDITIONAL_TRY_1 + _buyAttempsCountOnLevel,
                 MarketLibrary::ID_MEGA_BOOST_ADDITIONAL_TRY_3));
}

void MegaBoostEventController::OnMegaBoostActivated() {
    DerivedSaveItem()->usedFreeAttempt = true;
    DispatchInternalDataChanged();
}

} // namespace Quillmont::Game
