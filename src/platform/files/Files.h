#pragma once
#include "base/Error.h"
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Quillmont::Platform {

/// A file operation that failed, with the system's reason.
class FileError : public Base::Error {
public:
    FileError(std::string_view operation, std::string_view path, int errorNumber);
    int ErrorNumber() const { return _errorNumber; }
    bool IsDiskFull() const;

private:
    int _errorNumber;
};

/// Whole files, in full paths. What fails throws a FileError.
class Files {
public:
    /// Where the game writes; ends without a slash. The user's own data folder unless MAPLE_DATA names another.
    static const std::string& DataFolder();
    static void SetDataFolder(std::string path);
    /// What came with the game; nothing writes there.
    static const std::string& ShippedFolder();
    static void SetShippedFolder(std::string path);

    static std::string Read(const std::string& path);
    static std::optional<std::string> TryRead(const std::string& path); ///< none when it cannot be read
    /// The file changes when all of it is on the disk: whoever reads sees the old one or the new one, also after a
    /// crash or a full disk. Missing folders are made. May be called from any thread.
    static void Write(const std::string& path, std::string_view bytes);

    static bool Exists(const std::string& path); ///< a file or a folder
    static std::uint64_t Size(const std::string& path);
    static void CreateFolder(const std::string& path); ///< with all missing parents
    /// Names of the files and folders inside, sorted; empty when there is no such folder.
    static std::vector<std::string> List(const std::string& folder);
    static void Delete(const std::string& path); ///< one file; a missing one is fine
    /// A folder with all that it holds. Refused outside the data folder.
    static void DeleteTree(const std::string& path);
    /// Puts a file in another's place in one step.
    static void Rename(const std::string& from, const std::string& to);

    /// Whether the path lies in the data or the shipped folder, links followed.
    static bool IsOurs(const std::string& path);
    /// `folder` and `name` as one path, for names that came from outside: none when the name would leave the folder.
    static std::optional<std::string> Inside(std::string_view folder, std::string_view name);
};

/// Writes a file piece by piece. It appears under its name with Commit; without that nothing stays behind.
class FileWriter {
public:
    explicit FileWriter(std::string path); ///< missing folders are made
    FileWriter(const FileWriter&) = delete;
    FileWriter& operator=(const FileWriter&) = delete;
    ~FileWriter();

    void Write(std::string_view bytes);
    void Commit();

private:
    std::string _path, _temporary;
    int _file = -1;
    bool _isCommitted = false;
};

} // namespace Quillmont::Platform
