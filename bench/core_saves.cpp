/*
 * Times handing an encrypted record to the preferences storage. The data folder is set before the
 * storage is made, and only the call to save is on the clock.
 */
#include "core/storage/Aes.h"
#include "core/storage/PlayerPrefsStorage.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"
#include "platform/loop/Loop.h"
#include <benchmark/benchmark.h>
#include <filesystem>

using namespace Quillmont;
using namespace Quillmont::Core;

namespace {

/// What the main thread pays for an encrypted save of the player's whole record, in thousands of bytes.
void SaveSecure(benchmark::State& state) {
    const auto folder = std::filesystem::temp_directory_path() / "maple-bench-saves";
    Platform::Files::SetDataFolder(folder.string());
    PlayerPrefsStorage storage(std::make_unique<Aes>(Aes::AesConfig{std::string(32, 'A'), "saltsalt", 4}));
    const std::string record(static_cast<std::size_t>(state.range(0)) * 1000, 'x');
    for (auto _ : state) {
        storage.SaveSecure("PlayerData", record);
        state.PauseTiming();
        // The flush and the frame stay within the pause, so each save begins after the work of the
        // one before was pushed on.
        Platform::Preferences::Flush();
        Platform::Loop::RunFrame(0, false);
        state.ResumeTiming();
    }
    std::filesystem::remove_all(folder);
}
BENCHMARK(SaveSecure)->Arg(50)->Arg(300)->Unit(benchmark::kMicrosecond)->Iterations(200);

} // namespace
