#pragma once
#include "engine/core/Level.h"
#include "engine/mechs/flow/FinishMech.h"
#include "game/match3/gfx/BoardLayers.h"
#include "game/match3/gfx/M3GfxBlock.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/BoardCamera.h"
#include "game/match3/screen/LevelBackground.h"
#include "game/match3/screen/LevelImporterFactory.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/LevelToPlay.h"
#include "game/match3/screen/M3EngineUpdater.h"
#include "game/match3/screen/M3TweenManager.h"
#include "game/match3/screen/OrvelLevelRound.h"
#include "game/match3/screen/RoundInteractions.h"
#include "game/match3/views/LevelRoundView.h"

namespace Quillmont::Game::M3 {

/// Plays levels, one after the other: load, begin work, end work, unload. It owns the round, its views and the scene in
/// which they stand.
class Match3Screen final : public IFinishMechListener, public Base::Trackable, public Base::Instance<Match3Screen> {
public:
    /// The panels stay whoever's they are.
    explicit Match3Screen(ILevelHud& hud);
    ~Match3Screen();

    /// Finds the level and builds it up; the round begins to run. `onDone` gets what went wrong, or nothing; after a
    /// failure the screen is empty. A load that is overtaken by an Unload never answers.
    void Load(const Match3ScreenParamsForLoad& params, Action<std::string> onDone);
    /// The panels come while the curtains still open. Whoever has none can leave it out.
    void BeginDisplaying();
    /// Hands the level to the player.
    void BeginWork();
    void EndWork();
    /// Safe at any time.
    void Unload();

    /// The player is done with the level: plays this one next, or leaves when there is none.
    Event<std::optional<Match3ScreenParamsForLoad>> LeaveEvent;
    Event<> LevelRoundLoadedEvent, GuiReadyForInteractionEvent;

    /// Asks whether to leave the level; from the pause and the back button.
    void TryQuit();
    /// Skips the bonus phase: a player who leaves the game during it has won all the same.
    void EndMagicTime();
    /// The player may still leave: the bonus phase has not begun.
    bool ExitActionAllowed() const { return _exitActionAllowed; }
    void OnMagicTimeStarted() { _exitActionAllowed = false; }

    bool IsLoaded() const { return _isLoaded; }
    /// The level is with the player, from BeginWork to EndWork.
    bool LevelRoundIsLoaded() const { return _isWorking; }
    /// All panels are in their places.
    bool GuiIsReadyForInteraction() const;

    const Match3ScreenParamsForLoad& Params() const { return _params; }
    /// The file that the level came from; null before the first one.
    const JsonLevelImporter* Importer() const { return _importer.get(); }
    const LevelToPlay& TargetLevelLibItem() const { return _params.levelToPlay; }
    bool DebugMode() const { return _params.debugMode; }
    int WinStreakLevel() const { return _params.winStreakLevel; }
    OrvelLevelRound& Round() { return _levelRound; }
    int CurrentRandomSeed() const { return _currentRandomSeed; }
    /// Of the file that is played, and 1 when it came with the game.
    const std::string& LevelName() const { return _levelName; }
    int LevelPreprod() const { return _levelPreprod; }
    void TryWinLevelForDebug() { _levelRound.TryTriggerInputAction({.id = InputActionId::DBG_WIN}); }

    /// The player has used a boost in this level.
    bool inGameBoostUsedInLastRound = false;

private:
    /// Answers what went wrong, or nothing.
    std::string TryLoadLevel(const std::shared_ptr<const JsonLevelImporter>& importer, const std::string& errorMsg);
    void LoadLevel(const JsonLevelImporter& importer);
    void OnLevelRoundFinished(EFinishReason reason) override;
    void CheckGuiReadyForInteraction();
    void ActivateScene(bool isActive);
    Transform& Part(const char* name) { return SceneObject::Create(name, &_scene->GetTransform()).GetTransform(); }

    ILevelHud& _hud;
    Ref<SceneObject> _scene = SceneObject::Create("Match3");
    RoundInteractions _interactions;
    M3TimeLineScheduler _timeLine;
    M3Juggler _juggler;
    M3TweenManager _tweens;
    BoardLayers _layers{Part("Board")};
    M3Pools _pools{Part("PoolContainer")};
    LevelSounds _sounds{_scene->GetTransform()};
    BoardCamera _camera{_scene->GetTransform(), _hud.BoardArea()};
    LevelBackground _background{_scene->GetTransform()};
    M3Gfx _gfx;
    Base::Subscription _screenChanged;

    Match3ScreenParamsForLoad _params;
    std::shared_ptr<const JsonLevelImporter> _importer;
    Level _level;
    OrvelLevelRound _levelRound;
    LevelRoundView _roundView{_levelRound};
    M3EngineUpdater _engineUpdater{_levelRound, _timeLine, _juggler};
    std::vector<Base::Subscription> _panelsReady; ///< while they slide in
    int _loadId = 0;                              ///< answers that belong to another one are stale
    std::string _levelName;
    int _levelPreprod = 0;
    int _currentRandomSeed = 0;
    bool _isLoaded = false, _isDisplaying = false, _isWorking = false;
    bool _exitActionAllowed = false;
};

} // namespace Quillmont::Game::M3
