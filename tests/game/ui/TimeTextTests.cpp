/*
 * Checks that SecondsToTimeString prints only the two largest units of a duration, with unit
 * letters from a locale document that must be loaded first.
 */
#include "game/player/LibraryDocuments.h"
#include "game/ui/TimeText.h"

namespace Quillmont::Game {
namespace {

TEST(TimeTextTest, TheTwoLargestPartsAreShown) {
    const LoadedLibraries libraries(
        R"({"locale":{"shared":{"time":{"days":"d","hours":"h","minutes":"m","seconds":"s"}}}})");
    // The smaller unit stays even when it is zero: 172'800 seconds are exactly two days, hence 2d
    // 0h.
    for (const auto& [seconds, text] : {std::pair{0, "0s"},
                                        {59, "59s"},
                                        {60, "1m 0s"},
                                        {3599, "59m 59s"},
                                        {3600, "1h 0m"},
                                        {90'000, "1d 1h"},
                                        {172'800, "2d 0h"}})
        EXPECT_EQ(SecondsToTimeString(seconds), text);
}

} // namespace
} // namespace Quillmont::Game
