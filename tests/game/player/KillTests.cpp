#include "base/Log.h"
#include "game/player/Player.h"
#include "game/player/save/PlayerData.h"
#include "platform/files/TemporaryFolder.h"
#include <csignal>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <random>
#include <sys/mman.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace Quillmont;
using namespace Quillmont::Game;

namespace {

constexpr const char* KILLED_IN = "MAPLE_KILLED_IN"; ///< the data folder, for the program that is killed

/// Progress as the killed program saw it, in memory that outlives it.
struct Progress {
    std::atomic<int> written; ///< surely on the disk
    std::atomic<int> begun;
};

Progress& ProgressIn(const std::string& folder) {
    const int file = ::open((folder + "/progress").c_str(), O_RDWR | O_CREAT, 0600);
    void* memory = file >= 0 && ::ftruncate(file, sizeof(Progress)) == 0
                       ? ::mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED, file, 0)
                       : MAP_FAILED;
    ::close(file);
    if (memory == MAP_FAILED) throw std::runtime_error("no memory to share");
    return *static_cast<Progress*>(memory);
}

/// Plays and saves until it is killed.
[[noreturn]] void PlayOn(const std::string& folder) {
    Base::Log::SetConsole(false);
    Platform::Files::SetDataFolder(folder);
    Platform::Preferences::Reload();
    Progress& progress = ProgressIn(folder);
    Player player;
    player.CreateInitProcess()->Execute();
    for (int i = player.GetData().daysGone + 1;; ++i) {
        player.GetData().daysGone = i;
        player.GetData().ref.assign(static_cast<std::size_t>(i % 7) * 3000, 'x');
        progress.begun = i;
        player.ForcedSave();
        if (i % 3 == 0) continue; // that one a worker writes while the next is made
        Platform::Preferences::Flush();
        progress.written = i;
    }
}

/// This program once more, with workers of its own: a copy of the running one would have none.
pid_t StartPlaying(const std::string& folder) {
    ::setenv(KILLED_IN, folder.c_str(), true);
    const pid_t child = ::fork();
    if (child == 0) {
        ::dup2(::open("/dev/null", O_WRONLY), STDOUT_FILENO);
        ::execl("/proc/self/exe", "test_game", "--gtest_filter=PlayerKill.*", nullptr);
        ::_exit(1);
    }
    ::unsetenv(KILLED_IN);
    return child;
}

/// Whether so much was written before too long.
bool WaitFor(const Progress& progress, int written) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (progress.written < written && std::chrono::steady_clock::now() < end) std::this_thread::yield();
    return progress.written >= written;
}

} // namespace

/// However often the game is killed while it saves, the next start finds a whole save: the last one, or the one whose
/// writing it had begun.
TEST(PlayerKill, TheSaveIsTheLastOrTheOneBefore) {
    if (const char* folder = ::getenv(KILLED_IN)) PlayOn(folder);
    Platform::TemporaryFolder folder;
    const Progress& progress = ProgressIn(folder.Path());
    std::mt19937 random(1);
    for (int kill = 0; kill < 50; ++kill) {
        const int before = progress.written;
        const pid_t child = StartPlaying(folder.Path());
        const bool hasPlayed = WaitFor(progress, before + 2);
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 5000));
        ::kill(child, SIGKILL);
        ::waitpid(child, nullptr, 0);
        ASSERT_TRUE(hasPlayed) << "nothing was saved for a minute";
        Platform::Preferences::Reload();
        const auto data = Save::PlayerStore().LoadData();
        ASSERT_TRUE(data) << "a fresh start over an old game";
        ASSERT_GE(data->daysGone, progress.written);
        ASSERT_LE(data->daysGone, progress.begun);
    }
}
