#pragma once
#include "engine/mechs/flow/FailProlongMech.h"
#include "engine/mechs/flow/FinishMech.h"
#include "engine/mechs/flow/MagicTimeMech.h"
#include "engine/mechs/moves/ShuffleMech.h"
#include "engine/rules/LevelRound.h"
#include <deque>

namespace Quillmont::Match3 {

/// Stands in for the screen in rounds without one. The rules ask whether anybody watches, and wait for answers: a
/// headless round goes the way of the same one on screen only with these listeners. A replay that is played back brings
/// its answers along.
class StandardListeners final : IShuffleMechListener,
                                IMagicTimeMechListener,
                                IFailProlongMechListener,
                                IFinishMechListener {
public:
    using Boosts = std::vector<EStartAndFailBoostsType>;
    /// What the bonus phase costs.
    MagicTimePrices prices;
    /// What the player takes to go on, each time the turns are used up. At the end of the list the player gives up.
    std::deque<Boosts> takenOffers;

    /// After the round has loaded. The listeners must outlive its level.
    void Join(LevelRound& round);
    /// Lets the round go on by so many milliseconds, and sends the actions that it waits for.
    void Update(int deltaTime);
    /// The board has been shown, and the player may act.
    bool IsBoardOpen() const { return _openingTime <= 0; }

    std::optional<EFinishReason> FinishReason() const { return _finishReason; }
    int FinishCount() const { return _finishCount; } ///< must never be more than 1

private:
    void AnswerOffer();

    void OnShuffleStarted(std::span<Tile* const>) override {}
    void OnShuffleFinished() override {}
    void OnShuffleFailed() override {}

    void OnMagicTimePhase1Started() override { _awaitsContinueCommand = true; }
    void OnMagicTimePhase3Started() override {}
    void OnSpawnTileGenerated(BoardCell&) override {}
    void OnTileSpawnedInCell(Tile&, BoardCell&) override {}
    void OnBoostTileTrigger(Tile&) override {}
    void OnMagicTimePhase3Ended() override {}
    MagicTimePrices GetPrices() override { return prices; }
    void OnEndCalled(bool, std::span<const int>, int, int) override {}
    void LogBoosts(std::span<const int>) override {}

    void OnFailBoostSpawn(BoardCell&, Tile&) override {}
    void OnProlongDecisionRequested() override { _awaitsProlongAnswer = true; }
    void OnProlongDecisionDone() override { _awaitsProlongAnswer = false; }

    void OnLevelRoundFinished(EFinishReason reason) override {
        _finishReason = reason;
        ++_finishCount;
    }

    LevelRound* _round = nullptr;
    int _openingTime = 0; ///< left until the board is open
    std::optional<EFinishReason> _finishReason;
    int _finishCount = 0;
    bool _awaitsContinueCommand = false;
    bool _awaitsProlongAnswer = false;
};

} // namespace Quillmont::Match3
