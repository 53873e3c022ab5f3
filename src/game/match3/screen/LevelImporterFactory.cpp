/*
 * Finds the file of a level and makes an importer of it. A lookup tries the shipped files, then
 * the stored ones, then the server, and at last a shipped level of the same order; what the server
 * sends is stored for the next time. Apart from that, FindLevelsForDownload lists files that are
 * not on the device and UpdateLevels fetches them. Faults travel as text beside a null importer,
 * so that the next source can still be tried.
 */
#include "game/match3/screen/LevelImporterFactory.h"
#include "base/Log.h"
#include "base/Text.h"
#include "core/storage/UniversalFile.h"
#include "core/util/InternetChecker.h"
#include "engine/core/M3Exception.h"
#include "platform/files/Files.h"
#include "platform/loop/Time.h"
#include "platform/net/WebRequest.h"

namespace Quillmont::Game::M3 {

void LevelsCacheInfo::LevelInfo::Fields(Base::JsonFields& fields) { fields("level", level)("fileName", fileName); }
void LevelsCacheInfo::Fields(Base::JsonFields& fields) { fields("levels", levels)("eventLevels", eventLevels); }

std::optional<std::string> LevelImporterFactory::ShippedPath(const std::string& fileName) {
    std::string flat = fileName;
    // Shipped files lie in one folder without subfolders: "a/b" is looked for as "a_b". Stored
    // files keep their slashes.
    std::replace(flat.begin(), flat.end(), '/', '_');
    return Files::Inside(Files::ShippedFolder(), flat);
}

std::optional<std::string> LevelImporterFactory::StoredPath(const std::string& fileName) {
    return Files::Inside(Files::DataFolder() + "/Levels", fileName);
}

const LevelsCacheInfo& LevelImporterFactory::ShippedLevels() {
    // Read once, on first use. If the file is missing, the empty list is kept too and the file is
    // not looked for again.
    if (!_levelsCache) {
        const auto text = Files::TryRead(Files::ShippedFolder() + "/LevelsCacheInfo.txt");
        _levelsCache = text ? Base::FromJson<LevelsCacheInfo>(*text) : LevelsCacheInfo();
    }
    return *_levelsCache;
}

LevelImporterFactory::Importer LevelImporterFactory::TryCreateImporter(const std::string& text,
                                                                       const std::string& fileName, int levelPreprod,
                                                                       const std::string& provider,
                                                                       std::string& error) {
    try {
        // The importer throws on bad text. It is caught here, so callers only have to test for
        // null.
        return std::make_shared<JsonLevelImporter>(text, fileName, levelPreprod);
    } catch (const std::exception& fault) {
        error = fault.what();
        Base::Log::Error("FAULT SOURCE: " + provider + ": " + error);
        const auto* known = dynamic_cast<const M3Exception*>(&fault);
        if (known && known->code == ELevelImportError::INVALID_JSON) Base::Log::Error("FAULT JSON: " + text);
        return nullptr;
    }
}

LevelImporterFactory::Importer LevelImporterFactory::TryReadLevel(const std::optional<std::string>& path,
                                                                  const std::string& fileName, int levelPreprod,
                                                                  const std::string& provider, std::string& error) {
    const auto text = path ? Files::TryRead(*path) : std::nullopt;
    // A missing or empty file is no fault: error stays as it was, and only text that could not be
    // imported leaves a message.
    if (!text || text->empty()) return nullptr;
    return TryCreateImporter(*text, fileName, levelPreprod, provider + " path=" + *path, error);
}

LevelImporterFactory::Importer LevelImporterFactory::TryFindOnDevice(Lookup& lookup) {
    const std::string& fileName = lookup.fileName;
    if (Importer found = TryReadLevel(ShippedPath(fileName), fileName, 1, "streamingAssets", lookup.error))
        return found;
    // When no importer comes of it, a readable stored file is deleted, so CheckForUpdate counts it
    // as missing and a later download can take its place.
    const auto stored = StoredPath(fileName);
    Importer found = TryReadLevel(stored, fileName, 0, "persistentData", lookup.error);
    // A broken one would be in the way of a sound one.
    if (!found && stored && Files::TryRead(*stored)) Core::UniversalFile::Delete(*stored);
    return found;
}

void LevelImporterFactory::CreateImporterFromFileAsync(const std::string& fileName, int levelOrder,
                                                       Action<Importer, std::string> onDone) {
    Lookup lookup{fileName, levelOrder, std::move(onDone)};
    // onDone may run before this method returns: here, with a substitute, or when there is no
    // address to ask. Callers have to be ready for both.
    if (Importer found = TryFindOnDevice(lookup)) return lookup.onDone(found, {});
    // Offline, or after a recent miss, the player gets the substitute without waiting.
    if (!Core::InternetChecker::IsConnectionAvailable() || DidNotComeLately(fileName))
        return FinishWithSubstitute(lookup);
    constexpr float PATIENCE = 20; // the player waits for it
    // The callback holds its own copy of lookup, since the local one is gone by the time the
    // server answers.
    DownloadFromServer(fileName,
                       Bind(this,
                            [this, lookup](Importer found, std::string error) mutable {
                                if (found) return lookup.onDone(found, {});
                                // An empty text means that nothing was asked, so a fault found on
                                // the device is kept.
                                if (!error.empty()) lookup.error = std::move(error);
                                // Tells FinishWithSubstitute that this lookup got as far as the
                                // download, as only such a miss is remembered.
                                lookup.wasAwaited = true;
                                FinishWithSubstitute(lookup);
                            }),
                       PATIENCE);
}

/// Each step towards a level asks for its file, and the player waits for it only once.
bool LevelImporterFactory::DidNotComeLately(const std::string& fileName) const {
    constexpr double SOME_MINUTES = 300;
    const auto missed = _missedAt.find(fileName);
    // A miss at second 100 keeps the answer true until just before second 400; after that the
    // server is asked again.
    return missed != _missedAt.end() && Platform::Time::UnscaledNow() < missed->second + SOME_MINUTES;
}

void LevelImporterFactory::FinishWithSubstitute(Lookup& lookup) {
    // Event levels have a list of their own, so the same order can stand for a different level in
    // each.
    const auto& levels = ShippedLevels().Of(IsEventLevel(lookup.fileName));
    const auto info =
        std::find_if(levels.begin(), levels.end(), [&](const auto& level) { return level.level == lookup.levelOrder; });
    const Importer found = info == levels.end() ? nullptr
                                                : TryReadLevel(ShippedPath(info->fileName), info->fileName, 1,
                                                               "streamingAssets (byLevelOrder)", lookup.error);
    // Remembered only when a substitute was found. Without one the next lookup asks the server
    // again, as there is nothing else to play.
    if (found && lookup.wasAwaited) _missedAt[lookup.fileName] = Platform::Time::UnscaledNow();
    // The text goes along only with a null importer; a fault met on the way to a substitute is not
    // passed on.
    lookup.onDone(found, found ? std::string() : lookup.error);
}

void LevelImporterFactory::DownloadFromServer(const std::string& fileName, Action<Importer, std::string> onDone,
                                              float timeout) {
    const auto path = StoredPath(fileName);
    const std::string url = path ? _getFullStaticUrl(fileName) : std::string();
    // A name without a place to store it gets no address either, so past this line path holds a
    // value.
    if (url.empty()) return onDone(nullptr, {});
    const auto request = WebRequest::Get(url);
    request->SetTimeout(timeout);
    request->WhenDone(Bind(this, [=] {
        if (request->Result() != WebRequest::EResult::Success) return onDone(nullptr, "error: " + request->Fault());
        std::string error;
        const Importer found = TryCreateImporter(request->Body(), fileName, 0, "server url=" + url, error);
        // Saved only after the import worked, so a broken answer does not end up among the stored
        // levels.
        if (found) Core::UniversalFile::Save(*path, request->Body());
        onDone(found, error);
    }));
    request->Send();
}

void LevelImporterFactory::DownloadLevel(const std::string& fileName, Action<bool> onDone) {
    // True means that the text arrived and could be imported. The reason for a failure is only in
    // the log or dropped.
    DownloadFromServer(fileName, [onDone](const Importer& found, const std::string&) { onDone(found != nullptr); });
}

bool LevelImporterFactory::CheckInStreamingAssets(const std::string& fileName, bool isEventLevel) {
    // Goes by the shipped list, not by the files themselves.
    const auto& levels = ShippedLevels().Of(isEventLevel);
    return std::any_of(levels.begin(), levels.end(), [&](const auto& level) { return level.fileName == fileName; });
}

bool LevelImporterFactory::CheckForUpdate(const std::string& fileName, bool isEventLevel) {
    const auto stored = StoredPath(fileName);
    // True for a file that can be stored, is not shipped and has no stored copy above 0 bytes. The
    // content of a copy is not compared with the server's.
    return stored && !CheckInStreamingAssets(fileName, isEventLevel) &&
           !(Files::Exists(*stored) && Files::Size(*stored) > 0);
}

void LevelImporterFactory::FindLevelsForDownload(std::span<const std::string> levels,
                                                 std::span<const std::string> eventLevels) {
    // A batch that is still running holds its own pointers, so clearing the list does not disturb
    // it.
    _levelsForDownload.clear();
    const auto find = [this](std::span<const std::string> fileNames, bool areEventLevels) {
        for (const std::string& fileName : fileNames)
            if (CheckForUpdate(fileName, areEventLevels))
                _levelsForDownload.push_back(std::make_shared<Download>(Download{fileName}));
    };
    find(levels, false);
    find(eventLevels, true);
}

void LevelImporterFactory::UpdateLevels(Action<> onDone) {
    // The batch that was started counts, whatever is looked for meanwhile.
    const auto open = std::make_shared<std::size_t>(_levelsForDownload.size());
    // All callbacks share one counter, and the last to finish answers. With three entries, one of
    // them done before, it drops to 2 at once and reaches 0 with the second answer.
    const auto finishOne = [open, onDone] {
        if (--*open == 0) onDone();
    };
    // With an empty list no entry would ever call finishOne, so the answer has to come from here.
    if (*open == 0) return onDone();
    // Goes over a copy, because onDone may run inside the loop and look for levels anew, which
    // changes the member.
    for (const auto& download : std::vector(_levelsForDownload)) {
        if (download->state == 1) {
            // Counted at the start like the others, so it has to be taken off although nothing is
            // fetched.
            finishOne();
            continue;
        }
        DownloadFromServer(download->fileName, Bind(this, [download, finishOne](Importer, std::string) {
                               // State 1 means answered, whether or not a level came. Such an
                               // entry is not fetched again until FindLevelsForDownload builds a
                               // new list.
                               download->state = 1;
                               finishOne();
                           }));
    }
}

int LevelImporterFactory::GetDownloadedLevelCount() const {
    // Counts the answered entries of the present list, so it falls back to 0 when the list is
    // rebuilt.
    return static_cast<int>(std::count_if(_levelsForDownload.begin(), _levelsForDownload.end(),
                                          [](const auto& download) { return download->state == 1; }));
}

} // namespace Quillmont::Game::M3
