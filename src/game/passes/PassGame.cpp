/*
 * Carries out what the pass logic asks of the game around it: opening and releasing windows,
 * showing the big prize and reporting to analytics. Calls go straight on to the window functions,
 * the overlay or the analytics controller, and nothing is kept between them. The Log methods all
 * send the kind of the pass and its unlock price along.
 */
#include "game/passes/PassGame.h"
#include "game/passes/BattlePassBuyWindow.h"
#include "game/passes/BattlePassWindow.h"
#include "game/passes/PassLog.h"
#include "game/passes/PassPanels.h"
#include "game/player/Player.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/windows/PassWindows.h"
#include "game/ui/rewards/ChestRewardOverlay.h"

namespace Quillmont::Game {

namespace {

/// It is open, or waits for its turn.
template<class W>
bool IsInUse(const BattlePass& pass) {
    const auto* manager = Ui::WindowManager::TryGet();
    if (!manager) return false;
    // Passes are compared by address, not by kind, so a window that shows another pass of the same
    // kind does not count. Nor does a window that is still found in a layer but no longer held by
    // the manager.
    const auto shows = [&](const W* window) { return window->Pass().get() == &pass && manager->Holds(*window); };
    return std::ranges::any_of(manager->WindowsLayer().Owner().FindAllInChildren<W>(true), shows) ||
           std::ranges::any_of(manager->LoadingWindowsLayer().Owner().FindAllInChildren<W>(true), shows);
}

} // namespace

bool PassGame::AreStepAdsPossible() {
    const Player* player = Player::TryGet();
    // Also false while there is no player or no ads controller.
    return player && player->Ads && player->Ads->CanShowAdsEver(EAdsPlace::Battlepass_step_ads);
}

void PassGame::OpenWindow(const PassRef& pass, const std::string& openedFromTag, bool byItself, Done onDone) {
    OpenBattlePassWindow(pass, byItself ? "auto" : "manual", openedFromTag, std::move(onDone), true);
}

bool PassGame::DisposeWindows(const BattlePass& pass) {
    // Both windows are checked before anything is released: if either is in use, both assets stay
    // and the caller gets false.
    if (IsInUse<BattlePassWindow>(pass) || IsInUse<BattlePassBuyWindow>(pass)) return false;
    const BattlePass::Names& names = pass.KindNames();
    GameWindowManager::TryDisposeWindowAsset(names.WindowName);
    GameWindowManager::TryDisposeWindowAsset(names.BuyWindowName);
    return true;
}

Platform::SceneObject* PassGame::CreateTurnsPanel(const PassRef& pass, Platform::Transform& place, Done onPurchased) {
    return PassPanel::Make<BattlePassTurnsPanel>(pass, place, std::move(onPurchased));
}

void PassGame::ShowBigPrize(const Drops& drops) {
    // There may be no pass window at this moment; the overlay then gets an empty reference for the
    // place of the prize.
    const BattlePassWindow* window = BattlePassWindow::CurrentInstance();
    BattlePassChestRewardOverlay::Show(drops, {}, Reward::DropManagement::Fake,
                                       window ? Platform::Ref<Platform::UiRect>(window->BigPrizePlace())
                                              : Platform::Ref<Platform::UiRect>(),
                                       BattlePassChestRewardOverlay::EChest::Big);
}

// --- Reports

namespace {

// What the records receive as the pack of a pass is its unlock price.
int PackOf(const BattlePass& pass) { return pass.LibItem().priceUnlock; }

} // namespace

void PassGame::LogStepReward(const BattlePass& pass, const Drops& drops, std::string_view status, int step) {
    GameAnalyticsController::LogEvent(
        Records::BattlePassBoughtItemMetaData(PassLog::KindOf(pass), drops, status, step, PackOf(pass)));
}
void PassGame::LogBigPrize(const BattlePass& pass, const Drops& drops) {
    GameAnalyticsController::LogEvent(
        Records::BattlePassGrandPrizeMetaData(PassLog::KindOf(pass), drops, "grand", PackOf(pass)));
}
void PassGame::LogHint(const BattlePass& pass) {
    GameAnalyticsController::LogEvent(Records::BattlePassHintMetaData(PassLog::KindOf(pass), PackOf(pass)));
}
void PassGame::LogDecorsPreview(const BattlePass& pass) {
    GameAnalyticsController::LogEvent(Records::BattlePassDecorsPreviewMetaData(PassLog::KindOf(pass), PackOf(pass)));
}

} // namespace Quillmont::Game
