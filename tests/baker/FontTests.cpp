/*
 * Checks that font files can be unpacked, changed and written together as one font that the
 * platform's own Font can read, and that damaged input ends in an error. The first test needs the
 * font packages that a bake installs and is skipped without them.
 */
#include "baker/fonts/FontFile.h"
#include "base/Error.h"
#include "platform/files/Files.h"
#include "platform/text/Font.h"
#include <filesystem>
#include <gtest/gtest.h>

namespace Quillmont::Bake {

namespace {

/// The fonts that a bake works with; the test runs after one.
std::string FontBytes(const std::string& file) {
    return Platform::Files::Read(std::filesystem::path(MAPLE_BINARY_DIR) / "packages/node_modules/@fontsource" / file);
}

} // namespace

TEST(FontTests, LettersOfSeveralFilesBecomeOneFont) {
    if (!std::filesystem::exists(std::filesystem::path(MAPLE_BINARY_DIR) / "packages/installed"))
        GTEST_SKIP() << "run tools/bake first";
    std::vector<FontFile> files{FontFile::Unpack(FontBytes("fredoka/files/fredoka-latin-700-normal.woff")),
                                FontFile::Unpack(FontBytes("nunito/files/nunito-cyrillic-900-normal.woff"))};
    // The digits have to differ at first, or the loop below would prove nothing about EvenDigits.
    EXPECT_NE(files[0].WidthOf('1'), files[0].WidthOf('8'));
    files[0].EvenDigits();
    for (char32_t digit = '0'; digit <= '9'; ++digit) EXPECT_EQ(files[0].WidthOf(digit), files[0].WidthOf('8'));
    // Only the second file has this letter, so finding it in the written font shows that both went
    // in.
    EXPECT_FALSE(files[0].HasLetter(U'Ж'));
    EXPECT_TRUE(files[1].HasLetter(U'Ж'));

    const std::string bytes = FontFile::Write(files);
    const Platform::Font font("Both", {bytes.begin(), bytes.end()});
    EXPECT_TRUE(font.HasLetter(U'R'));
    EXPECT_TRUE(font.HasLetter(U'Ж'));
    // In neither file: HasLetter must not say yes to everything.
    EXPECT_FALSE(font.HasLetter(U'日'));
    EXPECT_TRUE(font.Fallbacks().empty()) << "those are the game's own";
}

TEST(FontTests, DamagedFilesAreErrors) {
    EXPECT_THROW(FontFile::Unpack("no font at all"), Base::Error);
    // The right signature and then 36 bytes of 1. These 40 bytes are fewer than the 44 of a WOFF
    // header.
    std::string cut = "wOFF";
    cut.resize(40, '\1');
    EXPECT_THROW(FontFile::Unpack(cut), Base::Error);
}

} // namespace Quillmont::Bake
