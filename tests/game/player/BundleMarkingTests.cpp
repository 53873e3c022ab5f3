/*
 * Checks which bundles are chosen for a start, a chapter or a build, and whether the links within
 * a library hold. A small library is parsed anew for each test, so a test may change its document
 * freely. The choice depends on that document and, for a start, also on the save of the loaded
 * player. Results are compared as lists of titles, which makes both the choice and its order
 * visible. The last test reads the shipped library instead.
 */
#include "game/player/PlayerFixture.h"
#include "game/player/library/LibrariesDataUtil.h"
#include "platform/crypto/Crypto.h"
#include "platform/files/Files.h"

using namespace Quillmont;
using namespace Quillmont::Game;
using namespace Quillmont::Game::LibrariesDataUtil;

namespace {

/// Each bundle is named after what it belongs to.
constexpr const char* LIBRARIES = R"({
    "bundle": [{"id": 1, "title": "program", "inBuild": true}, {"id": 10, "title": "chapter 1"},
        {"id": 20, "title": "chapter 2"}, {"id": 30, "title": "chapter 3"}, {"id": 40, "title": "hub"},
        {"id": 11, "title": "quest"}, {"id": 12, "title": "sofa 1"}, {"id": 13, "title": "sofa for coins"},
        {"id": 14, "title": "sofa for ads"}, {"id": 15, "title": "sofa"}, {"id": 16, "title": "coat"},
        {"id": 17, "title": "home"}, {"id": 18, "title": "room"}, {"id": 19, "title": "Hazel"},
        {"id": 21, "title": "old coat"}, {"id": 22, "title": "guest"}, {"id": 23, "title": "nobody's"}],
    "control": {"client": {"lastChapter": 2}},
    "questChapter": [{"id": 3, "priority": 3, "bundle": 30}, {"id": 2, "priority": 2, "bundle": 20},
        {"id": 1, "priority": 1, "bundle": 10, "location": 1, "quest": [1, 99], "guestCharacters": [{"npc": 2}]},
        {"id": 4, "priority": 4, "bundle": 40, "hubChapter": true}],
    "questRange": [{"id": 1, "quests": [{"questId": 1}, {"questId": 99}]}],
    "quest": [{"id": 1, "bundle": 11, "decor": 1, "makeup": [1]}],
    "location": [{"id": 1, "bundle": 17, "npc": 1}], "room": [{"id": 1, "location": 1, "initialStateBundleId": 18}],
    "npc": [{"id": 1, "bundle": 19}, {"id": 2, "bundle": 22}],
    "npcSkins": [{"id": 1, "npc": 1, "bundle": 16}, {"id": 2, "npc": 1, "bundle": 21, "trashSkin": true}],
    "decor": [{"id": 1, "scenePath": "Hall/Sofa"}],
    "decorSkins": [{"id": 1, "decorId": 1, "systemId": "Var_1", "bundleId": 12, "defaultDecor": true},
        {"id": 2, "decorId": 1, "systemId": "Var_2", "bundleId": 13, "paidSettings": {"isPaid": true, "paidData": {"paidMethod": {"type": "coins"}}}},
        {"id": 3, "decorId": 1, "systemId": "Var_3", "bundleId": 14, "paidSettings": {"isPaid": true, "paidData": {"paidMethod": {"type": "ads"}}}},
        {"id": 4, "decorId": 1, "systemId": "state1", "bundleId": 15}]
})";

// Keeps the order of the bundles, so a comparison fails when only the order differs.
std::string Titles(const Bundles& bundles) {
    std::string titles;
    for (const Core::BundleLibItem* bundle : bundles) titles += (titles.empty() ? "" : ", ") + bundle->title;
    return titles;
}

std::shared_ptr<LibrariesData> Parse() { return LibrariesData::TryParse(DocumentText(LIBRARIES)); }

} // namespace

class BundleMarkingTest : public PlayerTest {
protected:
    BundleMarkingTest() { LoadPlayer(); }
    std::shared_ptr<LibrariesData> document = Parse();
};

TEST_F(BundleMarkingTest, AChapterBringsAllThatItShows) {
    // The order is that of the bundle table. The sofa for ads and the one of state1 are left out,
    // and quest 99, which the library does not have, is passed over.
    const std::string first =
        "program, chapter 1, quest, sofa 1, sofa for coins, coat, home, room, Hazel, old coat, guest";
    EXPECT_EQ(Titles(GetBundlesForStart(*document)), "program");
    EXPECT_EQ(Titles(GetBundlesForStartPlusNextChapters(*document, 1)), first);
    EXPECT_EQ(Titles(GetBundlesForEmbedding(*document, 1)), first);
    // Nine chapters are asked for, but lastChapter is 2: the 11 titles above and chapter 2 make
    // 12.
    EXPECT_EQ(GetBundlesForEmbedding(*document, 9).size(), 12u); // there are two chapters for players yet
    document->control->client.hubEnabled = true;
    // Once enabled, the hub comes along even when a single chapter is asked for.
    EXPECT_NE(Titles(GetBundlesForEmbedding(*document, 1)).find("hub"), std::string::npos);
    EXPECT_EQ(Titles(GetBundlesForEmbedding(*document, 0)), "program");
}

TEST_F(BundleMarkingTest, PlayersKeepWhatStandsAndWhatIsWorn) {
    Save::PlayerData& save = player->GetData();
    // Chapter 77 is unknown to the library and must do no harm. The first sofa is written in other
    // letter case than in the library and is still found.
    save = Base::FromJson<Save::PlayerData>(R"({
        "quests": {"currentChapterOrder": 1, "currentChapterId": 2, "completedChapters": [1, 77], "currentQuests": [{"id": 1}]},
        "decorData": {"decorItems": [{"decorPath": "hall/sofa", "state": "var_1"}, {"decorPath": "Hall/Sofa", "state": "State1"}]},
        "npcData": {"npcs": [{"id": 1, "paidSkins": [1]}]}})");
    EXPECT_EQ(Titles(GetBundlesForStart(*document)), "program, chapter 2, quest, sofa 1, coat, home, Hazel");
    // Without quests the chapter, its quest, the home and Hazel are no longer needed. The coat
    // stays, because it hangs on the skins in the save and not on progress.
    save.quests = {};
    save.decorData.decorItems[0].state = "Var_2"; // bought: it comes when it is seen
    EXPECT_EQ(Titles(GetBundlesForStart(*document)), "program, coat");
}

TEST_F(BundleMarkingTest, ChaptersPlayedBeforeTheirTurnKeepTheirPlace) {
    const auto order = [&](const std::string& quests) {
        const auto progress = Base::FromJson<Save::QuestData>(quests);
        std::string ids;
        for (const auto* chapter : SortQuestChaptersByPriority(*document->questChapter, &progress))
            ids += std::to_string(chapter->id);
        return ids;
    };
    // The library lists the chapters as 3, 2, 1, 4, so even without progress they have to be
    // sorted by priority.
    EXPECT_EQ(order("{}"), "1234");
    // Chapter 3 was finished while chapter 1 is current, so it moves to the front and the others
    // follow by priority. Below, the finished chapters come first anyway and nothing moves.
    EXPECT_EQ(order(R"({"completedChapters":[3],"currentChapterId":1,"currentChapterOrder":1})"), "3124");
    EXPECT_EQ(order(R"({"completedChapters":[1,2],"currentChapterId":3,"currentChapterOrder":2})"), "1234");
}

TEST_F(BundleMarkingTest, DifferentBundlesAreNewOrHaveAnotherFile) {
    const auto other = Parse();
    EXPECT_TRUE(GetDifferentBundles(*document, *other).empty());
    other->bundle->pop_back();
    other->bundle->front().file.crc = "ff";
    // The answer holds bundles of the first document that the second lacks or has with another
    // checksum. Asked the other way round, the missing one is not named, since the first document
    // no longer has it.
    EXPECT_EQ(Titles(GetDifferentBundles(*document, *other)), "program, nobody's");
    EXPECT_EQ(Titles(GetDifferentBundles(*other, *document)), "program");
}

/// Who leaves a level is offered more moves, whatever the library says.
TEST(LibraryLinksTest, ADocumentHasAllThatTheGameItselfSells) {
    const auto document = LibrariesData::TryParse(
        Platform::Crypto::Gunzip(Platform::Files::Read(Platform::Files::ShippedFolder() + "/Library_en.bin")));
    EXPECT_EQ(FindBrokenLink(*document), "");
    const auto wares = *document->market;
    // Takes away one ware at a time and puts the copy back, so each of them is shown to be needed
    // by itself.
    for (const int id : {7, 8, 9, 11, 12, 13, 14, 15}) {
        std::erase_if(*document->market, [id](const auto& item) { return item.id == id; });
        EXPECT_NE(FindBrokenLink(*document), "") << id;
        document->market = wares;
    }
    // Comes last, because the boosts are not put back.
    document->boost->clear();
    EXPECT_NE(FindBrokenLink(*document), "");
}
