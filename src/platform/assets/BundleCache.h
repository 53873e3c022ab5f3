#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Quillmont::Platform {

/// Bundles that came over the network, each in a folder of its name with one file for each version. What stands there
/// is whole: files are written and checked beside it first. A `BundleRequest` fills it.
class BundleCache {
public:
    static std::string Folder();
    /// False until what a crash has left behind is cleared away, beside the game. The first who asks starts that.
    static bool IsReady();

    /// "clothes/coat-1a2b.bundle" is kept as "coat-1a2b". None when a path from outside names nothing that a folder
    /// could be called.
    static std::optional<std::string> NameOf(std::string_view path);
    static std::vector<std::uint32_t> Versions(const std::string& name);
    /// All versions; false when the device refuses. One that is not there is fine.
    static bool Clear(const std::string& name);
    /// Deletes, beside the game, what nobody has asked for in so many seconds.
    static void SetExpirationDelay(std::int64_t seconds);

private:
    friend class BundleRequest;
    static std::string FileOf(const std::string& name, std::uint32_t version);
};

} // namespace Quillmont::Platform
