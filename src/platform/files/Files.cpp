/*
 * Reads and writes whole files, lists and deletes them, and judges whether a path lies in the data
 * or the shipped folder. Files::Write runs through FileWriter: the constructor makes the folders
 * and opens a temporary file beside the target, Write fills it, and Commit renames it onto the
 * target. Without a finished Commit the destructor deletes the temporary file. The two folder
 * paths are shared by the whole program, as is the set of temporary names now in use, which has
 * its own lock. System errors mostly become a FileError that carries the error number.
 */
#include "platform/files/Files.h"
#include "base/ScopeGuard.h"
#include "base/Text.h"
#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <mutex>
#include <set>
#include <sys/stat.h>
#include <unistd.h>

namespace Quillmont::Platform {
namespace {

namespace fs = std::filesystem;

std::string DefaultDataFolder() {
    if (const char* own = std::getenv("MAPLE_DATA"); own && *own) return own;
    // A relative XDG_DATA_HOME is passed over, while MAPLE_DATA above is taken as it stands unless
    // it is empty.
    if (const char* shared = std::getenv("XDG_DATA_HOME"); shared && *shared == '/')
        return std::string(shared) + "/maple-grove";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : "") + "/.local/share/maple-grove";
}

/// `content` beside the folder of the program.
std::string DefaultShippedFolder() {
    std::error_code fault;
    // The link names the running program: /opt/grove/bin/game gives /opt/grove/content.
    const fs::path program = fs::read_symlink("/proc/self/exe", fault);
    return (program.parent_path().parent_path() / "content").string();
}

std::string& DataPath() {
    // Allocated and not freed, so the path can still be used while the program ends. The
    // environment is read once, at the first call.
    static auto* path = new std::string(DefaultDataFolder());
    return *path;
}

std::string& ShippedPath() {
    static auto* path = new std::string(DefaultShippedFolder());
    return *path;
}

void Check(const std::error_code& fault, std::string_view operation, const std::string& path) {
    if (fault) throw FileError(operation, path, fault.value());
}

/// Names for files in the making: beside the file, so that the rename stays on one disk; one for each writer; and the
/// same ones again and again, so that what a crash leaves behind is overwritten.
class TemporaryNames {
public:
    // Takes the lowest free name: two writers of a.json at once get a.json.part and a.json.part1.
    // Each name taken must be given back with Release, or later writers move on to higher numbers.
    static std::string Take(const std::string& path) {
        const std::lock_guard lock(_mutex);
        for (int i = 0;; ++i) {
            std::string name = path + (i == 0 ? ".part" : Base::Format(".part{0}", i));
            if (_taken.insert(name).second) return name;
        }
    }
    static void Release(const std::string& name) {
        const std::lock_guard lock(_mutex);
        _taken.erase(name);
    }

private:
    inline static std::mutex _mutex;
    inline static std::set<std::string> _taken;
};

// Compares resolved paths part by part, so /data/grove2 is not inside /data/grove as it would be
// by plain text. The folder itself does not count as inside, which keeps DeleteTree from removing
// the whole data folder. The second call may clear a fault of the first; that one still shows as
// an empty `home`.
bool IsInside(const std::string& folder, const std::string& path) {
    std::error_code fault;
    const fs::path home = fs::weakly_canonical(folder, fault), whole = fs::weakly_canonical(path, fault);
    return !fault && !home.empty() && whole != home &&
           std::mismatch(home.begin(), home.end(), whole.begin(), whole.end()).first == home.end();
}

} // namespace

FileError::FileError(std::string_view operation, std::string_view path, int errorNumber)
    : Error(Base::Format("can't {0} {1}: {2}", operation, path, std::generic_category().message(errorNumber))),
      _errorNumber(errorNumber) {}

// A used-up disk quota counts as a full disk too.
bool FileError::IsDiskFull() const { return _errorNumber == ENOSPC || _errorNumber == EDQUOT; }

const std::string& Files::DataFolder() { return DataPath(); }
void Files::SetDataFolder(std::string path) { DataPath() = std::move(path); }
const std::string& Files::ShippedFolder() { return ShippedPath(); }
void Files::SetShippedFolder(std::string path) { ShippedPath() = std::move(path); }

std::string Files::Read(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) throw FileError("read", path, errno);
    const Base::ScopeGuard close([file] { ::close(file); });
    struct stat info;
    if (::fstat(file, &info) != 0) throw FileError("read", path, errno);
    // With 10 bytes in the file the buffer has 11: the first read can take all 10, and the next
    // finds the end in the spare byte without growing the buffer.
    std::string bytes(static_cast<std::size_t>(std::max<off_t>(info.st_size, 0)) + 1, '\0'); // room to see the end
    std::size_t have = 0;
    for (;;) {
        // There must be room before each read: a read of zero bytes returns 0 and would pass for
        // the end of the file.
        if (have == bytes.size()) bytes.resize(have + 4096); // it may have grown, or not tell its size
        const ssize_t got = ::read(file, bytes.data() + have, bytes.size() - have);
        // A signal broke off the call before it read anything, so it is simply repeated.
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) throw FileError("read", path, errno);
        if (got == 0) break;
        have += static_cast<std::size_t>(got);
    }
    bytes.resize(have);
    return bytes;
}

std::optional<std::string> Files::TryRead(const std::string& path) {
    try {
        return Read(path);
    } catch (const FileError&) {
        return std::nullopt;
    }
}

void Files::Write(const std::string& path, std::string_view bytes) {
    FileWriter writer(path);
    writer.Write(bytes);
    writer.Commit();
}

bool Files::Exists(const std::string& path) { return ::access(path.c_str(), F_OK) == 0; }

std::uint64_t Files::Size(const std::string& path) {
    std::error_code fault;
    const std::uintmax_t size = fs::file_size(path, fault);
    Check(fault, "measure", path);
    return size;
}

void Files::CreateFolder(const std::string& path) {
    std::error_code fault;
    fs::create_directories(path, fault);
    Check(fault, "create the folder", path);
}

std::vector<std::string> Files::List(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code fault;
    // An error ends the loop without a throw, and the names found so far are returned.
    for (fs::directory_iterator at(folder, fault), end; !fault && at != end; at.increment(fault))
        names.push_back(at->path().filename().string());
    std::ranges::sort(names);
    return names;
}

void Files::Delete(const std::string& path) {
    if (::unlink(path.c_str()) != 0 && errno != ENOENT) throw FileError("delete", path, errno);
}

void Files::DeleteTree(const std::string& path) {
    // This check must come before remove_all, which deletes everything below the path. A refusal
    // is reported as EPERM.
    if (!IsInside(DataFolder(), path)) throw FileError("delete", path, EPERM);
    std::error_code fault;
    fs::remove_all(path, fault);
    Check(fault, "delete", path);
}

void Files::Rename(const std::string& from, const std::string& to) {
    if (::rename(from.c_str(), to.c_str()) != 0) throw FileError("replace", to, errno);
}

bool Files::IsOurs(const std::string& path) { return IsInside(DataFolder(), path) || IsInside(ShippedFolder(), path); }

// Looks at the text alone and does not touch the disk, so links are not followed here as they are
// in IsOurs. Any ".." part is refused, even in "a/../b", which would stay inside.
std::optional<std::string> Files::Inside(std::string_view folder, std::string_view name) {
    if (name.empty() || name.front() == '/' || name.find('\0') != std::string_view::npos ||
        name.find('\\') != std::string_view::npos)
        return std::nullopt;
    for (const std::string& part : Base::Split(name, '/'))
        if (part.empty() || part == "." || part == "..") return std::nullopt;
    return std::string(folder) + "/" + std::string(name);
}

FileWriter::FileWriter(std::string path) : _path(std::move(path)) {
    const std::size_t folder = _path.rfind('/');
    // A bare name has no folder to make, and neither has "/name", where the slash is at 0.
    if (folder != std::string::npos && folder > 0) Files::CreateFolder(_path.substr(0, folder));
    _temporary = TemporaryNames::Take(_path);
    _file = ::open(_temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (_file >= 0) return;
    // Kept at once, because the calls that follow may change errno. The destructor does not run
    // when a constructor throws, so the name has to be released here.
    const int reason = errno;
    TemporaryNames::Release(_temporary);
    throw FileError("write", _path, reason);
}

FileWriter::~FileWriter() {
    if (_file >= 0) ::close(_file);
    // The file must be gone before its name is released: another writer could otherwise take the
    // name and have its new file deleted.
    if (!_isCommitted) ::unlink(_temporary.c_str());
    TemporaryNames::Release(_temporary);
}

void FileWriter::Write(std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t written = ::write(_file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) throw FileError("write", _path, errno);
        // The system may take fewer bytes than offered: after 4 of 10 the loop goes on with the
        // other 6.
        bytes.remove_prefix(static_cast<std::size_t>(written));
    }
}

void FileWriter::Commit() {
    // The bytes must reach the disk before the rename makes them visible under the real name. The
    // exchange marks the descriptor as closed even when close fails, so the destructor does not
    // close it a second time.
    if (::fsync(_file) != 0 || ::close(std::exchange(_file, -1)) != 0) throw FileError("write", _path, errno);
    Files::Rename(_temporary, _path);
    _isCommitted = true;
}

} // namespace Quillmont::Platform
