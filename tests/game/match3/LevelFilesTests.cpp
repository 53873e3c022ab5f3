/*
 * Checks where a level file is taken from and what happens when a copy is missing, broken or badly
 * named. The fixture points the shipped and data folders into a temporary one and runs a local
 * server whose answer a test sets through _served. Find runs frames until the factory's callback
 * comes and returns what it brought. Driver time has to pass before a failed download with a
 * substitute is tried again.
 */
#include "core/util/InternetChecker.h"
#include "game/match3/screen/LevelImporterFactory.h"
#include "platform/driver/Driver.h"
#include "platform/files/Files.h"
#include "platform/net/TestServer.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <thread>
#include <unistd.h>

namespace Quillmont::Game::M3 {
namespace {

const std::string FILE_NAME = "level/main/007.json", SUBSTITUTE = "level/main/001.json";

class LevelFiles : public testing::Test {
protected:
    LevelFiles() {
        std::filesystem::remove_all(_folder);
        Files::SetShippedFolder(_folder + "/shipped");
        Files::SetDataFolder(_folder + "/data");
        // Shipped files lie flat, with underscores for the slashes of their names. The cache info
        // gives order 7 the file of level 1, which makes it the substitute for level 7.
        Files::Write(_folder + "/shipped/level_main_001.json", SOUND);
        Files::Write(_folder + "/shipped/LevelsCacheInfo.txt",
                     R"({"levels":[{"level":7,"fileName":"level/main/001.json"}],"eventLevels":[]})");
    }
    ~LevelFiles() override {
        Files::SetShippedFolder(_oldShipped);
        Files::SetDataFolder(_oldData);
        std::filesystem::remove_all(_folder);
    }

    struct Answer {
        LevelImporterFactory::Importer importer;
        std::string error;
        int count = 0;
    };
    Answer Find(const std::string& fileName, int order) {
        Answer answer;
        _factory.CreateImporterFromFileAsync(fileName, order,
                                             [&](LevelImporterFactory::Importer found, std::string error) {
                                                 answer = {found, error, answer.count + 1};
                                             });
        Await([&] { return answer.count > 0; });
        return answer;
    }
    /// The server needs real time.
    void Await(const std::function<bool()>& condition) {
        for (int i = 0; i < 60'000 && !condition(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            _driver.Frame();
        }
    }

    static constexpr float LONG_ENOUGH = 301; ///< for a file that did not come to be asked for again
    static inline const std::string SOUND = Files::Read("content/levels/level/main/001.json");
    // Read before the constructor's body changes the folders, so the destructor can put them back
    // for later tests.
    const std::string _oldShipped = Files::ShippedFolder(), _oldData = Files::DataFolder();
    const std::string _folder =
        (std::filesystem::temp_directory_path() / ("maple-levels-" + std::to_string(::getpid()))).string();
    const std::string _shipped = _folder + "/shipped/level_main_007.json";
    const std::string _stored = _folder + "/data/Levels/" + FILE_NAME;
    std::string _served = "404 Not Found\r\n\r\n";
    // Reads _served at each request, so a test can change the answer midway. Members are destroyed
    // in reverse order, so the server ends before the text it reads.
    TestServer _server{[this](const TestServer::Request&) { return _served; }};
    Driver _driver;
    LevelImporterFactory _factory{[this](const std::string& name) { return _server.Address() + "/" + name; }};
};

/// Shipped copy, downloaded copy, server, shipped level of the same order; whatever is broken is passed over.
TEST_F(LevelFiles, TheFirstSoundCopyIsPlayed) {
    const std::string broken = "{\"half\":", none;
    // The half answer promises 99999 bytes and sends two, as a download cut short would.
    const std::string ok = TestServer::Ok(SOUND), half = "200 OK\r\nContent-Length: 99999\r\n\r\n{}";
    // The preprod number is 1 where a shipped file is played, the substitute included, and 0 for a
    // stored or downloaded copy. In the third row the download replaces the broken stored copy, so
    // the file is sound afterwards.
    const struct {
        std::string shipped, stored, served;
        const char* expected; ///< the file that is played
        int preprod;
        bool isStored; ///< afterwards
    } cases[] = {
        {SOUND, SOUND, none, "level/main/007.json", 1, true},
        {broken, SOUND, none, "level/main/007.json", 0, true},
        {none, broken, ok, "level/main/007.json", 0, true},
        {none, none, ok, "level/main/007.json", 0, true},
        {none, none, TestServer::Ok(broken), "level/main/001.json", 1, false},
        {none, none, half, "level/main/001.json", 1, false},
        {none, broken, "404 Not Found\r\n\r\n", "level/main/001.json", 1, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        Files::Delete(_shipped);
        Files::Delete(_stored);
        if (!c.shipped.empty()) Files::Write(_shipped, c.shipped);
        if (!c.stored.empty()) Files::Write(_stored, c.stored);
        _served = c.served;
        _driver.RunFor(LONG_ENOUGH);
        const Answer answer = Find(FILE_NAME, 7);
        ASSERT_TRUE(answer.importer) << answer.error;
        EXPECT_EQ(answer.importer->GetFileName(), c.expected);
        EXPECT_EQ(answer.importer->GetLevelPreprod(), c.preprod);
        EXPECT_EQ(Files::Exists(_stored) && Files::Read(_stored) == SOUND, c.isStored);
    }
}

/// The page of a level, its goals and the board ask one after another, and each might wait for a long time.
TEST_F(LevelFiles, WhatDidNotComeIsAwaitedOnceInAWhileUnlessNothingTakesItsPlace) {
    const std::string other = "level/main/008.json";
    // Level 7 has a substitute and level 8 has none, as the cache info lists order 7 alone. Once
    // the server has the files, level 8 is asked for again at once, while level 7 keeps its
    // substitute until the wait is over.
    EXPECT_EQ(Find(FILE_NAME, 7).importer->GetFileName(), SUBSTITUTE);
    EXPECT_FALSE(Find(other, 8).importer);
    _served = TestServer::Ok(SOUND);
    EXPECT_EQ(Find(FILE_NAME, 7).importer->GetFileName(), SUBSTITUTE);
    EXPECT_TRUE(Find(other, 8).importer);
    _driver.RunFor(LONG_ENOUGH);
    EXPECT_EQ(Find(FILE_NAME, 7).importer->GetFileName(), FILE_NAME);
}

TEST_F(LevelFiles, NamesCannotLeaveTheirFolder) {
    // The server would answer these names with a sound level, so a refusal can come from the names
    // alone.
    _served = TestServer::Ok(SOUND);
    for (const char* name : {"../../etc/level.json", "/etc/level.json", "level//../../../x.json"}) {
        const Answer answer = Find(name, 99);
        EXPECT_FALSE(answer.importer) << name;
        EXPECT_FALSE(answer.error.empty()) << name;
    }
    // From data/Levels the third name goes into level, back out and up two more folders, which
    // would be the test folder itself.
    EXPECT_FALSE(std::filesystem::exists(_folder + "/x.json"));
}

TEST_F(LevelFiles, MissingLevelsAreFetchedOnce) {
    _served = TestServer::Ok(SOUND);
    Files::Write(_stored, SOUND);
    const std::string levels[] = {SUBSTITUTE, FILE_NAME, "level/main/008.json", "level/main/009.json"};
    _factory.FindLevelsForDownload(levels);
    // The first of the four is shipped and the second stored, which leaves two to fetch.
    EXPECT_EQ(_factory.LevelsForDownloadCount(), 2u);
    int done = 0;
    _factory.UpdateLevels([&] { ++done; });
    // An empty search must not drop the downloads under way: level 9 still has to arrive.
    _factory.FindLevelsForDownload({}); // another look meanwhile
    Await([&] { return done > 0; });
    EXPECT_EQ(done, 1);
    EXPECT_TRUE(Files::Exists(_folder + "/data/Levels/level/main/009.json"));
    _factory.UpdateLevels([&] { ++done; });
    EXPECT_EQ(done, 2) << "with nothing to fetch it answers at once";
}

} // namespace
} // namespace Quillmont::Game::M3
