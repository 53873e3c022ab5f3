/*
 * Checks the text helpers against tables of input and expected output: number formats, parsing,
 * upper and lower case, UTF-8 and splitting. Broken input is treated in different ways: a bad
 * pattern throws Error, a bad number gives an empty result, and bad bytes are copied or replaced
 * by a mark.
 */
#include "base/Error.h"
#include "base/Text.h"
#include <gtest/gtest.h>

using namespace Quillmont::Base;

TEST(Text, NumbersTakeTheStyleAsked) {
    // Some results are easy to break: zeros pad the digits without counting the sign (-7 becomes
    // -07), 2.5 without decimals becomes 2, and -0.01 with one decimal loses its minus sign.
    const std::pair<std::string, std::string> cases[] = {
        {Format("[{0:0.00}s] {1}", 1.5f, "x"), "[1.50s] x"},
        {Format("{0:D3} {0:00} {0}", -7), "-007 -07 -7"},
        {Format("{0:X2} {1:x} {2:X4} {3:X}", 171, 255u, 10, -1), "AB ff 000A FFFFFFFF"},
        {Format("{0:0.##} {1:0.##} {2:0.0#}", 2.5, 3.0, 3.0), "2.5 3 3.0"},
        {Format("{0:N0} {1:n2} {2:N0} {3:N0}", 1234567, 1234.5, -123456, 999), "1,234,567 1,234.50 -123,456 999"},
        {Format("{0:F6} {1:F0} {2:0.0}", 0.1, 2.5, -0.01), "0.100000 2 0.0"},
        {Format("{0} {1} {2} {3}", 0.1f, 1000000.0, 1e-7, 1e20), "0.1 1000000 1E-07 1E+20"},
        {Format("{0:0.00} {1:N0}", 0.0 / 0.0, 1e300 * 1e10), "NaN Infinity"},
        {Format("{{{0}}} {1} {2}", 'c', true, static_cast<const char*>(nullptr)), "{c} True "},
        {Format("{1}{0}{1}", std::uint64_t(-1), std::int64_t(-5)), "-518446744073709551615-5"},
    };
    for (const auto& [made, wanted] : cases) EXPECT_EQ(made, wanted);
    // There is one argument, so {1} already points past the end.
    for (const char* pattern : {"{1}", "{0", "{x}", "{-1}", "{0:Q2}"})
        EXPECT_THROW(Format(pattern, 1), Error) << pattern;
}

TEST(Text, OnlyWholeFiniteNumbersAreNumbers) {
    EXPECT_EQ(ParseInt("+12"), 12);
    EXPECT_EQ(ParseDouble("-1.5e3"), -1500);
    // 2147483648 is one more than a 32-bit int can hold.
    for (const char* text : {"", " 1", "1 ", "1.5", "2147483648", "+-1", "0x10"}) EXPECT_FALSE(ParseInt(text)) << text;
    for (const char* text : {"nan", "inf", "1e999", "1,5", "."}) EXPECT_FALSE(ParseDouble(text)) << text;
}

TEST(Text, LettersChangeCaseInLatinAndCyrillic) {
    // The sign × lies between the capitals Ö and Ø in Unicode but is no letter, so it must stay as
    // it is. Ÿ and ÿ lie in different blocks, so a fixed distance between the cases does not work
    // for them.
    const std::pair<const char*, const char*> pairs[] = {{"AZ09_", "az09_"}, {"БАНДЛ ЁЖ ЯЗЬ", "бандл ёж язь"},
                                                         {"ЇҐІЎ", "їґіў"},   {"ÀÖØÞŸ", "àöøþÿ"},
                                                         {"ŁŻŽŇĞ", "łżžňğ"}, {"×🍁漢", "×🍁漢"}};
    for (const auto& [upper, lower] : pairs) {
        EXPECT_EQ(ToLower(upper), lower);
        EXPECT_EQ(ToUpper(lower), upper);
        EXPECT_TRUE(EqualsIgnoreCase(upper, lower));
    }
    EXPECT_FALSE(EqualsIgnoreCase("лес", "лёс"));
    EXPECT_FALSE(EqualsIgnoreCase("ab", "abc"));
    // Neither byte forms a character: FF never occurs in UTF-8, and D0 lacks its second byte. Both
    // pass through unchanged.
    EXPECT_EQ(ToLower("A\xFF\xD0"), "a\xFF\xD0");
}

TEST(Text, CodePointsSurviveAndBrokenBytesAreMarked) {
    // Characters of one, two, three and four bytes.
    const std::string text = "a\xC3\xA9\xE2\x82\xAC\xF0\x9F\x8D\x81";
    EXPECT_EQ(ToCodePoints(text), U"aé€🍁");
    EXPECT_EQ(FromCodePoints(ToCodePoints(text)), text);
    // A cut end, a lone tail, an overlong slash, a surrogate, a value beyond the last code point.
    for (const char* broken : {"\xE2\x82", "\x82", "\xC0\xAF", "\xED\xA0\x80", "\xF4\x90\x80\x80"}) {
        // The "!" shows that decoding finds its way back after the broken part. How many marks
        // stand in between is left open.
        const std::u32string codes = ToCodePoints(std::string(broken) + "!");
        EXPECT_EQ(codes.front(), U'\xFFFD');
        EXPECT_EQ(codes.back(), U'!');
    }
}

TEST(Text, SplitsJoinsAndTrims) {
    EXPECT_EQ(Split("a,,b,", ','), (std::vector<std::string>{"a", "", "b", ""}));
    EXPECT_EQ(Join(Split("a,,b,", ','), ";"), "a;;b;");
    // Inserted text is not searched again; the X in each XY would otherwise be replaced without
    // end.
    EXPECT_EQ(Replace("aXbXX", "X", "XY"), "aXYbXYXY");
    EXPECT_EQ(Trim(" \t a b\n"), "a b");
    EXPECT_EQ(Trim(" \n"), "");
}
