/*
 * Prepares a level for its start and hands the chosen setup to the HUD. Load takes a level,
 * possibly with a replay or in debug mode, and fills the texts, boosts and win streak; opening
 * gives lessons their moment; Begin starts the level. A lesson can hold the window between Lock
 * and Unlock, and Close tells the opener that it is over.
 */
#include "game/ui/level/StartLevelWindow.h"
#include "engine/core/Replay.h"
#include "game/player/ILessons.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/ui/hud/IHudGame.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;

DECLARE_COMPONENT(StartLevelWindow, LevelWindow) {
    type.Field("winStreakPanel", &StartLevelWindow::_winStreakPanel)
        .Field("descriptionLabel", &StartLevelWindow::_descriptionLabel);
}

void StartLevelWindow::OnAwake() {
    LevelWindow::OnAwake();
    OnOpening.Add(Bind(this, &StartLevelWindow::OnOpeningHandler));
}

void StartLevelWindow::Load(const LevelLibItem* level, Action<> onClose, bool debugMode, ReplayRef replay) {
    BecomeCurrent();
    _hasBegun = false;
    _canAttachListeners = true;
    _onClose = std::move(onClose);
    ChosenBoosts.clear();
    // A replay brings its own boosts, chosen before LoadLevel sets up the window. A type that the
    // library does not know is skipped.
    if (replay)
        for (const auto& info : replay->startBoostsInfos)
            if (const BoostLibItem* boost = BoostLibrary::Get().GetItem(static_cast<int>(info.type)))
                Choose(*boost, false);
    const bool isForDevelopers = debugMode || replay;
    LoadLevel(*level, {debugMode, replay});
    Dummy().title->SetText(
        Base::Format("{0} {1}", LocaleLibrary::Text("windows.startLevel.title"), std::to_string(level->order)));
    _descriptionLabel->SetText(LocaleLibrary::Text("windows.startLevel.description"));
    SetStartText(replay ? "Replay*" : debugMode ? "Test Play*" : LocaleLibrary::Text("windows.startLevel.startButton"));
    const Player& player = Player::Get();
    player.Levels->SetPlannedLevel(*level);
    _winStreakPanel->LoadFromStartLevel();
    // Debug runs and replays start with no streak, whatever the player has.
    _winStreakLevel = isForDevelopers ? 0 : player.WinStreak->WinStreakLevel();
}

void StartLevelWindow::OnOpeningHandler(Ui::BaseWindow&) {
    if (Mode().isDebug) return;
    ILessons& lessons = ILessons::Get();
    // The moment may start the lesson, so PlayedLesson is asked after it. If it is this lesson
    // that runs, the start boosts cost nothing.
    lessons.OnMoment(TutorialTrigger::LevelStartWinOpenForStartBoosts);
    if (lessons.PlayedLesson() == TutorialTrigger::LevelStartWinOpenForStartBoosts)
        SetInfiniteBoosts({BoostLibrary::START_LEVEL_BOOSTS.begin(), BoostLibrary::START_LEVEL_BOOSTS.end()});
}

void StartLevelWindow::OnCompleteShowing() {
    LevelWindow::OnCompleteShowing();
    _winStreakPanel->AnimateShowBags(0);
}

/// Once; a locked button would turn grey while the curtain closes. A start that was refused can be tried again.
void StartLevelWindow::Begin() {
    if (std::exchange(_hasBegun, true)) return;
    StartLevelEventData data = StartData();
    data.winStreakLevel = _winStreakLevel;
    _hasBegun = IHudGame::Get().StartLevel(data);
}

void StartLevelWindow::Close() {
    DetachListeners();
    // Taken out before the base class closes and called after it, so it runs once even if Close is
    // called again, and finds the window already closed.
    const Action<> onClose = std::exchange(_onClose, nullptr);
    LevelWindow::Close();
    onClose();
}

void StartLevelWindow::ClearOnDestroy(bool restart) {
    _winStreakPanel->Clear();
    LevelWindow::ClearOnDestroy(restart);
}

void StartLevelWindow::AttachListeners() {
    // The base class or a reload may ask for listeners while a lesson holds the window; this keeps
    // them off until Unlock.
    if (_canAttachListeners) LevelWindow::AttachListeners();
}

void StartLevelWindow::Lock() {
    SetClosedByHiderClick(false);
    SetClosedByTriggered(false);
    _canAttachListeners = false;
    DetachListeners();
}

void StartLevelWindow::Unlock() {
    SetClosedByHiderClick(true);
    SetClosedByTriggered(true);
    // Has to be set before AttachListeners, which would otherwise do nothing.
    _canAttachListeners = true;
    AttachListeners();
}

} // namespace Quillmont::Game
