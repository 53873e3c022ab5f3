#include "m3/BoardText.h"
#include "base/Text.h"
#include "engine/rules/LevelRound.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::M3Tool {

using namespace Match3;

namespace {

struct Element {
    std::string_view name;
    bool (*isIn)(const BoardCell& cell);
};

template<auto Slot>
bool IsIn(const BoardCell& cell) {
    return static_cast<bool>(cell.*Slot);
}

constexpr Element ELEMENTS[] = {
    {"box", IsIn<&BoardCell::box>},
    {"color-box", IsIn<&BoardCell::colorBox>},
    {"ice", IsIn<&BoardCell::iceElement>},
    {"ice-block", IsIn<&BoardCell::iceBlockElement>},
    {"chain", IsIn<&BoardCell::chainElement>},
    {"spreading element", IsIn<&BoardCell::spreadableElement>},
    {"gift", IsIn<&BoardCell::gift>},
    {"grass", IsIn<&BoardCell::grassElement>},
    {"grass-sack", IsIn<&BoardCell::grassSack>},
    {"jam", IsIn<&BoardCell::hasJam>},
    {"parquet", IsIn<&BoardCell::hasParquet>},
    {"hollow", IsIn<&BoardCell::hasHollow>},
    {"blanket", IsIn<&BoardCell::blanket>},
    {"blanket button", IsIn<&BoardCell::blanketButton>},
    {"wallpaper", IsIn<&BoardCell::wallpaper>},
    {"donut-box", IsIn<&BoardCell::donutBox>},
    {"lollipop-box", IsIn<&BoardCell::lollipopBox>},
    {"envelope", IsIn<&BoardCell::envelopeBox>},
    {"shelf", IsIn<&BoardCell::shelf>},
    {"bookcase", IsIn<&BoardCell::bookcase>},
    {"aquarium", IsIn<&BoardCell::aquarium>},
    {"ticket", IsIn<&BoardCell::ticket>},
    {"tv", IsIn<&BoardCell::tv>},
    {"ice-cream", IsIn<&BoardCell::iceCreamStand>},
    {"popcorn", IsIn<&BoardCell::popcorn>},
    {"bulb", IsIn<&BoardCell::bulbStandSlot>},
    {"sculpt", IsIn<&BoardCell::sculpt>},
    {"liana", IsIn<&BoardCell::lianaFlower>},
    {"ruler", IsIn<&BoardCell::ruler>},
    {"towel", IsIn<&BoardCell::towel>},
    {"hydrant", IsIn<&BoardCell::hydrant>},
    {"safe", IsIn<&BoardCell::safe>},
    {"camera", IsIn<&BoardCell::camera>},
    {"receiver", IsIn<&BoardCell::isGuidableTileReceiver>},
};

/// Gives each thing on the board a small letter, one of its own name while there is a free one.
class Legend {
public:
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
    for (const Element& element : ELEMENTS)
        if (element.isIn(cell)) text += legend.SignOf(element.name);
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
        const bool isLast = (i + 1) % static_cast<std::size_t>(board.Area().colCount) == 0;
        text += cells[i] + std::string(width + 1 - cells[i].size(), ' ');
        if (!isLast) continue;
        text.erase(text.find_last_not_of(' ') + 1);
        text += '\n';
    }
    return text + legend.Text();
}

} // namespace Quillmont::M3Tool
