#pragma once
#include "core/logging/LogForm.h"
#include "platform/loop/LogListener.h"
#include "platform/scene/Component.h"
#include <deque>
#include <memory>
#include <optional>

namespace Quillmont::Core {

/// What the error logger needs of the game. The application hands one over; this one stands in for a game without
/// player, screens and server.
class IErrorReportGame {
public:
    virtual ~IErrorReportGame() = default;

    /// Adds the state of player, screens and requests to a fresh form.
    virtual void FillForm(LogForm&) const {}
    virtual std::string InternalId() const { return {}; }
    virtual std::string LibraryVersion() const { return {}; }
    virtual std::string GameVersion() const { return {}; }
    virtual std::string ExternalPlatformName() const { return "n/a"; }

    /// Sends the server's "log" request; `onDone` hears once whether the server took it.
    virtual void SendLog(const std::string& index, const std::string& type, const std::string& document,
                         Base::Action<bool> onDone) {
        (void)index, (void)type, (void)document;
        onDone(false);
    }
};

/// Turns every error that is logged into a report and sends each distinct text once, one report a cycle. Developers'
/// builds only collect them.
class DebugLogger final : public Platform::Component {
    COMPONENT(DebugLogger)
public:
    static constexpr const char* CURRENT_VERSION_KEY = "DebugObserverVer";
    static constexpr const char* LOG_FILE_NAME = "error.log";
    static constexpr const char* ElasticSearchDb = "maplegrove";

    enum class SendMethodResult { Regular, IsSending, Exception, NothingToSend };

    /// Null when there is none.
    static DebugLogger* Instance();
    static void SetGame(std::shared_ptr<IErrorReportGame> game);

    void ActivateAutoSync(int seconds);
    void DeactivateAutoSync();
    void Dispose() { DeactivateAutoSync(); }

    /// A report of the caller's own kind.
    void CustomLog(const std::string& text, const std::string& type);
    /// Sends a report of the present state at once, past the queue.
    static void ForceSendLogForm();

    /// Keeps what was not sent for the next run; the next run takes it up unless the game's version is another one.
    void SaveErrors();
    void LoadErrors();

    std::string ErrorMessagesBuiltString() const;
    std::string DebugMessagesBuiltString() const;

protected:
    void OnAwake() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    using Forms = std::deque<LogForm>;

    static Platform::Routine SyncCycle(Platform::Ref<DebugLogger> logger);
    void Sync();
    SendMethodResult SendErrorMessages(const Forms& forms);
    bool WasSent(const LogForm& form) const;

    void Hear(const Base::LogEntry& entry);
    void AddErrorMessage(const std::string& message, const std::string& stackTrace, const std::string& type);
    void AddLogMessage(const std::string& message);
    LogForm PerformAddErrorMessage(const std::string& message, const std::string& stackTrace,
                                   const std::string& type) const;

    int _autoSyncTime = 0;
    Platform::RoutineHandle _syncRoutine;
    std::deque<std::string> _debugMessagesQueue;
    Forms _errorMessagesQueue, _errorMessagesPrevSessionList;
    std::deque<std::string> _sentErrorMessagesList; ///< their texts
    bool _sendInProcess = false;
    std::optional<Platform::LogListener> _listener;
};

} // namespace Quillmont::Core
