/*
 * Takes web fonts apart into tables of raw bytes and writes several fonts into one collection. In
 * between, letters are looked up and digits evened out in those bytes: GlyphOf leads from a letter
 * to a glyph, MetricsOf from the glyph to its place in hmtx, and EvenDigits writes there. Numbers
 * are read through Read, which throws when they lie beyond the end of the data.
 */
#include "baker/fonts/FontFile.h"
#include "base/Error.h"
#include <algorithm>
#include <zlib.h>

namespace Quillmont::Bake {

namespace {

/// Numbers in fonts have their highest byte first.
std::uint32_t Read(const std::string& bytes, std::size_t at, int size) {
    if (at + static_cast<std::size_t>(size) > bytes.size()) throw Base::Error("a font ends too early");
    std::uint32_t value = 0;
    for (int i = 0; i < size; ++i)
        value = value << 8 | static_cast<std::uint8_t>(bytes[at + static_cast<std::size_t>(i)]);
    return value;
}

void Append(std::string& bytes, std::uint32_t value, int size) {
    for (int i = size - 1; i >= 0; --i) bytes += static_cast<char>(value >> (8 * i));
}

void Put(std::string& bytes, std::size_t at, std::uint32_t value) {
    bytes.at(at) = static_cast<char>(value >> 8);
    bytes.at(at + 1) = static_cast<char>(value);
}

// Adds up the table as four-byte numbers, wrapping at 32 bits. Bytes missing at the end count as
// zero, which fits the padding that Write adds.
std::uint32_t Checksum(const std::string& table) {
    std::uint32_t sum = 0;
    for (std::size_t at = 0; at < table.size(); at += 4)
        for (std::size_t i = 0; i < 4; ++i)
            sum += (at + i < table.size() ? static_cast<std::uint8_t>(table[at + i]) : 0u) << (24 - 8 * i);
    return sum;
}

} // namespace

FontFile FontFile::Unpack(const std::string& bytes) {
    if (bytes.substr(0, 4) != "wOFF") throw Base::Error("not a web font");
    FontFile font;
    font._flavour = bytes.substr(4, 4);
    for (std::uint32_t i = 0, count = Read(bytes, 12, 2); i < count; ++i) {
        // A WOFF header has 44 bytes and each entry after it 20, so the entry with i = 2 starts at
        // 84.
        const std::size_t entry = 44 + 20 * static_cast<std::size_t>(i);
        const std::uint32_t offset = Read(bytes, entry + 4, 4), packed = Read(bytes, entry + 8, 4),
                            length = Read(bytes, entry + 12, 4);
        if (offset + static_cast<std::size_t>(packed) > bytes.size()) throw Base::Error("a font ends too early");
        std::string table = bytes.substr(offset, packed);
        // WOFF leaves a table unpacked when packing would not make it smaller; equal lengths mean
        // that the bytes are used as they are.
        if (packed < length) {
            std::string whole(length, '\0');
            // Goes in as the room there is and comes back as the length unpacked; a table that
            // turns out shorter is damaged too.
            uLongf size = length;
            if (uncompress(reinterpret_cast<Bytef*>(whole.data()), &size, reinterpret_cast<const Bytef*>(table.data()),
                           packed) != Z_OK ||
                size != length)
                throw Base::Error("a font has a damaged table");
            table = std::move(whole);
        }
        font._tables[bytes.substr(entry, 4)] = std::move(table);
    }
    return font;
}

std::string FontFile::Write(const std::vector<FontFile>& fonts) {
    // Where the first table will lie. The heads name places counted from the start of the file, so
    // the size of all heads must be known before any is written: one font of 10 tables gives 16 +
    // 12 + 160 = 188.
    std::size_t place = 12 + 4 * fonts.size();
    for (const FontFile& font : fonts) place += 12 + 16 * font._tables.size();
    std::string starts = "ttcf", heads, body;
    Append(starts, 0x10000, 4);
    Append(starts, static_cast<std::uint32_t>(fonts.size()), 4);
    for (const FontFile& font : fonts) {
        Append(starts, static_cast<std::uint32_t>(12 + 4 * fonts.size() + heads.size()), 4);
        const auto count = static_cast<std::uint32_t>(font._tables.size());
        std::uint32_t power = 1, steps = 0;
        // Finds the largest power of two within the count, which the head needs for binary search.
        // 10 tables give power 8 and 3 steps, so 10, 128, 3 and 32 are written.
        for (; power * 2 <= count; power *= 2) ++steps;
        heads += font._flavour;
        for (const std::uint32_t value : {count, power * 16, steps, (count - power) * 16}) Append(heads, value, 2);
        // The map is sorted by name, the order that a font's table directory must have.
        for (const auto& [name, table] : font._tables) {
            heads += name;
            for (const std::size_t value : {std::size_t{Checksum(table)}, place + body.size(), table.size()})
                Append(heads, static_cast<std::uint32_t>(value), 4);
            body += table;
            // Tables start at multiples of four: 5 bytes get 3 more, 8 get none. The length in the
            // head leaves the padding out.
            body.append((4 - body.size() % 4) % 4, '\0');
        }
    }
    return starts + heads + body;
}

std::string& FontFile::Table(const std::string& name) {
    // The cast is allowed since this object is not const here.
    return const_cast<std::string&>(std::as_const(*this).Table(name));
}

const std::string& FontFile::Table(const std::string& name) const {
    const auto found = _tables.find(name);
    if (found == _tables.end()) throw Base::Error("a font has no table " + name);
    return found->second;
}

/// Through a table of letters in format 4 (the common one) or 12; 0 when it has none.
std::uint32_t FontFile::GlyphOf(char32_t letter) const {
    const std::string& map = Table("cmap");
    for (std::uint32_t i = 0, count = Read(map, 2, 2); i < count; ++i) {
        const std::size_t from = Read(map, 8 + 8 * static_cast<std::size_t>(i), 4);
        const std::uint32_t format = Read(map, from, 2);
        if (format == 12) {
            for (std::uint32_t group = 0, groups = Read(map, from + 12, 4); group < groups; ++group) {
                const std::size_t at = from + 16 + 12 * static_cast<std::size_t>(group);
                // A group is a first letter, a last one and the glyph of the first. For 65 to 90
                // from glyph 10, the letter 67 gives 12.
                if (letter >= Read(map, at, 4) && letter <= Read(map, at + 4, 4))
                    return Read(map, at + 8, 4) + letter - Read(map, at, 4);
            }
        } else if (format == 4 && letter < 0x10000) {
            const std::uint32_t size = Read(map, from + 6, 2);
            for (std::size_t end = from + 14; end < from + 14 + size; end += 2) {
                // Segments are sorted by their last letter, so the first that does not end before
                // the letter is the only one that can hold it. If it starts later, the next table
                // is tried.
                if (letter > Read(map, end, 2)) continue;
                // Four lists of `size` bytes follow each other, with two spare bytes after the
                // first; the same step leads from one to the next.
                const std::size_t start = end + size + 2, delta = start + size, offset = delta + size;
                if (letter < Read(map, start, 2)) break;
                const std::uint32_t jump = Read(map, offset, 2);
                // The sum wraps at 16 bits, which lets a delta lower the number: 65 + 65500 gives
                // 29.
                if (jump == 0) return (letter + Read(map, delta, 2)) & 0xffff;
                // The jump counts from the place where it is stored itself.
                const std::uint32_t glyph = Read(map, offset + jump + 2 * (letter - Read(map, start, 2)), 2);
                return glyph ? (glyph + Read(map, delta, 2)) & 0xffff : 0;
            }
        }
    }
    return 0;
}

std::size_t FontFile::MetricsOf(std::uint32_t glyph) const {
    // Only this many glyphs have an entry of their own in hmtx, two bytes of width and two of
    // space before the outline. Later ones share the last width, which cannot be changed for one
    // alone.
    const std::uint32_t count = Read(Table("hhea"), 34, 2);
    if (glyph >= count) throw Base::Error("a font's digits share a width");
    return static_cast<std::size_t>(glyph) * 4;
}

int FontFile::WidthOf(char32_t letter) const {
    return static_cast<int>(Read(Table("hmtx"), MetricsOf(GlyphOf(letter)), 2));
}

void FontFile::EvenDigits() {
    int widest = 0;
    for (char32_t digit = '0'; digit <= '9'; ++digit) widest = std::max(widest, WidthOf(digit));
    std::string& widths = Table("hmtx");
    for (char32_t digit = '0'; digit <= '9'; ++digit) {
        const std::size_t at = MetricsOf(GlyphOf(digit));
        // With 600 as the widest, a digit of 500 with 40 before it gets 600 and 90. A glyph shared
        // by two digits grows only once, as the second time nothing is missing.
        const int more = widest - static_cast<int>(Read(widths, at, 2));
        Put(widths, at, static_cast<std::uint32_t>(widest));
        // The space before the outline grows too: the digit stays in the middle.
        Put(widths, at + 2, Read(widths, at + 2, 2) + static_cast<std::uint32_t>(more / 2));
    }
}

} // namespace Quillmont::Bake
