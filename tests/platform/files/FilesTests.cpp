/*
 * Checks how files and preferences come through trouble: writing that is broken off, a full disk,
 * names that lead outside, damaged content, and a process that ends or is killed while saving.
 * Each test has a temporary folder that is also the data folder. Preferences are remembered in
 * memory: setting one changes only that, Save writes it out, and Reload forgets it, so that the
 * next question reads the file. Several tests need this order to tell what is on the disk from
 * what is merely remembered.
 */
#include "platform/SceneFixture.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"
#include "platform/files/TemporaryFolder.h"
#include <csignal>
#include <sys/resource.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace Quillmont;
using namespace Quillmont::Platform;

class FilesTest : public SceneTest {
protected:
    TemporaryFolder folder;
    // Neither of the two inner folders exists yet, so the first write has to make them.
    std::string file = folder.Path() + "/deep/er/save.txt";
};

TEST_F(FilesTest, WholeFilesComeBackAndLeaveNothingBehind) {
    // The length is given because the zero byte in the middle would otherwise end the text.
    const std::string bytes("one\0two", 7);
    Files::Write(file, bytes);
    Files::Write(file, bytes + bytes);
    EXPECT_EQ(Files::Read(file), bytes + bytes);
    EXPECT_EQ(Files::List(folder.Path() + "/deep/er"), std::vector<std::string>{"save.txt"});
    {
        // The writer goes out of scope with nothing but Write called on it, so its text must
        // vanish and the 2 * 7 = 14 bytes from before must stand.
        FileWriter writer(file);
        writer.Write("half");
    }
    EXPECT_EQ(Files::Size(file), 14u);
    EXPECT_EQ(Files::List(folder.Path() + "/deep/er").size(), 1u);
    Files::Delete(file);
    // Deleting what is already gone is no error.
    Files::Delete(file);
    EXPECT_FALSE(Files::TryRead(file));
    EXPECT_THROW(Files::Read(file), FileError);
}

TEST_F(FilesTest, AFullDiskIsToldApartAndSparesTheOldFile) {
    Files::Write(file, "old");
    // A file may not grow beyond its limit: the nearest thing to a full disk that needs no disk.
    std::signal(SIGXFSZ, SIG_IGN);
    // With the signal ignored, writing beyond the limit fails with an error code; by default the
    // signal would end the process.
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // Only the soft limit drops to 100 bytes. The hard one keeps its value, because an ordinary
    // process could not raise it again and the old limit could not be restored.
    const rlimit tight{100, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &tight);
    EXPECT_THROW(Files::Write(file, std::string(1000, 'x')), FileError);
    // The limit holds for the whole process, so it is lifted before anything else is checked.
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_EQ(Files::Read(file), "old");
    EXPECT_EQ(Files::List(folder.Path() + "/deep/er").size(), 1u);
    EXPECT_TRUE(FileError("write", file, ENOSPC).IsDiskFull());
    EXPECT_FALSE(FileError("write", file, EACCES).IsDiskFull());
    try {
        // On Linux this is a device and not a folder, so the path itself is wrong, and the error
        // must not be taken for a full disk.
        Files::Write("/dev/full/x", "x");
        FAIL();
    } catch (const FileError& error) {
        EXPECT_FALSE(error.IsDiskFull());
    }
}

TEST_F(FilesTest, NamesFromOutsideStayInside) {
    EXPECT_EQ(Files::Inside("/data", "levels/12.json"), "/data/levels/12.json");
    // The names break different rules: empty, absolute, climbing out at once or later, an empty
    // part, a dot as a part, and backslashes.
    for (const char* name : {"", "/etc/passwd", "../x", "a/../../x", "a//b", "a/.", "a\\..\\b"})
        EXPECT_FALSE(Files::Inside("/data", name)) << name;
    EXPECT_FALSE(Files::Inside("/data", std::string_view("a\0b", 3)));

    TemporaryFolder other;
    // The second folder made itself the data folder when it was built. The deletions below are
    // judged by the data folder, so the first one has to be set again.
    Files::SetDataFolder(folder.Path());
    Files::Write(other.Path() + "/precious", "x");
    Files::CreateFolder(folder.Path() + "/cache");
    ASSERT_EQ(::symlink(other.Path().c_str(), (folder.Path() + "/cache/link").c_str()), 0);
    // Refused are a folder outside, the data folder itself, a path that leaves through a link, and
    // the root.
    for (const std::string& path :
         {other.Path(), folder.Path(), folder.Path() + "/cache/link/precious", std::string("/")})
        EXPECT_THROW(Files::DeleteTree(path), FileError) << path;
    // The link is deleted together with its folder, but what it points to must stay.
    Files::DeleteTree(folder.Path() + "/cache");
    EXPECT_TRUE(Files::Exists(other.Path() + "/precious"));
    EXPECT_FALSE(Files::Exists(folder.Path() + "/cache"));
}

TEST_F(FilesTest, PreferencesKeepTextsAndNumbers) {
    Preferences::SetText("name", "Мила \"M\"\n");
    Preferences::SetText("empty", "");
    Preferences::SetInt("count", -7);
    Preferences::SetText("gone", "x");
    Preferences::Delete("gone");
    const auto save = Preferences::Save();
    while (!save->IsDone()) Frames(1);
    EXPECT_EQ(save->Fault(), "");
    // This change lives only in memory, so Reload must drop it and bring back the saved name.
    Preferences::SetText("name", "not saved");
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetText("name"), "Мила \"M\"\n");
    EXPECT_TRUE(Preferences::Has("empty"));
    // An empty text that was stored is an answer; the fallback is for names that are missing.
    EXPECT_EQ(Preferences::GetText("empty", "fallback"), "");
    EXPECT_EQ(Preferences::GetInt("count"), -7);
    EXPECT_EQ(Preferences::GetText("gone", "fallback"), "fallback");
}

/// Whatever has happened to the player's progress, the game must not write over it.
TEST_F(FilesTest, PreferencesThatCannotBeUsedAreKept) {
    const std::string path = Files::DataFolder() + "/preferences.json";
    const auto save = [] {
        Preferences::SetInt("x", 1);
        const auto saving = Preferences::Save();
        while (!saving->IsDone()) Frames(1);
        return saving->Fault();
    };
    // This turns preferences.json itself into a folder, and the failed save and the flush must
    // leave it standing.
    Files::CreateFolder(path + "/no file"); // exists, but cannot be read
    EXPECT_FALSE(Preferences::Has("PlayerData"));
    EXPECT_NE(save(), "");
    Preferences::Flush();
    EXPECT_TRUE(Files::Exists(path + "/no file"));
    EXPECT_EQ(TakeFaults().size(), 2u);
    Files::DeleteTree(path);

    int number = 0;
    for (const char* damaged : {"{\"PlayerData\":\"half of i", "[]", "5"}) {
        // Reload does not read yet, so the text written after it is what the next question finds.
        // The first text is broken JSON, the other two are valid but no object. The save then
        // succeeds because the damaged file moves aside, as .damaged, .damaged2 and .damaged3, and
        // none replaces an earlier one.
        Preferences::Reload();
        Files::Write(path, damaged);
        EXPECT_FALSE(Preferences::Has("PlayerData"));
        EXPECT_EQ(TakeFaults().size(), 1u);
        EXPECT_EQ(save(), "");
        EXPECT_EQ(Files::Read(path + ".damaged" + (++number == 1 ? "" : std::to_string(number))), damaged);
    }
}

TEST_F(FilesTest, TheLastSaveIsWrittenBeforeTheProgramEnds) {
    testing::FLAGS_gtest_death_test_style = "threadsafe"; // the program starts anew, with workers of its own
    ::setenv("LAST_SAVE", folder.Path().c_str(), false);
    const auto playAndQuit = [] {
        // The program started anew builds a fixture with another folder. The variable is set above
        // without overwriting, so the child keeps its parent's path and saves where the parent
        // will look.
        Files::SetDataFolder(::getenv("LAST_SAVE"));
        Preferences::Reload();
        for (int i = 1; i <= 50; ++i) {
            Preferences::SetInt("number", i);
            Preferences::SetText("save", std::string(100'000, 'x'));
            // Nobody waits for these saves, so the end of the program has to see to it that the
            // fiftieth reaches the disk.
            Preferences::Save();
        }
        std::exit(0);
    };
    EXPECT_EXIT(playAndQuit(), testing::ExitedWithCode(0), "");
    EXPECT_EQ(Preferences::GetInt("number"), 50);
    ::unsetenv("LAST_SAVE");
}

/// A process that saves without a pause is killed at random moments; what it leaves is always one whole save.
TEST_F(FilesTest, ASaveKilledAtAnyMomentIsTheOldOrTheNewOne) {
    int last = 0;
    for (int round = 0; round < 60; ++round) {
        const pid_t child = ::fork();
        // The loop below has no end, so the child never gets to the destructors, which would
        // remove the folder under the parent's eyes.
        if (child == 0) {
            Preferences::Reload();
            // Counting goes on from the number on the disk, which is why the parent may demand
            // that it never falls from round to round.
            for (int i = Preferences::GetInt("number") + 1;; ++i) {
                Preferences::SetInt("number", i);
                // Length and letter follow from the number, so the parent can work out the whole
                // text: save 27 is 20027 times 'b'. A number and a text from different saves would
                // not match.
                Preferences::SetText("save", std::string(static_cast<std::size_t>(20'000 + i % 50'000), 'a' + i % 26));
                Preferences::Save();
                Preferences::Flush();
            }
        }
        // The delay runs from 2000 to 10999 microseconds; round 10 gives 9770 % 9000 = 770 and so
        // 2770.
        std::this_thread::sleep_for(std::chrono::microseconds(2000 + round * 977 % 9000));
        // On a busy machine the first save may take longer than that.
        for (int wait = 0; round == 0 && wait < 10'000 && Preferences::GetInt("number") == 0; ++wait) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Preferences::Reload();
        }
        ::kill(child, SIGKILL);
        ::waitpid(child, nullptr, 0);
        Preferences::Reload();
        const int number = Preferences::GetInt("number");
        EXPECT_GE(number, last);
        if (number > 0) {
            const std::string expected(static_cast<std::size_t>(20'000 + number % 50'000), 'a' + number % 26);
            EXPECT_TRUE(Preferences::GetText("save") == expected) << "torn at save " << number;
        }
        last = number;
    }
    EXPECT_GT(last, 0) << "nobody was in time to save";
    EXPECT_LE(Files::List(folder.Path()).size(), 3u) << "the save, the one before it, and one that was begun";
}
