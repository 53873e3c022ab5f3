/*
 * Settles a finished campaign level: works out what it has brought, books it with the player's
 * controllers and then supplies the windows and overlays that follow. OnLevelWon fills _gains and
 * _hasSticker, and ShowSticker, ShowLevelWinOverlay and TryShowNewBoostWindow read them later, so
 * the victory has to be booked before these are called. Each Show method must bring its onDone to
 * a call on every path, also when it has nothing to show.
 */
#include "core/logging/Debug.h"
#include "engine/mechs/tiles/CoinMech.h"
#include "game/app/screens/LevelGame.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MagicTimeMechView.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/GachaEventController.h"
#include "game/player/events/StickerAlbumEventController.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/player/passes/BattlePassController.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/rating/RateUsController.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/ending/LevelEndWindow.h"
#include "game/ui/ending/LevelWinOverlay.h"
#include "game/ui/ending/MoneyBoxOverlays.h"
// What the end of a level means for the player.

namespace Quillmont::Game {

/// The party must begin without a hitch.
void LevelGame::PrepareEnd() {
    // Only a preparation: without a UI controller it is skipped, and ShowLevelWinOverlay still
    // asks for the overlay itself.
    if (auto* hud = GameUIController::TryGet()) hud->PrepareOverlay<LevelWinOverlay>();
}

/// What the round has brought; reports find it there.
LevelWinGains LevelGame::Gains() const {
    const LevelLibItem& level = *_start.level;
    // The counts are read from the live round, so the match-3 screen must still hold it when this
    // is called.
    M3::OrvelLevelRound& round = M3::Match3Screen::Get().Round();
    const auto* coinMech = round.FindMech<Match3::CoinMech>();
    // A missing mech counts as zero harvested coins. Only a bonus level reports it as an error,
    // and its gains are still worked out.
    if (!coinMech && level.Difficulty() == LevelDifficulty::Bonus)
        Core::Debug::LogError(Base::Format("Coin mech is not found in bonus-type level (id={0})!", level.id));
    const int magicTimeCoins = _settings.isMagicTimeDropsEnabled
                                   ? M3::LevelRoundView::Get().GetMechView<M3::MagicTimeMechView>()->FinalDrop()
                                   : 0;
    LevelWinGains gains = LevelWinGains::Of(level, magicTimeCoins, coinMech ? coinMech->HarvestedCoinCount() : 0);
    // The counts are assigned and not added, so a second call for the same round doesn't double
    // them.
    round.counts.totalKeyDropCount = gains.soft;
    round.counts.totalCoinDropCount = gains.hard;
    round.counts.magicTimeCoinDropCount = magicTimeCoins;
    return gains;
}

void LevelGame::OnRoundFinished(Match3::EFinishReason reason) {
    // Stored before the events hear of the end, so that the reason is already there for whatever
    // they run.
    Player::Get().RoundFinishReason = reason;
    Player::Get().Events->OnLevelEnded();
}

/// All of it is the player's before anything is shown.
void LevelGame::OnLevelWon(const Params&) {
    Player& player = Player::Get();
    // Kept in the member because the overlay and the new boost window show these same gains later.
    _gains = Gains();
    player.Lives->UnreserveLife(true);
    player.Ads->SetStartLevelBoost(0); // the next level offers another one
    player.WinStreak->LevelWin();
    player.BattlePasses->OnLevelWin(_start.level->HardnessCurrencyMultiplier());
    _hasSticker = player.Events->OnLevelWon(*_start.level);
    player.Levels->FinishLevel(true);
    _gains.Credit();
    player.Events->GachaEvent().OnLevelComplete();
    if (_start.level->libraryType != LevelLibraryType::Event) player.RateUs->OpenRateUsWindow("winLevel");
}

void LevelGame::CountLevelForPiggyBank() { Player::Get().SpecialOffers->OnLevelWon(); }

void LevelGame::ShowSticker(Action<> onDone) {
    // The exchange clears the flag, so one victory drops one sticker at most; a repeated call goes
    // straight to onDone.
    if (!std::exchange(_hasSticker, false)) return onDone();
    GameUIController::Get().ShowStickerOverlay(
        UIDrop::Data::CreateStickerData(Player::Get().Events->StickerAlbumEvent().DropSticker()), std::move(onDone));
}

void LevelGame::ShowMoneyBox(Action<> onDone) {
    if (IHomeOffers::Get().MoneyBox()) GameUIController::Get().ShowOverlay<MoneyBoxLevelOverlay>(std::move(onDone));
    else onDone();
}

void LevelGame::ShowLevelWinOverlay(Action<> onDone) {
    LevelWinOverlay::Win win;
    win.counts = !_start.debugMode;
    // A level that counts shows what OnLevelWon has credited. A debug level reads its gains from
    // the round here and credits nothing.
    win.gains = win.counts ? _gains : Gains();
    // An advert needs something to work with: a soft gain of 0 offers none, a gain of 1 may. Bonus
    // levels offer none whatever they gave.
    win.canShowAds = _start.level->Difficulty() != LevelDifficulty::Bonus && win.gains.soft >= 1 &&
                     Player::Get().Ads->CanShowAdsNow(EAdsPlace::WinMiniGame).IsAvailable();
    if (auto* panels = M3::ILevelHud::TryGet()) panels->SwitchToEmpty();
    // Taken out before win is moved away, as the callback runs when the overlay is done.
    const bool isNew = win.counts;
    GameUIController::Get().ShowOverlay<LevelWinOverlay>(
        std::move(win), Base::Bind(this, [this, isNew, onDone] { isNew ? TryShowNewBoostWindow(onDone) : onDone(); }));
}

/// A level may bring the helper that opens with the next one.
void LevelGame::TryShowNewBoostWindow(Action<> onDone) const {
    // Boosts alone decide whether the window opens, but it then gets all the other drops, in a
    // copy of its own.
    if (_gains.others.boosts.empty()) return onDone();
    OpenNewBoostWindow(std::make_shared<const Drops>(_gains.others), std::move(onDone), true);
}

void LevelGame::OpenOutOfTurnsWindow(int failCount, Action<std::optional<M3::OutOfTurnsBoosts>> onDone) {
    // An empty choice becomes nullopt, so "took nothing" never arrives as an empty list. Ids 2 and
    // 3 arrive as two enum values in the same order.
    const auto onDecided = [onDone](const std::vector<int>& boosts) {
        M3::OutOfTurnsBoosts taken;
        for (const int id : boosts) taken.push_back(static_cast<Match3::EStartAndFailBoostsType>(id));
        onDone(taken.empty() ? std::nullopt : std::optional(std::move(taken)));
    };
    Game::OpenOutOfTurnsWindow(failCount, onDecided, true);
}

void LevelGame::CloseOutOfTurnsWindow() {
    if (LevelEndWindow* window = LevelEndWindow::CurrentInstance.TryGet()) window->CloseAsSoonAsPossible();
}

void LevelGame::OpenLevelQuitWindow(Action<bool> onDone) {
    // The out-of-turns window is closed before the answer is passed on, whether the player quits
    // or stays.
    const auto onDecided = [this, onDone](bool quits) {
        CloseOutOfTurnsWindow();
        onDone(quits);
    };
    Game::OpenLevelQuitWindow(Base::Bind(this, onDecided), false);
}

} // namespace Quillmont::Game
