#pragma once
#include <atomic>
#include <filesystem>
#include <functional>
#include <mutex>
#include <set>
#include <string>

namespace Quillmont::Bake {

/// What has been drawn or played, kept from one bake to the next under a digest of all that it came from.
class Pantry {
public:
    explicit Pantry(std::filesystem::path folder) : _folder(std::move(folder)) {}

    /// What `source` gave before, or else what `make` gives now. Any thread.
    std::string Get(std::string_view source, const std::function<std::string()>& make);
    /// What this source gave is still needed. The answer is its digest.
    std::string Keep(std::string_view source);
    int MadeCount() const { return _madeCount; }
    /// Throws away what nobody has asked for this time.
    void Tidy() const;

private:
    std::filesystem::path _folder;
    std::mutex _lock;
    std::set<std::string> _wanted;
    std::atomic<int> _madeCount = 0;
};

} // namespace Quillmont::Bake
