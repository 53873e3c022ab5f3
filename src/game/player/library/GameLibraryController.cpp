/*
 * Puts a library document in force and keeps the record of the trial that a new document has to
 * pass. Local loading asks the provider for a document, tries it, and falls back to a replacement
 * when a cached one cannot be used. Whichever way a document comes, SetData loads the libraries
 * first and only then records the document, its url and its status. The trial record lives in the
 * preferences, so a start can tell that the one before it never passed.
 */
#include "game/player/library/GameLibraryController.h"
#include "core/config/ConfigurationData.h"
#include "core/logging/Debug.h"
#include "game/player/library/LibraryList.h"
#include "platform/files/Preferences.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Game {
namespace {

/// Loads all libraries, or none of them.
void Switch(LibrariesData& document, LibrariesData* old) {
    LibraryList& libraries = LibraryList::Instance();
    try {
        libraries.LoadData(document);
    } catch (...) {
        // The failed load may have filled some libraries already, so the old document is loaded
        // again over them; without an old one they are emptied.
        if (old) libraries.LoadData(*old);
        else libraries.ClearData();
        throw;
    }
}

struct Trial {
    std::string digest; ///< of the document
    bool isOpen = false;
    int begun = 0; ///< so many starts, none of which reached the home

    void Fields(Base::JsonFields& f) { f("digest", digest)("isOpen", isOpen)("begun", begun); }
};
constexpr const char* TRIAL_KEY = "libraryTrial";

// A missing or unreadable record gives the default trial: no digest, closed, no starts counted.
Trial ReadTrial() {
    Trial trial;
    const auto json = Base::Json::TryParse(Platform::Preferences::GetText(TRIAL_KEY));
    if (json && json->IsObject()) Base::JsonFields::ReadJson(*json, trial);
    return trial;
}

/// Nobody knows how long the game will live.
void WriteTrial(const Trial& trial) {
    Platform::Preferences::SetText(TRIAL_KEY, Base::ToJson(trial));
    Platform::Preferences::Save();
    Platform::Loop::Guard("library on trial", Platform::Preferences::Flush);
}

// Keeps the digest and the count, so a further trial of the same document goes on counting where
// it stopped.
void CloseTrial() {
    Trial trial = ReadTrial();
    trial.isOpen = false;
    WriteTrial(trial);
}

} // namespace

Base::Event<>& GameLibraryController::StatusChangedEvent() {
    static Base::Event<> event;
    return event;
}

void GameLibraryController::LoadDataFromLocal(Base::Action<const std::string&> onDone) {
    using Found = LocalLibraryProvider::Found;
    static const std::string FAULT = "local library initialization failed! Please, check libraries in StreamingAssets.";
    const auto onReplaced = [this, onDone](const Found& found) { onDone(TryUse(found) ? std::string() : FAULT); };
    // An open trial that this start did not begin was left by an earlier one that never reached
    // PassTrial.
    const bool hasTrialFailed = !_isTrialOurs && ReadTrial().isOpen;
    const auto onFound = [this, onDone, onReplaced, hasTrialFailed](const Found& found) {
        const bool isUsed = TryUse(found);
        // Closed only once a document is in use; until then the record stays open and the next
        // start sees the failure too.
        if (isUsed && hasTrialFailed) CloseTrial();
        if (isUsed) onDone({});
        else if (found.source == LibrarySource::Cache)
            LocalLibraryProvider::ReplaceLibrariesData(Bind(this, onReplaced));
        else onDone(FAULT);
    };
    LocalLibraryProvider::TryGetLibrariesData(!hasTrialFailed, Bind(this, onFound));
}

// With the same digest, begun goes from 0 to 1 and then to 2, and the third call is refused
// without touching the record. Another digest starts again from 0. The count is written before the
// answer, so a start that dies later has still been counted.
bool GameLibraryController::TryBeginTrial(const std::string& digest) {
    constexpr int MOST_TRIES = 2;
    Trial trial = ReadTrial();
    if (trial.digest != digest) trial = {digest};
    if (trial.begun == MOST_TRIES) return false;
    trial.isOpen = _isTrialOurs = true;
    ++trial.begun;
    WriteTrial(trial);
    return true;
}

void GameLibraryController::PassTrial() {
    // The exchange lets only the first call after a begun trial write; it wipes the digest and the
    // count as well.
    if (std::exchange(_isTrialOurs, false)) WriteTrial({});
}

/// A document that is in force already stays: older ones are never freed.
bool GameLibraryController::TryUse(const LocalLibraryProvider::Found& found) {
    if (found.document && CurrentData() && found.url == _url) {
        ChangeStatus(found.source, false);
        return true;
    }
    return found.document && !found.url.empty() && Platform::Loop::Guard("local library", [&] {
               SetData(found.document, false, found.url, found.source, false);
           });
}

void GameLibraryController::SetData(std::shared_ptr<LibrariesData> document, bool withLocalBackup,
                                    const std::string& url, LibrarySource source, bool isActual) {
    // Must come before the document is stored: if it throws, the list, the url and the status
    // still describe the old one.
    Switch(*document, CurrentData());
    _documents.push_back(std::move(document));
    _url = url;
    Core::Debug::LogWarning("GameLibraryController.CurrentUrl = " + url);
    if (withLocalBackup)
        Platform::Loop::Guard("copy of the library",
                              [&] { LocalLibraryProvider::SaveLibrariesData(*CurrentData(), url); });
    // Raised last, so that listeners already find the new document and url.
    ChangeStatus(source, isActual);
}

void GameLibraryController::ChangeStatus(LibrarySource source, bool isActual) {
    _source = source;
    _isActual = isActual;
    StatusChangedEvent().Raise();
}

GameLibraryController::VersionInfo GameLibraryController::GetCurrentVersionInfo() {
    const GameLibraryController* controller = TryGet();
    const LibrariesData* document = controller ? controller->CurrentData() : nullptr;
    if (!document) return {};
    if (!document->overrideLibrary.empty()) return {document->overrideLibrary, true};
    return {Core::LibraryData::GetLibverForShow(document->version), false};
}

std::string GameLibraryController::GetCurrentVersionForShow() {
    const VersionInfo info = GetCurrentVersionInfo();
    // The name can be read here because isOverridden is only set together with one. An override
    // called "test" shows as "prod(test)".
    return info.isOverridden ? "prod(" + *info.name + ")" : info.name.value_or("");
}

} // namespace Quillmont::Game
