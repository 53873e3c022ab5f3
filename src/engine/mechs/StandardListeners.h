#pragma once
#include "engine/mechs/flow/FailProlongMech.h"
#include "engine/mechs/flow/FinishMech.h"
#include "engine/mechs/flow/MagicTimeMech.h"
#include "engine/mechs/moves/ShuffleMech.h"
#include "engine/rules/LevelRound.h"

namespace Quillmont::Match3 {

/// Answers and delays as the views do, for rounds without views. Some rules ask whether anybody watches: without these
/// listeners a headless round goes another way than the same one on screen. What the player has to answer is only
/// remembered; whoever plays the round sends the actions, unless it plays back a replay.
class StandardListeners final : IShuffleMechListener,
                                IMagicTimeMechListener,
                                IFailProlongMechListener,
                                IFinishMechListener {
public:
    /// After the round has loaded. The listeners must outlive its level.
    void Join(LevelRound& round);

    std::optional<EFinishReason> FinishReason() const { return _finishReason; }
    int FinishCount() const { return _finishCount; } ///< must never be more than 1
    bool AwaitsContinueCommand() const { return _awaitsContinueCommand; }
    bool AwaitsProlongAnswer() const { return _awaitsProlongAnswer; }

private:
    void OnShuffleStarted(std::span<Tile* const>) override {}
    void OnShuffleFinished() override {}
    void OnShuffleFailed() override {}

    void OnMagicTimePhase1Started() override { _awaitsContinueCommand = true; }
    void OnMagicTimePhase3Started() override { _awaitsContinueCommand = false; }
    void OnSpawnTileGenerated(BoardCell&) override {}
    void OnTileSpawnedInCell(Tile&, BoardCell&) override {}
    void OnBoostTileTrigger(Tile&) override {}
    void OnMagicTimePhase3Ended() override { _awaitsContinueCommand = false; }
    MagicTimePrices GetPrices() override { return {}; }
    void OnEndCalled(bool, std::span<const int>, int, int) override {}
    void LogBoosts(std::span<const int>) override {}

    void OnFailBoostSpawn(BoardCell&, Tile&) override {}
    void OnProlongDecisionRequested() override { _awaitsProlongAnswer = true; }
    void OnProlongDecisionDone() override { _awaitsProlongAnswer = false; }

    void OnLevelRoundFinished(EFinishReason reason) override {
        _finishReason = reason;
        ++_finishCount;
    }

    std::optional<EFinishReason> _finishReason;
    int _finishCount = 0;
    bool _awaitsContinueCommand = false;
    bool _awaitsProlongAnswer = false;
};

} // namespace Quillmont::Match3
