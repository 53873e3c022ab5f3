#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace Quillmont::Bake {

/// An outline font as a set of tables; enough of it is understood to unpack web fonts and to even out digits.
class FontFile {
public:
    /// A packed web font (WOFF); throws for anything else.
    static FontFile Unpack(const std::string& bytes);
    /// One TrueType collection: the first font, and those that stand in for letters it lacks.
    static std::string Write(const std::vector<FontFile>& fonts);

    bool HasLetter(char32_t letter) const { return GlyphOf(letter) != 0; }
    /// Gives all digits the width of the widest, so that a number does not jump while it counts.
    void EvenDigits();
    int WidthOf(char32_t letter) const; ///< in units of the font

private:
    std::uint32_t GlyphOf(char32_t letter) const;
    std::string& Table(const std::string& name);
    const std::string& Table(const std::string& name) const;
    std::size_t MetricsOf(std::uint32_t glyph) const; ///< its place in the table of widths

    std::string _flavour;
    std::map<std::string, std::string> _tables;
};

} // namespace Quillmont::Bake
