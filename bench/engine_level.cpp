/*
 * Builds the text of one complete level, then times the two steps that make it playable. FullLevel
 * writes the blocks and wraps them in a project object; ImportLevel parses that text into a Level
 * again and again, while LoadRound imports once and times only loading a round and clearing it.
 */
#include "base/Json.h"
#include "base/Log.h"
#include "engine/core/JsonLevelImporter.h"
#include "engine/core/Level.h"
#include "engine/rules/LevelRound.h"
#include <benchmark/benchmark.h>

using namespace Quillmont;

namespace {

template<class Item>
std::string List(int count, Item item) {
    std::string text = "[";
    // The comma goes before each item but the first, so a count of 0 gives "[]" and 3 numbers give
    // "[0,1,2]".
    for (int i = 0; i < count; ++i) text += (i ? "," : "") + item(i);
    return text + "]";
}

/// A page of 11 rows with a tile of the file's own in every cell. Their colours give no match that is ready, but a move
/// that makes one: else the level would be refused.
std::string FullLevel() {
    const auto number = [](int i) { return std::to_string(i); };
    const auto tile = [](int i) {
        // The colour runs from 1 to 5: for tile 16, 16 % 11 is 5, 5 % 5 is 0, and the colour is 1.
        return R"({"p":)" + std::to_string(i) + R"(,"c":)" + std::to_string(i % 11 % 5 + 1) + "}";
    };
    const auto kind = [](int i) { return R"({"m":40,"t":)" + std::to_string(i + 1) + "}"; };
    const auto layout = [](int i) { return R"({"p":)" + std::to_string(i) + R"(,"d":2})"; };
    const struct {
        const char* id;
        int version;
        std::string data;
    } blocks[] = {
        {"board", 3, R"({"rowCount":11,"colCount":9,"cells":)" + List(99, number) + "}"},
        {"progression", 31, R"({"pages":[{"row":0,"col":0}]})"},
        {"turn", 20, R"({"count":25})"},
        {"goal", 81, R"({"goals":[{"dmi":20,"smi":40,"c":20,"si":1}]})"},
        {"simple-tile", 55, R"({"tiles":)" + List(99, tile) + "}"},
        {"generator", 50,
         R"({"colors":[1,2,3,4,5],"tiles":)" + List(5, kind) + R"(,"usuals":{"layouts":)" + List(9, layout) +
             R"(,"props":{"w":[1,1,1,1,1]}}})"},
    };
    Base::Json level = Base::Json::Object(), list = Base::Json::Array();
    for (const auto& [id, version, data] : blocks) {
        Base::Json block = Base::Json::Object();
        block.Set("id", id);
        block.Set("reqVer", version);
        // The data of a block is set as a string that itself holds JSON, not as a nested object.
        block.Set("data", data);
        list.Add(std::move(block));
    }
    level.Set("project", "maple-grove");
    level.Set("buildVer", 84);
    level.Set("buildCoreVer", 3);
    level.Set("blocks", std::move(list));
    return level.Write();
}

void ImportLevel(benchmark::State& state) {
    const std::string text = FullLevel();
    Match3Core::Level level;
    for (auto _ : state) {
        level.Clear();
        level.Import(Match3Core::JsonLevelImporter(text));
    }
}
BENCHMARK(ImportLevel)->Unit(benchmark::kMicrosecond);

void LoadRound(benchmark::State& state) {
    Base::Log::SetConsole(false);
    Match3Core::Level level;
    level.Import(Match3Core::JsonLevelImporter(FullLevel()));
    // A fixed seed is set before the loop, so runs can be compared.
    level.LoadRandomSeed(1);
    Match3::LevelRound round;
    for (auto _ : state) {
        if (round.Load(level) != 0) state.SkipWithError("the level is refused");
        round.Clear();
    }
}
BENCHMARK(LoadRound)->Unit(benchmark::kMicrosecond);

} // namespace
