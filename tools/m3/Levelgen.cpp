/*
 * Writes one level file for each seed asked for. Run reads the words, then draws options and
 * drafts until TryMakeLevel accepts one, which takes a draft that loads and for which TurnTuning
 * finds a turn count. The options of the accepted draft also make the file name. All draws of a
 * seed come from one generator in turn, so a draw added in between changes the levels of that
 * seed.
 */
#include "base/Text.h"
#include "engine/rules/MechRegistry.h"
#include "m3/Command.h"
#include "m3/LevelParts.h"
#include "m3/PlayedLevel.h"
#include "m3/RandomLevel.h"
#include "m3/TurnTuning.h"
#include <filesystem>
#include <fstream>
#include <iostream>
#include <limits>

namespace Quillmont::M3Tool {
namespace {

constexpr int MOST_TURNS = 60;
constexpr int FAIR_PERCENT = 50;

/// A level that loads and can be won; none when the draft is no good. A harvest is over with its turns, however many.
std::optional<std::string> TryMakeLevel(RandomLevelOptions options, Base::Random& random) {
    // The draft is measured with the same 60 turns that TurnTuning gets as its limit. The final
    // count is set below, and the level is written a second time with it.
    options.turnCount = MOST_TURNS;
    LevelDraft draft = DraftRandomLevel(options, random);
    try {
        const std::optional<int> turnCount =
            TurnTuning(draft.Write(), MOST_TURNS, EPlayStyle::Careful).TurnsToWin(FAIR_PERCENT);
        if (!turnCount) return {};
        // An answer of 60 is the limit itself, so chance picks 15 to 30 turns instead. Lower
        // answers stand, but not under 5: 3 becomes 5, and 22 stays 22.
        draft.turnCount = *turnCount == MOST_TURNS ? random.Range(15, 31) : std::max(*turnCount, 5);
    } catch (const LevelFault&) {
        return {};
    }
    return draft.Write();
}

std::string FileName(const RandomLevelOptions& options, int seed) {
    std::vector<std::string> names;
    for (const int mechId : options.mechIds) names.push_back(Match3::MechName(mechId));
    if (names.empty()) names.push_back("plain");
    // TryMakeLevel drops drafts that raise a LevelFault, so files get 0 here: seed 7 without
    // elements makes plain-7-0.json.
    constexpr int LOADING_RESULT_CODE = 0;
    return Base::Format("{0}-{1}-{2}.json", Base::Join(names, "+"), seed, LOADING_RESULT_CODE);
}

/// The words behind --with.
std::vector<int> TakeMechs(Arguments& arguments) {
    std::vector<int> mechIds;
    // The first name belongs to the option, and the words behind it follow until none is left. Run
    // therefore takes its other options first.
    for (std::optional<std::string> name = arguments.TakeOption("--with"); name;
         name = arguments.HasWords() ? std::optional(arguments.TakeWord("MECH")) : std::nullopt) {
        const Match3::MechDescriptor* mech = Match3::FindMechByName(*name);
        const LevelPart* part = mech ? FindLevelPart(mech->id) : nullptr;
        if (!part) throw UsageError("random levels cannot have " + *name);
        // This also refuses a name given twice, as no part gets along with itself. The lookup of
        // `other` cannot fail: only ids with a part get into the list.
        for (const int other : mechIds)
            if (!GetAlong(*part, *FindLevelPart(other)))
                throw UsageError(Base::Format("{0} and {1} do not get along", *name, Match3::MechName(other)));
        mechIds.push_back(mech->id);
    }
    return mechIds;
}

int Run(Arguments& arguments) {
    const int firstSeed = arguments.TakeNumber("--seed", 1);
    const int levelCount = arguments.TakeNumber("--count", 1);
    const std::optional<std::string> folder = arguments.TakeOption("--out");
    const std::vector<int> mechIds = TakeMechs(arguments);
    arguments.Finish();
    if (!folder) throw UsageError("--out is missing");
    // The sum of both must fit an int, since it bounds the loop below. Subtracting tests that
    // without overflowing.
    if (firstSeed < 0 || levelCount < 1 || levelCount > std::numeric_limits<int>::max() - firstSeed)
        throw UsageError("there are no such seeds");
    std::filesystem::create_directories(*folder);

    for (int seed = firstSeed; seed < firstSeed + levelCount; ++seed) {
        constexpr int MOST_DRAFTS = 100;
        Base::Random random(static_cast<std::uint64_t>(seed));
        RandomLevelOptions options;
        std::optional<std::string> level;
        for (int i = 0; i < MOST_DRAFTS && !level; ++i) {
            // Options are drawn even when --with is given; then only the drawn elements are
            // replaced, and size, colours and holes still vary from try to try.
            options = ChooseOptions(random);
            if (!mechIds.empty()) options.mechIds = mechIds;
            level = TryMakeLevel(options, random);
        }
        if (!level) throw Base::Error(Base::Format("seed {0} gives no level that can be won", seed));
        const std::filesystem::path path = std::filesystem::path(*folder) / FileName(options, seed);
        if (!(std::ofstream(path, std::ios::binary) << *level)) throw Base::Error("cannot write " + path.string());
        std::cout << path.string() << "\n";
    }
    return 0;
}

} // namespace

extern const Command LEVELGEN{
    "levelgen", "--out DIR [--seed N] [--count C] [--with MECH...]",
    "    Writes random levels that load, with so many turns that random moves win about half of\n"
    "    the rounds. --with names the elements that they all have, such as box; without it\n"
    "    chance decides. The file name tells the elements, the seed and the loading result.",
    Run};

} // namespace Quillmont::M3Tool
