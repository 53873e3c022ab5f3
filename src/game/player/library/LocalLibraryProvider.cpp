/*
 * Answers with a library document that is already on the device: the stored copy or the one
 * shipped with the program. TryGetLibrariesData decides from preferences and settings whether the
 * copy may serve. If not, Restore chooses and unpacks a shipped document on a worker, and records
 * it in preferences and settings in the step that follows. The two preference keys describe the
 * copy on disk, so they change only after a new file is in place, or are cleared first when the
 * copy is given up.
 */
#include "game/player/library/LocalLibraryProvider.h"
#include "base/Text.h"
#include "core/library/BundleLibrary.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "platform/crypto/Crypto.h"
#include "platform/device/Device.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;
using FileList = Core::LibraryGetFileListResponseData;

constexpr std::string_view PREFIX = "Library_", ENDING = ".bin";

std::string CopyPath() { return Files::DataFolder() + "/Library/Library.txt"; }

// Null stands both for a file that can't be read and for text that does not parse, so callers need
// one check.
std::shared_ptr<LibrariesData> ReadCopy() {
    auto text = Files::TryRead(CopyPath());
    return text ? LibrariesData::TryParse(*text) : nullptr;
}

std::string PlayersLocale() { return Base::ToLower(Player::Get().Settings->Locale()); }

void SetUrl(const std::string& url) {
    if (url.empty()) Preferences::Delete(LocalLibraryProvider::URL_KEY);
    else Preferences::SetText(LocalLibraryProvider::URL_KEY, url);
    // This is the player's language at the moment of the call, so Restore calls SetLocale before
    // it comes here.
    Preferences::SetText(LocalLibraryProvider::LOCALE_KEY, PlayersLocale());
    Preferences::Save();
}

// What came with the program, read on a worker.

struct Shipped {
    std::string locale, url;
    std::shared_ptr<LibrariesData> document;
    bool isStored = false; ///< it is the device's copy now
};

std::optional<FileList::Response> ReadFileList() {
    const auto text = Files::TryRead(Files::ShippedFolder() + "/LibraryList.txt");
    const auto json = text ? Base::Json::TryParse(*text) : std::nullopt;
    if (!json) return {};
    FileList data;
    Base::JsonFields::ReadJson(*json, data);
    // An empty list counts as no list, which makes Choose look through the folder instead.
    if (data.response.files.empty()) return {};
    return data.response;
}

/// The player's language, else the one that the list names. Without a list, any that is there.
Shipped Choose(const std::string& locale) {
    Shipped chosen;
    if (const auto list = ReadFileList()) {
        auto file = std::ranges::find(list->files, locale, &FileList::File::locale);
        // With "en" and "de" listed and "en" as default, "fr" is not found, so the locale becomes
        // "en" and the second search gets its file. If the default is not listed either, url stays
        // empty.
        chosen.locale = file == list->files.end() ? list->localeDefault : locale;
        file = std::ranges::find(list->files, chosen.locale, &FileList::File::locale);
        if (file != list->files.end()) chosen.url = file->fileName;
        return chosen;
    }
    for (const std::string& name : Files::List(Files::ShippedFolder())) {
        if (!name.starts_with(PREFIX) || !name.ends_with(ENDING)) continue;
        // "Library_en.bin" has 14 characters; without the 8 of the prefix and the 4 of the ending,
        // "en" is left.
        const std::string found = name.substr(PREFIX.size(), name.size() - PREFIX.size() - ENDING.size());
        // The first file fills the gap; after that only an exact match replaces it.
        if (chosen.url.empty() || found == locale) chosen = {found, name, nullptr, false};
    }
    return chosen;
}

/// The player has changed the language, or a developer the build. The server may not be there to bring another one.
bool IsOutdated(const std::string& url, const std::string& locale) {
    // A copy without a stored language is taken to be in the player's, so its absence alone
    // outdates nothing.
    const std::string copied = Preferences::GetText(LocalLibraryProvider::LOCALE_KEY, locale);
    const bool isShipped = url.starts_with(PREFIX);
    if (!isShipped && copied == locale) return false;
    const Shipped shipped = Choose(locale);
    // A shipped copy is outdated when another file would be chosen now. A copy from elsewhere
    // gives way only to the player's own language: if "fr" is wanted and only "en" is shipped, it
    // stays.
    return !shipped.url.empty() && (isShipped ? shipped.url != url : shipped.locale == locale);
}

/// The copy changes only when all of the new one is there and can be read. A full disk costs the copy, not the game.
void Unpack(Shipped& shipped) {
    const auto path = Files::Inside(Files::ShippedFolder(), std::string(PREFIX) + shipped.locale + std::string(ENDING));
    if (!path) return;
    std::string text = Crypto::Gunzip(Files::Read(*path));
    std::optional<FileWriter> copy;
    // The text is written first but committed only after it has parsed, so a broken document never
    // takes the place of the copy. When writing fails, the document is still parsed and used, with
    // isStored false.
    shipped.isStored = Loop::Guard("copy of the library", [&] { copy.emplace(CopyPath()).Write(text); });
    shipped.document = LibrariesData::TryParse(text);
    shipped.isStored =
        shipped.isStored && shipped.document && Loop::Guard("copy of the library", [&] { copy->Commit(); });
}

/// Unpacks what came with the program; when that fails, the old copy goes on.
void Restore(LocalLibraryProvider::Callback callback) {
    struct Work {
        Shipped shipped;
        LocalLibraryProvider::Found old;
    };
    auto work = std::make_shared<Work>();
    work->old.url = Preferences::GetText(LocalLibraryProvider::URL_KEY);
    const std::string locale = PlayersLocale();
    const auto read = [work, locale] {
        work->shipped = Choose(locale);
        Loop::Guard("library of the program", [&] { Unpack(work->shipped); });
        // An empty URL, as ReplaceLibrariesData leaves it, keeps the old copy out even when
        // nothing shipped can be read.
        if (!work->shipped.document && !work->old.url.empty()) work->old.document = ReadCopy();
    };
    Loop::RunWorker(read, [work, locale, callback = std::move(callback)] {
        const Shipped& shipped = work->shipped;
        if (!shipped.document) {
            // This is also the answer when nothing could be read: the document is then null,
            // though the source says Cache.
            work->old.source = LibrarySource::Cache;
            return callback(work->old);
        }
        SettingsController& settings = *Player::Get().Settings;
        if (shipped.locale != locale) settings.SetLocale(shipped.locale);
        // If the copy was not stored, the URL and version code must keep describing the file that
        // is still on disk.
        if (shipped.isStored) {
            SetUrl(shipped.url);
            settings.SetLibVersionCode(Device::GetProgram().versionCode);
        }
        callback({shipped.document, shipped.url, LibrarySource::Embed});
    });
}

} // namespace

void LocalLibraryProvider::TryGetLibrariesData(bool isCopyTrusted, Callback callback) {
    auto found = std::make_shared<Found>();
    found->url = Preferences::GetText(URL_KEY);
    found->source = LibrarySource::Cache;
    // The checks stop at the first that holds, so shipped files are looked at only when the copy
    // has passed the others. A version code below the program's means that the program was updated
    // since the copy was recorded.
    if (!isCopyTrusted || found->url.empty() ||
        Player::Get().Settings->LibVersionCode() < Device::GetProgram().versionCode ||
        IsOutdated(found->url, PlayersLocale()))
        return Restore(std::move(callback));
    Loop::RunWorker([found] { found->document = ReadCopy(); },
                    [found, callback = std::move(callback)] {
                        if (found->document) callback(*found);
                        else ReplaceLibrariesData(callback);
                    });
}

void LocalLibraryProvider::ReplaceLibrariesData(Callback callback) {
    SetUrl({}); // so that it never stands for another copy
    Restore(std::move(callback));
}

void LocalLibraryProvider::SaveLibrariesData(const LibrariesData& document, const std::string& url) {
    // If this throws, SetUrl is not reached and the old URL still belongs to the old copy.
    Files::Write(CopyPath(), Base::ToJson(document));
    SetUrl(url);
}

} // namespace Quillmont::Game
