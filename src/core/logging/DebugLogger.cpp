/*
 * Collects log lines and errors and hands the errors to the game for sending. While the component
 * is enabled, its listener feeds two bounded queues: plain lines, and forms that carry those lines
 * as context. The routine started by ActivateAutoSync picks one unsent form a cycle, with those
 * loaded from the last run before those of this one. A form's message is its identity: once it was
 * taken, the text goes into the sent list, and forms with a listed text are passed over in sending
 * and saving. SetGame belongs before LoadErrors, which compares the game's version.
 */
#include "core/logging/DebugLogger.h"
#include "core/logging/LogText.h"
#include "core/scheduler/Juggler.h"
#include "core/util/InternetChecker.h"
#include "core/util/TimeUtil.h"
#include "platform/device/Device.h"
#include "platform/files/Preferences.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include "platform/scene/Scene.h"

namespace Quillmont::Core {

using Platform::Preferences;

namespace {

constexpr std::size_t MAX_MESSAGE_LENGTH = 255;
constexpr std::size_t MAX_TRACE_LENGTH = 1023;
constexpr std::size_t MAX_DEBUG_LOG_COUNT = 20;
constexpr std::size_t MAX_ERROR_LOG_COUNT = 50;
constexpr float SECONDS_BETWEEN_STORED_ERRORS = 2;
constexpr int USUAL_SYNC_TIME = 30; ///< seconds

Platform::Ref<DebugLogger>& Registered() {
    static Platform::Ref<DebugLogger> instance;
    return instance;
}

std::shared_ptr<IErrorReportGame>& Game() {
    static std::shared_ptr<IErrorReportGame> game = std::make_shared<IErrorReportGame>();
    return game;
}

/// The first characters of a text.
std::string Cut(const std::string& text, std::size_t length) {
    for (std::size_t at = 0, count = 0; at < text.size(); ++at) {
        // UTF-8 continuation bytes look like 10xxxxxx and are not counted, so the cut falls
        // between code points: "aéb" cut to 2 gives "aé", which is three bytes.
        const bool isFirstByte = (text[at] & 0xC0) != 0x80;
        if (isFirstByte && count++ == length) return text.substr(0, at);
    }
    return text;
}

/// Takes off a tag such as the time that the game's own errors begin with, unless that is all there is.
std::string WithoutTag(const std::string& message) {
    // "[1.25s] Failed" becomes "Failed". With the time left in, the same error would have a new
    // text each time and WasSent would not recognise it.
    const std::size_t end = message.starts_with('[') ? message.find(']', 1) : std::string::npos;
    if (end == std::string::npos) return message;
    const std::size_t begin = end + 1 < message.size() && message[end + 1] == ' ' ? end + 2 : end + 1;
    return begin < message.size() ? message.substr(begin) : message;
}

template<class Queue>
void KeepNewest(Queue& queue, std::size_t count) {
    while (queue.size() > count) queue.pop_front();
}

template<class Lines>
std::string JoinLines(const Lines& lines, auto text) {
    std::string all;
    for (const auto& line : lines) all += text(line) + "\n";
    return all;
}

} // namespace

DECLARE_COMPONENT(DebugLogger, Component) {}

DebugLogger* DebugLogger::Instance() {
    if (DebugLogger* registered = Registered().TryGet()) return registered;
    return Platform::Scenes::FindComponent<DebugLogger>();
}

void DebugLogger::SetGame(std::shared_ptr<IErrorReportGame> game) {
    Game() = game ? std::move(game) : std::make_shared<IErrorReportGame>();
}

void DebugLogger::OnAwake() {
    // The first logger to wake registers and outlives scene changes; one that wakes while it
    // exists destroys itself.
    if (Registered()) return Destroy();
    Registered() = this;
    Platform::Scenes::KeepForever(Owner());
}

void DebugLogger::OnEnabled() {
    _listener.emplace([this](const Base::LogEntry& entry) { Hear(entry); });
}

void DebugLogger::OnDisabled() { _listener.reset(); }

void DebugLogger::Hear(const Base::LogEntry& entry) {
    if (entry.text.empty()) return;
    if (entry.level == Base::ELogLevel::Error) AddErrorMessage(entry.text, entry.stack, "Error");
    else if (entry.level == Base::ELogLevel::Exception) AddErrorMessage(entry.text, entry.stack, "Exception");
    else AddLogMessage(entry.text);
}

void DebugLogger::AddErrorMessage(const std::string& message, const std::string& stackTrace, const std::string& type) {
    _errorMessagesQueue.push_back(PerformAddErrorMessage(message, Cut(stackTrace, MAX_TRACE_LENGTH), type));
    KeepNewest(_errorMessagesQueue, MAX_ERROR_LOG_COUNT);
}

void DebugLogger::AddLogMessage(const std::string& message) {
    _debugMessagesQueue.push_back(Cut(QuoteForLog(message), MAX_MESSAGE_LENGTH));
    KeepNewest(_debugMessagesQueue, MAX_DEBUG_LOG_COUNT);
}

LogForm DebugLogger::PerformAddErrorMessage(const std::string& message, const std::string& stackTrace,
                                            const std::string& type) const {
    LogForm form;
    form.errorMessage = QuoteForLog(WithoutTag(message));
    form.stackTrace = stackTrace;
    form.type = type;
    // The cast comes before the multiplication, so 12.7 seconds give 12000, not 12700.
    form.elapsedTime = static_cast<std::uint32_t>(Platform::Time::RealNow()) * 1000;
    form.debugLog = DebugMessagesBuiltString();
    form.platform = Game()->ExternalPlatformName();
    form.isOnline = InternetChecker::IsConnectionAvailable();
    // Capped before narrowing: usage above 4 GiB reads as the largest 32-bit value instead of
    // wrapping to a small one.
    form.used_memory = static_cast<std::uint32_t>(
        std::min<std::uint64_t>(Platform::Device::UsedMemory(), std::numeric_limits<std::uint32_t>::max()));
    form.clientStamp = TimeUtil::GetTimestamp();
    // Comes last, so the game can replace anything set above.
    Game()->FillForm(form);
    return form;
}

void DebugLogger::ActivateAutoSync(int seconds) {
    // A second call while the routine runs changes nothing, not even the interval;
    // DeactivateAutoSync has to come first.
    if (Platform::Device::IsDevelopmentBuild() || _syncRoutine) return;
    _autoSyncTime = seconds > 0 ? seconds : USUAL_SYNC_TIME; // a report that can't be sent is an error, too
    _syncRoutine = Juggler::StartRoutine(SyncCycle(*this));
}

void DebugLogger::DeactivateAutoSync() {
    // The exchange empties the handle, which is what lets ActivateAutoSync start a new routine
    // later.
    if (_syncRoutine) Juggler::StopRoutine(std::exchange(_syncRoutine, {}));
}

Platform::Routine DebugLogger::SyncCycle(Platform::Ref<DebugLogger> logger) {
    // Starts as nothing, which differs from any text, so the first pass counts as heard. With
    // stored forms left it waits 2 seconds; if the newest sent text has changed by then, it waits
    // 2 seconds again, otherwise the usual interval.
    std::optional<std::string> sentLast;
    while (logger) {
        const auto& sent = logger->_sentErrorMessagesList;
        const std::string newest = sent.empty() ? std::string() : sent.back();
        // Nobody who takes none of them is asked every moment.
        const bool isHeard = std::exchange(sentLast, newest) != newest;
        const bool sendsStored = isHeard && !logger->_errorMessagesPrevSessionList.empty();
        const float wait = sendsStored ? SECONDS_BETWEEN_STORED_ERRORS : static_cast<float>(logger->_autoSyncTime);
        if (InternetChecker::IsConnectionAvailable()) logger->Sync();
        co_await Platform::WaitReal{wait};
    }
}

void DebugLogger::Sync() {
    // Stored forms stay in their list until a pass finds none left to send, so one that failed is
    // tried again. Errors of this run get their turn from the cycle after that.
    if (_errorMessagesPrevSessionList.empty()) SendErrorMessages(_errorMessagesQueue);
    else if (SendErrorMessages(_errorMessagesPrevSessionList) == SendMethodResult::NothingToSend)
        _errorMessagesPrevSessionList.clear();
}

bool DebugLogger::WasSent(const LogForm& form) const {
    return std::ranges::find(_sentErrorMessagesList, form.errorMessage) != _sentErrorMessagesList.end();
}

DebugLogger::SendMethodResult DebugLogger::SendErrorMessages(const Forms& forms) {
    if (_sendInProcess) return SendMethodResult::IsSending;
    const auto next = std::ranges::find_if(
        forms, [this](const LogForm& form) { return !form.errorMessage.empty() && !WasSent(form); });
    if (next == forms.end()) return SendMethodResult::NothingToSend;

    _sendInProcess = true;
    try {
        // The text is copied because the form may have left its queue by the time the answer
        // comes. On failure it is not recorded, so a later cycle picks the form again.
        const auto onDone = [this, text = next->errorMessage](bool isSuccess) {
            _sendInProcess = false;
            if (!isSuccess) return;
            _sentErrorMessagesList.push_back(text);
            KeepNewest(_sentErrorMessagesList, MAX_ERROR_LOG_COUNT);
        };
        Game()->SendLog(ElasticSearchDb, next->type, next->ToJson(*Game()), Base::Bind(this, onDone));
        return SendMethodResult::Regular;
    } catch (const std::exception& error) {
        // onDone may not run after an exception, so the flag is cleared here as well; otherwise
        // each later call would return IsSending.
        _sendInProcess = false;
        Base::Log::Error(std::string("DebugLogger: smth went wrong on logRequest send exception message: ") +
                         error.what());
        return SendMethodResult::Exception;
    }
}

void DebugLogger::CustomLog(const std::string& text, const std::string& type) {
    if (text.empty()) return;
    // The report is made first, so its own text is not among the recent lines it quotes.
    AddErrorMessage(text, "", type);
    AddLogMessage(text);
}

void DebugLogger::ForceSendLogForm() {
    const DebugLogger* logger = Instance();
    if (!logger) return;
    const LogForm form = logger->PerformAddErrorMessage("", "", "log");
    // Neither looks at _sendInProcess nor listens for the outcome, so a failed send is not
    // repeated.
    Game()->SendLog(ElasticSearchDb, "log", form.ToJson(*Game()), nullptr);
}

std::string DebugLogger::ErrorMessagesBuiltString() const {
    return JoinLines(_errorMessagesQueue, [](const LogForm& form) { return form.errorMessage; });
}

std::string DebugLogger::DebugMessagesBuiltString() const {
    return JoinLines(_debugMessagesQueue, [](const std::string& line) { return line; });
}

void DebugLogger::SaveErrors() {
    if (Platform::Device::IsDevelopmentBuild()) return;
    MessageList list;
    for (const LogForm& form : _errorMessagesQueue)
        if (!WasSent(form)) list.messageList.push_back(form);
    if (list.messageList.empty()) return;
    Preferences::SetText(LOG_FILE_NAME, Base::ToJson(list));
    Preferences::Save();
}

void DebugLogger::LoadErrors() {
    const std::string version = Game()->GameVersion();
    // The present version is also the default, so a run with no stored version counts as the same
    // one. After a change of version the stored forms are deleted unread.
    const bool isSameVersion = Preferences::GetText(CURRENT_VERSION_KEY, version) == version;
    Preferences::SetText(CURRENT_VERSION_KEY, version);
    if (isSameVersion) {
        const auto stored = Base::Json::TryParse(Preferences::GetText(LOG_FILE_NAME));
        MessageList list;
        if (stored) Base::JsonFields::ReadJson(*stored, list);
        if (list.messageList.empty()) return;
        std::ranges::move(list.messageList, std::back_inserter(_errorMessagesPrevSessionList));
    }
    Preferences::Delete(LOG_FILE_NAME);
}

} // namespace Quillmont::Core
