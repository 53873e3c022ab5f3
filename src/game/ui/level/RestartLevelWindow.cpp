/*
 * Offers the level that was just played once more, and reports the choice through a single
 * callback: start data for another try, null for none. Load books the abandoned level and prepares
 * the base window, Begin and OnCloseTriggered answer, and a banner advertisement accompanies the
 * window from showing to hiding.
 */
#include "game/ui/level/RestartLevelWindow.h"
#include "core/logging/Debug.h"
#include "core/util/InternetChecker.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/ui/hud/IHudGame.h"

namespace Quillmont::Game {

using Base::Bind;

DECLARE_COMPONENT(RestartLevelWindow, LevelWindow) {}

void RestartLevelWindow::OnAwake() {
    LevelWindow::OnAwake();
    SetClosedByHiderClick(false);
    // Load fills _lessonBoosts, so they are read at opening time and not captured here.
    OnOpening.Add(Bind(this, [this](Ui::BaseWindow&) { SetInfiniteBoosts(_lessonBoosts); }));
}

void RestartLevelWindow::Load(RestartAction callback) {
    _callback = std::move(callback);
    const StartLevelEventData* played = IHudGame::Get().LevelInPlay();
    const LevelLibItem* level = played ? played->level : Player::Get().Levels->CurrentUsualLevel();
    // Comes before AbortLevel, so a load that fails has booked nothing.
    if (!level) throw Base::Error("there is no level to play again!");
    if (played) Player::Get().AbortLevel();
    _lessonBoosts = played ? played->infiniteStartBoostIds : std::vector<int>();
    LoadLevel(*level, {});
    Dummy().title->SetText(
        Base::Format("{0} {1}", LocaleLibrary::Text("windows.restartLevel.title"), std::to_string(level->order)));
    SetStartText(LocaleLibrary::Text("windows.restartLevel.playButton"));
}

// The callback gets a pointer to a local, so it has to take what it needs before it returns. Debug
// mode carries over from the level in play, and the win streak is read now, after Load has booked
// the attempt.
void RestartLevelWindow::Begin() {
    StartLevelEventData data = StartData();
    const StartLevelEventData* played = IHudGame::Get().LevelInPlay();
    data.debugMode = played && played->debugMode;
    data.winStreakLevel = Player::Get().WinStreak->WinStreakLevel();
    _callback(&data);
}

/// Whoever opened it closes it, when the player is on his way.
void RestartLevelWindow::OnCloseTriggered() {
    if (Locked()) return;
    M3::PlayLevelClip("defeat");
    _callback(nullptr);
}

void RestartLevelWindow::BeginShow() {
    LevelWindow::BeginShow();
    ShowBanner();
}

void RestartLevelWindow::ShowBanner() {
    GameAdsController& ads = *Player::Get().Ads;
    const bool canShow = Core::InternetChecker::IsConnectionAvailable() &&
                         ads.CanShowAdsNow(EAdsPlace::LevelRestartBanner).IsAvailable();
    Core::Debug::Log(canShow ? "show Banner RestartLevelWindow" : "cant show Banner RestartLevelWindow");
    if (canShow) ads.ShowAd(EAdsPlace::LevelRestartBanner, {}, nullptr);
}

// Called from both AnimateHide and ClearOnDestroy, so the banner also goes when the window is
// destroyed without being hidden first. By then the player may be gone, hence TryGet.
void RestartLevelWindow::HideBanner() {
    const Player* player = Player::TryGet();
    if (player && player->Ads) player->Ads->HideBanner(EAdsPlace::LevelRestartBanner);
}

void RestartLevelWindow::AnimateHide(Base::Action<> onDone) {
    HideBanner();
    LevelWindow::AnimateHide(std::move(onDone));
}

void RestartLevelWindow::ClearOnDestroy(bool restart) {
    HideBanner();
    _callback = nullptr;
    LevelWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
