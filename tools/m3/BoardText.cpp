/*
 * Draws a board as text, a line for each row, with a legend of the letters below. CellText turns a
 * cell into its tile, colour and elements, and one Legend serves all cells, so a thing has the
 * same letter everywhere. The columns are as wide as the longest cell, which is why all cells are
 * written before the first row is put together.
 */
#include "m3/BoardText.h"
#include "base/Text.h"
#include "engine/rules/LevelRound.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::M3Tool {

using namespace Match3;

namespace {

/// Gives each thing on the board a small letter, one of its own name while there is a free one.
class Legend {
public:
    // Letters go by the order in which names turn up: if `stone` comes first it gets s, and `star`
    // after it gets t. When a name has none left, the alphabet and the digits are tried.
    char SignOf(std::string_view name) {
        for (const auto& [sign, known] : _signs)
            if (known == name) return sign;
        std::string letters(name);
        letters += "abcdefghijklmnopqrstuvwxyz0123456789";
        for (const char sign : letters) {
            if (!std::isalnum(static_cast<unsigned char>(sign)) || IsTaken(sign)) continue;
            _signs.emplace_back(sign, name);
            return sign;
        }
        // Shared by all names that found no free sign; the legend does not list them.
        return '+';
    }
    std::string Text() const {
        std::string text;
        for (const auto& [sign, name] : _signs) text += Base::Format("  {0} {1}\n", std::string(1, sign), name);
        return text;
    }

private:
    bool IsTaken(char sign) const {
        return std::ranges::any_of(_signs, [sign](const auto& item) { return item.first == sign; });
    }

    std::vector<std::pair<char, std::string>> _signs;
};

char ColorSign(int colorId) {
    const std::string_view name = M3Diff::ColorName(colorId);
    return name.empty() ? '?' : static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
}

// A disabled cell is a blank and an empty one a dot. Elements are appended, so jam on an empty
// cell may read `.j`, and a red stone in jam `sRj`.
std::string CellText(const BoardCell& cell, Legend& legend) {
    if (!cell.IsEnabled()) return " ";
    std::string text = ".";
    if (const Tile* tile = cell.fixedTile) {
        if (tile->IsSimpleTile()) text = ColorSign(tile->ColorId());
        else {
            text = legend.SignOf(MechName(tile->ParentMechId()));
            if (tile->ColorId() > 0) text += ColorSign(tile->ColorId());
        }
    }
    for (const std::string& element : cell.ElementNames()) text += legend.SignOf(element);
    for (const auto& [name, isThere] : {std::pair{"jam", cell.hasJam},
                                        {"parquet", cell.hasParquet},
                                        {"hollow", cell.hasHollow},
                                        {"receiver", cell.isGuidableTileReceiver}})
        if (isThere) text += legend.SignOf(name);
    return text;
}

} // namespace

std::string BoardText(LevelRound& round) {
    BoardMech& board = *round.FindMech<BoardMech>();
    Legend legend;
    std::vector<std::string> cells;
    std::size_t width = 1;
    for (const BoardCell& cell : board.Cells()) {
        cells.push_back(CellText(cell, legend));
        width = std::max(width, cells.back().size());
    }
    std::string text;
    for (std::size_t i = 0; i < cells.size(); ++i) {
        // Counts on the cells coming row by row: with 9 columns, cells 8 and 17 end a row.
        const bool isLast = (i + 1) % static_cast<std::size_t>(board.Area().colCount) == 0;
        text += cells[i] + std::string(width + 1 - cells[i].size(), ' ');
        if (!isLast) continue;
        // A row of blanks alone shrinks to an empty line, because the search stops at the break
        // before it; in the first row it finds nothing, and npos + 1 is 0, which clears the text
        // just as well.
        text.erase(text.find_last_not_of(' ') + 1);
        text += '\n';
    }
    return text + legend.Text();
}

} // namespace Quillmont::M3Tool
