/*
 * Checks what stays on disk from one bake to the next: bundles in a tray, made things in a pantry
 * and the stamp of an icon package. Each bake builds a new Tray or Pantry on the same folder, so
 * it knows of earlier ones only through the files they left.
 */
#include "baker/BakerFixture.h"
#include "baker/Pantry.h"
#include "baker/Tray.h"
#include "platform/files/Files.h"

namespace Quillmont::Bake {

using StoreTests = BakerFixture;

TEST_F(StoreTests, BundlesHoldWhatIsMadeNowAndNothingElse) {
    const auto bake = [&](std::initializer_list<std::pair<const char*, const char*>> things) {
        Tray tray(_folder);
        for (const auto& [bundle, name] : things) tray.Put(bundle, name, "{}");
        tray.Pack();
        return Platform::Files::List(_folder / "bundles");
    };
    EXPECT_EQ(bake({{"A", "one.json"}, {"A", "two.json"}, {"B", "one.json"}}).size(), 2u);
    const std::string two = Platform::Files::Read(_folder / "bundles/A.bundle");
    // The bundle is cut in half while its contents stay the same. The next bake has to notice the
    // damage and write the same bytes again.
    std::filesystem::resize_file(_folder / "bundles/A.bundle", two.size() / 2);
    bake({{"A", "one.json"}, {"A", "two.json"}, {"B", "one.json"}});
    EXPECT_EQ(Platform::Files::Read(_folder / "bundles/A.bundle"), two);
    std::filesystem::remove(_folder / "loose/A/two.json"); // as a bake that was broken off leaves it
    // Only A is put this time, so the bundle B of the earlier bakes has to go, and A must shrink
    // because two.json is no longer in it.
    EXPECT_EQ(bake({{"A", "one.json"}}), std::vector<std::string>{"A.bundle"});
    EXPECT_LT(Platform::Files::Read(_folder / "bundles/A.bundle").size(), two.size());
}

TEST_F(StoreTests, ThePantryKeepsWhatIsStillAskedFor) {
    const auto bake = [&](std::initializer_list<const char*> sources) {
        Pantry pantry(_folder / "pantry");
        for (const char* source : sources)
            EXPECT_EQ(pantry.Get(source, [&] { return std::string("made from ") + source; }),
                      std::string("made from ") + source);
        // Tidy drops what this run did not ask for. The second run finds a and loses b, so the
        // third has to make b again and counts 1.
        pantry.Tidy();
        return pantry.MadeCount();
    };
    EXPECT_EQ(bake({"a", "b"}), 2);
    EXPECT_EQ(bake({"a"}), 0);
    EXPECT_EQ(bake({"a", "b"}), 1);
}

/// What was drawn from the old package must not be taken for the new one.
TEST_F(StoreTests, ANewIconPackageHasAnotherStamp) {
    const IconSet old(_folder / "package", _folder / "icons.txt");
    WriteFile(_folder / "package" / "package.json", R"({"version": "2"})");
    WriteFile(_folder / "package" / "icons.json", R"({"icons": {"ball": {"body": "<circle r=\"9\"/>"}}})");
    const IconSet now(_folder / "package", _folder / "icons.txt");
    // The old set is asked for its stamp after the files have changed, so the stamp must rest on
    // what was there when the set was built.
    EXPECT_NE(now.Stamp(), old.Stamp());
    EXPECT_EQ(now.Body("ball"), "<circle r=\"9\"/>");
}

} // namespace Quillmont::Bake
