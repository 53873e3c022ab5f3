/*
 * Builds a short list of libraries the player could get, tries them from the last to the first,
 * and stops at the first that works. A new document has to pass parsing, validation and the bundle
 * check before it replaces the one in force, and the player's saved mode is written only after
 * that. If nothing new comes into force, the start waits for the bundles of the current library.
 * The steps are asynchronous and hold this object through shared_from_this, so a shared pointer
 * must own it when Run is called.
 */
#include "game/services/server/LibrarySwitch.h"
#include "core/config/ConfigurationData.h"
#include "core/logging/Debug.h"
#include "core/server/StaticContentUtil.h"
#include "game/player/library/GameLibraryController.h"
#include "game/player/library/LibraryList.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/save/PlayerData.h"
#include "game/services/server/GameRequests.h"
#include "game/services/support/GameFeedback.h"
#include "game/shell/windows/MessageWindows.h"
#include "platform/crypto/Crypto.h"
#include <algorithm>

namespace Quillmont::Game {

using Core::Debug;
using Mode = Player::LibraryMode;

namespace {

const Save::ABTestData& CurrentTest() { return Player::Get().GetData().adTestData; }
const std::string& MainLibver() { return Core::ConfigurationData::Instance().Library().MainLibver(); }

} // namespace

void LibrarySwitch::Run(Done onDone) {
    FindCandidates([self = shared_from_this(), onDone] {
        // Cleared only once the list is complete, because NeedsToLeaveHack and AddHack read these
        // flags and the target while it is built.
        LibraryHack::Clear();
        self->TryCandidate(self->_candidates.size(), [self, onDone](Outcome outcome) {
            if (outcome.success && !outcome.currentLibraryUsed) onDone();
            else self->CheckCurrentLibrary(onDone);
        });
    });
}

// What comes into question.

void LibrarySwitch::FindCandidates(Done onDone) {
    const Mode mode = Player::Get().GetCurrentLibraryMode();
    const std::string libver = Player::Get().GetCurrentLibver();
    // Whichever branch runs, at least one candidate is added, and the calls of back() below and in
    // AddHack rely on that. A player who has to leave a test or hack mode gets the main library
    // here, and may then enter a test in the same start.
    if (mode == Mode::Ab) AddCurrentTest();
    else if (mode == Mode::Hack && NeedsToLeaveHack()) AddMain();
    else _candidates.push_back({libver, _offered.current.url, mode, 0, {}, {}});

    const auto finish = [self = shared_from_this(), onDone] {
        self->AddHack();
        onDone();
    };
    if (_candidates.back().mode == Mode::Main) TryEnterTest(finish);
    else finish();
}

void LibrarySwitch::AddMain() { _candidates.push_back({MainLibver(), _offered.main.url, Mode::Main, 0, {}, {}}); }

void LibrarySwitch::AddCurrentTest() {
    const Save::ABTestData& test = CurrentTest();
    const LibraryData* variant = FindVariant();
    if (!variant) return AddMain();
    const bool isNew = variant->version != test.libver;
    // With the test saved at version 5 and its variant now at 6, the list becomes main, then 6:
    // should 6 fail, main is tried next. With an unchanged version the test's library is the only
    // candidate from here.
    if (isNew) AddMain();
    _candidates.push_back({isNew ? variant->version : test.libver, isNew ? variant->url : _offered.current.url,
                           Mode::Ab, test.id, test.track, test.name});
}

void LibrarySwitch::AddHack() {
    if (_candidates.back().mode == Mode::Hack || !LibraryHack::enableLibraryHackModeOnUpdate) return;
    _candidates.push_back({LibraryHack::targetLibraryHackLibver, _offered.next.url, Mode::Hack, 0, {}, {}});
}

bool LibrarySwitch::NeedsToLeaveHack() const {
    // Leaving is also the way from one hack version to another: at 7 with target 8, main takes the
    // place of 7 and AddHack then puts 8 on top, so main is what remains if 8 fails.
    if (LibraryHack::disableLibraryHackModeOnUpdate) return true;
    return LibraryHack::enableLibraryHackModeOnUpdate &&
           LibraryHack::targetLibraryHackLibver != Player::Get().GetCurrentLibver();
}

const LibrarySwitch::AbTest* LibrarySwitch::FindTest(int id) const {
    const auto found = std::ranges::find(*_offered.abTesting, id, &AbTest::id);
    return found == _offered.abTesting->end() ? nullptr : &*found;
}

const LibrarySwitch::LibraryData* LibrarySwitch::FindVariant() const {
    const Save::ABTestData& current = CurrentTest();
    const AbTest* test = current.name.empty() ? nullptr : FindTest(current.id);
    // The available flag is not asked here: it keeps newcomers out in TryEnterTest, but does not
    // send away those who are already in the test.
    if (!test || Player::Get().CheckTargeting(test->exitTargeting)) return nullptr;
    const auto variant = std::ranges::find(test->library, current.name, &LibraryData::name);
    const bool exists = variant != test->library.end() && !variant->version.empty() && !variant->url.empty();
    return exists ? &*variant : nullptr;
}

void LibrarySwitch::TryEnterTest(Done onDone) {
    std::vector<int> fitting;
    for (const AbTest& test : *_offered.abTesting)
        if (test.available && Player::Get().CheckTargeting(test.targeting) &&
            !Player::Get().CheckTargeting(test.exitTargeting))
            fitting.push_back(test.id);
    const auto request = fitting.empty() ? nullptr : AbStartRequest::Send(fitting, MainLibver());
    if (!request) return onDone();
    request->Handle([self = shared_from_this(), onDone](const Core::RequestResult<AbStartResponse>& result) {
        if (!result.error.Code.empty()) Debug::LogError("AbStart request error: " + result.error.Message);
        // A failed request and an abId of 0 end alike: no candidate is added, and onDone is called
        // all the same so that the start goes on.
        if (result.isSuccess && result.data->abId != 0) {
            const AbStartResponse& test = *result.data;
            self->_candidates.push_back(
                {test.library.version, test.library.url, Mode::Ab, test.abId, test.abTrack, test.library.name});
        }
        onDone();
    });
}

// Trying them.

void LibrarySwitch::TryCandidate(std::size_t count, OnOutcome onDone) {
    if (count == 0) return onDone({});
    Bring(_candidates[count - 1], [self = shared_from_this(), count, onDone](Outcome outcome) {
        const bool isFirst = count == self->_candidates.size();
        if (outcome.success) return onDone(outcome);
        // Only the candidate tried first can open the window. Of three, the third asks the player
        // when its failure may pass; "later" moves on to the second, and from there failures lead
        // silently to the first and then to the empty outcome.
        if (!outcome.canRetry || !isFirst) return self->TryCandidate(count - 1, onDone);
        const auto texts = *InitControlData::WindowData::For(self->_control.get()).libraryError;
        // The labels name retry last, but the callbacks take it first. Retrying keeps count, so
        // another failure of that kind asks again.
        OpenLibraryUpdateWindow(
            texts.title, texts.description, texts.tryLater, texts.retry,
            [self, count, onDone] { self->TryCandidate(count, onDone); },
            [self, count, onDone] { self->TryCandidate(count - 1, onDone); }, false, true);
    });
}

void LibrarySwitch::Bring(const Candidate& candidate, OnOutcome onDone) {
    constexpr float TIME_OUT = 60;
    if (candidate.url.empty()) return onDone({});
    if (candidate.url == GameLibraryController::Get().CurrentUrl()) return Confirm(candidate, onDone);
    const auto onLoaded = [self = shared_from_this(), candidate, onDone](const std::string* text) {
        if (text) self->Read(candidate, *text, onDone);
        else onDone({.canRetry = true});
    };
    Core::StaticContentUtil::LoadTextAsync(candidate.url, onLoaded, TIME_OUT);
}

void LibrarySwitch::Confirm(const Candidate& candidate, const OnOutcome& onDone) {
    GameLibraryController& library = GameLibraryController::Get();
    // The answer is ignored, and success is reported even with bundles missing. That is why
    // currentLibraryUsed is set: it makes Run go on to CheckCurrentLibrary, which insists on the
    // bundles of the start.
    CheckBundles(*library.CurrentData(), [candidate, onDone](bool) {
        GameLibraryController& library = GameLibraryController::Get();
        library.ChangeStatus(library.CurrentSource(), true);
        Note(candidate);
        onDone({.success = true, .currentLibraryUsed = true});
    });
}

/// A document has several megabytes.
void LibrarySwitch::Read(const Candidate& candidate, const std::string& text, OnOutcome onDone) {
    const auto document = std::make_shared<Document>();
    // The worker has its own copy of the text and fills the shared document, which the second
    // function reads when the work is done.
    const auto read = [document, text] { *document = {LibrariesData::TryParse(text), Platform::Crypto::Md5Hex(text)}; };
    Platform::Loop::RunWorker(read, [self = shared_from_this(), candidate, document, onDone] {
        if (!document->data) {
            Debug::LogErrorFormat("failed to parse libraries data from text: {0}", candidate.url);
            return onDone({});
        }
        self->Accept(candidate, *document, onDone);
    });
}

void LibrarySwitch::Accept(const Candidate& candidate, const Document& read, OnOutcome onDone) {
    const std::shared_ptr<LibrariesData> document = read.data;
    // These words stand until FindBrokenLink returns an empty string, so a check that says no or
    // is cut short by an exception refuses the document too.
    std::string fault = "Some item is not.";
    Platform::Loop::Guard("new library", [&] {
        if (LibraryList::Instance().IsDataValid(*document)) fault = LibrariesDataUtil::FindBrokenLink(*document);
    });
    if (!fault.empty()) {
        Debug::LogErrorFormat("downloaded lib data is not valid! version: {0}, checksum: {1}. {2}", document->version,
                              document->checksum, fault);
        return onDone({});
    }
    // Holding document here keeps it alive while CheckBundles works with a mere reference to it.
    CheckBundles(*document, [candidate, document, digest = read.digest, onDone](bool areThere) {
        if (!areThere) {
            ILibraryBundles::Get().CleanupAfterReject(*document);
            return onDone({.canRetry = true});
        }
        GameLibraryController& library = GameLibraryController::Get();
        // Asked before CleanupAfterAccept, so that a refused document costs the current library
        // none of its bundles.
        if (!library.TryBeginTrial(digest)) {
            Debug::LogError("the new library has kept the game from its home before: " + candidate.url);
            return onDone({});
        }
        ILibraryBundles::Get().CleanupAfterAccept(*document);
        const bool isUsed = Platform::Loop::Guard(
            "new library", [&] { library.SetData(document, true, candidate.url, LibrarySource::Server, true); });
        // The saved mode must not name a library that failed while it was being put in place.
        if (isUsed) Note(candidate);
        onDone({.success = isUsed});
    });
}

/// Those of the next chapters too, if they can be had.
void LibrarySwitch::CheckBundles(LibrariesData& document, Base::Action<bool> onDone) const {
    const auto bundles =
        LibrariesDataUtil::GetBundlesForStartPlusNextChapters(document, _control->chaptersCountForPreloading);
    // With chaptersCountForPreloading at 2, the first request covers the start and two more
    // chapters. If it fails, a second one for the start alone decides, so missing bundles of later
    // chapters do not hold up a library.
    ILibraryBundles::Get().CheckAndUpdateLocalBundles(bundles, [&document, onDone](bool areThere) {
        if (areThere) onDone(true);
        else ILibraryBundles::Get().CheckAndUpdateLocalBundles(LibrariesDataUtil::GetBundlesForStart(document), onDone);
    });
}

void LibrarySwitch::Note(const Candidate& candidate) {
    Player::Get().SetLibraryMode(candidate.mode, candidate.libver, candidate.abId, candidate.abTrack, candidate.abName);
}

// Nothing new: what the start needs of the old one must be there.

void LibrarySwitch::CheckCurrentLibrary(Done onDone) {
    CheckCurrentBundles(LibrariesDataUtil::GetBundlesForStart(*GameLibraryController::Get().CurrentData()), onDone);
}

void LibrarySwitch::CheckCurrentBundles(ILibraryBundles::Bundles bundles, Done onDone) {
    ILibraryBundles::Get().CheckAndUpdateLocalBundles(
        bundles, [self = shared_from_this(), bundles, onDone](bool areThere) {
            // The only way out: as long as bundles of the start are missing, check and window
            // alternate and onDone is not called.
            if (areThere) return onDone();
            Debug::LogError("# current lib bundles check and update failed!");
            self->AskForHelp(bundles, onDone);
        });
}

void LibrarySwitch::AskForHelp(const ILibraryBundles::Bundles& bundles, Done onDone) {
    const auto texts = *InitControlData::WindowData::For(_control.get()).libraryError;
    OpenLibraryUpdateWindow(
        texts.title, texts.description, texts.support, texts.retry,
        [self = shared_from_this(), bundles, onDone] { self->CheckCurrentBundles(bundles, onDone); },
        [self = shared_from_this(), bundles, onDone] {
            // A message to support brings no bundles, so the window opens again and retry stays
            // within reach.
            GameFeedback::Open(LocaleLibrary::Text("windows.rate.support.mailPrefix"));
            self->AskForHelp(bundles, onDone);
        },
        false, false);
}

} // namespace Quillmont::Game
