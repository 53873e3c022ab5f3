#pragma once
#include "base/Door.h"
#include "core/scheduler/Juggler.h"
#include "game/services/analytics/AnalyticsController.h"
#include "platform/loop/Routine.h"
#include <deque>

namespace Quillmont::Game {

/// Takes records to the game's own server.
class IStatisticsServer : public Base::Door<IStatisticsServer> {
public:
    virtual ~IStatisticsServer() = default;
    /// The request "stat.send" with a JSON array of records. Answers once; false when it failed.
    virtual void Send(const std::string& records, Base::Action<bool> onDone) {
        (void)records;
        onDone(false);
    }
};

/// The log of the game's own server. What could not be sent waits in memory, and in a file when the game pauses or
/// ends, until the server takes something again: each record arrives at least once, unless thousands have to wait.
class QuillmontAnalyticsService final : public AnalyticsService, public Core::IPauseHandler, public Core::IQuitHandler {
public:
    static constexpr const char* FILE_NAME = "_AnalyticsQm.data";
    static constexpr std::string_view SEPARATOR = "{,}";
    static constexpr float BATCH_SECONDS = 3;
    static constexpr std::size_t DEFAULT_BATCH_SIZE = 5;
    static constexpr std::size_t MOST_PENDING = 3000; ///< older ones go: there may never be a server

    ~QuillmontAnalyticsService() override;

    bool IsInitialized() const override { return true; }
    EBroadcastChannel BroadcastChannel() const override { return EBroadcastChannel::Quillmont; }
    void Initialize() override;
    void HandleCustom(Records::GameEventData& record) override;

    void HandlePause(bool pauseStatus) override;
    void HandleQuit() override { SaveToFile(); }
    void SaveToFile();

private:
    using Logs = std::vector<std::string>;
    static std::size_t MaxLogSize();
    void SendPreviousPendingLogs();
    void SendAfterDelay(std::string log);
    Platform::Routine SendBatches();
    void Send(Logs logs);
    void OnSent(const Logs& logs, bool isSuccessful);
    void SendPending();
    void AddPending(const Logs& logs);

    Logs _pendingLogs;   ///< could not be sent
    Logs _inProcessLogs; ///< on their way, or waiting for it
    std::deque<std::string> _afterDelayLogs;
    Platform::RoutineHandle _afterDelayLoop;
    Base::Subscription _online;
};

} // namespace Quillmont::Game
