/*
 * Swaps the data folder and the remembered preferences together, and can be nested as long as the
 * last one made goes first.
 */
#pragma once
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"
#include <cstdlib>
#include <filesystem>

namespace Quillmont::Platform {

/// An empty folder that is the game's data folder as long as it stands.
class TemporaryFolder {
public:
    TemporaryFolder() : _before(Files::DataFolder()) {
        // mkdtemp writes the folder's final name over the X's, so it needs a string of its own to
        // change.
        std::string pattern = (std::filesystem::temp_directory_path() / "maple-test-XXXXXX").string();
        _path = ::mkdtemp(pattern.data());
        Files::SetDataFolder(_path);
        Preferences::Reload();
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    ~TemporaryFolder() {
        // Forgotten before the folder changes back, so that nothing set here passes for the
        // earlier folder's.
        Preferences::Reload();
        Files::SetDataFolder(_before);
        // With an error code remove_all reports a failure there instead of throwing out of a
        // destructor.
        std::error_code ignored;
        std::filesystem::remove_all(_path, ignored);
    }
    const std::string& Path() const { return _path; }

private:
    std::string _before, _path;
};

} // namespace Quillmont::Platform
