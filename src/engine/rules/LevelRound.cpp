/*
 * Runs one round from load to clear. Load seeds the random numbers, creates the mechs, loads and
 * post-loads them, and only then starts them. Update moves the time line from stamp to stamp,
 * running tasks, regular updates and replayed actions as they fall due. A set _inputMech marks the
 * round as loaded: input, saving and restoring depend on it. Clear undoes it all and must come
 * before another Load, even after a failed one.
 */
#include "engine/rules/LevelRound.h"
#include "base/Log.h"
#include "base/ScopeGuard.h"
#include "engine/core/Level.h"
#include "engine/core/ReplayText.h"
#include "engine/rules/RoundState.h"

namespace Quillmont::Match3 {

int LevelRound::Load(Level& level) {
    if (!_mechs.All().empty()) throw M3Exception(*this, "loading failed because round is not clear!");
    bool isLoaded = false; // a round that does not load plays no replay
    // Runs on each way out, exceptions included, so the early returns below need no clean-up of
    // their own.
    const Base::ScopeGuard forgetReplay([&] {
        if (!isLoaded) _replayController.Clear();
    });
    _replayController.Load(level);
    _randomSeed = level.RandomSeed();
    // Seeded before any mech exists, so draws made while loading repeat as well.
    _api.Random().SetSeed(_randomSeed);
    _nextRegularUpdatesTimeStamp = UPDATE_STEP_TIME;
    if (const int code = LoadLevel(level)) return code;

    _inputMech = FindMech<IInputMech>();
    if (!_inputMech) throw M3Exception(*this, "mech of IBaseInputMech type required!");
    _updatableMechs = _mechs.Of<IUpdatableMech>();
    isLoaded = true;
    _replayController.Start(*_inputMech);
    _api.Start();
    StartMechs();
    return LevelLoadingResultCode::OK;
}

int LevelRound::LoadLevel(Level& level) {
    CreateMechs(level);
    _api.Load(listener);
    auto* board = FindMech<BoardMech>();
    if (!board) throw M3Exception(*this, "board mech required!");
    // The board goes first, so that the other mechs find its cells when they load. The loop then
    // skips it, as a second Load would append the cells again.
    board->Load(level);
    for (const auto& mech : _mechs.All())
        if (mech.get() != board) mech->Load(level);
    _api.PostLoad();
    return PostLoadMechs(level);
}

void LevelRound::CreateMechs(const Level& level) {
    for (const MechDescriptor& descriptor : _registry) {
        if (!level.IncludesMech(descriptor)) continue;
        if (!descriptor.mech) throw M3Exception(*this, "mech is not supported: " + std::string(descriptor.name));
        BaseMech& mech = descriptor.mech->create(_mechs);
        // Set after the constructor has run, so a mech cannot use its descriptor or api while it
        // is being built.
        mech._descriptor = &descriptor;
        mech._api = &_api;
    }
}

/// Mechs wait for each other here, so several passes may be needed. The last one allowed refuses the level even when
/// it has finished the work.
int LevelRound::PostLoadMechs(Level& level) {
    std::size_t remaining = _mechs.All().size();
    // With a limit of 100, a level whose last mech is ready in pass 99 loads, while one that needs
    // pass 100 is refused.
    for (int budget = POST_LOAD_PASS_LIMIT; remaining > 0;) {
        Base::Log::Info("Post Load Loop start...");
        for (const auto& mech : _mechs.All()) {
            if (mech->_isPostLoaded) continue;
            const int code = mech->TryPostLoad(level);
            if (code == LevelLoadingResultCode::NOT_READY) {
                Base::Log::Info("Post Load skipped for mech: " + std::string(mech->Name()));
                continue;
            }
            if (code != LevelLoadingResultCode::OK) return code;
            mech->_isPostLoaded = true;
            --remaining;
        }
        if (--budget == 0) return LevelLoadingResultCode::INFINITE_POST_LOAD_LOOP_DETECTED;
    }
    return LevelLoadingResultCode::OK;
}

void LevelRound::StartMechs() {
    std::vector<BaseMech*> mechs;
    for (const auto& mech : _mechs.All()) mechs.push_back(mech.get());
    // Sorts a copy: the order in _mechs must stay, because saved states are matched to mechs by
    // position.
    std::ranges::stable_sort(mechs, std::less(), &BaseMech::StartOrder);
    for (BaseMech* mech : mechs) mech->Start();
}

void LevelRound::Update(int deltaTime) {
    if (deltaTime < 1) return;
    const int target = PassedTime() + deltaTime;
    // From time 0, Update(25) stops at 10 and 20 for regular updates, then rests at 25; the next
    // is due at 30. Stamps are read anew each time round, so work added on the way is still met in
    // order.
    for (;;) {
        const int taskStamp = _timeLine.GetNearestTaskTimeStamp();
        const int playbackStamp = _replayController.GetNearestPlaybackActionTimeStamp();
        const int stamp = std::min({taskStamp, _nextRegularUpdatesTimeStamp, playbackStamp});
        if (stamp > target) break;
        _timeLine.SetPassedTime(stamp);
        // At equal stamps the order is tasks, regular update, replayed actions. Changing it would
        // change how a recorded round plays out.
        if (stamp == taskStamp) _timeLine.ExecuteNearestTasks();
        if (stamp == _nextRegularUpdatesTimeStamp) RunRegularUpdate();
        if (stamp == playbackStamp) _replayController.TriggerNearestPlaybackActions();
    }
    _timeLine.SetPassedTime(target);
}

void LevelRound::RunRegularUpdate() {
    for (IUpdatableMech* mech : _updatableMechs) mech->Update(UPDATE_STEP_TIME);
    // Counts from the last stamp, not from the present time, so the steps stay the same however
    // the caller cuts up its time.
    _nextRegularUpdatesTimeStamp += UPDATE_STEP_TIME;
}

bool LevelRound::TryTriggerInputAction(const InputAction& action) {
    return _inputMech && _inputMech->TryTriggerAction(action);
}

std::string LevelRound::GetEncodedReplay() const { return EncodeReplay(GetReplay()); }

void LevelRound::CheckIsAtRest() const {
    // SaveState writes down no tasks, so the time line must be empty or they would be lost.
    if (!_inputMech || _timeLine.HasTasks()) throw M3Exception(*this, "operation is not allowed now!");
}

std::unique_ptr<RoundState> LevelRound::SaveState() {
    CheckIsAtRest();
    auto state = std::make_unique<RoundState>();
    state->nextRegularUpdatesTimeStamp = _nextRegularUpdatesTimeStamp;
    state->timeLinePassedTime = PassedTime();
    _api.SaveState(state->api);
    for (const auto& mech : _mechs.All()) state->mechs.push_back(mech->SaveState());
    return state;
}

void LevelRound::LoadState(const RoundState& state) {
    CheckIsAtRest();
    _nextRegularUpdatesTimeStamp = state.nextRegularUpdatesTimeStamp;
    _timeLine.SetPassedTime(state.timeLinePassedTime);
    _api.LoadState(state.api);
    // The state must come from a round with the same mechs in the same order.
    for (std::size_t i = 0; i < state.mechs.size(); ++i) _mechs.All()[i]->LoadState(state.mechs[i]);
}

void LevelRound::Clear() {
    _replayController.Clear();
    // Tasks go before the mechs they may call. Mechs are disposed of while the api still works,
    // since BoardMech releases its tiles through it, and the pointers to them are dropped before
    // _mechs is cleared.
    _timeLine.Clear();
    for (const auto& mech : _mechs.All()) mech->Dispose();
    _inputMech = nullptr;
    _updatableMechs = {};
    _api.Clear();
    _mechs.Clear();
}

} // namespace Quillmont::Match3
