/*
 * Settles which bundles are installed with the game and lays them out. LeaveLaterChapters writes
 * the mark inBuild into the documents, and ShipBundles reads it from one of them, links each
 * marked bundle into the output folder and lists it. The marks have to be set first, and the
 * folder "bundles" has to be filled by then, since a missing source makes the linking throw.
 */
#include "baker/library/Shipping.h"
#include "baker/Files.h"
#include "game/app/assets/AssetBundleLoader.h"
#include "game/player/library/LibrariesDataUtil.h"
#include <limits>
#include <set>

namespace Quillmont::Bake {

using Base::Json;
namespace fs = std::filesystem;

namespace {

std::set<int> IdsForChapters(Game::LibrariesData& data, int chapterCount) {
    std::set<int> ids;
    for (const Core::BundleLibItem* bundle : Game::LibrariesDataUtil::GetBundlesForEmbedding(data, chapterCount))
        ids.insert(bundle->id);
    return ids;
}

/// The same bytes under another name, which takes no room.
void Link(const fs::path& from, const fs::path& to) {
    // A hard link cannot replace a file that exists, so the old one goes first. Where the file
    // system refuses a link, for instance across volumes, a real copy is made, and if that fails
    // too it throws.
    fs::remove(to);
    std::error_code fault;
    fs::create_hard_link(from, to, fault);
    if (fault) fs::copy_file(from, to);
}

} // namespace

void LeaveLaterChapters(std::vector<LibraryDocument>& documents, int chapterCount, const std::set<std::string>& also) {
    Game::LibrariesData data;
    // Only the first document is read to choose, so the list must not be empty; the marks then go
    // into all documents by id.
    Base::JsonFields reader = Base::JsonFields::Reader(documents.front().json);
    data.Fields(reader);
    if (!data.bundle) return;
    for (Core::BundleLibItem& bundle : *data.bundle) bundle.inBuild = false; // else all of them would be marked
    const std::set<int> first = IdsForChapters(data, chapterCount);
    const std::set<int> all = IdsForChapters(data, std::numeric_limits<int>::max());
    for (LibraryDocument& document : documents)
        for (Json& bundle : document.json.Set("bundle", document.json["bundle"]).Items()) {
            const int id = static_cast<int>(bundle["id"].AsInt());
            // Stays in if the first chapters need it, if no chapter needs it at all, or if it is
            // named in `also`. With first {1, 2} and all {1, 2, 3}, bundle 3 is left out, while
            // bundle 9 stays in.
            bundle.Set("inBuild", first.contains(id) || !all.contains(id) || also.contains(bundle["title"].AsText()));
        }
}

std::uintmax_t ShipBundles(const LibraryDocument& document, const fs::path& output) {
    // Gathered before removal, because it is unspecified what a directory iterator shows of files
    // that vanish under it.
    std::vector<fs::path> old;
    for (const fs::directory_entry& entry : fs::directory_iterator(output))
        if (entry.path().filename().string().starts_with("bundles_")) old.push_back(entry.path());
    for (const fs::path& file : old) fs::remove(file);

    Json list = Json::Array();
    for (const Json& bundle : document.json["bundle"].Items()) {
        if (!bundle["inBuild"].AsBool()) continue;
        const Json& file = bundle["file"];
        const std::string binary = file["binary"].AsText();
        Link(output / "bundles" / (bundle["title"].AsText() + ".bundle"),
             output / Game::LocalAssetBundleLoader::ShippedName(binary));
        Json entry = Json::Object();
        entry.Set("id", bundle["id"]);
        entry.Set("fileName", binary);
        entry.Set("version", file["version"]);
        entry.Set("crc", file["crc"]);
        list.Add(std::move(entry));
    }
    Json bundles = Json::Object(), clips = Json::Object();
    bundles.Set("bundles", std::move(list));
    clips.Set("Clips", Json::Array());
    WriteFile(output / "BundlesCacheInfo.txt", bundles.Write());
    WriteFile(output / "ClipsCacheInfo.txt", clips.Write());

    // Counts only files directly in the folder: those in "bundles" have the same bytes and would
    // count twice. It comes last so that both lists are included.
    std::uintmax_t size = 0;
    for (const fs::directory_entry& entry : fs::directory_iterator(output))
        if (entry.is_regular_file()) size += entry.file_size();
    return size;
}

} // namespace Quillmont::Bake
