#pragma once
#include "base/Callback.h"
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Quillmont::Core {

/// Files that the server hands out to everybody. Nothing is signed, queued or tried again: a transfer that fails fails
/// its operation, and the log says why. Each operation answers once. `base` is the static address of the session
/// unless another one is given.
class StaticContentUtil {
public:
    static constexpr std::size_t MAX_PARALLEL_DOWNLOAD_COUNT = 16;

    /// The text, or null after any failure.
    static void LoadTextAsync(const std::string& subUrl, Base::Action<const std::string*> onDone, float timeOut,
                              const std::string& base = StaticBase());
    /// Whether the file stands there. Until all of it has come, the one that stood there before stays.
    static void DownloadToFileAsync(const std::string& subUrl, const std::string& file, Base::Action<bool> onDone,
                                    const std::string& base = StaticBase());

    struct Job {
        std::string subUrl, file;
    };
    struct CancellationToken {
        bool isCanceled = false; ///< looked at before each further file
    };
    struct ListOptions {
        Base::Action<int, int> onProgress = {}; ///< files that are there, and all of them
        float timeOut = 60;                     ///< of each file
        std::shared_ptr<const CancellationToken> token = {};
        std::optional<std::string> base = {};
    };
    /// In their order, so many at a time. The first failure ends all; what has come by then stays.
    static void DownloadFilesAsync(std::vector<Job> jobs, Base::Action<bool> onDone, ListOptions options);

    // The same for those who can't go on without: the whole game stands still meanwhile.

    static std::optional<std::string> LoadText(const std::string& subUrl, float timeOut,
                                               const std::string& base = StaticBase());
    static bool DownloadToFile(const std::string& subUrl, const std::string& file,
                               const std::string& base = StaticBase());
    static bool DownloadFiles(std::vector<Job> jobs, const std::string& base = StaticBase());

    /// Empty, with an error in the log, when either part is.
    static std::string GetFullUrl(const std::string& base, const std::string& subUrl);

private:
    static std::string StaticBase(); ///< empty without a session
};

} // namespace Quillmont::Core
