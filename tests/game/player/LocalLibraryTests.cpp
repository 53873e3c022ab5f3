/*
 * Plays out how the game finds its library at a start without a server: in the copy kept from
 * earlier, or in the packed file that came with the program. Ship() and ShipList() lay out the
 * files, and Start() runs a new controller over them until it answers. Between two starts only the
 * files, the player's settings and the program's version carry over, and the tests change these to
 * decide which library must win.
 */
#include "game/player/PlayerFixture.h"
#include "game/player/library/GameLibraryController.h"
#include "platform/device/Device.h"
#include <cstdlib>
#include <random>

using namespace Quillmont;
using namespace Quillmont::Game;
using Platform::Device;
using Platform::Files;

/// A device on which the game starts again and again, with what came with the program in a folder of its own.
class LocalLibraryTest : public PlayerTest {
protected:
    // The player has to be loaded first, since the locale is kept in its settings.
    LocalLibraryTest() {
        LoadPlayer();
        player->Settings->SetLocale("en");
        Files::CreateFolder(shipped);
        Files::SetShippedFolder(shipped);
    }
    ~LocalLibraryTest() override {
        // The shipped folder and the program's version outlive the fixture, so both are put back,
        // or later tests would start with changed ones.
        Files::SetShippedFolder(shippedBefore);
        Device::GetProgram() = program;
    }

    // Packs a document with one level as Library_<locale>.bin. It needs gzip on the machine; when
    // that fails, the ASSERT leaves only this helper and the test goes on.
    void Ship(const std::string& locale, const std::string& version, const std::string& level = OK_LEVEL) {
        const std::string plain = folder.Path() + "/plain";
        // Made again here because a test may have deleted the whole folder before it ships
        // something new.
        Files::CreateFolder(shipped);
        Files::Write(plain, DocumentText(R"({"version":")" + version + R"(","level":[)" + level + "]}"));
        ASSERT_EQ(std::system(("gzip -c " + plain + " > " + shipped + "/Library_" + locale + ".bin").c_str()), 0);
    }
    // The fileName of an entry is what CurrentUrl() later tells. It need not match the packed
    // file, which is found by its locale.
    void ShipList(const std::string& files) {
        Files::Write(shipped + "/LibraryList.txt", R"({"response":{"files":[)" + files + R"(],"localeDefault":"en"}})");
    }

    /// What went wrong, or nothing.
    std::string Start() {
        library = std::make_unique<GameLibraryController>();
        // No value means no answer yet, while an empty text means success, so the two must not be
        // mixed up.
        std::optional<std::string> fault;
        library->LoadDataFromLocal([&](const std::string& answer) { fault = answer; });
        // The work is done by workers and its result comes back in a frame of the loop, so each
        // round finishes the first and then runs the second. Three rounds are the limit, so a lost
        // answer fails the test and does not hang it.
        for (int i = 0; i < 3 && !fault; ++i) {
            Platform::Workers::Finish();
            Platform::Loop::RunFrame(0, false);
        }
        EXPECT_TRUE(fault) << "no answer";
        TakeFaults(); // what could not be read is told in the log
        return fault.value_or("");
    }
    std::string Version() { return library->CurrentData() ? library->CurrentData()->version : "none"; }

    static constexpr const char* OK_LEVEL = R"({"id":1,"file":"a","hardness":1})";
    // Hardness 4 is unknown, so a document with this level is refused.
    static constexpr const char* BAD_LEVEL = R"({"id":1,"file":"a","hardness":4})";
    // Read before the constructor's body sets the new folder, which is why it still holds the old
    // one.
    const std::string shippedBefore = Files::ShippedFolder(), shipped = folder.Path() + "/shipped",
                      copy = folder.Path() + "/Library/Library.txt";
    // A copy and not a reference, so raising versionCode in a test does not change it.
    const Device::Program program = Device::GetProgram();
    std::unique_ptr<GameLibraryController> library;
};

TEST_F(LocalLibraryTest, UnpacksWhatCameWithTheProgramOnceForEachVersion) {
    Ship("en", "first");
    ShipList(R"({"locale":"en","fileName":"url-1"})");
    EXPECT_EQ(Start(), "");
    EXPECT_EQ(library->CurrentSource(), LibrarySource::Embed);
    EXPECT_EQ(library->CurrentUrl(), "url-1");

    Files::DeleteTree(shipped); // it is not looked at again
    EXPECT_EQ(Start(), "");
    EXPECT_EQ(library->CurrentSource(), LibrarySource::Cache);
    // The url outlives the start as well, though the list it came from is gone.
    EXPECT_EQ(library->CurrentUrl(), "url-1");

    ++Device::GetProgram().versionCode;
    EXPECT_EQ(Start(), ""); // an update without a library: the old copy goes on
    EXPECT_EQ(Version(), "first");
    // The last start found nothing to unpack for the new version. That must not keep this library
    // from being noticed now.
    Ship("en", "second");
    ShipList(R"({"locale":"en","fileName":"url-2"})");
    EXPECT_EQ(Start(), "");
    EXPECT_EQ(Version(), "second");
    EXPECT_EQ(library->CurrentUrl(), "url-2");
}

TEST_F(LocalLibraryTest, AnotherBuildOfTheSameVersionBringsItsOwn) {
    Ship("en", "first");
    ShipList(R"({"locale":"en","fileName":"Library_en-1.bin"})");
    EXPECT_EQ(Start(), "");
    // The version code stays as it is; only the packed file and its name in the list are new.
    Ship("en", "second");
    ShipList(R"({"locale":"en","fileName":"Library_en-2.bin"})");
    EXPECT_EQ(Start(), "");
    EXPECT_EQ(Version(), "second");
}

TEST_F(LocalLibraryTest, AnotherLanguageNeedsNoServer) {
    Ship("en", "English");
    Ship("ru", "Russian");
    ShipList(R"({"locale":"en","fileName":"Library_en-1.bin"},{"locale":"ru","fileName":"Library_ru-1.bin"})");
    EXPECT_EQ(Start(), "");
    player->Settings->SetLocale("ru");
    EXPECT_EQ(Start(), "");
    EXPECT_EQ(Version(), "Russian");
    // What the server sent is kept as the copy, and the next start has to prefer it to the shipped
    // Russian library.
    library->SetData(LibrariesData::TryParse(DocumentText(R"({"version":"new"})")), true, "new", LibrarySource::Server,
                     true);
    EXPECT_EQ(Start(), "");
    EXPECT_EQ(Version(), "new");
    player->Settings->SetLocale("en"); // the server may have a newer one, if it is there
    EXPECT_EQ(Start(), "");
    EXPECT_EQ(Version(), "English");
}

TEST_F(LocalLibraryTest, FindsALanguage) {
    Ship("en", "English");
    Ship("ru", "Russian");
    ShipList(R"({"locale":"en","fileName":"e"},{"locale":"ru","fileName":"r"})");
    const auto start = [&](const std::string& locale) {
        // With 0 the copy counts as one of another version, so each call looks at the shipped
        // files again.
        player->Settings->SetLibVersionCode(0);
        player->Settings->SetLocale(locale);
        const std::string fault = Start();
        // A fault would stand in front of the version, so the comparisons below also fail when the
        // start does.
        return fault + Version() + " " + library->CurrentUrl() + " " + player->Settings->Locale();
    };
    // The case of the locale does not matter for the search, and the player's own spelling stays.
    EXPECT_EQ(start("RU"), "Russian r RU");
    // An unknown locale falls back to the default one, and the player's setting is changed with
    // it.
    EXPECT_EQ(start("xx"), "English e en");
    EXPECT_EQ(start("../en"), "English e en");
    Files::Write(shipped + "/LibraryList.txt", "{");
    // Without a readable list the file is still found by its locale, and its own name serves as
    // the url.
    EXPECT_EQ(start("ru"), "Russian Library_ru.bin ru");
    EXPECT_EQ(start("xx"), "English Library_en.bin en");
    ShipList(R"({"locale":"en","fileName":""})");
    EXPECT_NE(start("en").find("initialization failed"), std::string::npos); // nobody could ask the server about it
}

TEST_F(LocalLibraryTest, DamagedFilesNeverCostTheGame) {
    Ship("en", "shipped");
    ShipList(R"({"locale":"en","fileName":"url"})");
    ASSERT_EQ(Start(), "");
    const std::string goodCopy = Files::Read(copy), goodShipped = Files::Read(shipped + "/Library_en.bin");
    // A fixed seed brings the same damage in each run, so a failing round can be repeated.
    std::mt19937 chance(7);
    const auto damage = [&](std::string bytes) {
        // Flips one bit or cuts the file off at this place. Of 10 bytes, a cut at 4 leaves the
        // first four, and a cut at 0 leaves an empty file. The input must not be empty, as its
        // size is the divisor.
        const std::size_t at = chance() % bytes.size();
        if (chance() % 2) bytes[at] = static_cast<char>(bytes[at] ^ (1 << chance() % 8));
        else bytes.resize(at);
        return bytes;
    };
    for (int i = 0; i < 40; ++i) {
        SCOPED_TRACE(i);
        Files::Write(copy, damage(goodCopy));
        ASSERT_EQ(Start(), "");
        // Only a usable level is asked for, whichever of the two files it came from.
        ASSERT_NE(LevelLibrary::Get().GetItem(1), nullptr);

        Files::Write(copy, goodCopy);
        Files::Write(shipped + "/Library_en.bin", damage(goodShipped));
        player->Settings->SetLibVersionCode(0);
        ASSERT_EQ(Start(), "");
        ASSERT_EQ(Version(), "shipped");
        // A damaged shipped file must not have been written over the good copy, which is compared
        // byte by byte.
        ASSERT_EQ(Files::Read(copy), goodCopy);
        Files::Write(shipped + "/Library_en.bin", goodShipped);
    }
    // With both files gone there is nothing left to start from, and only then is an error
    // answered.
    Files::Delete(copy);
    Files::Delete(shipped + "/Library_en.bin");
    EXPECT_EQ(Start(), "local library initialization failed! Please, check libraries in StreamingAssets.");
}

TEST_F(LocalLibraryTest, WithoutRoomForACopyTheGameStartsAllTheSame) {
    Ship("en", "shipped");
    ShipList(R"({"locale":"en","fileName":"url"})");
    // A plain file stands where the folder of the copy should be, so the copy cannot be written.
    Files::Write(folder.Path() + "/Library", "in the way");
    EXPECT_EQ(Start(), "");
    EXPECT_EQ(Version(), "shipped");
    library->SetData(LibrariesData::TryParse(DocumentText(R"({"version":"new"})")), true, "new", LibrarySource::Server,
                     true);
    EXPECT_EQ(Version(), "new");
    EXPECT_TRUE(library->CurrentIsActual());
    // Start() has emptied the log, so this one fault comes from SetData(), which still puts the
    // new library to use.
    EXPECT_EQ(TakeFaults().size(), 1u);
}

TEST_F(LocalLibraryTest, ABrokenDocumentLeavesTheOldOneInPlace) {
    library = std::make_unique<GameLibraryController>();
    EXPECT_EQ(GameLibraryController::GetCurrentVersionForShow(), "");
    EXPECT_EQ(GameLibraryController::GetCurrentVersionForLog(), std::nullopt);
    const auto set = [&](const std::string& libraries, const std::string& url) {
        library->SetData(LibrariesData::TryParse(DocumentText(libraries)), true, url, LibrarySource::Server, true);
    };
    set(std::string(R"({"locale":{"shared":{"sale":"Sale"}},"level":[)") + OK_LEVEL + "]}", "good");
    EXPECT_EQ(GameLibraryController::GetCurrentVersionForShow(), "production");
    // The new document has the same level id and no locale. Had any of it been taken before the
    // check failed, the difficulty or the text below would differ.
    EXPECT_THROW(set(std::string(R"({"level":[)") + BAD_LEVEL + "]}", "bad"), Base::Error);
    EXPECT_EQ(library->CurrentUrl(), "good");
    EXPECT_EQ(LevelLibrary::Get().GetItem(1)->Difficulty(), LevelDifficulty::Medium);
    EXPECT_EQ(LocaleLibrary::Text("shared.sale"), "Sale");

    set(R"({"version":"7","overrideLibrary":"test"})", "newer");
    EXPECT_EQ(GameLibraryController::GetCurrentVersionForShow(), "prod(test)");
    EXPECT_EQ(GameLibraryController::GetCurrentVersionForLog(), "test");
    // The copy now counts as one of this version. Nothing is shipped in this test, so the library
    // can only come from what SetData() saved.
    player->Settings->SetLibVersionCode(Device::GetProgram().versionCode);
    EXPECT_EQ(Start(), "");
    EXPECT_EQ(library->CurrentUrl(), "newer");
    EXPECT_EQ(library->CurrentSource(), LibrarySource::Cache);
}
