/*
 * Rewrites level files so that they open with a tutorial step about one element. LevelFile holds
 * the file's JSON, drops an old lesson when it is made, and gives changed copies of itself.
 * LessonSearch plays the level to rest once to find the element and the moves that could be laid
 * out beside it. It then plays a changed copy of the level for each candidate, in parallel, and
 * takes the one with the highest value. Run writes that copy back to the same path.
 */
#include "Parallel.h"
#include "base/Json.h"
#include "base/Text.h"
#include "engine/mechs/flow/GoalMech.h"
#include "engine/mechs/flow/TutorialMech.h"
#include "engine/rules/MechRegistry.h"
#include "m3/Command.h"
#include "m3/LevelDraft.h"
#include "m3/PlayedLevel.h"
#include "m3/RoundPlayer.h"
#include <fstream>
#include <iostream>

namespace Quillmont::M3Tool {

using namespace Match3;
using Base::Json;

namespace {

// Each candidate is played with the seeds 1 to 3 and judged by the worst of them, so one lucky
// fall of tiles does not decide.
constexpr int SEEDS = 3;

/// A move that is ready from the start: the tile at `from` goes to `to` and completes a row. A boost tile is only
/// tapped.
struct Opening {
    GridCell from, to;
    std::vector<GridCell> row; ///< the tiles that wait
    bool IsTap() const { return from == to; }
};

/// A level as its file has it, whose blocks are changed one by one.
class LevelFile {
public:
    explicit LevelFile(const std::string& path) : _json(Json::Parse(ReadFile(path))) {
        _colCount = static_cast<int>(Block("board")["colCount"].AsInt());
        // Done at once, so that a second run of the command on a file replaces the lesson and does
        // not pile up steps.
        ForgetLesson();
    }

    // A block's data is JSON text inside a JSON string, so this parses a fresh copy; changes to it
    // reach the file only through SetBlock. A missing block gives an empty object.
    Json Block(std::string_view id) const {
        for (const Json& block : _json["blocks"].Items())
            if (block["id"].AsText() == id) return Json::Parse(block["data"].AsText());
        return Json::Object();
    }
    bool HasBlock(std::string_view id) const {
        return std::ranges::any_of(_json["blocks"].Items(), [id](const Json& b) { return b["id"].AsText() == id; });
    }
    // Works on a copy and leaves this level as it is, so the parallel trials can all start from
    // the same one. A tap lays out no tiles, because its boost tile is there already.
    LevelFile With(const Opening& opening, const std::vector<GridCell>& lit) const {
        LevelFile file = *this;
        if (!opening.IsTap()) file.FixTiles(opening);
        Json step = Json::Object(), steps = Json::Array();
        // A tap writes its single cell under "dtcm"; a swap writes from and then to under "scm".
        step.Set(opening.IsTap() ? "dtcm" : "scm",
                 Cells(opening.IsTap() ? std::vector{opening.from} : std::vector{opening.from, opening.to}));
        step.Set("hcm", Cells(lit));
        step.Set("h", 1);
        steps.Add(std::move(step));
        file.SetBlock("tutorial", 80, Object({{"steps", steps}}));
        return file;
    }
    std::string Write() const { return _json.Write(); }
    std::string WritePretty() const { return _json.WritePretty(); }

private:
    // Cells are numbered row by row: with 9 columns, row 2 and column 3 give 21.
    int IndexOf(GridCell cell) const { return cell.row * _colCount + cell.col; }
    Json Cells(const std::vector<GridCell>& cells) const {
        Json list = Json::Array();
        for (const GridCell cell : cells) list.Add(IndexOf(cell));
        return list;
    }
    // A block that exists keeps its reqVer and gets new data only; the version is used just for a
    // block that is added.
    void SetBlock(std::string_view id, int version, const Json& data) {
        // Set hands back the stored list as a reference that can be changed, so the loop edits the
        // blocks in place.
        Json& blocks = _json.Set("blocks", _json["blocks"]);
        for (Json& block : blocks.Items())
            if (block["id"].AsText() == id) {
                block.Set("data", data.Write());
                return;
            }
        blocks.Add(Object({{"id", std::string(id)}, {"reqVer", version}, {"data", data.Write()}}));
    }
    void RemoveTiles(const std::vector<int>& cells) {
        if (!HasBlock("simple-tile")) return;
        Json data = Block("simple-tile"), left = Json::Array();
        for (const Json& tile : data["tiles"].Items())
            if (std::ranges::find(cells, static_cast<int>(tile["p"].AsInt())) == cells.end()) left.Add(tile);
        data.Set("tiles", std::move(left));
        SetBlock("simple-tile", 55, data);
    }
    /// With the tiles that were laid out for it.
    void ForgetLesson() {
        std::vector<int> cells;
        const Json lesson = Block("tutorial");
        for (const Json& step : lesson["steps"].Items())
            for (const char* marks : {"scm", "hcm"})
                for (const Json& cell : step[marks].Items()) cells.push_back(static_cast<int>(cell.AsInt()));
        // Comes before the copying of the blocks below, so that the copied list holds the
        // simple-tile block with these tiles gone.
        RemoveTiles(cells);
        Json blocks = Json::Array();
        for (const Json& block : _json["blocks"].Items())
            if (block["id"].AsText() != "tutorial") blocks.Add(block);
        _json.Set("blocks", std::move(blocks));
    }
    void FixTiles(const Opening& opening) {
        std::vector<int> cells = {IndexOf(opening.from), IndexOf(opening.to)};
        for (const GridCell cell : opening.row) cells.push_back(IndexOf(cell));
        // Tiles that the file already has in these cells go first; otherwise a cell would be
        // listed twice.
        RemoveTiles(cells);
        const Json generator = Block("generator");
        Json data = HasBlock("simple-tile") ? Block("simple-tile") : Json::Object();
        Json tiles = data.Has("tiles") ? data["tiles"] : Json::Array();
        // Index 1 is the cell `to`, and it alone gets the second generator colour; `from` and the
        // waiting row get the first. Nothing matches before the move, and the swap brings the
        // third tile of the first colour into the gap. The order in which cells was filled must
        // therefore stay.
        for (std::size_t i = 0; i < cells.size(); ++i)
            tiles.Add(Object({{"p", cells[i]}, {"c", generator["colors"][i == 1 ? 1 : 0]}}));
        data.Set("tiles", std::move(tiles));
        SetBlock("simple-tile", 55, data);
    }

    Json _json;
    int _colCount = 0;
};

/// Finds the opening that shows an element best.
class LessonSearch {
public:
    // The round in _first is made from the text of _level, because the parameter has been moved
    // from by then. So _level has to be declared before _first.
    LessonSearch(LevelFile level, int mechId, bool isTap)
        : _level(std::move(level)), _mechId(mechId), _isTap(isTap), _first(_level.Write(), 1, nullptr) {
        // The search below reads the tiles that lie on the board, so the round must have come to
        // rest first.
        RoundPlayer(_first.round, 1).RunToRest();
        const GridRect area = Api().BoardArea();
        _middle = {area.rowCount / 2, area.colCount / 2};
        FindElements();
    }

    LevelFile Run() {
        const std::vector<Opening> openings = AllOpenings();
        // Sized before the trials start, so that each one writes to its own slot and needs no
        // lock.
        std::vector<double> values(openings.size());
        Parallel(openings.size(), [&](std::size_t i) { values[i] = ValueOf(openings[i]); });
        const auto best = std::ranges::max_element(values);
        // A value of 0 stands for a move that fails or touches nothing. With no candidate above
        // that, the level gets no lesson. Among equal values max_element gives the first.
        if (best == values.end() || *best <= 0) throw Base::Error("no move shows it");
        const Opening& chosen = openings[static_cast<std::size_t>(best - values.begin())];
        return _level.With(chosen, LitBy(chosen));
    }

private:
    MechApi& Api() { return _first.round.Api(); }

    void FindElements() {
        for (const BoardCell* cell : EnabledCells()) {
            const bool hasTile = cell->fixedTile && cell->fixedTile->ParentMechId() == _mechId;
            if (hasTile) _elements.emplace_back(cell->Pos());
        }
        // The block is searched only when no tile on the board belongs to the element.
        if (_elements.empty()) FindAreas("", _level.Block(MechName(_mechId)));
    }
    /// Elements that are no tiles stand in their block, by the first of their cells.
    void FindAreas(std::string_view key, const Json& json) {
        constexpr std::string_view OTHER_NUMBERS[] = {"clrs", "ic", "od"}; // colours and directions
        if (json.IsNumber()) return AddArea(json, 1, 1);
        for (const char* place : {"p", "p1", "pos"})
            if (json.Has(place)) return AddArea(json[place], SideOf(json["h"]), SideOf(json["w"]));
        for (const auto& [name, member] : json.Members())
            if (!member.IsNumber()) FindAreas(name, member);
        if (std::ranges::find(OTHER_NUMBERS, key) == std::end(OTHER_NUMBERS))
            for (const Json& item : json.Items()) FindAreas(key, item);
    }
    void AddArea(const Json& place, int rows, int cols) {
        const GridRect board = Api().BoardArea();
        const int index = static_cast<int>(place.AsInt());
        // A number past the last cell cannot be a place and is dropped.
        if (index < board.CellCount())
            _elements.emplace_back(index / board.colCount, index % board.colCount, rows, cols);
    }
    /// Some are two cells wide and high, and their block does not say so.
    int SideOf(const Json& length) const {
        constexpr std::string_view SQUARES[] = {"donut-box", "ice-cream", "safe", "tv"};
        if (length.IsNumber()) return static_cast<int>(length.AsInt());
        return std::ranges::find(SQUARES, MechName(_mechId)) == std::end(SQUARES) ? 1 : 2;
    }
    std::vector<const BoardCell*> EnabledCells() {
        std::vector<const BoardCell*> cells;
        for (const BoardCell& cell : Api().UnhiddenCells()) cells.push_back(&cell);
        return cells;
    }

    // The lesson may replace only such a tile: a simple one without locks in a cell that is not
    // hidden. AddRows also asks about cells beyond the edge, hence the test for null.
    bool IsPlain(GridCell pos) {
        const BoardCell* cell = Api().GetBoardCell(pos);
        const Tile* tile = cell && cell->IsUnhidden() ? cell->fixedTile : nullptr;
        return tile && tile->IsSimpleTile() && tile->colorLockCount == 0 && tile->movingLockCount == 0;
    }
    std::vector<Opening> AllOpenings() {
        std::vector<Opening> openings;
        for (const BoardCell* cell : EnabledCells()) {
            // from, to and the row are all the same cell here, so Touches and LitBy work for a tap
            // as they do for a swap.
            if (_isTap && cell->fixedTile && cell->fixedTile->BoostMech())
                openings.push_back({cell->Pos(), cell->Pos(), {cell->Pos()}});
            if (!_isTap)
                for (const bool isUpright : {false, true}) AddRows(openings, cell->Pos(), isUpright);
        }
        return openings;
    }
    /// The missing tile of a row of three comes from one of the sides.
    void AddRows(std::vector<Opening>& openings, GridCell first, bool isUpright) {
        std::array<GridCell, 3> row;
        // The bool counts as 0 or 1, so i is added to the row or to the column. From {2, 3} a
        // lying row is {2, 3}, {2, 4}, {2, 5}.
        for (int i = 0; i < 3; ++i)
            row[static_cast<std::size_t>(i)] = {first.row + i * isUpright, first.col + i * !isUpright};
        if (!std::ranges::all_of(row, [this](GridCell cell) { return IsPlain(cell); })) return;
        // Each of the three cells can be the gap, filled from either side across the row, which
        // makes up to six openings. For the lying row above and gap 1, `to` is {2, 4} and `from`
        // is {1, 4} or {3, 4}.
        for (std::size_t gap = 0; gap < 3; ++gap)
            for (const int side : {-1, 1}) {
                const GridCell from = {row[gap].row + side * !isUpright, row[gap].col + side * isUpright};
                if (!IsPlain(from)) continue;
                Opening& opening = openings.emplace_back(Opening{from, row[gap], {}});
                for (std::size_t i = 0; i < 3; ++i)
                    if (i != gap) opening.row.push_back(row[i]);
            }
    }

    // Looks at the completed row only; `from` does not count, because the tile that ends up there
    // is no part of the match. For an element in rows 2 to 3 and columns 2 to 3, the cell {2, 4}
    // touches it through {2, 3}.
    static bool Touches(const Opening& opening, const GridRect& element) {
        const auto isBeside = [&element](GridCell cell) {
            const GridCell near = element.GetNearestInnerCell(cell);
            return near == cell || near.IsAdjTo(cell);
        };
        return isBeside(opening.to) || std::ranges::any_of(opening.row, isBeside);
    }
    int Touched(const Opening& opening) const {
        return static_cast<int>(
            std::ranges::count_if(_elements, [&](const GridRect& element) { return Touches(opening, element); }));
    }
    /// The row, and all of what it touches.
    std::vector<GridCell> LitBy(const Opening& opening) const {
        std::vector<GridCell> lit = opening.row;
        for (const GridRect& element : _elements)
            if (Touches(opening, element))
                for (const GridCell cell : element.Cells())
                    if (cell != opening.from && cell != opening.to && std::ranges::find(lit, cell) == lit.end())
                        lit.push_back(cell);
        return lit;
    }

    /// How far the move brings the element's goal, whatever else falls; then how much of it lies beside the move, and
    /// how near that is to the middle.
    double ValueOf(const Opening& opening) const {
        // A boost tile can reach elements that are not beside it, so a tap goes on to the trial
        // even when it touches none.
        if (Touched(opening) == 0 && !_isTap) return 0;
        const std::string text = _level.With(opening, LitBy(opening)).Write();
        int least = std::numeric_limits<int>::max();
        for (int seed = 1; seed <= SEEDS; ++seed) {
            const auto progress = Play(text, seed);
            // One seed in which the move fails is enough to rule the opening out.
            if (!progress) return 0;
            least = std::min(least, *progress);
        }
        const double away = std::abs(opening.to.row - _middle.row) + std::abs(opening.to.col - _middle.col);
        // Progress weighs most: capped at 3, it counts in steps of 1000, while touching adds 40 at
        // the most and nearness 9. With a progress of 2, 3 elements touched and 2 cells away from
        // the middle the value is 2000 + 30 + 9 - 0.5 = 2038.5.
        return 1000.0 * std::min(least, 3) + 10 * std::min(Touched(opening), 4) + 9 - away / 4;
    }
    /// None when the move is not possible.
    std::optional<int> Play(const std::string& text, int seed) const {
        try {
            PlayedLevel played(text, seed, nullptr);
            RoundPlayer player(played.round, static_cast<std::uint64_t>(seed));
            player.RunToRest();
            const auto* lesson = played.round.FindMech<TutorialMech>();
            // Checked at rest and before the move, as the trial has a meaning only while the
            // lesson waits for the player.
            if (!lesson || !lesson->IsReadyForInteraction()) return {};
            const int before = Progress(played.round);
            player.TryMakeMove();
            player.RunToRest();
            // Whether the move was made is read from the count, which is why the result of
            // TryMakeMove is not used.
            if (player.MoveCount() != 1) return {};
            return Progress(played.round) - before;
        } catch (const Base::Error&) {
            return {};
        }
    }
    // Sums up the goals that the element provides. A level without such a goal gives 0 before and
    // after, and then only touching and nearness decide.
    int Progress(LevelRound& round) const {
        int count = 0;
        for (const Goal* goal : round.FindMech<GoalMech>()->RoundGoals())
            if (goal->ProviderMechId() == _mechId) count += goal->progress.CurrentCount();
        return count;
    }

    LevelFile _level;
    int _mechId;
    bool _isTap;
    PlayedLevel _first;
    std::vector<GridRect> _elements; ///< by the cells that they cover
    GridCell _middle;
};

// Tries the ids from 1 to 199 and compares their names.
int FindMech(std::string_view name) {
    constexpr int LAST = 200;
    for (int id = 1; id < LAST; ++id)
        if (MechName(id) == name) return id;
    throw UsageError("there is no " + std::string(name));
}

int Run(Arguments& arguments) {
    const auto about = arguments.TakeOption("--about");
    if (!about) throw UsageError("--about ELEMENT is missing");
    // Looked up before the files, so that a wrong name ends the command with nothing written.
    // TakeLevelFiles has to come last, since it takes the remaining words as paths.
    const int mechId = FindMech(*about);
    const bool isTap = arguments.TakeFlag("--tap");
    for (const std::string& path : arguments.TakeLevelFiles()) {
        // The search ends before the file is opened for writing, which empties it; if no move is
        // found, the exception leaves this file as it was, though those before it are already
        // rewritten.
        const LevelFile level = LessonSearch(LevelFile(path), mechId, isTap).Run();
        if (!(std::ofstream(path, std::ios::binary) << level.WritePretty())) throw Base::Error("cannot write " + path);
        std::cout << Base::Format("{0}: {1}\n", path, level.Block("tutorial").Write());
    }
    return 0;
}

} // namespace

extern const Command LESSON{
    "lesson", "LEVEL... --about ELEMENT [--tap]",
    "    Changes the level's file so that it begins with a move that shows what the element is:\n"
    "    lays out the tiles for it beside one, and writes the step that points at it. With --tap\n"
    "    the move sets off a boost tile that stands there already.",
    Run};

} // namespace Quillmont::M3Tool
