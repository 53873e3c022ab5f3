#pragma once
#include "engine/core/Level.h"
#include "engine/mechs/flow/FinishMech.h"
#include "game/match3/gfx/BoardLayers.h"
#include "game/match3/gfx/M3GfxBlock.h"
#include "game/match3/screen/BoardCamera.h"
#include "game/match3/screen/LevelBackground.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/M3EngineUpdater.h"
#include "game/match3/screen/M3TweenManager.h"
#include "game/match3/screen/RoundInteractions.h"
#include "game/match3/views/LevelRoundView.h"

namespace Quillmont::Game::M3 {

/// The level to play and what comes with it.
struct LevelToPlay {
    std::string text; ///< of the level file
    std::string name;
    int seed = 1;
    std::vector<StartAndFailBoostsInfo> startBoosts = {};
    std::shared_ptr<const Replay> replay = nullptr; ///< played back when there is one
};

/// Plays levels, one after the other: it owns the round, its views and the scene in which they stand.
class Match3Screen final : public IFinishMechListener, public Base::Trackable, public Base::Instance<Match3Screen> {
public:
    /// The panels stay whoever's they are.
    explicit Match3Screen(class LevelHud& hud);
    ~Match3Screen();

    /// Shows the level; it begins at once. Throws when it cannot be played, and is empty then.
    void Load(const LevelToPlay& toPlay);
    void Unload();
    bool IsLoaded() const { return _isLoaded; }

    Event<EFinishReason> FinishedEvent;

    LevelRound& Round() { return *_levelRound; }
    Level& GetLevel() { return _level; }
    LevelRoundView& RoundView() { return *_roundView; }
    /// The player may still leave: the bonus phase has not begun.
    bool IsExitActionAllowed() const { return _exitActionAllowed; }
    void OnMagicTimeStarted() { _exitActionAllowed = false; }

private:
    void OnLevelRoundFinished(EFinishReason reason) override;
    void ActivateScene(bool isActive);

    LevelHud& _hud;
    Ref<SceneObject> _scene;
    RoundInteractions _interactions;
    M3TimeLineScheduler _timeLine;
    M3Juggler _juggler;
    M3TweenManager _tweens;
    std::optional<BoardLayers> _layers;
    std::optional<M3Pools> _pools;
    std::optional<LevelSounds> _sounds;
    std::optional<BoardCamera> _camera;
    std::optional<LevelBackground> _background;
    std::optional<M3Gfx> _gfx;
    Base::Subscription _screenChanged;

    Level _level;
    std::unique_ptr<LevelRound> _levelRound;
    std::unique_ptr<LevelRoundView> _roundView;
    std::unique_ptr<M3EngineUpdater> _engineUpdater;
    bool _isLoaded = false;
    bool _exitActionAllowed = false;
};

} // namespace Quillmont::Game::M3
