/*
 * Manages the folder of downloaded bundles, where each version is a file such as coat/12.bundle.
 * VersionOf decides what counts as a version, both for the list that Versions gives and for the
 * tidying that IsReady starts. Tidying and expiry run on workers, while Clear deletes before it
 * returns.
 */
#include "platform/assets/BundleCache.h"
#include "base/Log.h"
#include "base/Text.h"
#include "platform/files/Files.h"
#include "platform/loop/Workers.h"
#include <atomic>
#include <charconv>
#include <filesystem>
#include <functional>

namespace Quillmont::Platform {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view ENDING = ".bundle";

// The number must fill the whole name before the ending: "12.bundle" gives 12, while "12a.bundle",
// ".bundle" and a number beyond 32 bits give none.
std::optional<std::uint32_t> VersionOf(std::string_view fileName) {
    if (!fileName.ends_with(ENDING)) return std::nullopt;
    fileName.remove_suffix(ENDING.size());
    std::uint32_t version = 0;
    const auto [end, fault] = std::from_chars(fileName.data(), fileName.data() + fileName.size(), version);
    return fault == std::errc() && end == fileName.data() + fileName.size() ? std::optional(version) : std::nullopt;
}

/// Whatever goes wrong with one file, the others get their turn.
void DeleteFiles(const fs::path& folder, const std::function<bool(const fs::directory_entry&)>& isOld) {
    std::error_code fault;
    // Collected first and deleted afterwards, so that the walk is not disturbed by its own
    // deletions. A missing folder sets `fault`, and the list stays empty.
    std::vector<fs::path> old;
    for (fs::recursive_directory_iterator at(folder, fault), end; !fault && at != end; at.increment(fault))
        if (std::error_code gone; at->is_regular_file(gone) && isOld(*at)) old.push_back(at->path());
    for (const fs::path& file : old) {
        fs::remove(file, fault);
        fs::remove(file.parent_path(), fault); // unless others lie there
    }
}

} // namespace

std::string BundleCache::Folder() { return Files::DataFolder() + "/Bundles"; }

std::string BundleCache::FileOf(const std::string& name, std::uint32_t version) {
    return Base::Format("{0}/{1}/{2}{3}", Folder(), name, version, ENDING);
}

bool BundleCache::IsReady() {
    enum EState { Untouched, Tidying, Ready };
    static std::atomic<int> state = Untouched;
    int untouched = Untouched;
    // However many threads ask, one exchange succeeds and starts the worker; the others only read
    // the state. Ready is set after the deleting, so nobody is told too early.
    if (state.compare_exchange_strong(untouched, Tidying))
        Workers::Run([folder = Folder()] {
            DeleteFiles(folder, [](const auto& file) { return !VersionOf(file.path().filename().string()); });
            state = Ready;
        });
    return state == Ready;
}

std::optional<std::string> BundleCache::NameOf(std::string_view path) {
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole path stays.
    path = path.substr(path.rfind('/') + 1);
    const std::string name(path.substr(0, path.rfind('.')));
    return Files::Inside(Folder(), name) ? std::optional(name) : std::nullopt;
}

std::vector<std::uint32_t> BundleCache::Versions(const std::string& name) {
    std::vector<std::uint32_t> versions;
    if (const auto folder = Files::Inside(Folder(), name))
        for (const std::string& file : Files::List(*folder))
            if (const auto version = VersionOf(file)) versions.push_back(*version);
    return versions;
}

bool BundleCache::Clear(const std::string& name) {
    const auto folder = Files::Inside(Folder(), name);
    if (!folder) return false;
    try {
        if (Files::Exists(*folder)) Files::DeleteTree(*folder);
        return true;
    } catch (const FileError& error) {
        Base::Log::Warning(error.Message());
        return false;
    }
}

void BundleCache::SetExpirationDelay(std::int64_t seconds) {
    // The limit is fixed at the call, not when the worker starts: with 3600, files last written
    // more than an hour before the call go.
    Workers::Run([folder = Folder(), oldest = fs::file_time_type::clock::now() - std::chrono::seconds(seconds)] {
        DeleteFiles(folder, [oldest](const fs::directory_entry& file) {
            std::error_code fault;
            const fs::file_time_type used = file.last_write_time(fault);
            // A file whose time cannot be read is kept.
            return !fault && used < oldest;
        });
    });
}

} // namespace Quillmont::Platform
