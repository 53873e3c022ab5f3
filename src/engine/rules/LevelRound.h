#pragma once
#include "engine/rules/MechApi.h"
#include "engine/rules/ReplayController.h"

namespace Quillmont::Match3 {

struct RoundState;

/// What the screen hears of the round as a whole.
struct ILevelRoundListener {
    virtual void OnAllMechStabilized() {}
    virtual void OnMechDestabilised() {}
    virtual void OnLevelRoundExit() {}
    virtual void OnForcedWinForDebug() {}
    virtual void OnLevelRoundReplayPlaybackStarted() {}
    virtual void OnLevelRoundReplayPlaybackFinished() {}
};

/// One played level: a simulation without views, the same to the bit for the same level, seed and input. Everything
/// runs on the caller's thread inside Load, Update, TryTriggerInputAction and Clear. Rounds share nothing, so many may
/// run side by side. After Clear a round takes another level.
class LevelRound {
public:
    /// Tests bring mechs of their own.
    explicit LevelRound(std::span<const MechDescriptor> mechs = Mechs())
        : _registry(mechs), _api(_timeLine, _mechs), _replayController(*this) {}
    LevelRound(const LevelRound&) = delete;
    LevelRound& operator=(const LevelRound&) = delete;
    std::string SenderTitle() const { return "LevelRound"; }

    ILevelRoundListener* listener = nullptr;

    /// 0, or why the level cannot be played: see GetLoadingResultMessageByCode. The round must be clear, and is not
    /// after a failure. The level must stay until the round is cleared.
    int Load(Level& level);
    /// Goes on by so many milliseconds.
    void Update(int deltaTime);
    /// False when the action is refused.
    bool TryTriggerInputAction(const InputAction& action);
    /// The views have opened the board, so the start bonuses may begin. A replay that knows the time goes by its own.
    void AllowStartBonuses() { _replayController.AllowStartBonuses(); }
    void Clear();

    int PassedTime() const { return _timeLine.PassedTime(); }
    int RandomSeed() const { return _randomSeed; }
    MechApi& Api() { return _api; }
    template<class T>
    T* FindMech() const {
        return _mechs.Find<T>();
    }
    /// In registry order.
    std::span<const std::unique_ptr<BaseMech>> AllMechs() const { return _mechs.All(); }
    bool HasMech(int mechId) const { return _mechs.FindById(mechId) != nullptr; }
    bool AreAllMechIsStable() const { return _api.AreAllMechIsStable(); }
    bool WasAssisted() const { return _api.AssistActionWasUsed(); }
    bool WasFreeAssisted() const { return _api.FreeAssistActionWasUsed(); }

    /// The round so far; empty when no level is loaded.
    Replay GetReplay() const { return _replayController.GetReplay(); }
    std::string GetEncodedReplay() const;
    /// While a replay is played back, views take no input.
    bool IsReplayPlaybackMode() const { return _replayController.IsPlaybackMode(); }

    /// Only while the round rests.
    std::unique_ptr<RoundState> SaveState();
    void LoadState(const RoundState& state);

private:
    static constexpr int UPDATE_STEP_TIME = 10;
    static constexpr int POST_LOAD_PASS_LIMIT = 100;

    void CreateMechs(const Level& level);
    int LoadLevel(Level& level);
    int PostLoadMechs(Level& level);
    void StartMechs();
    void RunRegularUpdate();
    void CheckIsAtRest() const;

    std::span<const MechDescriptor> _registry;
    LevelRoundTimeLine _timeLine;
    RoundMechs _mechs;
    MechApi _api;
    ReplayController _replayController;
    IInputMech* _inputMech = nullptr; ///< none until a level is loaded
    std::span<IUpdatableMech* const> _updatableMechs;
    int _randomSeed = 0;
    int _nextRegularUpdatesTimeStamp = UPDATE_STEP_TIME;
};

} // namespace Quillmont::Match3
