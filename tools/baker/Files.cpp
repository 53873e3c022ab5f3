/*
 * Writes a file only when its bytes differ, by way of a temporary neighbour and a rename, and
 * turns bytes into a name of fixed length.
 */
#include "baker/Files.h"
#include "base/Error.h"
#include "platform/files/Files.h"
#include <atomic>
#include <fstream>
#include <unistd.h>

namespace Quillmont::Bake {

bool WriteFile(const std::filesystem::path& path, std::string_view bytes) {
    std::error_code error;
    if (std::filesystem::file_size(path, error) == bytes.size() && !error && Platform::Files::Read(path) == bytes)
        return false;
    std::filesystem::create_directories(path.parent_path());
    // Equal recipes may write one file at the same time.
    static std::atomic<int> count = 0;
    // Process id and counter keep writers apart, and since the half-written file lies in the
    // target's own folder, the rename replaces the target in one step on one file system.
    const std::filesystem::path half = path.string() + "." + std::to_string(getpid()) + "-" + std::to_string(++count);
    {
        std::ofstream out(half, std::ios::binary);
        out.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
        if (!out.flush()) throw Base::Error("cannot write " + half.string());
    }
    std::filesystem::rename(half, path);
    return true;
}

std::string Digest(std::string_view bytes) {
    std::uint64_t a = 0xcbf29ce484222325u, b = 0x9e3779b97f4a7c15u;
    for (const char c : bytes) {
        const auto byte = static_cast<std::uint8_t>(c);
        a = (a ^ byte) * 0x100000001b3u;
        b = (b + byte) * 0xff51afd7ed558ccdu;
        // Products carry bits only upwards; this brings high ones back down.
        b ^= b >> 29;
    }
    // Zeros are kept, so the text has 32 digits.
    std::string text;
    for (std::uint64_t half : {a, b})
        for (int shift = 60; shift >= 0; shift -= 4) text += "0123456789abcdef"[(half >> shift) & 15];
    return text;
}

} // namespace Quillmont::Bake
