#include "base/Text.h"
#include "engine/core/ReplayText.h"
#include "engine/mechs/gravity/GravityCheck.h"
#include "engine/rules/RoundDigest.h"
#include "m3/Command.h"
#include "m3/PlayedLevel.h"
#include "m3/RandomLevel.h"
#include "m3/RoundPlayer.h"
#include <atomic>
#include <iostream>
#include <mutex>
#include <thread>

namespace Quillmont::M3Tool {
namespace {

using namespace Match3;

void CheckRest(LevelRound& round) {
    const std::string faults = FindFaultsAtRest(round.Api()) + FindGravityFaults(round.Api());
    if (!faults.empty()) throw Base::Error("at rest after " + Base::ToText(round.PassedTime()) + " ms:\n" + faults);
}

struct Tally {
    std::atomic<int> moveCount = 0;
    std::atomic<int> refusedCount = 0;
};

std::vector<StartAndFailBoostsInfo> ChooseStartBoosts(Base::Random& random) {
    std::vector<StartAndFailBoostsInfo> boosts;
    for (const auto type : {EStartAndFailBoostsType::ColorBomb, EStartAndFailBoostsType::DoubleJet,
                            EStartAndFailBoostsType::BombAndRocket})
        if (random.Range(0, 6) == 0) boosts.push_back({type, false});
    return boosts;
}

/// Plays a level at random, then its replay; empty when all went well.
std::string PlayAndReplay(const std::string& levelText, int seed, Tally& tally) {
    std::string replayText;
    try {
        Base::Random random(static_cast<std::uint64_t>(seed));
        PlayedLevel played(levelText, seed, nullptr, ChooseStartBoosts(random));
        RoundPlayer player(played.round, static_cast<std::uint64_t>(seed));
        try {
            do {
                player.RunToRest(true);
                CheckRest(played.round);
                if (player.FinishCount() > 1) throw Base::Error("the round ended more than once");
                if (random.Range(0, 20) == 0) player.TryUseSomeBoost();
            } while (player.TryMakeRandomMove());
            player.RunToRest();
        } catch (...) {
            replayText = played.round.GetEncodedReplay();
            throw;
        }
        tally.moveCount += player.MoveCount();
        replayText = played.round.GetEncodedReplay();
        auto replay = std::make_shared<Replay>();
        if (TryLoadReplayFromString(replayText, *replay) != EDecodeErrorType::None)
            throw Base::Error("the replay cannot be read");
        PlayedLevel replayed(levelText, 0, replay);
        RoundPlayer second(replayed.round, 0);
        second.RunToEndOfPlayback();
        if (second.Digest() != player.Digest()) throw Base::Error("the replay went another way");
    } catch (const LevelFault& fault) {
        if (fault.code != LevelLoadingResultCode::LEVEL_PAINT_FAILED) return fault.Message();
        ++tally.refusedCount; // chance may make a board without a move
    } catch (const std::exception& error) {
        return Base::Format("{0}\nreplay: {1}\n", error.what(), replayText);
    }
    return {};
}

int Run(Arguments& arguments) {
    const int firstSeed = arguments.TakeNumber("--seed", 1);
    const int roundCount = arguments.TakeNumber("--rounds", 1000);
    arguments.Finish();

    std::atomic<int> next = 0;
    Tally tally;
    std::mutex mutex;
    std::string firstFailure;
    const auto work = [&] {
        for (int i = next++; i < roundCount; i = next++) {
            const int seed = firstSeed + i;
            Base::Random random(static_cast<std::uint64_t>(seed));
            const std::string level = MakeRandomLevel(ChooseOptions(random), random);
            const std::string failure = PlayAndReplay(level, seed, tally);
            if (failure.empty()) continue;
            next = roundCount;
            const std::lock_guard lock(mutex);
            if (firstFailure.empty()) firstFailure = Base::Format("seed: {0}\nlevel: {1}\n{2}", seed, level, failure);
        }
    };
    std::vector<std::thread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) threads.emplace_back(work);
    for (std::thread& thread : threads) thread.join();
    const int playedCount = roundCount - tally.refusedCount;
    std::cout << (firstFailure.empty() ? Base::Format("{0} rounds with {1} moves are sound, {2} boards had no move\n",
                                                      playedCount, tally.moveCount.load(), tally.refusedCount.load())
                                       : firstFailure);
    return firstFailure.empty() ? 0 : 1;
}

} // namespace

extern const Command SOAK{"soak", "[--seed N] [--rounds R]",
                          "    Plays random boards with random moves on all cores. Whenever a round rests, every lock\n"
                          "    must be open and nothing may be left to fall; at its end its replay must go the same\n"
                          "    way. Prints the level, the seed and the replay of the first failure.",
                          Run};

} // namespace Quillmont::M3Tool
