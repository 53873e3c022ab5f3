#include "game/player/LibraryDocuments.h"

using namespace Quillmont;
using namespace Quillmont::Game;

TEST(LibraryListTest, ADocumentIsWrittenBackAsItWas) {
    const std::string text = Base::ToJson(
        *LibrariesData::TryParse(DocumentText(R"({"version":"try","level":[{"id":7,"order":3,"file":"a","hardness":2,
        "complexity":[{"logName":"x","targeting":[{"data":{"level":{"min":1,"max":5}}}],"colors":[{"color":2,"value":0.1}]}]}],
        "control":{"client":{"lastLevel":40,"lives":{"max":5}}},"locale":{"windows":{"rate":{"support":{"title":"Hello"}}}},
        "event":[{"id":1,"event":{"type":"gacha"}}],"abTrack":"b","somethingNew":1})")));
    EXPECT_EQ(Base::ToJson(*LibrariesData::TryParse(text)), text);
    const Base::Json json = Base::Json::Parse(text);
    EXPECT_EQ(json.Members().size(), 45u); // 40 libraries, and what tells of the document itself
    EXPECT_EQ(json["level"][0]["complexity"][0]["targeting"][0]["data"]["level"]["max"], Base::Json(5));
    EXPECT_EQ(json["control"]["client"].Members().size(), 119u);
    EXPECT_EQ(json["locale"]["windows"]["rate"]["support"]["title"].AsText(), "Hello");
    EXPECT_EQ(json["event"][0]["event"]["iteration"], Base::Json(-1));
}

TEST(LibraryListTest, TextsAreFoundByTheirPlace) {
    EXPECT_EQ(LocaleLibrary::Text("windows.lives.title"), "");
    LoadedLibraries libraries(R"({"locale":{"windows":{"lives":{"title":"Lives"}}}})");
    EXPECT_EQ(LocaleLibrary::Text("windows.lives.title"), "Lives");
    EXPECT_EQ(LocaleLibrary::TextAt("windows.lives.title"), "Lives");
    EXPECT_EQ(LocaleLibrary::Text("shared.sale"), "");
    EXPECT_EQ(LocaleLibrary::TextAt("windows.lives"), "");
    EXPECT_EQ(LocaleLibData::Places().size(), 526u);
    static_assert(LocaleText::Exists("overlays.lvlBoosterTip.hammer.title") && LocaleText::Exists("overlays.andstill"));
    static_assert(!LocaleText::Exists("windows.lives") && !LocaleText::Exists("windows.lives.titl") &&
                  !LocaleText::Exists("windows.lives."));
}
