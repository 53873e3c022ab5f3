#include "base/Log.h"
#include "game/player/Player.h"
#include "game/player/save/PlayerData.h"
#include "platform/files/TemporaryFolder.h"
#include <csignal>
#include <gtest/gtest.h>
#include <random>
#include <sys/mman.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace Quillmont;
using namespace Quillmont::Game;

namespace {

/// Progress as the killed program saw it, in memory that outlives it.
struct Progress {
    std::atomic<int> written; ///< surely on the disk
    std::atomic<int> begun;
};

/// Plays and saves until it is killed.
[[noreturn]] void PlayOn(Progress& progress) {
    Base::Log::SetConsole(false);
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

} // namespace

/// However often the game is killed while it saves, the next start finds a whole save: the last one, or the one whose
/// writing it had begun.
TEST(PlayerKill, TheSaveIsTheLastOrTheOneBefore) {
    Platform::TemporaryFolder folder;
    auto* progress = static_cast<Progress*>(
        mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    std::mt19937 random(1);
    for (int kill = 0; kill < 50; ++kill) {
        const int before = progress->written;
        const pid_t child = fork();
        if (child == 0) PlayOn(*progress);
        while (progress->written < before + 2) std::this_thread::yield();
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 5000));
        ::kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        Platform::Preferences::Reload();
        const auto data = Save::PlayerStore().LoadData();
        ASSERT_TRUE(data) << "a fresh start over an old game";
        ASSERT_GE(data->daysGone, progress->written);
        ASSERT_LE(data->daysGone, progress->begun);
    }
    munmap(progress, sizeof(Progress));
}
