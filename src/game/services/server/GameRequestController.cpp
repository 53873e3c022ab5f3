/*
 * Begins the player's session with the server, signs them in, and holds back other requests until
 * both are done. The init answer fills _authData with platform id, language and addresses; the
 * authorize answer then brings the account and its save, which SyncManager merges. Start-up and
 * PerformSend use the same two Try methods, and callers that come while an answer is on its way
 * are queued and answered together. Both steps share one failure counter, by which an attempt is
 * left out after a failure, so that the game goes on without the server. The version checks read
 * the control data of the init answer and so must come after it.
 */
#include "game/services/server/GameRequestController.h"
#include "base/Text.h"
#include "core/config/ConfigurationData.h"
#include "core/config/Testers.h"
#include "core/logging/Debug.h"
#include "core/process/SerialProcess.h"
#include "core/util/InternetChecker.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/save/DaysGone.h"
#include "game/player/sync/SyncManager.h"
#include "game/services/device/OperatingSystem.h"
#include "game/services/server/GameRequests.h"
#include "game/services/server/LibrarySwitch.h"
#include "game/services/social/SocialLoginHelper.h"
#include "game/shell/AppContent.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/windows/MessageWindows.h"
#include "platform/device/Outside.h"
#include "platform/loop/Time.h"
#include "platform/net/WebRequest.h"

namespace Quillmont::Game {

using Core::Debug;
using Core::InternetChecker;

namespace {

/// Also tells with whom the player has signed in.
class GameUrlBuilder final : public Core::RequestUrlBuilder {
    using RequestUrlBuilder::RequestUrlBuilder;

    // Adds a JSON member with its leading comma, so the base's text must already hold one before
    // it. A service named abc appends ,"platformName":"abc" and no service leaves the text as it
    // was.
    std::string GetIdentity() const override {
        const std::string service = SocialLoginHelper::ServerName(SocialLoginHelper::LoggedService());
        const std::string identity = RequestUrlBuilder::GetIdentity();
        return service.empty() ? identity : identity + R"(,"platformName":")" + service + "\"";
    }
};

// Compares as numbers later, since as text 1.10 would come before 1.9. One part that is no number
// spoils the whole: 1.12.3 gives {1, 12, 3}, but 1.x gives nothing.
std::optional<std::vector<int>> ParseVersion(const std::string& text) {
    std::vector<int> numbers;
    for (const std::string& part : Base::Split(text, '.')) {
        const auto number = Base::ParseInt(part);
        if (!number) return std::nullopt;
        numbers.push_back(*number);
    }
    return numbers;
}

/// Without a list any one may be meant.
bool HasLanguage(const std::string& locale) {
    // An empty locale is refused even then, so TakeSession keeps the language it had. With a list
    // the key must match exactly.
    const ControlClient* client = ControlLibrary::Client();
    if (!client || client->languages.empty()) return !locale.empty();
    return std::ranges::find(client->languages, locale, &ControlClient::KeyValueControls::key) !=
           client->languages.end();
}

// Silent for an empty code, because answers that came without an error but can't be used end here
// as well, for instance when another controller has become current.
void LogFailure(const char* what, const Core::RequestError& error) {
    if (!error.Code.empty()) Debug::LogError(what + error.Message);
}

} // namespace

GameRequestController::GameRequestController(const std::string& playerId, const std::string& preferedLocale,
                                             const std::string& initialServerUrl)
    : RequestController(Core::ConfigurationData::Instance().ProjectName(),
                        Core::ConfigurationData::Instance().Server().SigningKey(), playerId,
                        OperatingSystem::ExternalPlatformName(), initialServerUrl) {
    _urlBuilder = std::make_shared<GameUrlBuilder>(_authData);
    // A first choice: InitConnectionRequest sends it, and TakeSession replaces it if the answer
    // names a language that HasLanguage accepts.
    _authData->locale = preferedLocale.empty() ? SettingsController::GetSystemLanguage() : preferedLocale;
}

void GameRequestController::PerformInit(Done onDone) {
    // Must be read before the init request, since TakeSession fills in platformId and the player
    // would then look known. The flag later spares new players the authorize request.
    _isNewUser = _authData->platformId.empty();
    onDone();
}

GameRequestController::ProcessRef GameRequestController::InitProcess() {
    auto process = std::make_shared<Core::SerialProcess>(true, "GameRequestController.InitProcess");
    // The outcome is dropped, so start-up goes on whether or not the session began; a later
    // request may try again.
    process->AddAsyncAction(Bind(this, [this](Done onDone) { TrySendInitRequest([onDone](bool) { onDone(); }); }))
        .SetDebugTag("TrySendInitRequest");
    return process;
}

GameRequestController::ProcessRef GameRequestController::InitContinueProcess() {
    auto process = std::make_shared<Core::SerialProcess>(true, "GameRequestController.InitContinueProcess");
    // Stands first because it does not call onDone for a game that is too old, and this process
    // then never reaches the sign-in.
    process->AddAsyncAction(Bind(this, &GameRequestController::TryCheckAppVersion)).SetDebugTag("TryCheckAppVersion");
    process->AddAsyncAction(Bind(this, [this](Done onDone) { TrySendAuthorizeRequest([onDone](bool) { onDone(); }); }))
        .SetDebugTag("TrySendAuthorizeRequest");
    // Read while the process is built, not when it runs. For a new player no authorize answer
    // brings a save to merge, so Sync takes that place.
    if (_isNewUser) process->AddSyncAction(Bind(this, &GameRequestController::Sync)).SetDebugTag("Sync");
    return process;
}

// The session.

bool GameRequestController::SkipsAfterFailure() {
    // With a threshold of 1, a failure sets the counter to 1, the next attempt is skipped and
    // resets it to 0, and the one after that is sent. As the counter is shared, a failed init also
    // makes the next sign-in be skipped.
    if (_currentFailedRequests < FAILED_REQUEST_THRESHOLD) return false;
    _currentFailedRequests = 0;
    return true;
}

// Empties the list before the first call. A callback may ask again at once, and would otherwise
// find a filled list and wait for an answer that has already come.
void GameRequestController::Answer(Waiting& waiting, bool isSuccess) {
    for (const auto& onDone : std::exchange(waiting, {})) Platform::Loop::Guard("session", [&] { onDone(isSuccess); });
}

void GameRequestController::TrySendInitRequest(Base::Action<bool> onDone) {
    // A filled list is the sign that a request is on its way, so this test comes first and keeps a
    // second one from being sent.
    if (!_waitingForInit.empty()) return _waitingForInit.push_back(std::move(onDone));
    // Tested before _isInitRequestDone, so without a connection the answer is false even after the
    // session has begun.
    if (!InternetChecker::IsConnectionAvailable()) return onDone(false);
    if (_isInitRequestDone) return onDone(true);
    // SkipsAfterFailure changes the counter, so it is asked after the cases that need no attempt.
    if (SkipsAfterFailure() || !IsCurrent()) return onDone(false);
    const bool isHacked = LibraryHack::enableLibraryHackModeOnUpdate;
    const std::string init =
        isHacked ? LibraryHack::initLibverHackLibrary : Core::ConfigurationData::Instance().Library().MainLibver();
    const std::string next = isHacked ? LibraryHack::targetLibraryHackLibver : init;
    // The order counts, as TakeSession reads the answer's libraryList by position: main, current,
    // next. Outside the hack mode the third equals the first, so main 5 and current 4 ask for 5,
    // 4, 5.
    const std::string versions[] = {init, Player::Get().GetCurrentLibver(), next};
    // Queued before sending, so that the list marks the request as under way and even an immediate
    // answer finds its caller.
    _waitingForInit.push_back(std::move(onDone));
    InitConnectionRequest::Send(init, versions)->Handle(Bind(this, &GameRequestController::OnInitAnswer));
}

void GameRequestController::OnInitAnswer(const Core::RequestResult<InitConnectionResponse>& result) {
    // An answer that comes after another controller has become current counts as a failure, so it
    // can't change the player's settings.
    const bool isSuccess = result.isSuccess && result.data->game && IsCurrent();
    if (isSuccess) {
        Platform::Loop::Guard("session", [&] { TakeSession(*result.data, result.system.time); });
    } else {
        if (result.isSuccess) Debug::LogError("Init request error: the answer names no session");
        LogFailure("Init request error: ", result.error);
        ++_currentFailedRequests;
    }
    // Comes last, since callbacks may go on with held-back requests at once and need the session
    // data and the counter settled.
    Answer(_waitingForInit, isSuccess);
}

void GameRequestController::TakeSession(const InitConnectionResponse& answer, std::uint64_t serverTime) {
    _currentFailedRequests = 0;
    _isInitRequestDone = true;
    const InitConnectionResponse::GameData& game = *answer.game;
    _authData->staticUrl = game.staticUrl;
    // An empty id in the answer must not wipe out the one already known.
    if (!game.authvars.platformId.empty()) _authData->platformId = game.authvars.platformId;
    if (HasLanguage(game.authvars.locale)) _authData->locale = game.authvars.locale;
    _authData->Redirect(game.pid, game.apiUrl);

    // None of this is a change that the server lacks.
    SettingsController& settings = *Player::Get().Settings;
    Save::PlayerData& data = Player::Get().GetData();
    settings.SetId(game.userId);
    // Zero on either side means that the time is unknown, and a gap counted from it would be
    // meaningless.
    if (data.lastTimeSeen > 0 && serverTime > 0) Save::CountDaysGone(data, static_cast<std::int64_t>(serverTime));
    // Once the mobile id is set, later answers leave it and the stamp alone, even if they name
    // another platformId.
    if (settings.MobileId().empty()) {
        settings.SetMobileId(game.authvars.platformId);
        data.registerStamp = Platform::Time::UtcMilliseconds();
    }

    // Null if the answer brought none; the version checks then let the game go on.
    _initResponseControl = answer.initControl ? std::make_shared<InitControlData>(*answer.initControl) : nullptr;
    // A short list gives empty entries instead of a read past its end: with two libraries, next is
    // a default LibraryData.
    const auto library = [&answer](std::size_t at) {
        return at < answer.libraryList.size() ? answer.libraryList[at] : LibraryData();
    };
    _libraries = {library(0), library(1), library(2), answer.abTesting};
}

void GameRequestController::TrySendAuthorizeRequest(Base::Action<bool> onDone) {
    if (!_waitingForPlayer.empty()) return _waitingForPlayer.push_back(std::move(onDone));
    // InitConnectionRequest has already asked to register a new player. True comes back even
    // without a session, which PerformSend tests on its own.
    if (_isNewUser) {
        _isAuthorized = true;
        return onDone(true);
    }
    if (!InternetChecker::IsConnectionAvailable() || SkipsAfterFailure() || !IsCurrent()) return onDone(false);
    if (!_isInitRequestDone) return onDone(false); // start-up has waited long enough; a later request tries again
    _waitingForPlayer.push_back(std::move(onDone));
    AuthorizeRequest::Send()->Handle(Bind(this, &GameRequestController::OnAuthorizeAnswer));
}

void GameRequestController::OnAuthorizeAnswer(const Core::RequestResult<AuthorizeResponse>& result) {
    if (!result.isSuccess || !IsCurrent()) {
        LogFailure("Authorize request error: ", result.error);
        ++_currentFailedRequests;
        // Without a session the player is told so, and the game ends.
        if (result.error.Code == Base::ToText(Core::RequestErrorCode::SESSION_ERROR_CODE)) _waitingForPlayer.clear();
        // After a session error the list is empty by now, so no caller hears anything and whatever
        // waited does not go on.
        return Answer(_waitingForPlayer, false);
    }
    _currentFailedRequests = 0;
    _isAuthorized = true;
    _isNewUser = false;
    const AuthorizeResponse::ResponseUser& user = result.data->user;
    SettingsController& settings = *Player::Get().Settings;
    settings.SetId(user.game._id);
    if (user.type == "admin" && !Platform::WebRequest::HasOwnAuthority()) Core::Testers::ConfirmAdmin();
    settings.Country = user.geoIp.country;
    settings.RegisterStamp = user.creation;
    rewards = result.data->rewards;
    // The merge's own result is dropped: the sign-in has worked, so callers hear true. They hear
    // it after the merge, and held-back requests go out with the save settled.
    const Base::Action<bool> finish = Bind(this, [this](bool) { Answer(_waitingForPlayer, true); });
    // Should finish be called here and again below, the second call finds an empty list and does
    // nothing.
    const bool isMerged =
        Platform::Loop::Guard("session", [&] { SyncManager::Get().Merge(user.game, finish, user.sessionId, true); });
    if (!isMerged) finish(false); // whatever the save is, the start goes on
}

/// The start does not wait until it is sent.
void GameRequestController::Sync() {
    if (_isInitRequestDone) SyncManager::Get().Sync(nullptr); // else nobody knows the player yet
}

/// A request waits here until the session has begun and knows the player.
void GameRequestController::PerformSend(const Core::Request& request, Done onDone) {
    const std::string& method = request.Method();
    // Calling onDone lets the request go out; it does not promise that a session stands.
    if (!InternetChecker::IsConnectionAvailable() || method == PingRequest::METHOD || !IsCurrent()) return onDone();
    // The init request has to pass, or it would wait for itself. After a failure one request
    // passes without a session, and the next one tries to begin it again.
    if (_currentFailedRequests >= FAILED_REQUEST_THRESHOLD || method == InitConnectionRequest::METHOD) {
        _currentFailedRequests = 0;
        return onDone();
    }
    const bool needsInit = !_isInitRequestDone;
    // The authorize request needs the session but not the player, else it would wait for its own
    // answer.
    const bool needsPlayer = method != AuthorizeRequest::METHOD && !_isNewUser && !_isAuthorized;
    if (!needsInit && !needsPlayer) return onDone();
    // Keeps the controller and a copy of the request, as the answer may come long after this call.
    // Success runs all tests again, so a known player's first request goes through init, then the
    // sign-in, then out.
    const auto goOn = [self = std::static_pointer_cast<GameRequestController>(shared_from_this()), request,
                       onDone](bool hasWorked) {
        if (hasWorked) return self->PerformSend(request, onDone);
        self->_currentFailedRequests = 0; // the next one tries again
        onDone();
    };
    if (needsInit) TrySendInitRequest(goOn);
    else TrySendAuthorizeRequest(goOn);
}

const GameRequestController::Done& GameRequestController::GetOnServerErrorAction() {
    static const Done action = [] {
        // Without a window manager there is nothing to open a game window with, so AppContent
        // shows the error.
        if (!GameWindowManager::TryGet())
            return AppContent::Get().ShowFatalError(Core::RequestErrorCode::SESSION_ERROR_CODE);
        OpenSessionErrorWindow(nullptr, true)->OnceClosed([](Ui::BaseWindow&) { Platform::Loop::Quit(); });
    };
    return action;
}

// Versions.

int GameRequestController::CompareAppVersions(const std::string& a, const std::string& b, bool& errorOccured) {
    // Versions of different length can't be compared: 1.2 against 1.2.0 sets the error and gives
    // 0. Otherwise the first differing pair decides, so 1.9.4 against 1.10.0 gives 9 - 10 = -1.
    // Callers use the sign alone.
    const auto first = ParseVersion(a), second = ParseVersion(b);
    errorOccured = !first || !second || first->size() != second->size();
    if (errorOccured) return 0;
    const auto [left, right] = std::ranges::mismatch(*first, *second);
    return left == first->end() ? 0 : *left - *right;
}

void GameRequestController::TryCheckAppVersion(Done onDone) {
    if (CheckAppVersion()) onDone();
}

bool GameRequestController::CheckAppVersion() {
    if (!_initResponseControl) return true;
    bool errorOccured = false;
    const int order =
        CompareAppVersions(OperatingSystem::GameVersion(), _initResponseControl->appVersionV2, errorOccured);
    // A version that can't be compared gives 0 and passes, so an empty or malformed appVersionV2
    // locks nobody out.
    if (order >= 0) return true;
    // For fills in a window that the server left out, so the value is there. It is copied because
    // the WindowData is gone after this statement.
    const auto texts = *InitControlData::WindowData::For(_initResponseControl.get()).appVersion;
    OpenAppVersionErrorWindow(texts.title, texts.description, texts.okBtn,
                              Bind(this, &GameRequestController::RedirectToMarketAndQuitApplication), false);
    return false;
}

bool GameRequestController::CheckClientNeedUpdateForAb(const std::string& libraryUpdateVersion) {
    if (libraryUpdateVersion.empty()) return false;
    bool errorOccured = false;
    // The error needs no look: it comes with 0, which means no update.
    return CompareAppVersions(OperatingSystem::GameVersion(), libraryUpdateVersion, errorOccured) < 0;
}

void GameRequestController::RedirectToMarketAndQuitApplication() const {
    // Reads the control data without a test; the windows that call this are opened after a check
    // that it is there.
    Platform::Outside::Get().OpenUrl(_initResponseControl->marketUrl);
    Platform::Loop::Quit();
}

void GameRequestController::TryCheckAbTest(Done onDone) {
    if (!InternetChecker::IsConnectionAvailable() || !_initResponseControl) return onDone();
    const InitControlData& control = *_initResponseControl;
    // With limits 1.5 and 1.6, a 1.4 game gets the window, a 1.5 game goes on without the tests,
    // and a 1.6 game runs LibrarySwitch if the server sent tests.
    if (CheckClientNeedUpdateForAb(control.libraryUpdateVersionV2)) {
        const auto texts = *InitControlData::WindowData::For(&control).libraryUpdate;
        OpenLibraryUpdateWindow(texts.title, texts.description, texts.okBtn, texts.cancelBtn, onDone,
                                Bind(this, &GameRequestController::RedirectToMarketAndQuitApplication), true, false);
    } else if (!CheckClientNeedUpdateForAb(control.softLibraryUpdateVersionV2) && _libraries.abTesting) {
        std::make_shared<LibrarySwitch>(_libraries, _initResponseControl)->Run(std::move(onDone));
    } else {
        onDone();
    }
}

// With the flags down, the next init request takes its version from the configuration again.
void LibraryHack::Clear() {
    enableLibraryHackModeOnUpdate = disableLibraryHackModeOnUpdate = false;
    initLibverHackLibrary.clear();
    targetLibraryHackLibver.clear();
}

} // namespace Quillmont::Game
