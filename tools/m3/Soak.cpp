/*
 * Plays many rounds in parallel and looks for states that must not occur. Each round has a seed
 * that settles its level, its preparation and the player's touches. PlayAndReplay takes it through
 * three stages: a hasty player plays to the end with checks at each rest, the encoded replay is
 * played back and compared, and snapshots are taken and restored on a fresh round. Threads share
 * the Tally, which counts only rounds that passed all stages or were refused. The first two stages
 * depend on each other, since the playback is measured against the player's digest and result.
 */
#include "Parallel.h"
#include "base/Text.h"
#include "engine/core/ReplayText.h"
#include "engine/mechs/flow/EventTokenLevelMech.h"
#include "engine/mechs/flow/Goal.h"
#include "engine/mechs/flow/TutorialLevelMech.h"
#include "engine/mechs/gravity/GravityCheck.h"
#include "engine/rules/RoundDigest.h"
#include "engine/rules/RoundState.h"
#include "m3/Command.h"
#include "m3/PlayedLevel.h"
#include "m3/RandomLevel.h"
#include "m3/RoundPlayer.h"
#include <atomic>
#include <iostream>

namespace Quillmont::M3Tool {
namespace {

using namespace Match3;

// A round with more moves than this at a rest is reported as endless.
constexpr int MOST_MOVES = 1000;

/// An open goal must have something left to count. Its mech knows: it would not let go of the whole board. Tiles and
/// bubbles may still come from generators, and bare floor with the next page.
std::string FindLostGoals(const MechApi& api) {
    std::string faults;
    const auto& pages = api.ProgressionMech();
    // Later pages may still bring what a goal needs, so only the last page is judged: of three
    // pages, that is the one with index 2.
    if (pages.CurrentPageIndex() + 1 < static_cast<int>(pages.Pages().size())) return faults;
    for (const auto& [mech, goals] : api.GoalMech().RoundGoalGroupInfos()) {
        const int mechId = goals.front()->ProviderMechId();
        if (api.FindMech<ITileOwnMech>(mechId) || mechId == MechId::BUBBLE || mechId == MechId::BOOST_TILE_GOAL)
            continue;
        // With no area to go to, a mech that would still let the board go has nothing left on it
        // for its goals. While one of them is open, that is a fault.
        if (!std::ranges::all_of(goals, [](const Goal* goal) { return goal->progress.IsComplete(); }) &&
            mech->AllowsProgressionPageSwitchByOwnRoundGoals(goals, api.BoardArea(), GridRect::ZERO))
            faults += Base::Format("the goal of {0} is out of reach\n", MechName(mechId));
    }
    return faults;
}

void CheckRest(LevelRound& round, const RoundPlayer& player) {
    // Each finder gives an empty text when it has nothing to tell, so all faults of one rest end
    // up in a single message.
    std::string faults = FindFaultsAtRest(round.Api()) + FindGravityFaults(round.Api()) + FindLostGoals(round.Api());
    // Input must be enabled exactly while the round goes on, so the two being equal is the fault,
    // whichever value they share.
    if (round.Api().InputMech().IsInputEnabled() == player.IsOver())
        faults += player.IsOver() ? "the round is over and takes moves\n" : "the round goes on and takes no moves\n";
    if (player.listeners.FinishCount() > 1) faults += "the round ended more than once\n";
    if (!faults.empty()) throw Base::Error("at rest after " + Base::ToText(round.PassedTime()) + " ms:\n" + faults);
}

// Many threads add to it at once without a lock, hence the atomics.
struct Tally {
    std::atomic<int> moveCount = 0;
    std::atomic<int> refusedCount = 0;
    std::array<std::atomic<int>, 3> endCounts{}; ///< by EFinishReason
    std::atomic<std::uint64_t> digest = 0;       ///< of all rounds, in any order
};

using Boosts = StandardListeners::Boosts;

/// Some of them, in this order.
Boosts ChooseBoosts(Base::Random& random, std::initializer_list<EStartAndFailBoostsType> types, int oneIn) {
    Boosts boosts;
    // Draws once for each type, whatever the earlier draws gave. With `oneIn` 6, each type has its
    // own chance of one in six, so the list may be empty or hold them all.
    for (const auto type : types)
        if (random.Range(0, oneIn) == 0) boosts.push_back(type);
    return boosts;
}

/// What the game may set before it plays a level.
void PrepareLevel(Level& level, Base::Random& random) {
    using enum EStartAndFailBoostsType;
    auto& startBonuses = level.GetMech<StartBonusLevelMech>();
    for (const auto type : ChooseBoosts(random, {ColorBomb, DoubleJet, BombAndRocket}, 6))
        startBonuses.startBoostsInfos.push_back({type, false});
    constexpr int STREAK_BOOSTS[] = {MechId::LINE, MechId::BOMB, MechId::JET, MechId::COLOR_BOMB};
    constexpr auto EVENT = EStartBonusEventType::Paints;
    // The draw runs from -10 to 5, so 11 of 16 rounds have no streak. A streak of 3 gives line,
    // bomb and jet; one of 5 gives all four boosts and two extra turns.
    const int winStreak = std::max(0, random.Range(-10, 6));
    for (int i = 0; i < std::min(winStreak, 4); ++i)
        startBonuses.winStreakBonuses.push_back(StartBonus::BoostTileSpawn(STREAK_BOOSTS[i], EVENT, true));
    if (winStreak == 5) startBonuses.winStreakBonuses.push_back(StartBonus::ExtraTurns(2, EVENT, true));
    level.GetMech<EventTokenLevelMech>().enabled = random.Range(0, 4) == 0;
    // Only some levels hold a tutorial, so the mech may be absent. Where there is one, it is off
    // in a quarter of the rounds.
    if (auto* tutorial = level.FindMech<TutorialLevelMech>()) tutorial->enabled = random.Range(0, 4) != 0;
}

/// How the screen and the player answer in this round.
void PrepareAnswers(StandardListeners& listeners, Base::Random& random) {
    using enum EStartAndFailBoostsType;
    for (int& price : listeners.prices.turns) price = random.Range(0, 6);
    for (int& price : listeners.prices.coins) price = random.Range(0, 6);
    // The draw runs from -3 to 2: four rounds in six take no offer, the others one or two. The
    // boosts of a taken offer may be none.
    for (int i = random.Range(-3, 3); i > 0; --i)
        listeners.takenOffers.push_back(ChooseBoosts(random, {ColorBomb, DoubleJet, BombAndRocket, Moves}, 2));
}

/// The text of a random level, some with a tutorial, and with cells that start bonuses spare or prefer.
std::string MakeLevel(Base::Random& random) {
    // ChooseOptions leaves the turn count at its default, so these levels have 25 turns. The draft
    // keeps a reference to `random`, which the draws below go on using.
    LevelDraft draft = DraftRandomLevel(ChooseOptions(random), random);
    const auto chooseCells = [&](int count) {
        Base::Json cells = Base::Json::Array();
        // The whole board is drawn from, holes included, and a cell may come up twice. The blocks
        // thus also hold cells that are of no use.
        for (int i = 0; i < count; ++i) cells.Add(random.Range(0, draft.rowCount * draft.colCount));
        return cells;
    };
    if (random.Range(0, 4) == 0) {
        Base::Json marks = Base::Json::Array();
        for (const int mechId : {MechId::LINE, MechId::BOMB, MechId::COLOR_BOMB})
            marks.Add(Object({{"id", mechId}, {"p", random.Range(0, draft.rowCount * draft.colCount)}}));
        draft.AddBlock(MechId::START_BONUS, Object({{"prohibitedCells", chooseCells(10)}, {"allowanceMarks", marks}}));
    }
    if (random.Range(0, 10) == 0) {
        Base::Json steps = Base::Json::Array();
        for (const char* marks : {"hcm", "scm", "bcm", "dtcm"})
            steps.Add(Object({{marks, chooseCells(2)}, {"h", random.Range(0, 2)}}));
        draft.AddBlock(MechId::TUTORIAL, Object({{"steps", steps}}));
    }
    return draft.Write();
}

void PlayToTheEnd(LevelRound& round, RoundPlayer& player) {
    do {
        player.RunToRest();
        CheckRest(round, player);
        if (player.MoveCount() > MOST_MOVES) throw Base::Error("the round finds no end");
    } while (player.TryMakeMove());
    // TryMakeMove may end the round with a touch of its own just before it returns false, so the
    // last state gets a check as well.
    player.RunToRest(); // what the player left may still move
    CheckRest(round, player);
}

/// Some moves on from here, as chance has it; a digest of how they went.
std::uint64_t PlayOn(LevelRound& round, int seed) {
    constexpr int MOVES = 4, LONGEST = 60 * 1000;
    Base::Random random(static_cast<std::uint64_t>(seed));
    TurnSearcher searcher;
    std::uint64_t digest = 0;
    for (int i = 0; i < MOVES; ++i) {
        const auto& turns = searcher.Search(round.Api());
        // The turns follow from the seed and the state of the round alone, so two calls with the
        // same seed from the same state must give the same digest. Without a turn to make, the
        // board is digested as it stands.
        if (!turns.empty()) round.TryTriggerInputAction(turns[random.Next() % turns.size()].ToInputAction());
        // Gives up after a minute of the round's time and may leave the board moving; callers have
        // to ask whether it is stable.
        for (int time = 0; time < LONGEST && !round.AreAllMechIsStable(); time += 10) round.Update(10);
        digest = digest * 31 + GetRoundDigest(round.Api());
    }
    return digest;
}

/// A round that is put back to an earlier rest must go on from there as it did, be it over or not.
void CheckSnapshots(const std::string& levelText, int seed) {
    PlayedLevel played(levelText, seed, nullptr);
    LevelRound& round = played.round;
    for (int rest = 0; rest < 4; ++rest) {
        // Moves on to another rest, with a different seed each time, so that the four snapshots
        // are taken at different points.
        PlayOn(round, rest);
        // Only a resting round is saved and compared; one that still moves ends the check without
        // a fault.
        if (!round.AreAllMechIsStable()) return;
        const auto state = round.SaveState();
        const std::uint64_t first = PlayOn(round, seed);
        if (!round.AreAllMechIsStable()) return;
        round.LoadState(*state);
        if (PlayOn(round, seed) != first) throw Base::Error("the round went another way after a snapshot");
        // Goes back once more, so that the next pass continues from the saved rest and not from
        // the moves tried after it.
        round.LoadState(*state);
    }
}

/// Throws when it goes another way than the player's round.
void PlayBack(const std::string& levelText, const std::string& replayText, const RoundPlayer& player) {
    auto replay = std::make_shared<Replay>();
    if (TryLoadReplayFromString(replayText, *replay) != EDecodeErrorType::None)
        throw Base::Error("the replay cannot be read");
    // The level gets neither the first round's seed nor what PrepareLevel set. Both have to come
    // out of the replay text, or the two rounds part.
    PlayedLevel replayed(levelText, 0, replay);
    RoundPlayer second(replayed.round, 0);
    second.RunToEndOfPlayback();
    if (second.Digest() != player.Digest() || second.ResultText() != player.ResultText())
        throw Base::Error("the replay went another way");
    // Encoding the round that was played back must give the very text it came from, so nothing may
    // be lost or added on the way.
    if (replayed.round.GetEncodedReplay() != replayText) throw Base::Error("the replay of the replay is another one");
}

/// Plays a level at random, then its replay; empty when all went well.
std::string PlayAndReplay(const std::string& levelText, int seed, Tally& tally) {
    // Stands outside the try block, so that the handler at the end can still put it into the
    // report.
    std::string replayText;
    try {
        Base::Random random(static_cast<std::uint64_t>(seed));
        // PrepareLevel draws while the constructor runs, and PrepareAnswers after it. Both use
        // `random`, so swapping them would change the rounds of all seeds; the player has a
        // generator of its own.
        PlayedLevel played(levelText, seed, nullptr, [&](Level& level) { PrepareLevel(level, random); });
        RoundPlayer player(played.round, static_cast<std::uint64_t>(seed), EPlayStyle::Hasty);
        PrepareAnswers(player.listeners, random);
        try {
            PlayToTheEnd(played.round, player);
        } catch (...) {
            // The round is destroyed as the exception leaves the outer block, so its replay is
            // taken now, up to the point of the failure.
            replayText = played.round.GetEncodedReplay();
            throw;
        }
        replayText = played.round.GetEncodedReplay();
        PlayBack(levelText, replayText, player);
        CheckSnapshots(levelText, seed);
        tally.moveCount += player.MoveCount();
        // A sum does not depend on which thread is done first, so a run gives the same total
        // however its rounds are spread.
        tally.digest += player.Digest();
        ++tally.endCounts[static_cast<std::size_t>(*player.listeners.FinishReason())];
    } catch (const LevelFault& fault) {
        // Only this code counts as a refused board. Any other fault means that a level which
        // should load did not, and is reported.
        if (fault.code != LevelLoadingResultCode::LEVEL_PAINT_FAILED) return fault.Message();
        ++tally.refusedCount; // chance may make a board without a move
    } catch (const std::exception& error) {
        return Base::Format("{0}\nreplay: {1}\n", error.what(), replayText);
    }
    return {};
}

int Run(Arguments& arguments) {
    const int firstSeed = arguments.TakeNumber("--seed", 1);
    // A negative number becomes 0, as the cast below would turn it into a huge count.
    const int roundCount = std::max(0, arguments.TakeNumber("--rounds", 1000));
    std::vector<std::string> levels;
    for (const std::string& file : arguments.TakeLevelFiles()) levels.push_back(ReadFile(file));

    Tally tally;
    try {
        Parallel(static_cast<std::size_t>(roundCount), [&](std::size_t i) {
            // Follows from the index and not from the thread, so a random board that failed as
            // seed 42 comes up again with --seed 42 --rounds 1.
            const int seed = firstSeed + static_cast<int>(i);
            Base::Random random(static_cast<std::uint64_t>(seed));
            // Given files are taken in turn: with 3 of them, index 4 plays the one at 1.
            const std::string level = levels.empty() ? MakeLevel(random) : levels[i % levels.size()];
            const std::string failure = PlayAndReplay(level, seed, tally);
            if (!failure.empty()) throw Base::Error(Base::Format("seed: {0}\nlevel: {1}\n{2}", seed, level, failure));
        });
    } catch (const Base::Error& failure) {
        std::cout << failure.Message();
        return 1;
    }
    // Bound by reference, as atomics cannot be copied; the names follow the order of the finish
    // reasons.
    const auto& [wonCount, lostCount, quitCount] = tally.endCounts;
    std::cout << Base::Format(
        "{0} rounds with {1} moves are sound: {2} won, {3} lost, {4} quit; {5} boards had no move; digest {6}\n",
        roundCount - tally.refusedCount, tally.moveCount.load(), wonCount.load(), lostCount.load(), quitCount.load(),
        tally.refusedCount.load(), std::to_string(tally.digest.load()));
    return 0;
}

} // namespace

extern const Command SOAK{
    "soak", "[--seed N] [--rounds R] [PATH...]",
    "    Plays random boards, or these levels, to their end on all cores, with random moves and boosts, tutorials\n"
    "    and offers to go on. Whenever a round rests, every lock must be open and nothing may be\n"
    "    left to fall; it must end once, and its replay must go the same way, and so must a round\n"
    "    that is put back to a snapshot. Prints the level, the seed and the replay of the first failure, or\n"
    "    a digest that two builds share when all their rounds went alike.",
    Run};

} // namespace Quillmont::M3Tool
