#pragma once
#include "base/Log.h"
#include "base/Text.h"
#include "engine/core/JsonLevelImporter.h"
#include "engine/core/Level.h"
#include "engine/core/ReplayText.h"
#include "engine/rules/LevelRound.h"
#include <functional>
#include <gtest/gtest.h>

/// What tests of rounds have in common: a small level from a picture of its board, and mechs of the test's own.
namespace Quillmont::Match3::Testing {

/// Rows of '.' for cells in play and '#' for others. Blocks take the place of the usual ones.
struct TestLevel {
    std::vector<std::string> rows = {"...", "...", "..."};
    std::vector<GridRect> pages = {{0, 0, 11, 9}};
    std::vector<std::string> blocks = {};
    int seed = 1;
    /// Whether the board is full and generators in the top row keep it so, or empty for the test to put its own tiles.
    bool hasTiles = false;
    /// None at all for files that keep them in the blocks of the elements.
    std::string goals = R"({"dmi":20,"smi":40,"c":20,"si":1,"a":0})";
    /// What the game sets before it plays the level.
    std::function<void(Level&)> prepare = [](Level&) {};

    std::unique_ptr<Level> Make() const {
        M3Exception::ResetFirstError();
        auto level = std::make_unique<Level>();
        level->Import(JsonLevelImporter(Text()));
        level->LoadRandomSeed(seed);
        prepare(*level);
        return level;
    }

    std::string Text() const {
        std::vector<std::string> cells, pageTexts, all = blocks;
        const std::size_t colCount = rows.front().size();
        for (std::size_t i = 0; i < rows.size() * colCount; ++i)
            if (rows[i / colCount][i % colCount] != '#') cells.push_back(Base::ToText(i));
        for (const GridRect& page : pages)
            pageTexts.push_back(Base::Format("{{\"row\":{0},\"col\":{1}}}", page.row, page.col));
        const auto add = [&all](std::string_view id, int version, const std::string& data) {
            const std::string start = Base::Format("{{\"id\":\"{0}\"", id);
            if (std::ranges::none_of(all, [&](const std::string& block) { return block.starts_with(start); }))
                all.push_back(Block(id, version, data));
        };
        add("board", 3,
            Base::Format("{{\"rowCount\":{0},\"colCount\":{1},\"cells\":[{2}]}}", rows.size(), colCount,
                         Base::Join(cells, ",")));
        if (!hasTiles) add("simple-tile", 55, Base::Format("{{\"noTiles\":[{0}]}}", Base::Join(cells, ",")));
        add("progression", 31,
            Base::Format("{{\"pages\":[{0}],\"single\":{1}}}", Base::Join(pageTexts, ","), pages.size() == 1 ? 1 : 0));
        add("turn", 20, R"({"count":25})");
        add("generator", 50, GeneratorData(hasTiles ? colCount : 0));
        if (!goals.empty()) add("goal", 81, R"({"goals":[)" + goals + "]}");
        return R"({"project":"maple-grove","buildVer":84,"buildMinorVer":10,"buildCoreVer":3,"blocks":[)" +
               Base::Join(all, ",") + "]}";
    }

    static std::string Block(std::string_view id, int version, const std::string& data) {
        return Base::Format("{{\"id\":\"{0}\",\"reqVer\":{1},\"data\":\"{2}\"}}", id, version,
                            Base::Replace(data, "\"", "\\\""));
    }

private:
    static std::string GeneratorData(std::size_t generatorCount) {
        std::vector<std::string> layouts;
        for (std::size_t i = 0; i < generatorCount; ++i) layouts.push_back(Base::Format("{{\"p\":{0},\"d\":2}}", i));
        return Base::Format(R"({{"colors":[1,2,3,4],"tiles":[{{"m":40,"t":1}},{{"m":40,"t":2}},{{"m":40,"t":3}},)"
                            R"({{"m":40,"t":4}}],"usuals":{{"layouts":[{0}],"props":{{"w":[1,1,1,1]}}}}}})",
                            Base::Join(layouts, ","));
    }
};

/// For boards that start empty: there is nothing to paint, and never a need to shuffle.
struct IdlePainterMech final : BaseMech, IPainterMech {
    static constexpr int ID = MechId::PAINTER;
    bool CheckHasUnrelatedTurns(const CellSet&) const override { return true; }
};

/// The registry with mechs of the test in the rows of their ids; rounds have them whatever the level says.
template<class... TestMech>
std::vector<MechDescriptor> RegistryWith() {
    std::vector<MechDescriptor> registry(Mechs().begin(), Mechs().end());
    for (MechDescriptor& row : registry) {
        [[maybe_unused]] const auto put = [&row]<class Mech>(std::type_identity<Mech>) {
            if (row.id != Mech::ID) return;
            row.mech = &MechKindOf<Mech>;
            row.inLevelIncludingPolicy = EInLevelIncludingPolicy::Always;
        };
        if (row.id == MechId::PAINTER) row.mech = &MechKindOf<IdlePainterMech>;
        (put(std::type_identity<TestMech>()), ...);
    }
    return registry;
}

/// A round of a test level, loaded and started.
class TestRound {
public:
    explicit TestRound(const TestLevel& level = {}, std::vector<MechDescriptor> registry = RegistryWith<>())
        : _registry(std::move(registry)), _level(level.Make()), round(_registry) {
        if (level.hasTiles) Row(MechId::PAINTER).mech = FindMechById(MechId::PAINTER)->mech;
        Base::Log::SetConsole(false);
        EXPECT_EQ(round.Load(*_level), LevelLoadingResultCode::OK);
    }

private:
    MechDescriptor& Row(int mechId) { return *std::ranges::find(_registry, mechId, &MechDescriptor::id); }
    std::vector<MechDescriptor> _registry;
    std::unique_ptr<Level> _level;

public:
    LevelRound round;
    MechApi& api = round.Api();

    BoardCell& Cell(int row, int col) { return *api.GetBoardCell({row, col}); }
    /// A simple tile, resting in the cell.
    Tile& Put(int row, int col, int colorId = 1) {
        Tile& tile = api.SimpleTileMech().CreateTile(true, colorId);
        api.AddTileOnBoard(tile);
        api.FixTileInCell(tile, Cell(row, col));
        return tile;
    }
    /// From now on nothing falls.
    void HoldTiles() {
        for (BoardCell& cell : api.BoardCells()) api.AddTileMovingLockToCell(cell);
    }
    /// Goes on until the board has come to rest. Nobody goes on after the last turn.
    void Settle() {
        for (int i = 0; i < 60000 && !round.AreAllMechIsStable(); ++i) {
            round.Update(1);
            round.TryTriggerInputAction({.id = InputActionId::CONTINUE_MAGIC_TIME});
            round.TryTriggerInputAction({.id = InputActionId::ANSWER_PROLONG});
        }
        EXPECT_TRUE(round.AreAllMechIsStable());
    }
};

} // namespace Quillmont::Match3::Testing
