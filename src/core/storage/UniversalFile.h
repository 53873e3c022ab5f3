#pragma once
#include "base/Event.h"
#include <string>
#include <string_view>

namespace Quillmont::Core {

/// Whole files by their full paths. A save that fails leaves the old file as it was.
class UniversalFile {
public:
    /// The failure codes that mean a full disk.
    static constexpr int HR_ERROR_HANDLE_DISK_FULL = -2147024857;
    static constexpr int HR_ERROR_DISK_FULL = -2147024784;

    /// Raised when a file or a folder could not be made for want of space.
    static Base::Event<>& OnDiskFull();
    static void NotifyDiskFull() { OnDiskFull().Raise(); }

    /// Failures are logged; the answer is whether it worked.
    static bool Save(const std::string& path, std::string_view bytes);
    static bool CreateDirectory(const std::string& path);
    /// Empty when it can't be read.
    static std::string LoadText(const std::string& path);
    static std::string LoadBytes(const std::string& path); ///< throws when it can't be read
    static void Delete(const std::string& path);
    static bool Exists(const std::string& path);
};

} // namespace Quillmont::Core
