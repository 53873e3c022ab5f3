/*
 * Checks the way from a folder of library files, texts, levels and bundles to one document for
 * each language. The fixture writes a small library without faults; a test reads it as it is, or
 * adds or replaces a file and then expects a certain document or error. Since Read goes to the
 * disk at each call, files have to be written before it. The test of chances stands apart and
 * needs no folder: it compares percentages in texts with the weights of rewards.
 */
#include "baker/Files.h"
#include "baker/library/ChanceRules.h"
#include "baker/library/LibraryBook.h"
#include "base/Error.h"
#include "base/Text.h"
#include "game/player/library/LocaleLibrary.h"
#include <gtest/gtest.h>
#include <unistd.h>

namespace Quillmont::Bake {

using Base::Json;

/// A library of two quests and what they need, in two languages.
class BakeLibraryTests : public testing::Test {
protected:
    // Only the process is in the name, so tests of one run share the path; what an earlier one may
    // have left is removed first.
    BakeLibraryTests() : _folder(std::filesystem::path(testing::TempDir()) / ("library-" + std::to_string(getpid()))) {
        std::filesystem::remove_all(_folder);
        Write("library/story.json", R"({
            "values": {"level": 40},
            "currency": {"soft": {"id": 1}},
            "npc": {"hazel": {"id": 1, "bundle": "npc-hazel", "emotion": ["shy"]}, "ash": {"id": 3, "bundle": "npc-ash", "emotion": ["happy"]}},
            "dialog": {"hello": {"id": 12, "type": "sms"}},
            "location": {"house": {"id": 1, "npc": "hazel", "bundle": "house"}},
            "questDrop": {"chapter": {"id": 5, "drop": {"soft": 10, "lives": 1}}},
            "questChapter": {"one": {"id": 1, "location": "house", "bundle": "one", "drop": "chapter", "quest": ["first"]}},
            "questRange": {"first": {"id": 7, "type": "decorating", "quests": {"dust": [], "sofa": ["dust"]}}},
            "quest": {"dust": {"id": 21, "price": {"soft": "{= 2 * {level}}"}, "before": ["go", "talk hello"]}, "sofa": {"id": 22}},
            "level": {"level/main/*": {"hardness": "easy"}, "002": {"hardness": "hard"}},
            "levelHardness": {"easy": {"id": 3}, "hard": {"id": 2}}})");
        // An entry with "each" stands for several: money-{n} over 2, 3, 6 and 7 gives money-2 with
        // the id 2 and so on to money-7. Number 1 is left out there because soft in story.json has
        // it.
        Write("library/needed.json", R"({
            "control": {"client": {"lastChapter": 1, "lives": {"max": 5, "autoIncrementTime": 60}, "clusterZoom": 9,
                "camera": {"zoomMin": 1, "zoomMax": 2}, "decorDetectTime": 1, "decorActivationTime": 1,
                "decorMoveThreshold": 1, "boostsMinLevel": {"spinner": 1},
                "levelWinAdvReward": {"first": 1, "second": 2, "third": 3}}},
            "currency": {"money-{n}": {"each": {"n": [2, 3, 6, 7]}, "id": "{n}"}},
            "boost": {"boost-{n}": {"each": {"n": [1, 2, 3, 4, 5, 6, 7]}, "id": "{n}"}},
            "market": {"item-{n}": {"each": {"n": [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 21]}, "id": "{n}"}},
            "npcBodyPart": {"part-{n}": {"each": {"n": [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 21, 22, 23, 24]}, "id": "{n}"}},
            "room": {"garden": {"id": 7, "location": "house"}}})");
        // The languages differ in the word for the sofa only, so a test can tell by it which
        // document it holds.
        WriteTexts("en", "Sofa");
        WriteTexts("ru", "Диван");
        Write("levels/level/main/001.json", "{}");
        Write("levels/level/main/002.json", "{}");
        // The bundle is named after the quest dust, and its six bytes come back as the size in the
        // document.
        WriteFile(_folder / "bundles" / "quest-dust.bundle", "scenes");
    }
    ~BakeLibraryTests() override { std::filesystem::remove_all(_folder); }

    void Write(const std::string& name, const std::string& text) { WriteFile(_folder / "content" / name, text); }
    // Writes all that one language needs. The interface texts are made from the list of places the
    // game itself gives, so a place added there needs no change here.
    void WriteTexts(const std::string& locale, const std::string& sofa) {
        Write("library/texts/" + locale + "/all.txt", TextsWith(sofa));
        std::string interface;
        for (const std::string& place : Game::LocaleLibData::Places()) {
            const std::size_t dot = place.rfind('.');
            // TEXTS has this title already, and a text written twice is an error.
            if (place != "windows.lives.title")
                interface += Base::Format("# {0}\n{1}: x\n", place.substr(0, dot), place.substr(dot + 1));
        }
        Write("library/texts/" + locale + "/interface.txt", interface);
    }
    std::vector<LibraryDocument> Read() const { return ReadLibrary(_folder / "content", _folder / "bundles"); }

    // Each boost line ends with a line break of its own, which is why the next heading in TEXTS
    // follows BOOSTS directly. The same seven lines serve as titles and as descriptions.
    static std::string TextsWith(const std::string& sofa) {
        std::string boosts;
        for (int i = 1; i <= 7; ++i) boosts += Base::Format("boost-{0}: x\n", i);
        return Base::Replace(Base::Replace(TEXTS, "SOFA", sofa), "BOOSTS", boosts);
    }

    // A heading gives the path, and the name before the colon takes the place of the star: "dust"
    // under quest.*.title is quest.dust.title. In a dialog the name is the speaker with a look,
    // and a line that begins with a bar continues the phrase above it. The string is raw, so \n
    // stays two characters here, and the reader has to make a line break of them.
    static constexpr std::string_view TEXTS = R"(// for people
# windows.lives
title: SOFA
# quest.*.title
dust: Dust
sofa: SOFA
# questChapter.*.title
one: One
# npc.*.title
hazel: Hazel
ash: Ash
# location.*.gameName
house: House
# room.*.title
garden: Garden
# boost.*.title
BOOSTS# boost.*.description
BOOSTS# dialog.hello
Ash, happy: Hello.\nYou there!
Hazel, shy: Hello.
| Who is there?
)";
    std::filesystem::path _folder;
};

TEST_F(BakeLibraryTests, NamesBecomeNumbersAndEveryLanguageHasItsDocument) {
    const std::vector<LibraryDocument> documents = Read();
    ASSERT_EQ(documents.size(), 2u);
    const Json &en = documents[0].json, &ru = documents[1].json;
    EXPECT_EQ(documents[0].locale + documents[1].locale, "enru");
    EXPECT_EQ(en["quest"][1]["title"].AsText() + ru["quest"][1]["title"].AsText(), "SofaДиван");
    EXPECT_EQ(ru["locale"]["windows"]["lives"]["title"].AsText(), "Диван");

    const Json& dust = en["quest"][0];
    // A price given by name comes out in the general form of a drop, with soft as currency 1.
    EXPECT_EQ(dust["price"].Write(), R"([{"id":1,"data":{"currency":[{"currencyID":1,"count":80}]}}])");
    // The second step, "talk hello", has become the number of that dialog.
    EXPECT_EQ(dust["before"][1]["stepDialog"]["dialog"].AsInt(), 12);
    // Sofa is 22 and waits for dust, 21.
    EXPECT_EQ(en["questRange"][0]["quests"][1].Write(), R"({"questId":22,"requirements":[21]})");
    // Scenes of a quest are found by their bundle, whose number follows from its name.
    EXPECT_EQ(dust["bundle"].AsInt(), en["bundle"][0]["id"].AsInt());
    EXPECT_EQ(en["bundle"][0]["file"]["size"].AsInt(), 6);

    const Json& dialog = en["dialog"][0];
    // Ash speaks first and so comes first, though Hazel has the lower id.
    EXPECT_EQ(dialog["members"].Write(), R"([{"npc":3,"side":"rightFirst"},{"npc":1,"side":"leftFirst"}])");
    EXPECT_EQ(dialog["phrases"][0]["text"][0].AsText(), "Hello.\nYou there!");
    // The line with the bar is a second text of the same phrase and not a third phrase.
    EXPECT_EQ(dialog["phrases"][1]["text"].Items().size(), 2u);

    const Json& level = en["level"][1];
    EXPECT_EQ(level["order"].AsInt(), 2);
    EXPECT_EQ(level["file"].AsText(), "level/main/002.json");
    // Level 002's own entry wins over the pattern, which would have given easy, 3.
    EXPECT_EQ(level["hardness"].AsInt(), 2);
    // No file gives this number; it follows from the two levels in the folder.
    EXPECT_EQ(en["control"]["client"]["lastLevel"].AsInt(), 2);
}

TEST_F(BakeLibraryTests, LevelsComeInTheOrderOfTheirNumbers) {
    // Sorted as text, 1000 would come before 999, so these three tell the two orders apart.
    for (const char* number : {"100", "1000", "999"})
        Write(Base::Format("levels/level/main/{0}.json", std::string(number)), "{}");
    const std::vector<LibraryDocument> documents = Read();
    std::string order;
    for (const Json& level : documents[0].json["level"].Items()) order += level["id"].Write() + " ";
    EXPECT_EQ(order, "1 2 100 999 1000 ");
}

// Each case adds one file to the good library, reads it all and looks for the fault within the
// message, which may say more around it.
TEST_F(BakeLibraryTests, FaultsNameFileAndPlace) {
    struct Case {
        const char *file, *text, *fault;
    };
    // Some faults depend on the whole library. The next free id of npc is 4, one above the
    // highest, though 2 is unused. A doubled id is told at ash in story.json, since olive in
    // more.json has taken it before. The case that empties interface.txt has to stay last: that
    // file belongs to the fixture, and once it is removed every later case would lack its texts.
    const Case cases[] = {
        {"library/more.json", R"({"quests": {}})", "more.json: there is no library quests"},
        {"library/more.json", R"({"room": {"hall": {"id": 1, "location": "castle"}}})",
         "more.json: hall: room.location: there is no location castle"},
        {"library/more.json", R"({"reward": {"x": {"id": 1, "drop": {"gold": 1}}}})",
         "more.json: x: nobody knows what is won with gold"},
        {"library/more.json", R"({"npc": {"olive": {"bundle": "b"}}})",
         "more.json: olive: has no id; the next free one of npc is 4"},
        {"library/more.json", R"({"npc": {"olive": {"id": 3, "bundle": "b"}}})",
         "story.json: ash: olive has the id 3 already"},
        {"library/more.json", R"({"quest": {"lost": {"id": 23}}})",
         "more.json: lost: stands in 0 ranges instead of one"},
        {"library/more.json", R"({"questRange": {"ring": {"id": 8, "quests": {"a": ["b"], "b": ["a"]}}},
                                 "quest": {"a": {"id": 31}, "b": {"id": 32}}})",
         "more.json: ring: its quests wait for each other"},
        {"library/more.json", R"({"level": {"007": {"hardness": "hard"}}})", "more.json: 007: there is no such level"},
        {"library/more.json", R"({"reward": {"x": {"id": 1, "type": "mail"}}})",
         "more.json: x: reward.type: nobody knows \"mail\""},
        {"library/more.json", R"({"npc": {"ivy": {"id": 5, "bundle": "b"}}})", "npc.ivy.title is not written in en"},
        {"library/more.json", R"({"reward": {"x": {"id": 1, "drop": [{"id": 1, "data": {"lives": 5}}]}}})",
         "more.json: x: a drop of kind 1 holds lives, which nobody reads"},
        {"library/texts/en/more.txt", "# dialog.hello\nAsh, bored: Hm.", "en/more.txt:2: nobody looks bored"},
        {"library/texts/ru/more.txt", "# quest.*.title\nbed: Кровать",
         "ru/more.txt:2: nothing asks for quest.bed.title"},
        {"library/texts/ru/more.txt", "# windows.lives\ntitle: x",
         "ru/more.txt:2: windows.lives.title was written before"},
        {"library/texts/ru/more.txt", "# dialog.bye\nAsh: Пока.", "ru/more.txt:1: there is no dialog bye"},
        {"library/texts/ru/more.txt", "# windows.lives\nno colon", "ru/more.txt:2: \"name: text\" is expected"},
        {"library/texts/ru/more.txt", "# quest.*.text\nsofa: Диван", "ru/more.txt:2: quest.sofa.text is missing in en"},
        {"library/texts/ru/more.txt", "# windows.cellar\ntitle: x", "ru/more.txt:2: nothing asks for windows.cellar"},
        {"library/more.json", R"({"room": {"hall": {"id": 1, "location": "house", "colour": 3}}})",
         "more.json: hall: nothing reads colour"},
        {"library/more.json", R"({"room": {"hall": {"id": 1, "location": "house", "title": 3}}})",
         "more.json: hall: title: 3 is read as"},
        {"library/texts/en/interface.txt", "", "windows.bank.title is missing in en"},
    };
    for (const Case& it : cases) {
        Write(it.file, it.text);
        try {
            Read();
            // Unlike FAIL this does not leave the test, so the file is still removed and the other
            // cases still run.
            ADD_FAILURE() << it.fault;
        } catch (const Base::Error& error) {
            EXPECT_NE(error.Message().find(it.fault), std::string::npos) << it.fault << "\n" << error.Message();
        }
        // Otherwise the next case would meet this fault as well, and perhaps first.
        std::filesystem::remove(_folder / "content" / it.file);
    }
}

TEST(BakeChanceTests, TextsTellWhatWeightsMake) {
    const auto faults = [](const std::string& rare, const std::string& rest) {
        return FindChanceFaults(
                   Base::Json::Parse(
                       R"({"event":[{"id":7,"event":{"type":"gacha","rewards":[{"weight":38.9},{"weight":1,"rare":true}]}}],
            "locale":{"windows":{"gachaProbabilities":{"avatarChance":")" +
                       rare + R"(","nonAvatarChance":")" + rest + R"("}}}})"))
            .size();
    };
    EXPECT_EQ(faults("2.5%", "97.5%"), 0u);
    EXPECT_EQ(faults("Rare: 2,51 %", "97%"), 0u);
    EXPECT_EQ(faults("2%", "many"), 2u);
}

TEST_F(BakeLibraryTests, ATextThatIsMissingIsToldOnce) {
    // Only the Russian title is taken out; the English one stays.
    Write("library/texts/ru/all.txt", Base::Replace(TextsWith("Диван"), "dust: Dust\n", ""));
    try {
        Read();
        FAIL();
    } catch (const Base::Error& error) {
        const std::string text = error.Message(), path = "quest.dust.title";
        EXPECT_NE(text.find(path), std::string::npos) << text;
        // The first and the last place where the path stands are the same, so it is there just
        // once.
        EXPECT_EQ(text.find(path), text.rfind(path)) << text;
    }
}

TEST_F(BakeLibraryTests, TranslationsKeepWhoSpeaksAndWhatIsFilledIn) {
    // The first change makes the continued line a phrase of its own, so Russian has three phrases
    // and English two. The second gives Hazel another look than in English. The third brings in
    // {0}, which the English title does not have.
    const std::pair<const char*, const char*> changes[] = {{"| Who is there?", "Hazel, shy: Кто там?"},
                                                           {"Hazel, shy: Hello", "Hazel, happy: Hello"},
                                                           {"Dust", "{0} пылинок"}};
    for (const auto& [before, after] : changes) {
        // Starts from the unchanged texts each time, so that every change is tried alone.
        Write("library/texts/ru/all.txt", Base::Replace(TextsWith("Диван"), before, after));
        EXPECT_THROW(Read(), Base::Error) << after;
    }
}

} // namespace Quillmont::Bake
