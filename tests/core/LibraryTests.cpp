/*
 * Feeds small JSON documents to a list of libraries and checks loading, lookup, validation and
 * error messages, then the choice of library version and server host. Parse fills a Document whose
 * registered members are matched by name with the libraries of LibraryList; LoadData hands each
 * library its part, which tests read back through the library's Get. Libraries, the preferred
 * variant, the configuration and the tester state are global, so each test has to leave them as it
 * found them.
 */
#include "core/CoreFixture.h"
#include "core/collections/JsonUtility.h"
#include "core/config/ConfigurationData.h"
#include "core/config/Testers.h"
#include "core/library/BundleLibrary.h"
#include "platform/files/Preferences.h"
#include "platform/files/TemporaryFolder.h"

using namespace Quillmont;
using namespace Quillmont::Core;

namespace {

struct Level final : BaseLibItem {
    // Stays 0 when the JSON has no such field, which is what makes an item invalid in
    // LevelLibrary.
    int moves = 0;
    void Fields(Base::JsonFields& f) {
        BaseLibItem::Fields(f);
        f("moves", moves);
    }
};
struct Control final : BaseLibData {
    // Turned on by PostLoad alone and absent from Fields, so a true value proves that the hook
    // ran.
    bool isLoaded = false;
    void PostLoad() override { isLoaded = true; }
    void Fields(Base::JsonFields&) {}
};

struct Document final : BaseLibrariesData {
    Document() {
        // The names tie the JSON fields to the libraries: a library looks up its data by the name
        // given to its constructor, so both spellings must agree.
        Member("bundle", bundle);
        Member("level", level);
        Member("control", control);
    }
    List<BundleLibItem> bundle;
    List<Level> level;
    Value<Control> control;
};

struct LevelLibrary final : BaseItemListLibrary<LevelLibrary, Level> {
    LevelLibrary() : BaseItemListLibrary("level", true) {}
    bool SupportsValidation() const override { return true; }
    bool TestItemIsValid(Level& level) override { return level.moves > 0; }
};
struct ControlLibrary final : BaseSingleDataLibrary<ControlLibrary, Control> {
    ControlLibrary() : BaseSingleDataLibrary("control") {}
};
// Its name is registered nowhere in Document, which provokes the error for a field that is not
// found.
struct UnknownLibrary final : BaseSingleDataLibrary<UnknownLibrary, Control> {
    UnknownLibrary() : BaseSingleDataLibrary("unknown") {}
};

struct LibraryList final : BaseInstanceLibraryList<LibraryList> {
    // The order here is also the order of the filter text and of loading, so an error in an
    // earlier library comes before one in a later library.
    Libraries CreateLibraries() override {
        Libraries all;
        all.push_back(std::make_unique<BundleLibrary>());
        all.push_back(std::make_unique<LevelLibrary>());
        all.push_back(std::make_unique<ControlLibrary>());
        return all;
    }
};

// Turns a throw into its message, so that one comparison checks both that the body threw and what
// it said.
template<class Body>
std::string ErrorOf(Body body) {
    try {
        body();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}

std::unique_ptr<Document> Parse(const std::string& text) {
    auto document = std::make_unique<Document>();
    JsonUtility::FromJsonInto(text, *document);
    return document;
}

} // namespace

class LibraryTest : public CoreTest {
protected:
    // The variant is static and would otherwise leak into the tests that follow.
    ~LibraryTest() override { BundleLibItem::PREFERRED_ASSET_VARIANT.clear(); }
    LibraryList list;
};

TEST_F(LibraryTest, LoadsEveryLibraryFromTheDocument) {
    // The ids come as 5, 1, 3 on purpose, to show that loading sorts them.
    const auto document = Parse(R"({"version":"7","bundle":[],"control":{},
        "level":[{"id":5,"moves":9},{"id":1,"moves":8},{"id":3,"moves":7}]})");
    EXPECT_TRUE(list.IsDataValid(*document));
    list.LoadData(*document);
    std::string ids;
    for (const Level& level : LevelLibrary::Get().EnumerateItems()) ids += std::to_string(level.id);
    EXPECT_EQ(ids, "135");
    // The sorting happens in the document's own list, not in a copy held by the library.
    EXPECT_EQ(document->level->front().id, 1);
    EXPECT_EQ(LevelLibrary::Get().GetItem(3)->moves, 7);
    EXPECT_EQ(LevelLibrary::Get().GetItem(2), nullptr);
    EXPECT_TRUE(ControlLibrary::Get().Data()->isLoaded);
    EXPECT_EQ(list.GetFilter(), R"({"bundle":{},"level":{},"control":{}})");
    // The list already holds a LevelLibrary, and a library type allows one instance at a time.
    EXPECT_EQ(ErrorOf([] { LevelLibrary second; }), "already instantiated!");
    // Clearing drops the data but keeps the libraries, so Get still works afterwards.
    list.ClearData();
    EXPECT_EQ(LevelLibrary::Get().ItemCount(), 0);
    EXPECT_EQ(ControlLibrary::Get().Data(), nullptr);
}

TEST_F(LibraryTest, SaysWhatIsWrongWithADocument) {
    const auto twice = Parse(R"({"bundle":[],"control":{},"level":[{"id":1,"moves":1},{"id":1,"moves":2}]})");
    list.LoadData(*twice);
    // Loading accepts duplicates; the first lookup reports them. The next lookup no longer throws
    // and finds the later item, the one with 2 moves.
    EXPECT_EQ(ErrorOf([] { LevelLibrary::Get().GetItem(1); }), "Duplicate item id detected in library 'level'");
    EXPECT_EQ(LevelLibrary::Get().GetItem(1)->moves, 2);

    // The item has no moves, so the 0 it keeps fails TestItemIsValid. That gives false, whereas
    // the null list below throws.
    EXPECT_FALSE(list.IsDataValid(*Parse(R"({"bundle":[],"level":[{"id":1}]})")));
    const auto empty = Parse(R"({"bundle":[],"level":null})");
    // Validation and loading have separate messages for a null list, which differ by one
    // exclamation mark.
    EXPECT_EQ(ErrorOf([&] { list.IsDataValid(*empty); }), "data is not List of LibItem!!");
    EXPECT_EQ(ErrorOf([&] { list.LoadData(*empty); }), "data is not List of LibItem!");
    const auto half = Parse(R"({"bundle":[],"level":[]})");
    // The empty lists pass; loading stops at the control library, whose field the document lacks.
    EXPECT_EQ(ErrorOf([&] { list.LoadData(*half); }), "invalid data type!");
    UnknownLibrary unknown;
    EXPECT_EQ(ErrorOf([&] { unknown.Load(*half); }), "field 'unknown' is not found in data!");
    EXPECT_THROW(list.LoadData(*Parse(R"({"bundle":[{"id":1,"file":{"crc":"xyz"}}]})")), Base::Error);
}

TEST_F(LibraryTest, BundlesChooseTheFileOfTheBuildsVariant) {
    BundleLibItem::PREFERRED_ASSET_VARIANT = "B";
    const auto document = Parse(R"({"level":[],"control":{},"bundle":[
        {"id":1,"title":"UI/Main","file":{"crc":"01","binary":"a/b/main-1.bundle","dependencies":["ui/x","fonts"]},
         "variant":[{"crc":"02","type":"A"},{"crc":"ff","type":"B"}]},
        {"id":2,"title":"fonts","file":{"crc":"undefined","binary":"fonts.bundle","dependencies":["ui/x","fonts"]},
         "variant":[{"crc":"02","type":"A"}]}]})");
    EXPECT_TRUE(list.IsDataValid(*document));
    // Validation reports these oddities as faults but still accepts the document.
    EXPECT_EQ(TakeFaults().size(), 3u);
    list.LoadData(*document);
    auto& bundles = BundleLibrary::Get();
    // The crc is read as hexadecimal: variant B has "ff", which is 255, and replaces the "01" of
    // the file itself. The name is found whatever its case.
    EXPECT_EQ(bundles.GetBundleByName("ui/MAIN")->crc, 255u);
    // This bundle offers only variant A, so it keeps its own file.
    const BundleLibItem& fonts = *bundles.GetBundleByName("Fonts");
    EXPECT_EQ(fonts.GetFileNameFromUrl(), "fonts");
    EXPECT_EQ(fonts.GetDependencies("ui"), std::vector<std::string>{"ui/x"});
    EXPECT_EQ(bundles.GetBundleByName("none", true), nullptr);
    // The flag turns an unknown name into a null result, but an undefined name throws even with
    // it.
    EXPECT_EQ(ErrorOf([&] { bundles.GetBundleByName("", true); }), "bundleName is not defined");
    EXPECT_EQ(ErrorOf([&] { bundles.GetBundleByName("none"); }), "Bundle lib item with name 'none' not found!");
}

TEST_F(LibraryTest, BrokenJsonIsLoggedWithItsType) {
    // The error is logged with type and source text and still reaches the caller.
    EXPECT_THROW(JsonUtility::FromJson<LibraryGetFileListResponseData>(R"({"response":)"), Base::JsonError);
    EXPECT_EQ(TakeFaults(),
              std::vector<std::string>{"Error parsing JSON: type:[Quillmont::Core::LibraryGetFileListResponseData] "
                                       "source JSON:[{\"response\":]"});
}

TEST_F(LibraryTest, ConfigurationNamesHostsAndVersions) {
    using Libver = LibraryData::Libver;
    EXPECT_TRUE(LibraryData::AreLibversEqual("", "production"));
    EXPECT_FALSE(LibraryData::AreLibversEqual("Production", ""));
    EXPECT_TRUE(LibraryData::IsProductionLibver("production"));
    // A default Libver holds no version at all. It can't be compared, though it can be shown, as
    // "null".
    EXPECT_EQ(ErrorOf([] { LibraryData::AreLibversEqual(Libver(), ""); }), "invalid libver");
    EXPECT_EQ(LibraryData::GetLibverForShow(Libver()) + LibraryData::GetLibverForShow("") +
                  LibraryData::GetLibverForShow("try") + LibraryData::GetLibverForData("production"),
              "nullproductiontry");

    Platform::TemporaryFolder folder;
    // Remembered so that the end of the test can put it back before the temporary folder goes out
    // of scope.
    const std::string shipped = Platform::Files::ShippedFolder();
    Platform::Files::SetShippedFolder(folder.Path());
    // Drops a configuration loaded earlier; otherwise Instance would not look into the empty
    // folder. The failure isn't remembered either: once the file is written, Instance succeeds.
    ConfigurationData::Reset();
    EXPECT_EQ(ErrorOf([] { ConfigurationData::Instance(); }), "Can't load game configuration asset");
    Platform::Files::Write(folder.Path() + "/GameConfiguration.json",
                           Platform::Files::Read(MAPLE_SOURCE_DIR "/content/GameConfiguration.json"));
    ServerData& server = ConfigurationData::Instance().Server();
    EXPECT_EQ(server.GetHostUrl(), server.CurrentHostUrl());
    Platform::Preferences::SetText(ServerData::DEBUG_HOST_KEY, server.ProductionHostUrl());
    EXPECT_EQ(server.GetHostUrl(), server.CurrentHostUrl()); // a note in the preferences is no admin
    // Confirming an admin isn't enough by itself: the debug host takes effect only after the
    // restart noted below.
    Testers::ConfirmAdmin();
    EXPECT_EQ(server.GetHostUrl(), server.CurrentHostUrl());
    Testers::NoteRestart();
    EXPECT_EQ(server.GetHostUrl(), server.ProductionHostUrl());
    EXPECT_FALSE(server.IsDevServer(server.GetHostUrl()));
    // Being an admin doesn't let the preferences name just any host: this one is refused and the
    // current host is used again.
    Platform::Preferences::SetText(ServerData::DEBUG_HOST_KEY, "evil.example");
    EXPECT_EQ(server.GetHostUrl(), server.CurrentHostUrl());
    EXPECT_EQ(server.DebugHostUrl, "");
    Testers::Reset();
    ConfigurationData::Reset();
    Platform::Files::SetShippedFolder(shipped);
}
