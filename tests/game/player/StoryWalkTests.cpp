/*
 * Makes random stories and plays each of them twice with StoryWalk, the second time with its other
 * flag set, expecting the same end state both times. MakeStory builds a whole library as JSON from
 * a seed, and the walks take the same seed, so a failure can be repeated from the number in its
 * trace.
 */
#include "game/debug/play/StoryWalk.h"
#include "game/player/PlayerFixture.h"
#include "game/player/quests/QuestController.h"

using namespace Quillmont;
using namespace Quillmont::Game;

namespace {

/// Chapters of ranges of quests that wait for one another in every way that a library may have.
Base::Json MakeStory(std::uint64_t seed) {
    // All choices come from this one generator, so their order is part of the story. One more draw
    // anywhere changes what the seed makes from there on. The upper bound of Range is left out:
    // Range(0, 4) picks among four types.
    Base::Random random(seed);
    Base::Json quests, ranges, chapters, drops;
    const auto array = [](const std::vector<int>& ids) {
        Base::Json list = Base::Json::Array();
        for (const int id : ids) list.Add(id);
        return list;
    };
    const auto object = [](std::initializer_list<Base::Json::Member> members) {
        Base::Json json;
        for (const auto& [key, value] : members) json.Set(key, value);
        return json;
    };
    // Adds the prize before it draws whether it is used, so the ids keep following the size of the
    // list even when 0 is returned.
    const auto addPrize = [&] {
        const int id = static_cast<int>(drops.Items().size()) + 1;
        Base::Json money, entry;
        money.Add(object({{"currencyID", random.Range(1, 4)}, {"count", random.Range(1, 50)}}));
        entry.Add(object({{"id", 1}, {"data", object({{"currency", money}})}}));
        drops.Add(object({{"id", id}, {"drop", entry}}));
        return random.Range(0, 5) ? id : 0; // some have none
    };
    // Both numbers are raised before use and run on through all chapters, so quests start at 101,
    // ranges at 11, and no id comes twice.
    int questId = 100, rangeId = 10;
    const int chapterCount = random.Range(1, 5);
    for (int chapter = 1; chapter <= chapterCount; ++chapter) {
        std::vector<int> ofChapter;
        for (int range = random.Range(1, 4); range > 0; --range) {
            Base::Json ofRange;
            std::vector<int> earlier;
            for (int count = random.Range(1, 6); count > 0; --count) {
                std::vector<int> requirements;
                // Requirements point just to quests made earlier in the range, so no two can wait
                // for each other. The last one takes them all: of 101, 102 and 103, the last
                // requires both others.
                for (const int id : earlier)
                    if (count == 1 || random.Range(0, 3) == 0)
                        requirements.push_back(id); // the last one ends the range
                Base::Json price;
                price.Add(Base::Json::Parse(R"({"id":1,"data":{"currency":[{"currencyID":1,"count":30}]}})"));
                quests.Add(object({{"id", ++questId}, {"decor", random.Range(0, 4) ? 7 : 0}, {"price", price}}));
                ofRange.Add(object({{"questId", questId}, {"requirements", array(requirements)}}));
                earlier.push_back(questId);
            }
            static constexpr const char* TYPES[] = {"decorating", "dressingUp", "makeup", "talk"};
            ranges.Add(object(
                {{"id", ++rangeId}, {"type", TYPES[random.Range(0, 4)]}, {"drop", addPrize()}, {"quests", ofRange}}));
            ofChapter.push_back(rangeId);
        }
        // Mixes the order of play: chapters 1 to 4 get the priorities 7, 4, 1 and 8. They differ
        // from one another, and the order is not that of the ids.
        chapters.Add(object({{"id", chapter},
                             {"quest", array(ofChapter)},
                             {"drop", addPrize()},
                             {"priority", (chapter * 7) % 10},
                             {"location", chapter}}));
    }
    Base::Json control = Base::Json::Parse(R"({"client":{"lives":{"max":5,"autoIncrementTime":1800}}})");
    // The last chapter lies between 1 and the number of chapters, so some stories hold chapters
    // beyond their end.
    control.Members()[0].second.Set("lastChapter", random.Range(1, chapterCount + 1));
    return object({{"quest", quests},
                   {"questRange", ranges},
                   {"questChapter", chapters},
                   {"questDrop", drops},
                   {"control", control}});
}

} // namespace

class StoryWalkTest : public PlayerTest {};

TEST_F(StoryWalkTest, EveryStoryCanBePlayedToItsEndInAnyOrder) {
    for (std::uint64_t seed = 1; seed <= 30; ++seed) {
        SCOPED_TRACE(seed);
        Load(MakeStory(seed));
        StoryWalk walk(seed, false);
        walk.Run();
        // Kept as a copy, so that the second walk cannot change what it is compared with.
        const std::string end = walk.EndState();
        StoryWalk restarting(seed, true);
        restarting.Run();
        EXPECT_EQ(restarting.EndState(), end);
    }
}
