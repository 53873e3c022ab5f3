#pragma once
#include "base/Json.h"
#include "platform/assets/Asset.h"
#include <cstdint>
#include <filesystem>
#include <span>
#include <vector>

namespace Quillmont::Platform {

/// One asset in a bundle's file.
struct BundleEntry {
    EAssetKind kind = EAssetKind::Data;
    std::string path;         ///< without ending, as in "windows/Shop"
    std::uint64_t place = 0;  ///< of its bytes, from the end of the index
    std::uint64_t packed = 0; ///< compressed size
    std::uint64_t size = 0;
    std::uint32_t check = 0; ///< crc of the plain bytes
    void Fields(Base::JsonFields& fields);
};

/// What a bundle's file says about itself: all its assets, and the names of what lies inside its atlases.
struct BundleIndex {
    struct Sheet {
        std::string atlas;
        std::vector<std::string> sprites;
        std::vector<std::string> pages;
        std::vector<std::size_t> places;                      ///< the page of each sprite
        std::map<std::string, std::vector<std::string>> sets; ///< sprites that belong together, in order
        void Fields(Base::JsonFields& fields);
    };
    std::vector<BundleEntry> entries;
    std::vector<Sheet> sheets;
    void Fields(Base::JsonFields& fields);
};

/// The file of a bundle: a head, the index, and each asset compressed on its own, so that each can be read alone.
/// Nothing in it is trusted: a damaged file throws and never reads past its end. Any thread may read.
class BundleFile {
public:
    explicit BundleFile(const std::filesystem::path& path);
    ~BundleFile();
    BundleFile(const BundleFile&) = delete;
    BundleFile& operator=(const BundleFile&) = delete;

    const std::string& Name() const { return _name; }
    const BundleIndex& Index() const { return _index; }
    std::vector<std::uint8_t> Read(const BundleEntry& entry) const;

private:
    void ReadIndex();
    std::vector<std::uint8_t> ReadBytes(std::uint64_t place, std::uint64_t size) const;
    [[noreturn]] void FailDamaged(std::string_view what) const;

    std::string _name;
    int _file = -1;
    std::uint64_t _size = 0, _start = 0;
    BundleIndex _index;
};

/// Writes what BundleFile reads. The same assets give the same bytes.
class BundleWriter {
public:
    /// The ending names the kind:
    ///
    ///     .template.json .scene.json .clip.json .animator.json .material.json .timeline.json .target.json
    ///     .sounds.json .atlas.json .json .png .ttf .otf .ogg .wav .flac .webm
    ///
    /// Throws for any other one, and for a second asset of the same kind and path.
    void Add(std::string_view path, std::span<const std::uint8_t> bytes);
    /// Replaces the file only when it is complete.
    void Write(const std::filesystem::path& path) const;

private:
    void AddSheet(const std::string& atlas, const Base::Json& json);

    BundleIndex _index;
    std::vector<std::vector<std::uint8_t>> _packed;
    std::uint64_t _end = 0;
};

} // namespace Quillmont::Platform
