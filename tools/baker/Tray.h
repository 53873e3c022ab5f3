#pragma once
#include <filesystem>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <string_view>

namespace Quillmont::Bake {

/// What has been baked, bundle by bundle: loose files for people to look at, packed into the files that the game loads.
class Tray {
public:
    /// Loose files go to `output`/loose, bundles to `output`/bundles.
    explicit Tray(std::filesystem::path output) : _output(std::move(output)) {}

    /// The ending of the name says what it is. Any thread.
    void Put(const std::string& bundle, const std::string& name, std::string_view bytes);
    /// Files that an earlier bake has made, one a line, are still good. False when one of them is gone; then nothing is
    /// kept.
    bool Keep(const std::string& bundle, const std::string& names);
    /// Forgets what no recipe makes any more and packs the bundles that have changed.
    void Pack();
    std::filesystem::path FileOf(const std::string& bundle) const { return _output / "bundles" / (bundle + ".bundle"); }
    const std::map<std::string, std::set<std::string>>& Bundles() const { return _names; }

private:
    std::filesystem::path _output;
    std::mutex _lock;
    std::map<std::string, std::set<std::string>> _names; ///< of the files of each bundle
};

} // namespace Quillmont::Bake
