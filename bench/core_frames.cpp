/*
 * Times two hot paths of the core: dispatching to registered handlers, and running a process
 * filled with actions that finish at once. The first also reports the allocations made during the
 * timed loop. The second builds, fills and runs a new process in each iteration.
 */
#include "core/process/SerialProcess.h"
#include "core/scheduler/HandlingBlock.h"
#include "platform/AllocationCount.h"
#include <benchmark/benchmark.h>

using namespace Quillmont::Core;

namespace {

struct Handler final : BlockMember<Handler> {
    int calls = 0;
};

/// One pass over the handlers of a frame; it must not allocate.
void PassOverHandlers(benchmark::State& state) {
    std::vector<Handler> handlers(static_cast<std::size_t>(state.range(0)));
    HandlingBlock<Handler> block;
    for (Handler& handler : handlers) block.AddHandler(handler);
    // This untimed pass comes before the counter is read, so what only a first dispatch allocates
    // is left out.
    block.Dispatch("bench", [](Handler& handler) { ++handler.calls; });
    const std::size_t before = AllocationCount();
    for (auto _ : state) block.Dispatch("bench", [](Handler& handler) { ++handler.calls; });
    state.counters["allocations"] = static_cast<double>(AllocationCount() - before);
}
BENCHMARK(PassOverHandlers)->Arg(1000);

void RunInstantItems(benchmark::State& state) {
    for (auto _ : state) {
        const auto serial = std::make_shared<SerialProcess>();
        for (int i = 0; i < state.range(0); ++i) serial->AddSyncAction([] {});
        serial->Execute();
    }
}
BENCHMARK(RunInstantItems)->Arg(100'000)->Unit(benchmark::kMillisecond);

} // namespace
