#pragma once
#include "base/Json.h"
#include "engine/core/GridRect.h"
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Quillmont::Match3Core {

class JsonLevelImporter;

/// The level data of one mech; each mech derives its own and fills it from its block.
class BaseLevelMech {
public:
    virtual ~BaseLevelMech() = default;

    int id = 0; ///< of the mech
};

/// Goals that old files kept in the block of the mech concerned.
class LegacyGoals {
public:
    struct Goal {
        int count;
        int subId;
        bool isAllMode;
    };
    void Add(int count, int subId, bool isAllMode) { _items.push_back({count, subId, isAllMode}); }
    const std::vector<Goal>& Items() const { return _items; }

private:
    std::vector<Goal> _items;
};

/// One block of a level file, as its reader sees it. Absent keys read as 0 or empty; whatever would point outside the
/// board or the engine's tables is refused with an engine error.
class LevelBlock {
public:
    LevelBlock(const JsonLevelImporter& importer, std::string name, Base::Json data)
        : _importer(&importer), _name(std::move(name)), _data(std::move(data)) {}

    const Base::Json& operator[](std::string_view key) const { return _data[key]; }
    std::span<const Base::Json> List(std::string_view key) const { return _data[key].Items(); }
    int Int(std::string_view key) const { return ToInt(_data[key]); }
    std::vector<GridCell> Cells(std::string_view key) const { return ToCells(_data[key]); }

    static int ToInt(const Base::Json& value);
    /// For what a round makes or counts one by one: a number that no level needs is refused.
    int ToCount(const Base::Json& value) const;
    static float ToFloat(const Base::Json& value) { return static_cast<float>(value.AsDouble()); }

    /// The cell with that index, counted row by row through the board.
    GridCell ToCell(const Base::Json& index) const;
    std::vector<GridCell> ToCells(const Base::Json& indices) const;
    /// A rectangle by its top left cell; the whole of it lies on the board.
    GridRect ToRect(const Base::Json& topLeftIndex, int rowCount, int colCount) const;
    /// None for 0 and less.
    std::optional<int> ToColorId(const Base::Json& id) const;
    GridDir ToDir(const Base::Json& id) const;

    const GridRect& BoardArea() const { return _boardArea; }
    void LoadBoardArea(const GridRect& area) { _boardArea = area; }
    /// The file, for the few formats that look into another mech's block.
    const JsonLevelImporter& Importer() const { return *_importer; }

    [[noreturn]] void Refuse(std::string_view message) const;

private:
    const JsonLevelImporter* _importer;
    std::string _name;
    Base::Json _data;
    GridRect _boardArea;
};

} // namespace Quillmont::Match3Core
