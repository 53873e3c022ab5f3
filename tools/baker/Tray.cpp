/*
 * Writes baked files loose, one folder for each bundle, and packs those folders into bundle files.
 * Put and Keep note the wanted names in _names; Pack takes that map as the full list, deletes what
 * is not in it and packs again only where a bundle is out of date or damaged. So Pack must come
 * after the last Put and Keep.
 */
#include "baker/Tray.h"
#include "Parallel.h"
#include "baker/Files.h"
#include "base/Error.h"
#include "base/Text.h"
#include "platform/assets/BundleFile.h"
#include "platform/files/Files.h"
#include <vector>

namespace Quillmont::Bake {

namespace {

namespace fs = std::filesystem;

/// Names may have folders in them.
std::vector<std::string> FilesBelow(const fs::path& folder) {
    std::vector<std::string> files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
        if (!entry.is_directory()) files.push_back(entry.path().lexically_relative(folder).string());
    return files;
}

/// Whatever came or went has changed the folder that it lies in.
fs::file_time_type LastChange(const fs::path& folder) {
    // The iterator does not give the folder itself, so its own time is the start.
    fs::file_time_type last = fs::last_write_time(folder);
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_directory()) last = std::max(last, entry.last_write_time());
    return last;
}

/// A newer program may pack in another way.
bool IsUpToDate(const fs::path& file, const fs::path& folder) {
    // Asked first, as last_write_time throws for a missing file. Equal times count as out of date.
    return fs::exists(file) &&
           std::max(LastChange(folder), fs::last_write_time("/proc/self/exe")) < fs::last_write_time(file);
}

/// A full disk or a crash may have damaged it since.
bool IsSound(const fs::path& file) {
    try {
        const Platform::BundleFile bundle(file);
        for (const Platform::BundleEntry& entry : bundle.Index().entries) bundle.Read(entry);
        return true;
    } catch (const Base::Error&) {
        return false;
    }
}

} // namespace

void Tray::Put(const std::string& bundle, const std::string& name, std::string_view bytes) {
    if (bundle.empty()) throw Base::Error(name + " belongs to no bundle");
    {
        // The lock covers only the names, so threads can write at the same time; a name is taken
        // before its file is written, so no two calls of Put write the same one.
        const std::lock_guard guard(_lock);
        if (!_names[bundle].insert(name).second) throw Base::Error("two things are called " + name + " in " + bundle);
    }
    WriteFile(_output / "loose" / bundle / name, bytes);
}

bool Tray::Keep(const std::string& bundle, const std::string& names) {
    std::set<std::string> files;
    for (const std::string_view name : Base::Split(names, '\n'))
        if (!name.empty()) files.emplace(name);
    // All files are looked for before any name is noted, so a false leaves _names as it was.
    for (const std::string& file : files)
        if (!std::filesystem::exists(_output / "loose" / bundle / file)) return false;
    _names[bundle].merge(files);
    return true;
}

void Tray::Pack() {
    for (const std::string& bundle : Platform::Files::List(_output / "loose"))
        if (!_names.contains(bundle)) {
            fs::remove(FileOf(bundle));
            fs::remove_all(_output / "loose" / bundle);
        }
    std::vector<std::string> bundles;
    for (const auto& [bundle, names] : _names) {
        const fs::path folder = _output / "loose" / bundle;
        // Must come before the check of times below: removing a file changes its folder's time,
        // which is how a bundle that only lost something gets packed again.
        for (const std::string& name : FilesBelow(folder))
            if (!names.contains(name)) fs::remove(folder / name);
        bundles.push_back(bundle);
    }
    fs::create_directories(_output / "bundles");
    // The workers only read _names, and each writes a bundle file of its own.
    Parallel(bundles.size(), [&](std::size_t index) {
        const std::string& bundle = bundles[index];
        if (IsUpToDate(FileOf(bundle), _output / "loose" / bundle) && IsSound(FileOf(bundle))) return;
        Platform::BundleWriter writer;
        for (const std::string& name : _names.at(bundle)) {
            const std::string bytes = Platform::Files::Read(_output / "loose" / bundle / name);
            writer.Add(name, {reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()});
        }
        writer.Write(FileOf(bundle));
    });
}

} // namespace Quillmont::Bake
