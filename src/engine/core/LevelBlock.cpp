#include "engine/core/LevelBlock.h"
#include "base/Text.h"
#include "engine/core/M3Exception.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Match3Core {

using Base::Format;

int LevelBlock::ToInt(const Base::Json& value) {
    int number = 0;
    Base::JsonFields::ReadJson(value, number);
    return number;
}

int LevelBlock::ToCount(const Base::Json& value) const {
    constexpr int MOST = 10000;
    const int count = ToInt(value);
    if (count > MOST) Refuse(Format("more than {0} of something: {1}", MOST, count));
    return count;
}

GridCell LevelBlock::ToCell(const Base::Json& index) const {
    const int number = ToInt(index);
    if (number < 0 || number >= _boardArea.CellCount()) Refuse(Format("invalid cell index: {0}", number));
    return _boardArea.GetCellByIndex(number);
}

std::vector<GridCell> LevelBlock::ToCells(const Base::Json& indices) const {
    std::vector<GridCell> cells;
    cells.reserve(indices.Items().size());
    for (const Base::Json& index : indices.Items()) cells.push_back(ToCell(index));
    return cells;
}

GridRect LevelBlock::ToRect(const Base::Json& topLeftIndex, int rowCount, int colCount) const {
    const GridRect rect(ToCell(topLeftIndex), rowCount, colCount);
    if (rowCount < 1 || colCount < 1 || !_boardArea.HasCell(rect.LastCell()))
        Refuse(Format("the rectangle {0} leaves the board", rect.Text()));
    return rect;
}

std::optional<int> LevelBlock::ToColorId(const Base::Json& id) const {
    const int number = ToInt(id);
    if (number > Match3::M3Diff::COLOR_COUNT) Refuse(Format("invalid color id: {0}", number));
    return number > 0 ? std::optional(number) : std::nullopt;
}

GridDir LevelBlock::ToDir(const Base::Json& id) const { return GridDir::FromId(ToInt(id)); }

void LevelBlock::Refuse(std::string_view message) const { throw M3Exception(_name, message); }

} // namespace Quillmont::Match3Core
