/*
 * Carries a level from its parameters to its end. Load gets an importer, perhaps later, and
 * LoadLevel builds level, round and views; BeginWork opens the round to the player once the HUD is
 * ready; the end of the round leads through the win or lose show to LeaveEvent. Unload takes all
 * down and also runs before each load. Callbacks that may come late carry the _loadId of their
 * start and do nothing once Unload has raised it.
 */
#include "game/match3/screen/Match3Screen.h"
#include "base/Log.h"
#include "base/Text.h"
#include "core/util/ScreenWatcher.h"
#include "engine/core/M3Exception.h"
#include "engine/mechs/flow/MagicTimeMech.h"
#include "game/match3/screen/AfterLevelShow.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/LevelPreparation.h"
#include "game/match3/views/helpers/TutorialMechView.h"
#include "game/player/ILessons.h"
#include "game/shell/AppAudio.h"
#include "game/shell/Skipper.h"
#include "platform/device/Screen.h"
#include "ui/framework/windows/WindowManager.h"

namespace Quillmont::Game::M3 {

namespace {

/// Steps that stand in the level wait for a lesson that shows them; without one they are skipped.
void BeginLesson(const LevelRoundView& round) {
    ILevelGame& game = ILevelGame::Get();
    ILessons& lessons = ILessons::Get();
    const auto skipSteps = [steps = round.GetMechView<TutorialMechView>()] {
        if (steps) steps->TrySkipAllMechSteps();
    };
    if (game.PlaysTutorials()) {
        if (const int earlier = lessons.PlayedStep(); earlier != 0) {
            skipSteps(); // it would not show them
            Base::Log::Error(Base::Format("Tutorial is still active! stepId={0}", earlier));
        }
        // Comes before the question below, since this may start a lesson.
        lessons.OnMoment(TutorialTrigger::Match3UsualLevelStarted);
    }
    if (game.InfiniteBoostId() != 0) game.BoostsChangedEvent();
    if (!game.PlaysTutorials() || !lessons.IsTutorialPlaying()) skipSteps();
}

} // namespace

Match3Screen::Match3Screen(ILevelHud& hud) : _hud(hud) {
    _pools.Container().Owner().SetActive(false);
    _screenChanged = Screen::Changed().Subscribe(Bind(this, [this] {
        _background.Fit();
        _camera.Fit();
    }));
    ActivateScene(false);
}

Match3Screen::~Match3Screen() {
    // Before the scene is destroyed, as it still switches board, camera and background off.
    Unload();
    if (_scene) _scene->Destroy();
}

void Match3Screen::ActivateScene(bool isActive) {
    _layers.board.Owner().SetActive(isActive);
    _camera.GetCamera().Owner().SetActive(isActive);
    _background.SetActive(isActive);
}

void Match3Screen::Load(const Match3ScreenParamsForLoad& params, Action<std::string> onDone) {
    Unload();
    _params = params;
    Base::Log::Info(Base::Format("[M3Scene] preparing to play level id{0}", params.levelToPlay.id));
    using Importer = LevelImporterFactory::Importer;
    // The id is taken after Unload has raised it. If another Load or an Unload comes before the
    // importer does, onDone is not called at all.
    const Action<Importer, std::string> onFound =
        Bind(this, [=, this, id = _loadId](Importer importer, std::string error) {
            if (id == _loadId) onDone(TryLoadLevel(importer, error));
        });
    if (params.importer) return onFound(params.importer, {});
    LevelImporterFactory::Get().CreateImporterFromFileAsync(params.levelToPlay.file, params.levelToPlay.order, onFound);
}

// An empty answer means success. Exceptions from loading end here: what was built is unloaded, and
// the text goes to the caller of Load.
std::string Match3Screen::TryLoadLevel(const std::shared_ptr<const JsonLevelImporter>& importer,
                                       const std::string& errorMsg) {
    if (!importer) return "failed to import from file: " + _params.levelToPlay.file + ", errorMsg: " + errorMsg;
    try {
        _importer = importer;
        LoadLevel(*importer);
        return {};
    } catch (const std::exception& error) {
        const std::string fault = error.what();
        Unload();
        return fault;
    }
}

void Match3Screen::LoadLevel(const JsonLevelImporter& importer) {
    // Set before anything can throw, because Unload would otherwise leave a half-loaded level
    // standing.
    _isLoaded = true;
    ILevelGame::Get().Book().ResetStatistics();
    // The function holds this screen, so Unload has to replace the context.
    M3Exception::CurrentContext() = {Base::Format("id{0}", _params.levelToPlay.id),
                                     [this] { return _levelRound.GetEncodedReplay(); }};
    _levelName = importer.GetFileName();
    _levelPreprod = importer.GetLevelPreprod();
    const LevelPreparation::Seed seed = LevelPreparation::PrepareLevel(_level, importer, _params);
    _currentRandomSeed = seed.value;
    // Any code but 0 is a failure, which TryLoadLevel turns into an error text.
    if (const int code = _levelRound.Load(_level))
        throw Base::Error("level round loading error: " + GetLoadingResultMessageByCode(code));
    _levelRound.counts.recommendedSeedMode = seed.isRecommended;
    if (!_params.debugMode) ILevelGame::Get().OnLevelStarted(_levelRound);
    _levelRound.FindMech<FinishMech>()->listener = this;

    _gfx.TryInitAllBlocks(_levelRound);
    _gfx.PopulateAllBlocks(_levelRound);
    _roundView.Board().Tiles().PopulateGfx(_levelRound);
    _background.ShowFor(_params.levelToPlay.order);
    ActivateScene(true);
    _camera.SetSizeFor(_levelRound.Api().BoardArea());
    _roundView.Load();
    _roundView.DeactivateInteractions();
    // Last, so that a level that fails to load is given no frames.
    Core::Juggler::AddUpdateHandler(_engineUpdater);
}

void Match3Screen::BeginDisplaying() {
    // May be called ahead of BeginWork, which calls it too; the flag lets HUD and camera start
    // once, until EndWork.
    if (std::exchange(_isDisplaying, true)) return;
    _hud.SwitchToLevel(ILevelGame::Get().MegaBoost().has_value());
    _tweens.AddTween(_camera.Approach(0.7f));
}

void Match3Screen::BeginWork() {
    _isWorking = true;
    BeginDisplaying();
    // Subscribed before the check at the end: panels that are ready already are found by that
    // check, the others report later.
    for (ILevelPanel* panel : _hud.Panels())
        _panelsReady.push_back(
            panel->ReadyForInteractionEvent.Subscribe(Bind(this, &Match3Screen::CheckGuiReadyForInteraction)));
    _interactions.SetM3RoundPlayingInProgress(true);
    _exitActionAllowed = true;
    if (auto* watcher = Core::ScreenWatcher::Instance()) watcher->SetMainCamera(&_camera.GetCamera());
    LevelRoundLoadedEvent();
    BeginLesson(_roundView);
    CheckGuiReadyForInteraction();
}

bool Match3Screen::GuiIsReadyForInteraction() const {
    const std::vector<ILevelPanel*> panels = _hud.Panels();
    // Also true for a HUD without panels.
    return std::all_of(panels.begin(), panels.end(), [](const auto* panel) { return panel->IsReadyForInteraction(); });
}

void Match3Screen::CheckGuiReadyForInteraction() {
    if (!GuiIsReadyForInteraction()) return;
    // The waiting is over, so later reports of a panel should not activate the round anew.
    _panelsReady.clear();
    _roundView.ActivateInteractions();
    GuiReadyForInteractionEvent();
}

void Match3Screen::EndWork() {
    // Two flags, since a level may be shown without having begun work. Each is taken down as it is
    // read, so a second call does neither part again.
    if (std::exchange(_isDisplaying, false)) _hud.SwitchToEmpty();
    if (!std::exchange(_isWorking, false)) return;
    _panelsReady.clear();
    _exitActionAllowed = false;
    _interactions.SetM3RoundPlayingInProgress(false);
    _roundView.DeactivateInteractions();
    if (Ui::WindowManager* windows = Ui::WindowManager::TryGet()) windows->CloseAllWindows(false);
}

void Match3Screen::Unload() {
    // Raised even when nothing is loaded, as an importer may still be on its way.
    ++_loadId;
    EndWork();
    if (!std::exchange(_isLoaded, false)) return;
    Skipper::RemoveSkipHandler(Bind(this, &Match3Screen::TryWinLevelForDebug), Skipper::SkipHandlerTagType::TryWin);
    Core::Juggler::RemoveUpdateHandler(_engineUpdater);
    // Views go first, then the round they show, then the level it was loaded from: the reverse of
    // LoadLevel.
    _roundView.Clear(true);
    _hud.SwitchToEmpty(); // it has kept the goals for what was still on its way to them
    _camera.SetPageMaskEnabled(false);
    _engineUpdater.Clear();
    _levelRound.Clear();
    _level.Clear();
    M3Exception::CurrentContext() = {};
    _currentRandomSeed = 0;
    inGameBoostUsedInLastRound = false;
    ActivateScene(false);
    if (AppAudio* audio = AppAudio::TryGet()) audio->PlayMainBgm();
}

void Match3Screen::TryQuit() {
    if (!_interactions.M3RoundPlayingInProgress() || !_exitActionAllowed) return;
    // What a window asks comes first: the round may be waiting for its answer.
    if (const Ui::WindowManager* windows = Ui::WindowManager::TryGet(); windows && windows->HasOpenedWindows()) return;
    // The answer may come later, so it counts only while exit is still allowed and the same level
    // is loaded.
    ILevelGame::Get().OpenLevelQuitWindow(Bind(this, [this, id = _loadId](bool quits) {
        if (quits && _exitActionAllowed && id == _loadId)
            _levelRound.TryTriggerInputAction({.id = InputActionId::EXIT});
    }));
}

// Runs the round ahead within this one call until magic time has started, then skips it. Unless
// the first phase has begun, it does nothing.
void Match3Screen::EndMagicTime() {
    // 60,000 in steps of 25 makes at most 2,400 updates, which bounds the loop if magic time does
    // not start.
    constexpr int STEP = 25, LONGEST = 60'000;
    const MagicTimeMech* magicTime = _isWorking ? _levelRound.FindMech<MagicTimeMech>() : nullptr;
    if (!magicTime || !magicTime->Phase1IsStarted()) return;
    _levelRound.TryTriggerInputAction({.id = InputActionId::CONTINUE_MAGIC_TIME});
    // What the last turn has set off is still under way, and may bring more.
    for (int time = 0; time < LONGEST && !magicTime->Started(); time += STEP) _levelRound.Update(STEP);
    _levelRound.TryTriggerInputAction({.id = InputActionId::SKIP});
    // The updater gives the round the gap between its own time and the round's. Had the loop taken
    // the round from 50,000 to 51,000, the next frame would otherwise ask for nearly -1,000 ms.
    // View actions delayed into the skipped time come due in that frame.
    _engineUpdater.passedTime = static_cast<float>(_levelRound.PassedTime());
}

void Match3Screen::OnLevelRoundFinished(EFinishReason reason) {
    if (!_isWorking) return; // the player has left it, though it goes on behind the curtain
    Skipper::RemoveSkipHandler(Bind(this, &Match3Screen::TryWinLevelForDebug), Skipper::SkipHandlerTagType::TryWin);
    const bool isVictory = reason == EFinishReason::PlayerWonRound;
    _interactions.SetM3RoundPlayingInProgress(false);
    _roundView.DeactivateInteractions();
    Base::Log::Info(
        Base::Format("[M3Scene] finished({0}) level id{1}", isVictory ? "win" : "lose", _params.levelToPlay.id));
    // From here on the round no longer reports its end to this screen.
    _levelRound.FindMech<FinishMech>()->listener = nullptr;
    ILevelGame::Get().OnRoundFinished(reason);
    const auto onDone = Bind(this, [this, id = _loadId](std::optional<Match3ScreenParamsForLoad> next) {
        // The round may still be inside the call in which it ended.
        const auto leave = [this, id, next] {
            // Asked after the wait, since the level may have been unloaded or another loaded
            // meanwhile.
            if (_isWorking && id == _loadId) LeaveEvent(next);
        };
        Core::Juggler::InvokeAfterWaitFrame(Bind(this, leave), 0);
    });
    if (isVictory) AfterLevelShow::ShowLevelWin(_params, onDone);
    else AfterLevelShow::ShowLevelLose(_params, onDone);
}

} // namespace Quillmont::Game::M3
