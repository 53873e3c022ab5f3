/*
 * Reads and writes bundle files: a head of fixed size, an index as JSON, then the assets, each
 * packed by itself with zstd. BundleFile checks the head and the index once on opening and each
 * asset whenever it is read, so that damage ends in an exception. BundleWriter collects packed
 * assets and their entries through Add and puts them out in Write. Both sides must agree on the
 * head and on places that count from the end of the index.
 */
#include "platform/assets/BundleFile.h"
#include "platform/assets/PixelBytes.h"
#include "platform/crypto/Crypto.h"
#include "platform/draw/Texture.h"
#include "platform/files/Files.h"
#include "platform/scene/EnumNames.h"
#include <algorithm>
#include <cstring>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zstd.h>

namespace Quillmont::Platform {
namespace {

constexpr char MAGIC[8] = {'M', 'G', 'B', 'U', 'N', 'D', 'L', '3'};
// One GiB. Read makes room for the unpacked size before it unpacks, so this bounds what a wrong
// index can ask for.
constexpr std::uint64_t LARGEST_ASSET = 1u << 30;
constexpr int COMPRESSION = 9;

/// The first bytes of the file; the index follows, then the assets.
struct Head {
    // Copied to and from the file as raw memory, so order and width of these fields are part of
    // the format: 8 + 4 + 4 = 16 bytes.
    char magic[8];
    std::uint32_t indexSize;
    std::uint32_t indexCheck;
};

std::string_view AsText(std::span<const std::uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

struct Ending {
    std::string_view text;
    EAssetKind kind;
};
/// Longer endings stand before those that they end with.
constexpr Ending ENDINGS[] = {
    {".template.json", EAssetKind::Template},
    {".scene.json", EAssetKind::Template},
    {".clip.json", EAssetKind::Clip},
    {".animator.json", EAssetKind::AnimatorController},
    {".material.json", EAssetKind::Material},
    {".timeline.json", EAssetKind::Timeline},
    {".target.json", EAssetKind::RenderTexture},
    {".sounds.json", EAssetKind::AudioDatabase},
    {".atlas.json", EAssetKind::Atlas},
    {".json", EAssetKind::Data},
    {".png", EAssetKind::Texture},
    {".ttf", EAssetKind::Font},
    {".otf", EAssetKind::Font},
    {".ogg", EAssetKind::AudioClip},
    {".wav", EAssetKind::AudioClip},
    {".flac", EAssetKind::AudioClip},
    {".webm", EAssetKind::Video},
};

} // namespace

// Serves both directions: the name is set from the present kind, may be replaced while reading,
// and is then turned back into a kind. When writing, it finds the same kind again.
void BundleEntry::Fields(Base::JsonFields& fields) {
    std::string kindName(NameOf(kind)); // numbers would shift when a kind is added
    fields("kind", kindName);
    const auto found = FindEnum<EAssetKind>(kindName);
    if (!found) throw Base::Error("unknown kind of asset: " + kindName);
    kind = *found;
    fields("path", path)("place", place)("packed", packed)("size", size)("check", check);
}
void BundleIndex::Sheet::Fields(Base::JsonFields& fields) {
    fields("atlas", atlas)("sprites", sprites)("pages", pages)("places", places)("sets", sets);
}
void BundleIndex::Fields(Base::JsonFields& fields) { fields("entries", entries)("sheets", sheets); }

BundleFile::BundleFile(const std::filesystem::path& path) : _name(path.stem()) {
    _file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (_file < 0) throw Base::Error("bundle " + _name + " cannot be opened: " + std::strerror(errno));
    try {
        ReadIndex();
    } catch (...) {
        // No destructor runs when a constructor throws, so the descriptor must be closed here.
        close(_file);
        throw;
    }
}

BundleFile::~BundleFile() { close(_file); }

void BundleFile::FailDamaged(std::string_view what) const {
    throw Base::Error("bundle " + _name + " is damaged: " + std::string(what));
}

void BundleFile::ReadIndex() {
    struct stat about {};
    if (fstat(_file, &about) != 0 || about.st_size < static_cast<off_t>(sizeof(Head))) FailDamaged("no head");
    // Must be set before the first ReadBytes, which measures every request against it.
    _size = static_cast<std::uint64_t>(about.st_size);
    Head head;
    std::memcpy(&head, ReadBytes(0, sizeof head).data(), sizeof head);
    if (std::memcmp(head.magic, MAGIC, sizeof MAGIC) != 0) FailDamaged("another format");
    const auto bytes = ReadBytes(sizeof head, head.indexSize);
    const std::string_view text = AsText(bytes);
    // Places of entries count from here: with an index of 500 bytes this is 516, and an entry at
    // place 100 lies at byte 616 of the file.
    _start = sizeof head + head.indexSize;
    // Checked before parsing, so that a damaged index is reported as such and not as faulty JSON.
    if (Crypto::Crc32(text) != head.indexCheck) FailDamaged("index");
    _index = Base::FromJson<BundleIndex>(text);
    for (const BundleEntry& entry : _index.entries)
        if (entry.size > LARGEST_ASSET) FailDamaged(entry.path);
    // Bundle uses these places as indexes into the pages without a check of its own.
    for (const BundleIndex::Sheet& sheet : _index.sheets)
        if (sheet.places.size() != sheet.sprites.size() ||
            std::ranges::any_of(sheet.places, [&](std::size_t page) { return page >= sheet.pages.size(); }))
            FailDamaged(sheet.atlas);
}

std::vector<std::uint8_t> BundleFile::ReadBytes(std::uint64_t place, std::uint64_t size) const {
    // Subtracts instead of adding, as a sum of two large values could wrap. With 1000 bytes in the
    // file, 200 at place 900 fail because only 100 are left.
    if (place > _size || size > _size - place) FailDamaged("it is cut off");
    std::vector<std::uint8_t> bytes(size);
    for (std::size_t done = 0; done < size;) {
        // pread takes its own place and moves no shared position, so several workers can read from
        // one file at once. It may give fewer bytes than asked for, hence the loop; a signal only
        // means another try, and 0 means that the file has ended early.
        const ssize_t count = pread(_file, bytes.data() + done, size - done, static_cast<off_t>(place + done));
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) FailDamaged("it cannot be read");
        done += static_cast<std::size_t>(count);
    }
    return bytes;
}

std::vector<std::uint8_t> BundleFile::Read(const BundleEntry& entry) const {
    if (entry.place > _size) FailDamaged(entry.path); // the sum below must not wrap
    const auto packed = ReadBytes(_start + entry.place, entry.packed);
    std::vector<std::uint8_t> bytes(entry.size);
    const std::size_t size = ZSTD_decompress(bytes.data(), bytes.size(), packed.data(), packed.size());
    // On a fault zstd returns an error code as a very large number, which cannot equal a size
    // within the limit, so one comparison covers both cases.
    if (size != entry.size || Crypto::Crc32(AsText(bytes)) != entry.check) FailDamaged(entry.path);
    return bytes;
}

void BundleWriter::Add(std::string_view path, std::span<const std::uint8_t> bytes) {
    // The first match counts: "town/inn.scene.json" becomes a Template named "town/inn" and never
    // gets as far as ".json".
    const auto* ending = std::ranges::find_if(ENDINGS, [path](const Ending& e) { return path.ends_with(e.text); });
    if (ending == std::end(ENDINGS)) throw Base::Error("no kind of asset has this ending: " + std::string(path));
    BundleEntry entry;
    entry.kind = ending->kind;
    entry.path = path.substr(0, path.size() - ending->text.size());
    // Names must differ only within a kind: "a.json" and "a.png" go together, but "a.ttf" and
    // "a.otf" are both the Font "a".
    if (std::ranges::any_of(_index.entries,
                            [&](const BundleEntry& e) { return e.kind == entry.kind && e.path == entry.path; }))
        throw Base::Error("two assets are named " + std::string(path));

    // Owns the converted pixels, since `bytes` only points at them until the end of the method.
    std::vector<std::uint8_t> own;
    if (entry.kind == EAssetKind::Texture) bytes = own = PixelBytes::Pack(Pixels::FromPng(bytes));
    if (entry.kind == EAssetKind::Atlas) AddSheet(entry.path, Base::Json::Parse(AsText(bytes)));

    // Room for the worst case, cut down afterwards to what was really used.
    std::vector<std::uint8_t> packed(ZSTD_compressBound(bytes.size()));
    packed.resize(ZSTD_compress(packed.data(), packed.size(), bytes.data(), bytes.size(), COMPRESSION));
    // Counted from the end of the index, whose size is not known yet. If the first asset packs to
    // 300 bytes, the second has place 300.
    entry.place = _end;
    entry.packed = packed.size();
    entry.size = bytes.size();
    // Taken over the unpacked bytes, as Read checks it after unpacking.
    entry.check = Crypto::Crc32(AsText(bytes));
    _end += packed.size();
    _index.entries.push_back(std::move(entry));
    _packed.push_back(std::move(packed));
}

void BundleWriter::AddSheet(const std::string& atlas, const Base::Json& json) {
    BundleIndex::Sheet sheet;
    sheet.atlas = atlas;
    for (const auto& [name, sprite] : json["sprites"].Members()) {
        // Names and pages are added in step, since place i belongs to sprite i; ReadIndex refuses
        // lists of different length.
        sheet.sprites.push_back(name);
        sheet.places.push_back(static_cast<std::size_t>(sprite["page"].AsInt()));
    }
    Base::JsonFields::ReadJson(json["pages"], sheet.pages);
    Base::JsonFields::ReadJson(json["sets"], sheet.sets);
    _index.sheets.push_back(std::move(sheet));
}

void BundleWriter::Write(const std::filesystem::path& path) const {
    // The text comes first, because the head in front of it holds its size and check sum.
    const std::string text = Base::ToJson(_index);
    Head head{};
    std::memcpy(head.magic, MAGIC, sizeof MAGIC);
    head.indexSize = static_cast<std::uint32_t>(text.size());
    head.indexCheck = Crypto::Crc32(text);

    FileWriter out(path.string());
    out.Write({reinterpret_cast<const char*>(&head), sizeof head});
    out.Write(text);
    // The order of Add must be kept here, for the places in the index rely on it.
    for (const auto& bytes : _packed) out.Write(AsText(bytes));
    out.Commit();
}

} // namespace Quillmont::Platform
