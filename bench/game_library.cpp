/*
 * Measures the game's library document at several sizes: parsing and loading it, finding a level
 * by id, and finding a text. MakeDocument pads a parsed base document with invented entries and
 * writes it back as JSON, which the benchmarks parse again. They share the one LibraryList
 * instance, so each clears what it loaded before it ends.
 */
#include "game/player/LibraryDocuments.h"
#include <benchmark/benchmark.h>

using namespace Quillmont;
using namespace Quillmont::Game;

namespace {

/// As much of everything as a game has after years, in thousands of bytes.
std::string MakeDocument(std::size_t size) {
    // The parsed result owns the document and the reference only points into it, so both have to
    // live until the text is written.
    const auto made = LibrariesData::TryParse(DocumentText());
    LibrariesData& document = *made;
    for (const std::string& place : LocaleLibData::Places()) document.locale->Set(place, "Some words of the game");
    // The id is the length of the list after the item is added, so a list that was empty gives 1,
    // 2, 3. Use the returned reference before adding to the same list again, since growth may move
    // the items.
    const auto add = [](auto& list) -> auto& {
        auto& item = list->emplace_back();
        item.id = static_cast<int>(list->size());
        return item;
    };
    TargetingRules rules(1);
    rules[0].data.emplace().level = {10, 200};
    DropData coins;
    coins.id = 1;
    coins.data.currency.push_back({1, 50});
    // A pass is reckoned at 10,200 bytes. A size of 1 makes one pass; 1,000 makes 99, which add
    // 297 levels. The size is thus only aimed at, and Load reports the real one.
    for (std::size_t written = 0; written < size * 1000; written += 10'200) {
        for (int i = 0; i < 3; ++i) {
            LevelLibItem& level = add(document.level);
            level.order = level.id;
            level.file = "levels/level_" + std::to_string(level.id) + ".json";
            level.hardness = ELevelHardness::Medium;
            level.drop = {coins};
            level.recommendedSeeds = {11, 12, 13, 14, 15, 16, 17, 18};
            level.complexity.resize(1);
            level.complexity[0].targeting = rules;
            level.complexity[0].colors.resize(5);
        }
        for (int i = 0; i < 2; ++i) {
            DialogLibItem& dialog = add(document.dialog);
            dialog.phrases.assign(
                8, {{"What a lovely room this could be, if only somebody took care of it!"}, 2, "happy"});
        }
        for (int i = 0; i < 4; ++i) {
            Core::BundleLibItem& bundle = add(document.bundle);
            bundle.title = "decor-thing-" + std::to_string(bundle.id);
            bundle.file.binary = "bundles/decor-thing-" + std::to_string(bundle.id) + ".bundle";
            bundle.file.dependencies = {"common", "home"};
            // The copies are taken after the file's name and dependencies are filled in; earlier,
            // they would be empty.
            bundle.variant.assign(2, bundle.file);
        }
        add(document.decor).scenePath = "Rooms/Garden_1/Decor/Thing" + std::to_string(written);
        for (int i = 0; i < 3; ++i) add(document.decorSkins).systemId = "Var_" + std::to_string(i);
        BankLibItem& pack = add(document.bank);
        pack.targeting = rules;
        pack.drop.assign(6, coins);
    }
    return Base::ToJson(document);
}

/// As the device does it with its copy.
void Load(benchmark::State& state) {
    const std::string text = MakeDocument(static_cast<std::size_t>(state.range(0)));
    for (auto _ : state) {
        const auto document = LibrariesData::TryParse(text);
        // Parsing, loading and clearing are all timed, and the document goes at the end of each
        // iteration, after the list was cleared.
        LibraryList::Instance().LoadData(*document);
        LibraryList::Instance().ClearData();
    }
    state.counters["MB"] = static_cast<double>(text.size()) / 1e6;
}
BENCHMARK(Load)->Arg(1'000)->Arg(10'000)->Unit(benchmark::kMillisecond);

void GetItem(benchmark::State& state) {
    const auto document = LibrariesData::TryParse(MakeDocument(static_cast<std::size_t>(state.range(0))));
    LibraryList::Instance().LoadData(*document);
    int id = 0;
    // The ids go round from 1 to 200: after 199 comes 200, and 200 % 200 + 1 is 1 again.
    // DoNotOptimize keeps the compiler from dropping a lookup whose result nobody uses.
    for (auto _ : state) benchmark::DoNotOptimize(LevelLibrary::Get().GetItem(id = id % 200 + 1));
    LibraryList::Instance().ClearData();
}
BENCHMARK(GetItem)->Arg(1'000)->Arg(10'000);

void FindText(benchmark::State& state) {
    const auto document = LibrariesData::TryParse(MakeDocument(1));
    LibraryList::Instance().LoadData(*document);
    for (auto _ : state) benchmark::DoNotOptimize(LocaleLibrary::Text("windows.gachaTimeEnd.title").data());
    LibraryList::Instance().ClearData();
}
BENCHMARK(FindText);

} // namespace
