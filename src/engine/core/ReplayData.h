#pragma once
#include "base/Error.h"
#include "engine/core/GridCell.h"
#include <string>
#include <string_view>
#include <utility>

/// The letters and hexadecimal digits of a replay text. A field has a fixed width, or one announced by its first
/// letter, so nothing stands between fields.
namespace Quillmont::Match3Core {

class BaseReplayDataWriter {
public:
    const std::string& GetResult() const { return _text; }

    void WriteChar(char c) { _text += c; }
    void WriteString(std::string_view text) { _text += text; }
    /// Below a width of 8 the value must fit; at 8 every value does.
    void WriteHexInt(int value, int charCount);
    void WriteHalfByte(int value) { WriteHexInt(value, 1); }
    void WriteByte(int value) { WriteHexInt(value, 2); }
    void WriteWord(int value) { WriteHexInt(value, 4); }
    void WriteLongInt(int value) { WriteHexInt(value, 8); }
    /// One digit up to 15.
    void WriteSmartByte(int value);
    /// Four digits up to 65535.
    void WriteSmartLongInt(int value);
    /// In millionths.
    void WriteFloat(float value) { WriteLongInt(ToMillionths(value)); }
    void WriteBool(bool value) { WriteChar(value ? 'T' : 'F'); }

    void WriteCellPos(GridCell cell);
    void WriteAdjCellPosPair(GridCell cell1, GridCell cell2);
    void WriteCellEdge(GridEdge edge);
    void WriteCellOrient(GridOrient orient);

    template<class Items, class WriteItem>
    void WriteSmallCollection(const Items& items, WriteItem writeItem) {
        WriteCollection(items, writeItem, 1);
    }
    template<class Items, class WriteItem>
    void WriteMediumCollection(const Items& items, WriteItem writeItem) {
        WriteCollection(items, writeItem, 2);
    }
    template<class Items, class WriteItem>
    void WriteLargeCollection(const Items& items, WriteItem writeItem) {
        WriteCollection(items, writeItem, 4);
    }

    /// The value that a reader gets back.
    static float RoundFloat(float value);

private:
    static int ToMillionths(float value);
    void WriteCollectionSize(std::size_t size, int charCount);

    template<class Items, class WriteItem>
    void WriteCollection(const Items& items, WriteItem& writeItem, int sizeCharCount) {
        WriteCollectionSize(std::size(items), sizeCharCount);
        for (const auto& item : items) writeItem(item);
    }

    std::string _text;
};

class BaseReplayDataReader {
public:
    /// The text ended or holds something else than was asked for.
    class ReadException : public Base::Error {
    public:
        ReadException() : Error("reading error") {}
    };

    explicit BaseReplayDataReader(std::string_view sourceCode) : _rest(sourceCode) {}

    char ReadChar() { return ReadString(1)[0]; }
    /// Takes the next character only if it is `c`.
    bool TryReadChar(char c);
    std::string_view ReadString(int length);
    int ReadHexInt(int charCount);
    int ReadHalfByte() { return ReadHexInt(1); }
    int ReadByte() { return ReadHexInt(2); }
    int ReadWord() { return ReadHexInt(4); }
    int ReadLongInt() { return ReadHexInt(8); }
    int ReadSmartByte() { return ReadHexInt(TryReadChar('Z') ? 2 : 1); }
    int ReadSmartLongInt();
    float ReadFloat() { return static_cast<float>(ReadLongInt()) / 1000000.0f; }
    bool ReadBool();

    GridCell ReadCellPos();
    std::pair<GridCell, GridCell> ReadAdjCellPosPair();
    GridDir ReadCellDir(bool zeroDirAllowed);
    GridEdge ReadCellEdge();
    GridOrient ReadCellOrient(bool noneOrientAllowed);

    template<class ReadItem>
    void ReadSmallCollection(ReadItem readItem) {
        ReadCollection(readItem, 1);
    }
    template<class ReadItem>
    void ReadMediumCollection(ReadItem readItem) {
        ReadCollection(readItem, 2);
    }
    template<class ReadItem>
    void ReadLargeCollection(ReadItem readItem) {
        ReadCollection(readItem, 4);
    }

private:
    template<class ReadItem>
    void ReadCollection(ReadItem& readItem, int countCharCount) {
        for (int count = ReadHexInt(countCharCount); count > 0; --count) readItem();
    }

    std::string_view _rest;
};

} // namespace Quillmont::Match3Core
