/*
 * Times writing a large player's save, once through the store and once as bare conversion to JSON,
 * so the two can be set against each other. Both use the same made-up data, built before the clock
 * starts.
 */
#include "game/player/save/PlayerData.h"
#include "game/player/save/PlayerStore.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"
#include "platform/loop/Loop.h"
#include <benchmark/benchmark.h>
#include <filesystem>

using namespace Quillmont;
using namespace Quillmont::Game;

namespace {

/// Somebody who has played for years.
Save::PlayerData LongPlayed() {
    Save::PlayerData data;
    // A thousand quests and as many pieces of decor, each with its own number; a hundred purchases
    // follow.
    for (int i = 0; i < 1000; ++i) {
        data.quests.completedQuests.push_back({i, Save::QuestData::QuestState::After, "Var_2"});
        data.decorData.decorItems.push_back({"Rooms/Library/Decor/Thing " + std::to_string(i), "Var_2", {"Var_1"}, {}});
    }
    for (int i = 0; i < 100; ++i) data.billing.AddItem({i, "and", i, 4.99, 4.99, "GPA.1234-5678-9012-34567"});
    return data;
}

/// What the main thread pays for one write of the save.
void SavePlayer(benchmark::State& state) {
    const auto folder = std::filesystem::temp_directory_path() / "maple-bench-player";
    Platform::Files::SetDataFolder(folder.string());
    const Save::PlayerData data = LongPlayed();
    state.counters["bytes"] = static_cast<double>(Base::ToJson(data).size());
    for (auto _ : state) {
        // The store is made anew for each write, so its construction is part of the time.
        Save::PlayerStore().SaveData(data);
        state.PauseTiming();
        // Flushing and running a frame are kept off the clock: only what SaveData does before it
        // returns is measured.
        Platform::Preferences::Flush();
        Platform::Loop::RunFrame(0, false);
        state.ResumeTiming();
    }
    std::filesystem::remove_all(folder);
}
BENCHMARK(SavePlayer)->Unit(benchmark::kMicrosecond)->Iterations(200);

void ToJson(benchmark::State& state) {
    const Save::PlayerData data = LongPlayed();
    for (auto _ : state) benchmark::DoNotOptimize(Base::ToJson(data));
}
BENCHMARK(ToJson)->Unit(benchmark::kMicrosecond);

} // namespace
