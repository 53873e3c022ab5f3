/*
 * Reads the bundle items, chooses one file for each and finds items by title. After loading,
 * PostLoad makes that choice through bundleFile and turns its checksum text into a number.
 * Dependencies, file name and validation rest on the same chosen file. The title index is filled
 * on the first lookup and lasts until the library is cleared.
 */
#include "core/library/BundleLibrary.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include <charconv>

namespace Quillmont::Core {
namespace {

constexpr std::string_view UNDEFINED = "undefined";

std::uint32_t ParseHex(std::string_view text) {
    std::uint32_t number = 0;
    const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), number, 16);
    // The whole text must be digits: "1f" gives 31, but "0x1f" stops at the x and is refused, as
    // is a number over 32 bits.
    if (fault != std::errc() || end != text.data() + text.size())
        throw Base::Error("not a hexadecimal number: " + std::string(text));
    return number;
}

} // namespace

void LibraryGetFileListResponseData::File::Fields(Base::JsonFields& f) { f("locale", locale)("fileName", fileName); }
void LibraryGetFileListResponseData::Response::Fields(Base::JsonFields& f) {
    f("files", files)("localeDefault", localeDefault);
}
void LibraryGetFileListResponseData::Fields(Base::JsonFields& f) { f("response", response); }

BundleLibrary::BundleLibrary() : BaseItemListLibrary("bundle", false) {}

void BundleLibItemFile::Fields(Base::JsonFields& f) {
    f("version", version)("crc", crc)("binary", binary)("dependencies", dependencies)("size", size)("type", type);
}

void BundleLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("title", title)("file", file)("variant", variant)("inBuild", inBuild);
}

void BundleLibItem::PostLoad() {
    const std::string& text = bundleFile().crc;
    // Without a usable text crc keeps its value, 0 in a fresh item, and the load goes on.
    if (!text.empty() && text != UNDEFINED) crc = ParseHex(text);
}

const BundleLibItemFile& BundleLibItem::bundleFile() const {
    // The choice is a copy, so later changes to file or variant don't reach it. While the copy
    // equals an empty record, each call chooses again.
    if (_file != BundleLibItemFile()) return _file;
    const auto preferred = std::ranges::find(variant, PREFERRED_ASSET_VARIANT, &BundleLibItemFile::type);
    return _file = PREFERRED_ASSET_VARIANT.empty() || preferred == variant.end() ? file : *preferred;
}

std::vector<std::string> BundleLibItem::GetDependencies(std::string_view filter) const {
    std::vector<std::string> names = bundleFile().dependencies;
    std::erase_if(names, [filter](const std::string& name) { return !name.starts_with(filter); });
    return names;
}

std::string BundleLibItem::GetFileNameFromUrl() const {
    const std::string& path = bundleFile().binary;
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, which keeps the whole path.
    // "a/b/icons.x.bundle" gives "icons.x"; only the last ending goes.
    const std::string name = path.substr(path.rfind('/') + 1);
    return name.substr(0, name.rfind('.'));
}

BundleLibItem* BundleLibrary::GetBundleByName(std::string_view bundleName, bool nullAllowed) {
    if (bundleName.empty()) throw Base::Error("bundleName is not defined");
    // The pointers lead into the loaded items, so OnClear must empty the map before another
    // document is used. Of titles that differ only in case, the later item wins.
    if (_bundlesByName.empty())
        for (BundleLibItem& item : EnumerateItems()) _bundlesByName[Base::ToLower(item.title)] = &item;
    const auto found = _bundlesByName.find(Base::ToLower(bundleName));
    if (found != _bundlesByName.end()) return found->second;
    if (nullAllowed) return nullptr;
    throw Base::Error("Bundle lib item with name '" + std::string(bundleName) + "' not found!");
}

bool BundleLibrary::TestItemIsValid(BundleLibItem& item) {
    const BundleLibItemFile& file = item.bundleFile();
    // A checksum of "undefined" logs both messages; an empty binary with a good checksum logs only
    // this one.
    if (file.binary.empty() || file.crc == UNDEFINED) Debug::LogErrorFormat("Бандл id: {0} - нет файла!", item.id);
    if (file.crc.empty() || file.crc == UNDEFINED) Debug::LogErrorFormat("Бандл id: {0} - неверный CRC!", item.id);
    return true;
}

} // namespace Quillmont::Core
