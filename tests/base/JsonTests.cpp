/*
 * Checks the JSON code from three sides: values that are written and read back, broken or
 * unfitting texts, and C++ records that are read and written through one list of fields.
 * RandomJson supplies values for the round trips, and Record has a field of each kind the list is
 * tested with. The last test reads an object member by member. Reading a value as the wrong kind
 * gives a fallback, while a text that is not JSON throws.
 */
#include "base/Json.h"
#include "base/JsonMembers.h"
#include <gtest/gtest.h>
#include <random>

using namespace Quillmont::Base;

namespace {

enum class EColor { Red = 1, Blue = 2 };

struct Inner {
    int p = 5;
    void Fields(JsonFields& f) { f("p", p); }
};

// The defaults are mostly not zero, so a test can tell a field that was left alone from one that
// was set to zero.
struct Record {
    int count = 7;
    std::uint32_t size = 0;
    std::int64_t stamp = 0;
    float speed = 0.1f;
    bool open = true;
    EColor color = EColor::Red;
    std::string title = "none";
    std::optional<std::string> name;
    std::vector<Inner> items;
    std::array<int, 2> pair{};
    std::unique_ptr<Inner> inner;
    std::map<int, std::string> byId;
    OrderedMap<std::string, Inner> byName;
    Json rest;
    // The one list serves both directions, and its order is the order of the written text. Keys it
    // does not name end up in rest and are written after the others.
    void Fields(JsonFields& f) {
        f("count", count)("size", size)("stamp", stamp)("speed", speed)("open", open)("color", color)("title", title);
        f("name", name)("items", items)("pair", pair)("inner", inner)("byId", byId)("byName", byName).Rest(rest);
    }
};

Json RandomJson(std::mt19937& random, int depth) {
    // At depth 0 only the six plain kinds remain, so the nesting ends.
    switch (random() % (depth > 0 ? 8 : 6)) {
    case 0:
        return nullptr;
    case 1:
        return random() % 2 == 0;
    case 2:
        // Moves the unsigned 32-bit number down by half its range, so that negative values come up
        // as well.
        return static_cast<std::int64_t>(random()) - 0x80000000ll;
    case 3:
        return std::ldexp(static_cast<double>(random()), static_cast<int>(random() % 200) - 100);
    case 4:
        // Mixes characters that need escaping with control characters and UTF-8 sequences of two
        // and four bytes.
        return "\"\\/\b\f\n\r\t\x01\x7f \xD0\x96\xF0\x9F\x8D\x81" + std::to_string(random());
    case 5:
        return std::string(random() % 3, '\0');
    case 6: {
        Json list = Json::Array();
        for (unsigned i = random() % 5; i > 0; --i) list.Add(RandomJson(random, depth - 1));
        return list;
    }
    default: {
        Json object = Json::Object();
        // There are only nine keys, so a later member may meet a key that is already taken.
        for (unsigned i = random() % 5; i > 0; --i)
            object.Set("k" + std::to_string(random() % 9), RandomJson(random, depth - 1));
        return object;
    }
    }
}

} // namespace

TEST(Json, WhatIsWrittenReadsBack) {
    // The fixed seed gives the same values on each run, so a failure can be repeated.
    std::mt19937 random(3);
    for (int i = 0; i < 3000; ++i) {
        const Json value = RandomJson(random, 5);
        ASSERT_EQ(Json::Parse(value.Write()), value) << value.Write();
        ASSERT_EQ(Json::Parse(value.WritePretty()), value);
    }
}

TEST(Json, WritesCompactlyAndInOrder) {
    // The large number is the highest 64-bit integer, which a double could not hold exactly. The
    // control character stays escaped, while the letter after it is written as it is.
    const char* text = R"({"b":[1,-2.5,true,null,{}],"a":{"x":"\"\u0001Ж"},"big":9223372036854775807})";
    EXPECT_EQ(Json::Parse(text).Write(), text);
    // A float is written with the digits that a float needs, not as the longer number it becomes
    // as a double.
    EXPECT_EQ(Json(0.1f).Write(), "0.1");
    // The product is too large for a double and becomes infinity, for which JSON has no number.
    EXPECT_EQ(Json(1e300 * 1e10).Write(), "null");
    EXPECT_EQ(Json::Parse(R"({"a":[1,{}]})").WritePretty(), "{\n  \"a\": [\n    1,\n    {}\n  ]\n}\n");
}

TEST(Json, BrokenTextsAreRefusedWithTheirPlace) {
    for (const char* text :
         {"", "{", "[1,]", "{\"a\":}", "{'a':1}", "[1] 2", "nul", "\"\\ud800\"", "01", "[NaN]", "\"open", "1e999"})
        EXPECT_THROW(Json::Parse(text), JsonError) << text;
    // So many open brackets must end in a refusal and not use up the stack.
    EXPECT_FALSE(Json::TryParse(std::string(100000, '[')));
    // A byte order mark and spaces around the value are allowed.
    EXPECT_TRUE(Json::TryParse("\xEF\xBB\xBF {} "));
    try {
        Json::Parse("[1, x]");
        FAIL();
    } catch (const JsonError& error) {
        // Counted from 0, the x stands at 4. The space in front keeps a longer number that ends in
        // 4 from matching.
        EXPECT_NE(error.Message().find(" 4"), std::string::npos) << error.Message();
    }
}

TEST(Json, ReadingAsAnotherKindGivesTheFallback) {
    const Json value = Json::Parse(R"({"n":3.9,"t":"12","b":"true","twice":1,"twice":2,"huge":1e30})");
    // Fractions are cut off and numbers in strings are read. Of two equal keys the later one
    // counts, and a number too large for the integer gives the fallback. A missing key can be
    // asked further without harm, so the whole chain ends in 8.
    EXPECT_EQ(value["n"].AsInt(), 3);
    EXPECT_EQ(value["t"].AsInt(), 12);
    EXPECT_TRUE(value["b"].AsBool());
    EXPECT_EQ(value["twice"].AsInt(), 2);
    EXPECT_EQ(value["huge"].AsInt(-1), -1);
    EXPECT_EQ(value["none"]["deeper"][3].AsInt(8), 8);
    EXPECT_EQ(value["n"].AsText(), "");
    EXPECT_TRUE(value["t"].Items().empty());
    // A fresh value turns into a list with its first Add, and from then on it refuses to be used
    // as an object.
    Json list;
    list.Add(1);
    EXPECT_EQ(list.Write(), "[1]");
    EXPECT_THROW(list.Set("a", 1), JsonError);
}

TEST(Json, RecordsReadAndWriteThroughOneFieldList) {
    // The keys stand in the order of the field list, so the text must come back letter for letter.
    // The map with int keys is sorted by number, -4 before 10, while the ordered map keeps z
    // before a. The unknown key goes through rest.
    const char* text = R"({"count":-3,"size":4000000000,"stamp":1700000000000,"speed":0.3,"open":false,"color":2,)"
                       R"("title":"t","name":"","items":[{"p":3},{"p":5}],"pair":[1,2],"inner":{"p":9},)"
                       R"("byId":{"-4":"x","10":"y"},"byName":{"z":{"p":1},"a":{"p":2}},"later":[1,{"a":null}]})";
    EXPECT_EQ(ToJson(FromJson<Record>(text)), text);
    // An optional without a value and a null pointer are left out, but empty lists and maps are
    // written.
    EXPECT_EQ(ToJson(FromJson<Record>("{}")),
              R"({"count":7,"size":0,"stamp":0,"speed":0.1,"open":true,"color":1,"title":"none",)"
              R"("items":[],"pair":[0,0],"byId":{},"byName":{}})");
}

TEST(Json, ValuesThatDoNotFitLeaveASoundRecord) {
    const auto record =
        FromJson<Record>(R"({"count":null,"size":-5,"stamp":"17","speed":"fast","title":12,"items":{"p":1},)"
                         R"("pair":[1,2,3],"byId":{"one":"x","2":"y"},"color":99999999999})");
    EXPECT_EQ(record.count, 7);
    EXPECT_EQ(record.size, 0u);
    EXPECT_EQ(record.stamp, 17);
    EXPECT_EQ(record.speed, 0.1f);
    EXPECT_EQ(record.title, "12");
    EXPECT_TRUE(record.items.empty());
    EXPECT_EQ(record.pair[1], 2);
    EXPECT_EQ(record.byId, (std::map<int, std::string>{{2, "y"}}));
    // A number too large for the field is held at the highest int, not wrapped round.
    EXPECT_EQ(FromJson<Record>(R"({"count":5000000000})").count, 2147483647);
}

TEST(Json, MembersOfABigDocumentComeOneByOne) {
    std::string seen;
    const auto onMember = [&](const std::string& key, const Json& value) { seen += key + value.Write() + " "; };
    // Only the outermost members are handed over one at a time; what lies inside them arrives as
    // one finished value.
    ParseJsonMembers(R"({"a":1,"b":{"c":[2,{"d":3}]},"e":[]})", onMember);
    EXPECT_EQ(seen, R"(a1 b{"c":[2,{"d":3}]} e[] )");
    // The text has to be exactly one object: other kinds, a missing end and anything after the
    // closing brace are refused.
    for (const char* text : {"", "[]", "7", R"({"a":1)", R"({"a":1}})"})
        EXPECT_THROW(ParseJsonMembers(text, onMember), JsonError) << text;
}
