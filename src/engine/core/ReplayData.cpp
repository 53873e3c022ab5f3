/*
 * Writes numbers, cells, directions and edges as characters onto one growing string, and reads
 * them back from the front of a view. Nothing in the text names a field, so a reader must ask for
 * the same fields in the same order and widths as the writer used. A value too large for its field
 * makes the writer throw Base::Error; text that ends early or holds an unexpected character makes
 * the reader throw ReadException.
 */
#include "engine/core/ReplayData.h"
#include "base/Text.h"

namespace Quillmont::Match3Core {
namespace {

constexpr std::string_view DIGITS = "0123456789ABCDEF";

/// Wider than the four digits that most numbers take, and the letters that announce it.
constexpr std::pair<char, int> WIDE_FIELDS[] = {{'W', 5}, {'X', 6}, {'Y', 7}, {'Z', 8}};

// Width 8 is tested first because a shift by 32 bits is undefined for an int. A negative value
// fits only there; 255 fits two digits, 256 does not.
bool Fits(int value, int charCount) { return charCount >= 8 || (value >= 0 && value >> (4 * charCount) == 0); }

int DigitOf(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    throw BaseReplayDataReader::ReadException();
}

} // namespace

void BaseReplayDataWriter::WriteHexInt(int value, int charCount) {
    if (!Fits(value, charCount)) throw Base::Error(Base::Format("value out of range: {0}", value));
    for (int shift = 4 * (charCount - 1); shift >= 0; shift -= 4)
        _text += DIGITS[(static_cast<unsigned>(value) >> shift) & 15];
}

void BaseReplayDataWriter::WriteSmartByte(int value) {
    // 12 becomes "C" and 200 becomes "ZC8". Z is no hexadecimal digit, so the reader can tell the
    // forms apart.
    if (Fits(value, 1)) return WriteHexInt(value, 1);
    if (!Fits(value, 2)) throw Base::Error(Base::Format("value out of range: {0}", value));
    WriteChar('Z');
    WriteHexInt(value, 2);
}

void BaseReplayDataWriter::WriteSmartLongInt(int value) {
    if (Fits(value, 4)) return WriteHexInt(value, 4);
    // The narrowest width that fits wins: 70000 is 11170 in hexadecimal and becomes "W11170".
    // Negative values end at Z, whose eight digits take every int.
    for (const auto& [letter, charCount] : WIDE_FIELDS) {
        if (!Fits(value, charCount)) continue;
        WriteChar(letter);
        return WriteHexInt(value, charCount);
    }
}

int BaseReplayDataWriter::ToMillionths(float value) { return M3Math::Round(value * 1000000.0f); }

// Must divide just as ReadFloat does, or a round and its replay would run with different floats.
float BaseReplayDataWriter::RoundFloat(float value) { return static_cast<float>(ToMillionths(value)) / 1000000.0f; }

void BaseReplayDataWriter::WriteCellPos(GridCell cell) {
    WriteSmartByte(cell.row);
    WriteSmartByte(cell.col);
}

void BaseReplayDataWriter::WriteAdjCellPosPair(GridCell cell1, GridCell cell2) {
    if (!cell1.IsAdjTo(cell2)) throw Base::Error("positions must be adjacent");
    WriteCellPos(cell1);
    // The direction's id is the index, so the letters must keep the order of the ids. Row 2,
    // column 3 with its right neighbour gives "23R".
    WriteChar(std::string_view("0RDLU")[static_cast<std::size_t>(GridDir::FromTo(cell1, cell2).Id())]);
}

void BaseReplayDataWriter::WriteCellEdge(GridEdge edge) {
    WriteCellPos(edge.AdjCell2());
    WriteChar(edge.isVertical ? 'D' : 'R');
}

void BaseReplayDataWriter::WriteCellOrient(GridOrient orient) {
    WriteChar(std::string_view("NHV")[static_cast<std::size_t>(orient.Id())]);
}

void BaseReplayDataWriter::WriteCollectionSize(std::size_t size, int charCount) {
    // Checked before the cast to int, which could cut a huge size down to one that fits. One digit
    // allows 15 items.
    if (size >> (4 * charCount) != 0) throw Base::Error("collection size is too big");
    WriteHexInt(static_cast<int>(size), charCount);
}

bool BaseReplayDataReader::TryReadChar(char c) {
    // At the end of the text this throws instead of answering false, so whoever probes for an
    // optional last field must expect the exception.
    if (_rest.empty()) throw ReadException();
    if (_rest[0] != c) return false;
    _rest.remove_prefix(1);
    return true;
}

std::string_view BaseReplayDataReader::ReadString(int length) {
    if (length < 0 || _rest.size() < static_cast<std::size_t>(length)) throw ReadException();
    // The view points into the caller's text, which must outlive it.
    const std::string_view text = _rest.substr(0, static_cast<std::size_t>(length));
    _rest.remove_prefix(text.size());
    return text;
}

int BaseReplayDataReader::ReadHexInt(int charCount) {
    unsigned value = 0;
    // Gathered as unsigned so that eight digits can fill the sign bit: FFFFFFFF comes back as -1.
    for (const char c : ReadString(charCount)) value = value << 4 | static_cast<unsigned>(DigitOf(c));
    return static_cast<int>(value);
}

int BaseReplayDataReader::ReadSmartLongInt() {
    for (const auto& [letter, charCount] : WIDE_FIELDS)
        if (TryReadChar(letter)) return ReadHexInt(charCount);
    return ReadHexInt(4);
}

bool BaseReplayDataReader::ReadBool() {
    if (TryReadChar('T')) return true;
    if (TryReadChar('F')) return false;
    throw ReadException();
}

GridCell BaseReplayDataReader::ReadCellPos() {
    const int row = ReadSmartByte();
    return {row, ReadSmartByte()};
}

std::pair<GridCell, GridCell> BaseReplayDataReader::ReadAdjCellPosPair() {
    const GridCell cell = ReadCellPos();
    return {cell, cell.GetAdjCell(ReadCellDir(false))};
}

GridDir BaseReplayDataReader::ReadCellDir(bool zeroDirAllowed) {
    switch (ReadChar()) {
    case 'R':
        return GridDir::RIGHT;
    case 'D':
        return GridDir::DOWN;
    case 'L':
        return GridDir::LEFT;
    case 'U':
        return GridDir::UP;
    case '0':
        // A zero that is not allowed leaves the switch and reaches the throw, like an unknown
        // letter.
        if (zeroDirAllowed) return GridDir::ZERO;
    }
    throw ReadException();
}

GridEdge BaseReplayDataReader::ReadCellEdge() {
    const GridCell cell = ReadCellPos();
    return {cell.TopLeftNode(), ReadCellDir(false).Orient() == GridOrient::VER};
}

GridOrient BaseReplayDataReader::ReadCellOrient(bool noneOrientAllowed) {
    switch (ReadChar()) {
    case 'H':
        return GridOrient::HOR;
    case 'V':
        return GridOrient::VER;
    case 'N':
        if (noneOrientAllowed) return GridOrient::NONE;
    }
    throw ReadException();
}

} // namespace Quillmont::Match3Core
