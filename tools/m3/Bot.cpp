/*
 * Plays one level by itself and prints how it ended. Run takes its options and the level's path
 * out of the arguments first, so a bad word is reported before the file is read. Then a
 * PlayedLevel makes the round, and a RoundPlayer built on that round lets it come to rest and
 * makes one move, in turn, until the limit is reached or no move can be made.
 */
#include "base/Text.h"
#include "m3/BoardText.h"
#include "m3/Command.h"
#include "m3/PlayedLevel.h"
#include "m3/RoundPlayer.h"
#include <iostream>
#include <limits>

namespace Quillmont::M3Tool {
namespace {

using namespace Match3;

constexpr std::pair<std::string_view, EStartAndFailBoostsType> START_BOOSTS[] = {
    {"color-bomb", EStartAndFailBoostsType::ColorBomb},
    {"double-jet", EStartAndFailBoostsType::DoubleJet},
    {"bomb-and-rocket", EStartAndFailBoostsType::BombAndRocket},
};

// Without the option the list is empty. A name given twice gives two entries, and they keep the
// order of the option's text.
std::vector<StartAndFailBoostsInfo> TakeStartBoosts(Arguments& arguments) {
    std::vector<StartAndFailBoostsInfo> boosts;
    const std::optional<std::string> names = arguments.TakeOption("--boosts");
    if (!names) return boosts;
    for (const std::string& name : Base::Split(*names, ',')) {
        const auto* found = std::ranges::find(START_BOOSTS, std::string_view(name),
                                              &std::pair<std::string_view, EStartAndFailBoostsType>::first);
        if (found == std::end(START_BOOSTS)) throw UsageError("no start boost is named " + name);
        boosts.push_back({found->second, false});
    }
    return boosts;
}

int Run(Arguments& arguments) {
    const int seed = arguments.TakeNumber("--seed", 1);
    // Without --moves the limit is the largest int, so in practice the loop below ends when
    // TryMakeMove gives false.
    const int moves = arguments.TakeNumber("--moves", std::numeric_limits<int>::max());
    constexpr int MOST_OFFERS = 1000;
    const int offerCount = arguments.TakeNumber("--offers", 0);
    // The lower bound matters for the cast to size_t below: -1 would become a huge count there.
    if (offerCount < 0 || offerCount > MOST_OFFERS)
        throw UsageError(Base::Format("--offers takes 0 to {0}", MOST_OFFERS));
    const std::vector<StartAndFailBoostsInfo> startBoosts = TakeStartBoosts(arguments);
    const bool isShown = arguments.TakeFlag("--show");
    const EPlayStyle style = arguments.TakeFlag("--think") ? EPlayStyle::Thoughtful : EPlayStyle::Careful;
    // Comes after the options, because TakeWord takes the first word without "--": with "--seed 7
    // a.json" still in the list it would take 7 as the level.
    const std::string file = arguments.TakeWord("LEVEL");
    arguments.Finish();

    PlayedLevel played(ReadFile(file), seed, nullptr,
                       [&](Level& level) { level.GetMech<StartBonusLevelMech>().startBoostsInfos = startBoosts; });
    RoundPlayer player(played.round, static_cast<std::uint64_t>(seed), style);
    player.listeners.takenOffers.assign(static_cast<std::size_t>(offerCount), {EStartAndFailBoostsType::Moves});
    player.RunToRest();
    if (isShown) std::cout << BoardText(played.round) << "\n";
    // The limit is tested first, so --moves 0 prints the board at rest and tries no move.
    while (player.MoveCount() < moves && player.TryMakeMove()) {
        player.RunToRest();
        if (isShown) std::cout << "move " << player.MoveCount() << "\n" << BoardText(played.round) << "\n";
    }
    // The loop can stop at the limit with the round still open; the player then leaves it before
    // the report is made.
    if (!player.IsOver()) player.Exit();
    std::cout << player.Report();
    return 0;
}

} // namespace

extern const Command BOT{
    "bot", "LEVEL [--seed N] [--moves M] [--boosts LIST] [--offers K] [--think] [--show]",
    "    Plays random legal moves until the round is won or lost, or leaves it after M moves.\n"
    "    Prints the result, the goals, the number of moves, a digest of all that happened and the\n"
    "    replay. --boosts brings start boosts along: color-bomb, double-jet, bomb-and-rocket, with\n"
    "    commas between. --offers goes on K times with five more moves when they are used up.\n"
    "    --think chooses the moves as people do, --show prints the board after every move.",
    Run};

} // namespace Quillmont::M3Tool
